/*
 * Drives the title screen with simulated keys, pad controls and pointer events, then checks which
 * panel is open, which save files exist and what state the game reaches. Each test goes through
 * Begin, which writes the wanted saves in a running game and restarts it as far as the title.
 * Press and Click then act and let game time pass, since the pages react over frames and not
 * within the call. Arrives carries a started game on until the player can move. The save files and
 * the manager singletons are shared state, so a check after a Restart shows what was really kept.
 */
#include <gmock/gmock.h>

#include "engine/audio/AudioDevice.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/files/Files.h"
#include "engine/ui/Text.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/pages/PromptUI.h"
#include "tests/support/TestGame.h"

// The title as the player meets it: real keys, real clicks, real files.

namespace {

using TitlePanel = BeginPage::EPanelType;

class Title : public testing::Test {
 protected:
  // Runs after the test body, also when an ASSERT has cut it short, so errors that the game has
  // collected by then fail a test whose own checks passed.
  void TearDown() override { EXPECT_THAT(game.m_Errors, testing::IsEmpty()); }

  /// Starts the game anew after these slots were saved, in this order, each with her in the air over the slope, at x =
  /// 10 + its number.
  void Begin(std::initializer_list<int> saved = {}) {
    game.Frames(2);
    // SaveAll takes no slot, so StartNewSave has to come first to choose it, and level and
    // position must be set in between to get into the file. Slot 2 gives x = 12. The last number
    // in the list is the game played last.
    for (const int pos : saved) {
      Saves().StartNewSave(pos);
      LevelMgr::Instance().m_Level = 1;
      MyPlayer::Instance()->SetPostion({10.0f + float(pos), 3, 0});
      Saves().SaveAll();
    }
    Restart();
  }
  // ASSERT_TRUE returns from this helper alone. If the title isn't reached, the test is marked as
  // failed but its body still goes on after the call.
  void Restart(std::initializer_list<std::string_view> options = {}) {
    game.Restart(EGameState_CG, options);
    ASSERT_TRUE(game.RunTo(EGameState_LogIn));
    game.Run(0.3f);
  }

  // The keys are pressed one after the other and don't overlap. With the default hold, two presses
  // start 0.2 s apart, which the tests use as a double press. A longer hold is passed for keys
  // that have to be kept down.
  void Press(std::initializer_list<Key> keys, float seconds = 0.05f) {
    for (const Key key : keys) {
      Input::Press(key);
      game.Run(seconds);
      Input::Release(key);
      game.Run(0.15f);
    }
  }
  /// Where the widget is seen; whatever lies on top there gets it.
  void Click(const Object& widget) {
    // The middle of the bounds is taken, as the object's origin may lie at an edge.
    const Vector2 place(widget.ToWorld(Vector3(widget.LocalBounds().Center(), 0)));
    // Down and Up get a frame each, so that the game meets the press before the release.
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
      Input::Point({.kind = kind, .pointer = 1, .position = place});
      game.Frames(1);
    }
    game.Run(0.3f);  // until he has seen what came of it
  }
  // The path is relative to the title page. Widgets of other pages, such as the question, need the
  // overload that takes an object.
  void Click(std::string_view path) { Click(Page().Self().Child(path)); }
  /// Until she can be steered.
  bool Arrives() {
    // The result is kept while the game runs on, because loading page and story end some time
    // after the state has changed. The player is asked about the lock only if the state was
    // reached.
    const bool runs = game.RunTo(EGameState_Run);
    game.Run(2);
    game.LeaveOutTheStory();
    return runs && !MyPlayer::Instance()->IsLock() && !Object::Find("Canvas/LoadingPage(Clone)");
  }

  static GameSaveMgr& Saves() { return GameSaveMgr::Instance(); }
  // Dereferences without a check, so it may be called only while the title page exists. Question
  // may give null, which the tests read as no question being open.
  static BeginPage& Page() { return *Ref<BeginPage>(UIManager::Instance().GetUIPage<BeginPage>(UIPage::BeginPage)); }
  static PromptUI* Question() { return UIManager::Instance().GetUIPage<PromptUI>(UIPage::PromptUI); }
  static std::string Says(std::string_view path) { return Page().Self().Child(path).Get<Text>().GetText(); }
  static std::filesystem::path File(int pos) {
    // Finish is called before the path is handed out, so Stored looks at the disk after it and not
    // in the middle of saving.
    Saves().Finish();
    return Files::UserFolder() / "Save" / fmt::format("testSave_{}.xml", pos);
  }
  static bool Stored(int pos) { return std::filesystem::exists(File(pos)); }

  TestGame game{EGameState_Exit};
};

}

TEST_F(Title, ItsPictureIsInViewAndItsButtonClicks) {
  Begin();
  const Bounds view = Camera::Main()->WorldBounds(0);
  const Vector3 feet = Object::Find("CG/InterFace(Clone)/Heroine")->Position();
  EXPECT_TRUE(view.Contains(feet));
  // A 21:9 screen of the same width shows a height of width * 9 / 21. With a view 21 wide that is
  // 9, so its lower edge lies 4.5 below the centre, and the feet must be above that.
  EXPECT_GT(feet.y, view.Center().y - view.Size().x * 9 / 21 / 2) << "also on a screen of 21:9";
  const auto loudest = [] { return std::ranges::max(AudioDevice::Get()->Heard()); };
  EXPECT_GT(loudest(), 0.001) << "the music";
  // Both are stopped and the silence is checked first. Otherwise the music could pass for the
  // sound of the click below.
  AudioMananger::Instance().StopBGM();
  AudioMananger::Instance().StopBSE();
  game.Run(1);
  ASSERT_LT(loudest(), 0.001);
  EXPECT_NEAR(MyPlayer::Instance()->Postion().y, 0, 1) << "she waits without falling";
  Click("Container/part1/NewGame/Button");
  EXPECT_GT(loudest(), 0.02);
  EXPECT_EQ(Page().PanelType(), TitlePanel::ChooseLevel);
}

TEST_F(Title, ANewGamesPackageKnowsNothingOfTheGameBefore) {
  // Has to be written before Begin, whose restart then starts with this table. The 5 in its last
  // row is the number of potions expected at the end.
  game.Write("Config/InitPackage.csv", "package\nID,Num\n10001,0\n10002,0\n10003,0\n20001,1\n60001,5\n");
  Begin();
  MyPlayer::Instance()->setGameLevel(GameLevel::Hard);
  Click("Container/part1/NewGame/Button");
  // Hard and Hell share their first letter, so the comparison expects a lock on these two and none
  // on Easy and Normal.
  for (const char* level : {"Easy", "Normal", "Hard", "Hell"})
    EXPECT_EQ(Page().Self().Child(fmt::format("ChooseLevel/Grid/{}/Lock", level)).Active(), level[0] == 'H');
  Click("ChooseLevel/Grid/Normal/Button");
  Click("ChooseLevel/joinGameButton");
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), 5);
}

TEST_F(Title, TheWayToItAndIntoANewGameLogsNoWarning) {
  std::vector<std::string> complaints;
  // Set before Begin so that the restart is listened to as well. The listener holds a reference to
  // the local list and has to be taken off before the test returns, which is why an ASSERT between
  // here and there would be harmful.
  Log::Listen([&](Log::Level level, const std::string& line) {
    if (level >= Log::Level::Warning) complaints.push_back(line);
  });
  Begin();
  // The first press opens the choice of level, and the second comes 0.2 s later and must be
  // ignored. The single press after the check is the one that starts the game.
  Press({Key::Return, Key::Return});
  EXPECT_EQ(Page().PanelType(), TitlePanel::ChooseLevel) << "a double press doesn't choose";
  Press({Key::Return});
  EXPECT_TRUE(game.RunTo(EGameState_Run));
  game.Run(3);
  Log::Listen(nullptr);
  EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(Title, ClicksAloneLeadIntoANewGame) {
  Begin();
  Click("Container/part1/NewGame/Button");
  Click("ChooseLevel/back/backBtn");
  EXPECT_EQ(Page().PanelType(), TitlePanel::Title);
  Click("Container/part1/NewGame/Button");
  Click("ChooseLevel/Grid/Normal/Button");
  Click("ChooseLevel/joinGameButton");
  game.Run(1);
  EXPECT_NE(Object::Find("SpineMapRoot/Story_CG_01"), nullptr);
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(Object::Find("SpineMapRoot/Story_CG_01"), nullptr);
  EXPECT_EQ(MyPlayer::Instance()->getGameLevel(), GameLevel::Normal);
  EXPECT_TRUE(WeaponMgr::Instance().IsHadWeapon(WeaponType::DualBlade));
  EXPECT_FALSE(WeaponMgr::Instance().IsHadWeapon(WeaponType::GreatSword));
  EXPECT_GT(Object::Find("Music Cash/BSE")->Get<AudioSource>().Volume(), 0.5);

  // Goes back to the title without a restart of the program, so whatever the first game left in
  // the managers is still there when the second one starts.
  ScriptMgr::Instance().RunScript("backToTitle()");
  ASSERT_TRUE(game.RunTo(EGameState_LogIn));
  Press({Key::Return, Key::Return});
  EXPECT_TRUE(Arrives()) << "a second time";
}

TEST_F(Title, HardGamesAreForThoseWhoHaveFinishedOne) {
  Begin();
  // Among four levels, four steps right reach the last one if the choice stops there, and one step
  // left then gives Hard. The final J is refused with a tip.
  Press({Key::J, Key::RightArrow, Key::D, Key::RightArrow, Key::D, Key::A, Key::J});
  EXPECT_EQ(Page().PanelType(), TitlePanel::ChooseLevel);
  EXPECT_NE(Object::Find("Canvas/ShowTipsPage(Clone)"), nullptr);
  // The highlight still stands on Hard, so the same key is enough once the flag is set.
  SystermMgr::Instance().m_IsFinishGame = true;
  Press({Key::J});
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(MyPlayer::Instance()->getGameLevel(), GameLevel::Hard);
}

TEST_F(Title, OKRunsTheHighlightedEntry) {
  Begin({0, 2});
  // Nothing moves the highlight first, so this runs the entry that is highlighted from the start.
  // Slot 2 was saved last, hence x = 10 + 2.
  Press({Key::Return, Key::Return});
  ASSERT_TRUE(Arrives());
  EXPECT_NEAR(MyPlayer::Instance()->Postion().x, 12, 0.3) << "the game that was played last";
  EXPECT_TRUE(Stored(0) && Stored(2));

  Restart();
  Press({Key::UpArrow, Key::Return});
  EXPECT_TRUE(Engine::Quitting());
}

TEST_F(Title, APadLoadsASlotButNoEmptyOne) {
  Begin({1, 2});
  Pads::Connect({"pad"});
  // Pads don't go through Press. Each control is set to 1 and back to 0, with three frames for
  // either value, so that both edges are noticed.
  const auto press = [this](std::initializer_list<PadControl> controls) {
    for (const PadControl control : controls)
      for (const float value : {1.0f, 0.0f}) {
        Pads::Set(control, value);
        game.Frames(3);
      }
  };
  // Slot 0 is empty, as only 1 and 2 were saved. The second Action1 meets it and must do nothing.
  // One step down is slot 1, which gives x = 11.
  press({PadControl::DPadDown, PadControl::Action1, PadControl::Action1});
  EXPECT_EQ(Page().PanelType(), TitlePanel::LoadGame);
  EXPECT_FALSE(Page().Self().Child("LoadGame/operate/J").Active());
  press({PadControl::DPadDown, PadControl::Action1});
  ASSERT_TRUE(Arrives());
  EXPECT_NEAR(MyPlayer::Instance()->Postion().x, 11, 0.3);
}

TEST_F(Title, AGameIsOverwrittenOnlyAfterAQuestionAndAsTheNewOneStarts) {
  Begin({0});
  Press({Key::DownArrow, Key::DownArrow, Key::J, Key::J});
  ASSERT_NE(Question(), nullptr);
  // Without a step to the side, J takes the answer that refuses. The presses below go right first
  // and so agree to overwrite.
  Press({Key::J});
  EXPECT_EQ(Question(), nullptr) << "the key's release doesn't ask again";
  EXPECT_EQ(Page().PanelType(), TitlePanel::NewGame);

  Press({Key::J, Key::RightArrow, Key::J});
  EXPECT_EQ(Page().PanelType(), TitlePanel::ChooseLevel);
  // Leaving the choice of level must cost nothing: agreeing to the question alone doesn't delete
  // the old save.
  Press({Key::Escape});
  EXPECT_EQ(Page().PanelType(), TitlePanel::NewGame);
  EXPECT_TRUE(Stored(0));
  Press({Key::J, Key::RightArrow, Key::J, Key::J});
  EXPECT_TRUE(Stored(0)) << "a double press doesn't choose";
  Press({Key::J});
  EXPECT_FALSE(Stored(0));
  EXPECT_TRUE(Arrives());
}

TEST_F(Title, AfterDeletingThereIsStillAGameToContinue) {
  Begin({1, 2});
  Click("Container/part2/LoadGame/Button");
  // The widgets count from 1 and the slots from 0, so save3 is slot 2, the one played last.
  Click("LoadGame/Grid/save3/RemoveButton");
  Click("LoadGame/backBtn");
  ASSERT_NE(Question(), nullptr);
  EXPECT_EQ(Page().PanelType(), TitlePanel::LoadGame) << "nothing below the question can be clicked";
  // The question is a page of its own and not below the title page, so it is found through its own
  // object.
  Click(Question()->Self().Child("TitlePanel/Confirm/Button"));
  EXPECT_FALSE(Stored(2));
  EXPECT_NE(Says("LoadGame/Grid/save3/full"), "");
  Restart();
  EXPECT_EQ(SystermMgr::Instance().m_CurLoadPos, 1);

  Press({Key::DownArrow, Key::J, Key::DownArrow});
  // Held for 1.5 s the key does nothing, and for 2.1 s it brings the question, so the needed time
  // lies between the two.
  Press({Key::H}, 1.5f);
  EXPECT_EQ(Question(), nullptr);
  Press({Key::H}, 2.1f);
  Press({Key::Escape});
  EXPECT_TRUE(Stored(1));
  EXPECT_EQ(Page().PanelType(), TitlePanel::LoadGame) << "the key closes the question alone";
  Press({Key::H}, 2.1f);
  // D moves to the answer that agrees, J takes it and K leaves the list. With no save left the
  // title shows part1, the menu that a start without saves has.
  Press({Key::D, Key::J, Key::K});
  EXPECT_FALSE(Stored(1));
  EXPECT_TRUE(Page().Self().Child("Container/part1").ActiveInTree());
}

TEST_F(Title, SavesOfAnotherFormAreDeletedOrTheGameEnds) {
  Begin({0});
  const auto settings = Files::UserFolder() / "Save/testSysterm.xml";
  std::string text = *Files::Read(settings);
  // The searched text is 18 characters long, and just its last one changes. If the tag were not
  // found, replace would throw, so a renamed tag can't go unnoticed.
  Files::Write(settings, text.replace(text.find("<keepSaveFileTag>1"), 18, "<keepSaveFileTag>0"));
  Restart();
  Press({Key::Escape});
  EXPECT_TRUE(Engine::Quitting() && Stored(0));

  // The first answer ended the game and left the save alone, so the same question is met again and
  // can now be answered the other way.
  Restart();
  Press({Key::RightArrow, Key::Return});
  EXPECT_FALSE(Engine::Quitting() || Stored(0) || Saves().GetSaveInfo(0));
  EXPECT_EQ(Page().PanelType(), TitlePanel::Title);
  Press({Key::Return});
  EXPECT_EQ(Page().PanelType(), TitlePanel::ChooseLevel);
}

// The last check rejects what looks like a key: an underscore as in Tip_Ring, a small first
// letter, or a capital right after a small letter as in gameLevel.
TEST_F(Title, EveryTextIsInTheLanguageTables) {
  Begin({0});
  for (const char* language : {"--english", "--chinese"}) {
    Restart({language});
    std::set<std::string> seen;
    // Texts are gathered after every single key, since each step may show others. The set drops
    // repetitions, so the size checked below counts different texts.
    const auto read = [&](std::initializer_list<Key> keys) {
      for (const Key key : keys) {
        Press({key});
        for (const Text* text : UIManager::Instance().AttachPoint()->GetAllBelow<Text>()) seen.insert(text->GetText());
      }
    };
    read({Key::DownArrow, Key::J, Key::K, Key::DownArrow, Key::J, Key::J, Key::K, Key::DownArrow, Key::J, Key::D,
          Key::D, Key::D, Key::J});
    EXPECT_GT(seen.size(), 30u);
    // The phrase must be there in English and absent otherwise, which proves that the option took
    // effect. The std::string makes this a comparison of contents and not of pointers.
    EXPECT_EQ(seen.contains("Set out"), language == std::string("--english"));
    // A missing text shows as its key.
    EXPECT_THAT(seen, testing::Each(testing::Not(testing::ContainsRegex("_|^[a-z]|[a-z][A-Z]"))));
  }
}

TEST_F(Title, WildPressesAndClicksNeverLeaveItDeaf) {
  constexpr Key keys[] = {Key::J, Key::K, Key::Return,    Key::Escape,    Key::H,
                          Key::A, Key::D, Key::DownArrow, Key::RightArrow};
  for (int round = 0; round < 8; ++round) {
    Begin({0, 1});
    Press({Key::DownArrow, Key::DownArrow, Key::J});
    // Seeded after the start and with the round's number, so the same presses come in every run
    // and a failing round can be repeated.
    Random::Seed(uint64_t(round));
    // A wild press may start a game and take the page away. The Ref tells that, where a plain
    // reference would dangle.
    const Ref<BeginPage> page = &Page();
    for (int frame = 0; frame < 1000 && page && !Engine::Quitting(); ++frame) {
      const Key key = keys[Random::Int(0, int(std::size(keys)))];
      // The upper bound is exclusive, as the index above shows, so one draw in four presses. A key
      // stays down until it is drawn again for release, and several can be held at once.
      Random::Int(0, 4) == 0 ? Input::Press(key) : Input::Release(key);
      const Vector2 place(Random::Float(400, 1520), Random::Float(200, 880));
      if (Random::Int(0, 5) == 0)
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up})
          Input::Point({.kind = kind, .pointer = 1, .position = place});
      game.Frames(1);
    }
    // Keys still held would disturb the three presses of K, which lead back from a question
    // through its panel to the title.
    for (const Key key : keys) Input::Release(key);
    game.Run(0.5f);
    if (page) Press({Key::K, Key::K, Key::K});
    EXPECT_TRUE(page ? page->PanelType() == TitlePanel::Title && !Question() : Arrives()) << round;
    ASSERT_THAT(game.m_Errors, testing::IsEmpty()) << round;
  }
}
