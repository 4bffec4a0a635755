#pragma once
#include <array>
#include <map>

#include "game/core/BaseData.h"

enum class EBuffEffect { unknown, buff, debuff };

/// What it does to a buff when it is asked for again.
enum class EBuffDoWithAdd {
  unknown,
  refreshCDAndaddTimes,  // both of the next two
  refreshCD,             // its time begins anew
  addTimes,              // it gets one more stack
  addCD                  // it lasts a whole time longer
};

/// A row of the table "BuffForm". Its class says what P1 to P4 mean.
struct BuffInfo {
  static constexpr size_t BUFF_PARAM_MAX_AMOUNT = 4;

  int id = 0;
  std::string className;
  int initTimes = 0, maxTimes = 0;  // stacks
  float deadline = 0;               // seconds
  std::array<float, BUFF_PARAM_MAX_AMOUNT> param{};
  EBuffDoWithAdd refreshMode = EBuffDoWithAdd::unknown;
  EBuffEffect effectType = EBuffEffect::unknown;
};

class BuffData : public BaseData {
 public:
  void load();
  /// All zero for an unknown id.
  const BuffInfo& getInfo(int id) const;

 private:
  std::map<int, BuffInfo> m_BuffData;
};
