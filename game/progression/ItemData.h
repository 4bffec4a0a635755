#pragma once
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

struct SItemInfo {
  int id = 0;
  int max = 0;
};
struct SPotionItemInfo {
  int id = 0;
};
struct SPackageItemInfo {
  int id = 0;
  int num = 0;
};
struct SAchieveShopItemInfo {
  int id = 0;
};

/// The items, what potions do, what a new game begins with, and what the points buy.
class ItemData : public BaseData {
 public:
  void ReadCSV(const std::string&) { NotBuilt(); }
  void ReadPotionCSV(const std::string&) { NotBuilt(); }
  void ReadPackageCSV(const std::string&) { NotBuilt(); }
  void ReadAchieveShopItemCSV(const std::string&) { NotBuilt(); }

  /// None for an unknown id. The difficulty changes how many potions fit.
  SItemInfo* getInfo(int) { return nullptr; }
  /// All zero for an unknown id.
  const SPotionItemInfo& getPotionInfo(int) const { return m_NoPotion; }
  const std::vector<SPackageItemInfo>& GetPackage() const { return m_PackageList; }
  const OrderedMap<int, SAchieveShopItemInfo>& GetAllAchieveItem() const { return m_AchieveShopItemList; }

 private:
  SPotionItemInfo m_NoPotion;
  std::vector<SPackageItemInfo> m_PackageList;
  OrderedMap<int, SAchieveShopItemInfo> m_AchieveShopItemList;
};
