/*
 * Plays the reaction to a hit and leads a fall through its stages. Begin shows the plain flinch,
 * and whoever asked for the state may then call FluFall, HitFall, HitGround or Retreat to put
 * another clip in its place. A fall stays in Fall until TouchGround, lies in HitGround for one
 * clip, and then stands up or, with m_isDead, goes over to the dead state. What a new fall will
 * look like on landing waits in the two m_Next fields until its time is up. End puts the actor's
 * flags back for the next state.
 */
#include "game/actors/states/hit/ActionStateHurt.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/attack/ActionStateAttackSky.h"
#include "game/actors/states/hit/ActionStateDie.h"
#include "game/monsters/Monster.h"

namespace {
constexpr float FallDownTime = 0.1f;
constexpr float RollTime = 0.8f;
}

void ActionStateHurt::Begin() {
  StopMove();
  ClearAttackBullets();
  if (!m_Character().ActorParm()._canPushOther) m_Character().PushByCollider(false);
  ActionStateBase::Begin();
  ChangeFace();
  PlaySpine(ESpineAni::HurtUp, false);
  if (const auto* monster = m_Character().ParmAs<MonsterParam>())
    m_Character().SetTokenStuck(monster->_monsterType, false);
  m_Character().HurtEnter(m_Character().ActorParm().ID);
}

void ActionStateHurt::Excute() {
  // The time runs only while a fall is pending. With 0.1 s and frames of 0.04 s it goes 0.06,
  // 0.02, -0.02, so the third frame gets past this line.
  if (!m_bReadyFly || (m_FlyTime -= Elapsed()) >= 0) return;
  m_bReadyFly = false;
  m_bIsFallDown = m_NextFallDown;
  m_bIsFlyFall = m_NextFlyFall;
  // Who is on the ground already when the time is up lands from here; in the air the landing is
  // left to a later TouchGround.
  if (Motion()._IsGrounded) TouchGround();
}

void ActionStateHurt::Roll() {
  if (!Motion()._IsGrounded) return;
  Other<ActionStateRoll>(EActionState::roll).SetTime(RollTime, true);
  _stateSystem.ChangeState(EActionState::roll);
}

/// A monster can be kept up by blow after blow. Few hits reach her from here on, until she is on her feet.
void ActionStateHurt::FallFor(float time, ESpineAni clip, bool isFlyFall, bool isFallDown) {
  m_CurState = SubState::FluFalling;
  m_FluState = FluFalling::Fall;
  PlaySpine(clip, false);
  m_Character().ChangeTouchType(Character::TouchType::Hurt);
  // The heroine counts as fallen while she is still in the air; the others do so only from
  // LieOnGround on.
  if (&m_Character() == MyPlayer::Instance()) m_Character().ActorParm()._state = ActorState::FallOnGround;
  m_bReadyFly = true;
  m_FlyTime = time;
  // Not yet the current pair: a landing before the time is up is still played by the flags of the
  // fall before.
  m_NextFlyFall = isFlyFall;
  m_NextFallDown = isFallDown;
}

void ActionStateHurt::FluFall(float time, bool isFlyFall) {
  FallFor(time, isFlyFall ? ESpineAni::FlyFall : ESpineAni::FluFalling, isFlyFall, false);
}

void ActionStateHurt::HitFall() {
  // In the air the landing clip becomes HitGroundH, as isFallDown is true; m_bIsFlyFall is only
  // handed on unchanged.
  if (!Motion()._IsGrounded) return FallFor(FallDownTime, ESpineAni::FluFalling, m_bIsFlyFall, true);
  LieOnGround(ESpineAni::HitGroundH);
  m_Character().ChangeTouchType(Character::TouchType::Hurt);
}

void ActionStateHurt::HitGround() {
  if (!Motion()._IsGrounded) return HitFall();
  m_CurState = SubState::FluFalling;
  m_FluState = FluFalling::HitGround;
  PlaySpine(ESpineAni::HitGroundHurt, false);
  m_Character().CanBeGrap = true;
  m_Character().CanBePush = false;
}

void ActionStateHurt::Retreat() {
  m_CurState = SubState::Retreat;
  PlaySpine(ESpineAni::Retreat, false);
}

void ActionStateHurt::TouchGround() {
  // Told in any case, since TouchGround may also be called while another state is the current one.
  Other<ActionStateAttackSky>(EActionState::attackSky).TouchGround();
  // who died in a jump or of a poison wasn't hurt by anything yet
  if (m_isDead && _stateSystem.CurState() != this && !_stateSystem.ChangeState(EActionState::hurt)) {
    // Hurt was refused, so no lying clip will come whose end could lead to death; it dies at once.
    _stateSystem.ChangeState(EActionState::dead);
    return;
  }
  if (m_bIsFallDown)
    LieOnGround(ESpineAni::HitGroundH);
  else
    LieOnGround(ESpineAni::HitGroundF, m_bIsFlyFall ? "_2" : "_1");
}

/// Few hits reach who lies there, but the heroine can grab it.
void ActionStateHurt::LieOnGround(ESpineAni clip, const char* suffix) {
  m_CurState = SubState::FluFalling;
  m_FluState = FluFalling::HitGround;
  m_Character().ActorParm()._state = ActorState::FallOnGround;
  m_Character().CanBeGrap = true;
  PlaySpine(clip, false, suffix);
  m_Character().CanBePush = false;
}

void ActionStateHurt::OnAnimationEnd() {
  // A flinch or a step back is over with its clip. A clip that ends during Fall changes nothing
  // below, as the fall waits for the ground.
  if (m_CurState != SubState::FluFalling) return SetFinished(true);
  if (m_FluState == FluFalling::HitGround) {
    // Moved on before the event is called, so that whichever clip its handler starts is taken for
    // the getting up when it ends.
    m_FluState = FluFalling::StandUp;
    if (m_isDead) {
      // the fall was its death; only a big boss has more to show
      const auto* monster = m_Character().ParmAs<MonsterParam>();
      // Has to be set before the change, because the dead state reads it in its Begin.
      Other<ActionStateDie>(EActionState::dead).m_skipAni = !monster || monster->_grade != EMonsterGrade::BigBOSS;
      _stateSystem.ChangeState(EActionState::dead);
    } else if (!m_Character().HitGroundFinishEvent.Empty()) {
      m_Character().HitGroundFinishEvent(&m_Character());
    } else {
      StandUp();
    }
  } else if (m_FluState == FluFalling::StandUp) {
    m_CurState = SubState::None;
    m_FluState = FluFalling::None;
    m_Character().ActorParm()._state = ActorState::Normal;
    SetFinished(true);
  }
}

void ActionStateHurt::End() {
  ActionStateBase::End();
  m_Character().HurtFinish(m_Character().ActorParm().ID);
  // Takes back the PushByCollider(false) of Begin, under the same condition.
  if (!m_Character().ActorParm()._canPushOther) m_Character().CanBePush = true;
  m_Character().ActorParm()._state = ActorState::Normal;
  m_Character().CanBeGrap = false;
  m_CurState = SubState::None;
  m_bCanChangeAttack = m_bCanChangeRoll = false;
  m_isDead = false;
  m_Character().ChangeTouchType(Character::TouchType::Walk);
}

bool ActionStateHurt::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::dead:
    case EActionState::hurt:
    case EActionState::beGraped:
    case EActionState::beTow:
    case EActionState::roll:
    case EActionState::monsterDefence:
      return true;
    case EActionState::playerAttack:
    case EActionState::healUp:
    case EActionState::attack:
      return m_bCanChangeAttack;
    case EActionState::stun:
      // Who is in the air can't be stunned out of a hit; it has to land first.
      return Motion()._IsGrounded;
    case EActionState::jump:
    case EActionState::playerJump:
    case EActionState::PlayerRoll:
      return m_bCanChangeRoll;
    default:
      return false;
  }
}
