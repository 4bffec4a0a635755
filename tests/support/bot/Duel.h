#pragma once
#include <string>
#include <vector>

#include "game/monsters/EMonsterType.h"
#include "tests/support/bot/Bot.h"

class Actor;

/// How the bot fights a boss whose blows it has learnt: by presses alone, as everything it does.
class Duel {
 public:
  /// A blow that she rolls through: at this frame of this clip, when she is nearer than its reach.
  struct Tell {
    std::string clip;
    int frame;
    float reach;
    EMonsterType helper{};  // whose it is, if not the boss's
  };
  /// An effect on the floor that she keeps this far away from.
  struct Warning {
    std::string name;
    float reach;
  };

  Duel(Bot& bot, int boss, std::vector<Tell> tells, Warning warning = {})
      : m_Bot(bot), m_Boss(boss), m_Tells(std::move(tells)), m_Warning(std::move(warning)) {}

  /// Runs to the right until the boss comes, and fights until it is dead. Whenever she has nothing to get away from,
  /// the plan runs a frame.
  void Fight(const std::function<void(const Monster& boss)>& plan);

  // --- for plans: one frame each
  /// Toward this x; true when she is within this of it.
  bool Approach(float x, float near);
  void Strike(const Actor& target, float reach = 2.2f);
  void Roll(float toward);
  /// Arrows upward at one who is as high as a perch.
  void Volley(const Actor& target);

  static const std::string& ClipOf(const Actor& who);
  static float FrameOf(const Actor& who);

 private:
  bool Evade(const Monster& boss);

  Bot& m_Bot;
  int m_Boss;
  std::vector<Tell> m_Tells;
  Warning m_Warning;
  bool m_Pressed = false;  // a key is pressed every other frame
};
