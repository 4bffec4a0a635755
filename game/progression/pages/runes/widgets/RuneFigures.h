#pragma once
#include <vector>

#include "engine/ui/Text.h"
#include "game/progression/runes/XueYin.h"

/// The three figures of one weapon on a page.
struct WPInfos {
  explicit WPInfos(Object& tran);
  Ref<Text> Damege, CritRate, CritDamage;
  Ref<Object> m_Tran;
};

/// What runes change, in figures: three of her own, and three of each weapon, whichever one she holds. A figure has no
/// space in it; what follows one is a preview.
class RuneFigures {
 public:
  /// Her own are below the first; below the second are "DBInfo", "GSInfo" and "LBInfo".
  RuneFigures(const Object& proData, const Object& infos);

  void RefreshPropertyData();
  /// Adds in green and red what would change if the rune went into a slot of this weapon, in place of the one there.
  void SetXueYinAddInfo(const XueYin& rune, const XueYin* inSlot, WeaponType weapon);
  void ClearAddText();

  /// Of the weapons' figures, only these can be seen.
  void ShowOnly(WeaponType weapon);

 private:
  enum class Change { Gain, Loss };
  void Append(Change change, EXueYinType kind, WeaponType weapon, float amount);
  Text* FigureOf(EXueYinType kind, WeaponType weapon) const;

  Ref<Text> m_HPValue, m_DefenceValue, m_ToughnessValue;  // what a perfect block heals, deals and may kill
  std::vector<WPInfos> m_WPInfos;
};
