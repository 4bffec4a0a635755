/*
 * Checks the words by which the content refers to scripts, quests, ideas and texts, and logs each
 * one that leads nowhere. It works in two passes: the first collects ids from the xml files and
 * texts from the language tables, the second walks through the elements and looks their words up.
 * The passes can't be merged, since a word may refer to a file that is read later. A script's own
 * arguments are checked in turn, so Check, CheckScript and CheckLine call each other. Where a
 * fault lies is kept in shared members, which have to be set before anything is checked.
 */
#include <map>
#include <set>

#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Assets.h"
#include "engine/scene/files/Files.h"
#include "game/core/CSVReader.h"
#include "game/devtools/check/ContentCheck.h"
#include "game/script/ScriptMgr.h"

// A script fails only when somebody gets to it, and a text only in the language that he reads. So all of them are read
// here, wherever they stand.

namespace {

namespace fs = std::filesystem;

class StoryCheck {
 public:
  void Run(const fs::path& content) {
    // Holds the parsed files until the second pass is over, because m_At points to them and their
    // nodes.
    std::map<std::string, XmlFile> files;
    for (const auto& file : AssetFiles(content)) {
      m_Where = fs::relative(file, content).string();
      if (file.extension() == ".xml")
        Guard("the story", [&] {
          NoteIds(files.try_emplace(m_Where, m_Where, AssetFile{"", file}.Text()).first->second);
        });
      if (m_Where.starts_with("Config/Language")) NoteTexts(Files::Read(file).value_or(""));
    }
    // Goes both ways, so that a key is reported whichever of the two languages lacks it.
    // key.front() needs a key that isn't empty, which NoteTexts ensures.
    for (const auto& [language, other] : {std::pair("CN", "US"), {"US", "CN"}})
      for (const auto& [key, table] : m_Texts[language])
        if (!m_Texts[other].contains(key) && uint8_t(key.front()) < 0x80)  // a Chinese key is its own text
          Log::Error("{}: {} is missing in {}", table, key, other);
    // Has to come before the loop below: m_At is still empty here, so that faults are reported
    // with m_Where.
    Guard("SaveUIInfo", [&] { CheckPlaceNames(content); });
    for (const auto& [name, file] : files)
      for (const auto found : file.Root().select_nodes("descendant-or-self::*")) {
        // From now on Fault names this element and no longer m_Where, which would still name the
        // table of place names.
        m_At = {&file, found.node()};
        CheckElement(found.node());
      }
  }

 private:
  /// What a word of a script or of a table stands for.
  enum Word { Any, TextKey, Script, ScriptId, Quest, Idea };

  // What each argument stands for, by position. Any keeps the place of one that isn't checked: of
  // showSceneTips only the second is looked up. Arguments beyond the end of a list aren't checked
  // either.
  static inline const std::map<std::string_view, std::vector<Word>> Arguments = {
      {"playDialog", {TextKey, TextKey}},
      {"playDialogMove", {TextKey, TextKey}},
      {"showCaptions", {TextKey}},
      {"showCaptionsDialog", {TextKey, TextKey}},
      {"dialogPaoNew", {TextKey}},
      {"dialogPaoWait", {TextKey}},
      {"dialogPaoWaitAndMove", {TextKey}},
      {"showNameCard", {TextKey}},
      {"showReadText", {TextKey, TextKey}},
      {"showSceneTips", {Any, TextKey}},
      {"showEndTips", {Any, TextKey}},
      {"showSceneTitle", {Any, TextKey}},
      {"waitFor", {Script}},
      {"sendMsg", {Script}},
      {"runScriptByResult", {Script, Script, Script}},
      {"runScriptListByResult", {Script, Script, Script}},
      {"runScriptIDByResult", {Script, ScriptId, ScriptId}},
      {"playMissionSequence", {ScriptId}},
      {"playMissionParallel", {ScriptId}},
      {"acceptQuest", {Quest}},
      {"setQuestState", {Quest}},
      {"isQuestInState", {Quest}},
      {"smallTalk", {Quest}},
      {"smallTalkActive", {Quest}},
      {"setSmallTalkFinish", {Quest}},
      {"isSmallTalkActive", {Quest}},
      {"isSmallTalkFinish", {Quest}},
      {"createMonsterForOnce", {Quest}},
      {"openIdea", {Idea}},
      {"setIdeaState", {Idea}},
      {"wakeUPIdea", {Any, Idea}}};

  // CheckElement looks up the names of attributes here and those of elements too, whose word is
  // then their content.
  static inline const std::map<std::string_view, Word> WordsInAttributes = {
      {"cmd", Script},        {"script", Script},       {"Script", Script},   {"EnterMsg", Script},
      {"ExitMsg", Script},    {"StayMsg", Script},      {"RegMsg", Script},   {"ConditionMsg", Script},
      {"scriptID", ScriptId}, {"ideaScript", ScriptId}, {"ideaKEY", TextKey}, {"m_LocalizeKey", TextKey},
      {"preID", Quest},       {"nextID", Quest},        {"QuestID", Quest},   {"removeQuestID", Quest}};

  void Fault(std::string_view what, std::string_view which) const {
    const auto& [file, node] = m_At;
    Log::Error("{}{} {}", file ? PlaceOf(*file, node) : m_Where + ": ", what, which);
  }

  // --- what there is
  void NoteIds(const XmlFile& file) {
    // Each kind has its own set, so a quest and an idea may share an id, but two quests may not.
    for (const auto& [kind, path] :
         {std::pair(ScriptId, "/*/cutscene/@ID"), {Quest, "/*/mainQuest/*/@id"}, {Idea, "/*/Idea/@ID"}})
      for (const auto id : file.Root().select_nodes(path))
        if (!m_Ids[kind].insert(id.attribute().value()).second)
          Fault("a second one has the id", id.attribute().value());
  }

  void NoteTexts(const std::string& table) {
    // The language is the two characters after the last underscore: a path that ends in _CN.csv
    // gives CN.
    auto& texts = m_Texts[m_Where.substr(m_Where.rfind('_') + 1, 2)];
    for (const auto line : Split(table, '\n')) {
      const auto cells = Split(line, ',');
      // Leaves out lines without a second cell, those without a key, and the one whose key is
      // Explain.
      if (cells.size() < 2 || cells[0].empty() || cells[0] == "Explain") continue;
      if (cells.size() > 2) Fault("a comma, where [/] is meant, cuts off the text of", cells[0]);
      // emplace keeps the first text of a key, so the table noted for it is the one that was read
      // first.
      if (!texts.emplace(cells[0], m_Where).second) Fault("there is a text already for", cells[0]);
    }
  }

  // --- what is asked for
  void CheckPlaceNames(const fs::path& content) {
    m_Where = "Config/SaveUIInfo.csv";
    CSVReader csv(AssetFile{"", content / m_Where}.Text());
    csv.SetKeyRow(0);
    // Row 0 has the names of the columns, and row 1 isn't checked.
    for (int row = 2; row < csv.MaxRow(); ++row)
      for (const char* column : {"chaptersName", "location"}) Check(TextKey, csv.GetData(row, csv.GetColIndex(column)));
  }

  void CheckElement(pugi::xml_node element) {
    for (const auto attribute : element.attributes())
      if (const auto kind = WordsInAttributes.find(attribute.name()); kind != WordsInAttributes.end())
        Check(kind->second, attribute.value());
    if (const auto kind = WordsInAttributes.find(element.name()); kind != WordsInAttributes.end())
      Check(kind->second, element.child_value());
    const std::string_view name = element.name();
    // info and name aren't in WordsInAttributes, so they are checked on these elements only.
    if (name == "Detial") Check(Script, element.attribute("info").value());
    if (name == "ideaInfo") Check(TextKey, element.attribute("name").value());
    if (name == "scene_sequence" || name == "sequence") CheckEnd(element);
  }

  void Check(Word kind, const std::string& word) {
    if (kind == Any || word.empty() || word == "0") return;
    // A script may also be given as a number, which is then the id of a cutscene: 12 is looked up
    // among the ids, while lockMC(true) is taken apart by CheckScript.
    if (int number = 0; kind == Script && !FromText(word, number)) return CheckScript(word);
    if (kind == TextKey) {
      // One language is enough here, as Run compares the two with each other.
      if (!m_Texts["CN"].contains(word) && !m_Texts["US"].contains(word)) Fault("there is no text", word);
    } else if (!m_Ids[kind == Script ? ScriptId : kind].contains(word) && !MayBeInABrokenTable(word)) {
      Fault(kind == Quest ? "there is no quest" : kind == Idea ? "there is no idea" : "there is no script", word);
    }
  }

  void CheckScript(const std::string& text) {
    ScriptList list;
    list.AddText(text);
    if (list.AllScript().empty()) Fault("this is no script:", text);
    for (const ScriptItem& step : list.AllScript())
      if (step.Type != ScriptItem::EType::waitForTime) CheckLine(step.Script);
  }

  void CheckLine(std::string_view line) {
    // The first opening and the last closing bracket belong together, so that a command within a
    // command stays whole: sendMsg(lockMC(true)) gives sendMsg and lockMC(true), which Check then
    // reads as a script of its own.
    const size_t open = line.find('('), close = line.rfind(')');
    if (open == line.npos || close == line.npos) return Fault("this is no line:", line);
    const auto command = line.substr(0, open);
    if (std::ranges::find(m_Commands, command) == m_Commands.end()) Fault("there is no command", command);
    const auto kinds = Arguments.find(command);
    if (kinds == Arguments.end()) return;
    const ScriptParams words(line.substr(open + 1, close - open - 1));
    // Stops at the shorter of the two, so an argument that is left out is no fault.
    for (size_t i = 0; i < std::min(words.Count(), kinds->second.size()); ++i) Check(kinds->second[i], words.Text(i));
  }

  /// A list is over when its last step begins, and can be skipped only up to a skip(false).
  void CheckEnd(pugi::xml_node sequence) {
    bool skips = false, boxIsOpen = false;
    std::string_view last;
    for (const auto step : sequence.children()) {
      last = step.attribute("cmd").value();
      // The last skip(…) of the list decides, and only skip(true) leaves it open.
      if (last.starts_with("skip(")) skips = last == "skip(true)";
      if (last.starts_with("playDialog(") || last == "closeDialog()") boxIsOpen = last != "closeDialog()";
    }
    // Empty if no cutscene with an ID is above; pugixml passes the missing node through without an
    // error.
    const char* id = sequence.select_node("ancestor::cutscene/@ID").attribute().value();
    if (skips) Fault("what may be skipped has no end in", id);
    if (boxIsOpen) return Fault("no closeDialog() follows the last words of", id);
    // Matters only for the last step, since last holds the command of the final child once the
    // loop is over.
    for (const char* waits : {"showCaptionsDialog(", "dialogPaoWait("})
      if (last.starts_with(waits)) Fault("nothing closes the last words of", id);
  }

  std::string m_Where;                               // the file that is being read
  std::pair<const XmlFile*, pugi::xml_node> m_At{};  // or the element
  // The commands register themselves while the program's statics are initialised, so the names are
  // there when a checker is made.
  const std::vector<std::string> m_Commands = ScriptMgr::GetAllScriptName();
  std::map<Word, std::set<std::string>> m_Ids;
  std::map<std::string, std::map<std::string, std::string>> m_Texts;  // by language and key: the table
};

}

void CheckStory(const fs::path& content) { StoryCheck().Run(content); }
