#pragma once
#include <vector>

#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// Which crystal becomes which.
class CrystalCombineData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  /// 0 when it becomes none.
  int getFinalId(int) const { return 0; }
  /// Those of the first, second or third tier.
  const std::vector<int>& GetCrystalData(int) const { return m_None; }

 private:
  std::vector<int> m_None;
};
