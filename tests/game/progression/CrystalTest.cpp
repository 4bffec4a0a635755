/*
 * Tests combining crystals into a better colour and transmuting them into others. The fixture
 * writes one row for each of the two tables and restarts so that they are read. Chances are
 * checked by many attempts with a wide tolerance, costs by exact counts.
 */
#include <climits>

#include "tests/support/Ledger.h"

using ItemID::Souls;

namespace {

constexpr int White = 41001, Green = 41002, Blue = 41003, Purple = 41004;

class Crystals : public LedgerTest {
 protected:
  Crystals() {
    Table("CrystalCombine", "ID1,ID2,ID3\n41001,41002,41003\n");
    Table("CrystalChange", "ID,next1,rand1,next2,rand2\n41001,41003,0.2,41004,0.4\n");
    Restart();
  }
  static CrystalMgr& Mgr() { return *Runes().mCrystalMgr; }
};

}

TEST_F(Crystals, CombiningIsPaidWhetherItSucceedsOrNot) {
  Give(White, 999);
  // One soul short of the price of 180: nothing is taken and no save is written.
  Give(Souls, 179);
  EXPECT_FALSE(Mgr().CrystalCombine(White, 4));
  EXPECT_EQ(Has(White), 999);
  EXPECT_FALSE(Saves().isHaveSaveFile());

  Give(Souls, 1);
  // Four crystals make success certain, so 999 - 4 = 995 are left. Loading the slot again proves
  // that the result was saved at once.
  EXPECT_TRUE(Mgr().CrystalCombine(White, Mgr().GetUpMaxNumber(EItemColor::white)));
  Saves().LoadAll(0);
  EXPECT_EQ(std::tuple(Has(White), Has(Green), Has(Souls)), std::tuple(995, 1, 0)) << "and it is saved";

  Give(Souls, 100 * 180);
  int gained = 0;
  for (int i = 0; i < 100; ++i) gained += Mgr().CrystalCombine(White, 1);
  // A single crystal has a chance of about one in four, yet each try costs its crystal and 180
  // souls.
  EXPECT_NEAR(gained, 25, 15);
  EXPECT_EQ(std::tuple(Has(White), Has(Green), Has(Souls)), std::tuple(895, 1 + gained, 0));
}

TEST_F(Crystals, TheirPricesComeFromATableThatCanBeRead) {
  Table("Item/CrystalUseSoul", "ODDS1,UseSoul1,ODDS3,UseSoul2\n0.3,7,,9\n");
  Table("Item/XueYinUseSoul", "Color,UseSoul\nblue,12\nMax,5\n");
  Restart();
  // Only blue has a price; "Max" is no colour and is passed over.
  EXPECT_EQ(Runes().CombineCost, (std::array{0, 0, 12, 0, 0}));
  EXPECT_EQ(Mgr().GetCrystalCost(EItemColor::green), 9);
  // At 0.3 each, three crystals reach 0.9 and four pass 1. Green has no odds, so its number is 0,
  // and six white ones are capped at 1 instead of 1.8.
  EXPECT_EQ(Mgr().GetUpMaxNumber(EItemColor::white), 4);
  EXPECT_EQ(Mgr().GetUpMaxNumber(EItemColor::green), 0);
  EXPECT_EQ(Mgr().GetCrystalCoe(EItemColor::white, 6), 1);
  Table("Item/CrystalUseSoul", "ODDS1,UseSoul1,ODDS3,UseSoul2\n0.3,7,x,9\n");
  Restart();
  // A cell that is no number discards the table, and the built-in price holds again.
  EXPECT_EQ(Mgr().GetCrystalCost(EItemColor::white), 180);
}

TEST_F(Crystals, TransmutingFollowsTheOdds) {
  EXPECT_TRUE(game.Logged("CrystalData :   Row : 2     Col : 18"));
  EXPECT_THAT(Mgr().ChangeToOther(White, 5), testing::IsEmpty()) << "she has none";
  Give(White, 300);
  const auto gained = Mgr().ChangeToOther(White, 300);
  EXPECT_EQ(Has(White), 0);
  EXPECT_EQ(Has(Blue), std::ranges::count(gained, Blue));
  // 300 x 0.2 = 60 and 300 x 0.4 = 120. All 300 are used up, including those that bring neither.
  EXPECT_NEAR(Has(Blue), 60, 25);
  EXPECT_NEAR(Has(Purple), 120, 30);
}

TEST_F(Crystals, WhatCannotBeDoneCostsNothing) {
  Give(White, 5);
  Give(Green, 5);
  Give(Souls, 500);
  // An unknown id, a negative number and more than she has: each must be refused before anything
  // is taken.
  for (const auto& [id, num] : {std::pair(9999, 1), {White, -1}, {White, INT_MAX}}) {
    EXPECT_FALSE(Mgr().CrystalCombine(id, num));
    EXPECT_THAT(Mgr().ChangeToOther(id, num), testing::IsEmpty());
  }
  EXPECT_THAT(Mgr().ChangeToOther(Green, 2), testing::IsEmpty()) << "it has no row";
  EXPECT_EQ(std::tuple(Has(White), Has(Green), Has(Souls)), std::tuple(5, 5, 500));
}
