/*
 * Searches scripts as plain text, not as parsed XML, for names that belong to quests and ideas,
 * and logs those that lead nowhere. QuestRules pairs each pattern with the function that tells
 * whether a name exists; CheckQuests picks the files and tries all rules on each. Quests, ideas
 * and scripts are looked up in what the game has read, so that must have happened before.
 */
#include <regex>

#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Assets.h"
#include "engine/scene/files/Files.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/story/ideas/IdeaData.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"

// Whatever names a quest, an idea, one of their scripts, states, options or texts must name one that there is.

namespace {

using NameExists = bool (*)(const std::string& name);

// std::stoi throws on text that is no number, so the patterns for this and the other numbered
// kinds let nothing but digits into their group.
bool IsQuest(const std::string& id) { return MissionMgr::Instance().GetBaseMissionById(std::stoi(id)); }
bool IsIdea(const std::string& id) {
  return BaseDataMananger::Instance().IdeaListData().m_IdeaData.Contains(std::stoi(id));
}
bool IsScript(const std::string& id) { return BaseDataMananger::Instance().GetMissionScriptData(std::stoi(id)); }
bool IsState(const std::string& name) {
  EMissionState state{};
  return FromText(name, state);
}
bool TableHas(const std::string& table, const std::string& text) {
  const auto asset = Assets::Load<TextAsset>("Config/" + table);
  // A table that doesn't load counts as having everything; otherwise its loss would be reported
  // again for each name.
  return !asset || asset->text.find(text) != std::string::npos;
}
bool IsOption(const std::string& key) { return TableHas("IdeaForm", fmt::format("ideaKEY=\"{}\"", key)); }
bool IsText(const std::string& key) {
  // The line break before and the comma after make it the whole first column: Quest_1 isn't found
  // in "Quest_12,". Both languages must have it.
  return TableHas("LanguageIdea_CN", fmt::format("\n{},", key)) &&
         TableHas("LanguageIdea_US", fmt::format("\n{},", key));
}

struct QuestRule {
  const char* kind;
  const char* pattern;  // its group is the name
  NameExists exists;
};
// Other brackets are written (?:...), because group 1 is taken as the name. One call may concern
// two rules: "QuestState(12,done" gives 12 to the first and "done" to that for states. Where an
// attribute may be 0 for no quest, the pattern starts with [1-9].
constexpr QuestRule QuestRules[] = {
    {"quest", R"((?:QuestState|acceptQuest|QuestInState|[sS]mallTalk\w*|createMonsterForOnce)\((\d+))", IsQuest},
    {"quest", R"((?:nextID|QuestID|preMQm..ID)="([1-9]\d*))", IsQuest},
    {"idea", R"((?:openIdea\(|setIdeaState\(|wakeUPIdea\(true,)(\d+))", IsIdea},
    {"script", R"((?:scriptID|ideaScript)="(\d+))", IsScript},
    {"state",
     R"((?:Quest(?:In)?State\(\d+,|(?:<script state|<ideaInfo state|removeState|original|switch)=")([a-zA-Z]+))",
     IsState},
    {"option", R"(<condition name="(\w+))", IsOption},
    {"text", R"(\b((?:Idea|Quest)_\w+))", IsText}};

}

void CheckQuests(const std::filesystem::path& content) {
  for (const auto& entry : AssetFiles(content)) {
    const auto file = std::filesystem::relative(entry, content);
    const bool hasScripts = file.extension() == ".xml" || file.filename() == "TimeCountForm.csv";
    if (!hasScripts || (*file.begin() != "Config" && *file.begin() != "ScenePart")) continue;
    const std::string text = Files::Read(entry).value_or("");
    static const std::regex concerns("Quest|Idea|allTalk");
    // Spares other files the slower patterns. A rule for names in files without any of these words
    // needs this one widened too.
    if (!std::regex_search(text, concerns)) continue;
    for (const QuestRule& rule : QuestRules) {
      const std::regex pattern(rule.pattern);
      // The test for broken tables comes second, as it may have to go through all of them.
      for (std::sregex_iterator found(text.begin(), text.end(), pattern), end; found != end; ++found)
        if (!rule.exists(found->str(1)) && !MayBeInABrokenTable(found->str(1))) {
          const auto line = 1 + std::count(text.begin(), text.begin() + found->position(1), '\n');
          Log::Error("{}:{}: no {} {}", file.string(), line, rule.kind, found->str(1));
        }
    }
  }
}
