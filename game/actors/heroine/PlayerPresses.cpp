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

// What the player asks of her: she does it at once, or soon, or not at all.

namespace {

constexpr float Patience = 0.25f;  // for which a press may wait
constexpr float Thirst = 1;        // a roll, or a fall and getting up

}

void Player::Ask(Press press) {
  m_Press = std::move(press);
  m_Press.Directions = State<ActionStatePlayerAttack>(EActionState::playerAttack).Typed();
  TryPress();
}

/// What a chain of cuts has a place for is hers again when the chain ends before, as at a landing.
void Player::TryPress() {
  const auto& attack = State<ActionStatePlayerAttack>(EActionState::playerAttack);
  if (m_Press.IsTaken && attack.HasNext()) return;
  if (m_Press.IsTaken && !attack.HasLostNext()) return ForgetPress();
  m_Press.IsTaken = (this->*m_Press.Answer)();
  if (m_Press.IsTaken && !attack.HasNext()) ForgetPress();
}

/// A hit-stop doesn't use up her patience.
void Player::TickPress() {
  if (!m_Press.Answer) return;
  TryPress();
  if (!m_ActionPhysicsEx->IsPause() && (m_Press.Patience -= Time::Delta()) <= 0) ForgetPress();
}

void Player::Jump() { Ask({&Player::JumpNow, Patience}); }
void Player::Roll() { Ask({&Player::RollNow, Patience}); }
void Player::HealUp() { Ask({&Player::HealUpNow, Thirst}); }

/// A hand that finds nothing takes no other press away.
void Player::ReachOut() {
  if (!m_Press.Answer) Ask({&Player::HoldOn, Patience});
}

void Player::PlayerAttack(AttackType type, PlayerAttackFormsData::Trigger trigger) {
  if (trigger == PlayerAttackFormsData::Trigger::down)
    Ask({&Player::StrikeNow, Patience, type});
  else
    Strike(type, trigger);
}

// --- whether she can do it now

bool Player::JumpNow() {
  if (State<ActionStateStand>(EActionState::stand).m_bInSit) {
    JumpDown();
    return true;
  }
  bool allowAir = false;
  switch (CurActionState()) {
    case EActionState::climbingWall:
      State<ActionStateClimbingWall>(EActionState::climbingWall).ClimbingJump();
      break;
    case EActionState::swing:
      State<ActionStateSwing>(EActionState::swing).ExitSwing();
      allowAir = true;
      break;
    case EActionState::climbing:
      State<ActionStateClimbing>(EActionState::climbing).FinishClimb();
      allowAir = true;
      break;
    default:
      break;
  }
  auto& jump = State<ActionStatePlayerJump>(EActionState::playerJump);
  const bool inAir = CurActionState() == EActionState::playerJump;
  const bool stands = !inAir && m_ActionPhysicsEx->_IsGrounded;  // whatever has become of her last jump
  if (!stands && !jump.CanJump()) {
    // a ring in reach is better than no answer
    const Actor* ring = InReach(EInteractState::InSwing);
    if (!inAir || !ring || ring->Postion().y <= Postion().y) return false;
    Swing();
    return true;
  }
  if (inAir && IsLimited()) return false;
  const auto takeOff = [this, &jump, inAir, allowAir] {
    const bool can = inAir || _actionStateSystem->ChangeState(EActionState::playerJump);
    if (can) jump.Jump(allowAir);
    return can;
  };
  if (takeOff()) return true;
  if (!IsStriking()) return false;
  State<ActionStatePlayerAttack>(EActionState::playerAttack).LeaveFor(takeOff);
  return true;
}

void Player::JumpDown() {
  const Collider* ground = m_ActionPhysicsEx->CurCollider();
  if (!ground || ground->Self().m_Layer != Layers::Number("Step")) return;
  const bool fromStand = CurActionState() == EActionState::stand;
  if (CurActionState() == EActionState::playerJump || _actionStateSystem->ChangeState(EActionState::playerJump))
    State<ActionStatePlayerJump>(EActionState::playerJump).JumpDown(fromStand);
}

bool Player::IsLimited() const { return MyPlayer::Instance()->CurPlayerState == PlayerState::Limit; }

bool Player::RollNow() {
  const auto& roll = State<ActionStatePlayerRoll>(EActionState::PlayerRoll);
  if (IsLimited()) return true;
  if (!roll.CanRoll()) return false;
  if (IsStriking()) {
    State<ActionStatePlayerAttack>(EActionState::playerAttack).ChangeCashToRoll();
    return true;
  }
  return _actionStateSystem->ChangeState(EActionState::PlayerRoll) && roll.IsNew();
}

bool Player::HealUpNow() {
  if (_characterProperty->getCurHPPercent() == 1) return true;
  const bool drinks = CurActionState() == EActionState::healUp;
  if (drinks && !State<ActionStateHealUp>(EActionState::healUp).HasSwallowed()) return true;  // this cup
  if (IsStriking()) State<ActionStatePlayerAttack>(EActionState::playerAttack).ForgetNext();
  return _actionStateSystem->ChangeState(EActionState::healUp);
}

/// What is typed while it waits belongs to the next press.
bool Player::StrikeNow() {
  std::string& typed = State<ActionStatePlayerAttack>(EActionState::playerAttack).Typed();
  std::string later = std::exchange(typed, m_Press.Directions);
  const bool answered = Strike(m_Press.Weapon, PlayerAttackFormsData::Trigger::down);
  if (answered && later.starts_with(m_Press.Directions)) later.erase(0, m_Press.Directions.size());
  typed = later;
  return answered;
}

bool Player::Strike(AttackType type, PlayerAttackFormsData::Trigger trigger) {
  if (IdeaOpen || IsLimited()) return true;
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
