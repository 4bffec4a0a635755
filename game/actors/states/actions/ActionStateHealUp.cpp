/*
 * Plays the drinking clip and uses up the potion at its drinkMedicine point. Without an equipped
 * potion, or with none left, the state finishes at once and plays nothing.
 */
#include "game/actors/states/actions/ActionStateHealUp.h"

#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

void ActionStateHealUp::Begin() {
  ActionStateBase::Begin();
  m_HasSwallowed = false;
  const BaseItem* potion = PackageMgr::Instance().GetEquipPotion();
  if (!potion || potion->Number() <= 0) return SetFinished(true);
  PlaySpine("healUp", false);
}

void ActionStateHealUp::AniEventPoint(const std::string& point) {
  // The base goes first, so this clip can open the common windows as well.
  ActionStateBase::AniEventPoint(point);
  if (point != "drinkMedicine") return;
  m_HasSwallowed = true;
  PackageMgr::Instance().UseEquipPition();
  StatisticMgr::Instance().SendMsg(EStatisticsType::usePotion);
  // The page may not be there; the potion is used up all the same.
  if (auto* page = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) page->RefreshMCData();
}

bool ActionStateHealUp::CheckCanBreak(EActionState next) {
  return next == EActionState::playerJump || next == EActionState::dead || next == EActionState::hurt ||
         next == EActionState::PlayerRoll;
}
