#pragma once
#include "game/core/data/BaseData.h"

/// A buff as the table has it.
struct BuffInfo {
  int id = 0;
  std::string className;
};

class BuffData : public BaseData {
 public:
  void load() {}
  /// All zero for an unknown id.
  const BuffInfo& getInfo(int) const { return m_None; }

 private:
  BuffInfo m_None;
};
