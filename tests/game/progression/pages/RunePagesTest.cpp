/*
 * Plays through the pages on which runes are activated, upgraded, put on and taken off, and
 * through the tab of her gear. The tests give her runes, crystals and souls through the helpers of
 * RuneMenu, steer the pages by keys, pad or touch, and compare the widgets with XueYinMgr, the
 * pack and her properties. RunesByHand runs the same steps for each kind of input and also
 * measures the damage of a real blow. Pages don't notice what a test changes behind their back,
 * which is why Refresh follows such changes while a page is open.
 */
#include "engine/ui/Canvas.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/pages/runes/PropertyPage.h"
#include "game/progression/pages/runes/XueYinActivePage.h"
#include "game/progression/pages/runes/XueYinEquipPage.h"
#include "game/progression/pages/runes/XueYinPage.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/game/progression/pages/RuneMenu.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RunePages : public RuneMenu {
 protected:
  // Empty while no tip is shown, so it can be compared without asking first.
  static std::string Tip() { return Shown(UIPage::ShowTipsPage) ? Says("ShowTipsPage/words") : ""; }

  /// The entry of a rune in the list of a page.
  static Object& Entry(std::string_view page, int id) {
    // The id alone isn't enough, since the slots hold an XueyinItem too, with the id of the rune
    // in them. Inactive entries are searched as well.
    for (const XueyinItem* item : Widget(page).GetAllBelow<XueyinItem>(Object::Inactive::Included))
      if (item->ID == id && item->IsUpGrade) return item->Self();
    throw std::runtime_error(fmt::format("{} doesn't list {}", page, id));
  }
  void TapRune(std::string_view page, int id) {
    for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up})
      Point(kind, Vector2(Entry(page, id).Position()));
    game.Run(0.25f);
  }
  // The prompt opens with Cancel chosen, so agreeing takes a step to the right first. A finger
  // taps the widget named instead.
  void AnswerWith(bool isSure) {
    if (isSure) Do(Action::Right2);
    Do(Action::OK, isSure ? "PromptUI/TitlePanel/Confirm/Button" : "PromptUI/TitlePanel/Cancel/Button");
  }

  /// The figures of the page where runes are put on that have a preview.
  static std::vector<std::string> Previews() {
    std::vector<std::string> all;
    // A figure without a preview is one word, such as "10", and one with a preview has spaces,
    // such as "10 → [12]". So a space in the text tells them apart. The name of the parent goes in
    // front, as in "LBInfo 10 → [12]"; brackets mark a gain and parentheses a loss.
    for (const Text* text : Widget("XueYinEquipPage/Infos").GetAllBelow<Text>(Object::Inactive::Included))
      if (text->Self().Name().ends_with("_Info") && text->GetText().find(' ') != std::string::npos)
        all.push_back(text->Self().Parent()->Name() + " " + Plain(text->GetText()));
    return all;
  }
};

class RunesByHand : public RunePages, public testing::WithParamInterface<PlayerTest::Hand> {
 protected:
  /// What her first cut takes from a Watchman who stands still, when luck plays no part.
  float Cut() {
    auto& values = MyPlayer::Instance()->Property()->getProperty();
    // Takes a whole 1, or 100%, off her critical rate, so that the blow can't be critical. The id
    // that comes back is needed to undo this at the end.
    const int noLuck = values.addBuffValue(EActorProperty::CritRate, EBuffPropertyOperator::plus, -1);
    const Ref<Monster> foe =
        Monster::CreateMonsterTemp(++m_Foes, BaseDataMananger::Instance().GetCharacterData("QJSwordman"),
                                   MyPlayer::Instance()->Postion() + Vector3(1.3f, 0.05f, 0), false);
    foe->StartNow();
    // Waits two frames at least and 120 at most, until the foe has reached its normal state.
    for (int i = 0; i < 120 && (i < 2 || foe->ActorParm()._state != ActorState::Normal); ++i) game.Frames(1);
    // The foe stands 1.3 to her right, so she has to face that way. The AI is paused before the
    // blow, or the foe could step out of reach.
    MyPlayer::Instance()->SetActorFace(true);
    EnemyMgr::Instance().PauseAI();
    const float before = foe->Property()->getCurHP();
    Do(Action::Attack, "MobileInputView/ShowPanel/Function/Btn_J");
    game.Run(0.8f);
    const float dealt = before - foe->Property()->getCurHP();
    // The foe is removed and its death played out before the modifier is, so that the next cut
    // starts from a quiet scene.
    foe->Property()->setCurHP(0);
    game.Run(3);
    EnemyMgr::Instance().SetInFight(false);
    values.removeBuffValue(noLuck);
    return dealt;
  }
  // A finger activates with a tap on the button, while the keys and the pad have to be held for
  // about a second.
  void Activate() { Hold(m_Hand == Hand::Touch ? 0.05f : 1.2f, Detail + "ActivePanel/ActiveButton"); }
  // Keys and pad take whatever the list has chosen and ignore the id, so the caller has to know
  // that it is this rune.
  void Choose(int id) { m_Hand == Hand::Touch ? TapRune("XueYinEquipPage", id) : Do(Action::OK); }

  // Gives each foe of a test an id of its own.
  int m_Foes = 0;
};

using RuneFigureTable = RunePages;
using RuneLooks = RunePages;

}

TEST_P(RunesByHand, ARuneIsFoundActivatedWornUpgradedAndTakenOff) {
  // The chest holds Edge, Dew and the second tier of Dew, with 6 crystals and 14 souls. That pays
  // for exactly three steps: 3 souls each for the first two, and 8 for the upgrade of Dew.
  Begin(R"xml(<object name="NewInteractFactory"><NewInteractFactory/><object name="Box" template="Things/Chest">
    <PackageBoxInteractObject ID="9000"
      Script="getItem(50001,1)->getItem(50013,1)->getItem(50014,1)->getItem(41002,6)->getItem(10002,14)"/>
  </object></object>)xml");
  TakeUp(GetParam());
  Do(Action::Interaction, "MobileInputView/ShowPanel/Function/Btn_H");
  game.Run(2);
  ASSERT_EQ(Rune(Edge).CurState(), State::NotActive);

  // both are activated
  OpenRunes();
  Activate();
  // Dew heads the list and is chosen from the start, so Edge is reached by going down.
  m_Hand == Hand::Touch ? TapRune("XueYinActivePage", Edge) : Do(Action::Down2);
  Activate();
  // 14 souls less twice 3.
  EXPECT_EQ(Says("MenuPage/topPanel/showInfo/soul"), "8");

  // one goes on her body, one on the blades in her hand
  GoToEquip();
  // The page opens on the slot of her body, with the list already entered. After this the choice
  // goes down to the first slot of the blades.
  Choose(Dew);
  Do(Action::Down2);
  Do(Action::OK, Slots + "container/DBList/1/Button");
  Choose(Edge);
  EXPECT_EQ(Says("XueYinEquipPage/Infos/proData/HP_Info"), "5%");
  const float foretold = std::stof(Says("XueYinEquipPage/Infos/DBInfo/Damage_Info"));
  // Her blades do 11 without a rune, and Edge adds 20%: 11 * 1.2 = 13.2.
  EXPECT_FLOAT_EQ(foretold, 13.2f);
  Leave();
  // Measured now, as the rune is gone by the end; the comparison with the foretold figure follows
  // there.
  const float withRune = Cut();

  OpenRunes();
  Activate();
  // The upgrade takes over the slot of the tier it replaces without being put on again.
  EXPECT_EQ(XueYinMgr::Instance().BodyEquipXueyin(), &Rune(Dew + 1));
  EXPECT_FLOAT_EQ(Value(EActorProperty::SockHP), 0.08f);
  // Of the 6 crystals the upgrade took 3 and the two activations 1 each.
  EXPECT_EQ(Has(Crystals), 1);

  // a short press empties one slot, a long one all
  GoToEquip();
  Hold(0.05f, Slots + "RemoveButton");
  EXPECT_EQ(Rune(Dew + 1).CurState(), State::Actived);
  // 0.6 seconds is too long for a short press and too short for a long one, so nothing comes off.
  Hold(0.6f, Slots + "RemoveButton");
  EXPECT_EQ(Rune(Edge).CurState(), State::Equiped);
  // The long press merely asks. The runes stay on until the answer, and also after a refusal.
  for (const bool isSure : {false, true}) {
    Hold(1.2f, Slots + "RemoveButton");
    EXPECT_EQ(Rune(Edge).CurState(), State::Equiped);
    AnswerWith(isSure);
  }
  EXPECT_EQ(Rune(Edge).CurState(), State::Actived);
  const float bare = std::stof(Says("XueYinEquipPage/Infos/DBInfo/Damage_Info"));
  Leave();

  constexpr float FirstCut = 0.8f;  // of her damage
  // With the rune the cut takes about 0.8 * 13.2 = 10.56, which shows that the figure on the page
  // is the one used in a fight.
  EXPECT_NEAR(withRune, FirstCut * foretold, 0.01);
  EXPECT_NEAR(Cut(), FirstCut * bare, 0.01);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_P(RunesByHand, EveryRuneGoesOnlyWhereItActs) {
  Begin();
  TakeUp(GetParam());
  // Without an activated rune there would be nothing to open the page for.
  Own(Edge);
  OpenRunes();
  GoToEquip();
  auto& page = Page<XueYinEquipPage>(UIPage::XueYinEquipPage);
  // Six kinds of four tiers, from 50001 to 50024.
  for (int id = Edge; id < Shears + 4; ++id) {
    // Forgets the previous rune, so that the list holds the one under test and OK is sure to take
    // it.
    XueYinMgr::Instance().ResetMgr();
    Own(id);
    page.Refresh();
    for (const bool body : {true, false}) {
      SCOPED_TRACE(fmt::format("{} on her {}", id, body ? "body" : "blades"));
      while (m_Hand != Hand::Touch && page.PanelType() != XueYinEquipPage::EPanelType::SelectXueyin) Do(Action::Cancel);
      Do(body ? Action::Up2 : Action::Down2);
      Do(Action::OK, Slots + (body ? "container/DBList/Base/Button" : "container/DBList/1/Button"));
      Choose(id);
      const XueYin& rune = Rune(id);
      // Holds in both directions: a rune for the body is refused on the blades and stays
      // activated, and the other way round.
      EXPECT_EQ(rune.CurState(), rune.Info().IsBase() == body ? State::Equiped : State::Actived);
      EXPECT_EQ(Tip() == "It does nothing in this slot.", rune.Info().IsBase() != body);
      XueYinMgr::Instance().RemoveXueYinByXueYin(&Rune(id));
      page.Refresh();
      // A tip left over would be read as the answer to the next attempt.
      game.Run(2.5f);  // until the tip is gone
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Runes, RunesByHand,
                         testing::Values(PlayerTest::Hand::Keys, PlayerTest::Hand::Pad, PlayerTest::Hand::Touch),
                         [](const auto& hand) { return ToText(hand.param); });

/// He knows nothing of runes, and does what the pages offer him.
TEST_F(RunePages, TheFirstRuneIsWornByFollowingThePrompts) {
  for (const Hand hand : {Hand::Keys, Hand::Pad})
    for (const int first : {Edge, Dew}) {
      SCOPED_TRACE(fmt::format("{} by {}", first, ToText(hand)));
      Begin();
      TakeUp(hand);
      for (const auto& [item, amount] : {std::pair(first, 1), {Crystals, 6}, {int(ItemID::Souls), 14}})
        Give(item, amount);
      OpenRunes();
      const Object& clears = Widget(Slots + "RemoveButton");
      EXPECT_FALSE(clears.Active()) << "there is nothing to take off";
      // Three prompts lead to the goal: hold to activate, OK to go to the other page, and OK to
      // put the rune on.
      for (int step = 0; step < 3; ++step) {
        Shot(fmt::format("First{}By{}-{}", first, ToText(hand), step));
        const bool wakes = Widget(Detail + "ActivePanel/Promt").ActiveInTree();
        const std::string page = Shown(UIPage::XueYinEquipPage) ? "XueYinEquipPage" : "XueYinActivePage";
        // Exactly one of the two prompts may show. Both would leave a newcomer guessing, and none
        // would leave him stuck.
        EXPECT_NE(Widget(page + "/Promt/J").ActiveInTree(), wakes);
        wakes ? Hold(1.2f) : Do(Action::OK);
      }
      EXPECT_EQ(Rune(first).CurState(), State::Equiped);
      EXPECT_TRUE(clears.Active());
      Shot(fmt::format("First{}By{}-worn", first, ToText(hand)));
      Leave();
      EXPECT_TRUE(PlayGoesOn());
    }
}

TEST_F(RunePages, EscapeGoesBackAsTheOtherKeyDoes) {
  Begin();
  for (const bool wear : {false, true}) {
    std::vector<int> presses;
    for (const Action key : {Action::Cancel, Action::ESC}) {
      OpenRunes();
      if (wear) GoToEquip();
      // The reference points into the vector, which stays valid as the next element is added only
      // after the counting.
      int& count = presses.emplace_back();
      // The limit of nine ends the loop if a key fails to lead out.
      for (; Shown(UIPage::MenuPage) && count < 9; ++count) Do(key);
    }
    // Two steps lead out of the tab, and two more out of the list and slots of the page for
    // wearing.
    EXPECT_THAT(presses, ElementsAre(wear ? 4 : 2, wear ? 4 : 2));
  }
}

TEST_F(RunePages, OnlyThePageThatShowsHearsTheKeys) {
  Begin();
  XueYinMgr::Instance().EquipXueYinByPos(1, &Own(Eye), WeaponType::DualBlade);
  Own(Thunder);
  for (const int id : {Dew, Dew + 1}) Give(id);
  Give(Crystals, 20);
  Give(ItemID::Souls, 50);
  OpenRunes();
  Do(Action::OK);
  // 0.8 seconds is too short to activate Dew.
  Hold(0.8f);
  EXPECT_EQ(Rune(Dew).CurState(), State::NotActive);
  // Long enough for several activations. The second tier is in her pack and could be paid for, so
  // a hold that went on acting would take 8 more souls.
  Hold(5);
  EXPECT_EQ(Rune(Dew).CurState(), State::Actived);
  EXPECT_EQ(Has(ItemID::Souls), 47) << "one press pays once";
  // The other page clears slots by the same long hold, so Eye would have come off had that page
  // been listening.
  EXPECT_EQ(Rune(Eye).CurState(), State::Equiped);

  GoToEquip();
  Hold(2.2f);
  AnswerWith(true);
  EXPECT_EQ(Rune(Eye).CurState(), State::Actived);
  // The same in reverse: holding on the page for wearing must not buy the upgrade of Dew.
  EXPECT_EQ(Has(ItemID::Souls), 47);
}

TEST_F(RunePages, AKeyHeldForOneThingDoesNothingToAnother) {
  Begin();
  XueYinMgr::Instance().EquipXueYinByPos(1, &Own(Thunder), WeaponType::DualBlade);
  for (const int id : {Dew, Ember}) Give(id);
  Give(Crystals, 20);
  Give(ItemID::Souls, 50);
  // Each step changes what H would act on while the key is already down: the menu opens, the
  // choice moves, the page changes.
  const std::function<void()> meanwhile[] = {[&] { OpenRunes(); }, [&] { Do(Action::Right2); }, [&] { GoToEquip(); }};
  for (const auto& step : meanwhile) {
    Input::Press(Key::H);
    game.Run(0.5f);
    step();
    // Far longer than a hold needs, so a page that took over the old press would have acted by
    // now.
    game.Run(2.5f);
    Input::Release(Key::H);
    game.Run(0.5f);
    EXPECT_EQ(Has(ItemID::Souls), 50);
    EXPECT_EQ(Rune(Thunder).CurState(), State::Equiped);
  }
}

TEST_F(RunePages, WhatSheLacksIsNamedAndNothingIsTaken) {
  Begin();
  Own(Dew);
  OpenRunes();
  // The next tier costs 3 crystals and 8 souls. With 7 souls both are short: the prompt names the
  // crystals and the tip the souls. The 3 crystals leave one soul missing, and with the eighth
  // soul only the tier itself is lacking.
  const struct {
    int item, amount;
    const char *prompt, *tip;
  } steps[] = {{ItemID::Souls, 7, "(Not enough crystals)", "Not enough souls"},
               {Crystals, 3, "(Not enough souls)", "Not enough souls"},
               {ItemID::Souls, 1, "(She lacks its next tier)", "She lacks its next tier"}};
  for (const auto& [item, amount, prompt, tip] : steps) {
    Give(item, amount);
    Page<XueYinActivePage>(UIPage::XueYinActivePage).Refresh();
    EXPECT_EQ(Reads(Detail + "ActivePanel/CostPrompt"), prompt);
    Hold(0.05f);
    EXPECT_EQ(Tip(), tip);
    Hold(2.1f);
    EXPECT_EQ(Tip(), "This rune can't be activated or upgraded.");
  }
  EXPECT_EQ(Reads(Detail + "ActivePanel/BasePanel/stuff_1/ready"), "[3]/3");
  EXPECT_EQ(Reads(Detail + "ActivePanel/BasePanel/stuff_2/ready"), "[8]/8");
  // She has none of the next tier. Just the part in parentheses is red.
  EXPECT_EQ(Reads(Detail + "ActivePanel/BasePanel/UpGrade/stuff_3/ready"), "(1/)0");
  EXPECT_FALSE(Widget(Detail + "ActivePanel/Promt").Active());
  EXPECT_LT(Widget(Detail + "ActivePanel/ActiveButton").Get<CanvasGroup>().Alpha(), 0.5f);

  Give(Dew + 1);
  Page<XueYinActivePage>(UIPage::XueYinActivePage).Refresh();
  EXPECT_EQ(Reads(Detail + "ActivePanel/Info/Status"), "Can be upgraded");
  EXPECT_TRUE(Widget(Detail + "ActivePanel/Promt").Active());
  EXPECT_EQ(Widget(Detail + "ActivePanel/ActiveButton").Get<CanvasGroup>().Alpha(), 1);

  // Back to 7 souls, one short of the price.
  PackageMgr::Instance().ReduceAmount(ItemID::Souls, 1);
  Page<XueYinActivePage>(UIPage::XueYinActivePage).Refresh();
  EXPECT_EQ(Reads(Detail + "ActivePanel/Info/Status"), "Not activated") << "it speaks of the next tier";
  EXPECT_THAT(Says(Detail + "ActivePanel/Info/Effect"), testing::HasSubstr("restores 5 → 8% of her health"));
  Tap(Detail + "ActivePanel/ActiveButton");
  EXPECT_EQ(Rune(Dew + 1).CurState(), State::NotActive);
  // The refused upgrade must not have taken the crystals, though she had enough of those.
  EXPECT_EQ(Has(Crystals), 3);
}

TEST_F(RunePages, AKindShowsOnceSheHasAnyOfItsTiersAndGrowsPastThoseSheLacks) {
  Begin();
  // She has the second and the fourth tier but neither the first nor the third.
  for (const int id : {Ember + 1, Ember + 3}) Give(id);
  for (const int id : {Crystals, BlueCrystals, 41004}) Give(id, 20);
  Give(ItemID::Souls, 50);
  OpenRunes();
  EXPECT_EQ(Says(Detail + "Name"), "Ember Rune II");
  // The first tap activates tier II, after which the page offers IV because III is missing. The
  // second tap takes it, and the name stays.
  for (const char* name : {"Ember Rune IV", "Ember Rune IV"}) {
    Tap(Detail + "ActivePanel/ActiveButton");
    EXPECT_EQ(Says(Detail + "Name"), name);
  }
  EXPECT_EQ(Rune(Ember + 3).CurState(), State::Actived);
  EXPECT_EQ(Rune(Ember + 2).CurState(), State::NotGet);
}

TEST_F(RunePages, AnUpgradeTakesTheSlotOfItsRuneAndIsPaidOnceAlsoAfterAGuide) {
  Begin();
  auto& runes = XueYinMgr::Instance();
  runes.EquipBaseXueYin(&Own(Dew));
  for (const int id : {Dew + 1, Dew + 2}) Give(id);
  for (const int id : {Crystals, BlueCrystals}) Give(id, 20);
  Give(ItemID::Souls, 50);
  OpenRunes();
  EXPECT_TRUE(Entry("XueYinActivePage", Dew).Child("isUpgrade").Active());
  // Ending a guide that never ran must not connect the button a second time. The third tier is in
  // her pack too, so a doubled tap would go on to buy that.
  Page<XueYinActivePage>(UIPage::XueYinActivePage).EndGuide();
  Tap(Detail + "ActivePanel/ActiveButton");
  // 50 less 8, paid once.
  EXPECT_EQ(Has(ItemID::Souls), 42);
  EXPECT_EQ(runes.BodyEquipXueyin(), &Rune(Dew + 1));
  GoToEquip();
  EXPECT_EQ(Says(Slots + "container/DBList/Base/name"), "Dew Rune II");
  Leave();
  EXPECT_FLOAT_EQ(Value(EActorProperty::SockHP), 0.08f);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(RunePages, KeysReachEveryWeaponThatSheHasAndARuneMovesBetweenThem) {
  Begin();
  WeaponMgr::Instance().Clear();
  WeaponMgr::Instance().AcquireWeapon(ItemID::LongBow);
  XueYinMgr::Instance().EquipXueYinByPos(2, &Own(Edge), WeaponType::DualBlade);
  Give(Edge + 1);
  OpenRunes();
  GoToEquip();
  // Two steps back lead from the list to the names of the weapons, one down from the blades to the
  // bow, and two forward into its first slot and the list.
  for (const Action key : {Action::Cancel, Action::Cancel, Action::Down2, Action::OK, Action::OK}) Do(key);
  // Edge is still on the blades, so putting it on the bow takes its 20% from one weapon and gives
  // it to the other: 11 * 1.2 back to 11, and 10 * 1.2 = 12.
  EXPECT_THAT(Previews(), ElementsAre("DBInfo 13.2 → (11)", "LBInfo 10 → [12]"));
  EXPECT_TRUE(Widget("XueYinEquipPage/Infos/DBInfo").Active()) << "she sees what the other weapon loses";
  // As y points up, the figures of the blades stand below those of the bow.
  EXPECT_LT(PlaceOf("XueYinEquipPage/Infos/DBInfo").y, PlaceOf("XueYinEquipPage/Infos/LBInfo").y);
  Do(Action::Down2);
  // The next entry is Edge + 1, which she has found but not activated.
  Do(Action::OK);
  EXPECT_EQ(Tip(), "Activate this rune first.");
  Do(Action::Up2);
  Do(Action::OK);
  EXPECT_EQ(XueYinMgr::Instance().GetEquipXueYin(WeaponType::LongBow, 1), &Rune(Edge));
  // An id of 0 stands for an empty slot.
  EXPECT_EQ(Widget(Slots + "container/DBList/2").Get<XueyinItem>().ID, 0);
  EXPECT_THAT(Previews(), IsEmpty());
  EXPECT_FALSE(Widget("XueYinEquipPage/Infos/DBInfo").Active());
}

TEST_F(RuneFigureTable, ThePreviewTellsWhatWouldChange) {
  Begin();
  auto& runes = XueYinMgr::Instance();
  for (const int id : {Eye, Eye + 3, Thunder, Dew, Shears}) Own(id);
  runes.EquipXueYinByPos(1, &Own(Edge + 1), WeaponType::DualBlade);
  runes.EquipXueYinByPos(2, &Own(Eye + 2), WeaponType::DualBlade);
  runes.EquipXueYinByPos(1, &Own(Edge), WeaponType::GreatSword);
  runes.EquipBaseXueYin(&Own(Ember));
  OpenRunes();
  GoToEquip();
  Do(Action::Cancel);  // out of the list, which has a preview
  for (const auto& [path, figure] : {std::pair("GSInfo/Damage_Info", "48"),
                                     {"GSInfo/CritRate_Info", "5%"},
                                     {"LBInfo/Damage_Info", "10"},
                                     {"LBInfo/CritDamage_Info", "200%"},
                                     {"proData/Defence_Info", "5"}})
    EXPECT_EQ(Says(std::string("XueYinEquipPage/Infos/") + path), figure) << path;

  // An inSlot of 0 means an empty slot. In the fourth case Eye + 2 leaves with its 12% and Eye
  // brings 5%: 27 - 12 + 5 = 20. In the seventh, Edge adds 20% of 11 to the blades, 14.3 + 2.2 =
  // 16.5, and leaves the great sword, whose 48 falls to 40. A rune that is already on the blades
  // changes nothing by moving to another of their slots, so the second case is empty.
  const struct {
    int rune, inSlot;
    std::vector<std::string> shown;
  } cases[] = {{Edge + 1, Edge + 1, {}},
               {Edge + 1, 0, {}},
               {Eye, 0, {"DBInfo 27% → [32%]"}},
               {Eye, Eye + 2, {"DBInfo 27% → (20%)"}},
               {Eye + 3, Eye + 2, {"DBInfo 27% → [33%]"}},
               {Thunder, Eye + 2, {"DBInfo 27% → (15%)", "DBInfo 150% → [160%]"}},
               {Edge, 0, {"DBInfo 14.3 → [16.5]", "GSInfo 48 → (40)"}},
               {Edge, Edge + 1, {"DBInfo 14.3 → (13.2)", "GSInfo 48 → (40)"}},
               {Dew, Ember, {"proData 0% → [5%]", "proData 5 → (0)"}},
               {Shears, 0, {"proData 0% → [5%]"}},
               {Ember, Ember, {}}};
  RuneFigures figures(Widget("XueYinEquipPage/Infos/proData"), Widget("XueYinEquipPage/Infos"));
  for (const auto& [rune, inSlot, shown] : cases) {
    figures.SetXueYinAddInfo(Rune(rune), runes.GetXueYin(inSlot), WeaponType::DualBlade);
    EXPECT_EQ(Previews(), shown) << rune << " in place of " << inSlot;
  }
  figures.ClearAddText();
  EXPECT_EQ(Says("XueYinEquipPage/Infos/proData/Defence_Info"), "5");
}

TEST_F(RuneFigureTable, TheGearTabShowsEachWeaponByEveryHand) {
  Begin();
  // Lies in the third slot, whose name must show as soon as the great sword is chosen; its 20%
  // turns 40 into 48.
  XueYinMgr::Instance().EquipXueYinByPos(3, &Own(Edge), WeaponType::GreatSword);
  const std::string page = "PropertyPage/bg1/waikuang2/";
  for (const Hand hand : {Hand::Keys, Hand::Pad, Hand::Touch}) {
    TakeUp(hand);
    OpenMenu();
    EXPECT_EQ(Says("PropertyPage/propPanel/info_1"), "Dual Blades");
    Do(Action::Down2, "PropertyPage/propPanel/weaponSelect/GreatSword/Button");
    EXPECT_TRUE(Widget(page + "XYInfo/GSList/3/name").ActiveInTree());
    EXPECT_FALSE(Widget(page + "Infos/DBInfo").ActiveInTree());
    EXPECT_EQ(Says(page + "Infos/GSInfo/Damage_Info"), "48");
    Do(Action::Down2);
    Do(Action::Down2, "PropertyPage/propPanel/weaponSelect/prop/Button");
    EXPECT_EQ(Says("PropertyPage/propPanel/info_1"), "Ginger Tea");
    Shot("TeaBy" + ToText(hand));
    // With the tea chosen there is no weapon to describe, so the figures and runes of the last
    // weapon must be hidden again.
    EXPECT_FALSE(Widget(page + "Infos/LBInfo").ActiveInTree() || Widget(page + "XYInfo/LBList").ActiveInTree());
    Leave();
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(RuneFigureTable, AListOfPropertiesIsFilledAsFarAsItHasTexts) {
  Begin();
  Object& list = *Object::Create("List");
  // Only part of the properties gets a text, and InitLanguage and InitData have to pass over the
  // others. A name that ends in _Info receives a figure, the others a label.
  for (const char* name : {"title", "Damage", "HP_Info", "CritRate_Info", "WalkSpeed_Info"})
    Object::Create(name, &list)->Add<Text>();
  // Shown as 41: health is rounded up, so she can't read 0 while she is alive.
  MyPlayer::Instance()->Property()->setCurHP(40.2f);
  PropertyDataPage::InitLanguage(list);
  PropertyDataPage::InitData(list, false);
  std::vector<std::string> texts;
  for (const Text* text : list.GetAllBelow<Text>()) texts.push_back(Plain(text->GetText()));
  EXPECT_THAT(texts, ElementsAre("Her properties", "Attack", "(41)/100", "15%", "3"));
}

TEST_F(RuneLooks, EveryPageEmptyAndFullFitsItsTexts) {
  Begin();
  using Language = LocalSymbolData::Language;
  // Looks at the page that is open in both languages, so text that fits in one but not in the
  // other is found. Leaves the language at English.
  const auto look = [&](const std::string& name) {
    for (const Language language : {Language::Chinese, Language::English}) {
      UIManager::Instance().SetLanguage(language);
      game.Run(0.1f);
      EXPECT_THAT(BadTexts(), IsEmpty()) << name;
      Shot(name + ToText(language));
    }
  };
  // For the first round she has neither runes nor spare weapons. The end of that round hands out
  // what the second one shows.
  WeaponMgr::Instance().Clear();
  for (const int id : {ItemID::GreatSword, ItemID::LongBow}) PackageMgr::Instance().ReduceAmount(id, 1);
  for (const std::string state : {"Empty", "Full"}) {
    OpenMenu();
    look("Gear" + state);
    Do(Action::Tab);
    look("Activate" + state);
    if (state == "Full") {
      Do(Action::Down2);
      look("ActivateDone");
      Do(Action::Right2);
      Do(Action::Down2);
      Do(Action::Cancel);
      look("Titles");
      Do(Action::OK);
    }
    GoToEquip();
    for (const Action key : {Action::Cancel, Action::Down2, Action::OK, Action::Down2, Action::Right2}) Do(key);
    look("Wear" + state);
    Do(Action::OK);
    Hold(2.1f);
    Leave();
    game.Run(2);

    // 50001 % 4 is 1, so the first tier of each kind is activated, except that of Shears, and the
    // rest are merely found. The page thus has runes in several states to show.
    for (int id = Edge; id < Shears + 4; ++id) id % 4 == 1 && id != Shears ? void(Own(id)) : Give(id);
    for (const int id : {ItemID::GreatSword, ItemID::LongBow}) Give(id);
    Give(Crystals, 4);
    Give(ItemID::Souls, 7);
    XueYinMgr::Instance().EquipBaseXueYin(&Rune(Ember));
    XueYinMgr::Instance().EquipXueYinByPos(1, &Rune(Edge), WeaponType::DualBlade);
    // Slot 2 stays free, so full and empty slots stand side by side.
    XueYinMgr::Instance().EquipXueYinByPos(3, &Rune(Thunder), WeaponType::DualBlade);
  }
}

TEST_F(RuneLooks, ARuneWithoutItsRowOrIconIsShownPlainlyAndLogged) {
  // Rune 9001 has a row here but none among the items, and it refers to 9002 and 9003, which have
  // none either. It costs nothing. Rune 60001 lacks its picture instead.
  game.Write("Config/XueYinForm.csv", R"(test
ID,Name,Type,Color,Enum,Operation,Value,VitalityStone1,VitalityStoneNum,UseSoul,CanUpGrade
9001,NoRow,XY_CRIT,white,CritRate,plus,0.1,9002,0,0,9003
60001,NoIcon,XY_ACTIVE,green,Damage,plus,1,41002,1,1,0
)");
  game.Write("Config/InitXueYin.txt", "9001,60001");
  Begin();
  OpenRunes();
  // The id stands in for the name that can't be found.
  EXPECT_EQ(Says(Detail + "Name"), "9001");
  EXPECT_EQ(Reads(Detail + "ActivePanel/Info/Level"), "Tier Plain");
  for (int i = 0; i < 2; ++i) Hold(2.1f);
  GoToEquip();
  Do(Action::OK);
  EXPECT_EQ(XueYinMgr::Instance().GetEquipXueYin(WeaponType::DualBlade, 1), &Rune(9001));
  Leave();
  EXPECT_TRUE(PlayGoesOn());
  // Takes the errors out of the game while checking them. Both expected ones must be there, and
  // Each makes sure that no error of another sort hides among them.
  EXPECT_THAT(std::exchange(game.m_Errors, {}),
              testing::AllOf(testing::Contains(testing::HasSubstr("9001 has no row")),
                             testing::Contains(testing::HasSubstr("no picture Potion")),
                             testing::Each(testing::ContainsRegex("has no (row|picture)"))));
}

TEST_F(RuneLooks, TheFadeOfAnUpgradeGoesByFramesAndCanBeStopped) {
  Begin();
  Own(Dew);
  OpenRunes();
  // An object of its own over the widgets of the page, so that its ticks are counted by the test.
  XueYinDetail detail;
  detail.Init(*Widget(Detail + "Name").Parent(), Page<XueYinPage>(UIPage::XueYinPage));
  const auto alpha = [&](const char* icon) {
    return Widget(Detail + "ActivePanel/BasePanel/" + icon).Get<Image>().Color().a;
  };
  detail.ShowBGAni(1);
  for (int frame = 0; frame < 10; ++frame) detail.Tick();
  // Ten ticks of 0.02 make 0.2. The icon of the next tier fades in while that of the material
  // fades out, from 1 to 0.8.
  EXPECT_NEAR(alpha("UpGrade/icon_up"), 0.2, 1e-4);
  EXPECT_NEAR(alpha("stuff_1/Icon"), 0.8, 1e-4);
  detail.StopBgAni();
  // One more tick shows that the fade is really over: both icons stay at the values from before it
  // began.
  detail.Tick();
  EXPECT_EQ(alpha("UpGrade/icon_up"), 0);
  EXPECT_EQ(alpha("stuff_1/Icon"), 1);
}
