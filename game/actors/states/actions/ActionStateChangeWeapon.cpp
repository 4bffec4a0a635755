/*
 * Swaps the weapon and then waits for a tenth of a second or plays a clip. ChangeWeapon has to be
 * called after Begin, which resets the flags that it sets.
 */
#include "game/actors/states/actions/ActionStateChangeWeapon.h"

#include "game/actors/heroine/Player.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/achievements/StatisticMgr.h"

namespace {
constexpr float WaitTime = 0.1f;
}

void ActionStateChangeWeapon::Begin() {
  ActionStateBase::Begin();
  m_CurTime = 0;
  m_bPlayAni = m_bIsOver = false;
}

void ActionStateChangeWeapon::Excute() {
  if (!m_bIsOver && (m_CurTime += Elapsed()) >= WaitTime) End();
}

void ActionStateChangeWeapon::End() {
  // With a clip running, the base End is passed over when the tenth of a second is up, as it would
  // drop the clip's remaining events.
  if (!m_bPlayAni) ActionStateBase::End();
  m_bIsOver = true;
}

void ActionStateChangeWeapon::ChangeWeapon(bool forward, bool hadEvent) {
  auto& weapons = WeaponMgr::Instance();
  const WeaponType next = weapons.GetNextWeapon(forward);
  if (next == weapons.CurWeapon()) return SetFinished(true);
  weapons.ChangeWeapon(next);
  if (auto* player = dynamic_cast<Player*>(&m_Character())) player->OnChangeWeapon();
  StatisticMgr::Instance().SendMsg(EStatisticsType::qie_huan_wuqi);
  if (!hadEvent) return;
  PlaySpine(ESpineAni::ChangeWeapon, false);
  m_bPlayAni = true;
  // Closed until the clip's own atkChange opens it; only then can an attack follow.
  m_bCanChangeAttack = false;
  m_Character().ChangeTouchType(Character::TouchType::ChangeWP);
}

bool ActionStateChangeWeapon::CheckCanBreak(EActionState next) {
  return next == EActionState::playerAttack && m_bCanChangeAttack;
}
