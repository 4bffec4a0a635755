/*
 * Plays keys, pad controls and screen buttons frame by frame and checks what listeners hear, from
 * single presses to combos, sticks and changes of device. Timeline is the main tool: Hear
 * registers named listeners, Play feeds in a small script, and the calls come back as text with
 * frame numbers. The tests named ControlsTest share a short key table of their own. The two
 * HeroineControls tests play a real level to see that she moves as the held keys say.
 */
#include <gmock/gmock.h>

#include <deque>
#include <sstream>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/GameEventMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/levels/LevelMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// From the player's keys to what the game hears of them.

using Action = InputMapData::EEventFunctionType;
using Trigger = InputListener::TriggerType;

namespace {

CheckKeyboardInput& Controls() { return CheckKeyboardInput::Instance(); }
InputMapData& Keys() { return BaseDataMananger::Instance().InputMapData(); }

/// Writes down in which frames a listener was called: "1 Down, 16-30 Keeping, 31 Up".
class Timeline {
 public:
  Timeline() { m_Listener->setLActive(true); }
  // The handlers point into m_Ears, so the listener has to be gone before they are.
  ~Timeline() { Controls().RemoveListener(m_Listener); }

  void Hear(const std::string& name, Action action, Trigger trigger, float time = -1) {
    // The handler keeps the address of this element. A deque leaves its elements in place when
    // more are added at the end, which a vector would not.
    m_Ears.push_back({this, name});
    m_Listener->AddDelegate(action, trigger, time, Handler<>(&m_Ears.back(), &Ear::Call));
  }

  /// Plays keys and controls of a pad ("+J" presses, "-J" releases); a number runs so many frames.
  std::string Play(TestGame& game, const std::string& script) {
    std::istringstream words(script);
    // Words of the script in their order. A word starting with a sign is tried as a key first and
    // then as a control, and anything left over must be a number of frames.
    for (std::string word; words >> word;) {
      const bool down = word[0] == '+';
      Key key{};
      PadControl control{};
      if (word == "unfocus")
        Controls().OnFocus(false);
      else if (word == "load")
        GameEventMgr::Instance().SendEvent(GameEvent::sceneLoadBegin);
      else if (!down && word[0] != '-')
        for (int frames = std::stoi(word); frames > 0; --frames, ++m_Frame) game.Frames(1);
      else if (FromText(word.substr(1), key))
        down ? Input::Press(key) : Input::Release(key);
      else if (FromText(word.substr(1), control))
        Pads::Set(control, down ? 1.0f : 0.0f);
      else
        ADD_FAILURE() << word;
    }
    // Built from the calls noted since the Timeline was made, so a second Play also returns what
    // the first one heard.
    std::string text;
    for (const auto& [name, first, last] : m_Calls)
      text +=
          fmt::format("{}{}{} {}", text.empty() ? "" : ", ", first, last > first ? fmt::format("-{}", last) : "", name);
    return text;
  }

 private:
  struct Ear {
    Timeline* timeline;
    std::string name;
    void Call() { timeline->Note(name); }
  };
  struct Calls {
    std::string name;
    int first, last;
  };
  // Extends the entry of this name that ended in the frame before, even if other names were noted
  // in between. A second call within the same frame gets its own entry, so doubled calls show up
  // in the text.
  void Note(const std::string& name) {
    for (Calls& calls : m_Calls)
      if (calls.name == name && calls.last == m_Frame - 1) {
        calls.last = m_Frame;
        return;
      }
    m_Calls.push_back({name, m_Frame, m_Frame});
  }

  std::shared_ptr<InputListener> m_Listener = Controls().AddInputListener(nullptr);
  std::deque<Ear> m_Ears;
  std::vector<Calls> m_Calls;
  // Counting starts at 1, so what is pressed before the first number is heard in frame 1.
  int m_Frame = 1;
};

struct ControlsTest : testing::Test {
  TestGame game{EGameState_LogIn};
  ControlsTest() {
    game.Frames(5);
    // The game's own table has to go first, as most functions may not be bound twice.
    Keys().CleanUp();
    Keys().SetBaseData(
        "keys\nfunction,windows,GamePad\n"
        "Attack,J,Action3\n"
        "Combo1,LeftShift-J,LeftBumper-Action3\n"
        "Up,W,LeftStickUp\n"
        "Left,A,LeftStickLeft\n"
        "Right,D,LeftStickRight\n");
  }
};

}

TEST_F(ControlsTest, PressesHoldsAndReleasesAreHeardInTheirTime) {
  // The expected times fit 60 frames a second, counted from the press: 0.26 s is reached in frame
  // 16 (16/60 = 0.267), 0.34 s in 21 and 0.66 s in 40. A key held for 6 frames is heard as
  // released in frame 7. With a press in frame 27 the 40 frames end in 66.
  const struct {
    const char *name, *played, *heard;
  } cases[] = {
      {"a tap", "+J 6 -J 60", "1 Down, 7 Click, 7 Up, 40 DownUpNoDown"},
      {"a tap within one frame", "+J -J 60", "1 Down, 1 Up, 40 DownUpNoDown"},
      {"a hold", "+J 25 -J 60", "1 Down, 16 DelayDown, 16-25 Keeping, 21 TimeAuto, 26 Up, 26 TimeUp, 40 DownUpNoDown"},
      {"a long hold", "+J 50 -J 60",
       "1 Down, 16 DelayDown, 16-50 Keeping, 21 TimeAuto, 40 DownUpNoDown, 51 Up, 51 TimeUp"},
      {"a double press", "+J 6 -J 6 +J 6 -J 60", "1 Down, 7 Click, 7 Up, 13 DownUpAndDown, 40 DownUpNoDown"},
      {"a double press that is held", "+J 6 -J 6 +J 24 -J 60", "1 Down, 7 Click, 7 Up, 13 DownUpAndDown"},
      {"a second press that comes late", "+J 6 -J 20 +J 6 -J 60",
       "1 Down, 7 Click, 7 Up, 27 Down, 33 Click, 33 Up, 66 DownUpNoDown"},
      {"three presses", "+J 3 -J 3 +J 3 -J 3 +J 3 -J 60",
       "1 Down, 4 Click, 4 Up, 7 DownUpAndDown, 13 Down, 16 Click, 16 Up, 52 DownUpNoDown"},
      {"a combo", "+LeftShift 3 +J 6 -J -LeftShift 60", "4 Combo, 10 Click, 10 Up, 43 DownUpNoDown"},
      {"a combo whose first key was let go", "+LeftShift 3 -LeftShift 3 +J 6 -J 60",
       "7 Down, 13 Click, 13 Up, 46 DownUpNoDown"},
      {"the focus is lost", "+J 18 unfocus 30 -J 60", "1 Down, 16 DelayDown, 16-18 Keeping, 19 Up, 19 TimeUp"},
      {"a scene is loaded", "+J 18 load 30 -J 60", "1 Down, 16 DelayDown, 16-18 Keeping"},
      {"from keyboard to pad and back", "+J 6 +Action3 18 +W 6 -J -Action3 -W 60",
       "1 Down, 7 Click, 7 Up, 7 Down, 22 DelayDown, 22-24 Keeping, 25 Up, 25 TimeUp"},
      {"a combo of the pad", "+LeftBumper 3 +Action3 6 -Action3 60", "4 Combo, 10 Click, 10 Up, 43 DownUpNoDown"},
      {"beside a pad whose stick drifts", "+LeftStickY 3 +J 20 -J 60",
       "4 Down, 19 DelayDown, 19-23 Keeping, 24 Up, 24 TimeUp, 43 DownUpNoDown"},
  };
  for (const auto& test : cases) {
    // Keys still held or awaited from the case before must not reach into this one.
    Controls().CleanKey();
    Timeline timeline;
    timeline.Hear("Down", Action::Attack, Trigger::Down);
    // A Down with a time of 0 is not called, unlike the one above with its default of -1. If it
    // were, "never" would appear in the text and the case would fail.
    timeline.Hear("never", Action::Attack, Trigger::Down, 0);
    timeline.Hear("Click", Action::Attack, Trigger::Click, 0);
    timeline.Hear("DelayDown", Action::Attack, Trigger::DelayDown, 0.26f);
    timeline.Hear("Up", Action::Attack, Trigger::Up);
    timeline.Hear("Keeping", Action::Attack, Trigger::Keeping, 0.26f);
    timeline.Hear("TimeUp", Action::Attack, Trigger::TimeUp, 0.26f);
    timeline.Hear("TimeAuto", Action::Attack, Trigger::TimeAuto, 0.34f);
    timeline.Hear("DownUpNoDown", Action::Attack, Trigger::DownUpNoDown, 0.66f);
    timeline.Hear("DownUpAndDown", Action::Attack, Trigger::DownUpAndDown, 0.3f);
    // Shares the key J with Attack. While the first key of the combo is held, J is heard as Combo
    // and not as Down.
    timeline.Hear("Combo", Action::Combo1, Trigger::Down);
    EXPECT_EQ(timeline.Play(game, test.played), test.heard) << test.name;
    // Some cases leave a control leaning or pressed. It is set back, and one frame lets the input
    // notice.
    for (const auto control : {PadControl::Action3, PadControl::LeftBumper, PadControl::LeftStickY})
      Pads::Set(control, 0);
    game.Frames(1);
  }
}

TEST_F(ControlsTest, AnyKeyHearsKeysThatDoNothing) {
  Timeline timeline;
  // Z stands for nothing in the table, yet its press is heard as AnyKey in frame 1. Its release in
  // frame 4 stays silent, while that of J in frame 10 is heard.
  timeline.Hear("AnyKey", Action::AnyKey, Trigger::Down);
  timeline.Hear("Up", Action::AnyKey, Trigger::Up);
  EXPECT_EQ(timeline.Play(game, "+Z 3 -Z 3 +J 3 -J 3"), "1 AnyKey, 7 AnyKey, 10 Up");
}

TEST_F(ControlsTest, OnlyButtonsMakeThePadTheDeviceInUse) {
  const struct {
    const char *pad, *directions, *button;
  } cases[] = {{"pad", "+RightStickY 3", "+Action3 1"}, {"BETOP pad", "+Analog5 +Analog6 3", "+Button2 1"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.pad);
    Controls().CleanKey();
    Pads::Connect({test.pad});
    Timeline timeline;
    timeline.Hear("Up", Action::Up, Trigger::Up);
    timeline.Hear("Attack", Action::Attack, Trigger::Down);
    // The second round finds W still pressed from the first, so it is released for a frame before
    // it is pressed anew.
    timeline.Play(game, "-W 1 +W");
    timeline.Play(game, test.directions);
    EXPECT_EQ(Controls().CurHandleType(), CheckKeyboardInput::HandleType::PC);
    // Frame 1 went to W and 2 to 4 to the directions, which changed nothing. The button in frame 5
    // makes the pad the device in use, so W counts as let go although it is still down.
    EXPECT_EQ(timeline.Play(game, test.button), "5 Up, 5 Attack");
    EXPECT_EQ(Controls().CurHandleType(), CheckKeyboardInput::HandleType::GamePad);
  }
}

TEST_F(ControlsTest, AStickHoldsWhereItLeansAndNothingAtRest) {
  // What a place means depends on what was held before. 0.28 keeps a direction that 0.32 began,
  // though a drift of 0.25 begins none. At (0.4, 0.9) a fresh stick means Up alone, but coming
  // from the right it keeps Right as well, until x falls to 0.2.
  const struct {
    const char* name;
    std::vector<Vector2> places;  // three frames in each
    const char* held;
  } cases[] = {
      {"a drift", {{0.25f, -0.25f}}, ""},
      {"at its edge", {{0.32f, 0}, {0.28f, 0}, {0.32f, 0}}, "1-9 Right"},
      {"sideways in doubt", {{0.5f, 0.9f}}, "1-3 Right"},
      {"steeply up", {{0.4f, 0.9f}}, "1-3 Up"},
      {"along the rim", {{1, 0}, {0.4f, 0.9f}, {0.2f, 0.9f}}, "1-6 Right, 4-9 Up"},
      {"a tap to each side", {{-1, 0}, {0, 0}, {1, 0}, {0, 0}}, "1-3 Left, 7-9 Right"},
      {"flicked across", {{-1, 0}, {1, 0}, {-1, 0}}, "1-3 Left, 4-6 Right, 7-9 Left"},
      {"to and fro", {{-1, 0}, {0, 0}, {1, 0}, {0, 0}, {-1, 0}}, "1-3 Left, 7-9 Right, 13-15 Left"},
  };
  for (const auto& test : cases) {
    Timeline timeline;
    for (const Action action : {Action::Left, Action::Right, Action::Up})
      timeline.Hear(ToText(action), action, Trigger::Keeping);
    const auto lean = [&](Vector2 place, const char* frames) {
      Pads::Set(PadControl::LeftStickX, place.x);
      Pads::Set(PadControl::LeftStickY, place.y);
      return timeline.Play(game, frames);
    };
    for (const Vector2 place : test.places) lean(place, "3");
    // Back at rest for 40 frames, which must add nothing to the text.
    EXPECT_EQ(lean({0, 0}, "40"), test.held) << test.name;
  }
}

TEST_F(ControlsTest, AStickThatTremblesBetweenTwoDirectionsMeansOne) {
  Pads::Set(PadControl::LeftStickY, 0.9f);
  // The same trembling between 0.42 and 0.44 is played twice. Coming from the far right it means
  // Right throughout, and coming from the middle it means Up.
  for (const auto& [from, meant] : {std::pair(1.0f, Action::Right), {0.0f, Action::Up}})
    for (const float x : {from, 0.44f, 0.42f, 0.44f}) {
      Pads::Set(PadControl::LeftStickX, x);
      game.Frames(1);
      for (const Action action : {Action::Right, Action::Up})
        EXPECT_EQ(Controls().IsHeld(action), action == meant) << x;
    }
}

TEST_F(ControlsTest, APadThatIsUnpluggedLetsGo) {
  Keys().LoadGamepadKey({{"Up", "DPadUp"}});
  Pads::Connect({"BETOP pad"});
  Timeline timeline;
  timeline.Hear("Keeping", Action::Up, Trigger::Keeping);
  timeline.Hear("Up", Action::Up, Trigger::Up);
  timeline.Play(game, "+Analog6 5");
  // The pad goes while its control is still pressed. The release is heard once, in frame 6, and
  // letting go of the control afterwards adds nothing.
  Pads::Connect({});
  EXPECT_EQ(timeline.Play(game, "-Analog6 5"), "1-5 Keeping, 6 Up");
}

TEST_F(ControlsTest, AButtonOnTheScreenThatHidesWhilePressedIsLetGoOnce) {
  struct Page {
    // Called from within the handlers for Down and for Up, so the release comes in the middle of a
    // call, and then once more out of itself.
    void Hide() { Controls().MobileKeyUpTrigger(Action::Attack); }
  } page;
  Timeline timeline;
  timeline.Hear("Keeping", Action::Attack, Trigger::Keeping);
  timeline.Hear("Up", Action::Attack, Trigger::Up);
  const auto listener = Controls().AddInputListener(nullptr);
  listener->setLActive(true);
  for (const auto trigger : {Trigger::Down, Trigger::Up})
    listener->AddDelegate(Action::Attack, trigger, -1, Handler<>(&page, &Page::Hide));
  Controls().MobileKeyDownTrigger(Action::Attack);
  // One entry means one call, as a second in the same frame would be listed separately. Keeping
  // must not be heard at all.
  EXPECT_EQ(timeline.Play(game, "5"), "1 Up");
  // The handlers point to page, which ends with this test, so the listener can't stay.
  Controls().RemoveListener(listener);
}

TEST_F(ControlsTest, OnlyACombinationOfAPadMayStandTwice) {
  game.m_Log.clear();
  const std::string top = "keys\nfunction,windows,GamePad\n";
  // The second row for Combo2 gives another combination of the pad and is merely logged. Parry
  // after it is still read, so the table isn't given up there.
  Keys().SetBaseData(top + "Combo2,K-L,Select-Start\nCombo2,,Select-Action1\nParry,O,\n");
  EXPECT_TRUE(game.Logged("error Key :  Select-Action1"));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Parry, false), InputMapData::KeyValue(Key::O));
  // These two collide with the keys bound by the first table, since SetBaseData adds to what is
  // there.
  EXPECT_THROW(Keys().SetBaseData(top + "Combo2,K-J,\n"), ContentError);
  EXPECT_THROW(Keys().SetBaseData(top + "Parry,P,\n"), ContentError);
}

TEST_F(ControlsTest, AStoredKeyForNothingIsPassedOver) {
  game.m_Log.clear();
  // The table of this fixture has no Shop, so its stored key is logged and left out, while Attack
  // after it still gets L.
  Keys().LoadPCKey({{"Shop", "K"}, {"Attack", "L"}});
  EXPECT_TRUE(game.Logged("Shop"));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Shop, false), InputMapData::KeyValue(Key::None));
  EXPECT_EQ(Keys().GetKeyByFunType(Action::Attack, false), InputMapData::KeyValue(Key::L));
}

TEST(HeroineControls, ADirectionLetGoUnheardIsNotHeld) {
  TestGame game;
  game.Restart(EGameState_CG, {"--level=1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  game.Run(3);
  game.LeaveOutTheStory();
  // Both take control from her while A is down, so its release goes unheard.
  const std::pair<const char*, void (*)()> interruptions[] = {
      {"a talk", [] { MyPlayer::Instance()->HandleControler(false); }},
      {"another place", [] { LevelMgr::Instance().Load(1, 1, -1, UIPage::MainPage); }}};
  for (const auto& [name, interrupt] : interruptions) {
    Input::Press(Key::A);
    game.Frames(10);
    interrupt();
    Input::Release(Key::A);
    // Long enough for the second interruption to load its place before she is given control.
    game.Run(4);
    MyPlayer::Instance()->HandleControler(true);
    const float before = MyPlayer::Instance()->Postion().x;
    Input::Press(Key::D);
    game.Run(0.5f);
    // Were A still taken as held, it would work against D and she wouldn't get this far to the
    // right.
    EXPECT_GT(MyPlayer::Instance()->Postion().x, before + 1) << name;
    Input::Release(Key::D);
    game.Run(0.5f);
  }
}

TEST(HeroineControls, ADirectionThatIsStillHeldInTheNextPlaceCounts) {
  TestGame game;
  game.Restart(EGameState_CG, {"--level=1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  game.Run(3);
  game.LeaveOutTheStory();
  Input::Press(Key::D);
  game.Frames(10);
  GameEventMgr::Instance().SendEvent(GameEvent::sceneLoadBegin);  // all keys are forgotten
  MyPlayer::Instance()->HandleControler(false);
  game.Run(0.5f);
  const float before = MyPlayer::Instance()->Postion().x;
  // D has been down the whole time and isn't pressed again. She must start walking from the held
  // key alone, although the event wiped what was known of it.
  MyPlayer::Instance()->HandleControler(true);
  game.Run(0.5f);
  EXPECT_GT(MyPlayer::Instance()->Postion().x, before + 1);
  // The release has to be heard as well, or she would walk on instead of standing.
  Input::Release(Key::D);
  game.Run(1);
  EXPECT_EQ(MyPlayer::Instance()->CurActionState(), EActionState::stand);
}
