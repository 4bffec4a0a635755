#pragma once
#include "game/ui/bars/HPSilder.h"

/// A boss's HP in equal segments: a pip for each ("Schedule" and its copies), a marker on the one that is being worn
/// down ("prompt"), and a long bar for what is left of that one ("HP"). All of it flashes when one is lost ("Loss").
/// The template is laid out for three, with the marker and the pip's two images mirrored, so that they keep their left
/// edges when they are made narrower.
class BossHPSilder : public Component {
 public:
  /// Builds it for so many segments.
  void InitNum(int totalCount);
  void InitHP();
  /// The part of all its HP that the boss has left.
  void SetPercent(float val);
  void StopHPAni();
  void CloseHP();

  void OnWake() override;

 private:
  void Recover();
  void RecoverHP();
  void DestroyClones();
  void MoveMarker(int pips);
  /// How many segments are untouched behind the one that is being worn down, and what is left of that. One without
  /// any HP is lost, and the next is full.
  int Whole(float percent) const;
  float Rest(float percent) const { return percent * float(m_iTotalCount) - float(Whole(percent)); }

  Ref<HPSilder> m_HpSilder, m_Schedule;
  Ref<Object> m_SchedulePrompt;
  std::vector<Ref<HPSilder>> m_ScheduleArray;                // the first of them is m_Schedule
  std::vector<std::pair<Ref<Object>, RectPlace>> m_Written;  // what is as wide as a pip, as the template has it
  float m_ScheduleWidth = 0;
  float m_MarkerHome = 0;
  int m_iTotalCount = 0;
  float m_fCurPercent = 1;
};
