/*
 * Keeps a guard up until its time runs out or its strength is used up. SetDefTime gives the time,
 * which Excute counts towards; the strength comes from the monster's table entry, and
 * ReduceDefValue takes from it. When time is up the closing clip plays and its end finishes the
 * state, while a broken guard adds the stun buff instead.
 */
#include "game/actors/states/guard/ActionStateMonsterDefence.h"

#include "game/actors/Character.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"

void ActionStateMonsterDefence::Begin() {
  ActionStateBase::Begin();
  m_Character().CanBePush = false;
  m_Character().PushByCollider(true);
  m_Character().ActorParm()._materialType = "Metal";
  // The blows that brought it to this count no more.
  BuffSystem& buffs = *m_Character().Buff();
  buffs.removeBuff(buffs.findBuffById(BuffID::ReadyDef));
  ChangeDefState(EDefenceState::readyDefend);
}

void ActionStateMonsterDefence::ChangeDefState(EDefenceState state) {
  m_DefState = state;
  switch (state) {
    case EDefenceState::readyDefend:
      PlaySpine("W1_inDef", false);
      m_Character().isDefence = true;
      m_time = 0;
      m_DefValue = BaseDataMananger::Instance().GetMonsterInfo(m_Character().ActorParm().AssetID).brokenDefValue;
      break;
    case EDefenceState::defending:
      PlaySpine("W1_Defing", true);
      break;
    case EDefenceState::beHit:
      PlaySpine("W1_DefBeHit", false);
      break;
    case EDefenceState::beBroken:
      GameGuideMgr::Instance().SendMessage(EGuideMsg::GSSkill_1_End);
      m_Character().isDefence = false;
      m_Character().Buff()->addBuff(BuffID::Stun);
      break;
    case EDefenceState::finishDefend:
      PlaySpine("W1_outDef", false);
      m_Character().ActorParm()._materialType = "Flesh";
      m_Character().isDefence = false;
      break;
  }
}

// After either ending has begun, time and blows count no more, so they can't start a second one.
bool ActionStateMonsterDefence::IsGuarding() const {
  return m_DefState != EDefenceState::beBroken && m_DefState != EDefenceState::finishDefend;
}

void ActionStateMonsterDefence::Excute() {
  // The clips for getting ready and for being hit use up the time as well.
  if (IsGuarding() && (m_time += Elapsed()) >= m_DefTime) FinishDefend();
}

void ActionStateMonsterDefence::DefBeHit() {
  if (IsGuarding()) ChangeDefState(EDefenceState::beHit);
}

void ActionStateMonsterDefence::ReduceDefValue(float value) {
  // The loss is taken within the condition: a value of 30 under blows of 10 breaks at the third.
  if (IsGuarding() && (m_DefValue -= value) <= 0) ChangeDefState(EDefenceState::beBroken);
}

void ActionStateMonsterDefence::OnAnimationEnd() {
  if (m_DefState == EDefenceState::readyDefend || m_DefState == EDefenceState::beHit)
    return ChangeDefState(EDefenceState::defending);
  if (m_DefState == EDefenceState::defending) return;
  SetFinished(true);
  // The next guard needs its own SetDefTime; with 0 left here it would close at its first Excute.
  m_DefTime = 0;
}

void ActionStateMonsterDefence::End() {
  ActionStateBase::End();
  // A stun or a death can cut in without finishDefend, so its changes are undone here as well.
  m_Character().ActorParm()._materialType = "Flesh";
  // Who can push others by its own data keeps the collider pushing.
  if (!m_Character().ActorParm()._canPushOther) m_Character().PushByCollider(false);
  m_Character().isDefence = false;
}

bool ActionStateMonsterDefence::CheckCanBreak(EActionState next) {
  return next == EActionState::stun || next == EActionState::dead;
}
