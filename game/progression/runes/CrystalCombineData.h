#pragma once
#include <unordered_map>
#include <vector>

#include "game/core/BaseData.h"

/// Which crystal becomes which: chains of three tiers.
class CrystalCombineData : public BaseData {
 public:
  void ReadCSV(const std::string& detial);
  /// 0 when it becomes none.
  int getFinalId(int from) const;
  /// Those of the tier 1 or 2, or else the highest.
  const std::vector<int>& GetCrystalData(int tag) const;

 private:
  std::unordered_map<int, int> m_DataList;
  std::vector<int> m_LowIdList, m_MiddleIdList, m_HighIdList;
};
