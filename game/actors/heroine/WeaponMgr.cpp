/*
 * Tracks the weapon in hand and swaps its modifiers on the heroine. AddModifiers remembers the ids
 * of what it adds, so that the next call can take exactly those away first.
 */
#include "game/actors/heroine/WeaponMgr.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/progression/runes/XueYinMgr.h"

SINGLETON(WeaponMgr);

void WeaponMgr::AcquireWeapon(int id) {
  if (id >= ItemID::DualBlade && id <= ItemID::LongBow) m_bHadWeapon[size_t(id - ItemID::DualBlade)] = true;
}

void WeaponMgr::Clear() { m_bHadWeapon = {true, false, false}; }

void WeaponMgr::Reset() {
  Clear();
  ChangeWeapon(WeaponType::DualBlade);
}

WeaponType WeaponMgr::GetNextWeapon(bool forward) const {
  if (m_CurWeapon == WeaponType::AW) return m_CurWeapon;
  for (const int step : {1, 2}) {
    // Forward from 2 it tries 0, then 1; backward from 0 it tries 2, then 1. Adding 2 instead of
    // taking 1 away keeps the remainder from going negative.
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
  if (!heroine || !heroine->HasProperty()) return;
  CharacterProperty* property = heroine->Property();
  // Taken before the modifiers change, as it is a share of the old maximum.
  const float part = property->getCurHPPercent();
  AddModifiers(wp);
  property->setCurHP(part * property->getMaxHP());
  XueYinMgr::Instance().ChangeWeapon(wp);
}

void WeaponMgr::RestorePropertyBuff() {
  if (m_CurWeapon != WeaponType::AW && !IsHadWeapon(m_CurWeapon)) m_CurWeapon = WeaponType::DualBlade;
  AddModifiers(m_CurWeapon);
}

void WeaponMgr::AddModifiers(WeaponType wp) {
  auto& values = MyPlayer::Instance()->Property()->getProperty();
  for (const int id : m_LastBuffId) values.removeBuffValue(id);
  m_LastBuffId.clear();
  // AW has no row in the property table, so the empty hand ends here with the old modifiers gone.
  if (wp == WeaponType::AW) return;
  for (const auto& [property, type, value] : m_WeaponBaseProperty[size_t(wp)])
    m_LastBuffId.push_back(values.addBuffValue(property, type, value));
}
