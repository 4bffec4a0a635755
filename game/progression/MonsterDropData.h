#pragma once
#include "game/core/data/BaseData.h"

/// What a kind of monster leaves behind.
struct MonsterDropInfo {
  int id = 0;
};

class MonsterDropData : public BaseData {
 public:
  void load() {}
  /// All zero for an unknown id.
  const MonsterDropInfo& getInfo(int) const { return m_None; }

 private:
  MonsterDropInfo m_None;
};
