/*
 * Seizes the nearest monster that can be grabbed, then strikes it with J or throws it with K.
 * Begin first asks the monster to change to beGraped and gives up if that is refused. From then on
 * two states run side by side, this one calling Hurt, Through and QuitBeGrap on the monster's. The
 * hold ends with a throw, with QuitGrap, when the monster leaves its state, or when another state
 * breaks in.
 */
#include "game/actors/states/holding/ActionStateGrap.h"

#include <glm/geometric.hpp>

#include "engine/physics/Physics.h"
#include "engine/scene/Object.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/holding/ActionStateBeGraped.h"
#include "game/monsters/Monster.h"

namespace {
constexpr Vector2 Reach{3, 3};
constexpr float Distance = 1;  // at which she holds it
constexpr float ApproachSpeed = 10;
constexpr float LongestHold = 2;  // seconds; then she throws it

ActionStateBeGraped& Held(const Monster& monster) { return monster.State<ActionStateBeGraped>(EActionState::beGraped); }
}

Monster* ActionStateGrap::FindMonster() const {
  Monster* nearest = nullptr;
  const Vector2 here(m_Character().Postion());
  const auto distance = [&](const Monster& monster) { return glm::distance(here, Vector2(monster.Postion())); };
  for (const Collider* hit : Physics::Box(here, Reach)) {
    auto* monster = hit->Self().TryGet<Monster>();
    // Of two at the same distance the one found first stays.
    if (monster && monster->CanBeGrap && (!nearest || distance(*monster) < distance(*nearest))) nearest = monster;
  }
  return nearest;
}

void ActionStateGrap::Begin() {
  ActionStateBase::Begin();
  Monster* monster = FindMonster();
  // Turns the monster towards her, and before the change, because beGraped calls ChangeFace in its
  // Begin.
  if (monster) monster->_behaviorData.FaceRight = m_Character().Postion().x > monster->Postion().x;
  const bool holds = monster && monster->ActionStateSystem().ChangeState(EActionState::beGraped);
  // Stays null if the grip failed, so that End has nobody to release.
  m_BeGrapMonster = holds ? monster : nullptr;
  if (!holds) return SetFinished(true);
  m_Character()._behaviorData.FaceRight = !monster->_behaviorData.FaceRight;

  m_CurState = State::Begin;
  m_HeldFor = 0;
  m_bAniFinish = false;
  static_cast<PlayerPhysics2D&>(Motion()).ClearPlayerMove();
  ChangeFace();
  StandBeside(*monster);
  PlaySpine("W1_grab", false);
}

void ActionStateGrap::StandBeside(const Monster& monster) {
  const float d = m_Character().Postion().x - monster.Postion().x;
  // With her at 5.4 and the monster at 5, d is 0.4 and way 0.6, covered in 0.06 s. If both stand
  // on the same spot, d is 0 and she goes to the left side.
  const float way = (d > 0 ? Distance : -Distance) - d;
  if (way != 0) Motion().Move(way, std::abs(way) / ApproachSpeed);
}

bool ActionStateGrap::AttackD(AttackType type, PlayerAttackFormsData::Trigger trigger) {
  // Each strike or throw clears m_bCanChangeAttack, so the next has to wait until it is set again.
  if (trigger != PlayerAttackFormsData::Trigger::down || !m_bCanChangeAttack || !m_BeGrapMonster) return false;
  if (type == AttackType::K && m_CurState != State::Through) {
    m_CurState = State::Through;
    PlaySpine("W1_grabThrough", false);
    // The monster goes on facing her: if she looks right, it is given false.
    Held(*m_BeGrapMonster).Through(!m_Character()._behaviorData.FaceRight);
    m_bCanChangeAttack = false;
  } else if (type == AttackType::J) {
    m_CurState = State::Attack;
    PlaySpine("W1_grabAttack", false);
    Held(*m_BeGrapMonster).Hurt();
    m_bCanChangeAttack = false;
  } else {
    return false;
  }
  return true;
}

void ActionStateGrap::QuitGrap() {
  m_bAniFinish = true;
  if (m_CurState == State::Idle) SetFinished(true);
}

void ActionStateGrap::Excute() {
  // The monster may be out of beGraped before her own clip is over, and that must not cut the
  // throw short.
  if (m_CurState == State::Through) return;
  if (!m_BeGrapMonster || m_BeGrapMonster->CurActionState() != EActionState::beGraped) return SetFinished(true);
  // Strikes don't set the time back. If AttackD refuses, the time stays past the limit and the
  // throw is tried again on the next frame.
  if ((m_HeldFor += Elapsed()) > LongestHold) AttackD(AttackType::K, PlayerAttackFormsData::Trigger::down);
}

void ActionStateGrap::OnAnimationEnd() {
  if (m_CurState == State::Through || m_bAniFinish) return SetFinished(true);
  if (m_CurState == State::Idle) return;
  m_CurState = State::Idle;
  PlaySpine("W1_grabIdle", true);
}

void ActionStateGrap::End() {
  ActionStateBase::End();
  ChangeFace();
  // Also reached after a throw, where QuitBeGrap finds the monster in none of the states it acts
  // on.
  if (m_BeGrapMonster) Held(*m_BeGrapMonster).QuitBeGrap();
}

bool ActionStateGrap::CheckCanBreak(EActionState next) {
  return next == EActionState::playerJump || next == EActionState::dead || next == EActionState::hurt ||
         next == EActionState::PlayerRoll;
}
