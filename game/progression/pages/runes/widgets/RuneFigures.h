#pragma once
#include <vector>

#include "engine/ui/Text.h"
#include "game/progression/runes/XueYin.h"

/// The three figures of one weapon on a page.
struct WPInfos {
  explicit WPInfos(Object& tran);
  Ref<Text> Damege, CritRate, CritDamage;
  Ref<Object> m_Tran;
  RectPlace m_Place;
};

/// What runes change, in figures: three of her own, and three of each weapon, whichever one she holds. A figure has no
/// space in it; what follows one is a preview.
class RuneFigures {
 public:
  /// Her own are below the first; below the second are "DBInfo", "GSInfo" and "LBInfo".
  RuneFigures(const Object& proData, const Object& infos);

  void RefreshPropertyData();
  /// Adds, in green and red, what the figures would be if the rune went into a slot of this weapon, or of her body, in
  /// place of the one there. Those of a weapon that it would leave show instead of her own.
  void SetXueYinAddInfo(const XueYin& rune, const XueYin* inSlot, WeaponType weapon);
  void ClearAddText();

  /// Of the weapons' figures, only these can be seen.
  void ShowOnly(WeaponType weapon);

 private:
  void ShowInsteadOfHers(WeaponType weapon);

  /// Calls back with the text, the kind of rune that changes it, and whose it is: a weapon's, or AW for her own.
  template <class F>
  void ForEach(F call) const;

  Ref<Text> m_HPValue, m_DefenceValue, m_ToughnessValue;  // what a perfect block heals, deals and may kill
  std::vector<WPInfos> m_WPInfos;
  WeaponType m_Weapon = WeaponType::DualBlade;  // whose figures can be seen
};
