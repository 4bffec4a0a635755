#include "engine/base/Random.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/bot/Bot.h"
#include "tests/support/wear/Memory.h"
#include "tests/support/wear/RandomHands.h"
#include "tests/support/wear/Reins.h"
#include "tests/support/wear/Watchdog.h"

// Random play. A test is one sitting of one game that is never restarted, PLAY seconds of random presses long. Each of
// its rounds begins in the test's place and ends at the title. The bot goes its way through the places, and every few
// seconds random hands take over. She goes where they steer her and nowhere else, and after each of their spells she
// must answer again. tests/long plays a day and a night.

namespace {

constexpr float Rounds[] = {10, 20, 120, 30, 60, 240};  // seconds of random presses, in turn
constexpr float Patience = 180;                         // for her to answer, lessons and scenes included
constexpr float FrameLengths[] = {1 / 60.0f, 1 / 60.0f, 1 / 30.0f, 1 / 30.0f, 1 / 20.0f, 0.1f};

class Soak : public PlayerTest, public testing::WithParamInterface<const char*> {
 protected:
  /// The bot has lost its way: she has died, or is elsewhere.
  struct Elsewhere {};

  Soak() {
    m_Hands.m_Watch = [this] {
      Tally();
      if (const std::string fault = IsInAPlace() ? m_Reins.Look(m_Hands.Side()) : ""; !fault.empty()) Fail(fault);
    };
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static bool IsAtTitle() { return GameStateMgr::Instance().IsIn(EGameState_LogIn); }
  static bool IsInAPlace() { return LevelMgr::Instance().HasArrived() && !She().ActionStateSystem().IsDying(); }

  // --- a round

  /// A new game as the title begins it, but here, at any difficulty, and often with all that the menu can show.
  void BeginRound() {
    UIManager::Instance().IsBeginInGame = true;
    GameTimeMgr::Instance().Clear();
    GameSaveMgr::Instance().StartNewSave(int(m_Chance.Below(GameSaveMgr::Slots)));
    She().setGameLevel(GameLevel(m_Chance.Below(size_t(GameLevel::None))));
    for (const int weapon : {ItemID::GreatSword, ItemID::LongBow}) PackageMgr::Instance().AddItem(weapon, 1, false);
    if (m_Chance.OneIn(2)) {
      for (int tab = 0; tab < int(MenuFunction::Max); ++tab) She().SetMenuFuntion(tab, true);
      for (const char* line : {"getXueYin(7)", "getItem(10002,900)", "getItem(1)", "getItem(4)"})
        ScriptMgr::Instance().RunScript(line);
    }
    m_IsHealed = m_Chance.OneIn(2);
    LevelMgr::Instance().Load(GetParam()[0] - '0', GetParam()[2] - '0', 0, UIPage::BeginPage);
    game.Frames(2);
  }

  void PlayUntil(float end) {
    while (m_Played < end) {
      Answer();
      try {
        Bot bot(game);
        int framesToLead = 0;
        bot.m_Watch = [&] {
          if (--framesToLead > 0) return;
          TakeOver();
          if (m_Played >= end) throw Elsewhere();
          framesToLead = int(m_Chance.Between(0, 5) * 60);
        };
        bot.Arrive();
        bot.PlayPlace();
      } catch (const Bot::Stuck&) {
        Spell();
      } catch (const Elsewhere&) {
      }
    }
  }

  /// From the bot, which afterwards finds its keys as it has left them.
  void TakeOver() {
    const Ref<Object> place = LevelMgr::Instance().CurPartObj();
    std::vector<Key> held;
    for (const auto& [name, key] : NamesOf(Key()))
      if (key != Key::None && Input::Held(key)) held.push_back(key);
    for (const Key key : held) Input::Release(key);
    Spell();
    Answer();
    if (!place) throw Elsewhere();
    for (const Key key : held) Input::Press(key);
  }

  void Spell() {
    m_Watchdog.Next(fmt::format("the spell after {:.0f} s", m_Played));
    m_Hand = Hand(m_Chance.Below(3));
    const size_t fate = m_Chance.Below(60);
    if (m_IsHealed && IsInAPlace()) ScriptMgr::Instance().RunScript("setHPPercent(MC,1)");
    if (fate < 10) Press({fate < 6 ? Key::C : fate < 9 ? Key::Escape : Key::N});
    if (fate == 10) TryToQuit();
    const float seconds = m_Chance.Between(0.2f, 10), frame = m_Chance.Pick(FrameLengths);
    m_Hands.Play(m_Hand, seconds / 2, frame);
    if (fate == 11 && IsInAPlace()) She().Property()->setCurHP(0);
    if (fate >= 12 && fate < 16 && CouldBeALantern()) ScriptMgr::Instance().RunScript("autoSave()");
    if (fate == 16) Pads::Connect({});
    if (fate == 17)
      for (const bool focus : {false, true}) World::CallFocus(focus);
    m_Hands.Play(m_Hand, seconds / 2, frame);
    if (m_Chance.OneIn(3)) m_Hands.Rest(1.5f, frame);
    m_Played += seconds;
    if (!game.m_Errors.empty()) Fail("an error is logged");
    game.m_Log.clear();
  }

  /// She stands on firm ground, which in the reeds may lie under the deadly water.
  static bool CouldBeALantern() {
    if (!IsInAPlace() || She().IsLock() || LevelMgr::Instance().IsCurrent(1, 2)) return false;
    const auto& motion = *She().ActionPhysicsEx();
    return motion._IsGrounded && motion.CurGround && motion.CurGround->Name() == "Floor";
  }

  void TryToQuit() {
    Press({Key::Escape});
    if (Shown(UIPage::SettingPage)) Tap("SettingPage/table/Quit/Button");
    if (Shown(UIPage::PromptUI)) Tap("PromptUI/TitlePanel/Confirm/Button");
    if (GameStateMgr::Instance().IsChangingScene()) game.RunTo(EGameState_LogIn);
  }

  void EndRound() {
    for (const double end = Time::RealNow() + Patience; !IsAtTitle(); TryToQuit()) {
      if (Time::RealNow() > end) Fail("there is no way to the title");
      Answer();
    }
    game.Run(3);
  }

  // --- she answers

  /// Does what a player would to get back into the play, until she jumps for the hand of the last spell.
  void Answer() {
    if (m_Hand == Hand::Pad) Pads::Connect({"pad"});
    for (const double end = Time::RealNow() + Patience; Time::RealNow() < end;) {
      auto& keys = BaseDataMananger::Instance().InputMapData();  // which the hands may have bound anew
      keys.ResetPCKey();
      keys.ResetGamePadKey();
      if (IsAtTitle()) {
        LeaveTitle();
      } else if (!IsInAPlace()) {
        game.Frames(5, 0.1f);
      } else if (Shown(UIPage::SettingPage)) {
        Press({Key::Escape});
      } else {
        try {
          Bot(game).Frame();  // through scenes and lessons
        } catch (const Bot::Stuck&) {
        }
        if (m_Hand == Hand::Touch) TakeUp(Hand::Touch);  // the touch controls come with the first finger
        if (!She().IsLock() && Jumps()) return;
        if (!IsInAPlace()) continue;
        if (!She().IsLock()) {
          m_Chance.OneIn(3) ? Press({m_Chance.OneIn(2) ? Key::A : Key::D}, 0.3f) : game.Frames(12, 1 / 20.0f);
          continue;
        }
        const bool inMenu = Shown(UIPage::MenuPage);
        const bool thinks = Shown(UIPage::NewIdeaPage) && Page<UIPageBase>(UIPage::NewIdeaPage).Listens();
        Press({thinks ? Key::N : inMenu || m_Chance.OneIn(2) ? Key::Escape : Key::Return});
      }
    }
    Fail("she doesn't answer");
  }

  void LeaveTitle() {
    Press({Key::Escape, Key::Escape});
    if (!IsAtTitle()) return;
    const bool hasSaves = Widget("BeginPage/Container/part2").Active();
    Tap(hasSaves ? "BeginPage/Container/part2/ContinueGame/Button" : "BeginPage/Container/part1/NewGame/Button");
    game.Run(0.4f);  // a double press doesn't choose the difficulty
    if (IsAtTitle()) Press({Key::Return});
  }

  bool Jumps() {
    if (She().CurActionState() == EActionState::playerJump) return false;
    const float ground = She().Postion().y;
    const Vector2 button = PlaceOf("MobileInputView/ShowPanel/Function/Btn_Space");
    bool rose = false;
    for (const bool down : {true, false}) {
      if (m_Hand == Hand::Keys) down ? Input::Press(Key::Space) : Input::Release(Key::Space);
      if (m_Hand == Hand::Pad) Pads::Set(PadControl::Action1, down);
      if (m_Hand == Hand::Touch) Point(down ? PointerEvent::Kind::Down : PointerEvent::Kind::Up, button);
      for (int frame = 0; frame < 6; ++frame) {
        game.Frames(1);
        rose |= She().CurActionState() == EActionState::playerJump && She().Postion().y > ground + 0.05f;
      }
    }
    return rose;
  }

  // --- what is told

  /// Those that show; a star marks those that hear keys.
  static std::string Pages() {
    std::string pages;
    for (const auto& [name, page] : NamesOf(UIPage()))
      if (Shown(page)) pages += fmt::format(" {}{}", name, Page<UIPageBase>(page).Listens() ? "*" : "");
    return pages;
  }

  [[noreturn]] void Fail(std::string_view what) {
    Shot("Soak");
    throw std::runtime_error(fmt::format(
        "{} after {:.0f} s, by {}: in {} at {:.1f},{:.1f} she is in the state {}{}, behind{}\nbefore:\n{}\n{}", what,
        m_Played, ToText(m_Hand), LevelMgr::PartKey(LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part),
        Bot::She().x, Bot::She().y, ToText(She().CurActionState()), She().IsLock() ? " and locked" : "", Pages(),
        fmt::join(m_LastPages, "\n"), m_Watchdog.Again()));
  }

  /// How long the random hands had each thing before them, and how often it began.
  void Tally() {
    const std::pair<const char*, bool> things[] = {{"fights", EnemyMgr::Instance().isInFight()},
                                                   {"deaths", Shown(UIPage::DeadPage)},
                                                   {"menus", Shown(UIPage::MenuPage)},
                                                   {"settings", Shown(UIPage::SettingPage)},
                                                   {"scenes", ScriptMgr::Instance().CheckLockMC()},
                                                   {"titles", IsAtTitle()}};
    for (const auto& [name, lasts] : things) {
      Seen& seen = m_Seen[name];
      seen.times += lasts && !seen.lasts;
      seen.seconds += lasts ? Time::RealDelta() : 0;
      seen.lasts = lasts;
    }
    if (const std::string pages = Pages(); m_LastPages.empty() || !m_LastPages.back().ends_with(":" + pages))
      m_LastPages.push_back(fmt::format("{:.2f}:{}", Time::RealNow(), pages));
    if (m_LastPages.size() > 10) m_LastPages.pop_front();
    if (IsInAPlace()) m_Trodden.insert({LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part, int(Bot::She().x)});
  }

  struct Seen {
    int times = 0;
    float seconds = 0;
    bool lasts = false;
  };

  const int m_Seed = Asked("SEED", 1), m_Seconds = Asked("PLAY", 40);
  Watchdog m_Watchdog{fmt::format("SEED={} PLAY={}", m_Seed, m_Seconds)};
  Chance m_Chance{uint64_t(m_Seed * 100 + GetParam()[0] * 10 + GetParam()[2])};
  RandomHands m_Hands{game, m_Chance};
  Reins m_Reins;
  float m_Played = 0;
  bool m_IsHealed = false;  // before each spell, so that she gets far
  std::map<std::string_view, Seen> m_Seen;
  std::deque<std::string> m_LastPages;
  std::set<std::array<int, 3>> m_Trodden;  // level, part and metre
};

TEST_P(Soak, RandomPlayBreaksNothing) {
  SCOPED_TRACE(m_Watchdog.Again());
  BeginAtTitle();
  Random::Seed(uint64_t(m_Seed));
  std::vector<Memory> memory;
  while (m_Played < float(m_Seconds) || memory.size() < 2) {
    BeginRound();
    PlayUntil(std::min(m_Played + Rounds[memory.size() % std::size(Rounds)], float(m_Seconds)));
    EndRound();
    memory.push_back(Memory::Now());
  }

  std::string told;
  for (const auto& [name, seen] : m_Seen) told += fmt::format(", {} {} ({:.0f} s)", seen.times, name, seen.seconds);
  fmt::print("{}: {:.0f} s of random play in {:.0f} s, over {} m{}\n", GetParam(), m_Played, Time::RealNow(),
             m_Trodden.size(), told);
  EXPECT_GT(m_Trodden.size(), 5u);

  // The first rounds fill what is kept for good: pages, letters, effects. Sounds come and go, and at the title the last
  // tune may be there still.
  constexpr size_t Filling = 3;
  constexpr int64_t LongestTune = 25'000'000;
  const auto growth = [&](int64_t Memory::*what) {
    const auto filled = memory.begin() + ptrdiff_t(std::min(Filling, memory.size() - 1));
    return memory.back().*what - std::ranges::max(std::span(memory.begin(), filled), {}, what).*what;
  };
  EXPECT_LT(growth(&Memory::objects), 20);
  EXPECT_LT(growth(&Memory::blocks), 5000);
  EXPECT_LT(growth(&Memory::bytes), 12'000'000 + LongestTune);
}

const auto PlaceName = [](const auto& place) { return Replaced(place.param, ",", "_"); };

INSTANTIATE_TEST_SUITE_P(Ford, Soak, testing::Values("1,1", "1,2", "1,3", "1,4", "1,5"), PlaceName);
INSTANTIATE_TEST_SUITE_P(Pass, Soak, testing::Values("2,1", "2,2", "2,3", "2,4"), PlaceName);
INSTANTIATE_TEST_SUITE_P(House, Soak, testing::Values("3,1", "3,2", "3,3", "3,4"), PlaceName);

}
