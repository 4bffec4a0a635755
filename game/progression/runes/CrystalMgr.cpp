/*
 * Gambles crystals from the package for other ones, by combining several into the next tier or by
 * transmuting them one at a time. Both ways first pass Spendable, then trade the spent crystals
 * for what a draw gives, and save at the end. Prices and chances of combining come from m_Rules by
 * colour, while the targets and the odds of transmuting come from the tables.
 */
#include "game/progression/runes/CrystalMgr.h"

#include <cmath>

#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

/// The crystal's row, if she could have so many of it.
const SItemInfo* Spendable(int id, int num) {
  // Compares with the row's maximum, not with what she holds; 0 passes.
  const SItemInfo* crystal = BaseDataMananger::Instance().GetItemInfo(id);
  if (crystal && num >= 0 && num <= crystal->max) return crystal;
  Log::Error("she can't have {} of the item {}", num, id);
  return nullptr;
}

}

CrystalMgr::CrystalMgr() {
  const auto text = BaseDataMananger::Instance().GetConfigByPath("Config/Item/CrystalUseSoul");
  if (!text) return;
  Guard("CrystalUseSoul", [&] {
    CSVReader csv(*text);
    csv.SetKeyRow(1);
    // Assigned only once the whole record is read, so a failure leaves the defaults in force.
    m_Rules = csv.GetRecord<Rules>(2);
  });
}

bool CrystalMgr::CrystalCombine(int id, int num) {
  const SItemInfo* crystal = Spendable(id, num);
  auto& package = PackageMgr::Instance();
  if (!crystal || package.Count(ItemID::Souls) < GetCrystalCost(crystal->color)) return false;
  package.ReduceAmount(ItemID::Souls, GetCrystalCost(crystal->color));
  package.ReduceAmount(id, num);
  const int target = BaseDataMananger::Instance().GetCrystalCombineFinalId(id);
  const bool gained = ToolMath::ran(0.0f, 1.0f) <= GetCrystalCoe(crystal->color, num) && target != 0;
  if (gained) package.AddItem(target, 1, true);
  GameSaveMgr::Instance().SaveAll();
  return gained;
}

std::vector<int> CrystalMgr::ChangeToOther(int id, int num) {
  if (!Spendable(id, num)) return {};
  const auto* outcomes = BaseDataMananger::Instance().GetCrystalChangeData(id);
  if (!outcomes) {
    Log::Error("the table CrystalChange has no row {}", id);
    return {};
  }
  auto& package = PackageMgr::Instance();
  std::vector<int> gained;
  for (int i = 0; package.GetItem(id) && i < num; ++i) {
    const float draw = ToolMath::ran(0.0f, 1.0f);
    package.ReduceAmount(id, 1);
    // Sums the odds so that each outcome owns a stretch between 0 and 1. With odds of 0.3 and 0.2,
    // a draw of 0.4 passes 0.3 and takes the second at 0.5, while 0.6 passes both and the crystal
    // is lost.
    float odds = 0;
    for (const auto& outcome : *outcomes) {
      odds += outcome.Odds;
      if (draw >= odds) continue;
      gained.push_back(outcome.TargetID);
      package.AddItem(outcome.TargetID, 1, true);
      break;
    }
  }
  GameSaveMgr::Instance().SaveAll();
  return gained;
}

int CrystalMgr::GetCrystalCost(EItemColor color) const {
  return color == EItemColor::white   ? m_Rules.m_PrimaryCost
         : color == EItemColor::green ? m_Rules.m_IntermiddleCost
                                      : 0;
}

float CrystalMgr::ChanceOfOne(EItemColor color) const {
  return color == EItemColor::white ? m_Rules.m_PrimaryCoe : color == EItemColor::green ? m_Rules.m_IntermiddleCoe : 0;
}

// Each crystal adds the same share: with the default 0.25, three white ones give 0.75, and five
// give 1.25, cut to 1.
float CrystalMgr::GetCrystalCoe(EItemColor color, int num) const {
  return ToolMath::clamp(float(num) * ChanceOfOne(color), 0.0f, 1.0f);
}

int CrystalMgr::GetUpMaxNumber(EItemColor color) const {
  constexpr float NoChance = 1e-9f;  // below it, no count is enough
  const float chance = ChanceOfOne(color);
  // Rounds up, as a chance of 0.3 needs 3.33 crystals and so 4.
  return chance > NoChance ? int(std::ceil(1 / chance)) : 0;
}

std::vector<BaseItem*> CrystalMgr::GetCrystalByColor(EItemColor color) const {
  auto crystals = PackageMgr::Instance().GetItemByType(EItemType::crystal);
  std::erase_if(crystals, [&](const BaseItem* crystal) { return crystal->Info().color != color; });
  return crystals;
}
