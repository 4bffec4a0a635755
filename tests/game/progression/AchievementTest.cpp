/*
 * Tests the achievements, the file they are kept in and the shop where their points are spent. A
 * test writes its own config table, restarts the game so that it is read, reports deeds through
 * the statistics and then compares states, counts and points. Further restarts prove what was
 * really saved, and some tests damage the file or block the writing of it first. The achievements
 * are shared by all save slots while purchases belong to one slot, so the order of saving and
 * loading the two matters in the shop tests.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <climits>

#include "engine/scene/files/Template.h"
#include "engine/ui/Text.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/achievements/ShopItemTimeCount.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/selection/HandleSelect.h"
#include "tests/support/Ledger.h"

using ItemID::Points;
using testing::ElementsAre;

namespace {

using DeedState = Achievement::EAchievementState;
using enum EStatisticsType;

constexpr char File[] = "testAchievement.xml";

class Deeds : public LedgerTest {
 protected:
  /// Rows of ID,GameLevel,showType,Hide,Type,Condition,Integral, filled up with ones that never show.
  void Begin(std::vector<std::string> rows, size_t count = 31) {
    while (rows.size() < count) rows.push_back(fmt::format("{},None,special,0,tag,1,0", 900000 + rows.size()));
    // The header has eleven columns and a row gives only the first seven; the four commas added
    // below stand for the last four, left empty. A single row is followed by fillers with the ids
    // 900001 to 900030.
    std::string text = "ID,GameLevel,showType,Hide,Type,Condition,Integral,Cname,Icon,Num,Text\n";
    for (const auto& row : rows) text += row + ",,,,\n";
    Table("Achievement", text);
    Restart();
  }

  // The id must be in the table, since the result is dereferenced unchecked. Tests that expect a
  // missing one ask Achievements() themselves.
  static Achievement& Deed(int id) { return *Achievements().getAchievementByID(id); }
  static auto Is(int id) { return std::pair(Deed(id).State(), Deed(id).Requires().GetCurStatisticNum()); }
  static void Kill(EMonsterType kind) { Report(killMonsterType, int(kind)); }
  static std::vector<int> Shown() {
    std::vector<int> ids;
    for (const Achievement* achievement : Achievements().getAllShowAchievement()) ids.push_back(achievement->ID());
    return ids;
  }
};

class Shop : public Deeds {
 protected:
  // Every shop test starts in slot 1 with 100 points, paid by the one roll reported here.
  Shop() {
    // A LimitTime is counted in hours from the creation of the slot, with 0 for no limit. Times is
    // how often an offer can be bought: 41002 is sold out after two purchases.
    Table("IntegralShop", "ID,Integral,LimitTime,Times\n41001,5,0,0\n41002,30,0,2\n41003,5,24,1\n50001,500,2,1\n");
    Begin({"1,None,normal,0,roll,1,100"});
    NewGame(1, GameLevel::Normal);
    Report(roll);
  }
  static AchieveShopMgr& Mgr() { return AchieveShopMgr::Instance(); }
  static std::vector<int> Offers() {
    std::vector<int> ids;
    for (const auto& offer : Mgr().GetAllShopList()) ids.push_back(offer.id);
    return ids;
  }
};

}

// Deed 1 counts at any difficulty, deed 2 from Hard upwards, so the rolls on Hard and Hell bring
// it to 2 and the one on Normal doesn't count. The negative report adds nothing. Each deed pays
// once: 10 + 20 + 1 = 31.
TEST_F(Deeds, TheyCountAtTheirDifficultyAndPayOnce) {
  Begin({"1,None,normal,0,roll,5,10", "2,Hard,normal,0,roll,5,20", "3,None,normal,0,xu_zhang_3,,1"});
  NewGame(0, GameLevel::Normal);
  Report(roll);
  EXPECT_EQ(Is(1), std::pair(DeedState::onWay, 1));
  EXPECT_EQ(Is(2), std::pair(DeedState::going, 0));
  She().setGameLevel(GameLevel::Hard);
  Report(roll, -3);
  Report(roll);
  She().setGameLevel(GameLevel::Hell);
  Report(roll);
  EXPECT_EQ(Is(2), std::pair(DeedState::onWay, 2));
  // Adding INT_MAX twice would overflow a plain sum; the count has to stop at the condition, 5.
  for (int i = 0; i < 2; ++i) Report(roll, INT_MAX);
  Report(xu_zhang_3);
  EXPECT_EQ(Is(1), std::pair(DeedState::done, 5));
  EXPECT_EQ(Has(Points), 31);
}

TEST_F(Deeds, OneThatFollowsCountsOn) {
  // A number in Hide names the deed that has to be done first. The 9 rolls finish deed 1 and count
  // in full for deed 2, which then needs 2 more for its 11. Deed 3 counts another kind, and what
  // was reported before it opened is lost.
  Begin({"2,None,normal,1,roll,11,0", "1,None,normal,0,roll,3,0", "3,None,normal,1,tiao_yue,5,0"});
  Report(tiao_yue);
  EXPECT_EQ(Is(3), std::pair(DeedState::original, 0));
  Report(roll, 9);
  EXPECT_EQ(Is(2), std::pair(DeedState::going, 9));
  EXPECT_EQ(Is(3), std::pair(DeedState::going, 0));
  Report(roll, 2);
  EXPECT_EQ(Deed(2).State(), DeedState::done);
}

TEST_F(Deeds, OneThatWaitedInAnOlderGameIsListedWhenItFollowsNoneAnyMore) {
  // The first pass saves deed 2 while it waits for deed 1. The second reads that save with a table
  // in which it waits for nothing, and the deed has to be listed.
  for (const int before : {1, 0}) {
    Begin({"1,None,normal,0,roll,3,0", fmt::format("2,None,normal,{},tiao_yue,5,0", before)});
    Achievements().Save();
    Restart();
    EXPECT_EQ(Shown().size(), before == 1 ? 1u : 2u);
  }
}

TEST_F(Deeds, ThePageShowsFirstWhatMovedLast) {
  Begin({"1,None,normal,0,usePotion,9,0", "2,None,normal,0,tiao_yue,9,0", "3,None,normal,0,beHit_mc,9,0",
         "4,None,normal,0,roll,1,0", "5,None,special,0,si_wang,2,0", "460021,None,normal,4,DBhurt,9,0",
         "460018,None,normal,4,GShurt,9,0"});
  EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4));
  // Of the three, only 2 and 3 move up, the latest first; 5 is special and stays out of the list
  // until it is done.
  for (const auto type : {tiao_yue, beHit_mc, si_wang}) Report(type);
  EXPECT_THAT(Shown(), ElementsAre(3, 2, 1, 4));
  // Finishing 4 puts it behind those under way but ahead of the untouched 1. It also opens two
  // deeds, of which 460018 goes to the front and 460021 to the end. The next report sends 460018
  // to the end as well.
  Report(roll);
  EXPECT_THAT(Shown(), ElementsAre(460018, 3, 2, 4, 1, 460021));
  Restart();
  EXPECT_THAT(Shown(), ElementsAre(460018, 3, 2, 4, 1, 460021));
  Report(si_wang);
  EXPECT_THAT(Shown(), ElementsAre(3, 2, 4, 5, 1, 460021, 460018));
}

TEST_F(Deeds, KindsOfMonstersCountOnceForEachAndAcrossStarts) {
  using enum EMonsterType;
  Begin({"1,None,normal,0,killMonsterType,JianLi;Rebel;ZhaoWei,0", "2,Hard,normal,0,killMonsterType,Rebel;HealSoul,0"});
  // Two Rebels are one kind and QJSwordman isn't asked for, so the count is 2 of 3.
  for (const auto kind : {Rebel, Rebel, QJSwordman, JianLi}) Kill(kind);
  EXPECT_EQ(Is(1), std::pair(DeedState::onWay, 2));
  She().setGameLevel(GameLevel::Hard);
  Kill(Rebel);
  EXPECT_EQ(Is(2), std::pair(DeedState::onWay, 1)) << "the kill on Easy didn't use the kind up";
  Restart();
  // The file keeps the kinds by name and not just their number; otherwise the Rebel killed after
  // the restart would count again.
  EXPECT_THAT(Files::Read(SaveFile(File)).value(), testing::HasSubstr("<countDetial>Rebel;JianLi;</countDetial>"));
  She().setGameLevel(GameLevel::Hard);
  Kill(Rebel);
  EXPECT_EQ(Is(1), std::pair(DeedState::onWay, 2));
  for (const auto kind : {ZhaoWei, HealSoul}) Kill(kind);
  EXPECT_EQ(Deed(1).State(), DeedState::done);
  EXPECT_EQ(Deed(2).State(), DeedState::done);
}

TEST_F(Deeds, RowsThatMakeNoSenseAreNamedAndHarmNoOther) {
  Begin({"1,None,normal,77,roll,2,0", "2,None,normal,2,roll,2,0", "3,None,normal,0,roll,2,0",
         "3,None,normal,0,roll,1,0", "0,None,normal,0,roll,x,0", "4,None,normal,0,roll,x,0",
         "5,None,normal,0,roll,1,0"});
  for (const char* line : {"achievement 1 can't follow 77", "achievement 2 can't follow 2",
                           "two rows of the achievement 3", "This Config Is Error : Achievement"})
    EXPECT_THAT(game.m_Errors, testing::Contains(testing::HasSubstr(line)));
  // Neither deed has a predecessor that could open it, so the test does it by hand.
  for (const int id : {1, 2}) Deed(id).OpenAchievement();
  Report(roll);
  // Deed 3 being under way shows that the first of its two rows was kept: the second asks for a
  // single roll and would be done.
  for (const int id : {1, 2, 3}) EXPECT_EQ(Is(id), std::pair(DeedState::onWay, 1)) << id;
  EXPECT_EQ(Achievements().getAchievementByID(5), nullptr);
}

// --- their file

TEST_F(Deeds, AFileIsReadFromThirtyOneEntriesOn) {
  // With 30 entries the saved count of 4 is not read back, with 31 it is. That is why Begin fills
  // its table up to 31 rows.
  for (const size_t count : {30, 31}) {
    Begin({"1,None,normal,0,roll,9,0"}, count);
    Report(roll, 4);
    Restart();
    EXPECT_EQ(Is(1).second, count == 31 ? 4 : 0);
  }
}

TEST_F(Deeds, OneThatAScriptClosedStaysDoneAfterAStart) {
  Begin({"1,None,normal,0,roll,9,10"});
  Deed(1).CloseAchievement();
  Achievements().Save();
  Restart();
  Report(roll);
  EXPECT_EQ(Deed(1).State(), DeedState::done);
  EXPECT_EQ(Has(Points), 10);
}

TEST_F(Deeds, StartingTheGameCountsAndWritesNothing) {
  Restart();
  EXPECT_FALSE(std::filesystem::exists(SaveFile(File)));
}

TEST_F(Deeds, ImpossibleNumbersInTheFileCostNothingElse) {
  Begin({"1,None,normal,0,roll,1,10", "2,None,normal,0,tiao_yue,9,0", "3,None,normal,0,usePotion,9,0"});
  Report(roll);
  Report(usePotion, 4);
  Restart();
  // The text between the two marks is replaced together with the marks, so the new text has to
  // bring back what should stay. Entries 1 and 2 become impossible, 77 is unknown, and 3 keeps its
  // own values.
  Spoil(File, "<SInfo><id>1<", "<id>3<",
        "<i id='1' count='99999999999' state='-1'/><i id='2' count='-7' state='9'/><i id='77'/><SInfo><id>3<");
  Spoil(File, "<m_UIShowList>", "</m_UIShowList>", "<m_UIShowList>2,77,2</m_UIShowList>");
  Spoil(File, "<Integral_0>", "</Integral_0>", "<Integral_0>-2147483648</Integral_0>");
  Restart();
  EXPECT_TRUE(game.Logged("the achievement 2 can't have the count -7"));
  // The huge count is cut to the condition, the negative one starts again at 0, and the points are
  // still the 10 that deed 1 paid. In the list the double 2 is kept once, 77 is dropped and the
  // missing deeds follow.
  EXPECT_EQ(Is(1), std::pair(DeedState::done, 1));
  EXPECT_EQ(Is(2), std::pair(DeedState::going, 0));
  EXPECT_EQ(Is(3), std::pair(DeedState::onWay, 4));
  EXPECT_THAT(Shown(), ElementsAre(2, 1, 3));
  EXPECT_EQ(Has(Points), 10);
}

/// A pipe that nobody reads is a disk that doesn't answer.
TEST_F(Deeds, FramesGoOnWhileTheDiskHangsAndNothingCountedIsLost) {
  Begin({"1,None,normal,0,roll,99,0"});
  // The save is first written under this name. Opening a pipe for writing blocks until somebody
  // opens it for reading, so the writer hangs here.
  const std::string pipe = SaveFile(File).string() + ".new";
  std::filesystem::create_directories(SaveFile(File).parent_path());
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  for (int frame = 0; frame < 10; ++frame) {
    Report(roll);
    Report(roll);
    game.Frames(1);
  }
  EXPECT_TRUE(Saves().IsWritingAchievements());
  // Opening the other end lets the writer go on. It must stay open until the restart is over, as
  // writing to a pipe without a reader fails in another way. All 2 x 10 = 20 rolls have to survive
  // the failed write.
  const int reader = open(pipe.c_str(), O_RDONLY);
  Restart();
  close(reader);
  EXPECT_TRUE(game.Logged("cannot be written"));
  EXPECT_EQ(Is(1).second, 20);
}

// --- the shop

TEST_F(Shop, OffersThatEndComeFirstAndSoldOutOnesLast) {
  EXPECT_THAT(Offers(), ElementsAre(50001, 41003, 41002, 41001));
  // Moves the creation of the slot 4 hours back: the offer of 2 hours is over, the one of 24 still
  // stands.
  Saves().CreateTime.Hour -= 4;
  EXPECT_TRUE(Mgr().IsOverLimitTime(50001));
  EXPECT_THAT(Offers(), ElementsAre(41003, 41002, 41001));
  Mgr().BuyItem(50001);
  // An id that isn't offered changes nothing. The purchase before it brings 50001 back into the
  // list as a sold-out entry, and the points shown stop at 0 although 500 are charged.
  Mgr().BuyItem(9999);
  EXPECT_THAT(Offers(), ElementsAre(41003, 41002, 41001, 50001));
  EXPECT_EQ(Runes().GetXueYin(50001)->CurState(), XueYin::State::NotActive);
  EXPECT_EQ(std::pair(Has(Points), Mgr().UseIntergral), std::pair(0, 500));
}

TEST_F(Shop, PurchasesAndTheirPriceBelongToTheSlotAsItWasSaved) {
  const auto owned = [] { return std::tuple(Has(41002), Has(Points), Mgr().IsMaxBuyTimes(41002)); };
  Mgr().BuyItem(41002);
  Saves().SaveAll();
  for (const bool restart : {false, true}) {
    // This second purchase is never saved in the slot, only the achievements are. Loading must
    // therefore return to one item and 100 - 30 = 70 points, with or without a restart.
    Mgr().BuyItem(41002);
    Achievements().Save();
    if (restart) Restart();
    Saves().LoadAll(1);
    EXPECT_EQ(owned(), std::tuple(1, 70, false));
  }
  Spoil("testSave_1.xml", "<UseIntergral>", "</UseIntergral>", "");  // the achievements' file knows it too
  Restart();
  Saves().LoadAll(1);
  EXPECT_EQ(owned(), std::tuple(1, 70, false));
  Mgr().BuyItem(41002);
  Saves().SaveAll();
  NewGame(2, GameLevel::Normal);
  Saves().SaveAll();
  Spoil("testSave_2.xml", "<AchieveShop>", "</AchieveShop>", "");
  Restart();
  Saves().LoadAll(1);
  EXPECT_EQ(owned(), std::tuple(2, 40, true));
  Saves().LoadAll(2);
  // The points earned are common to the slots but the spending is not: slot 2 bought nothing and
  // has all 100.
  EXPECT_EQ(owned(), std::tuple(0, 100, false));
}

TEST_F(Shop, WhatCantBeSavedIsNeitherBoughtNorPaid) {
  Saves().SaveAll();
  Achievements().Save();
  Mgr().BuyItem(41002);
  // A directory under the name of the temporary file makes the slot's writing fail, while the
  // achievements can still be written. The item and its price must then both be missing after the
  // restart.
  std::filesystem::create_directories(SaveFile("testSave_1.xml.new"));  // in the way of the slot alone
  Saves().SaveAll();
  Restart();
  EXPECT_TRUE(game.Logged("cannot be written"));
  Saves().LoadAll(1);
  EXPECT_EQ(std::tuple(Has(41002), Has(Points), Mgr().UseIntergral), std::tuple(0, 100, 0));
}

TEST_F(Shop, ACountdownShowsWhatIsLeftAndRemovesItsOwnEntry) {
  using namespace std::chrono;
  game.Write("Offers.xml", R"(<object name="Offers"><HandleSelect/>
    <object name="lasting"><SelectControl/></object>
    <object name="timed"><SelectControl/><object name="time"><Text/></object></object></object>)");
  Object* list = Assets::Load<Template>("Offers")->Instantiate(UIManager::Instance().AttachPoint());
  auto* count = list->Child("timed/time").Add<ShopItemTimeCount>();
  count->ShowStringTag = "{0} left";
  count->LimitHours = 30;
  // 30h less 3h54m1s leaves 26h5m59s. The pattern accepts any seconds from 10 to 59, so a slow
  // machine doesn't fail the test.
  count->beginTime = system_clock::now() - 3h - 54min - 1s;
  game.Frames(2);
  EXPECT_THAT(count->Self().Get<Text>().GetText(), testing::MatchesRegex("26h5m[1-5][0-9]s left"));
  // Now almost 31 of the 30 hours have passed. The whole entry has to go, not just its text, and
  // the selection must forget it too.
  count->beginTime -= 27h;
  game.Run(1.1f);
  EXPECT_EQ(list->TryChild("timed"), nullptr);
  EXPECT_EQ(list->Get<HandleSelect>().Items().size(), 1u);
}
