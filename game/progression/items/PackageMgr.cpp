/*
 * Keeps the heroine's items by id, changes their amounts and applies potions. AddItem creates an
 * item or adds to it, refreshes the HUD and may put up a notice; ReduceAmount takes away.
 * m_EquipPotion points at an object that m_ItemList owns, so whatever removes that object must
 * reset the pointer. ReadConfig builds the list anew, while Load keeps the objects, sets their
 * numbers to 0 and adds the saved amounts; DropPotionsOverLimit has to follow once the difficulty
 * is set.
 */
#include "game/progression/items/PackageMgr.h"

#include "engine/scene/files/Template.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/GetThings.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

SINGLETON(PackageMgr);

namespace {

constexpr int PotionsOnEasy = 9999, PotionsOnNormal = 7, PotionsOnHard = 3;
constexpr int HoardOfPotions = 2000;  // is worth a statistic
constexpr char NoticeTemplate[] = "UI/Page/GetThings";

}

bool PackageMgr::Init() {
  ReadConfig();
  return true;
}

// --- what she has

BaseItem* PackageMgr::GetItem(int id) const {
  const auto* item = m_ItemList.Find(id);
  return item ? item->get() : nullptr;
}

int PackageMgr::Count(int id) const {
  const BaseItem* item = GetItem(id);
  return item ? item->Number() : 0;
}

std::vector<BaseItem*> PackageMgr::GetItemByType(EItemType type) const {
  std::vector<BaseItem*> items;
  for (const auto& [id, item] : m_ItemList)
    if (item->Info().type == type) items.push_back(item.get());
  return items;
}

// --- gaining and losing

void PackageMgr::AddItem(int id, int amount, bool UIShow, int insteadOf) {
  if (!BaseDataMananger::Instance().GetItemInfo(id)) return Log::Error("there is no item {}", id);
  if (amount < 0) return Log::Error("{} of the item {} can't be given to her", amount, id);
  const int before = Count(id);
  if (BaseItem* item = GetItem(id))
    item->AddAmount(amount);
  else
    BuildItem(id, amount);
  if (id == ItemID::Potion && Count(id) >= HoardOfPotions)
    StatisticMgr::Instance().SendMsg(EStatisticsType::beHit_mc_fly);
  RefreshHud();
  // The difference shows what really fitted: with 5 of at most 7, a gift of 4 adds 2, and as 2 < 4
  // the notice also says that she is full.
  const int taken = Count(id) - before;
  if (UIShow) ShowNotice(id, taken, taken < amount, insteadOf);
}

int PackageMgr::RoomFor(int id) const {
  const SItemInfo* info = BaseDataMananger::Instance().GetItemInfo(id);
  // She can hold more than the maximum after it was lowered: 12 potions at a limit of 7 give 0
  // here, not -5.
  return info ? std::max(info->max - Count(id), 0) : 0;
}

void PackageMgr::BuildItem(int id, int amount) {
  m_ItemList[id] = std::make_unique<BaseItem>(id);
  // A new BaseItem already counts as one. Going through AddAmount applies the maximum and hands
  // over a rune or weapon; an amount of 0 takes that one away again and hands over nothing.
  GetItem(id)->AddAmount(amount - 1);
}

void PackageMgr::ReduceAmount(int id, int amount) {
  if (!BaseDataMananger::Instance().GetItemInfo(id)) return Log::Error("there is no item {}", id);
  if (BaseItem* item = GetItem(id)) item->ReduceAmount(amount);
  RefreshHud();
}

void PackageMgr::DestroyById(int id) {
  // Has to come before the removal, which destroys the object that the pointer refers to.
  if (GetItem(id) == m_EquipPotion) m_EquipPotion = nullptr;
  m_ItemList.Remove(id);
}

/// She gains things in the middle of a monster's death, which must go on whatever is wrong with the notice.
void PackageMgr::ShowNotice(int id, int amount, bool isFull, int insteadOf) {
  if (!m_Notice) m_Notice = ResourceMgr::Instance().Load<Template>(NoticeTemplate);
  if (!m_Notice) return Log::Error("there is no template {}", NoticeTemplate);
  Object* canvas = UIManager::Instance().AttachPoint();
  if (!canvas) return;
  Object* notice = m_Notice->Instantiate(canvas);
  // If filling the notice throws, the half-made object is removed and the caller carries on.
  if (!Guard(NoticeTemplate, [&] { notice->Add<GetThings>()->InitDetial(id, amount, isFull, insteadOf); }))
    notice->Destroy();
}

void PackageMgr::RefreshHud() const {
  auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage);
  // Until a potion is equipped there is nothing to refresh, as while ReadConfig fills the package.
  if (hud && m_EquipPotion) hud->InitProp();
}

// --- potions

void PackageMgr::EquipPotion(int id) {
  BaseItem* potion = GetItem(id);
  if (!potion) return Log::Error("the potion {} is not in her package", id);
  if (m_EquipPotion) m_EquipPotion->SetEquip(false);
  m_EquipPotion = potion;
  potion->SetEquip(true);
  RefreshHud();
}

void PackageMgr::UsePition(BaseItem* pItem) {
  // UseEquipPition passes on whatever is equipped, which may be nothing or a potion of which none
  // is left.
  if (!pItem || pItem->Info().type != EItemType::potion || pItem->Number() < 1) return;
  if (MyPlayer::Instance()->ActionStateSystem().IsDying()) return;
  // The potion is spent before its effect, even if its property is one that effectPotion doesn't
  // handle.
  ReduceAmount(pItem->Info().id, 1);
  const SPotionItemInfo& data = BaseDataMananger::Instance().GetPotionItemInfo(pItem->Info().id);
  effectPotion(data, data.operate, data.value);
}

void PackageMgr::effectPotion(const SPotionItemInfo& data, EBuffPropertyOperator oper, float num) {
  MyPlayer& heroine = *MyPlayer::Instance();
  // With multi the number is a share of her full health: 0.3 at a maximum of 200 heals 60.
  // Otherwise it is the number of points itself.
  if (data.property == EActorProperty::HP)
    heroine.Property()->addCurHP(oper == EBuffPropertyOperator::multi ? heroine.Property()->getMaxHP() * num : num);
  else if (data.property == EActorProperty::Damage || data.property == EActorProperty::CritRate)
    heroine.Buff()->addBuff(data.buffID);
}

void PackageMgr::SetPotionLimit(GameLevel level) {
  BaseItem* potion = GetItem(ItemID::Potion);
  if (!potion || level == GameLevel::None) return;
  // Only the maximum changes here; what she holds beyond it remains until something is added.
  potion->SetMaxNumber(level == GameLevel::Easy     ? PotionsOnEasy
                       : level == GameLevel::Normal ? PotionsOnNormal
                                                    : PotionsOnHard);
}

void PackageMgr::DropPotionsOverLimit() {
  // Adding nothing still applies the maximum: 12 potions at a limit of 7 become 7.
  if (BaseItem* potion = GetItem(ItemID::Potion)) potion->AddAmount(0);
  RefreshHud();
}

// --- games

void PackageMgr::ReadConfig() {
  // Reset first, because clearing the list destroys the potion, and each AddItem below refreshes
  // the HUD through this pointer.
  m_EquipPotion = nullptr;
  m_ItemList.Clear();
  for (const auto& [id, num] : BaseDataMananger::Instance().GetPackageData()) AddItem(id, num, false);
  // Comes last, since only a potion that is already in the package can be equipped.
  EquipPotion(ItemID::Potion);
}

void PackageMgr::Clear() {
  // The objects stay, so m_EquipPotion and other pointers to them remain valid.
  for (const auto& [id, item] : m_ItemList) item->SetNumber(0);
  // When a game is loaded, the weapons come back through AddAmount, as their items are added.
  WeaponMgr::Instance().Clear();
}

void PackageMgr::Save() {
  ItemSaveStr save;
  for (const auto& [id, item] : m_ItemList) save.itemList.push_back({id, item->Number()});
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Item);
}

void PackageMgr::Load() {
  Clear();
  if (const auto save = GameSaveMgr::Instance().LoadModule<ItemSaveStr>(GameSaveMgr::EModule::Item)) {
    // The limit in force is still that of the game before.
    BaseItem* potion = GetItem(ItemID::Potion);
    const int limit = potion ? potion->Info().max : 0;
    // Without this, a game saved with 12 potions would lose 9 of them if the limit in force were
    // 3.
    SetPotionLimit(GameLevel::Easy);
    for (const auto& [id, count] : save->itemList) {
      AddItem(id, AsCount(count), false);
      // Reports a count that was cut to the maximum or couldn't be held as it was saved.
      if (GetItem(id) && Count(id) != count) Log::Error("she can't have {} of the item {}", count, id);
    }
    // Puts back the former limit without touching the number, which may now lie above it.
    if (potion) potion->SetMaxNumber(limit);
  }
  // Runs even when there is no saved package.
  AchievementMgr::Instance().LoadIntergral();
}
