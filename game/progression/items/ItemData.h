#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/actors/CharacterProperty.h"
#include "game/core/BaseData.h"

/// The items that rules know by their number.
namespace ItemID {
constexpr int Coins = 10001;
constexpr int Souls = 10002;
constexpr int Points = 10003;  // of achievements
constexpr int DualBlade = 20001;
constexpr int GreatSword = 20002;
constexpr int LongBow = 20003;
constexpr int Potion = 60001;
}

enum class EItemType { equip, crystal, potion, resource, xueYin, unknown };
ENUM_NAMES(EItemType, equip, crystal, potion, resource, xueYin, unknown)

/// How rare an item is; the tier of a rune or a crystal.
enum class EItemColor { white, green, blue, purple, razortail, Max };
ENUM_NAMES(EItemColor, white, green, blue, purple, razortail, Max)

/// A row of ItemForm. Its texts are keys of the language tables, its icons names of pictures.
struct SItemInfo {
  int id = 0;
  std::string name;
  EItemType type{};
  EItemColor color{};
  int max = 0;  // that she can carry
  std::string icon;
  std::string iconNoHave;  // of a rune that she hasn't found
  std::string iconActive;  // of one that is activated
  std::string infoStr;
  std::string effectStr;
  void Fields(auto& f) {
    f("ID", id);
    f("Name", name);
    f("Type", type);
    f("Max", max);
    f("Color", color);
    f("Icon", icon);
    f("NoIcon", iconNoHave);
    f("AttIcon", iconActive);
    f("Desc", infoStr);
    f("Desc1", effectStr);
  }
};

/// A row of PotionForm.
struct SPotionItemInfo {
  int id = 0;
  int buffID = 0;  // of a potion for Damage or CritRate
  EActorProperty property{};
  EBuffPropertyOperator operate{};
  float value = 0;
  float time = 0;
  std::string desc;
  void Fields(auto& f) {
    f("ID", id);
    f("BuffID", buffID);
    f("Property", property);
    f("Operation", operate);
    f("Num", value);
    f("Time", time);
    f("desc", desc);
  }
};

/// A row of InitPackage.
struct SPackageItemInfo {
  int id = 0;
  int num = 0;
  void Fields(auto& f) {
    f("ID", id);
    f("Num", num);
  }
};

/// A row of IntegralShop: an offer.
struct SAchieveShopItemInfo {
  int id = 0;         // of the item that it sells
  int integral = 0;   // its price in points
  int limitTime = 0;  // hours from the beginning of a game for which it stands; 0: for ever
  int maxBuyTimes = 0;
  void Fields(auto& f) {
    f("ID", id);
    f("Integral", integral);
    f("LimitTime", limitTime);
    f("Times", maxBuyTimes);
  }
};

/// The items, what potions do, what a new game begins with, and what the points buy.
class ItemData : public BaseData {
 public:
  /// A broken row of items costs only itself; one of the other three tables ends that table.
  void ReadCSV(const std::string& detial);
  void ReadPotionCSV(const std::string& detial);
  void ReadPackageCSV(const std::string& detial);
  void ReadAchieveShopItemCSV(const std::string& detial);

  /// None for an unknown id. The difficulty changes how many potions fit.
  SItemInfo* getInfo(int id);
  /// All zero for an unknown id.
  const SPotionItemInfo& getPotionInfo(int id) const;
  const std::vector<SPackageItemInfo>& GetPackage() const { return m_PackageList; }
  const OrderedMap<int, SAchieveShopItemInfo>& GetAllAchieveItem() const { return m_AchieveShopItemList; }

 private:
  std::unordered_map<int, SItemInfo> m_DataList;
  std::unordered_map<int, SPotionItemInfo> m_PotionDataList;
  std::vector<SPackageItemInfo> m_PackageList;
  OrderedMap<int, SAchieveShopItemInfo> m_AchieveShopItemList;
};
