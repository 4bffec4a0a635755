/*
 * Sells items for achievement points and keeps, for the running game, how often each offer was
 * bought and how many points were spent. The offers come from the tables, and an offer's id is
 * also the key of its purchase count. BuyItem changes the package, the count and UseIntergral
 * together. Save hands the spent sum both to AchievementMgr and to the slot. Load goes the other
 * way and ends in AchievementMgr::LoadIntergral, which sets UseIntergral here and works out the
 * points in the package.
 */
#include "game/progression/achievements/AchieveShopMgr.h"

#include <ctime>

#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/tables/BaseDataMananger.h"

SINGLETON(AchieveShopMgr);

namespace {

const auto& Offers() { return BaseDataMananger::Instance().GetAllAchieveShopItem(); }

/// By the real clock.
double HoursSinceTheGameBegan() {
  const TrueTimeData& began = GameSaveMgr::Instance().CreateTime;
  std::tm local{};
  // std::tm counts years from 1900 and months from 0, so March 2024 becomes 124 and 2.
  local.tm_year = AsCount(began.Year) - 1900;
  local.tm_mon = AsCount(began.Month) - 1;
  local.tm_mday = began.Day;
  local.tm_hour = began.Hour;
  local.tm_min = began.Minute;
  // A negative value lets mktime find out whether summer time held on that date.
  local.tm_isdst = -1;
  return std::difftime(std::time(nullptr), std::mktime(&local)) / 3600;
}

}

bool AchieveShopMgr::Init() {
  ForgetPurchases();
  return true;
}

std::vector<SAchieveShopItemInfo> AchieveShopMgr::GetAllShopList() const {
  const double hours = HoursSinceTheGameBegan();
  std::vector<SAchieveShopItemInfo> list, lasting, soldOut;
  for (const auto& [id, offer] : Offers()) {
    if (IsMaxBuyTimes(id))
      soldOut.push_back(offer);
    else if (offer.limitTime < 1)
      lasting.push_back(offer);
    else if (hours < offer.limitTime)
      list.push_back(offer);
  }
  std::ranges::stable_sort(list, {}, &SAchieveShopItemInfo::limitTime);
  list.insert(list.end(), lasting.begin(), lasting.end());
  list.insert(list.end(), soldOut.begin(), soldOut.end());
  return list;
}

const SAchieveShopItemInfo* AchieveShopMgr::GetBuyInfo(int id) const { return Offers().Find(id); }

bool AchieveShopMgr::IsMaxBuyTimes(int id) const {
  const auto* offer = GetBuyInfo(id);
  const int* bought = m_ItemBuyTimesList.Find(id);
  // With maxBuyTimes 2, the second purchase makes this true. An id without a count has been bought
  // 0 times.
  return !offer || (bought ? *bought : 0) >= offer->maxBuyTimes;
}

bool AchieveShopMgr::IsOverLimitTime(int id) const {
  const auto* offer = GetBuyInfo(id);
  // A limitTime below 1 means no end. At exactly 24 hours an offer of 24 is over, which matches
  // the strict comparison in GetAllShopList.
  return offer && offer->limitTime >= 1 && HoursSinceTheGameBegan() >= offer->limitTime;
}

void AchieveShopMgr::BuyItem(int id) {
  const auto* offer = GetBuyInfo(id);
  if (!offer || !BaseDataMananger::Instance().GetItemInfo(id)) return Log::Error("the shop has no item {}", id);
  const int price = AsCount(offer->integral);
  auto& package = PackageMgr::Instance();
  package.ReduceAmount(ItemID::Points, price);
  package.AddItem(id, 1, false);
  int& bought = m_ItemBuyTimesList[id];
  // The sum is made in 64 bits, so it can't overflow before AsCount brings it back to an int.
  bought = AsCount(int64_t(bought) + 1);
  UseIntergral = AsCount(int64_t(UseIntergral) + price);
}

// --- games

void AchieveShopMgr::ForgetPurchases() {
  m_ItemBuyTimesList.Clear();
  // Each offer gets a count of 0, so that Save writes a row even for what was never bought.
  for (const auto& [id, offer] : Offers()) m_ItemBuyTimesList[id] = 0;
}

void AchieveShopMgr::Clear() {
  ForgetPurchases();
  UseIntergral = 0;
}

void AchieveShopMgr::Save() {
  AchievementMgr::Instance().SaveIntergral(UseIntergral);
  AchieveShopSaveStr save;
  save.UseIntergral = UseIntergral;
  for (const auto& [id, bought] : m_ItemBuyTimesList) save.itemList.push_back({id, bought});
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::AchieveShop);
}

/// The slot itself says what was spent, so that the points and what they bought are there together or not at all. For
/// one that doesn't, the achievements' file knows it.
void AchieveShopMgr::Load() {
  ForgetPurchases();
  const auto save = GameSaveMgr::Instance().LoadModule<AchieveShopSaveStr>(GameSaveMgr::EModule::AchieveShop);
  if (save)
    for (const auto& [id, bought] : save->itemList) {
      if (!GetBuyInfo(id)) Log::Error("the shop has no item {}", id);
      // A row whose id the table lacks is reported but kept, and the next Save writes it again.
      m_ItemBuyTimesList[id] = AsCount(bought);
    }
  if (save && save->UseIntergral >= 0) AchievementMgr::Instance().SaveIntergral(AsCount(save->UseIntergral));
  // This must come after the slot's sum is handed over, because it reads that sum back into
  // UseIntergral.
  AchievementMgr::Instance().LoadIntergral();
}
