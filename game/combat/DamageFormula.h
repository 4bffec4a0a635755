#pragma once
#include <algorithm>

#include "game/actors/CharacterProperty.h"

/// How much one fighter hurts another. Nothing is rounded, and a defence above the attack heals.
struct DamageFormula {
  using Properties = CharacterPropertyData;

  static float defenceRate(const Properties& defencer) { return defencer.getValue(EActorProperty::Defence); }

  static float damage(const Properties& attacker, const Properties& defencer, bool isCrit) {
    return Finish(attacker.getValue(EActorProperty::Damage) - defenceRate(defencer), attacker, isCrit);
  }
  /// No defence helps against this.
  static float realDamage(const Properties& attacker, bool isCrit) {
    return Finish(attacker.getValue(EActorProperty::Damage), attacker, isCrit);
  }
  /// The chance of a critical hit, 0 to 1 and more.
  static float caculateCrit(const Properties& attacker, const Properties& defencer) {
    return std::max(attacker.getValue(EActorProperty::CritRate) - defencer.getValue(EActorProperty::Toughness), 0.0f);
  }

 private:
  static float Finish(float blow, const Properties& attacker, bool isCrit) {
    return attacker.getValue(EActorProperty::Real_Damage) +
           blow * (isCrit ? attacker.getValue(EActorProperty::CritDamage) : 1);
  }
};
