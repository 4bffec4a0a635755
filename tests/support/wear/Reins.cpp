/*
 * Compares her motion with the side that the hands hold. Look remembers the last position, frame
 * and situation; while the situation stays the same, the frames follow one another and she stands
 * or runs, it adds up the time, and from half a second on it reports a mismatch at each look. The
 * player must exist when it is called.
 */
#include "tests/support/wear/Reins.h"

#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/moving/ActionStateStand.h"
#include "game/combat/BehindMenu.h"
#include "game/monsters/AIController.h"

namespace {

constexpr float Moment = 0.5f;
constexpr float Still = 0.5f;  // metres a second

/// She could run if she were told to, and does nothing else.
bool StandsOrRuns(const MyPlayer& she) {
  const EActionState state = she.CurActionState();
  const auto& motion = *she.ActionPhysicsEx();
  return (state == EActionState::stand || state == EActionState::playerMove) && motion._IsGrounded &&
         !motion.IsPause() && !she.IsInChaos && !she.IdeaOpen && !BehindMenu();
}

bool IsOnAnErrand(const MyPlayer& she) { return she.AI()->IsRunning() && she.AI()->TreeName() != "MyPlayer"; }

}

std::string Reins::Look(std::optional<int> side) {
  const MyPlayer& she = *MyPlayer::Instance();
  const float x = she.Postion().x, way = x - std::exchange(m_X, x);
  const bool isHis = !she.IsLock();
  const std::tuple now(isHis, side);
  const bool hasMissed = std::exchange(m_Frame, Time::Frame()) + 1 != Time::Frame();
  // The exchange stands first so that m_Seen is renewed even after a missed frame.
  const bool goesOn = std::exchange(m_Seen, now) == now && !hasMissed;
  if (!goesOn || !StandsOrRuns(she) || (!isHis && IsOnAnErrand(she))) {
    m_Seconds = 0;
    return "";
  }
  if ((m_Seconds += Time::Delta()) < Moment) return "";

  const bool isInRunState = she.CurActionState() == EActionState::playerMove;
  // While she is locked the side held doesn't matter. A missing side equals neither 0 nor a
  // direction, so it isn't judged.
  if (!isHis || side == 0) {
    // With a frame of 0.02 seconds, a move of up to 0.01 is let pass.
    if (isInRunState && std::abs(way) > Still * Time::Delta()) return isHis ? "she runs by herself" : "she runs on";
    if (she.State<ActionStateStand>(EActionState::stand).m_bInSit) return "she sits by herself";
  } else if (side && (!isInRunState || she.FaceRight() != (*side > 0))) {
    return *side > 0 ? "she doesn't run to the right" : "she doesn't run to the left";
  }
  return "";
}
