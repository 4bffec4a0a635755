#pragma once
#include <memory>
#include <variant>

#include "game/combat/BuffData.h"

class AttackData;
class Character;

/// A character has one buff of each type at most.
enum class EBuffType {
  DoubleSwordPassive_A,
  DoubleSwordPassive_B,
  DoubleSwordPassive_C,
  BigSwordPassive_A,
  BigSwordPassive_B,
  BigSwordPassive_C,
  BowPassive_A,
  BowPassive_B,
  BowPassive_C,
  AddMaxHP,
  AddATK,
  AddCRIRate,
  AddCRIDamage,
  AddDamage,
  AddDamageScale,
  AddDEF,
  AddToughness,
  AddHealingRate,
  SuckBlood,
  SlowDown,
  Bleed,
  Invincible,
  Bloodlust,
  Poisoning,
  ImmuneDeBuff,
  RemoveAllDeBuff,
  RemoveAllBuff,
  RemoveAll,
  Stun,
  ReadyDef,
  JLDef,
  BFZRage,
  Chaos,
  XueYinBleed,
  MCBleed,
  unknown,
  PotionAddCrit
};

/// The rows that the rules of the game ask for by themselves.
struct BuffID {
  static constexpr int ReadyDef = 106010, Stun = 106016, RuneBleed = 106034, MCBleed = 106035;
  static constexpr int Rebound = 106213, Rage = 106214;

  /// A counts the heroine's hits until it asks for B; C raises a property.
  struct Passive {
    int A, B, C;
  };
  static constexpr Passive DualBlade{106001, 106007, 106002}, GreatSword{106003, 106008, 106004},
      LongBow{106005, 106009, 106006};
  static constexpr Passive Passives[] = {DualBlade, GreatSword, LongBow};  // by WeaponType
};

/// How the bleeding of a rune goes.
struct BleedingTerms {
  float time, interval, damage;
};
/// What some kinds must be given: the hit that caused them, or their terms.
using BuffValue = std::variant<std::monostate, const AttackData*, BleedingTerms>;

/// Makes a kind known to the table's column "ClassName", in one line beside it: BUFF(BuffStun);
#define BUFF(Class) [[maybe_unused]] const bool buff_##Class = BaseBuff::Register<Class>(#Class)

/// Something that lasts on a character for a while. Each kind has one row of the table as its own and takes its numbers
/// from there, whichever row named it. Making one changes nothing yet; it throws when the kind can't do with its owner
/// or with what it is given.
class BaseBuff {
 public:
  BaseBuff(Character& owner, EBuffType type, int id);
  virtual ~BaseBuff();

  /// None for a name that no kind has.
  static std::shared_ptr<BaseBuff> Make(const std::string& className, Character& owner, const BuffValue& value);
  static bool IsKind(const std::string& className);

  /// Every request that isn't refused; then one of the next two.
  virtual void onRequest() {}
  /// The owner had none of this type.
  virtual void init() {}
  /// The owner has this one already.
  virtual void addTimes(int times);
  virtual void update(float) {}
  /// Once, however it ends.
  virtual void onRemove() {}

  void runUpdate(float dt);
  void removeBuff();

  EBuffType getBuffType() const { return m_type; }
  EBuffEffect getBuffEffect() const { return m_Row.effectType; }
  int BuffId() const { return m_buffId; }
  int Times() const { return m_times; }

  template <class T>
  static bool Register(const char* className) {
    return Register(className, [](Character& owner, const BuffValue& value) -> std::shared_ptr<BaseBuff> {
      if constexpr (std::is_constructible_v<T, Character&, const BuffValue&>)
        return std::make_shared<T>(owner, value);
      else
        return std::make_shared<T>(owner);
    });
  }

 protected:
  float P1() const { return m_Row.param[0]; }
  float P2() const { return m_Row.param[1]; }

  const Ref<Character> Owner;
  const BuffInfo m_Row;
  float m_deadline;
  float m_timer = 0;
  int m_times, m_maxTimes;

 private:
  using Maker = std::shared_ptr<BaseBuff> (*)(Character&, const BuffValue&);
  static std::map<std::string, Maker>& Kinds();
  static bool Register(const char* className, Maker make) { return Kinds().emplace(className, make).second; }

  const EBuffType m_type;
  const int m_buffId;
};
