/*
 * Plays the heroine's roll as a chain of phases and keeps her invincible from its beginning until
 * End. On the ground Step_1 leads through Step_3 to Step_4. A blow that she evades in time leads
 * to Step_2 instead, the counterattack, which ends the roll. In the air there is one clip, after
 * which she finishes on the ground or falls on through the jump state. That state also gives the
 * air roll back, by ResetAirRoll.
 */
#include "game/actors/states/air/ActionStatePlayerRoll.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/progression/achievements/StatisticMgr.h"

namespace {
constexpr float CounterReach = 1.5f, ShortLunge = 1, LongestLunge = 4;
constexpr float LungeTime = 0.07f;  // before the blow falls
constexpr float Beginning = 0.2f;   // of the clip in the air; she doesn't fall any more by then
}

void ActionStatePlayerRoll::Begin() {
  ClearAttackBullets();
  m_Character().PushByCollider(false);
  ActionStateBase::Begin();
  ChangeFace();
  m_Character().CanBePush = false;

  ChangeState(Motion()._IsGrounded ? State::Step_1 : State::Air);
  // Taken after ChangeFace, so it is the way that she really rolls; CheckCanBreak measures a new
  // roll against it.
  m_IsRight = m_Character().FaceRight();
  StatisticMgr::Instance().SendMsg(EStatisticsType::roll);
}

bool ActionStatePlayerRoll::CanRoll() const { return Motion()._IsGrounded || !m_bRollInAir; }

void ActionStatePlayerRoll::TurnInTime() {
  // Only the opening phases still turn. In the counterattack the attacker decides where she looks.
  if (m_CurState != State::Step_1 && m_CurState != State::Air) return;
  ChangeFace();
  m_IsRight = m_Character().FaceRight();
}

bool ActionStatePlayerRoll::LandsRolling() {
  const Skeleton* figure = m_Character().Animation()->Skeleton();
  // Ground touched 0.15 into the clip makes it a ground roll; at 0.3 the air roll goes on to its
  // end. Without a figure there is no clip time to judge by.
  if (ISFinished() || m_CurState != State::Air || !figure || figure->TrackTime() > Beginning) return false;
  ChangeState(State::Step_1);
  return true;
}

void ActionStatePlayerRoll::ChangeState(State state) {
  m_CurState = state;
  CloseAtkChange();
  if (state == State::Step_1 || state == State::Air) {
    m_bAnimationEvent1 = false;
    // A ground roll can be answered from its first moment, an air roll only after its clip has
    // sent openCounterattack.
    m_bCounterattack = state == State::Step_1;
    m_Character().EnterInvincible();  // from the press on, as she can answer
  }
  switch (state) {
    case State::Step_1:
      StopMove();
      PlaySpine(ESpineAni::Roll, false, "_1");
      break;
    case State::Step_2:
      PlaySpine(ESpineAni::Roll, false, "_2");
      break;
    case State::Step_3:
      PlaySpine(ESpineAni::Roll, false, "_3");
      break;
    case State::Step_4:
      PlaySpine(ESpineAni::Roll, false, "_4");
      break;
    case State::Air:
      // Stays set after the roll is over, so CanRoll refuses another one until ResetAirRoll.
      m_bRollInAir = true;
      m_Character().ChangeTouchType(Character::TouchType::AirRoll);
      PlaySpine(ESpineAni::AirRoll, false);
      break;
  }
}

void ActionStatePlayerRoll::OnAnimationEnd() {
  switch (m_CurState) {
    case State::Step_1:
      return ChangeState(State::Step_3);
    case State::Step_3:
      return ChangeState(State::Step_4);
    case State::Step_2:
    case State::Step_4:
      StopMove();
      SetFinished(true);
      break;
    case State::Air:
      if (Motion()._IsGrounded) return SetFinished(true);
      // CheckCanBreak lets the jump state in only with this flag, so it has to be raised before
      // the change. Fall then leaves it to the jump state to find out whether there is ground
      // after all.
      m_bAnimationEvent1 = true;
      _stateSystem.ChangeState(EActionState::playerJump);
      Other<ActionStatePlayerJump>(EActionState::playerJump).Fall();
      Motion().EnableGravity(true);
      break;
  }
}

void ActionStatePlayerRoll::AniEventPoint(const std::string& point) {
  ActionStateBase::AniEventPoint(point);
  if (point == "openCounterattack") m_bCounterattack = true;
  if (point == "closeCounterattack") m_bCounterattack = false;
  if (point == "lunge") Lunge();
  if (point == "turnToEvaded") m_Character().FaceToTarget(m_Evaded.Get());  // who may have rushed past her meanwhile
}

void ActionStatePlayerRoll::End() {
  ActionStateBase::End();
  m_Character().CanBePush = true;
  m_bCanChangeRoll = false;
  m_Character().QuitInvincible();
  m_Character().ChangeTouchType(Character::TouchType::Walk);
  // A direction pressed during the roll turns her only now.
  ChangeFace();
}

void ActionStatePlayerRoll::CounterAttack(const Character* attacker) {
  if (!m_bCounterattack) return;
  // Closed at once, so that a second blow in the same window doesn't start Step_2 over again.
  m_bCounterattack = false;
  WeaponMgr::Instance().ChangeWeapon(WeaponType::DualBlade);  // they answer, whatever she held
  ChangeState(State::Step_2);
  m_Character().FaceToTarget(attacker);
  m_Evaded = attacker;
}

/// Up to whom she evaded, if the blow can reach him.
void ActionStatePlayerRoll::Lunge() {
  // What is left to go once her reach is taken off. He stands 4 away: the gap is 2.5, and so is
  // the way. At 1 the gap is -0.5 and she stays where she is. At 6 it is 4.5, too far to catch
  // him, and she only takes the short step of 1, as she does with nobody to counter.
  const float gap = m_Evaded ? std::abs(m_Evaded->Postion().x - m_Character().Postion().x) - CounterReach : ShortLunge;
  const float way = gap > LongestLunge ? ShortLunge : std::max(gap, 0.0f);
  Motion().Move(m_Character().FaceRight() ? way : -way, LungeTime);
}

void ActionStatePlayerRoll::ChangeBoundary() {
  // Skips Step_3. The later phases and the counterattack don't react to the edge.
  if (m_CurState == State::Step_1) ChangeState(State::Step_4);
}

bool ActionStatePlayerRoll::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::playerJump:
    case EActionState::grap:
      return m_bAnimationEvent1;
    case EActionState::playerBlock:
      return m_bCanChangeAttack;
    case EActionState::playerAttack:
    case EActionState::healUp:
      // One open window of any kind is enough for a blow or for healing, while a block needs the
      // one for attacks.
      return m_bCanChangeAttack || m_bCanChangeInterrupt || m_bCanChangeGap || m_bCanChangeCWP || m_bCanChangeLastGap;
    case EActionState::PlayerRoll:  // the same way again: the one that runs goes on
      return m_bCanChangeRoll && m_Character()._behaviorData.FaceRight != m_IsRight;
    case EActionState::dead:
    case EActionState::hurt:
    case EActionState::swing:
      return true;
    default:
      return false;
  }
}
