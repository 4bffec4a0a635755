#pragma once
#include <array>
#include <list>

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"

class Character;

enum class EActorProperty {
  HP,
  Damage,
  Defence,
  Manual,
  CritRate,
  CritDamage,
  MovingSpeed,
  WalkSpeed,
  RateHP,
  Toughness,
  Density,
  Real_Damage,
  Lucky,
  SockHP,
  Dot_Damage,
  Hit_Kill,
  Hit_Kill_Offset,
  end
};
ENUM_NAMES(EActorProperty, HP, Damage, Defence, Manual, CritRate, CritDamage, MovingSpeed, WalkSpeed, RateHP, Toughness,
           Density, Real_Damage, Lucky, SockHP, Dot_Damage, Hit_Kill, Hit_Kill_Offset, end)

enum class EBuffPropertyOperator { plus, multi, end };
ENUM_NAMES(EBuffPropertyOperator, plus, multi, end)

/// What weapons, buffs, runes and potions add to a property.
struct BuffProperty {
  EActorProperty propType;
  EBuffPropertyOperator operaType;
  float value;
  int id;
};

/// A fighter's properties: each a base value, and modifiers that come and go by id. A value is
/// (base + all "plus") × (1 + all "multi").
class CharacterPropertyData {
 public:
  static constexpr size_t Count = size_t(EActorProperty::end);

  float getValue(EActorProperty type) const;
  /// The base value.
  void setValue(EActorProperty type, float value);

  /// The new modifier's id.
  int addBuffValue(EActorProperty type, EBuffPropertyOperator opType, float v);
  bool removeBuffValue(int id);
  const BuffProperty* getBuffValue(int id) const;
  /// Forgets all modifiers; base values stay.
  void clear();

  /// The heroine's base values as a new game begins.
  void readInitConfig();

  const std::array<float, Count>& Props() const { return m_props; }
  const std::list<BuffProperty>& Modifiers() const { return m_buffProperty; }

 private:
  std::array<float, Count> m_props{};
  std::array<std::array<float, Count>, 2> m_propsOperate{};  // sums of the modifiers
  std::list<BuffProperty> m_buffProperty;                    // newest first
  int m_increaseId = 0;
};

/// How a fighter is doing: HP, shield, and what it can.
class CharacterProperty {
 public:
  /// The heroine's, on her own values; a monster's, on those of its table row.
  CharacterProperty(Character* owner, CharacterPropertyData data);
  CharacterProperty(Character* owner, int propertyId);

  /// A monster takes its table values again.
  void refresh();
  void onUpdate();

  CharacterPropertyData& getProperty() { return m_property; }

  float getCurHP() const { return m_curHP; }
  float getMaxHP() const { return m_property.getValue(EActorProperty::HP); }
  void setMaxHP(float v) { m_property.setValue(EActorProperty::HP, v); }
  float getCurHPPercent() const;
  void addCurHP(float v);
  void setCurHP(float v);
  void setCurHPPercent(float v);
  /// The heroine's, which lasts until she is healed or has won.
  void StopBleeding();
  /// May lie above the maximum, until runes raise that too.
  void setLoadHP(float v);
  /// False when it dies of it.
  bool reduceCurHP(float v);
  void addCurHPToMax();
  /// Its shield too.
  void addAllToMax();

  /// Full HP bars, of those who have several.
  int getCurHPNumber();
  int getMaxHPNumber() const { return m_maxHPNumber; }
  float getMaxBloodBoxHP() const { return m_maxBloodBoxHP; }
  /// Of the bar that is being emptied.
  float getCurBloodBoxHP() { return m_curHP - float(getCurHPNumber()) * m_maxBloodBoxHP; }

  /// Points to spend, which come back one by one after a pause. Nobody has room for any. Each write sends
  /// "ManualChange".
  int getCurManual() const { return m_curManual; }
  int getMaxManual() const { return 0; }
  void addCurManual(int v);
  void UseManual(int v) { addCurManual(-v); }
  void addCurManualToMax() { setCurManual(getMaxManual()); }

  bool hasShield() const { return m_curShieldValue > 0; }
  /// False when it breaks.
  bool reduceCurShieldValue(float v);
  void resetShieldValue();
  float getCurShieldValue() const { return m_curShieldValue; }
  float getMaxShieldValue() const { return m_maxShieldValue; }
  void addCurShieldValueToMax() { m_curShieldValue = m_maxShieldValue; }

  float getDamageScale() const { return m_damageScale; }
  void setDamageScale(float scale) { m_damageScale = scale; }
  /// A monster's row in the table; 0 for the heroine.
  int getTemplateId() const { return m_propertyId; }

 private:
  void setCurManual(int v);

  Ref<Character> Owner;
  CharacterPropertyData m_property;
  int m_propertyId = 0;
  float m_curHP = 0;
  int m_curHPNumber = 0, m_maxHPNumber = 0;
  float m_maxBloodBoxHP = 0;  // of one bar
  float m_timer1 = 0;
  float m_damageScale = 1;
  float m_curShieldValue = 0, m_maxShieldValue = 0;
  int m_curManual = 0;
  bool m_canRecoverManual = true;
  float m_manualBreakTimer = 0, m_manualBreakMaxTimer = 0;
  float m_timer2 = 0;
};
