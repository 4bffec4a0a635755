/*
 * Settles a death as soon as the state begins: a kill and a soul are counted unless it is the
 * heroine who dies, the missions are told, the hurt and dead calls go out and the clip starts. The
 * end of that clip clears the heroine's weapon or destroys the other actor. With m_skipAni set
 * before the change no clip is played, and Begin destroys the other actor itself. Resurrection
 * undoes the state from outside and ends in the state system's Revive.
 */
#include "game/actors/states/hit/ActionStateDie.h"

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/core/MessageManager.h"
#include "game/monsters/Monster.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/story/missions/MissionMgr.h"

namespace {
constexpr int FirstTrapBullet = 5001002, LastTrapBullet = 5001005;
}

void ActionStateDie::Begin() {
  ActionStateBase::Begin();
  ClearAttackBullets();
  Character& character = m_Character();
  const int64_t id = character.ActorParm().ID;
  const bool heroine = MyPlayer::IsMySelf(id);
  const auto* monster = character.ParmAs<MonsterParam>();
  auto& statistics = StatisticMgr::Instance();
  if (!heroine) {
    statistics.SendMsg(EStatisticsType::killMonster);
    if (monster) statistics.SendMsg(EStatisticsType::killMonsterType, int(monster->_monsterType));
    PackageMgr::Instance().AddItem(ItemID::Souls, 1, true);
    statistics.SendMsg(EStatisticsType::soul_number, 1);
  }
  character.Buff()->removeAll();
  MissionMgr::Instance().SendMessage(MonsterEventData(id, character.ActorParm().AssetID, 1, 0, 0));
  StopMove();
  if (monster) character.SetTokenStuck(monster->_monsterType, false);
  character.HurtEnter(id);
  character.PushByCollider(false);
  if (!m_skipAni) PlaySpine(ESpineAni::Die, false);
  character.DeadEnter(id);
  // No clip was started that could lead to OnAnimationEnd, so the actor has to go here. Nothing
  // below touches it again, because the next test asks for the heroine first.
  if (m_skipAni && !heroine) ActorObjectMgr::Instance().Destroy(id);
  // Both ends count: 5001005 is still a trap, 5001006 is not.
  if (heroine && character.DeadBulletID >= FirstTrapBullet && character.DeadBulletID <= LastTrapBullet)
    statistics.SendMsg(EStatisticsType::si_wang_trap);
}

void ActionStateDie::OnAnimationEnd() {
  if (m_skipAni) return;
  if (MyPlayer::IsMySelf(m_Character().ActorParm().ID))
    WeaponMgr::Instance().ClearWeapon();
  else
    ActorObjectMgr::Instance().Destroy(m_Character().ActorParm().ID);
}

void ActionStateDie::Resurrection() {
  Character& character = m_Character();
  character.Property()->addAllToMax();
  MessageManager::Instance().SendMsg("HPChange", {character.Property()->getCurHPPercent()});
  character.ActorParm()._state = ActorState::Normal;
  character.m_CurTouchType = Character::TouchType::Walk;
  character.InitTag();
  _stateSystem.Revive();
}

void ActionStateDie::End() {
  // Holds for one death only; whoever wants the clip skipped sets it again before the change, as
  // Begin reads it.
  m_skipAni = false;
  ActionStateBase::End();
}
