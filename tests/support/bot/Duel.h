#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/monsters/EMonsterType.h"
#include "tests/support/bot/Bot.h"

class Actor;

/// How the bot fights a boss by the tells of its blows: by presses alone, as everything it does.
class Duel {
 public:
  enum class Answer {
    RollThrough,
    GetAway,     // at a run, and by a roll if that isn't enough
    MeetTheRush  // he runs for as long as the clip plays; she rolls through him when he has come within the reach
  };
  /// A blow that lands at this frame of this clip, on who is nearer than its reach.
  struct Tell {
    std::string clip;
    int frame;
    float reach;
    Answer answer = Answer::RollThrough;
    EMonsterType helper{};  // whose it is, if not the boss's
  };
  /// An effect on the floor that strikes at this frame, and that she keeps this far away from.
  struct Warning {
    std::string name;
    int frame;
    float reach;
  };

  Duel(Bot& bot, int boss, std::vector<Tell> tells, Warning warning = {})
      : m_Bot(bot), m_Boss(boss), m_Tells(std::move(tells)), m_Warning(std::move(warning)) {}

  /// Runs to the right until the boss comes, and fights until it is dead. Whenever she has nothing to get away from,
  /// the plan runs a frame.
  void Fight(const std::function<void(const Monster& boss)>& plan);

  // --- for plans: a moment each
  /// Toward this x; true when she is within this of it.
  bool Approach(float x, float near);
  void Strike(const Actor& target, float reach = 2.2f);
  void Roll(float toward);
  /// Arrows upward at one who is as high as a perch.
  void Volley(const Actor& target);

  /// Whether she knows what to do about this thing that is going on. Only a newcomer doesn't, or not yet.
  bool Grasps(const std::string& what) { return Reads(what, m_Boss).has_value(); }

  static const std::string& ClipOf(const Actor& who);
  static float FrameOf(const Actor& who);

 private:
  /// What she sees coming, the most pressing first.
  struct Danger {
    std::optional<float> rollTo, runTo;
    bool near = false;  // too near to begin a blow
  };

  bool Evade(const Monster& boss);
  void SeeBlows(const Monster& who, EMonsterType helper, Danger& danger);
  void SeeShots(Danger& danger);
  void SeeWarnings(Danger& danger);
  std::optional<float> Reads(const std::string& kind, int64_t whose, bool announced = false);
  bool Taps() const;

  Bot& m_Bot;
  int m_Boss;
  std::vector<Tell> m_Tells;
  Warning m_Warning;
};
