#pragma once
#include <unordered_map>

#include "game/core/CSVReader.h"

/// The countdowns that scripts can start.
class TimeCountData {
 public:
  struct STimeCountInfo {
    int id = 0;
    std::string type;        // the key of its label
    float time = 0;          // seconds
    bool countType = false;  // shows the time that has passed, not what is left
    std::string script;      // runs when it is ended before its time
    std::string endScript;   // runs when the time is over
    bool showUI = false;
    void Fields(auto& f) {
      f("ID", id);
      f("TimeType", type);
      f("Time", time);
      f("TimeOperate", countType);
      f("Script", script);
      f("Script2", endScript);
      f("UI", showUI);
    }
  };

  void ReadCSV(const std::string& text) {
    CSVReader csv(text);
    csv.SetKeyRow(1);
    csv.EachRow("STimeCountInfo    Row  : ", [&](int row) {
      const auto info = csv.GetRecord<STimeCountInfo>(row);
      m_DataList[info.id] = info;
    });
  }
  /// None for an unknown id.
  const STimeCountInfo* getInfo(int id) const {
    const auto found = m_DataList.find(id);
    return found == m_DataList.end() ? nullptr : &found->second;
  }

 private:
  std::unordered_map<int, STimeCountInfo> m_DataList;
};
