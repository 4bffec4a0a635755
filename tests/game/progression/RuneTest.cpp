/*
 * Checks how runes are found, activated, upgraded, worn and saved, and that the modifiers on her
 * properties are those of what she wears. Most tests use a small rune table in which the sum of
 * one property tells which runes work. A rune has to be found and paid for with crystals and souls
 * before it is worn, and a helper takes it through these steps. One test makes thousands of random
 * moves and compares the modifiers after each with a model built from the states of the runes.
 */
#include <random>

#include "tests/support/Ledger.h"
#include "tests/support/Seeds.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using RuneState = XueYin::State;

constexpr int Stone = 41002;
constexpr int Edge = 50001, Edge2 = 50002, Eye = 50005, Dew = 50013, Dew2 = 50014, Dew3 = 50015;
constexpr int AllRunes[] = {Edge, Edge2, Eye, Dew, Dew2, Dew3};
constexpr char Columns[] =
    "ID,Name,Type,Color,Enum,Operation,Value,VitalityStone1,VitalityStoneNum,UseSoul,CanUpGrade\n";

/// Each rune adds a power of two to Lucky, which no weapon touches: the sum tells which of them work, and how often.
class RuneRules : public LedgerTest {
 protected:
  // A sum of 9, for example, means that Edge with 1 and Dew with 8 work, each once. The two
  // XY_ACTIVE runes and the XY_CRIT one go on weapons, the XY_SUCK_HP ones on her body. Dew leads
  // to Dew2 and that to Dew3 by the last column.
  RuneRules() {
    Table("XueYinForm", std::string(Columns) +
                            "50001,,XY_ACTIVE,green,Lucky,plus,1,41002,2,10,\n"
                            "50002,,XY_ACTIVE,white,Lucky,plus,2,41002,2,10,\n"
                            "50005,,XY_CRIT,green,Lucky,plus,4,41002,2,10,\n"
                            "50013,,XY_SUCK_HP,green,Lucky,plus,8,41002,2,10,50014\n"
                            "50014,,XY_SUCK_HP,blue,Lucky,plus,16,41002,3,20,50015\n"
                            "50015,,XY_SUCK_HP,blue,Lucky,plus,32,41002,4,30,\n");
    // Eye is hers from the start of a game, but not yet activated.
    game.Write("Config/InitXueYin.txt", "50005");
    Restart();
  }

  static XueYin* Rune(int id) { return Runes().GetXueYin(id); }
  static int Working() { return int(Values().getValue(EActorProperty::Lucky)); }
  // Gives the rune and exactly its price, so crystals and souls stand afterwards where they stood
  // before. A failure is reported, but the rune is returned all the same.
  static XueYin* Activated(int id) {
    Give(id);
    Give(Stone, Rune(id)->Info().crystalNum);
    Give(ItemID::Souls, Rune(id)->Info().useSoul);
    EXPECT_TRUE(Runes().ActiveXueYin(Rune(id)));
    return Rune(id);
  }
};

using RunesInOldSaves = LedgerTest;

}

TEST_F(RuneRules, ActivatingTakesItsWholePriceOrNothing) {
  // Edge costs 2 crystals and 10 souls, which leaves 3 and 9. Eye then lacks one soul; with 11
  // more she has 20, and paying leaves 1 crystal and 10 souls. Dew lacks one crystal, and the
  // souls must stay at 10, since a refused purchase takes nothing.
  Give(Stone, 5);
  Give(ItemID::Souls, 19);
  EXPECT_FALSE(Runes().ActiveXueYin(nullptr));
  EXPECT_FALSE(Runes().ActiveXueYin(Rune(Edge))) << "not found";
  Give(Edge);
  Give(Dew);
  EXPECT_TRUE(Runes().ActiveXueYin(Rune(Edge)));
  EXPECT_FALSE(Runes().ActiveXueYin(Rune(Edge))) << "activated already";
  EXPECT_EQ(Has(ItemID::Souls), 9);
  EXPECT_FALSE(Runes().ActiveXueYin(Rune(Eye))) << "a soul short";
  Give(ItemID::Souls, 11);
  EXPECT_TRUE(Runes().ActiveXueYin(Rune(Eye))) << "hers from the beginning";
  EXPECT_EQ(Has(ItemID::Souls), 10);
  EXPECT_FALSE(Runes().ActiveXueYin(Rune(Dew))) << "a crystal short";
  EXPECT_EQ(Has(Stone), 1);
  // An activated rune does nothing until it is worn.
  EXPECT_EQ(Working(), 0);
  EXPECT_EQ(Achievements().getAchievementByID(460008)->State(), Achievement::EAchievementState::done) << "a green one";
}

TEST_F(RuneRules, AnUpgradeNeedsTheNextRuneAndItsWholePrice) {
  // Each round leaves her one short of a single part of the price; 0 matches no id, so in the last
  // round nothing is lacking.
  for (const int lacking : {Dew2, Stone, ItemID::Souls, 0}) {
    NewGame(0, GameLevel::Normal);
    Activated(Dew);
    // The comparison counts as 1 when true: if crystals are lacking she gets 2 instead of 3, and
    // if the rune is lacking she gets 0 of it.
    for (const auto& [id, amount] : {std::pair(Dew2, 1), {Stone, 3}, {ItemID::Souls, 20}})
      Give(id, amount - (id == lacking));
    EXPECT_EQ(Rune(Dew)->CanUpGrade(), lacking == 0) << lacking;
    EXPECT_EQ(Runes().GetXueYinByType(EXueYinType::XY_SUCK_HP), Rune(Dew));
  }
  // This uses what the last round gave. Dew2 and Dew3 are both blue, so the one that stands first
  // must be found.
  Runes().ActiveXueYin(Rune(Dew2));
  Activated(Dew3);
  EXPECT_EQ(Runes().GetXueYinByType(EXueYinType::XY_SUCK_HP), Rune(Dew2)) << "the first of the highest tier";
}

TEST_F(RuneRules, TheyWorkOnHerBodyAndOnTheWeaponInHerHand) {
  for (const int id : {Edge, Edge2, Eye, Dew, Dew2}) Activated(id);
  // Each step builds on those before it, so their order matters. A rune put on the weapon in her
  // hand works only once the weapon is taken anew: Edge leaves the sum at 8, and the change makes
  // it 9. With the bow, Dew and Eye give 8 + 4 = 12. When Edge2 pushes Eye out, the 4 goes at once
  // but the 2 does not come yet, hence 8. What sits on her body works at once.
  const struct {
    const char* what;
    std::function<void()> operation;
    int working;
  } steps[] = {
      {"on her body", [] { Runes().EquipBaseXueYin(Rune(Dew)); }, 8},
      {"there again", [] { Runes().EquipBaseXueYin(Rune(Dew)); }, 8},
      {"found again", [] { Give(Dew); }, 8},
      {"on her weapon", [] { EXPECT_TRUE(Runes().EquipXueYinByPos(2, Rune(Edge), WeaponType::DualBlade)); }, 8},
      {"which she takes anew", [] { Weapons().ChangeWeapon(WeaponType::DualBlade); }, 9},
      {"in a second slot", [] { EXPECT_FALSE(Runes().EquipXueYinByPos(1, Rune(Edge), WeaponType::DualBlade)); }, 9},
      {"in slot 0", [] { EXPECT_FALSE(Runes().EquipXueYinByPos(0, Rune(Eye), WeaponType::DualBlade)); }, 9},
      {"in slot 7", [] { EXPECT_FALSE(Runes().EquipXueYinByPos(7, Rune(Eye), WeaponType::DualBlade)); }, 9},
      {"one for weapons on her body", [] { EXPECT_FALSE(Runes().EquipBaseXueYin(Rune(Eye))); }, 9},
      {"one for her body on a weapon",
       [] { EXPECT_FALSE(Runes().EquipXueYinByPos(1, Rune(Dew2), WeaponType::DualBlade)); }, 9},
      {"on another weapon", [] { Runes().EquipXueYinByPos(3, Rune(Eye), WeaponType::LongBow); }, 9},
      {"which she takes", [] { Weapons().ChangeWeapon(WeaponType::LongBow); }, 12},
      {"pushed out of its slot", [] { Runes().EquipXueYinByPos(3, Rune(Edge2), WeaponType::LongBow); }, 8},
      {"another on her body", [] { Runes().EquipBaseXueYin(Rune(Dew2)); }, 16},
      {"the first weapon", [] { Weapons().ChangeWeapon(WeaponType::DualBlade); }, 17},
      {"off her body", [] { Runes().RemoveXueYinByXueYin(Rune(Dew2)); }, 1},
      {"off her weapon", [] { Runes().RemoveXueYinByWeaponType(WeaponType::DualBlade); }, 0}};
  for (const auto& [what, operation, working] : steps) {
    operation();
    EXPECT_EQ(Working(), working) << what;
  }
  EXPECT_EQ(Runes().BodyEquipXueyin(), nullptr);
  EXPECT_THAT(Runes().GetEquipXueYinList(WeaponType::LongBow), ElementsAre(Rune(Edge2)));
  // Taken off or pushed out, a rune stays activated and needn't be paid for again.
  for (const int id : {Edge, Eye, Dew, Dew2}) EXPECT_EQ(Rune(id)->CurState(), RuneState::Actived) << id;
}

TEST_F(RuneRules, ASlotKeepsThemWhereTheyAre) {
  Give(ItemID::LongBow);
  Runes().EquipBaseXueYin(Activated(Dew));
  Runes().EquipXueYinByPos(2, Activated(Edge), WeaponType::DualBlade);
  Runes().EquipXueYinByPos(3, Activated(Edge2), WeaponType::LongBow);
  Saves().SaveAll();
  EXPECT_THAT(Files::Read(SaveFile("testSave_0.xml")).value(),
              testing::HasSubstr(
                  "<XueYinSaveInfo><Id>50001</Id><State>Equiped</State><EquipPos>2</EquipPos><WeaponTP>DualBlade"));
  Restart();
  Saves().LoadAll(0);
  // Dew on her body gives 8 and Edge on the blades gives 1. Edge2 sits on the bow, which isn't in
  // her hand, so its 2 is missing.
  EXPECT_EQ(Working(), 9);
  EXPECT_EQ(Runes().GetEquipXueYin(WeaponType::LongBow, 3), Rune(Edge2));
  EXPECT_EQ(Rune(Eye)->CurState(), RuneState::NotActive);
  EXPECT_EQ(Rune(Dew2)->CurState(), RuneState::NotGet);
}

TEST_F(RuneRules, WhatASlotCannotMeanCostsHerNoRune) {
  Give(Dew3);
  Saves().SaveAll();
  const auto entry = [](int id, const char* state, int pos, const char* weapon) {
    return fmt::format("<i Id='{}' State='{}' EquipPos='{}' WeaponTP='{}'/>", id, state, pos, weapon);
  };
  // The list gets an unknown rune, a slot that doesn't exist, a position left on a rune that isn't
  // worn, and three claims to her body. Dew2 follows Dew and takes its place, and its second entry
  // must not count twice, so the sum is 16. The runes that lose their place stay activated.
  Spoil("testSave_0.xml", "<XueYinSaveInfo>", "</ArrayOfXueYinSaveInfo>",
        entry(9999, "Equiped", 1, "DualBlade") + entry(Edge, "Equiped", 7, "DualBlade") +
            entry(Edge2, "Actived", 1, "DualBlade") + entry(Dew, "Equiped", -1, "AW") +
            entry(Dew2, "Equiped", -1, "AW") + entry(Dew2, "Equiped", -1, "AW") + "</ArrayOfXueYinSaveInfo>");
  Saves().LoadAll(0);
  EXPECT_THAT(game.m_Errors,
              testing::IsSupersetOf({"there is no rune 9999", "the rune 50001 can't sit in slot 7 of DualBlade"}));
  EXPECT_EQ(Working(), 16);
  EXPECT_THAT(Runes().GetEquipXueYinList(WeaponType::DualBlade), IsEmpty());
  for (const int id : {Edge, Edge2, Dew}) EXPECT_EQ(Rune(id)->CurState(), RuneState::Actived) << id;

  // Without its rune section the slot says nothing of states, so they follow from the starting
  // runes and from the items in her package.
  Spoil("testSave_0.xml", "<XueYin>", "</XueYin>", "");
  Saves().LoadAll(0);
  EXPECT_EQ(Working(), 0);
  EXPECT_EQ(Rune(Edge)->CurState(), RuneState::NotGet);
  EXPECT_EQ(Rune(Eye)->CurState(), RuneState::NotActive) << "as in a new game";
  EXPECT_EQ(Rune(Dew3)->CurState(), RuneState::NotActive) << "its item is in her package";
}

TEST_F(RuneRules, WhateverHappensHerModifiersAreThoseOfWhatSheWears) {
  // The seed is fixed, so a failing step can be reached again.
  std::mt19937 random(3);
  int stepsWithRunes = 0;
  for (int step = 0; step < Seeds(4000); ++step) {
    XueYin* rune = Rune(AllRunes[random() % std::size(AllRunes)]);
    // Relies on the order of the states: worn must come after activated.
    const bool active = rune->CurState() >= RuneState::Actived;
    const auto weapon = WeaponType(random() % 3);
    // The operation is drawn from 0 to 99, and the limits below share these out. A draw of 57, for
    // instance, falls between 55 and 63 and puts the rune on her body.
    const int slot = int(random() % 3), operation = int(random() % 100);
    if (operation < 15) {
      // Relies on the weapon items having consecutive ids in the order of the weapon types.
      for (const int id : {rune->ID(), ItemID::DualBlade + int(weapon)}) Give(id);
      for (const int id : {Stone, ItemID::Souls}) Give(id, 20);
    } else if (operation < 35) {
      // For an active rune with a successor it tries the successor. Calls that must be refused,
      // such as one for a rune not found yet, are part of the mix.
      Runes().ActiveXueYin(active && rune->Info().upgradeID ? Rune(rune->Info().upgradeID) : rune);
    } else if (operation < 55) {
      if (active) Runes().EquipXueYinByPos(slot + 1, rune, weapon);
      Weapons().ChangeWeaponPropertyBuff(Weapons().CurWeapon());  // as when she leaves the page
    } else if (operation < 63) {
      // Null is passed for a rune that isn't activated, so this case is tried too.
      Runes().EquipBaseXueYin(active ? rune : nullptr);
    } else if (operation < 66) {
      if (active) Runes().RemoveXueYinByXueYin(rune);
    } else if (operation < 69) {
      Runes().RemoveXueYinByPos(slot + 1, weapon);
    } else if (operation < 90) {
      if (Weapons().IsHadWeapon(weapon)) Weapons().ChangeWeapon(weapon);
    } else if (operation < 94) {
      Saves().SaveAll();
    } else if (operation < 99) {
      // About half the loads come after she has died, up to 79 frames of 0.1 seconds later, so
      // they hit different moments of her fall.
      if (random() % 2) {
        She().Property()->setCurHP(0);
        game.Frames(int(random() % 80), 0.1f);  // she may be falling yet, or lie with empty hands
      }
      Saves().LoadAll(slot);
    } else {
      NewGame(slot, GameLevel::Normal);
    }

    const WeaponType held = Weapons().CurWeapon();
    // The model: a rune counts if it is worn and sits on her body or on the weapon she holds. The
    // held weapon's own modifiers are added to these.
    std::vector<std::pair<EActorProperty, float>> worn, working;
    for (const int id : AllRunes)
      if (Rune(id)->CurState() == RuneState::Equiped &&
          (Rune(id)->EquipPos() == XueYin::BodySlot || Rune(id)->WT() == held))
        worn.emplace_back(EActorProperty::Lucky, Rune(id)->Info().buffValue);
    // Counted before the weapon's modifiers join the list, or nearly every step would seem to have
    // runes.
    stepsWithRunes += !worn.empty();
    if (held != WeaponType::AW) {
      ASSERT_TRUE(Weapons().IsHadWeapon(held)) << step;
      for (const auto& modifier : Weapons().WeaponBaseProperty()[size_t(held)])
        worn.emplace_back(modifier.Pro, modifier.Value);
    }
    for (const auto& modifier : Values().Modifiers()) working.emplace_back(modifier.propType, modifier.value);
    // Order doesn't matter but number does, so a modifier left behind or applied twice fails here.
    ASSERT_THAT(working, testing::UnorderedElementsAreArray(worn)) << "step " << step << ", operation " << operation;
  }
  // Guards against an empty proof: more than a quarter of the steps must have had a rune at work.
  EXPECT_GT(stepsWithRunes, Seeds(4000) / 4);
}

TEST_F(RunesInOldSaves, ComeOffWhereTheyDoNothingAndStayActivated) {
  for (const int id : Tables().GetAllXueYinID()) {
    for (const auto& [pos, weapon] : {std::pair(XueYin::BodySlot, WeaponType::AW),
                                      {1, WeaponType::DualBlade},
                                      {2, WeaponType::GreatSword},
                                      {3, WeaponType::LongBow}}) {
      SCOPED_TRACE(fmt::format("{} in slot {} of {}", id, pos, ToText(weapon)));
      Give(id);
      // Sets the state on the rune itself, past the checks that would refuse a wrong place, so
      // that the save holds what the load has to correct.
      Runes().GetXueYin(id)->SetEquip(true, pos, weapon);
      Saves().SaveAll();
      Saves().LoadAll(0);
      const XueYin& rune = *Runes().GetXueYin(id);
      // True for a base rune on her body and for any other on a weapon; the two mixed cases must
      // come off.
      const bool belongs = (pos == XueYin::BodySlot) == rune.Info().IsBase();
      EXPECT_EQ(rune.CurState(), belongs ? XueYin::State::Equiped : XueYin::State::Actived);
      EXPECT_EQ(rune.EquipPos(), belongs ? pos : XueYin::NoSlot);
      Runes().RemoveXueYinByXueYin(Runes().GetXueYin(id));
    }
  }
}

TEST(RuneTable, WeaponRunesAreListedByTierThenKind) {
  // Only weapon runes are listed, so 3, 5 and 7 are missing. The tiers run green, blue, purple. Of
  // the two blue ones 2 comes before 1, against the order of the table, so the sort doesn't keep
  // equals in place.
  XueYinData table;
  table.ReadCSV(std::string("runes\n") + Columns +
                "1,,XY_CRIT,blue,,,,,,,\n2,,XY_CRIT,blue,,,,,,,\n3,,XY_SUCK_HP,white,,,,,,,\n4,,XY_CRIT,green,,,,,,,\n"
                "5,,XY_BALANCE,white,,,,,,,\n6,,XY_ACTIVE,purple,,,,,,,\n7,,misspelt,white,,,,,,,\n");
  std::vector<int> ids;
  for (const auto& rune : table.GetNormalData()) ids.push_back(rune.templateId);
  EXPECT_THAT(ids, ElementsAre(4, 2, 1, 6)) << "equals stand as the exchanges leave them";
  // A kind that can't be read makes the rune one for her body.
  EXPECT_TRUE(table.getInfo(7).IsBase());
}
