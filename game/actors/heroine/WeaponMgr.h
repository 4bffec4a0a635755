#pragma once
#include <array>
#include <vector>

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/core/Manager.h"

/// The heroine's three weapons: which she has, which she holds, and what that one does for her.
class WeaponMgr : public GameMgrBase<WeaponMgr> {
 public:
  struct WeaponProperty {
    EActorProperty Pro;
    EBuffPropertyOperator Type;
    float Value;
  };

  WeaponType CurWeapon() const { return m_CurWeapon; }
  /// The empty hand is nobody's weapon.
  bool IsHadWeapon(WeaponType type) const { return type != WeaponType::AW && m_bHadWeapon[size_t(type)]; }
  const std::array<std::vector<WeaponProperty>, 3>& WeaponBaseProperty() const { return m_WeaponBaseProperty; }

  /// She found an item; some of them are weapons.
  void AcquireWeapon(int id);
  void AcquireAll() { m_bHadWeapon.fill(true); }
  /// She owns the dual blades alone.
  void Clear();
  /// As a new game begins: she holds them too.
  void Reset() override;

  /// Where a change leads; the weapon in her hand when she has no other.
  WeaponType GetNextWeapon(bool forward) const;
  void ChangeWeapon(WeaponType wp);
  /// Puts this weapon's modifiers in place of those before. Her HP stay the same part of the whole.
  void ChangeWeaponPropertyBuff(WeaponType wp);
  /// The same after all modifiers of hers were dropped, with her HP as they are. A weapon that she doesn't own in
  /// this game gives way to the dual blades.
  void RestorePropertyBuff();
  void ClearWeapon() { m_CurWeapon = WeaponType::AW; }

 private:
  void AddModifiers(WeaponType wp);

  WeaponType m_CurWeapon = WeaponType::DualBlade;
  std::vector<int> m_LastBuffId;
  std::array<bool, 3> m_bHadWeapon{};
  const std::array<std::vector<WeaponProperty>, 3> m_WeaponBaseProperty{{
      {{EActorProperty::Damage, EBuffPropertyOperator::multi, 0.1f},
       {EActorProperty::CritRate, EBuffPropertyOperator::plus, 0.1f},
       {EActorProperty::CritDamage, EBuffPropertyOperator::plus, 0}},
      {{EActorProperty::Damage, EBuffPropertyOperator::multi, 3},
       {EActorProperty::CritRate, EBuffPropertyOperator::plus, 0},
       {EActorProperty::CritDamage, EBuffPropertyOperator::plus, 0}},
      {{EActorProperty::Damage, EBuffPropertyOperator::multi, 0},
       {EActorProperty::CritRate, EBuffPropertyOperator::plus, 0.5f},
       {EActorProperty::CritDamage, EBuffPropertyOperator::plus, 0.5f}},
  }};
};
