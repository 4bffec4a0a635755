/*
 * Plays one clip for show and remembers in m_curState which kind it is. Begin sets unknown, and
 * Excute finishes the state if that is still so, so a clip must be chosen between the two. The end
 * of the clip finishes the state and sets unknown again.
 */
#include "game/actors/states/actions/ActionStatePlayAni.h"

#include "game/actors/Character.h"

void ActionStatePlayAni::Begin() {
  ActionStateBase::Begin();
  m_curState = EPlayAniState::unknown;
  StopMove();
}

void ActionStatePlayAni::Excute() {
  if (m_curState == EPlayAniState::unknown) SetFinished(true);
}

void ActionStatePlayAni::playAni(EPlayAniState state) {
  // Any other kind is ignored; right after Begin that leaves unknown, and the next Excute ends the
  // state.
  if (state != EPlayAniState::inBattle && state != EPlayAniState::sneer && state != EPlayAniState::back) return;
  m_curState = state;
  PlaySpine(state == EPlayAniState::inBattle ? ESpineAni::InBattle
            : state == EPlayAniState::sneer  ? ESpineAni::Sneer
                                             : ESpineAni::Retreat,
            false);
}

void ActionStatePlayAni::Turn(bool isRight) {
  m_isRight = isRight;
  m_curState = EPlayAniState::turn;
  PlaySpine(ESpineAni::Turn, false);
}

/// Whoever only idles there can be called to something else.
void ActionStatePlayAni::Custom(const std::string& aniName, bool isLoop) {
  // "boss_idle" counts as entrance and can give way to another playAni, while "roar" counts as
  // custom and can't.
  m_curState = aniName.find("idle") != aniName.npos ? EPlayAniState::entrance : EPlayAniState::custom;
  PlaySpine(aniName, isLoop);
}

void ActionStatePlayAni::Idle(EPlayAniState state) {
  m_curState = state;
  // Both kinds of idling share this clip and differ only in what CheckCanBreak allows.
  PlaySpine("W1_idle_3", false);
}

void ActionStatePlayAni::AniEventPoint(const std::string& point) {
  ActionStateBase::AniEventPoint(point);
  if (point == "turn" && m_curState == EPlayAniState::turn) m_Character().SetActorFace(m_isRight);
}

void ActionStatePlayAni::OnAnimationEnd() {
  SetFinished(true);
  // Turns it at the latest now, in case the clip had no "turn" point. This has to come before
  // m_curState is reset.
  if (m_curState == EPlayAniState::turn) m_Character().SetActorFace(m_isRight);
  m_curState = EPlayAniState::unknown;
  StopMove();
}

bool ActionStatePlayAni::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::stand:
    case EActionState::dead:
    case EActionState::hurt:
    case EActionState::stun:
    case EActionState::defence:
      return true;
    case EActionState::playAni:
      return m_curState == EPlayAniState::entrance;
    default:
      return false;
  }
}
