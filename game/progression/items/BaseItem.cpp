/*
 * Keeps the amount of one item within its limits, and hands over the rune or weapon that the item
 * stands for as soon as she has any.
 */
#include "game/progression/items/BaseItem.h"

#include "game/actors/heroine/WeaponMgr.h"
#include "game/progression/Amounts.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"

BaseItem::BaseItem(int templateId) : m_Info(BaseDataMananger::Instance().GetItemInfo(templateId)) {
  if (!m_Info) throw ContentError(fmt::format("there is no item {}", templateId));
}

void BaseItem::AddAmount(int amount) {
  // Summed in 64 bits, so that a huge amount can't overflow before it is limited.
  m_Num = AsCount(int64_t(m_Num) + amount, m_Info->max);
  if (m_Num < 1) return;
  if (m_Info->type == EItemType::xueYin) XueYinMgr::Instance().AddXueYin(m_Info->id);
  if (m_Info->type == EItemType::equip) WeaponMgr::Instance().AcquireWeapon(m_Info->id);
}

void BaseItem::ReduceAmount(int amount) {
  // Subtracting a negative amount would add to the item, and without regard to its maximum.
  if (amount < 0) return Log::Error("{} of the item {} can't be taken from her", amount, m_Info->id);
  m_Num = AsCount(int64_t(m_Num) - amount);
}
