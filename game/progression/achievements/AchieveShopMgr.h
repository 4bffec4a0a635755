#pragma once
#include <vector>

#include "game/core/Manager.h"
#include "game/progression/items/ItemData.h"

/// The shop for achievement points. An offer bears the id of the item that it sells.
class AchieveShopMgr : public GameMgrBase<AchieveShopMgr> {
 public:
  struct AchieveShopSaveStr {
    struct ItemInfo {
      int id = 0;
      int buyTimes = 0;
      void Fields(auto& f) {
        f("id", id);
        f("buyTimes", buyTimes);
      }
    };
    std::vector<ItemInfo> itemList;
    int UseIntergral = -1;  // a slot that doesn't say
    void Fields(auto& f) {
      f("itemList", itemList);
      f("UseIntergral", UseIntergral);
    }
  };

  bool Init() override;

  /// As a page shows them: those that end soonest, those without an end, then what is sold out. Ended ones are gone.
  std::vector<SAchieveShopItemInfo> GetAllShopList() const;
  /// None for an unknown id.
  const SAchieveShopItemInfo* GetBuyInfo(int id) const;
  /// It is sold out; so is what was never offered.
  bool IsMaxBuyTimes(int id) const;
  /// Its hours have passed.
  bool IsOverLimitTime(int id) const;
  /// The caller has seen to it that it is on sale, and that she has the points.
  void BuyItem(int id);

  /// Nothing is bought, nothing spent.
  void Clear();
  void Save();
  void Load();

  int UseIntergral = 0;  // the points spent in this game
  bool Open = false;

 private:
  void ForgetPurchases();

  OrderedMap<int, int> m_ItemBuyTimesList;
};
