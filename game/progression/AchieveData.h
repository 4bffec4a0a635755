#pragma once
#include <vector>

#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

struct AchievementInfo {
  int ID = 0;
};

class AchieveData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  const std::vector<AchievementInfo>& getInfo() const { return m_AchieveData; }

 private:
  std::vector<AchievementInfo> m_AchieveData;
};
