#pragma once
#include <cstdint>

#include "game/core/data/BaseData.h"

/// What the bestiary says of a monster.
struct MonsterReadInfo {
  int id = 0;
};

class MonsterReadData : public BaseData {
 public:
  void load() {}
  /// All zero for an unknown id.
  const MonsterReadInfo& getInfo(int64_t) const { return m_None; }

 private:
  MonsterReadInfo m_None;
};
