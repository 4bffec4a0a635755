/*
 * Takes something away from the game, such as room on the disk, a sound device, the pad or one of
 * its files, and checks that the player is told, that play goes on or the game ends in order, and
 * that earlier saves survive. The fixture reads the tip on the screen and the folder of saves, and
 * compares tips with the texts of the game's own table. Tests that provoke errors take them out of
 * the game's list once they have looked at them.
 */
#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "engine/audio/AudioDevice.h"
#include "engine/scene/files/Files.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/GameMain.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/PlayerTest.h"

// A device that lacks something, and a game that lacks some of its files.

using testing::HasSubstr;

namespace {

/// While it lasts, no file grows past a few bytes.
class FullDisk {
 public:
  FullDisk() {
    // A write past the limit raises this signal, which would end the program; ignored, it lets the
    // write itself fail, as on a disk without room. The signal stays ignored afterwards.
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &m_Before);
    // Only the soft limit sinks to 100 bytes. The hard one stays, since a program without special
    // rights could not raise it again in the destructor.
    const rlimit full{100, m_Before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_Before); }

 private:
  rlimit m_Before{};
};

class Lacks : public PlayerTest {
 protected:
  static std::string Tip() { return Shown(UIPage::ShowTipsPage) ? Says("ShowTipsPage/words") : ""; }
  static std::string Text(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

  /// All files in the folder of the saves, by name.
  std::map<std::string, std::string> Saves() const {
    // Waits for saves that are still being written, so that no half of one is read.
    GameSaveMgr::Instance().Finish();
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(game.Folder() / "user/Save"))
      files[entry.path().filename()] = Files::Read(entry.path()).value();
    return files;
  }
  void ExpectOnlyErrorsOfWriting() {
    // Takes the errors out of the list while checking them. Each also holds for an empty list, so
    // this doesn't prove that there was an error.
    EXPECT_THAT(std::exchange(game.m_Errors, {}), testing::Each(HasSubstr("cannot be written")));
  }
};

TEST_F(Lacks, WithNothingAmissTheTitleSaysNothingAndLeavesNoFile) {
  BeginAtTitle();
  EXPECT_EQ(Tip(), "");
  EXPECT_THAT(Saves(), testing::IsEmpty());
}

/// In a program of its own, since the sound library looks for its devices only once.
TEST_F(Lacks, WithoutASoundDeviceTheTitleSaysSoAndSheIsPlayed) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto play = [this] {
    setenv("ALSOFT_DRIVERS", "wave", 1);  // which has no file to write to
    AudioDevice::UseSpeakers();
    BeginAtTitle();
    // EXPECT_EXIT looks for its words in what the child writes to stderr, so the tip has to go
    // there.
    fmt::print(stderr, "{}\n", Tip());
    BeginInPlay();
    const bool played = PlayGoesOn() && game.m_Errors.empty();
    GameSaveMgr::Instance().Finish();  // or a save would come into the folder while it goes
    // _exit runs no destructors, so the folder would stay behind if it were not removed here.
    std::filesystem::remove_all(game.Folder());
    _exit(played ? 0 : 1);
  };
  EXPECT_EXIT(play(), testing::ExitedWithCode(0), "No sound device was found");
}

TEST_F(Lacks, APadThatIsPulledOutLetsGoAndTheKeysTakeOver) {
  BeginInPlay();
  TakeUp(Hand::Pad);
  Pads::Set(PadControl::LeftStickX, 1);
  game.Run(0.5f);
  // The pad goes while its stick is still pushed; the stick is set back only afterwards. The game
  // itself has to let go of the direction.
  Pads::Connect({});
  Pads::Set(PadControl::LeftStickX, 0);
  m_Hand = Hand::Keys;
  EXPECT_TRUE(PlayGoesOn());
  Press({Key::Escape});
  Tap("SettingPage/table/Operation_Gamepad/Button");
  EXPECT_EQ(Tip(), Text("noHandleTips"));
}

TEST_F(Lacks, WithAFolderThatCantBeWrittenANewGameIsPlayedAfterAWarning) {
  std::filesystem::remove_all(game.Folder() / "user");
  // With a file in its place the folder can't be made, whatever rights the test runs with.
  std::ofstream(game.Folder() / "user") << "a file where the folder should be";
  BeginAtTitle();
  EXPECT_EQ(Tip(), Text("Lacks_Folder"));
  game.Run(1);
  EXPECT_THAT(BadTexts(), testing::IsEmpty());
  Shot("LacksFolder");
  Press({Key::Return});
  game.Run(0.5f);
  Shot("LacksFolderLevels");
  // The corners are brought into world coordinates, because two widgets with different parents
  // can't be compared in their own.
  const auto box = [](const Object& widget) {
    const Bounds own = widget.LocalBounds();
    return Bounds{Vector2(widget.ToWorld(Vector3(own.min, 0))), Vector2(widget.ToWorld(Vector3(own.max, 0)))};
  };
  const Bounds words = box(Widget("ShowTipsPage/buttomIcon")),
               button = box(Widget("BeginPage/ChooseLevel/joinGameButton"));
  EXPECT_TRUE(words.max.y < button.min.y || words.min.y > button.max.y) << "he couldn't see how to set out";
  Press({Key::Return});
  bool told = false;
  // Goes on in steps of 0.1 seconds until the tip is seen, for 60 seconds at the most.
  for (int frame = 0; frame < 600 && !told; ++frame, game.Frames(1, 0.1f)) told = Tip() == Text("Save_Failed");
  EXPECT_TRUE(told) << "at the first lantern";
  EXPECT_TRUE(GameStateMgr::Instance().IsIn(EGameState_Run));
  game.TestEngine::Restart();
  ExpectOnlyErrorsOfWriting();
}

TEST_F(Lacks, OnAFullDiskEachLossIsToldAndTheOldFilesStay) {
  BeginInPlay();
  ScriptMgr::Instance().RunScript("autoSave()");
  game.Run(1);
  GameSaveMgr::Instance().LoadAll(0);
  while (GameSaveMgr::Instance().IsWritingAchievements()) game.Frames(1);
  const auto before = Saves();
  // Added after the good save, so the coins are only in memory while the saving fails. The end of
  // the test finds them in a later save.
  PackageMgr::Instance().AddItem(ItemID::Coins, 7, false);
  std::vector<std::string> tips;
  {
    // Lasts to the end of this block, which covers the save, the achievements and the settings in
    // turn; the SaveAll further down needs the limit lifted.
    const FullDisk full;
    ScriptMgr::Instance().RunScript("autoSave()");
    GameSaveMgr::Instance().Finish();
    tips.push_back(Tip());
    ScriptMgr::Instance().RunScript("addStatistic(kill_jianli)");
    game.Frames(1);
    while (GameSaveMgr::Instance().IsWritingAchievements()) continue;
    game.Frames(1);
    tips.push_back(Tip());
    // The first Escape opens the settings and the second leaves them, and they are saved on the
    // way.
    Press({Key::Escape, Key::Escape});
    GameSaveMgr::Instance().Finish();
    game.Frames(1);
    tips.push_back(Tip());
  }
  EXPECT_THAT(
      tips, testing::ElementsAre(Text("Save_Failed"), Text("Save_Failed_Achievements"), Text("Save_Failed_Settings")));
  EXPECT_EQ(Saves(), before);
  ExpectOnlyErrorsOfWriting();
  EXPECT_TRUE(PlayGoesOn());

  GameSaveMgr::Instance().SaveAll();  // when there is room again
  GameSaveMgr::Instance().LoadAll(0);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins), 7);
}

TEST_F(Lacks, WithoutTheHeroineTheTitleOrTheHudTheGameEndsAndNamesTheFile) {
  for (const std::string file :
       {"Actor/MC.xml", "Config/CharacterParam.xml", "UI/Page/MainPage.xml", "UI/Page/BeginPage.xml"}) {
    // The tag is never closed, so the file is there but can't be read as XML.
    game.Write(file, "<object");
    game.Restart(EGameState_CG);
    Log::SetOn(false);
    for (int frame = 0; frame < 5 && !Engine::Quitting(); ++frame) game.Frames(1);
    EXPECT_TRUE(Engine::Quitting() && GameMain::GaveUp()) << file;
    EXPECT_THAT(
        std::exchange(game.m_Errors, {}),
        testing::Contains(testing::AllOf(HasSubstr("cannot begin"), HasSubstr(file.substr(file.rfind('/') + 1)))));
    Log::SetOn(true);
    // Removes the damaged copy, or the next round would fail because of this file and not its own.
    std::filesystem::remove(game.Folder() / "content" / file);
  }
}

TEST_F(Lacks, ASaveThatADamagedGameCantTakeInIsKept) {
  BeginInPlay();
  PackageMgr::Instance().AddItem(ItemID::Coins, 7, false);
  GameSaveMgr::Instance().SaveAll();
  const std::string good = Saves().at("testSave_0.xml");
  game.Write("Config/ItemForm.csv", "");
  // On the second day the save is already the poorer one without the coins; it must not replace
  // the good one that was kept on the first.
  for (int day = 0; day < 2; ++day) {
    BeginInPlay();
    GameSaveMgr::Instance().LoadAll(0);
    GameSaveMgr::Instance().SaveAll();
  }
  // Shows that the save really was written over, without which a kept copy would prove little.
  EXPECT_NE(Saves().at("testSave_0.xml"), good);
  EXPECT_THAT(Saves(), testing::Contains(testing::Pair(testing::EndsWith(".kept"), good)));
  game.m_Errors.clear();
}

}
