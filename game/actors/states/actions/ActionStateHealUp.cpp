#include "game/actors/states/actions/ActionStateHealUp.h"

#include "engine/scene/Time.h"
#include "game/actors/Character.h"
#include "game/actors/CharacterProperty.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

namespace {
constexpr float LongestThirst = 1;  // a roll, a fall and getting up, or a blow that spills it
}

void ActionStateHealUp::Ask() {
  m_AskedFor = LongestThirst;
  TickAsked();
}

/// A blow that she is dealing has a place for it among those that follow.
void ActionStateHealUp::TickAsked() {
  if (m_AskedFor <= 0) return;
  m_AskedFor -= Time::Delta();
  if (m_Character().Property()->getCurHPPercent() == 1) m_AskedFor = 0;
  if (m_AskedFor > 0 && m_Character().CurActionState() != EActionState::playerAttack)
    _stateSystem.ChangeState(EActionState::healUp);
}

void ActionStateHealUp::Begin() {
  ActionStateBase::Begin();
  const BaseItem* potion = PackageMgr::Instance().GetEquipPotion();
  if (!potion || potion->Number() <= 0) {
    m_AskedFor = 0;
    return SetFinished(true);
  }
  PlaySpine("healUp", false);
  StatisticMgr::Instance().SendMsg(EStatisticsType::usePotion);
}

void ActionStateHealUp::AniEventPoint(const std::string& point) {
  ActionStateBase::AniEventPoint(point);
  if (point != "drinkMedicine") return;
  m_AskedFor = 0;
  PackageMgr::Instance().UseEquipPition();
  if (auto* page = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) page->RefreshMCData();
}

bool ActionStateHealUp::CheckCanBreak(EActionState next) {
  return next == EActionState::playerJump || next == EActionState::dead || next == EActionState::hurt ||
         next == EActionState::roll;
}
