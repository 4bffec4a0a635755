#pragma once
#include <functional>

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/Monster.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/bot/Bot.h"

/// What the tests must know of a boss.
struct BossCase {
  struct Skill {
    std::string clip;
    int stage = 1;       // the first in which it is used
    float distance = 2;  // where she stands to draw it out
    float middle = 0.5;  // seconds into the clip: for one that leaps, when it is in the air
  };

  int level = 0, part = 0, id = 0;
  /// On the floor of the arena: running to the right from the first, she calls the boss. Nobody gets beyond the other.
  Vector2 approach{0, 0};
  float left = 0, right = 0;
  int stages = 1;
  std::vector<Skill> skills;
  /// Takes the fight from the stage before into this one. Without it, the boss loses a segment of its bar.
  std::function<void(class BossFight&, int stage)> advance = nullptr;
  /// She gets her bow only beyond him, and he never comes back: nobody meets him with it.
  bool guardsTheBow = false;
};
inline void PrintTo(const BossCase& boss, std::ostream* out) { *out << "boss " << boss.id; }

/// A boss in its own arena.
class BossFight : public PlayerTest {
 public:
  /// Begins a game at the lantern of its place.
  void Enter(const BossCase& boss, GameLevel level = GameLevel::Normal);
  /// Gives her all weapons.
  void Arm();
  /// From now on what she loses is added to m_Lost, and given back at once.
  void CountHerLosses();
  /// Calls the boss, and waits until both can fight.
  void Call();
  void AdvanceTo(int stage);

  /// Frames in which she can't die; it is a failure when either leaves the arena. False when the time runs out.
  bool Endure(float seconds, const std::function<bool()>& until, const std::set<Key>& keys = {});
  /// The same while she keeps at the distance that draws this skill out, until it begins.
  bool DrawOut(const BossCase::Skill& skill);
  void Put(float x);

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  Monster& Boss() const { return *Ref<Monster>(Monster::Find(m_Boss.id)); }
  const std::string& Clip() const;

  BossCase m_Boss;
  int m_Stage = 1;
  float m_Lost = 0;  // of her HP
  Bot m_Bot{game};
};

// What holds for all bosses (EveryBossTest.cpp), in several suites so that they run side by side.
class EveryBoss : public BossFight, public testing::WithParamInterface<BossCase> {};
class EveryBossFalls : public EveryBoss {};
class EveryBossLearnt : public EveryBoss {};
class EveryBossUnlearnt : public EveryBoss {};
class EveryArena : public EveryBoss {};

/// Each boss joins them with this line.
#define TEST_AS_EVERY_BOSS(name, boss)                                      \
  INSTANTIATE_TEST_SUITE_P(name, EveryBoss, testing::Values(boss));         \
  INSTANTIATE_TEST_SUITE_P(name, EveryBossFalls, testing::Values(boss));    \
  INSTANTIATE_TEST_SUITE_P(name, EveryBossLearnt, testing::Values(boss));   \
  INSTANTIATE_TEST_SUITE_P(name, EveryBossUnlearnt, testing::Values(boss)); \
  INSTANTIATE_TEST_SUITE_P(name, EveryArena, testing::Values(boss))
