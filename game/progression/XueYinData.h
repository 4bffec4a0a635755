/*
 * Declares a rune's record and the table of them. Single records come back by const reference,
 * lists by value, so changing a returned list leaves the table as it was.
 */
#pragma once
#include <vector>

#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// A rune.
struct SXueYinInfo {
  int templateId = 0;
};

class XueYinData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  /// All zero for an unknown id.
  const SXueYinInfo& getInfo(int) const { return m_None; }
  std::vector<int> GetAllID() const { return {}; }
  std::vector<SXueYinInfo> GetAllData() const { return {}; }
  std::vector<SXueYinInfo> GetNormalData() const { return {}; }

 private:
  SXueYinInfo m_None;
};
