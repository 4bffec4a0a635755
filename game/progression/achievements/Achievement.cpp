/*
 * Carries one achievement from waiting to paid. Opening it registers it with AchievementMgr, whose
 * reports then raise the count in Require; CheckFinish closes it at the target, which ends the
 * registration and pays the points. Require holds a reference to its achievement, through which it
 * registers it and sets its state.
 */
#include "game/progression/achievements/Achievement.h"

#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/PackageMgr.h"

bool Achievement::CountsAt(GameLevel level) const {
  // The comparison relies on GameLevel being declared in rising difficulty.
  return m_Info.GLevel == GameLevel::None || (level >= m_Info.GLevel && level != GameLevel::None);
}

void Achievement::OpenAchievement() {
  if (m_State == EAchievementState::original) m_State = EAchievementState::going;
  const Achievement* before = AchievementMgr::Instance().getAchievementByID(m_Info.RequireProID);
  const bool goesOn = before && before != this && before->m_Require.Type() == m_Require.Type();
  // If the one before wanted 10 and stands at 12, this starts at 12. If it was closed early at 7,
  // this starts at 10, as though the target had been reached.
  m_Require.m_count = goesOn ? std::max(before->m_Require.m_count, before->m_Require.GetMaxStatisticNum()) : 0;
  m_Require.SetActive(true);
}

void Achievement::CloseAchievement() {
  m_Require.SetActive(false);
  // One that isn't open pays nothing, so closing it twice can't pay twice.
  if (!IsOpen()) return;
  m_State = EAchievementState::done;
  PackageMgr::Instance().AddItem(ItemID::Points, m_Info.Integral, true);
}

bool Achievement::CheckFinish() {
  if (!m_Require.IsFinished()) return false;
  CloseAchievement();
  return true;
}

// --- how far it has come

Achievement::Require::Require(const SStatisticInfo& info, Achievement& parent) : m_Info(info), m_Parent(parent) {
  if (info.Type != EStatisticsType::killMonsterType) return;
  for (const auto name : Split(info.Value, ';')) m_NeedCountType.push_back(ToolBox::GetEnumByValue<EMonsterType>(name));
  // The target is the number of kinds named, whatever Number the table gives: "A;B;C" makes 3.
  m_Info.Number = int(m_NeedCountType.size());
}

int Achievement::Require::GetCurStatisticNum() const { return std::min(m_count, m_Info.Number); }

void Achievement::Require::SetActive(bool isActive) {
  if (isActive)
    AchievementMgr::Instance().addNotify(m_Info.Type, &m_Parent);
  else
    AchievementMgr::Instance().removeNotify(m_Info.Type, &m_Parent);
}

bool Achievement::Require::Counts(int n) const {
  if (m_Info.Type != EStatisticsType::killMonsterType) return true;
  const auto kind = EMonsterType(n);
  // The kind must be asked for and not yet be counted, so a second kill of the same kind adds
  // nothing.
  return std::ranges::count(m_NeedCountType, kind) > 0 && std::ranges::count(m_CountType, kind) == 0;
}

void Achievement::Require::AddStatisticNum(int n) {
  if (m_Info.Type != EStatisticsType::killMonsterType) {
    m_count = AsCount(int64_t(m_count) + n);
  } else if (Counts(n)) {
    m_CountType.push_back(EMonsterType(n));
    m_count = int(m_CountType.size());
  }
}

bool Achievement::Require::IsFinished() {
  // This happens even when the target isn't reached, so asking CheckFinish also moves the state
  // on.
  if (m_count > 0) m_Parent.SetState(EAchievementState::onWay);
  return m_count >= m_Info.Number;
}
