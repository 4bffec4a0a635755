/*
 * Parses the XML files and language tables of a content folder and checks that the scripts in them
 * can be read and that the ids and texts they name exist. StoryCheck goes over the content twice:
 * the first pass collects ids and texts, the second takes each element to Check, which sorts words
 * by their Kind. A script goes on to CheckScript and CheckLine, which hand its arguments back to
 * Check, so scripts within scripts are followed to any depth. m_Where holds the file at hand and
 * must be set before anything calls Fault.
 */
#include <gmock/gmock.h>

#include <map>
#include <pugixml.hpp>
#include <set>

#include "ContentFolders.h"
#include "engine/scene/files/Assets.h"
#include "game/core/CSVReader.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/TestEngine.h"

// A script fails only when somebody gets to it, and a text only in the language that he reads. So all of them are read
// here, wherever they stand.

namespace {

namespace fs = std::filesystem;

/// What a word of a script or of a table stands for.
enum Kind { Any, TextKey, Script, ScriptId, Quest, Idea };

// The kinds stand in the order of a command's arguments, and Any keeps the place of one that isn't
// checked: for wakeUPIdea it is the second that must be an idea. A command that isn't listed here
// may still exist, but its arguments aren't looked at.
const std::map<std::string_view, std::vector<Kind>> Arguments = {{"playDialog", {TextKey, TextKey}},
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

// These names count for attributes and for elements alike, so EnterMsg is checked whether its
// script stands in quotes or between tags.
const std::map<std::string_view, Kind> Attributes = {
    {"cmd", Script},        {"script", Script},       {"Script", Script},   {"EnterMsg", Script},
    {"ExitMsg", Script},    {"StayMsg", Script},      {"RegMsg", Script},   {"ConditionMsg", Script},
    {"scriptID", ScriptId}, {"ideaScript", ScriptId}, {"ideaKEY", TextKey}, {"m_LocalizeKey", TextKey},
    {"preID", Quest},       {"nextID", Quest},        {"QuestID", Quest},   {"removeQuestID", Quest}};

class StoryCheck {
 public:
  /// Everything that is wrong, a line each.
  std::vector<std::string> Run(const fs::path& content) {
    // The documents stay here until the end, because the second pass walks through their nodes.
    std::map<std::string, pugi::xml_document> files;
    for (const auto& entry : fs::recursive_directory_iterator(content)) {
      const fs::path& file = entry.path();
      m_Where = fs::relative(file, content).string();
      // The name is tested first, so only XML files get an entry. Ids are noted only from files
      // that could be parsed.
      if (file.extension() == ".xml" && files[m_Where].load_file(file.c_str())) NoteIds(files[m_Where]);
      if (m_Where.starts_with("Config/Language")) NoteTexts(AssetFile{"", file}.Text());
    }
    // Each language is held against the other, for a key may be missing on either side. Bytes from
    // 0x80 on begin a character outside ASCII in UTF-8. NoteTexts lets no empty key in, so front()
    // has something to read.
    for (const auto& [language, other] : {std::pair("CN", "US"), {"US", "CN"}})
      for (const auto& [key, table] : m_Texts[language])
        if (!m_Texts[other].contains(key) && uint8_t(key.front()) < 0x80)  // a Chinese key is its own text
          m_Faults.push_back(fmt::format("{}: {} is missing in {}", table, key, other));
    CheckPlaceNames(content);
    // This waits until all files are read, since a script may name a quest or text from a file
    // that comes later.
    for (const auto& [name, file] : files) {
      m_Where = name;
      for (const auto found : file.select_nodes("//*")) CheckElement(found.node());
    }
    return std::move(m_Faults);
  }

 private:
  void Fault(std::string_view what, std::string_view which) {
    m_Faults.push_back(fmt::format("{}: {} {}", m_Where, what, which));
  }

  // --- what there is
  void NoteIds(const pugi::xml_document& file) {
    // Ids are compared as text and across files, so the same one in two files is a fault. The id
    // of a quest is that of an element within mainQuest; the ID of mainQuest itself isn't noted.
    for (const auto& [kind, path] :
         {std::pair(ScriptId, "/*/cutscene/@ID"), {Quest, "/*/mainQuest/*/@id"}, {Idea, "/*/Idea/@ID"}})
      for (const auto id : file.select_nodes(path))
        if (!m_Ids[kind].insert(id.attribute().value()).second)
          Fault("a second one has the id", id.attribute().value());
  }

  void NoteTexts(const std::string& table) {
    auto& texts = m_Texts[m_Where.substr(m_Where.rfind('_') + 1, 2)];
    for (const auto line : Split(table, '\n')) {
      const auto cells = Split(line, ',');
      if (cells.size() < 2 || cells[0].empty() || cells[0] == "Explain") continue;
      // A table has two columns. "Both,Well, then" falls into three cells, and the text would end
      // after "Well". The key is noted all the same, so that its users aren't reported as well.
      if (cells.size() > 2) Fault("a comma, where [/] is meant, cuts off the text of", cells[0]);
      // emplace keeps the first entry, so the table named for a key is the one that had it first.
      if (!texts.emplace(cells[0], m_Where).second) Fault("there is a text already for", cells[0]);
    }
  }

  // --- what is asked for
  void CheckPlaceNames(const fs::path& content) {
    // Set by hand, because Check reports under m_Where and the loop over the files in Run has left
    // another name there.
    m_Where = "Config/SaveUIInfo.csv";
    CSVReader csv(AssetFile{"", content / m_Where}.Text());
    csv.SetKeyRow(0);
    // Row 0 holds the column names and row 1 is no place either, so the places begin at row 2.
    for (int row = 2; row < csv.MaxRow(); ++row)
      for (const char* column : {"chaptersName", "location"}) Check(TextKey, csv.GetData(row, csv.GetColIndex(column)));
  }

  void CheckElement(pugi::xml_node element) {
    for (const auto attribute : element.attributes())
      if (const auto kind = Attributes.find(attribute.name()); kind != Attributes.end())
        Check(kind->second, attribute.value());
    if (const auto kind = Attributes.find(element.name()); kind != Attributes.end())
      Check(kind->second, element.child_value());
    const std::string_view name = element.name();
    // Here the attribute alone doesn't tell what it holds: info and name are too common to stand
    // in Attributes, so the element decides.
    if (name == "Detial") Check(Script, element.attribute("info").value());
    if (name == "ideaInfo") Check(TextKey, element.attribute("name").value());
    if (name == "scene_sequence" || name == "sequence") CheckEnd(element);
  }

  void Check(Kind kind, const std::string& word) {
    // An empty word or 0 means that nothing is named.
    if (kind == Any || word.empty() || word == "0") return;
    // Where a script is expected, a bare number is the id of one: ExitMsg="8" asks for cutscene 8,
    // while anything else is read as script text.
    if (int number = 0; kind == Script && !FromText(word, number)) return CheckScript(word);
    if (kind == TextKey) {
      // One language is enough here, since Run has already reported what is missing in the other.
      if (!m_Texts["CN"].contains(word) && !m_Texts["US"].contains(word)) Fault("there is no text", word);
    } else if (!m_Ids[kind == Script ? ScriptId : kind].contains(word)) {
      Fault(kind == Quest ? "there is no quest" : kind == Idea ? "there is no idea" : "there is no script", word);
    }
  }

  void CheckScript(const std::string& text) {
    ScriptList list;
    list.AddText(text);
    if (list.AllScript().empty()) Fault("this is no script:", text);
    // The list splits "wait(1)->autosave()" into two steps. The wait has a type of its own and is
    // skipped, so only autosave goes to CheckLine.
    for (const ScriptItem& step : list.AllScript())
      if (step.Type != ScriptItem::EType::waitForTime) CheckLine(step.Script);
  }

  void CheckLine(std::string_view line) {
    // The first opening and the last closing bracket are taken, so that waitFor(openIdea(2)) keeps
    // openIdea(2) whole as its argument. That then goes through Check as a script, and the idea 2
    // is looked up.
    const size_t open = line.find('('), close = line.rfind(')');
    if (open == line.npos || close == line.npos) return Fault("this is no line:", line);
    const auto command = line.substr(0, open);
    if (std::ranges::find(m_Commands, command) == m_Commands.end()) Fault("there is no command", command);
    const auto kinds = Arguments.find(command);
    if (kinds == Arguments.end()) return;
    const ScriptParams words(line.substr(open + 1, close - open - 1));
    // Optional arguments may be left out and further ones are ignored, so the shorter of both
    // lists sets the end. Spaces are kept: the second word of playDialog(Both, Both) is " Both",
    // which is no text.
    for (size_t i = 0; i < std::min(words.Count(), kinds->second.size()); ++i) Check(kinds->second[i], words.Text(i));
  }

  /// A list is over when its last step begins, and can be skipped only up to a skip(false).
  void CheckEnd(pugi::xml_node sequence) {
    // Both flags follow the latest step that touches them, so a skip(true) that is later taken
    // back by skip(false) is no fault. After the loop, last is the step that ends the sequence, or
    // empty if there is none.
    bool skips = false, boxIsOpen = false;
    std::string_view last;
    for (const auto step : sequence.children()) {
      last = step.attribute("cmd").value();
      if (last.starts_with("skip(")) skips = last == "skip(true)";
      if (last.starts_with("playDialog(") || last == "closeDialog()") boxIsOpen = last != "closeDialog()";
    }
    const char* id = sequence.select_node("ancestor::cutscene/@ID").attribute().value();
    if (skips) Fault("what may be skipped has no end in", id);
    // Returning here keeps one sequence from being reported twice for its last words.
    if (boxIsOpen) return Fault("no closeDialog() follows the last words of", id);
    // These two are a fault only as the very last step, for then no further step follows to wait
    // for them.
    for (const char* waits : {"showCaptionsDialog(", "dialogPaoWait("})
      if (last.starts_with(waits)) Fault("nothing closes the last words of", id);
  }

  std::vector<std::string> m_Faults;
  std::string m_Where;
  const std::vector<std::string> m_Commands = ScriptMgr::GetAllScriptName();
  std::map<Kind, std::set<std::string>> m_Ids;
  // The inner value is there for the message about a missing translation, which names the table
  // that has the key.
  std::map<std::string, std::map<std::string, std::string>> m_Texts;  // by language and key: the table
};

}

TEST(ContentOfTheStory, ScriptsNameWhatThereIsAndTextsAreInBothLanguages) {
  TestEngine engine;
  // One failure for each fault, so a single run shows them all.
  for (const std::string& fault : StoryCheck().Run(ContentSources)) ADD_FAILURE() << fault;
}

TEST(ContentOfTheStory, WhatNamesNothingIsFoundWhereverItStands) {
  TestEngine engine;
  engine.Write("Config/LanguageStory_CN.csv", "Both,好\nChinese,好\nBoth,又\n");
  engine.Write("Config/LanguageStory_US.csv", "Both,Well, then\nEnglish,Yes\n");
  engine.Write("Config/SaveUIInfo.csv", "Level,chaptersName,location\nplace,key,key\n94_1,Both,Place_94_1\n");
  engine.Write("Config/MainMission.xml", R"(<m><mainQuest ID="1"><baseQuest id="11" nextID="12"/></mainQuest></m>)");
  engine.Write("Config/IdeaForm.xml", R"(<i><Idea ID="1"><ideaSYS ideaKEY="Ask" scriptID="404"/></Idea></i>)");
  engine.Write("Config/SceneScript.xml", R"x(<scripts><cutscene ID="7"><scene_sequence>
    <a cmd="skip(true)"/><a cmd="waitFor(openIdea(2))"/><a cmd="acceptQuest(11)"/><a cmd="openIdea(1)"/>
    <a cmd="runScriptByResult(|isQuestInState(13,finished)|,7,|dialogPaoNew(Lost,2,MC)|)"/>
    <a cmd="playDialog(Both, Both)"/><a cmd="wait(1)"/>
  </scene_sequence></cutscene><cutscene ID="9"><scene_sequence>
    <a cmd="dialogPaoWait(Both,MC)"/>
  </scene_sequence></cutscene></scripts>)x");
  engine.Write(
      "ScenePart/94/Part_1.xml",
      R"x(<object><SceneTrigger ExitMsg="8"><EnterMsg>wait(1)->autosave()</EnterMsg></SceneTrigger></object>)x");
  std::vector<testing::Matcher<std::string>> expected;
  for (const char* fault :
       {"Chinese is missing in US", "English is missing in CN", "already for Both", "cuts off the text of Both",
        "MainMission.xml: there is no quest 12", "no text Ask", "no script 404", "no idea 2", "no quest 13",
        "no text Lost", "no text  Both", "has no end in 7", "last words of 7", "Part_1.xml: there is no script 8",
        "no command autosave", "last words of 9", "SaveUIInfo.csv: there is no text Place_94_1"})
    expected.push_back(testing::HasSubstr(fault));
  // The match is exact in number, so a check that reports something twice or too much fails here
  // as well.
  EXPECT_THAT(StoryCheck().Run(engine.Folder() / "content"), testing::UnorderedElementsAreArray(expected));
}
