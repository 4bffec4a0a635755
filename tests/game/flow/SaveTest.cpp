/*
 * Checks that slots, settings and achievements survive a restart, and that damaged, foreign or
 * unwritable files do no harm beyond themselves. The usual path is to change the managers, save,
 * restart on the same folder and look at what was read back, either in the summaries or after
 * LoadAll. Other tests put a file of their own into the folder before the restart. Saving goes on
 * beside the game, so Finish has to come before a test reads or changes a file itself. The last
 * two tests kill a saving process and spoil files at random.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <random>

#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "engine/scene/files/Files.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/achievements/AchieveSaveStr.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIManager.h"
#include "tests/support/TestGame.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

using Action = InputMapData::EEventFunctionType;

/// A game that only waits, with a heroine and a folder for its saves.
class Saves : public testing::Test {
 public:
  Saves() { game.Frames(2); }

  // The folder stays while the managers start anew, so what a test finds afterwards came from the
  // files.
  void Restart() {
    game.Restart(EGameState_Exit);
    game.Frames(2);
  }
  std::filesystem::path File(const std::string& name) const { return game.Folder() / "user/Save" / name; }
  std::string Text(const std::string& name) const {
    // A save may still be under way, and reading now could give the text from before it.
    Mgr().Finish();
    // A file that can't be read gives the same empty text as an empty one.
    return Files::Read(File(name)).value_or("");
  }
  void Put(const std::string& name, std::string_view text) const {
    std::filesystem::create_directories(File(name).parent_path());
    // Binary, so that the bytes arrive exactly as given, the mark at the beginning of ForeignSlot
    // and spoiled bytes included.
    std::ofstream(File(name), std::ios::binary) << text;
  }
  static GameSaveMgr& Mgr() { return GameSaveMgr::Instance(); }
  static SystermMgr& Settings() { return SystermMgr::Instance(); }
  static InputMapData& Keys() { return BaseDataMananger::Instance().InputMapData(); }
  static MyPlayer& MC() { return *MyPlayer::Instance(); }

  TestGame game{EGameState_Exit};
};

/// A slot as another program might have written it: with a mark at its beginning, a declaration, lines and blanks.
constexpr char ForeignSlot[] =
    "\xef\xbb\xbf"
    R"(<?xml version="1.0" encoding="utf-8"?>
<Config>
  <SaveMgr>
    <SaveMgrSaveStr xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance" xmlns:xsd="http://www.w3.org/2001/XMLSchema">
      <keepSaveFileTag>1</keepSaveFileTag>
      <m_SaveInfo>
        <pos>2</pos> <Level>1</Level> <Part>2</Part>
        <Pos><x>4.5</x><y>-1E-05</y><z>0</z></Pos>
        <GameTime>211年 3月</GameTime>
        <CreateTime><Year>2021</Year><Month>3</Month><Day>7</Day><Hour>9</Hour><Minute>5</Minute></CreateTime>
        <RunTime>1.5</RunTime>
        <GameLevel>2</GameLevel>
      </m_SaveInfo>
    </SaveMgrSaveStr>
  </SaveMgr>
  <!-- no quests -->
  <Time><TimeSaveStr><m_Year>211</m_Year><m_Month>3</m_Month><m_Hour>5</m_Hour><m_timeCount /></TimeSaveStr></Time>
  <Level>
    <LevelSaveStr>
      <m_Level>1</m_Level><m_Part>2</m_Part>
      <m_LevelActive><boolean>true</boolean><boolean>false</boolean></m_LevelActive>
      <MCPos><x>4.5</x><y>-1E-05</y><z>0</z></MCPos>
    </LevelSaveStr>
  </Level>
  <MC>
    <MCSaveStr>
      <m_SavePropertyInfo><float>120</float></m_SavePropertyInfo>
      <HP>150</HP>
      <Functions><boolean>true</boolean><boolean>true</boolean></Functions>
      <PState>Limit</PState>
      <GameLevel>2</GameLevel>
    </MCSaveStr>
  </MC>
</Config>
)";

// The name of this type matters: a list of it is written as ArrayOfXueYinSaveInfo, which a test
// below looks for.
struct XueYinSaveInfo {
  int ID = 0;
  // Names the field once for whatever visitor comes, so that writing and reading share one
  // description.
  void Fields(auto& f) { f("ID", ID); }
};

// Changes the first occurrence only. When old is missing, the ASSERT leaves this function but not
// the test, which goes on with the text unchanged.
void Replace(std::string& text, std::string_view old, std::string_view fresh) {
  const size_t at = text.find(old);
  ASSERT_NE(at, text.npos) << old;
  text.replace(at, old.size(), fresh);
}

}

TEST_F(Saves, WhatWasSavedComesBack) {
  Mgr().StartNewSave(1);
  Mgr().CreateTime = {2021, 3, 7, 9, 5};
  GameTimeMgr::Instance().setTime(212, 11, 4);
  GameTimeMgr::Instance().AddTimeCount(1);
  LevelMgr::Instance().m_Part = 3;
  MC().SetPostion({12.25f, -3.5f, 0});
  MC().Property()->getProperty().setValue(EActorProperty(0), 121.5f);
  MC().Property()->setLoadHP(150);
  MC().SetMenuFuntion(int(MenuFunction::Map), true);
  MC().ChangePlayerState(PlayerState::Limit);
  MC().setGameLevel(GameLevel::Hell);
  Mgr().SaveAll();
  // Kept from before the restart, to be compared with what a second save makes of the loaded
  // values.
  const std::string file = Text("testSave_1.xml");

  Restart();
  ASSERT_TRUE(Mgr().isHaveSaveFile());
  // Slot 1 was started, so slot 0 must not have got a summary by the way.
  EXPECT_EQ(Mgr().GetSaveInfo(0), nullptr);
  ASSERT_NE(Mgr().GetSaveInfo(1), nullptr);
  EXPECT_EQ(Mgr().GetSaveInfo(1)->GameTime, "212年 11月");
  EXPECT_EQ(Mgr().GetSaveInfo(1)->Pos, Vector3(12.25f, -3.5f, 0));
  Mgr().LoadAll(1);
  EXPECT_EQ(GameTimeMgr::Instance().getGameTimeOnDay(), "初秋 4时");
  EXPECT_FALSE(GameTimeMgr::Instance().IsTimeCountEnd(1));
  EXPECT_EQ(LevelMgr::Instance().m_Part, 3);
  EXPECT_EQ(LevelMgr::Instance().m_MCSavePos, Vector3(12.25f, -3.5f, 0));
  EXPECT_EQ(MC().Property()->getCurHP(), 150);
  EXPECT_EQ(MC().CurPlayerState, PlayerState::Limit);

  // Saved again, the file is the same but for the time of the save.
  MC().SetPostion({12.25f, -3.5f, 0});
  // Apart from her position, this save is fed by what LoadAll restored. A value that a module
  // loses on the way shows up as a difference between the two texts.
  Mgr().SaveAll();
  // Cuts out the content of TrueTime, the moment of saving. CreateTime stays in the comparison, as
  // a later save must keep it. Without a TrueTime in the text, erase would throw.
  auto withoutTime = [](std::string text) {
    const size_t begin = text.find("<TrueTime>"), end = text.find("</TrueTime>");
    return text.erase(begin, end - begin);
  };
  EXPECT_EQ(withoutTime(Text("testSave_1.xml")), withoutTime(file));
  EXPECT_THAT(file, HasSubstr("<CreateTime><Year>2021</Year><Month>3</Month><Day>7</Day>"));
}

TEST_F(Saves, EachGameKnowsItsOwnMonsters) {
  // Counts the known monsters, ordinary ones or bosses. A new game already knows 2 in all, so the
  // 4 in slot 1 are those and the two kinds added below; the second Rebel adds nothing.
  const auto known = [](bool boss) { return EnemyMgr::Instance().getEnemyUIData(boss).size(); };
  Mgr().StartNewSave(1);
  for (const char* kind : {"QJCrossbowMan", "Rebel", "Rebel"}) {
    const auto* data = BaseDataMananger::Instance().GetCharacterData(kind);
    EnemyMgr::Instance().DelegateAddMonsterRead(Monster::CreateMonsterTemp(1, data, {0, 0, 0}, true)->ActorParm().ID);
    // The next round creates its monster under the same number 1, so this one has to go first.
    ActorObjectMgr::Instance().Destroy(1);
  }
  Mgr().SaveAll();
  Mgr().StartNewSave(2);
  EXPECT_EQ(known(false) + known(true), 2u);

  Restart();
  Mgr().LoadAll(1);
  EXPECT_EQ(known(false), 2u);
  EXPECT_EQ(known(true), 2u);
  std::string text = Text("testSave_1.xml");
  // Takes out the whole module, which works because Bestiary is the last one before the closing
  // tag.
  const size_t begin = text.find("<Bestiary>"), end = text.find("</Config>");
  Put("testSave_1.xml", text.erase(begin, end - begin));
  // Slot 1 was loaded just before with 4 known monsters. A slot without the module must fall back
  // to the 2 of a new game and not keep those of the earlier load.
  Mgr().LoadAll(1);
  EXPECT_EQ(known(false) + known(true), 2u) << "a slot that has none";
  EXPECT_THAT(game.m_Errors, testing::IsEmpty());
}

TEST_F(Saves, AFileHoldsItsModulesInOrderEachOnALineOfItsOwn) {
  Mgr().SaveAll();
  const std::string text = Text("testSave_0.xml");
  EXPECT_THAT(text,
              StartsWith("<Config>\n<SaveMgr><SaveMgrSaveStr xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" "
                         "xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"><keepSaveFileTag>1</keepSaveFileTag>"
                         "<m_SaveInfo><pos>0</pos>"));
  // Position after the line break of the module found last. The first is found at 8, behind
  // "<Config>", and gives 9. A missing module gives npos + 1, which is 0, so the order check fails
  // for it too.
  size_t last = 0;
  for (const char* module :
       {"\n<SaveMgr>", "\n<Mission>", "\n<Time>", "\n<Level>", "\n<Item>", "\n<AchieveShop>", "\n<Interact>", "\n<MC>",
        "\n<XueYin>", "\n<Literature>", "\n<Guide>", "\n<Bestiary>", "\n</Config>"}) {
    EXPECT_GT(text.find(module) + 1, last) << module;
    EXPECT_NE(text.find(module), text.npos) << module;
    last = text.find(module) + 1;
  }
  // The settings have their own file, testSysterm.xml, and must not slip into a slot.
  EXPECT_EQ(text.find("SystermSet"), text.npos);
}

TEST_F(Saves, AFileOfSomebodyElseIsRead) {
  Put("testSave_2.xml", ForeignSlot);
  Restart();
  // ForeignSlot has just a few of the modules, so this also shows that a slot without the others
  // can be loaded.
  Mgr().LoadAll(2);
  ASSERT_NE(Mgr().getCurSave(), nullptr);
  EXPECT_EQ(Mgr().getCurSave()->Part, 2);
  EXPECT_EQ(Mgr().CreateTime.Year, 2021);
  EXPECT_EQ(GameTimeMgr::Instance().getGameTime(), "211年 3月");
  // The file writes the number as -1E-05, so the reader has to understand exponents.
  EXPECT_EQ(LevelMgr::Instance().m_MCSavePos, Vector3(4.5f, -1e-5f, 0));
  EXPECT_EQ(MC().Property()->getCurHP(), 150);
  // The 2 in the file stands for Hard, and it is read from the module MC, not from the summary.
  EXPECT_EQ(MC().getGameLevel(), GameLevel::Hard);
  EXPECT_TRUE(MC().MenuFunctions()[1]);
}

TEST_F(Saves, AListIsAModuleToo) {
  Mgr().SaveModule(std::vector<XueYinSaveInfo>{{50001}, {50002}}, GameSaveMgr::EModule::Achieve);
  // No Finish stands between the two calls: loading must already see what was just handed over for
  // saving.
  const auto list = Mgr().LoadModule<std::vector<XueYinSaveInfo>>(GameSaveMgr::EModule::Achieve);
  ASSERT_TRUE(list && list->size() == 2);
  EXPECT_EQ(list->back().ID, 50002);
  // The module's tag encloses one element named after the list's type, and the module goes to the
  // achievements' file instead of a slot.
  EXPECT_THAT(Text("testAchievement.xml"), HasSubstr("<Achieve><ArrayOfXueYinSaveInfo xmlns"));
}

TEST_F(Saves, SheStandsWhereSheSavedWhenTheGameIsStartedAgain) {
  // Enters a place the way the title page does. A born of -1 stands for the saved position, while
  // 0 is a place to begin at. The ASSERT inside leaves only the lambda.
  const auto enter = [this](int level, int part, int born) {
    UIManager::Instance().IsBeginInGame = true;  // as the title page does
    LevelMgr::Instance().Load(level, part, born, UIPage::BeginPage);
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(3);
  };
  Mgr().StartNewSave(2);
  enter(1, 1, 0);
  const Vector3 born = MC().Postion();
  MC().SetPostion(born + Vector3(2, 0.5f, 0));
  // She was set down half a unit above the ground level of her start, so she gets time to come to
  // rest before the place is noted.
  game.Run(1);
  const Vector3 place = MC().Postion();
  // Makes sure that the place differs from the start. Otherwise the final comparison would also
  // hold if she were simply put back where she began.
  ASSERT_GT(place.x, born.x + 1.9f);
  Mgr().SaveAll();

  Restart();
  // The number of the slot comes back with the settings, before a slot has been loaded.
  ASSERT_EQ(Settings().m_CurLoadPos, 2);
  Mgr().LoadAll(Settings().m_CurLoadPos);
  enter(Mgr().getCurSave()->Level, Mgr().getCurSave()->Part, -1);
  EXPECT_LT(glm::distance(MC().Postion(), place), 0.01f);
}

TEST_F(Saves, TheSlotThatWasLoadedLastIsContinuedThoughNothingWasSavedSince) {
  // Slot 1 is saved last, so that the 2 expected at the end can only come from the loading.
  for (const int slot : {2, 1}) {
    Mgr().StartNewSave(slot);
    Mgr().SaveAll();
  }
  Mgr().LoadAll(2);
  Restart();
  EXPECT_EQ(Settings().m_CurLoadPos, 2);
}

// --- what is broken

TEST_F(Saves, ABrokenFileOrModuleCostsNothingButItself) {
  Mgr().SaveAll();
  // Slot 1 breaks off in the middle, while 0 and 2 are whole, so the damage has neighbours on both
  // sides.
  Put("testSave_1.xml", "<Config><SaveMgr>");
  Put("testSave_2.xml", ForeignSlot);
  // Emptied first, so that a message found below comes from the restart.
  game.m_Log.clear();
  Restart();
  EXPECT_TRUE(game.Logged("存档文件损坏，请手动删除：" + File("testSave_1.xml").string()));
  EXPECT_NE(Mgr().GetSaveInfo(0), nullptr);
  EXPECT_EQ(Mgr().GetSaveInfo(1), nullptr);
  EXPECT_NE(Mgr().GetSaveInfo(2), nullptr);
  // Loading the broken slot is allowed and leaves the values of a new game, here the 3rd hour.
  Mgr().LoadAll(1);
  EXPECT_EQ(GameTimeMgr::Instance().getGameTimeOnDay(), "初秋 3时") << "as without a file";

  std::string text = ForeignSlot;
  Replace(text, "<m_Year>211</m_Year>", "<m_Year>soon</m_Year>");
  Put("testSave_2.xml", text);
  game.m_Log.clear();
  Mgr().LoadAll(2);
  EXPECT_TRUE(game.Logged("存档文件损坏，请手动删除：Time: " + File("testSave_2.xml").string() + ":17: m_Year"));
  // The hour in the file is a readable 5, yet it stays 3: one bad field drops its whole module.
  // The module MC of the same file is still taken, as the 150 shows.
  EXPECT_EQ(GameTimeMgr::Instance().getGameTimeOnDay(), "初秋 3时");
  EXPECT_EQ(MC().Property()->getCurHP(), 150);
}

TEST_F(Saves, AnEmptyOrMissingFileIsAnEmptySlot) {
  // Slot 0 is empty and the other two are missing, and neither case may cause a message about
  // damage.
  Put("testSave_0.xml", "");
  game.m_Log.clear();
  Restart();
  EXPECT_FALSE(game.Logged("存档"));
  EXPECT_FALSE(Mgr().isHaveSaveFile());
}

TEST_F(Saves, ASummaryBelongsToTheSlotItNames) {
  std::string text = ForeignSlot;
  Put("testSave_0.xml", text);
  Restart();
  // The file has the name of slot 0 but says pos 2, and the summary goes by what it says.
  EXPECT_EQ(Mgr().GetSaveInfo(0), nullptr);
  EXPECT_NE(Mgr().GetSaveInfo(2), nullptr);
  // Slots run from 0 to 2, so 3 and -1 lie just outside, and the empty text takes the element
  // away. The file counts as damaged in all three cases.
  for (const char* pos : {"<pos>3</pos>", "<pos>-1</pos>", ""}) {
    text = ForeignSlot;
    Replace(text, "<pos>2</pos>", pos);
    Put("testSave_0.xml", text);
    game.m_Log.clear();
    Restart();
    EXPECT_TRUE(game.Logged("存档文件损坏，请手动删除：" + File("testSave_0.xml").string())) << pos;
    EXPECT_FALSE(Mgr().isHaveSaveFile());
  }
}

TEST_F(Saves, FilesOfAnotherFormCountAsOutdatedUntilTheNextSave) {
  std::string text = ForeignSlot;
  // Without this tag the file is of another form: its summary can still be asked for, but
  // isHaveSaveFile denies that there are saves.
  Replace(text, "<keepSaveFileTag>1</keepSaveFileTag>", "");
  Put("testSave_2.xml", text);
  Restart();
  EXPECT_FALSE(Mgr().isHaveSaveFile());
  EXPECT_NE(Mgr().GetSaveInfo(2), nullptr);
  // The player lets them be deleted; what is written from now on is good.
  Mgr().RemoveSave(2);
  EXPECT_FALSE(std::filesystem::exists(File("testSave_2.xml")));
  Settings().m_IsFinishGame = true;
  Settings().Save();
  Restart();
  // The tag is good again after a save of the settings alone, and the settings written with it are
  // read back.
  EXPECT_EQ(Mgr().KeepSaveFileTag, 1);
  EXPECT_TRUE(Settings().m_IsFinishGame);
}

TEST_F(Saves, APlaceThatDoesntExistLeadsBackToTheTitle) {
  for (const int level : {99, -7}) {
    LevelMgr::Instance().Load(level, 1, -1, UIPage::BeginPage);
    // The loading has to begin before it can fail. Waiting for this state first keeps the next
    // line from being satisfied by a title that was never left.
    ASSERT_TRUE(game.RunTo(EGameState_Loading, 20));
    EXPECT_TRUE(game.RunTo(EGameState_LogIn, 20));
  }
}

TEST_F(Saves, SlotsThatDontExistAreLeftAlone) {
  // Slot 1 is empty, but loading it makes it the current one. That is the value which the calls
  // with impossible numbers must leave as it is.
  Mgr().LoadAll(1);
  // Just below the first slot, just above the last, and far away.
  for (const int pos : {-1, 3, 1 << 30}) {
    Mgr().LoadAll(pos);
    Mgr().StartNewSave(pos);
    Mgr().RemoveSave(pos);
    EXPECT_EQ(Mgr().GetSaveInfo(pos), nullptr);
  }
  EXPECT_EQ(Mgr().CurPos(), 1);
}

// --- settings

TEST_F(Saves, SettingsOutliveTheGame) {
  Settings().Language = LocalSymbolData::Language::English;
  Settings().m_SceneType = ESceneSizeType::ViewSize;
  Settings().m_SceneSize = ESceneSize::SceneSize3;
  Settings().m_CurBGMVoice = 30;
  Settings().m_CurBSEVoice = 0;
  Settings().MUTE = true;
  Settings().m_CurLoadPos = 2;
  // The same action gets a key and a control of the pad. They are kept apart, and the last
  // argument of GetKeyByFunType chooses: false for the keyboard, true for the pad.
  Keys().ChangeControlKey(Action::Jump, Key::L);
  Keys().ChangeControlKey(Action::Jump, PadControl::Action4);
  Settings().Save();
  Restart();
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Jump, false), InputMapData::KeyValue(Key::L));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Jump, true), InputMapData::KeyValue(PadControl::Action4));
  EXPECT_EQ(Settings().Language, LocalSymbolData::Language::English);
  EXPECT_EQ(Settings().m_SceneType, ESceneSizeType::ViewSize);
  EXPECT_EQ(Settings().m_SceneSize, ESceneSize::SceneSize3);
  EXPECT_EQ(Settings().m_CurBGMVoice, 30);
  // A volume of 0 is a setting like others and must not be taken for a missing one.
  EXPECT_EQ(Settings().m_CurBSEVoice, 0);
  EXPECT_TRUE(Settings().MUTE);
  EXPECT_EQ(Settings().m_CurLoadPos, 2);
}

TEST_F(Saves, AnUnknownActionInTheSettingsCostsNothingButItself) {
  Settings().m_IsFinishGame = true;
  Settings().Save();
  // The files are changed by hand below, so a save still under way would overwrite the change or
  // be read half done.
  Mgr().Finish();
  for (const auto& entry : std::filesystem::recursive_directory_iterator(game.Folder() / "user")) {
    std::string text = entry.is_regular_file() ? Files::Read(entry.path()).value_or("") : "";
    // Bindings are stored under the names of their actions, so the test finds the file by content
    // instead of by name. The 6 is the length of ">Jump<".
    if (const size_t at = text.find(">Jump<"); at != text.npos)
      Files::Write(entry.path(), text.replace(at, 6, ">Fly<"));
  }
  Restart();
  EXPECT_TRUE(game.Logged("the settings bind Fly"));
  EXPECT_TRUE(Settings().m_IsFinishGame);
}

TEST_F(Saves, NoTwoActionsOfThePlayKeepOneKeyWhateverTheSettingsSay) {
  const std::pair<Action, PadControl> chosen[] = {{Action::Jump, PadControl::RightTrigger},  // where the grab is
                                                  {Action::Roll, PadControl::Action1},
                                                  {Action::PropUse, PadControl::RightStickButton}};
  // Gives three actions controls that others may hold. After the restart the chosen ones must have
  // kept them, and the three actions asked for at the end stand on controls outside this list.
  for (const auto& [action, control] : chosen) Keys().ChangeControlKey(action, control);
  Settings().Save();
  Restart();
  for (const auto& [action, control] : chosen)
    EXPECT_EQ(Keys().GetKeyByFunType(action, true), InputMapData::KeyValue(control));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::BoldBigSkillActive, true), InputMapData::KeyValue(PadControl::Action2));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Idea, true), InputMapData::KeyValue(PadControl::LeftBumper));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Search, true), InputMapData::KeyValue(PadControl::LeftTrigger));
}

TEST_F(Saves, SettingsThatNameKeysByTheirSignsStillBindThem) {
  Keys().ChangeControlKey(Action::Jump, Key::L);
  Settings().Save();
  Mgr().Finish();
  std::string settings = Text("testSysterm.xml");
  const std::string mark = "<m_KeysByPlace>true</m_KeysByPlace>";
  // The search has to succeed, because erase would throw for a position that isn't there.
  ASSERT_NE(settings.find(mark), settings.npos);
  // Without the mark the same file counts as one that names keys by their signs. L and A must come
  // out the same when read that way.
  Put("testSysterm.xml", settings.erase(settings.find(mark), mark.size()));
  Restart();
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Jump, false), InputMapData::KeyValue(Key::L));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Left, false), InputMapData::KeyValue(Key::A));
}

TEST_F(Saves, ASaveThatCantBeWrittenIsNotListedAndThePlayerIsTold) {
  std::filesystem::remove_all(game.Folder() / "user/Save");
  // The parent folder has to exist before a file can take the place of Save inside it.
  std::filesystem::create_directories(game.Folder() / "user");
  // With a file of that name there, no slot can be written below it, whatever rights the test runs
  // with.
  std::ofstream(game.Folder() / "user/Save") << "a file where the folder should be";
  ScriptMgr::Instance().RunScript("autoSave()");
  EXPECT_FALSE(Mgr().GetSaveInfo(0));
  EXPECT_TRUE(UIManager::Instance().GetUIPage<UIPageBase>(UIPage::ShowTipsPage));
}

TEST_F(Saves, SettingsThatCantBeAreNotTaken) {
  // Replaces the whole settings file by one with just these fields and starts the game with it.
  const auto write = [this](std::string_view fields) {
    Put("testSysterm.xml",
        fmt::format("<Config><SystermSet><SystermSaveStr>{}</SystermSaveStr></SystermSet></Config>", fields));
    Restart();
  };
  write("<m_Language>0</m_Language>");
  EXPECT_EQ(Settings().Language, LocalSymbolData::Language::Chinese) << "of another form";
  // The tag makes the form right, so the fields are judged one by one. The four impossible values
  // leave their settings at the defaults, and the 50 after them is still taken.
  write(
      "<keepSaveFileTag>1</keepSaveFileTag><m_Language>6</m_Language><m_SceneType>-1</m_SceneType>"
      "<m_SceneSize>3</m_SceneSize><m_CurLoadPos>3</m_CurLoadPos><m_BGMVoice>50</m_BGMVoice>");
  EXPECT_EQ(Settings().Language, LocalSymbolData::Language::Chinese);
  EXPECT_EQ(Settings().m_SceneType, ESceneSizeType::FullSize);
  EXPECT_EQ(Settings().m_SceneSize, ESceneSize::SceneSize1);
  EXPECT_EQ(Settings().m_CurLoadPos, 0);
  EXPECT_EQ(Settings().m_CurBGMVoice, 50);
  game.m_Log.clear();
  // Not even the beginning of a file, so the complaint is about the module as a whole and names no
  // field.
  write("<");
  EXPECT_TRUE(game.Logged("This file is breaken : SystermSet: " + File("testSysterm.xml").string()));
}

// --- what can happen to files

using KilledSaves = Saves;
using SpoiledSaves = Saves;

/// Every save says the same number in several of its modules, and in the achievements' file. Each waits for the one
/// before, so what was saved before the last two saves began is there.
TEST_F(KilledSaves, KilledWhileSavingTheOldOrTheNewFileIsThere) {
  constexpr int Kills = 40;
  // Writes number into the time, the position, the coins, the literature and the points used.
  // InitAll first forgets the literature of the previous number, so just one of pieces 1 and 2 is
  // known: 2 for an odd number, 1 for an even one.
  auto save = [](int number) {
    GameTimeMgr::Instance().setTime(number, 1, 1);
    MC().SetPostion({float(number), 0, 0});
    PackageMgr::Instance().GetItem(ItemID::Coins)->SetNumber(number);
    LiteratureMgr::Instance().InitAll();
    LiteratureMgr::Instance().GetLiterature(1 + number % 2);
    AchieveShopMgr::Instance().UseIntergral = number;
    Mgr().SaveAll();
    // Odd numbers let the slot be finished before the achievements are handed over, and even ones
    // send both off in a row, so that both ways are interrupted.
    if (number % 2) Mgr().Finish();  // the achievements wait for the slot
    AchievementMgr::Instance().OnLate();
  };
  const auto achievements = [] { return Mgr().LoadModule<AchieveSaveStr>(GameSaveMgr::EModule::Achieve); };
  // A complete first save, so that there is something to fall back on however early the first kill
  // comes.
  save(1);
  Mgr().Finish();
  ASSERT_TRUE(achievements());
  static std::mt19937 random(1);  // repeated, the test goes on with others
  int last = 1;
  for (int i = 0; i < Kills; ++i) {
    // The child reports through this pipe that a save is about to begin.
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    // The child sends one byte before each save and goes on with rising numbers until it is
    // killed. It has the parent's managers as they were at the fork.
    if (!child)
      for (int number = last + 1; write(ends[1], "", 1) == 1; ++number) save(number);
    // The first, second or third save has begun, and goes on for a while.
    int begun = 0;
    char byte;
    // The reads wait for one to three bytes, so begun ends as the number of saves known to have
    // been announced.
    for (const int wanted = 1 + int(random() % 3); begun < wanted; ++begun) ASSERT_EQ(read(ends[0], &byte, 1), 1);
    // Up to 5 milliseconds more, so that the kill hits different moments of a save.
    usleep(random() % 5000);
    kill(child, SIGKILL);
    // The files are read only when the child is gone and nothing can change them any more.
    waitpid(child, nullptr, 0);
    close(ends[0]);
    close(ends[1]);

    Mgr().LoadAll(0);
    const int number = int(Mgr().getCurSave()->Pos.x);
    // With last 5 and three saves begun, 8 was announced, 7 may be unfinished and 6 must be there:
    // 5 + 3 - 2. With one or two begun, the old 5 is enough. There is no upper bound, as the child
    // goes on during the sleep.
    ASSERT_GE(number, last + std::max(begun - 2, 0));
    // From here on the modules are compared with the number in the summary. A mixture of two saves
    // would differ in one of them.
    ASSERT_EQ(GameTimeMgr::Instance().getGameTime(), fmt::format("{}年 1月", number));
    ASSERT_EQ(LevelMgr::Instance().m_MCSavePos.x, float(number));
    ASSERT_EQ(PackageMgr::Instance().Count(ItemID::Coins), number);
    ASSERT_TRUE(LiteratureMgr::Instance().GetLiteratureInfo(1 + number % 2)->m_isGet);
    // The other piece of the two: for 5 that is 2 - 1 = 1, for 4 it is 2 - 0 = 2.
    ASSERT_FALSE(LiteratureMgr::Instance().GetLiteratureInfo(2 - number % 2)->m_isGet);
    ASSERT_EQ(AchieveShopMgr::Instance().UseIntergral, number);
    const auto deeds = achievements();
    ASSERT_TRUE(deeds);
    // The achievements follow the slot, so their file may lag behind its number but must not be
    // ahead of it. It is at least 1 from the save before the loop.
    ASSERT_THAT(deeds->Integral_0, testing::AllOf(testing::Ge(1), testing::Le(number)));
    // The next child counts on from what was really found, not from what was announced.
    last = number;
  }
}

TEST_F(SpoiledSaves, NoFileKeepsTheGameFromRunning) {
  constexpr int Files = 400;
  // Down to the second SaveAll the test fills the files with as much as it can: a countdown,
  // items, equipped runes, literature, statistics and a purchase. What isn't in them can't be
  // spoiled.
  Settings().Save();
  GameTimeMgr::Instance().AddTimeCount(1);
  for (const int id : {ItemID::LongBow, 50001, 50013}) PackageMgr::Instance().AddItem(id, 1, false);
  XueYinMgr::Instance().EquipXueYinByPos(1, XueYinMgr::Instance().GetXueYin(50001), WeaponType::DualBlade);
  XueYinMgr::Instance().EquipBaseXueYin(XueYinMgr::Instance().GetXueYin(50013));
  LiteratureMgr::Instance().GetLiterature(1);
  StatisticMgr::Instance().SendMsg(EStatisticsType::killMonster, 20);
  StatisticMgr::Instance().SendMsg(EStatisticsType::killMonsterType, int(EMonsterType::QJSwordman));
  Mgr().SaveAll();
  game.Write("Config/IntegralShop.csv", "offers\nID,Integral,LimitTime,Times\n41002,5,1,2\n");
  // The shop reads its new table now, so item 41002 can be bought and the purchase gets into the
  // saves.
  Restart();
  Mgr().LoadAll(0);
  AchieveShopMgr::Instance().BuyItem(41002);
  Mgr().SaveAll();
  // The good texts are kept, and each round spoils a fresh copy. Damage doesn't add up from round
  // to round.
  const std::string slot = Text("testSave_0.xml"), settings = Text("testSysterm.xml");
  const std::string achievements = Text("testAchievement.xml");
  static std::mt19937 random(7);
  // Takes its text by value and needs at least one character, as the size is used as a divisor.
  auto spoil = [&](std::string text) {
    switch (random() % 4) {
      case 0:  // cut off
        // The rest stays below the old size, so at least the last character is lost, and sometimes
        // the whole text.
        text.resize(random() % text.size());
        break;
      case 1:  // a piece is missing
        text.erase(random() % text.size(), random() % 50);
        // Removes 0 to 49 bytes. Near the end erase takes what is left.
        break;
      case 2:  // any bytes
        // One to eight bytes anywhere, which can hit tags and text alike and needn't be valid
        // characters.
        for (size_t i = 1 + random() % 8; i; --i) text[random() % text.size()] = char(random());
        break;
      case 3:  // other numbers
        // About one digit in eight changes, and a minus may come in. The file mostly keeps its
        // form, but its numbers become impossible or unreadable.
        for (char& letter : text)
          if (letter >= '0' && letter <= '9' && random() % 8 == 0) letter = "0123456789-"[random() % 11];
        break;
    }
    return text;
  };
  for (int i = 0; i < Files; ++i) {
    Put("testSave_0.xml", spoil(slot));
    Put("testSysterm.xml", spoil(settings));
    Put("testAchievement.xml", spoil(achievements));
    game.m_Log.clear();
    // Calling the three Init functions reads the files again without the cost of a restart, which
    // comes once in 100 rounds.
    ASSERT_TRUE(Mgr().Init());
    ASSERT_TRUE(Settings().Init());
    ASSERT_TRUE(AchievementMgr::Instance().Init());
    Mgr().LoadAll(0);
    // This call and the next ones use what was loaded: a bad number that slipped through the
    // reading would do its harm here and not in LoadAll.
    StatisticMgr::Instance().SendMsg(EStatisticsType::killMonster);
    AchievementMgr::Instance().getAllShowAchievement();
    AchieveShopMgr::Instance().GetAllShopList();
    ASSERT_GE(PackageMgr::Instance().Count(ItemID::Points), 0);
    BaseDataMananger::Instance().LSData().GetText("SaveInfo");
    if (i % 10 == 0) game.Frames(1);
    if (i % 100 == 0) Restart();
  }
  // After all this a new game must still be able to save and be found again.
  Mgr().StartNewSave(0);
  Mgr().SaveAll();
  Restart();
  EXPECT_TRUE(Mgr().isHaveSaveFile());
}
