#pragma once
#include <vector>

#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// What a crystal can turn into.
class CrystalChangeData : public BaseData {
 public:
  struct CrystalVariat {
    int TargetID = 0;
    float Odds = 0;
  };

  void ReadCSV(const std::string&) { NotBuilt(); }
  /// None for an unknown id.
  const std::vector<CrystalVariat>* GetInfo(int) const { return nullptr; }
};
