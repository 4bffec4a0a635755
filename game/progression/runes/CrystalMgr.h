#pragma once
#include <vector>

#include "game/progression/items/BaseItem.h"

/// A crystal as an item of its own class. The package keeps crystals as plain items, and CrystalMgr changes them.
class Crystal : public BaseItem {
 public:
  using BaseItem::BaseItem;
  /// How many a page offers to transmute at once.
  static int GetMaxChangeNum() { return 10; }
};

/// Turns crystals into others. Both ways are a gamble, so both save the slot. The caller keeps the number within what
/// she has; one that she could never have is logged and refused.
class CrystalMgr {
 public:
  /// Takes its prices from "Config/Item/CrystalUseSoul", where there is such a table.
  CrystalMgr();

  /// Spends these crystals and some souls on the chance of one of the next tier. True when she gains it.
  bool CrystalCombine(int id, int num);
  /// Turns each of these crystals into something else, or into nothing. The ids of what she gains.
  std::vector<int> ChangeToOther(int id, int num);

  // --- about combining, which only white and green ones can do; 0 for the others
  int GetCrystalCost(EItemColor color) const;
  /// The chance with so many, 0 to 1.
  float GetCrystalCoe(EItemColor color, int num) const;
  /// How many make it certain.
  int GetUpMaxNumber(EItemColor color) const;

  /// Those in her package.
  std::vector<BaseItem*> GetCrystalByColor(EItemColor color) const;

 private:
  struct Rules {
    float m_PrimaryCoe = 0.25f;  // the chance that each white one adds
    int m_PrimaryCost = 180;     // souls
    float m_IntermiddleCoe = 0.125f;
    int m_IntermiddleCost = 1224;
    void Fields(auto& f) {
      f("ODDS1", m_PrimaryCoe);
      f("UseSoul1", m_PrimaryCost);
      f("ODDS3", m_IntermiddleCoe);
      f("UseSoul2", m_IntermiddleCost);
    }
  };

  float ChanceOfOne(EItemColor color) const;

  Rules m_Rules;
};
