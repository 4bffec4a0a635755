#pragma once
#include "game/actors/CharacterProperty.h"
#include "game/combat/buffs/BaseBuff.h"

/// A buff that changes one property of its owner for as long as it lasts: by P1, unless its kind says otherwise.
class ModifierBuff : public BaseBuff {
 public:
  ModifierBuff(Character& owner, EBuffType type, int id, EActorProperty property, EBuffPropertyOperator operation)
      : BaseBuff(owner, type, id), m_Property(property), m_Operation(operation) {}

  void init() override { buffEffect(); }
  void onRemove() override;

 protected:
  virtual float Value() const { return P1(); }
  /// Puts a modifier of the present value in place of the one before.
  void buffEffect();

 private:
  const EActorProperty m_Property;
  const EBuffPropertyOperator m_Operation;
  int propertyId = 0;
};
