/*
 * Keeps one modifier on a property of the owner in step with a buff's life. buffEffect swaps the
 * modifier for one of the present Value, onRemove takes it away, and the kinds below differ in
 * property, operation and whether stacks count.
 */
#include "game/combat/buffs/ModifierBuff.h"

#include "game/actors/Character.h"

void ModifierBuff::buffEffect() {
  CharacterPropertyData& properties = Owner->Property()->getProperty();
  properties.removeBuffValue(propertyId);
  // The id is the only handle on the modifier: lose it, and neither the next swap nor onRemove
  // could take this one away.
  propertyId = properties.addBuffValue(m_Property, m_Operation, Value());
}

void ModifierBuff::onRemove() { Owner->Property()->getProperty().removeBuffValue(propertyId); }

namespace {

using enum EBuffType;
using enum EBuffPropertyOperator;
using Property = EActorProperty;

/// Each stack is worth the share P1 of the property.
struct StackingBuff : ModifierBuff {
  StackingBuff(Character& owner, EBuffType type, int id, Property property)
      : ModifierBuff(owner, type, id, property, multi) {}

  // With a P1 of 0.1, three stacks give 0.3.
  float Value() const override { return float(m_times) * P1(); }
  void addTimes(int times) override {
    // The count has to change first, because buffEffect reads it through Value.
    BaseBuff::addTimes(times);
    buffEffect();
  }
};

/// The HP that it has stay as they are.
struct BuffAddMaxHP : StackingBuff {
  explicit BuffAddMaxHP(Character& owner) : StackingBuff(owner, AddMaxHP, 106007, Property::HP) {}
};
BUFF(BuffAddMaxHP);

struct BuffAddATK : StackingBuff {
  explicit BuffAddATK(Character& owner) : StackingBuff(owner, AddATK, 106008, Property::Damage) {}
};
BUFF(BuffAddATK);

struct BuffAddDEF : StackingBuff {
  explicit BuffAddDEF(Character& owner) : StackingBuff(owner, AddDEF, 106009, Property::Defence) {}
};
BUFF(BuffAddDEF);

struct BuffAddCRIRate : StackingBuff {
  explicit BuffAddCRIRate(Character& owner) : StackingBuff(owner, AddCRIRate, 106010, Property::CritRate) {}
};
BUFF(BuffAddCRIRate);

struct BuffAddCRIDamage : StackingBuff {
  explicit BuffAddCRIDamage(Character& owner) : StackingBuff(owner, AddCRIDamage, 106011, Property::CritDamage) {}
};
BUFF(BuffAddCRIDamage);

struct BuffAddToughness : StackingBuff {
  explicit BuffAddToughness(Character& owner) : StackingBuff(owner, AddToughness, 106012, Property::Toughness) {}
};
BUFF(BuffAddToughness);

/// Its P1 is below 0.
struct BuffSlowDown : StackingBuff {
  // With a P1 of -0.2, two stacks give -0.4.
  explicit BuffSlowDown(Character& owner) : StackingBuff(owner, SlowDown, 106018, Property::MovingSpeed) {}
};
BUFF(BuffSlowDown);

// --- those that don't grow with their stacks

struct BuffAddDamage : ModifierBuff {
  // addTimes isn't overridden, so a further request may renew the time or the count, but the
  // modifier stays at P1.
  explicit BuffAddDamage(Character& owner) : ModifierBuff(owner, AddDamage, 106032, Property::Damage, plus) {}
};
BUFF(BuffAddDamage);

struct BuffAddDamageScale : ModifierBuff {
  explicit BuffAddDamageScale(Character& owner)
      : ModifierBuff(owner, AddDamageScale, 106033, Property::Damage, multi) {}
};
BUFF(BuffAddDamageScale);

using BuffAddDamageScaleH = BuffAddDamageScale;
// A second table name for the same class: both have one type and one row, so they share a single
// place on a character.
BUFF(BuffAddDamageScaleH);

}
