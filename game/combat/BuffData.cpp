/*
 * Reads the buff table into a map by id and hands out its rows by reference. An id that occurs
 * twice is an error, since emplace would drop the second row without a word.
 */
#include "game/combat/BuffData.h"

#include "game/core/CSVReader.h"
#include "game/tables/BaseDataMananger.h"

void BuffData::load() {
  CSVReader csv(BaseDataMananger::Instance().GetConfigByPath("Config/BuffForm").value_or(""));
  csv.SetKeyRow(1);
  csv.EachRow("This Config Is Error : BuffForm, row ", [&](int row) {
    const auto number = [&](const char* column) { return csv.GetDataInt(row, csv.GetColIndex(column)); };
    BuffInfo info;
    info.id = number("ID");
    info.className = csv.GetData(row, csv.GetColIndex("ClassName"));
    info.initTimes = number("InitTimes");
    info.maxTimes = number("MaxTimes");
    info.deadline = csv.GetDataFloat(row, csv.GetColIndex("Deadline"));
    info.refreshMode = EBuffDoWithAdd(number("RefreshMode"));
    info.effectType = EBuffEffect(number("Type"));
    // Only P1 is looked up by name. The others are read from the columns right after it, so P1 to
    // P4 must stand side by side.
    int column = csv.GetColIndex("P1");
    for (float& value : info.param) value = csv.GetDataFloat(row, column++);
    if (!m_BuffData.emplace(info.id, info).second) throw ContentError(fmt::format("there are two buffs {}", info.id));
  });
}

const BuffInfo& BuffData::getInfo(int id) const {
  // Shared by all misses, so the reference stays valid; its class name is empty.
  static const BuffInfo none;
  const auto found = m_BuffData.find(id);
  return found == m_BuffData.end() ? none : found->second;
}
