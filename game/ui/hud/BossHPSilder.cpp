/*
 * Shows a boss's health as equal segments: one bar for the current segment, a row of pips, and a
 * marker that steps along the row. InitNum builds the row and must come before SetPercent, which
 * does nothing while the row is empty. SetPercent compares the segment of the last value with that
 * of the new one to decide which pips change and how the bar moves.
 */
#include "game/ui/hud/BossHPSilder.h"

#include "engine/scene/Classes.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(BossHPSilder);

namespace {

constexpr int WrittenSegments = 3;
constexpr int MostSegments = 100;  // nobody could tell narrower ones apart
constexpr int TrailFrames = 10, PipFrames = 20;

}

void BossHPSilder::OnWake() {
  m_HpSilder = &Self().Child("HP").Get<HPSilder>();
  m_Schedule = &Self().Child("Schedule").Get<HPSilder>();
  m_SchedulePrompt = &Self().Child("prompt");
  m_HpSilder->BackTimes = TrailFrames;
  m_Schedule->FrontTimes = PipFrames;
  m_ScheduleWidth = m_SchedulePrompt->Size().x;
  for (Object* part : {m_SchedulePrompt.Get(), &m_Schedule->Front->Self(), &m_Schedule->Back->Self()})
    m_Written.emplace_back(part, *part->Rect());
}

// --- building

void BossHPSilder::Recover() {
  for (const auto& [part, rect] : m_Written) part->SetRect(rect);
  DestroyClones();
}

void BossHPSilder::DestroyClones() {
  // m_Schedule stays, as the next InitNum clones its pips from it.
  for (const auto& pip : std::exchange(m_ScheduleArray, {}))
    if (pip != m_Schedule) pip->Self().Destroy();
}

void BossHPSilder::InitNum(int totalCount) {
  m_iTotalCount = std::clamp(totalCount, 1, MostSegments);
  m_HpSilder->Self().SetActive(true);
  m_Schedule->Self().SetActive(true);
  // Back to the written rects first, or each call would shift the parts further from where the
  // last one left them.
  Recover();
  // For 6 segments the share is 0.5: with a marker 90 wide and a scale of 1, a part 90 wide
  // becomes 45 and moves by 22.5.
  const float share = float(WrittenSegments) / float(m_iTotalCount);
  for (const auto& [part, rect] : m_Written) {
    part->SetSize({rect.size.x * share, rect.size.y});
    part->SetLocalPosition(part->LocalPosition() + Vector3((1 - share) / 2 * m_ScheduleWidth * part->Scale().x, 0, 0));
  }
  m_Schedule->Init();  // full, at its new width

  m_ScheduleArray = {m_Schedule};
  for (int i = 1; i < m_iTotalCount; ++i) {
    Object& pip = *m_Schedule->Self().Clone(&Self());
    pip.SetLocalPosition(m_Schedule->Self().LocalPosition() + Vector3(float(i) * m_SchedulePrompt->Size().x, 0, 0));
    m_ScheduleArray.push_back(&pip.Get<HPSilder>());
  }
  m_SchedulePrompt->SetIndex(int(Self().Children().size()));
  m_MarkerHome = m_SchedulePrompt->LocalPosition().x;
}

void BossHPSilder::InitHP() {
  m_HpSilder->SetPercent(1);
  for (const auto& pip : m_ScheduleArray) pip->SetPercent(1);
  m_SchedulePrompt->SetLocalPosition({m_MarkerHome, m_SchedulePrompt->LocalPosition().y, 0});
  m_fCurPercent = 1;
}

void BossHPSilder::StopHPAni() {
  m_HpSilder->StopAni();
  m_Schedule->StopAni();
}

void BossHPSilder::CloseHP() {
  m_HpSilder->Self().SetActive(false);
  m_Schedule->Self().SetActive(false);
  DestroyClones();
}

// --- following the boss

int BossHPSilder::Whole(float percent) const {
  // Counts the whole segments below the current one, and a border belongs to the lower: of 3
  // segments, 0.7 gives 2, 0.5 gives 1 and 0 gives 0. Without the tolerance, 2/3 could come out a
  // hair over 2 and give 2 instead of 1.
  constexpr float Inexact = 1e-4f;
  return std::max(int(std::ceil(percent * float(m_iTotalCount) - Inexact)) - 1, 0);
}

void BossHPSilder::SetPercent(float val) {
  if (m_ScheduleArray.empty()) return;
  if (val >= 1) return InitHP();
  val = std::max(val, 0.0f);
  const int crossed = Whole(m_fCurPercent) - Whole(val);
  // The first pip stands for the topmost segment: of 3, a percent of 1 maps to pip 0, 0.5 to pip 1
  // and 0 to pip 2.
  const auto pipAt = [this](float percent) { return size_t(m_iTotalCount - Whole(percent) - 1); };
  if (crossed > 0) {
    // From 0.7 to 0.5 of 3 segments the marker takes one step, pip 0 empties, and the bar runs to
    // 0 before RecoverHP sets it for the new segment.
    MoveMarker(crossed);
    if (ImageEffectMgr::Instance().MayFlash()) Self().Child("Loss").Get<TweenAnimation>().Play(true);
    m_ScheduleArray.at(pipAt(m_fCurPercent))->SetPercent(0);
    // A bar that is empty already would never say that it has arrived.
    if (m_HpSilder->m_CurPercent > 0)
      m_HpSilder->SetPercent(0, {this, &BossHPSilder::RecoverHP});
    else
      m_HpSilder->SetPercent(Rest(val));
  } else if (crossed < 0) {
    for (size_t i = pipAt(val); i < m_ScheduleArray.size(); ++i) m_ScheduleArray[i]->SetPercent(1);
    MoveMarker(crossed);
    m_HpSilder->SetPercent(Rest(val));
  } else {
    m_HpSilder->SetPercent(Rest(val));
  }
  m_fCurPercent = val;
}

// Comes frames after SetPercent, when m_fCurPercent already holds the new value.
void BossHPSilder::RecoverHP() { m_HpSilder->SetPercent(Rest(m_fCurPercent)); }

void BossHPSilder::MoveMarker(int pips) {
  m_SchedulePrompt->SetLocalPosition(m_SchedulePrompt->LocalPosition() +
                                     Vector3(float(pips) * m_SchedulePrompt->Size().x, 0, 0));
}
