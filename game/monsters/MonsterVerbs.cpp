/*
 * Turns commands into changes of state. A verb asks _actionStateSystem for a state, and most hand
 * over the details only once it agrees; moves and named attacks write theirs beforehand. Commands
 * to a climb or a guard under way reach it through In, and do nothing when the monster is in
 * another state.
 */
#include "engine/scene/Object.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/attack/ActionStateAttack.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/guard/ActionStateMonsterDefence.h"
#include "game/actors/states/moving/ActionStateMove.h"
#include "game/monsters/Monster.h"

// What trees and scripts tell a monster to do. Each is a wish: the state that it is in may refuse.

using enum EActionState;
using EPlayAniState = ActionStatePlayAni::EPlayAniState;

// --- looking and going

void Monster::SetActorFace(bool val) {
  Character::SetActorFace(val);
  // its bar is mirrored against it, to stay where it is and be read from the left
  Object* bar = Self().TryChild("HPBar");
  // Nothing to do if the sign of the scale fits already. Otherwise both signs change: at x 0.2
  // with scale 1, a turn to the left gives -0.2 and -1.
  if (!bar || (bar->Scale().x > 0) == val) return;
  bar->SetLocalPosition(bar->LocalPosition() * Vector3(-1, 1, 1));
  bar->SetScale(bar->Scale() * Vector3(-1, 1, 1));
}

void Monster::Turn(bool isRight) {
  const auto* show = In<ActionStatePlayAni>(playAni);
  // Of the clips that playAni shows, only the entrance may be broken off by a turn.
  if (show && show->CurState() != EPlayAniState::entrance) return;
  if (_actionStateSystem->ChangeState(playAni)) State<ActionStatePlayAni>(playAni).Turn(isRight);
}

// The wish is written before the change of state is asked for, and stays written if that is
// refused.
void Monster::Move(EMove how, bool faceRight, bool toRight, float speed) {
  _behaviorData.FaceRight = faceRight;
  _behaviorData.Dirction = {toRight ? 1 : -1, 0, 0};
  _behaviorData.MoveSpeed = speed;
  State<ActionStateMove>(move).m_MoveState = how;
  _actionStateSystem->ChangeState(move);
}

bool Monster::Run(bool isRight) {
  const bool right = Character::Run(isRight);
  // The way that Character::Run gives back counts, not isRight. If the monster looks the other
  // way, this call only turns it; running takes another call once it has turned.
  if (right != FaceRight())
    Turn(right);
  else
    Move(EMove::run, right, right, Property()->getProperty().getValue(EActorProperty::MovingSpeed));
  return right;
}

void Monster::Walk(bool isRight) {
  Move(EMove::walk, isRight, isRight, Property()->getProperty().getValue(EActorProperty::WalkSpeed));
}

void Monster::BackAway(bool isRight) {
  // BackAway(true) with a WalkSpeed of 2 gives FaceRight false, Dirction 1 and MoveSpeed -2.
  Move(EMove::backAway, !isRight, isRight, -Property()->getProperty().getValue(EActorProperty::WalkSpeed));
}

void Monster::MoveOver() {
  if (auto* moving = In<ActionStateMove>(move)) moving->SetFinished(true);
  _behaviorData.MoveSpeed = 0;
  _actionStateSystem->ChangeState(stand);
}

void Monster::Jump() {
  if (_actionStateSystem->ChangeState(jump)) State<ActionStateJump>(jump).JumpUp();
}

void Monster::JumpDown() {
  // In the air already, it needs no change of state and goes straight to the way down.
  if (CurActionState() == jump || _actionStateSystem->ChangeState(jump)) State<ActionStateJump>(jump).JumpDown();
}

void Monster::Roll(float time) {
  // A roll under way keeps its time.
  if (CurActionState() != roll && _actionStateSystem->ChangeState(roll))
    State<ActionStateRoll>(roll).SetTime(time, false);
}

// --- ladders

void Monster::Climbing(bool isUp) {
  Character::Climbing(isUp);
  // On the ground there is no climbing down, whether it is on the ladder or not.
  if (!isUp && m_ActionPhysicsEx->_IsGrounded) return;
  if (auto* climber = In<ActionStateClimbing>(climbing))
    climber->Climbing(isUp);
  else
    _actionStateSystem->ChangeState(climbing);
}

void Monster::ClimbingAttack(bool isUp) {
  if (auto* climber = In<ActionStateClimbing>(climbing)) climber->ClimbingAttack(isUp);
}

void Monster::ClimbingStop() {
  if (auto* climber = In<ActionStateClimbing>(climbing)) climber->ClimbingStop();
}

// --- fighting

void Monster::Attack() {
  // Drops a clip name that AttackByName has left, even if the attack then fails for want of
  // ground. AttackByName itself works in the air too.
  State<ActionStateAttack>(attack).resetAtkSpineName();
  if (m_ActionPhysicsEx->_IsGrounded) _actionStateSystem->ChangeState(attack);
}

void Monster::AttackByName(const std::string& name, bool loop) {
  State<ActionStateAttack>(attack).setAtkSpineName(name, loop);
  _actionStateSystem->ChangeState(attack);
}

void Monster::BeginDef(float time) {
  // ChangeState stands last because it acts at once: the other conditions must hold first. A guard
  // under way keeps its time.
  if (CurActionState() != monsterDefence && m_ActionPhysicsEx->_IsGrounded &&
      _actionStateSystem->ChangeState(monsterDefence))
    State<ActionStateMonsterDefence>(monsterDefence).SetDefTime(time);
}

void Monster::DefBeHit() {
  if (auto* guard = In<ActionStateMonsterDefence>(monsterDefence)) guard->DefBeHit();
}

void Monster::DestoryDef(float value) {
  if (auto* guard = In<ActionStateMonsterDefence>(monsterDefence)) guard->ReduceDefValue(value);
}

void Monster::FinishDef() {
  if (auto* guard = In<ActionStateMonsterDefence>(monsterDefence)) guard->FinishDefend();
}

// --- showing

void Monster::PlayAni(int state) {
  const auto* show = In<ActionStatePlayAni>(playAni);
  // The same clip isn't started over; the overload that takes a name has no such check.
  if (show && show->CurState() == EPlayAniState(state)) return;
  if (_actionStateSystem->ChangeState(playAni)) State<ActionStatePlayAni>(playAni).playAni(EPlayAniState(state));
}

void Monster::PlayAni(const std::string& name, bool isLoop) {
  if (_actionStateSystem->ChangeState(playAni)) State<ActionStatePlayAni>(playAni).Custom(name, isLoop);
}

void Monster::ChangeAniName() {
  // One replacement or the other, as doing both in turn would undo the first. Names with neither
  // mark stay as they are, and a second call restores the first set.
  for (auto* names : {&Param()._spineName, &_atkSpineName})
    for (std::string& name : *names)
      name = name.find("W1") != name.npos ? Replaced(name, "W1", "W2") : Replaced(name, "W2", "W1");
}
