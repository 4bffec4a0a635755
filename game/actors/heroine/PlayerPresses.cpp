#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/actions/ActionStateHealUp.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/air/ActionStatePlayerRoll.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/climbing/ActionStateClimbingWall.h"
#include "game/actors/states/climbing/ActionStateSwing.h"
#include "game/actors/states/holding/ActionStateGrap.h"
#include "game/actors/states/moving/ActionStateStand.h"

// What the player asks of her. She does it at once, or as soon as she can, or not at all: the newest press alone waits,
// for as long as a blow of her own lasts or her patience does.

namespace {

constexpr float Patience = 0.25f;
constexpr float Thirst = 1;  // a roll, a flight, or a fall and getting up

/// Her feet still touch the ground that she jumps from. What is pressed now is meant for the air.
bool TakesOff(const Player& she) {
  return she.ActionPhysicsEx()->_IsGrounded && she.CurActionState() == EActionState::playerJump &&
         she.State<ActionStatePlayerJump>(EActionState::playerJump).TakesOff();
}

/// She is half over the top of a ladder. A blow from there would end at its foot.
bool ClimbsOver(const Player& she) {
  return she.CurActionState() == EActionState::climbing &&
         she.State<ActionStateClimbing>(EActionState::climbing).getCurState() ==
             ActionStateClimbing::SubState::climbingJump;
}

}

void Player::Ask(Press press) {
  ForgetPress();
  m_Press = std::move(press);
  m_Press.Directions = State<ActionStatePlayerAttack>(EActionState::playerAttack).Typed();
  // She sits for as long as down is held, and waits so for a blow that she means to block.
  const bool isTyped = m_Press.Directions.find('S') != std::string::npos;
  m_Press.HoldsDown = !isTyped && (State<ActionStateStand>(EActionState::stand).m_bInSit || WillSit());
  TryPress();
}

bool Player::HoldsDown() const { return Time::Frame() - m_DownAt <= 1; }

/// As soon as this is over. Who lands or comes to a halt may only have got down by that key.
bool Player::WillSit() const {
  using enum EActionState;
  const EActionState now = CurActionState();
  const bool settles = now == stand || now == hurt || now == PlayerRoll || now == healUp;
  return settles && HoldsDown() && _behaviorData.MoveSpeed == 0 && m_ActionPhysicsEx->_IsGrounded;
}

void Player::TryPress() {
  if (m_Press.Answer && (this->*m_Press.Answer)()) ForgetPress();
}

/// Neither a blow nor a hit-stop uses up her patience, nor the last step of a ladder.
void Player::TickPress() {
  TryPress();
  if (!m_Press.Answer || m_ActionPhysicsEx->IsPause() || IsStriking() || ClimbsOver(*this)) return;
  if ((m_Press.Patience -= Time::Delta()) <= 0) ForgetPress();
}

void Player::ForgetPress() {
  m_Press = {};
  State<ActionStatePlayerAttack>(EActionState::playerAttack).ForgetNext();
}

void Player::Jump() { Ask({&Player::JumpNow, Patience}); }
void Player::Roll() { Ask({&Player::RollNow, Patience}); }
void Player::HealUp() { Ask({&Player::HealUpNow, Thirst}); }

/// A hand that finds nothing takes no other press away.
void Player::ReachOut() {
  if (!m_Press.Answer) Ask({&Player::HoldOn, Patience});
}

/// A key that is held or let go goes on with the press before it, if a move hears that.
void Player::PlayerAttack(AttackType type, PlayerAttackFormsData::Trigger trigger) {
  if (trigger == PlayerAttackFormsData::Trigger::down)
    Ask({&Player::StrikeNow, Patience, type});
  else if (Strike(type, trigger))
    m_Press = {};
}

// --- whether she can do it now

bool Player::JumpNow() {
  if (State<ActionStateStand>(EActionState::stand).m_bInSit || (HoldsDown() && IsOnPlank())) return DropNow();
  auto& jump = State<ActionStatePlayerJump>(EActionState::playerJump);
  bool allowAir = false, letsGo = false;
  switch (CurActionState()) {
    case EActionState::climbingWall:
      State<ActionStateClimbingWall>(EActionState::climbingWall).ClimbingJump();
      letsGo = true;
      break;
    case EActionState::swing: {
      auto& swing = State<ActionStateSwing>(EActionState::swing);
      if (swing.IsGrasping()) return true;  // the jump that took her there
      if (!swing.Hangs()) return false;
      swing.ExitSwing();
      allowAir = letsGo = true;
      break;
    }
    case EActionState::climbing:
      State<ActionStateClimbing>(EActionState::climbing).FinishClimb();
      allowAir = letsGo = true;
      break;
    default:
      break;
  }
  const bool inAir = CurActionState() == EActionState::playerJump;
  const bool stands = !inAir && m_ActionPhysicsEx->_IsGrounded;  // whatever has become of her last jump
  if (!stands && !allowAir && !(jump.CanJump() && jump.LiftsHigher())) return false;
  if (inAir ? IsLimited() : !_actionStateSystem->ChangeState(EActionState::playerJump)) return false;
  jump.Jump(allowAir);
  if (letsGo) jump.FlyOn(true);
  return true;
}

void Player::JumpDown() { DropNow(); }

bool Player::IsOnPlank() const {
  const Collider* ground = m_ActionPhysicsEx->_IsGrounded ? m_ActionPhysicsEx->CurCollider() : nullptr;
  return ground && ground->Self().m_Layer == Layers::Number("Step");
}

/// On firm ground there is nothing to drop through.
bool Player::DropNow() {
  if (!IsOnPlank()) return true;
  const bool fromStand = CurActionState() == EActionState::stand;
  if (CurActionState() != EActionState::playerJump && !_actionStateSystem->ChangeState(EActionState::playerJump))
    return false;
  State<ActionStatePlayerJump>(EActionState::playerJump).JumpDown(fromStand);
  return true;
}

bool Player::IsLimited() const { return MyPlayer::Instance()->CurPlayerState == PlayerState::Limit; }

bool Player::RollNow() {
  if (IsLimited()) return true;
  return !TakesOff(*this) && State<ActionStatePlayerRoll>(EActionState::PlayerRoll).CanRoll() &&
         _actionStateSystem->ChangeState(EActionState::PlayerRoll);
}

/// With her feet on the ground.
bool Player::HealUpNow() {
  if (_characterProperty->getCurHPPercent() == 1) return true;
  const bool drinks = CurActionState() == EActionState::healUp;
  if (drinks && !State<ActionStateHealUp>(EActionState::healUp).HasSwallowed()) return true;  // this cup
  return m_ActionPhysicsEx->_IsGrounded && !TakesOff(*this) && _actionStateSystem->ChangeState(EActionState::healUp);
}

/// What is typed while it waits belongs to the next press.
bool Player::StrikeNow() {
  std::string& typed = State<ActionStatePlayerAttack>(EActionState::playerAttack).Typed();
  std::string later = std::exchange(typed, (m_Press.HoldsDown ? "S" : "") + m_Press.Directions);
  const bool answered = Strike(m_Press.Weapon, PlayerAttackFormsData::Trigger::down);
  if (answered && later.starts_with(m_Press.Directions)) later.erase(0, m_Press.Directions.size());
  typed = later;
  return answered;
}

bool Player::Strike(AttackType type, PlayerAttackFormsData::Trigger trigger) {
  if (IdeaOpen || IsLimited()) return true;
  if (TakesOff(*this) || ClimbsOver(*this)) return false;
  auto& attack = State<ActionStatePlayerAttack>(EActionState::playerAttack);
  if (CurActionState() == EActionState::grap) return State<ActionStateGrap>(EActionState::grap).AttackD(type, trigger);
  if (IsStriking()) return attack.Attack(type, trigger);
  return attack.HadAttackForm(ToText(type), trigger, true) &&
         _actionStateSystem->ChangeState(EActionState::playerAttack) && attack.AttackFirst(type, trigger);
}

/// In the moment in which a blow is over, anything may follow.
bool Player::IsStriking() const {
  return CurActionState() == EActionState::playerAttack && !_actionStateSystem->CurState()->ISFinished();
}
