#pragma once
#include <unordered_map>

#include "game/core/BaseData.h"

/// What a kind of monster leaves behind, and how likely that is.
struct MonsterDropInfo {
  int id = 0;
  int coinNum = 0;
  float coinDropOdds = 0;
  int soulNum = 0;
  float soulDropOdds = 0;
  int itemId = 0;
  int itemNum = 0;
  float itemDropOdds = 0;
  void Fields(auto& f) {
    f("ID", id);
    f("DropCoin", coinNum);
    f("CoinOdds", coinDropOdds);
    f("DropSoul", soulNum);
    f("SoulOdds", soulDropOdds);
    f("DropGoods", itemId);
    f("GoodsNum", itemNum);
    f("GoodsOdds", itemDropOdds);
  }
};

/// The table MonsterDropForm, which a game need not have.
class MonsterDropData : public BaseData {
 public:
  void load();
  /// All zero for an unknown id.
  const MonsterDropInfo& getInfo(int id) const;

 private:
  std::unordered_map<int, MonsterDropInfo> m_MonsterDropData;
};
