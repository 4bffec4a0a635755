#pragma once
#include <memory>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/Manager.h"
#include "game/progression/items/BaseItem.h"

class Template;
enum class GameLevel;

/// What the heroine carries. An item that she has had stays listed when none of it is left; it is the same object until
/// a new game begins.
class PackageMgr : public GameMgrBase<PackageMgr> {
 public:
  struct ItemSaveStr {
    struct ItemInfo {
      int id = 0;
      int64_t count = 0;  // wide, so that one absurd number doesn't make the whole record unreadable
      void Fields(auto& f) {
        f("id", id);
        f("count", count);
      }
    };
    struct ItemEquipInfo {
      int id = 0;
      int pos = 0;
      void Fields(auto& f) {
        f("id", id);
        f("pos", pos);
      }
    };
    std::vector<ItemInfo> itemList;
    std::vector<ItemEquipInfo> itemEquipList;  // always empty
    void Fields(auto& f) {
      f("itemList", itemList);
      f("itemEquipList", itemEquipList);
    }
  };

  bool Init() override;

  // --- what she has
  /// The item of this id, or none.
  BaseItem* GetItem(int id) const;
  /// 0 for what she has never had.
  int Count(int id) const;
  /// In the order in which they came.
  std::vector<BaseItem*> GetItemByType(EItemType type) const;
  /// Throws when one of them is of another class.
  template <class T>
  std::vector<T*> GetItemByType(EItemType type) const {
    std::vector<T*> items;
    for (BaseItem* item : GetItemByType(type)) items.push_back(&dynamic_cast<T&>(*item));
    return items;
  }

  // --- gaining and losing. An unknown id or a negative amount is logged and changes nothing.
  /// As many as fit; the notice tells how many that were, and what she gets them instead of.
  void AddItem(int id, int amount, bool UIShow, int insteadOf = 0);
  /// How many more of it she can carry.
  int RoomFor(int id) const;
  void ReduceAmount(int id, int amount);
  void DestroyById(int id);

  // --- potions
  void EquipPotion(int id);
  BaseItem* GetEquipPotion() const { return m_EquipPotion; }
  void UseEquipPition() { UsePition(m_EquipPotion); }
  void UsePition(BaseItem* pItem);
  /// The harder the game, the fewer she can carry.
  void SetPotionLimit(GameLevel level);
  /// Loaded potions wait for this, since the difficulty is loaded after them.
  void DropPotionsOverLimit();

  // --- games
  /// The package becomes that of a new game.
  void ReadConfig();
  /// She has none of anything, and no weapon but her first.
  void Clear();
  void Save();
  void Load();

 private:
  void BuildItem(int id, int amount);
  void effectPotion(const SPotionItemInfo& data, EBuffPropertyOperator oper, float num);
  void ShowNotice(int id, int amount, bool isFull, int insteadOf);
  void RefreshHud() const;

  OrderedMap<int, std::unique_ptr<BaseItem>> m_ItemList;
  BaseItem* m_EquipPotion = nullptr;
  std::shared_ptr<Template> m_Notice;  // kept, since every kill shows one
};
