#pragma once
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/progression/runes/XueYinData.h"

/// A rune: found, then activated for crystals and souls, then worn. XueYinMgr says where it sits and when it works.
class XueYin {
 public:
  /// CanActive and CanUpgrade are only shown, for a rune whose question of that name is answered with yes.
  enum class State { NotGet, NotActive, CanActive, Actived, Equiped, CanUpgrade };
  /// The language key of a state; empty for NotGet.
  static const char* StateKey(State state);

  // Its place, besides a weapon's slots 1 to 3.
  static constexpr int NoSlot = 0;
  static constexpr int BodySlot = -1;
  static constexpr int WeaponSlots = 3;

  XueYin(int templateId, State state, int pos, WeaponType wt);

  int ID() const { return m_Id; }
  const SXueYinInfo& Info() const { return m_Info; }
  State CurState() const { return m_State; }
  int EquipPos() const { return m_EquipPos; }
  /// AW when it is on none.
  WeaponType WT() const { return m_Weapon; }

  /// It does something in this place, on her body or in a weapon's slot.
  bool Fits(int pos) const { return (pos == BodySlot) == m_Info.IsBase(); }

  /// She has found it and has its crystals and souls.
  bool CanActive() const;
  /// What it grows into: the next rune of its chain that she has found. While she has none of them it is the very next,
  /// and none at the end of the chain.
  XueYin* Next() const;
  /// It is activated and in no slot, and the next one can be activated.
  bool CanUpGrade() const;
  /// Takes its crystals and this many souls, as far as she has them.
  void SetXueYinActive(int cost);
  /// Notes its place; its modifier stays as it is.
  void SetEquip(bool isEquip, int pos, WeaponType weapon);

  /// Puts its modifier on the heroine, once however often it is asked.
  void AddBuffValue();
  void RemoveBuff();

 private:
  State m_State;
  SXueYinInfo m_Info;
  int m_Id;
  int m_EquipPos;
  int m_BuffId = 0;  // 0: it has no modifier on her
  WeaponType m_Weapon;
};
ENUM_NAMES(XueYin::State, NotGet, NotActive, CanActive, Actived, Equiped, CanUpgrade)
