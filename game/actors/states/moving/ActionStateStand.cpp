/*
 * Rests an actor on its idle clip or keeps it sitting. If the heroine's motion still runs, Begin
 * sends her to playerMove so that she can slow down. While m_bInSit is set, Begin leaves the clip
 * alone and playerMove is refused, until SitOver or End clears it.
 */
#include "game/actors/states/moving/ActionStateStand.h"

#include "engine/scene/Object.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"

void ActionStateStand::Begin() {
  ActionStateBase::Begin();
  // the heroine comes to a halt first
  const auto* motion = m_Character().Self().TryGet<PlayerPhysics2D>();
  if (MyPlayer::IsMySelf(m_Character().ActorParm().ID) && motion && motion->InMove()) {
    _stateSystem.ChangeState(EActionState::playerMove);
    m_Character().MoveOver();
  }
  const std::string idle = m_Character().AnimationName(ESpineAni::Idle);
  // An idle clip that already plays goes on without a jump back to its start.
  if (!m_bInSit && m_Character().Animation()->CurAniName() != idle) PlaySpine(idle, true);
  m_Character()._behaviorData.isRun = false;
}

void ActionStateStand::End() {
  ActionStateBase::End();
  m_bInSit = false;
}

bool ActionStateStand::CheckCanBreak(EActionState next) {
  return next != EActionState::stand && !(next == EActionState::playerMove && m_bInSit);
}

void ActionStateStand::SitDown() {
  if (m_bInSit) return;
  m_bInSit = true;
  PlaySpine(ESpineAni::Sit, false);
}

void ActionStateStand::SitOver() {
  PlaySpine(ESpineAni::Idle, true);
  m_bInSit = false;
}
