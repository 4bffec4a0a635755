/*
 * Tracks which weapons the heroine has and turns the one in hand into modifiers on her properties.
 * AddModifiers remembers the ids of what it adds, so that the next change can take it back.
 */
#include "game/actors/WeaponMgr.h"

#include "game/actors/MyPlayer.h"
#include "game/progression/XueYinMgr.h"

namespace {
constexpr int FirstWeaponItem = 20001;  // and the two after it
}

void WeaponMgr::AcquireWeapon(int id) {
  // 20002 gives index 1; ids outside the list are ignored.
  const int weapon = id - FirstWeaponItem;
  if (weapon >= 0 && weapon < int(m_bHadWeapon.size())) m_bHadWeapon[size_t(weapon)] = true;
}

void WeaponMgr::Clear() { m_bHadWeapon = {true, false, false}; }

WeaponType WeaponMgr::GetNextWeapon(bool forward) const {
  if (m_CurWeapon == WeaponType::AW) return m_CurWeapon;
  for (const int step : {1, 2}) {
    // Both other weapons are tried, the nearest first: from 0 forward 1 then 2, backward 2 then 1.
    const auto next = WeaponType((int(m_CurWeapon) + (forward ? step : 3 - step)) % 3);
    if (IsHadWeapon(next)) return next;
  }
  return m_CurWeapon;
}

void WeaponMgr::ChangeWeapon(WeaponType wp) {
  m_CurWeapon = wp;
  ChangeWeaponPropertyBuff(wp);
}

void WeaponMgr::ChangeWeaponPropertyBuff(WeaponType wp) {
  MyPlayer* heroine = MyPlayer::Instance();
  CharacterProperty* property = heroine ? heroine->Property() : nullptr;
  if (!property) return;
  // Taken before the modifiers change the maximum, so that she keeps her share: 50 of 100 becomes
  // 60 of 120.
  const float part = property->getCurHPPercent();
  AddModifiers(wp);
  property->setCurHP(part * property->getMaxHP());
  XueYinMgr::Instance().ChangeWeapon(wp);
}

// Leaves current HP as it is, unlike a change of weapon.
void WeaponMgr::RestorePropertyBuff() { AddModifiers(m_CurWeapon); }

void WeaponMgr::AddModifiers(WeaponType wp) {
  auto& values = MyPlayer::Instance()->Property()->getProperty();
  for (const int id : m_LastBuffId) values.removeBuffValue(id);
  m_LastBuffId.clear();
  if (wp == WeaponType::AW) return;
  for (const auto& [property, type, value] : m_WeaponBaseProperty[size_t(wp)])
    m_LastBuffId.push_back(values.addBuffValue(property, type, value));
}
