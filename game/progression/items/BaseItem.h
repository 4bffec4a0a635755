#pragma once
#include "game/progression/items/ItemData.h"

/// A kind of item in her package, and how many of it she has.
class BaseItem {
 public:
  /// One of them. Throws for an id that the table lacks.
  explicit BaseItem(int templateId);
  virtual ~BaseItem() = default;

  const SItemInfo& Info() const { return *m_Info; }
  int Number() const { return m_Num; }
  void SetNumber(int number) { m_Num = number; }
  bool IsEquip() const { return m_IsEquip; }
  void SetEquip(bool isEquip) { m_IsEquip = isEquip; }

  /// Up to its maximum. When she then has any, a rune's item gives her the rune and a weapon's the weapon.
  void AddAmount(int amount);
  /// Down to nothing.
  void ReduceAmount(int amount);
  /// For every item of this id. What she has beyond it stays until the next addition.
  void SetMaxNumber(int max) { m_Info->max = max; }

 private:
  SItemInfo* m_Info;
  int m_Num = 1;
  bool m_IsEquip = false;
};
