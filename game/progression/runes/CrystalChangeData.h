#pragma once
#include <unordered_map>
#include <vector>

#include "game/core/BaseData.h"

/// What a crystal can turn into.
class CrystalChangeData : public BaseData {
 public:
  struct CrystalVariat {
    int TargetID = 0;
    float Odds = 0;
  };

  void ReadCSV(const std::string& detial);
  /// Always eighteen, of which those without odds never come. None for an unknown id.
  const std::vector<CrystalVariat>* GetInfo(int id) const;

 private:
  std::unordered_map<int, std::vector<CrystalVariat>> m_DataList;
};
