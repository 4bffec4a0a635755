/*
 * Turns the texts of four tables into records and looks items and potions up by id. The maps keep
 * the last row of an id, whereas the package list keeps each row in the order of the table.
 */
#include "game/progression/items/ItemData.h"

#include "game/core/CSVReader.h"

void ItemData::ReadCSV(const std::string& detial) {
  CSVReader csv(detial);
  csv.SetKeyRow(1);
  csv.EachRow("Item Data    Row  : ", [&](int row) {
    const auto info = csv.GetRecord<SItemInfo>(row);
    m_DataList[info.id] = info;
  });
}

void ItemData::ReadPotionCSV(const std::string& detial) {
  CSVReader::EachRecord<SPotionItemInfo>(detial, [&](const auto& info) { m_PotionDataList[info.id] = info; });
}

void ItemData::ReadPackageCSV(const std::string& detial) {
  CSVReader::EachRecord<SPackageItemInfo>(detial, [&](const auto& info) { m_PackageList.push_back(info); });
}

void ItemData::ReadAchieveShopItemCSV(const std::string& detial) {
  CSVReader::EachRecord<SAchieveShopItemInfo>(detial, [&](const auto& info) { m_AchieveShopItemList[info.id] = info; });
}

SItemInfo* ItemData::getInfo(int id) {
  const auto found = m_DataList.find(id);
  // Points into the map itself, so a change made through it, such as a new maximum, holds for
  // everyone who uses the row. Adding other rows leaves the pointer valid.
  return found == m_DataList.end() ? nullptr : &found->second;
}

const SPotionItemInfo& ItemData::getPotionInfo(int id) const {
  static const SPotionItemInfo none;
  const auto found = m_PotionDataList.find(id);
  return found == m_PotionDataList.end() ? none : found->second;
}
