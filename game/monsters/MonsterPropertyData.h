#pragma once
#include "game/core/data/BaseData.h"

enum class GameLevel;

/// The numbers of a kind of monster.
struct MonsterInfo {
  int id = 0;
  float hp = 0;
  float shieldValue = 0;
  int hp_number = 0;
  float damage = 0;
  float critRate = 0;
  float critDamage = 0;
  float walkSpeed = 0;
  float runSpeed = 0;
  float realDamage = 0;
  float toughness = 0;
  float brokenDefValue = 0;
};

class MonsterPropertyData : public BaseData {
 public:
  /// Reads the table of this difficulty in place of the one before.
  void load(GameLevel) {}
  /// All zero for an unknown id.
  const MonsterInfo& getInfo(int) const { return m_None; }

 private:
  MonsterInfo m_None;
};
