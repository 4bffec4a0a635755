/*
 * Strains the menu in two ways: with random input for ten minutes of game time, and with a hundred
 * quick openings and closings. The random test repeats visits to the menu, and after each step
 * compares what she owns and has spent with what she was given. Between visits it lets go of the
 * keys, leaves, and checks the modifiers of the worn runes. The second test counts the objects in
 * the scene and the listeners still alive. All chance comes from m_Dice, so a seed that failed can
 * be run again.
 */
#include <random>

#include "engine/ui/controls/Button.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/game/progression/pages/RuneMenu.h"
#include "tests/support/AnyPage.h"
#include "tests/support/Seeds.h"

// The menu under long and careless use.

namespace {

constexpr int FirstSouls = 150;
// Its keys must include whatever an activated rune can cost, because ExpectAllAddsUp compares
// whole maps and a further key would make them differ.
const std::map<int, int> FirstMeans = {{ItemID::Souls, FirstSouls}, {41001, 4}, {41002, 20}, {41003, 8}, {41004, 4}};
constexpr int WritingsInAll = 7;

class MenuAtRandom : public RuneMenu {
 protected:
  /// A key or a control of the pad goes down or up, or a finger does, mostly on a button.
  void DoAnything() {
    // Keys that stand here twice come up twice as often: J has 2 chances in 16, K has 1.
    static constexpr Key Keys[] = {Key::W, Key::A, Key::S, Key::D,      Key::S, Key::D,      Key::J, Key::J,
                                   Key::K, Key::H, Key::H, Key::Return, Key::I, Key::Escape, Key::Q, Key::E};
    // A quarter of the steps go to the pad. Two thirds of the rest, so half of them all, go to the
    // keys, and the last quarter is touches.
    if (Below(4) == 0) return UseThePad();
    if (Below(3) > 0) {
      const Key key = Keys[Below(std::size(Keys))];
      // A key that is still down can't be pressed again, so drawing it lets it go.
      if (m_Down.erase(key)) return Input::Release(key);
      Input::Press(key);
      Pass(1);
      // H stays down every second time, as it acts by being held; the others do so one time in
      // ten.
      Below(key == Key::H ? 2 : 10) == 0 ? void(m_Down.insert(key)) : Input::Release(key);
      return;
    }
    const auto buttons = UIManager::Instance().AttachPoint()->GetAllBelow<Button>();
    // Below takes a remainder and so needs at least one button. The test calls this only while the
    // menu is shown.
    const Object& button = buttons[Below(buttons.size())]->Self();
    const Vector2 place = Below(5) == 0 ? Window::Size() * Vector2(Below(100), Below(100)) / 100.0f
                                        : Vector2(button.ToWorld(Vector3(button.LocalBounds().Center(), 0)));
    const int finger = int(Below(3));
    Input::Point({.kind = PointerEvent::Kind::Down, .pointer = finger, .position = place});
    // One touch in twenty lasts 25 frames, or 2.5 seconds, long enough for what wants a long
    // press.
    Pass(Below(20) == 0 ? 25 : 1);
    Input::Point({.kind = PointerEvent::Kind::Up, .pointer = finger, .position = place});
  }

  void UseThePad() {
    using enum PadControl;
    static constexpr PadControl Controls[] = {Action1,   Action1,    Action2,    DPadUp,     DPadDown,    DPadLeft,
                                              DPadRight, LeftStickX, LeftStickY, LeftBumper, RightBumper, LeftTrigger};
    const PadControl control = Controls[Below(std::size(Controls))];
    const bool isStick = control == LeftStickX || control == LeftStickY;
    Pads::Set(control, isStick && Below(2) == 0 ? -1 : 1);
    Pass(control == LeftTrigger && Below(2) == 0 ? 22 : 1);
    Pads::Set(control, 0);
  }

  // The set is emptied before the keys are released, so the next visit starts with none held.
  void LetGo() {
    for (const Key key : std::exchange(m_Down, {})) Input::Release(key);
    Pass(3);
  }
  // Adds the time to m_Seconds, which ends the test; time that passes in Do or Hold isn't counted.
  void Pass(int frames) {
    game.Frames(frames, 0.1f);
    m_Seconds += 0.1f * float(frames);
  }
  size_t Below(size_t count) { return m_Dice() % count; }

  /// What she has and what her activated runes have cost is what she began with.
  static void ExpectAllAddsUp() {
    // Adds the price of the runes to what is left. After activating one for 3 souls she has 147,
    // and 147 + 3 is again 150. Paying twice, or paying without getting the rune, breaks the sum.
    std::map<int, int> sums;
    for (const auto& [id, amount] : FirstMeans) sums[id] = Has(id);
    for (const SXueYinInfo& info : BaseDataMananger::Instance().GetAllXueYinData()) {
      // Relies on the order of the states: those before Actived have cost nothing yet.
      if (Rune(info.templateId).CurState() < State::Actived) continue;
      sums[ItemID::Souls] += info.useSoul;
      sums[info.crystalID] += info.crystalNum;
    }
    ASSERT_EQ(sums, FirstMeans);
  }

  /// Beside the three modifiers of her weapon she has one for each rune on it or on her body.
  static void ExpectWornRunesWork() {
    const auto& runes = XueYinMgr::Instance();
    EXPECT_EQ(MyPlayer::Instance()->Property()->getProperty().Modifiers().size(),
              3 + runes.GetEquipXueYinList(WeaponMgr::Instance().CurWeapon()).size() + bool(runes.BodyEquipXueyin()));
  }

  std::mt19937 m_Dice;
  std::set<Key> m_Down;
  float m_Seconds = 0;
};

using MenuOpenings = RuneMenu;

// Counts objects with all their descendants. The sound pool itself is counted, but not what is in
// it.
size_t CountOf(const std::vector<Object*>& objects) {
  size_t count = objects.size();
  // Sounds have a pool of their own, as large as the most that were heard at once.
  for (const Object* object : objects)
    if (object->Name() != "Music Cash") count += CountOf(object->Children());
  return count;
}

}

TEST_F(MenuAtRandom, TenMinutesOfPressesAndTouchesLoseNothingAndLeaveAWayOut) {
  for (int seed = 1; seed <= Seeds(1); ++seed) {
    SCOPED_TRACE(fmt::format("seed {}", seed));
    m_Dice.seed(unsigned(seed));
    Begin();
    Pads::Connect({"pad"});
    for (int tab = 0; tab < int(MenuFunction::Max); ++tab) MyPlayer::Instance()->SetMenuFuntion(tab, true);
    for (const int id : BaseDataMananger::Instance().GetAllXueYinID()) Give(id);
    for (int id = 1; id <= WritingsInAll; ++id) LiteratureMgr::Instance().GetLiterature(id);
    for (const auto& [id, amount] : FirstMeans) Give(id, amount);

    for (m_Seconds = 0; m_Seconds < 600;) {
      OpenRunes();
      ASSERT_TRUE(Shown(UIPage::MenuPage));
      // Half of the visits begin on another tab, or the far ones would hardly be reached.
      for (size_t tabs = Below(2) * Below(size_t(MenuFunction::Max)); tabs > 0; --tabs) Do(Action::Tab);
      // A visit may end early, when one of the presses closes the menu.
      for (size_t steps = Below(150); steps > 0 && Shown(UIPage::MenuPage); --steps) {
        DoAnything();
        // While H is down, one step in three lasts 2.2 seconds, so that a long hold gets
        // completed.
        Pass(m_Down.contains(Key::H) && Below(3) == 0 ? 22 : 1);
        ASSERT_NO_FATAL_FAILURE(ExpectAllAddsUp());
      }
      LetGo();
      Leave();
      ASSERT_FALSE(Shown(UIPage::MenuPage));
      UIManager::Instance().CloseMenus();  // the last press may have been one too many, and opened the settings
      Pass(20);
      ExpectWornRunesWork();
    }
    // Guards the test itself: the sums would also be right if the presses had never bought a rune.
    EXPECT_LT(Has(ItemID::Souls), FirstSouls) << "nothing was ever activated";
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(MenuOpenings, AHundredOfGearAndRunesLeaveNothingBehind) {
  Begin();
  auto& pages = UIManager::Instance();
  // Weak, so that noting a listener doesn't keep it alive.
  std::vector<std::weak_ptr<InputListener>> listeners;
  const auto note = [&](UIPage id) { listeners.push_back(AnyPage::ListenerOf(Page<UIPageBase>(id))); };
  const size_t before = CountOf(Object::Roots());
  for (int i = 0; i < 100; ++i) {
    pages.Open(UIPage::MenuPage, true);
    note(UIPage::PropertyPage);
    Widget("MenuPage/menuButton/Blood").Get<Button>().m_Clicked();
    for (const UIPage id : {UIPage::XueYinPage, UIPage::XueYinActivePage, UIPage::XueYinEquipPage}) note(id);
    // In even rounds the menu closes within the frame that opened it, in odd rounds one frame
    // later.
    game.Frames(i % 2);
    Page<MenuPage>(UIPage::MenuPage).onEscEvent();
    game.Frames(1, 0.1f);
  }
  game.Run(1);
  EXPECT_EQ(CountOf(Object::Roots()), before);
  // Four listeners are noted in each round, 400 in the end, and not one may outlive its page.
  EXPECT_EQ(std::ranges::count_if(listeners, [](const auto& listener) { return !listener.expired(); }), 0);
  EXPECT_TRUE(PlayGoesOn());
}
