#pragma once
#include <vector>

#include "game/monsters/Monster.h"

/// The comrades that a monster looks at: first all the living, then narrowed down. They keep their order, and who dies
/// afterwards stays in it.
class MonsterList {
 public:
  /// Every living monster but this one.
  void init(Character& character);
  void clear() { m_monsterList.clear(); }

  void getMonsterByType(EMonsterType type) { Keep(&MonsterParam::_monsterType, type); }
  void getMonsterByWorld(EMonsterWorld world) { Keep(&MonsterParam::_world, world); }
  void getMonsterByGrade(EMonsterGrade grade) { Keep(&MonsterParam::_grade, grade); }
  void getMonsterBySuppressType(ESuppressMonsterType sType) { Keep(&MonsterParam::_suppressMonsterType, sType); }
  void getMonsterByOfficial(bool isOfficial) { Keep(&MonsterParam::isOfficial, isOfficial); }
  /// Those at about its height who look the same way, or the other.
  void getMonsterBySameFace(bool sameFaceTo);
  /// Those at about its height who stand before it, or behind.
  void getMonsterInFront(bool inFront);

  bool isMonsterAttack() const;
  int getMonsterCount() const { return int(m_monsterList.size()); }
  const std::vector<Ref<Monster>>& getMonsterList() const { return m_monsterList; }

 private:
  template <class T>
  void Keep(T MonsterParam::*field, T value) {
    std::erase_if(m_monsterList, [&](const Ref<Monster>& other) { return !other || other->Param().*field != value; });
  }
  bool IsLevel(const Ref<Monster>& other) const;

  std::vector<Ref<Monster>> m_monsterList;
  Ref<Character> _character;
};
