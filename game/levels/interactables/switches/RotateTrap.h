#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A piece of a puzzle. Each blow turns it to the next of four positions, and while it turns it takes no other. While
/// it and all of its group are in the right ones, what it controls is on. The others, and what is controlled, may be in
/// other places: they know of each other by their records.
///
/// Orignal: in a wrong position. WaitForActive: in the right one. Active: it has opened the group. BeHurt: it turns.
class RotateTrap : public InteractiveItem {
 public:
  static RotateTrap* CreateRotateTrapTemp(const InteractCreateData& data) { return CreateWithBox<RotateTrap>(data); }

  void Init() override;
  void OnAnimationEnd() override;
  void BeHit(float damage) override;
  void ChangeState(EState state) override;
  void SetState(EState state) override;

  /// 1 to 4.
  int Position() const { return m_CurRtationTag; }

 private:
  void Rest() const;
  void RecordPosition(EState state) const;
  void CheckOpen();
  void OpenControlItem();
  void CloseControlItem() const;
  void Control(EState state) const;
  static EState StateOf(const SRelateItemData& thing);

  int m_CurRtationTag = 1;
  int m_LastBlow = 0;  // by her clips
  double m_LastHit = -1;
};
