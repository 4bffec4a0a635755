/*
 * Keeps one rune's state, place and modifier. CanActive, Next and CanUpGrade only answer
 * questions, from the package and the other runes in XueYinMgr. SetXueYinActive and SetEquip
 * change the state without checking it, so their callers decide first.
 */
#include "game/progression/runes/XueYin.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/MessageManager.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

CharacterPropertyData& HerProperties() { return MyPlayer::Instance()->Property()->getProperty(); }

}

const char* XueYin::StateKey(State state) {
  // Indexed by the enum's value, so the order must match State.
  constexpr const char* keys[] = {"",           "runesInactive",  "runesCanActive", "runesActive",
                                  "runesEquip", "runesCanUpgrage"};
  return keys[size_t(state)];
}

XueYin::XueYin(int templateId, State state, int pos, WeaponType wt)
    : m_State(state),
      m_Info(BaseDataMananger::Instance().GetXueYinInfo(templateId)),
      m_Id(templateId),
      m_EquipPos(pos),
      m_Weapon(wt) {}

bool XueYin::CanActive() const {
  const auto& package = PackageMgr::Instance();
  // A missing row reads as zeros, and a price of 0 would otherwise count as affordable.
  const bool hasRow = m_Info.templateId == m_Id;
  return m_State == State::NotActive && hasRow && package.Count(m_Info.crystalID) >= m_Info.crystalNum &&
         package.Count(ItemID::Souls) >= m_Info.useSoul;
}

XueYin* XueYin::Next() const {
  const auto& runes = XueYinMgr::Instance();
  XueYin *const next = runes.GetXueYin(m_Info.upgradeID), *one = next;
  // The count ends the walk even if a chain leads back into itself. With A, B, C in a chain and
  // only C found beyond A, the walk from A skips B and returns C.
  for (size_t tiers = size_t(EItemColor::Max); one && tiers > 0; --tiers) {
    if (one->m_State != State::NotGet) return one;
    one = runes.GetXueYin(one->m_Info.upgradeID);
  }
  return next;
}

bool XueYin::CanUpGrade() const {
  const XueYin* next = m_State == State::Actived ? Next() : nullptr;
  return next && next->CanActive();
}

void XueYin::SetXueYinActive(int cost) {
  m_State = State::Actived;
  auto& package = PackageMgr::Instance();
  if (BaseItem* crystals = package.GetItem(m_Info.crystalID)) crystals->ReduceAmount(m_Info.crystalNum);
  package.ReduceAmount(ItemID::Souls, cost);
  MessageManager::Instance().SendMsg("MenuDataChange");
}

void XueYin::SetEquip(bool isEquip, int pos, WeaponType weapon) {
  m_State = isEquip ? State::Equiped : State::Actived;
  m_EquipPos = pos;
  m_Weapon = weapon;
}

void XueYin::AddBuffValue() {
  // Without this a second call would overwrite m_BuffId, and the first modifier could no longer be
  // removed.
  RemoveBuff();
  m_BuffId = HerProperties().addBuffValue(m_Info.property, m_Info.operation, m_Info.buffValue);
}

void XueYin::RemoveBuff() {
  if (m_BuffId != 0) HerProperties().removeBuffValue(std::exchange(m_BuffId, 0));
}
