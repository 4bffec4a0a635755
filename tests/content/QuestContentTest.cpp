/*
 * Matches regular expressions against the raw text of content files instead of parsing them. Each
 * entry of Rules joins a pattern to a function that looks up what the pattern's group caught, and
 * Faults runs the rules over the files that concern quests or ideas. The lookups ask the game's
 * managers and tables, so the tests make a TestGame first.
 */
#include <gmock/gmock.h>

#include <regex>
#include <set>

#include "ContentFolders.h"
#include "game/story/ideas/IdeaData.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// Whatever names a quest, an idea, one of their scripts, states, options or texts must name one that there is.

namespace {

using Exists = bool (*)(const std::string& name);

// The patterns that lead to the functions with an id let only digits through, so std::stoi has a
// number to read.
bool IsQuest(const std::string& id) { return MissionMgr::Instance().GetBaseMissionById(std::stoi(id)); }
bool IsIdea(const std::string& id) {
  return BaseDataMananger::Instance().IdeaListData().m_IdeaData.Contains(std::stoi(id));
}
bool IsScript(const std::string& id) { return BaseDataMananger::Instance().GetMissionScriptData(std::stoi(id)); }
// No table is asked here: a state is known when its name can be turned into an EMissionState.
bool IsState(const std::string& name) {
  EMissionState state{};
  return FromText(name, state);
}
bool TableHas(const std::string& table, const std::string& text) {
  return Assets::Load<TextAsset>("Config/" + table)->text.find(text) != std::string::npos;
}
// The closing quote is part of the search, or Idea_Mov would pass as the beginning of Idea_Move.
bool IsOption(const std::string& key) { return TableHas("IdeaForm", fmt::format("ideaKEY=\"{}\"", key)); }
// The line break before the key and the comma after it make it a whole first cell, not a piece of
// another key or text.
bool IsText(const std::string& key) {
  return TableHas("LanguageIdea_CN", fmt::format("\n{},", key)) &&
         TableHas("LanguageIdea_US", fmt::format("\n{},", key));
}

struct Rule {
  const char* kind;
  const char* pattern;  // its group is the name
  Exists exists;
};
// Some patterns begin in the middle of a word to serve several commands: QuestState also finds
// setQuestState(9001. The second pattern wants a first digit other than 0, so nextID="0" names no
// quest.
constexpr Rule Rules[] = {
    {"quest", R"((?:QuestState|acceptQuest|QuestInState|[sS]mallTalk\w*|createMonsterForOnce)\((\d+))", IsQuest},
    {"quest", R"((?:nextID|QuestID|preMQm..ID)="([1-9]\d*))", IsQuest},
    {"idea", R"((?:openIdea\(|setIdeaState\(|wakeUPIdea\(true,)(\d+))", IsIdea},
    {"script", R"((?:scriptID|ideaScript)="(\d+))", IsScript},
    {"state",
     R"((?:Quest(?:In)?State\(\d+,|(?:<script state|<ideaInfo state|removeState|original|switch)=")([a-zA-Z]+))",
     IsState},
    {"option", R"(<condition name="(\w+))", IsOption},
    {"text", R"(\b((?:Idea|Quest)_\w+))", IsText}};

// Being a set, the result has one line for a name that a file repeats.
std::set<std::string> Faults(const std::filesystem::path& content) {
  std::set<std::string> faults;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(content)) {
    const auto file = std::filesystem::relative(entry.path(), content);
    const bool hasScripts = file.extension() == ".xml" || file.filename() == "TimeCountForm.csv";
    if (!hasScripts || (*file.begin() != "Config" && *file.begin() != "ScenePart")) continue;
    const std::string text = AssetFile{"", entry.path()}.Text();
    // allTalk is what smallTalk and SmallTalk have in common. A file with none of these words is
    // passed over before any rule is compiled for it.
    static const std::regex concerns("Quest|Idea|allTalk");
    if (!std::regex_search(text, concerns)) continue;
    for (const Rule& rule : Rules) {
      const std::regex pattern(rule.pattern);
      for (std::sregex_iterator found(text.begin(), text.end(), pattern), end; found != end; ++found)
        if (!rule.exists(found->str(1)))
          faults.insert(fmt::format("{}: no {} {}", file.filename().string(), rule.kind, found->str(1)));
    }
  }
  return faults;
}

}

TEST(ContentOfQuests, AllThatIsNamedIsThere) {
  TestGame game;
  EXPECT_THAT(Faults(ContentSources), testing::IsEmpty());
  EXPECT_THAT(game.m_Errors, testing::IsEmpty());
}

TEST(ContentOfQuests, WhatNamesNothingIsNamed) {
  TestGame game;
  game.Write("Config/Odd.xml", R"x(<a cmd="setQuestState(9001,finishd)->openIdea(9002)->dialogPaoNew(Quest_None,1,MC)"/>
    <baseQuest nextID="9003"><script state="nowDoing" scriptID="9004"/><condition name="Idea_Move"/></baseQuest>)x");
  // Idea_Move falls under two rules, option and text. It is missed only as an option, so the list
  // has no second line for it.
  EXPECT_THAT(
      Faults(game.Folder() / "content"),
      testing::UnorderedElementsAre("Odd.xml: no quest 9001", "Odd.xml: no state finishd", "Odd.xml: no idea 9002",
                                    "Odd.xml: no text Quest_None", "Odd.xml: no quest 9003", "Odd.xml: no script 9004",
                                    "Odd.xml: no option Idea_Move"));
}
