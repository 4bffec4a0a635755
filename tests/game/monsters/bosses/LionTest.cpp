/*
 * Describes the Lion for the tests that all bosses share and tries out his hall, where the fight
 * advances by what is broken. Both props have to fall for the second stage and all five pillars
 * for the third; Advance does this by id and then waits for the matching variable of his AI.
 * PillarHall only enters the hall, so each test calls him when it is ready. The tests read his
 * clip, his skin, his AI variables and the state of the things, and let time pass with Pass or
 * Endure.
 */
#include "engine/base/Random.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/combat/BuffSystem.h"
#include "game/levels/interactables/BFZStickStageOne.h"
#include "game/monsters/AIController.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/bot/BossFight.h"

namespace {

using EState = InteractiveItem::EState;

// The ids follow one another without a gap, and loops depend on that: LeftProp to LastPillar
// covers all seven things that can be broken.
constexpr int LeftProp = 500013, RightProp = 500014, FirstPillar = 500015, LastPillar = 500019, Screen = 200;
constexpr int ShakesItOff = 106028;  // the buff that ends his immunity, as he comes to a pillar

InteractiveItem& Thing(int id) { return *Ref(ActorObjectMgr::Instance().Get<InteractiveItem>(id)); }

// Three blows bring down a whole prop or pillar. On one whose time has not come they do nothing.
void Break(int id) {
  for (int hit = 0; hit < 3; ++hit) Thing(id).BeHit(0);
}

bool Reaches(BossFight& fight, const char* stage) {
  return fight.Endure(5, [&] { return fight.Boss().AI()->getVariable<bool>(stage); });
}

// Any stage other than 2 means the five pillars. They cannot be broken in the first stage, so the
// second has to be reached before the third is asked for.
void Advance(BossFight& fight, int stage) {
  for (int id = stage == 2 ? LeftProp : FirstPillar; id <= (stage == 2 ? RightProp : LastPillar); ++id) Break(id);
  EXPECT_TRUE(Reaches(fight, stage == 2 ? "StageTwo" : "StageThree"));
}

const BossCase TheLion{.level = 3,
                       .part = 3,
                       .id = 75,
                       .approach = {497.5f, -0.84f},
                       .left = 485,
                       .right = 513,
                       .stages = 3,
                       .skills = {{"W1_bite", 1, 3, 0.8f},
                                  {"W1_stomp", 1, 3, 1.3f},
                                  {"W1_ball", 1, 7, 1.1f},
                                  {"W1_rush", 2, 6, 0.2f},
                                  {"W1_pant", 2, 6},
                                  {"W1_rage", 3, 6},
                                  {"W1_pounce", 3, 7, 1.2f}},
                       .advance = Advance};

class PillarHall : public BossFight {
 protected:
  void SetUp() override {
    Enter(TheLion);
    Random::Seed(1);
  }
  void Pass(float seconds) {
    Endure(seconds, [] { return false; });
  }
  float Life() const { return Boss().Property()->getCurHPPercent(); }
  const std::string& Mask() const { return Boss().Animation()->Skeleton()->m_Skin; }
  static float Ring() { return UIManager::Instance().GetIconHold()->FillAmount(); }
  // Compares addresses, so another thing within her reach does not count.
  static bool InReach(int id) { return She().InReach(EInteractState::InStick) == &Thing(id); }

  /// In the second stage, with a Lion who stands where he is.
  void BeginWithPillars() {
    Call();
    AdvanceTo(2);
    EXPECT_TRUE(Endure(10, [&] { return Boss().CurActionState() == EActionState::stand; }));
    Boss().Buff()->addBuff(ShakesItOff);
    Boss().AI()->destoryBT();
    Boss().PushByCollider(false);
    Pass(1);
  }
};

}

TEST_AS_EVERY_BOSS(Lion, TheLion);

TEST_F(PillarHall, ThePillarsAreSpokenOfWhenTheyCanBeStruck) {
  // An absent or hidden caption page counts as silence.
  const auto voice = [] {
    const auto* captions = UIManager::Instance().GetUIPage<UIPageBase>(UIPage::CaptionPage);
    return captions && captions->Active() ? captions->Self().Child("buttom/Lines").Get<Text>().GetText() : "";
  };
  Call();
  ASSERT_TRUE(Endure(5, [&] { return !voice().empty(); }));
  const std::string ofTheProps = voice();
  for (const int prop : {LeftProp, RightProp}) {
    // As long as a prop stands, 8 seconds may bring no other words than the first ones. Only after
    // both are broken must a new text come.
    EXPECT_FALSE(Endure(8, [&] { return !voice().empty() && voice() != ofTheProps; })) << prop;
    Break(prop);
  }
  EXPECT_TRUE(Endure(8, [&] { return !voice().empty() && voice() != ofTheProps; }));
}

TEST_F(PillarHall, NothingBreaksBeforeItsTime) {
  for (const Key key : {Key::L, Key::J, Key::J, Key::J, Key::K}) Press({key, key});
  Call();
  Break(FirstPillar);
  Put(Thing(LastPillar).Postion().x);
  Pass(1);
  // Neither her strikes before the call nor three blows at a pillar in the first stage may have
  // changed any of the seven.
  for (int id = LeftProp; id <= LastPillar; ++id) EXPECT_EQ(Thing(id).State, EState::Orignal) << id;
  EXPECT_FALSE(InReach(LastPillar));
  EXPECT_FLOAT_EQ(Thing(LastPillar).Postion().z, 0.45f);
  AdvanceTo(2);
  Put(Thing(LastPillar).Postion().x);
  Pass(0.1f);
  EXPECT_TRUE(InReach(LastPillar));
}

TEST_F(PillarHall, WhereHeFirstRestsHisPillarIsReachedFromBothSides) {
  Call();
  for (const int prop : {RightProp, LeftProp}) {
    // Each prop is broken only while he idles, the right one before the left, so that he sets out
    // in the same way each time.
    EXPECT_TRUE(Endure(5, [&] { return Clip() == "W1_idle_1"; }));
    Break(prop);
    Put(489.5f);
    Pass(prop == RightProp ? 4 : 1);
  }
  ASSERT_TRUE(Endure(30, [&] { return Clip() == "W1_pant"; }));
  for (const float side : {-2.0f, 2.0f}) {
    Put(Boss().Postion().x + side);
    Pass(0.1f);
    // From two steps to his left she walks right, and from two to his right she walks left. His
    // body must not keep her from the pillar on either side.
    EXPECT_TRUE(Endure(1, [] { return InReach(FirstPillar); }, {side < 0 ? Key::D : Key::A})) << side;
  }
}

TEST_F(PillarHall, EachPropDropsStonesOnHim) {
  Call();
  Put(508);
  Break(RightProp);
  Pass(1.5f);
  Shot("LionUnderTheLoft", {960, 540});
  EXPECT_EQ(Clip(), "W1_cower");
  EXPECT_NEAR(Life(), 0.94, 0.01);
  Break(RightProp);  // it is broken already
  Pass(5);
  // Breaking the same prop twice does not stand in for the other one.
  EXPECT_FALSE(Boss().AI()->getVariable<bool>("StageTwo"));
  Break(LeftProp);
  EXPECT_TRUE(Reaches(*this, "StageTwo"));
  // Each load of stones costs him between five and six hundredths of his life: 0.94 after the
  // first, 0.89 after the second.
  EXPECT_NEAR(Life(), 0.89, 0.01);
}

TEST_F(PillarHall, HeRunsFromPillarToPillarAndRestsMostlyNearHer) {
  Call();
  AdvanceTo(2);
  int near = 0;
  std::set<int> visited;
  for (int rest = 0; rest < 8; ++rest) {
    // Waiting for the pawing before the panting makes each round a new rest. She is held at 511.5
    // all the while.
    for (const char* clip : {"W1_paw", "W1_pant"}) ASSERT_TRUE(Endure(20, [&] { return Put(511.5f), Clip() == clip; }));
    const float x = Boss().Postion().x;
    // The pillars stand 4 apart, so his distance from the first gives the number: 8.3 away is
    // 2.075 steps, rounded to 2, which means 500017.
    const int pillar = FirstPillar + int(std::lround((x - Thing(FirstPillar).Postion().x) / 4));
    EXPECT_NEAR(x, Thing(pillar).Postion().x, 0.6);
    visited.insert(pillar);
    // Near is within 7 of her, and at least five of the eight rests have to be.
    near += x > 504.5f;
  }
  EXPECT_GE(visited.size(), 2);
  EXPECT_GE(near, 5);
}

TEST_F(PillarHall, APullTakesWhatIsLeftOfThePillarAndItsStonesStunHim) {
  BeginWithPillars();
  const float life = Life();
  Put(Thing(FirstPillar).Postion().x + 0.6f);
  Pass(0.2f);
  m_Bot.Wait(0.6f, {Key::H});
  // A whole pillar takes 1.4 seconds, so the ring is at about 0.43 after 0.6.
  EXPECT_NEAR(Ring(), 0.6 / 1.4, 0.05);
  Shot("Pull", {960, 540});
  m_Bot.Wait(0.6f);
  EXPECT_EQ(Ring(), 0);

  m_Bot.Wait(0.05f, {Key::H});
  // Letting go has emptied the ring, but what was pulled off stays off: the next pull begins at
  // about a third. The other two thirds take some 0.93 seconds, so one second in all is enough.
  EXPECT_NEAR(Ring(), 1.0 / 3, 0.1);
  m_Bot.Wait(0.95f, {Key::H});
  EXPECT_EQ(Thing(FirstPillar).State, EState::WaitForDie);
  EXPECT_FALSE(She().InReach(EInteractState::InStick));
  EXPECT_FALSE(Thing(FirstPillar).Self().TryChild("destory(Clone)"));

  // there is time to get to the next one
  const float hers = She().Property()->getCurHP();
  m_Bot.Until("get away", 2, [&] { return m_Bot.Frame({Key::D}), InReach(FirstPillar + 1); });
  m_Bot.Wait(0.8f);
  Shot("Stunned", {960, 540});
  // She has reached the next pillar before the stones come down, so they cost only him life.
  EXPECT_EQ(She().Property()->getCurHP(), hers);
  EXPECT_LT(Life(), life - 0.05f);
  EXPECT_EQ(Boss().CurActionState(), EActionState::stun);
}

TEST_F(PillarHall, WhoHoldsTheKeyPullsAsSoonAsSheCan) {
  BeginWithPillars();
  int pillar = FirstPillar;
  // Each call uses up one pillar. The given action leaves her in an awkward state, and then merely
  // holding H has to bring the pillar down within 3 seconds.
  const auto pullsAfter = [&](const auto& before) {
    SCOPED_TRACE(pillar);
    Put(Thing(pillar).Postion().x + 0.6f);
    Pass(0.2f);
    before();
    EXPECT_TRUE(Endure(3, [&] { return Thing(pillar).State == EState::WaitForDie; }, {Key::H}));
    Pass(2.5f);
    ++pillar;
  };
  pullsAfter([&] { m_Bot.Wait(0.2f, {Key::Space}); });
  pullsAfter([&] {
    m_Bot.Wait(0.6f, {Key::H});
    m_Bot.Wait(0.05f);
  });
  pullsAfter([&] {
    m_Bot.Wait(0.6f, {Key::H});
    // Being hurt in the middle of a pull empties the ring at once, yet the key goes on being held
    // from there.
    She().ActionStateSystem().ChangeState(EActionState::hurt);
    EXPECT_EQ(Ring(), 0);
  });
}

TEST_F(PillarHall, EachPillarThatHeRestsAtStunsHim) {
  Call();
  AdvanceTo(2);
  std::set<int> standing{500015, 500016, 500017, 500018, 500019};
  const auto pillar = [&] {
    return FirstPillar + int(std::lround((Boss().Postion().x - Thing(FirstPillar).Postion().x) / 4));
  };
  // Ends with two pillars standing, after he has been stunned three times.
  while (standing.size() > 2) {
    ASSERT_TRUE(Endure(90, [&] { return Clip() == "W1_pant" && standing.contains(pillar()); }));
    // The pillar is worked out anew from his position, and no frame passes before the erase, so
    // both lines mean the same one.
    Break(pillar());
    standing.erase(pillar());
    ASSERT_TRUE(Endure(3, [&] { return Boss().CurActionState() == EActionState::stun; }));
  }
}

TEST_F(PillarHall, HeKeepsToThePillarsThatStandAndWithTheLastHisMaskBreaks) {
  Call();
  AdvanceTo(2);
  for (int id = FirstPillar; id < LastPillar; ++id) Break(id);
  // He must be seen not panting before he is seen panting, so a rest that had begun before the
  // pillars fell does not count as one of the two.
  for (int rest = 0; rest < 2; ++rest)
    for (const bool pants : {false, true}) ASSERT_TRUE(Endure(20, [&] { return (Clip() == "W1_pant") == pants; }));
  EXPECT_NEAR(Boss().Postion().x, Thing(LastPillar).Postion().x, 0.6);
  EXPECT_TRUE(Boss().AI()->getVariable<bool>("Masked"));
  // One crack for each of the four broken pillars. The fifth does not crack the mask further but
  // tears it.
  EXPECT_EQ(Boss().AI()->getVariable<int>("Cracks"), 4);
  EXPECT_EQ(Mask(), "cracked");
  Break(LastPillar);
  EXPECT_TRUE(Endure(1, [this] { return Clip() == "W1_torn"; }));
  EXPECT_FALSE(Boss().AI()->getVariable<bool>("Masked"));
  EXPECT_EQ(Mask(), "torn");
  Pass(1);
  Shot("LionUnmasked", {960, 540});
}

TEST_F(PillarHall, HisMaskBreaksWithTheLastThirdOfHisLife) {
  Call();
  Boss().Property()->setCurHPPercent(0.33f);
  EXPECT_TRUE(Endure(5, [this] { return Clip() == "W1_torn"; }));
  AdvanceTo(2);
  Break(FirstPillar);
  Pass(2);
  // The pillar broken after the mask came off must not put the cracked one back on.
  EXPECT_EQ(Mask(), "torn");
}

TEST_F(PillarHall, HeRagesInWhateverOrderAndHoweverFastThePillarsFall) {
  // From no time at all between two breaks, over a sixtieth of a second, to a pause long enough
  // for things to fall.
  for (const float pause : {0.0f, 1 / 60.0f, 0.6f, 2.0f}) {
    SCOPED_TRACE(pause);
    Enter(TheLion);
    Call();
    Break(RightProp);
    Pass(pause);
    Break(LeftProp);
    ASSERT_TRUE(Reaches(*this, "StageTwo"));
    std::vector<int> left{500015, 500016, 500017, 500018, 500019};
    while (!left.empty()) {
      // The screen has to be there before each pillar is broken and may go only after the last.
      EXPECT_TRUE(Thing(Screen).Self().Active());
      const auto next = left.begin() + Random::Int(0, int(left.size()));
      Break(*next);
      left.erase(next);
      Pass(pause);
    }
    EXPECT_TRUE(Endure(15, [&] { return Boss().AI()->getVariable<bool>("isRaging"); }));
    EXPECT_TRUE(Boss().AI()->getVariable<bool>("StageThree"));
    EXPECT_FALSE(Thing(Screen).Self().Active());
  }
}

TEST_F(PillarHall, WhatFallsAfterHimFindsNobody) {
  Call();
  AdvanceTo(2);
  for (int id = FirstPillar; id <= LastPillar; ++id) Break(id);
  ScriptMgr::Instance().RunScript("clearAllScript()");  // so that the stones outlast him
  ScriptMgr::Instance().RunScript("removeMonster(75)");
  Pass(5);
  // The falling stones clear the screen away even when there is no Lion left for them to strike.
  EXPECT_FALSE(Thing(Screen).Self().Active());
}

TEST_F(PillarHall, HeStaysDeadAndTheHallCanBeCrossedAgain) {
  Call();
  Boss().BeHit(Boss().Property()->getMaxHP(), false);
  Pass(7);
  EXPECT_FALSE(Monster::Find(79));
  She().Property()->setCurHP(0);
  game.Run(7);
  m_Bot.Arrive();
  m_Bot.GoTo(490);
  // She crosses the hall both ways, so she also passes the middle, and still he does not come
  // back.
  m_Bot.GoTo(510);
  EXPECT_FALSE(Monster::Find(75));
}

TEST_F(PillarHall, WhatTheFightHasBrokenStaysSo) {
  // One round leaves four pillars standing and the other none, since the hall has to remember
  // either.
  for (const int lastBroken : {FirstPillar, LastPillar}) {
    Enter(TheLion);
    Call();
    AdvanceTo(2);
    for (int id = FirstPillar; id <= lastBroken; ++id) Break(id);
    Pass(2);
    Boss().BeHit(Boss().Property()->getMaxHP(), false);
    Pass(7);
    // Her death brings her back into the hall, and what is checked below has to have outlasted
    // that.
    She().Property()->setCurHP(0);
    game.Run(7);
    m_Bot.Arrive();
    // The props have lower ids than the pillars, so one comparison with the last broken id covers
    // both kinds. In the first round 500013 to 500015 are broken and 500016 to 500019 whole.
    for (int id = LeftProp; id <= LastPillar; ++id)
      EXPECT_EQ(Thing(id).Animation()->CurAniName(), id <= lastBroken ? "idle_04" : "idle_01") << id;
    for (const char* whole : {"PropsAtRest", "LoftLoad"}) EXPECT_FALSE(Object::Find(whole)) << whole;
    EXPECT_EQ(Thing(Screen).Self().Active(), lastBroken != LastPillar);
    Shot("HallAfterwards", {960, 540});
  }
}
