/*
 * Checks how the game reads its tables and texts, from single cells up to a label on screen. The
 * first tests give CSVReader short literal texts; the next load whole tables through
 * BaseDataMananger, with broken files, with the game's own and with randomly damaged ones. The
 * last follow a key through LocalSymbolData and LocalizeText. Tests that use the shared managers
 * make a TestEngine first, and files they write have to be there before Init reads them.
 */
#include <gmock/gmock.h>

#include "engine/scene/files/Template.h"
#include "game/flow/save/SystermMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/tables/LocalizeText.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

// --- the reader

namespace {

// The order matters: copper comes first and is what an unknown name is read as.
enum class EMetal { copper, iron };
ENUM_NAMES(EMetal, copper, iron)

struct Tool {
  std::string name;
  // The defaults differ from what the reader puts in for an empty cell or an unknown name, so a
  // member it left alone would show up as 7 or iron.
  int number = 7;
  float weight = 7;
  bool sharp = false;
  EMetal metal = EMetal::iron;
  // Ties members to columns by name, so the order here need not be that of the file.
  void Fields(auto& f) {
    f("Name", name);
    f("Number", number);
    f("Weight", weight);
    f("Sharp", sharp);
    f("Metal", metal);
  }
};

// Asks for one column after another until the reader throws, which marks the end of the row.
std::vector<std::string> Cells(std::string_view text, int row) {
  const CSVReader csv(text);
  std::vector<std::string> cells;
  for (int col = 0;; ++col) try {
      cells.push_back(csv.GetData(row, col));
    } catch (const ContentError&) {
      return cells;
    }
}

}

TEST(CsvReader, SplitsAtEveryCommaAndDropsEmptyLines) {
  EXPECT_THAT(Cells("a,,b,", 0), ElementsAre("a", "", "b", ""));
  // Quotes have no meaning to the reader: the comma between them splits the cell, and they stay in
  // the text. Spaces are kept too, as the next line shows.
  EXPECT_THAT(Cells("\"a,b\"\n\n c ", 0), ElementsAre("\"a", "b\""));
  EXPECT_THAT(Cells("\"a,b\"\n\n c ", 1), ElementsAre(" c "));
  EXPECT_THAT(Cells("a,b\r\n\r\nc\r\n", 0), ElementsAre("a", "b"));
  EXPECT_THAT(Cells("a,b\r\n\r\nc\r\n", 1), ElementsAre(""));  // a blank line is one where lines end in CR LF
  for (const char* empty : {"", "\n\n"}) EXPECT_THROW(CSVReader{empty}, ContentError);
}

TEST(CsvReader, ReadsRecordsByTheNamesOfTheirColumns) {
  CSVReader csv(
      "free\nMetal,Name,Sharp,Weight,Number\niron,saw,TRUE, 1.5 ,-3\ntin,peg,false,,\n"
      "iron,axe,,1,1\niron,awl,true,x,1\niron,adze,true\n");
  csv.SetKeyRow(1);
  // Row 0 is a free line and row 1 holds the names, so saw is row 2. Its TRUE and its 1.5 between
  // spaces are both understood. For peg the empty numbers become 0 and the unknown metal tin
  // becomes copper.
  const Tool saw = csv.GetRecord<Tool>(2), peg = csv.GetRecord<Tool>(3);
  EXPECT_EQ(std::tie(saw.name, saw.number, saw.weight, saw.sharp), std::make_tuple("saw", -3, 1.5f, true));
  EXPECT_EQ(std::tie(peg.number, peg.weight, peg.metal), std::make_tuple(0, 0.0f, EMetal::copper));
  // Row 4 has an empty Sharp, which unlike a number may not be empty; row 5 has x for a weight;
  // row 6 ends too early; and row 7 does not exist.
  for (int broken = 4; broken < 8; ++broken) EXPECT_THROW(csv.GetRecord<Tool>(broken), ContentError) << broken;
  csv.SetKeyRow(0);
  // Names are matched by case: the row holds free, not Free.
  EXPECT_EQ(csv.GetColIndex("Free"), -1);
  EXPECT_THROW(csv.GetRecord<Tool>(2), ContentError);
}

// --- the tables

TEST(Tables, ABrokenOneIsLoggedAndLosesOnlyWhatIsBroken) {
  TestEngine engine;
  // Row 3, counted from 0, has no TimeOperate. Only that record is lost, and the one with ID 3
  // after it is still read.
  engine.Write(
      "Config/TimeCountForm.csv",
      "free\nID,TimeType,Time,TimeOperate,Script,Script2,UI\n1,a,5,false,,,true\n2,b,5,,,,true\n3,c,5,true,,,true\n");
  // Reading ends at the first word that is no number, so 3 and 4 stay and the 6 is lost.
  engine.Write("Config/InitXueYin.txt", "3, 4,five,6");
  engine.Write("Config/VersionConfig.txt", "no version");
  auto scripts = [](std::initializer_list<int> ids) {
    std::string text = "<root>";
    for (const int id : ids) text += fmt::format("<cutscene ID='{}'><scene_sequence/></cutscene>", id);
    return text + "</root>";
  };
  engine.Write("Config/MissionScript.xml", scripts({1, 2}));
  // The 2 is already taken by MissionScript. The 3 before it is kept, while the 4 after it is not.
  engine.Write("Config/SceneScript.xml", scripts({3, 2, 4}));
  engine.Write("Config/IdeaForm.xml", "<root><");
  engine.Write("Config/Unheard.csv", "");
  auto& tables = BaseDataMananger::Instance();
  EXPECT_TRUE(tables.Init());

  // A copy, so nothing that the lookups below may log gets into it.
  const auto log = engine.m_Log;
  EXPECT_THAT(log, testing::Contains("STimeCountInfo    Row  : 3"));
  for (const char* broken : {"InitXueYin", "VersionConfig", "SceneScript", "IdeaForm"})
    EXPECT_THAT(log, testing::Contains(std::string("This Config Is Error : ") + broken));
  EXPECT_FALSE(engine.Logged("Unheard"));

  EXPECT_EQ(tables.GetTimeCountData(2), nullptr);
  ASSERT_NE(tables.GetTimeCountData(3), nullptr);
  EXPECT_EQ(tables.GetTimeCountData(3)->type, "c");
  EXPECT_THAT(tables.PrimaryXueYin(), ElementsAre(3, 4));
  for (const int id : {1, 2, 3}) EXPECT_NE(tables.GetMissionScriptData(id), nullptr) << id;
  EXPECT_EQ(tables.GetMissionScriptData(4), nullptr);
  EXPECT_EQ(tables.GetSaveUI("1_1").saveShowName, "Chapter_1");
}

TEST(Tables, ThoseOfTheGameAreSound) {
  TestEngine engine;
  auto& tables = BaseDataMananger::Instance();
  tables.Init();
  EXPECT_THAT(engine.m_Log, IsEmpty());
  EXPECT_EQ(tables.GameVersion().substr(0, 5), " 0.1 ");
  // Keys without an entry of their own fall back on another, and the two forms of key have
  // different ones.
  EXPECT_EQ(tables.GetSaveUI("7_7").tag, "1_1");
  EXPECT_EQ(tables.GetSaveUI("7->7").tag, "1->2");
  // GetText gives back the key itself if there is no text, so a difference proves that the tip has
  // one.
  EXPECT_NE(tables.LSData().GetText(tables.GetLoadTips()), tables.GetLoadTips());
  for (const auto& table : Assets::Texts("Config"))
    if (table->name.ends_with("_US")) {
      EXPECT_EQ(table->text.find("“"), std::string::npos) << table->name << ": the font draws it for Chinese, too wide";
    }
}

/// Whatever stands in a table, the game comes through.
TEST(Tables, SurviveRandomBytesAndCuts) {
  TestEngine engine;
  // Damaged tables may log a great deal, and here it is of no interest. The test passes if nothing
  // crashes or throws.
  Log::Listen([](Log::Level, const std::string&) {});
  std::vector<std::shared_ptr<TextAsset>> real = Assets::Texts("Config");
  auto& tables = BaseDataMananger::Instance();
  for (int round = 0; round < 10000; ++round) {
    // Sound tables are loaded again each 500 rounds, 20 times in all; in between the damage piles
    // up.
    if (round % 500 == 0) tables.Init();
    const auto& table = *real[size_t(Random::Int(0, int(real.size())))];
    // The upper end is left out, so the 1 added lets the text also stay whole.
    std::string text = table.text.substr(0, size_t(Random::Int(0, int(table.text.size()) + 1)));
    if (!text.empty())
      for (int changes = Random::Int(0, 4); changes > 0; --changes)
        text[size_t(Random::Int(0, int(text.size())))] = char(Random::Int(0, 256));
    tables.LoadBaseData(table.name, text);
  }
}

// --- texts

TEST(Localisation, FindsTheTextOfTheLanguage) {
  TestEngine engine;
  LocalSymbolData texts;
  using Language = LocalSymbolData::Language;
  // Without data the key is its own text. Its [br/] still becomes a line break, but [/] stays as
  // it is.
  EXPECT_EQ(texts.GetText("a[br/]b[/]"), "a\nb[/]");
  EXPECT_EQ(texts.ChangeLanguage(Language::TW, true), Language::TW);

  // Since the reader splits at every comma, [/] stands for one within a text. The first k wins
  // over the second, further columns are ignored, and rows without a text or a key give nothing.
  texts.SetLanuageData("Explain,x\nk,first[br/]second[/]third,4\nk,again\nalone\n,nothing\n\n", Language::Chinese);
  texts.SetLanuageData("k,ka", Language::Japanese);
  texts.SetLanuageData("k_PS4,pad", Language::English);
  EXPECT_EQ(texts.GetText("k"), "first\nsecond,third");
  for (const char* none : {"Explain", "alone", ""}) EXPECT_EQ(texts.GetText(none), none);

  // Steps through the languages that have data as in a ring: Japanese, English, Chinese. The flag
  // gives the direction.
  EXPECT_EQ(texts.ChangeLanguage(Language::Japanese, true), Language::English);
  EXPECT_EQ(texts.ChangeLanguage(Language::English, false), Language::Japanese);
  EXPECT_EQ(texts.ChangeLanguage(Language::English, true), Language::Chinese);

  SystermMgr::Instance().Language = Language::English;
  // English has only k_PS4, which does not serve for k, and no other language steps in. The
  // unknown language 99 ends the same way.
  EXPECT_EQ(texts.GetText("k"), "k");
  SystermMgr::Instance().Language = Language(99);
  EXPECT_EQ(texts.GetText("k"), "k");
}

TEST(Localisation, AWidgetShowsTheTextOfItsKey) {
  TestEngine engine;
  engine.Write("Config/Language_CN.csv", "k,words\nempty,\n");
  engine.Write("Label.xml", "<object name='a'><LocalizeText text='as written' m_LocalizeKey='k'/></object>");
  BaseDataMananger::Instance().Init();
  auto* label = Assets::Load<Template>("Label")->Instantiate()->TryGet<LocalizeText>();
  EXPECT_EQ(label->GetText(), "words");
  label->SetLocalizeKey("empty");
  // A key whose text is empty leaves the label as it was, while one that is missing shows itself.
  EXPECT_EQ(label->GetText(), "words");
  label->SetLocalizeKey("no key");
  EXPECT_EQ(label->GetText(), "no key");

  SystermMgr::Instance().Language = LocalSymbolData::Language::English;
  label->SetLocalizeKey("SaveInfo");
  // A hidden label does not follow a change of language; it keeps the English words until it is
  // shown again. The Chinese table written above has no SaveInfo, so the key appears then.
  label->Self().SetActive(false);
  SystermMgr::Instance().Language = LocalSymbolData::Language::Chinese;
  EXPECT_EQ(label->GetText(), "Saving ...");
  label->Self().SetActive(true);
  EXPECT_EQ(label->GetText(), "SaveInfo");
}
