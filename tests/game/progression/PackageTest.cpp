/*
 * Checks what the package takes in and gives out: limits on amounts, the runes and weapons that
 * come with items, potions, save slots and the notices on screen. A test changes amounts through
 * the fixture's helpers, the package or a script, then reads them back and looks at the notice
 * objects or the log. Tests that replace a table restart the game afterwards, so that it is read
 * anew.
 */
#include <climits>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/flow/save/SystermMgr.h"
#include "game/progression/items/GetThings.h"
#include "game/progression/items/MonsterDropData.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "tests/support/Ledger.h"

using namespace ItemID;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class Items : public LedgerTest {
 protected:
  // Inactive notices are included, so an empty list means that they are gone and not merely
  // hidden.
  static std::vector<GetThings*> Notices() {
    return UIManager::Instance().AttachPoint()->GetAllBelow<GetThings>(Object::Inactive::Included);
  }
  static Text& Words(GetThings* notice) { return notice->Self().Child("neirong/Text").Get<Text>(); }
};

}

TEST_F(Items, WhatFitsIsKeptAndBringsItsRuneOrWeapon) {
  constexpr int Rune = 50001, Crystal = 41002;
  // The amounts are given one after the other, and count is what she must hold in the end. She
  // starts with 3 potions on Normal and can carry 7, so 3 + 3 + 5 = 11 ends at 7. Two gifts of
  // INT_MAX must stop at the limit of 999999 and not overflow, and a negative gift takes nothing
  // away.
  const struct {
    int id;
    std::vector<int> amounts;
    int count;
  } cases[] = {
      {Potion, {3, 5}, 7},   {Crystal, {0}, 0},       {Crystal, {2, 3}, 5}, {Coins, {INT_MAX, INT_MAX}, 999999},
      {Crystal, {2, -5}, 2}, {Crystal, {INT_MIN}, 0}, {Rune, {0}, 0},       {Rune, {4}, 1},
      {GreatSword, {0}, 0},  {GreatSword, {1, 1}, 1}};
  for (const auto& [id, amounts, count] : cases) {
    SCOPED_TRACE(fmt::format("{} of {}", amounts.back(), id));
    NewGame(0, GameLevel::Normal);
    for (const int amount : amounts) Give(id, amount);
    EXPECT_EQ(Has(id), count);
    // Both sides are truth values, so the cases without a rune also prove that it stays unfound.
    // The same holds for the sword below.
    EXPECT_EQ(Runes().GetXueYin(Rune)->CurState() == XueYin::State::NotActive, id == Rune && count > 0);
    EXPECT_EQ(Weapons().IsHadWeapon(WeaponType::GreatSword), id == GreatSword && count > 0);
  }
}

TEST_F(Items, NothingIsTakenThatSheHasNotAndNothingUnknownIsGiven) {
  Give(Coins, 2);
  // A negative amount is refused and logged; subtracting it would have raised the 2 coins to 7.
  Package().ReduceAmount(Coins, -5);
  EXPECT_TRUE(game.Logged("can't be taken"));
  EXPECT_EQ(Has(Coins), 2);
  // Taking more than she has stops at 0.
  Package().ReduceAmount(Coins, INT_MAX);
  EXPECT_EQ(Has(Coins), 0);
  Package().AddItem(9999, 1, true);
  EXPECT_TRUE(game.Logged("there is no item 9999"));
  EXPECT_EQ(Package().GetItem(9999), nullptr);
  EXPECT_THAT(Notices(), IsEmpty());
}

TEST_F(Items, BrokenTablesLoseOnlyWhatIsBroken) {
  // Row 9001 has a word for its maximum and is dropped whole. Row 9002 stays, though its type is
  // no known one and is read as equip, and its maximum of 0 means that none can be held. Row 60001
  // is sound.
  Table("ItemForm",
        "ID,Name,Type,Color,Max,Icon,NoIcon,AttIcon,Desc,Desc1\n9001,a,resource,white,many,,,,,\n"
        "9002,b,Potion,gold,0,,,,,\n60001,c,potion,green,4,,,,,\n");
  // Potion 60001 is listed twice, 3 + 2 = 5, and is cut to its maximum of 4. The unreadable row
  // between the others doesn't stop the reading.
  Table("InitPackage", "ID,Num\n9001,1\n60001,3\n9002,5\n60001,2\nsoon,1\n9002,1\n");
  // Two rows share ID 7 and the first one stands, so the coins read 2 and not 9. An ID without a
  // row, such as 8, yields an entry whose id is 0.
  Table("Monster/MonsterDropForm",
        "ID,DropCoin,CoinOdds,DropSoul,SoulOdds,DropGoods,GoodsNum,GoodsOdds\n7,2,0.5,,,9002,1,0.25\n7,9,,,,,,\n");
  Restart();
  for (const char* line : {"Item Data    Row  : 2", "This Config Is Error : InitPackage", "there is no item 9001",
                           "This Config Is Error : MonsterDropForm"})
    EXPECT_THAT(game.m_Log, testing::Contains(line));
  EXPECT_EQ(Package().GetEquipPotion()->Number(), 4);
  EXPECT_EQ(Package().GetItem(9002)->Info().type, EItemType::equip);
  EXPECT_EQ(Has(9002), 0);
  EXPECT_EQ(Tables().GetMonsterDropInfo(7).coinNum, 2);
  EXPECT_EQ(Tables().GetMonsterDropInfo(7).itemDropOdds, 0.25f);
  EXPECT_EQ(Tables().GetMonsterDropInfo(8).id, 0);
}

// --- potions

TEST_F(Items, APotionDoesWhatItsRowSays) {
  // Her maximum is 100 and her health 10, so multi 0.3 adds 30 and gives 40, while plus 50 gives
  // 60. A row for another property, or no row, leaves 10. The potion is used up in every case.
  const std::pair<const char*, float> cases[] = {
      {"60001,0,HP,multi,0.3,0,", 40}, {"60001,0,HP,plus,50,0,", 60}, {"60001,0,Lucky,plus,50,0,", 10}, {"", 10}};
  for (const auto& [row, hp] : cases) {
    Table("PotionForm", fmt::format("ID,BuffID,Property,Operation,Num,Time,desc\n{}\n", row));
    Restart();
    Values().setValue(EActorProperty::HP, 100);
    She().Property()->setCurHP(10);
    const int before = Has(Potion);
    Package().UseEquipPition();
    EXPECT_FLOAT_EQ(She().Property()->getCurHP(), hp) << row;
    EXPECT_EQ(Has(Potion), before - 1) << row;
  }
}

TEST_F(Items, NeitherAnEmptyGourdNorTheDeadHeal) {
  She().Property()->setCurHP(10);
  Package().ReduceAmount(Potion, Has(Potion));
  Package().UseEquipPition();
  EXPECT_EQ(She().Property()->getCurHP(), 10);
  Give(Potion);
  // This takes her last 10 points. The potion must then stay in the package, not only fail to
  // heal.
  She().Property()->reduceCurHP(10);
  Package().UseEquipPition();
  EXPECT_EQ(She().Property()->getCurHP(), 0);
  EXPECT_EQ(Has(Potion), 1);
}

TEST_F(Items, HerKeyDrinksOne) {
  game.Restart(EGameState_CG, {"--level=1"});
  ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
  game.Run(3);
  game.LeaveOutTheStory();
  She().Property()->setCurHP(10);
  const int before = Has(Potion);
  // This goes by way of the key and not of a direct call, so the key's binding and the drinking
  // move are covered too. Two seconds let the move end, hence the check that she stands.
  Input::Press(Key::U);
  game.Frames(3);
  Input::Release(Key::U);
  game.Run(2);
  EXPECT_EQ(Has(Potion), before - 1);
  EXPECT_GT(She().Property()->getCurHP(), 30);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
}

// --- slots

TEST_F(Items, ASlotKeepsItsPotionsWhateverWasPlayedInBetween) {
  NewGame(0, GameLevel::Easy);
  // Tops her up to exactly 50, whatever a new game on Easy starts with.
  Give(Potion, 50 - Has(Potion));
  Saves().SaveAll();
  NewGame(1, GameLevel::Hard);
  Saves().SaveAll();
  // Makes the Hard slot claim 50 potions, more than its level allows.
  Spoil("testSave_1.xml", "<id>60001</id>", "</count>", "<id>60001</id><count>50</count>");
  Saves().LoadAll(1);
  EXPECT_EQ(Has(Potion), 3) << "no more than fit on Hard";
  // The limit must be that of the slot being loaded. If the 3 of the Hard game still held, 47
  // potions would be lost here.
  Saves().LoadAll(0);
  EXPECT_EQ(Has(Potion), 50);
  Saves().LoadAll(1);
  Give(Potion, 9);
  EXPECT_EQ(Has(Potion), 3);
}

TEST_F(Items, ImpossibleEntriesOfASlotCostNothingElse) {
  Give(LongBow);
  Give(41002, 4);
  Saves().SaveAll();
  // Start and end mark are the same tag, so the bad entries go in front of the real ones, which
  // stay. They are an unknown item, a count too large for an int, which ends at the limit of
  // 999999, and a negative count, which ends at 0.
  Spoil("testSave_0.xml", "<itemList>", "<itemList>",
        "<itemList><i><id>9999</id><count>1</count></i><i><id>10001</id><count>99999999999</count></i>"
        "<i><id>10002</id><count>-4</count></i>");
  // Gained after the save, so the load has to take it away again.
  Give(GreatSword);
  game.m_Errors.clear();
  Saves().LoadAll(0);
  for (const char* id : {"9999", "10001", "10002"})
    EXPECT_THAT(game.m_Errors, testing::Contains(testing::EndsWith(id)));
  EXPECT_EQ(Has(Coins), 999999);
  EXPECT_EQ(Has(Souls), 0);
  EXPECT_EQ(Has(41002), 4);
  EXPECT_TRUE(Weapons().IsHadWeapon(WeaponType::LongBow));
  EXPECT_FALSE(Weapons().IsHadWeapon(WeaponType::GreatSword));
}

TEST_F(Items, ANewGameBeginsWithTheDualBladesInHand) {
  NewGame(0, GameLevel::Normal);
  // Damage with the starting weapon is the measure: a modifier left over from the great sword, or
  // one applied twice, would change it after the second new game.
  const float damage = Values().getValue(EActorProperty::Damage);
  Give(GreatSword);
  Weapons().ChangeWeapon(WeaponType::GreatSword);
  NewGame(0, GameLevel::Normal);
  EXPECT_EQ(Weapons().CurWeapon(), WeaponType::DualBlade);
  EXPECT_FLOAT_EQ(Values().getValue(EActorProperty::Damage), damage);
}

TEST_F(Items, TheWordEndInATableChangesNoProperty) {
  // The word is also an enumerator of the property type, so it could be taken for a valid name.
  // The direct calls below try it as property and as operator, and neither may move the maximum
  // from 100.
  game.Write("Config/InitProperty.csv", "property,value\nHP,100\nend,50\n");
  Restart();
  EXPECT_TRUE(game.Logged("\"end\" is no property"));
  Values().addBuffValue(EActorProperty::end, EBuffPropertyOperator::plus, 2);
  Values().addBuffValue(EActorProperty::HP, EBuffPropertyOperator::end, 2);
  EXPECT_EQ(She().Property()->getMaxHP(), 100);
}

// --- the notice

TEST_F(Items, NoticesCanBeReadSideBySideAndGoByThemselves) {
  SystermMgr::Instance().Language = LocalSymbolData::Language::English;
  NewGame(0, GameLevel::Normal);
  Package().AddItem(Potion, 50, true);
  Package().AddItem(Souls, 1, true);
  game.Run(1);
  const auto notices = Notices();
  ASSERT_THAT(notices, SizeIs(2));
  EXPECT_EQ(Words(notices[0]).GetText(), "Gained Ginger Tea: 4 (full)") << "she had three, and can carry seven";
  EXPECT_EQ(Words(notices[1]).GetText(), "Gained Souls: 1");
  EXPECT_EQ(Words(notices[1]).Color().a, 1);
  // The first notice stands above the second by at least its own height, so they don't overlap.
  EXPECT_GE(notices[0]->Self().AnchoredPosition().y - notices[1]->Self().AnchoredPosition().y,
            notices[0]->Self().Size().y);
  // At 3 seconds the text is still fully opaque, and at 4.6 the notices must be gone.
  game.Run(2);
  EXPECT_EQ(Words(notices[1]).Color().a, 1) << "five of them take a while to read";
  game.Run(1.6f);
  EXPECT_THAT(Notices(), IsEmpty());

  Package().AddItem(Potion, 3, true);
  ASSERT_THAT(Notices(), SizeIs(1));
  EXPECT_EQ(Words(Notices()[0]).GetText(), "No room for Ginger Tea");
  // The first bow is gained and the second refused. With the line about the tea that makes three
  // notices, the newest last.
  for (int times = 0; times < 2; ++times) Package().AddItem(ItemID::LongBow, 1, true);
  ASSERT_THAT(Notices(), SizeIs(3));
  EXPECT_EQ(Words(Notices()[2]).GetText(), "Already hers: Long Bow");
}

TEST_F(Items, WhatSheGetsForTeaThatSheCantCarryIsCalledSo) {
  SystermMgr::Instance().Language = LocalSymbolData::Language::English;
  NewGame(0, GameLevel::Normal);
  // The script names 5 souls for each flask that doesn't fit. Of the first 5 flasks 4 fit beside
  // her 3, which leaves one, or 5 souls. Of the next 2 none fits, which makes 10 souls and no line
  // for gained tea.
  for (const int flasks : {5, 2}) ScriptMgr::Instance().RunScript(fmt::format("getItem(60001,{},10002,5)", flasks));
  const auto notices = Notices();
  ASSERT_THAT(notices, SizeIs(3));
  EXPECT_EQ(Words(notices[0]).GetText(), "Gained Ginger Tea: 4 (full)");
  EXPECT_EQ(Words(notices[1]).GetText(), "Souls for Ginger Tea: 5");
  EXPECT_EQ(Words(notices[2]).GetText(), "Souls for Ginger Tea: 10");
}

TEST_F(Items, PointsAreAnnouncedWhenEarnedAndNotWhenLoaded) {
  NewGame(0, GameLevel::Normal);
  Report(EStatisticsType::tiao_yue, 100000);
  const int points = Has(Points);
  ASSERT_GT(points, 0);
  EXPECT_THAT(Notices(), testing::Not(IsEmpty()));
  Saves().SaveAll();
  Restart();
  // The list must be empty before the load, or the check after it would say nothing about loading.
  EXPECT_THAT(Notices(), IsEmpty());
  Saves().LoadAll(0);
  EXPECT_THAT(Notices(), IsEmpty());
  EXPECT_EQ(Has(Points), points);
}

TEST_F(Items, NoNoticeIsLeftOnAHiddenCanvas) {
  Package().AddItem(Souls, 1, true);
  // One notice is on screen when the interface closes and another is added afterwards. Both must
  // go, though neither can be seen.
  UIManager::Instance().CloseAllUI(false);
  Package().AddItem(Souls, 1, true);
  game.Run(5);
  EXPECT_THAT(Notices(), IsEmpty());
}

TEST_F(Items, WithoutAGoodNoticeSheGainsAllTheSame) {
  // The page is broken in three ways: unreadable markup, an object without components, and one
  // with a single component. The soul must arrive even so.
  for (const char* notice :
       {"<", "<object name='GetThings'/>", "<object name='GetThings'><SpriteArrayCash/></object>"}) {
    game.Write("UI/Page/GetThings.xml", notice);
    Restart();
    Package().AddItem(Souls, 1, true);
    EXPECT_EQ(Has(Souls), 1) << notice;
    EXPECT_THAT(Notices(), IsEmpty()) << notice;
  }
}
