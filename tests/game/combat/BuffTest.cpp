/*
 * Checks buffs on the heroine and on monsters against a small table that the fixture writes
 * itself. A buff is given either directly through addBuff or by a bullet from Bringing that Strike
 * lets loose on a foe. The tests then let game time pass and compare property values, lost HP,
 * states and the AI with what the row says. Level gives fighters round numbers, 1000 HP and 10
 * damage, so the expected values can be worked out by hand.
 */
#include "game/core/MessageManager.h"
#include "game/monsters/EnemyMgr.h"
#include "tests/game/combat/Arena.h"

// Buffs come, stack, act and go, and leave nothing.

namespace {

using P = EActorProperty;
using testing::IsEmpty;

constexpr int Attack = 106008, Defence = 106009, MaxHP = 106007, CritDamage = 106011, Slow = 106018, Bleed = 106019,
              Poison = 106024, Chaos = 106023, Immune = 106025, Cleanse = 106026, Dispel = 106027;

class Buffs : public Arena {
 protected:
  // The table must be in place before the game reads it, hence the restart. All this happens in
  // the constructor because SetUp then builds the floor and the heroine in the restarted game.
  Buffs() {
    m_Game.Write("Config/BuffForm.csv", R"(buffs
ID,ClassName,InitTimes,Deadline,RefreshMode,Type,MaxTimes,P1,P2,P3,P4
106008,BuffAddATK,1,2,1,1,3,0.5,,,
106009,BuffAddDEF,1,2,2,1,3,0.5,,,
106007,BuffAddMaxHP,1,2,3,1,3,0.5,,,
106011,BuffAddCRIDamage,1,2,4,1,3,0.5,,,
106008,BuffChaos,1,2,1,1,3,0.5,,,
106012,BuffAddToughness,one,2,1,1,3,0.5,,,
106018,BuffSlowDown,1,2,3,2,3,-0.25,,,
106019,BuffBleed,1,2.5,3,2,3,0.5,,,
106024,BuffPoisoning,1,1.2,2,2,1,0.1,0.2,,
106034,BuffXueYinBleed,1,9,2,2,1,,,,
106035,BuffMCBleed,1,9,2,2,1,1,0.01,,
106016,BuffStun,1,3,2,2,1,,,,
106023,BuffChaos,1,2,2,2,1,,,,
106010,BuffReadyDef,1,1,3,1,9,,,,
106025,BuffImmuneDeBuff,1,9,2,1,1,,,,
106026,BuffRemoveAllDeBuff,1,1,2,1,1,,,,
106027,BuffRemoveAllBuff,1,1,2,2,1,,,,
106214,BuffBFZRage,1,1,2,1,1,,,,
106002,BuffDoubleSwordPassive_C,1,2,1,1,3,0.5,,,
106004,BuffBigSwordPassive_C,1,2,1,1,3,0.5,,,
106006,BuffBowPassive_C,1,2,1,1,3,0.5,,,
106032,BuffAddDamage,1,2,1,1,3,0.5,,,
106033,BuffAddDamageScaleH,1,2,1,1,3,0.5,,,
9001,BuffAddATK,1,99,1,1,1,9,,,
9002,BuffNobodyKnows,1,1,1,1,1,,,,
)");
    m_Game.Restart(EGameState_LogIn);
    // Counted right after the restart, since SetUp clears the errors when it is done.
    m_BrokenRows = std::ranges::count_if(m_Game.m_Errors, [](const std::string& line) {
      return line.find("This Config Is Error : BuffForm, row") != line.npos;
    });
  }

  static BuffSystem& Hers() { return *She().Buff(); }
  // Makes a bullet whose hit brings the buff, and returns the bullet's id for Strike, not the
  // buff's. Further attributes of the effect can be passed in more.
  int Bringing(int buff, const char* more = "") {
    return Define(fmt::format("<effect type='addBuff' targets='bullet_grenade' buffId='{}' {}/>", buff, more));
  }

  long m_BrokenRows;
};

}

// A row lasts 2 s and adds half of 8, so one request gives 12. A second at 1 s does one of four
// things: mode 1 stacks to 16 and starts the time anew, ending at 3 s; mode 2 only starts the time
// anew; mode 3 stacks but still ends at 2 s; mode 4 stays at 12 and adds the time, ending at 4 s.
TEST_F(Buffs, ASecondRequestActsByTheRefreshMode) {
  const struct {
    int id;
    P property;
    float value;  // of 8, after a second request at 1 s
    float end;    // seconds after the first
  } cases[] = {{Attack, P::Damage, 16, 3},
               {Defence, P::Defence, 12, 3},
               {MaxHP, P::HP, 16, 2},
               {CritDamage, P::CritDamage, 12, 4}};
  for (const auto& c : cases) {
    Values(She()).setValue(c.property, 8);
    Hers().addBuff(c.id);
    EXPECT_EQ(Values(She()).getValue(c.property), 12);
    m_Game.Run(1);
    Hers().addBuff(c.id);
    // Stops 0.1 s before the expected end. The 0.2 s further down lead to 0.1 s after it, so the
    // end is known to within a fifth of a second.
    m_Game.Run(c.end - 1.1f);
    EXPECT_EQ(Values(She()).getValue(c.property), c.value) << c.id;
    m_Game.Run(0.2f);
    EXPECT_FALSE(Hers().findBuffById(c.id));
    EXPECT_EQ(Values(She()).getValue(c.property), 8) << c.id;
  }
}

// Three requests give what one would. The 0.5 of the row is either added as it is, 8 to 8.5, or
// taken as a share, 8 to 12.
TEST_F(Buffs, SomeAreWorthTheSameHoweverOftenTheyCome) {
  const struct {
    int id;
    P property;
    float value;  // of 8
  } cases[] = {{BuffID::DualBlade.C, P::CritRate, 8.5f},
               {BuffID::GreatSword.C, P::Damage, 12},
               {BuffID::LongBow.C, P::CritDamage, 12},
               {106032, P::Damage, 8.5f},
               {106033, P::Damage, 12}};
  for (const auto& c : cases) {
    Values(She()).setValue(c.property, 8);
    for (int i = 0; i < 3; ++i) Hers().addBuff(c.id);
    EXPECT_EQ(Values(She()).getValue(c.property), c.value) << c.id;
    m_Game.Run(2.1f);
    EXPECT_EQ(Values(She()).getValue(c.property), 8) << c.id;
  }
}

TEST_F(Buffs, AKindReadsItsOwnRowAndStacksToItsBound) {
  for (int i = 0; i < 5; ++i) Hers().addBuff(9001);
  // Damage is 10 and each of three stacks adds half of that, which makes 25. Row 9001 names the
  // same class with a 9 and a bound of 1, but neither is used: the buff runs under the id and row
  // of its class.
  EXPECT_EQ(Values(She()).getValue(P::Damage), 25);
  EXPECT_FALSE(Hers().findBuffById(9001));
  EXPECT_EQ(Hers().findBuffById(Attack)->Times(), 3);
}

TEST_F(Buffs, ARequestForOneThatIsLeavingIsLostWithIt) {
  Monster& foe = Foe(2);
  for (const int id : {Attack, BuffID::Stun, Chaos}) foe.Buff()->addBuff(id);
  // The buffs are only marked here and leave with the next frame. What is asked for in between
  // must neither save them nor act for a moment, so the AI keeps running.
  foe.Buff()->removeAll();
  for (const int id : {Attack, BuffID::Stun, Chaos}) foe.Buff()->addBuff(id);
  EXPECT_TRUE(foe.AI()->IsRunning());
  m_Game.Frames(1);
  EXPECT_FALSE(foe.Buff()->findBuffById(Attack));
  EXPECT_EQ(Values(foe).getValue(P::Damage), Blow);
  EXPECT_FALSE(foe.IsInChaos);
}

TEST_F(Buffs, ImmunityRefusesNewDebuffsBeforeTheyAct) {
  Values(She()).setValue(P::MovingSpeed, 8);
  for (const int id : {Slow, Immune, Slow, BuffID::Stun, Chaos, Attack}) Hers().addBuff(id);
  // Slow was there before the immunity, so its second request still stacks: 8 less two quarters is
  // 4. Stun and chaos would be new and are refused, while the attack buff is no debuff and passes.
  EXPECT_EQ(Values(She()).getValue(P::MovingSpeed), 4);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  EXPECT_FALSE(She().IsInChaos);
  EXPECT_EQ(Values(She()).getValue(P::Damage), 15);

  Hers().addBuff(Cleanse);
  EXPECT_FALSE(Hers().findBuffById(Slow));
  Hers().addBuff(Slow);
  // After the cleansing Slow counts as new, so the immunity, which lasts 9 s, now refuses it.
  EXPECT_EQ(Values(She()).getValue(P::MovingSpeed), 8);
  // This takes the immunity away as well, which is why chaos can act in the next line. Dispel then
  // removes the attack buff but leaves the chaos.
  Hers().removeAllBuff();
  Hers().addBuff(Chaos);
  Hers().addBuff(Attack);
  Hers().addBuff(Dispel);
  EXPECT_TRUE(She().IsInChaos);
  EXPECT_EQ(Values(She()).getValue(P::Damage), Blow);
}

TEST_F(Buffs, WoundsBiteAtOnceAndThenAtTheirIntervals) {
  Values(She()).setValue(P::Dot_Damage, 3);
  // Total loss per case. For the last one, bites at 0, 0.3, 0.6 and 0.9 s fit into its one second,
  // and four times 3 makes 12. Poison varies, so it gets a range.
  const struct {
    int bullet, hits;
    float least, most;
  } cases[] = {{Bringing(Bleed), 1, 15, 15},
               {Bringing(Bleed), 2, 25, 25},
               {Bringing(Poison), 1, 3, 6},
               {Bringing(BuffID::RuneBleed, "time='1' spaceTime='0.3'"), 1, 12, 12}};
  for (const auto& c : cases) {
    Monster& foe = Foe(2);
    for (int i = 0; i < c.hits; ++i) Strike(She(), c.bullet);
    // Longer than any of these wounds lasts, so the whole loss is in.
    m_Game.Run(4);
    EXPECT_THAT(Lost(foe), testing::AllOf(testing::Ge(c.least), testing::Le(c.most))) << "case " << &c - cases;
    Remove(foe);
  }
}

TEST_F(Buffs, SheBleedsHalfAsMuchAtRestAndNoMoreOnceHealed) {
  struct Hud {
    void Hear(const MsgParam& news) { heard.push_back(std::get<bool>(news[0])); }
    std::vector<bool> heard;
  } hud;
  MessageManager::Instance().RegMsg("Bleed", &hud, &Hud::Hear);
  She().setGameLevel(GameLevel::Hard);
  She().BeHit(100, false);
  m_Game.Run(1.1f);
  // The blow itself took 100, and one second at rest adds 5. In a fight the next second adds 10,
  // which makes 115.
  EXPECT_EQ(Lost(She()), 105);
  EnemyMgr::Instance().SetInFight(true);
  m_Game.Run(1);
  EXPECT_EQ(Lost(She()), 115);
  // Healing the 15 that were bled away stops the wound, so the loss stays at the 100 of the blow.
  She().Property()->addCurHP(15);
  m_Game.Run(3);
  EXPECT_EQ(Lost(She()), 100);

  for (const char* end : {"setHPPercent(MC,1)", "mcFightState(false)"}) {  // a lantern, a victory
    She().BeHit(1, false);
    ScriptMgr::Instance().RunScript(end);
    const float lost = Lost(She());
    m_Game.Run(3);
    EXPECT_EQ(Lost(She()), lost) << end;
  }

  She().BeHit(1, false);
  She().readConfig();  // another game
  She().BeHit(99999, false);
  // Each start must be followed by one end before the next start. Five blows give only four pairs,
  // as the 99999 after readConfig adds none.
  EXPECT_EQ(hud.heard, std::vector({true, false, true, false, true, false, true, false}));
  // The manager was given the address of a local object, so it has to forget it before the test
  // returns.
  MessageManager::Instance().UnRegMsg("Bleed", &hud, &Hud::Hear);
}

TEST_F(Buffs, AStunOutlastsWhatInterruptsIt) {
  const int blow = Define("<effect type='suppress' targets='bullet_grenade' suppressType='hurt'/>");
  // The blow puts the first type into hurt for a while, whereas the second stays in its stun
  // throughout.
  for (const EMonsterType type : {EMonsterType::QJSwordman, EMonsterType::ZhaoWei}) {
    Monster& foe = Foe(2);
    foe.Param()._monsterType = type;
    foe.Param()._stunType = ESuppressMonsterType::StunFlu;
    foe.Buff()->addBuff(BuffID::Stun);
    m_Game.Run(1);
    EXPECT_EQ(foe._suppressMonsterType, ESuppressMonsterType::StunFlu);
    Strike(She(), blow);
    EXPECT_EQ(foe.CurActionState(), type == EMonsterType::ZhaoWei ? EActionState::stun : EActionState::hurt);
    // This leads to a little over 2.2 s of the stun's 3, when the blow has worn off and the stun
    // must show again. The 0.8 s below go just past its end.
    m_Game.Run(1.2f);
    EXPECT_EQ(foe.CurActionState(), EActionState::stun);
    EXPECT_FALSE(foe.AI()->IsRunning());
    m_Game.Run(0.8f);
    EXPECT_TRUE(foe.AI()->IsRunning());
    EXPECT_EQ(foe._suppressMonsterType, ESuppressMonsterType::Unknown);
    Remove(foe);
  }
}

TEST_F(Buffs, ABigBossIsHeavyAgainAlsoWhenAStunEndsInTheAir) {
  for (const EMonsterGrade grade : {EMonsterGrade::Ordinary, EMonsterGrade::BigBOSS}) {
    Monster& foe = Foe(2);
    foe.Param()._grade = grade;
    foe.Param()._stunType = ESuppressMonsterType::StunFlu;
    foe.Buff()->addBuff(BuffID::Stun);
    foe.SetPostion({2, 9, 0});
    // Without gravity it stays at height 9, so the stun of 3 s runs out while it is still in the
    // air.
    foe.ActionPhysicsEx()->EnableGravity(false);
    m_Game.Run(3.2f);
    EXPECT_FALSE(foe.Buff()->findBuffById(BuffID::Stun));
    // Only the big boss loses the type it had while stunned. The ordinary monster still has it up
    // there.
    EXPECT_EQ(foe._suppressMonsterType == ESuppressMonsterType::StunFlu, grade == EMonsterGrade::Ordinary);
    Remove(foe);
  }
}

TEST_F(Buffs, RageOfTheNearlyDeadDoesNotPass) {
  for (const float part : {0.2f, 0.15f}) {
    Monster& foe = Foe(2);
    foe.Property()->setCurHPPercent(part);
    foe.Buff()->addBuff(BuffID::Rage);
    // The row's time is 1 s, so at 1.5 s an ordinary end would be past. At 0.15 of its HP the foe
    // still has the extra speed of 2, at 0.2 it does not.
    m_Game.Run(1.5f);
    EXPECT_EQ(Values(foe).getValue(P::MovingSpeed), part < 0.16f ? 2 : 0);
    Remove(foe);
  }
}

TEST_F(Buffs, AMonsterGuardsAfterEnoughLightBlows) {
  Monster& foe = Foe(2);
  foe.Param().defBuffTimes = 3;
  foe.Param().defBuffTime = 5;
  foe.AI()->restartAI();
  m_Game.Run(2);
  for (int blows = 1; blows <= 3; ++blows) {
    EXPECT_NE(foe.CurActionState(), EActionState::monsterDefence);
    // The hurt state is set by hand in place of a real blow. Three rounds of 5 frames stay well
    // within the second that the buff lasts, so the requests add up.
    foe.ActionStateSystem().ChangeState(EActionState::hurt);
    foe.Buff()->addBuff(BuffID::ReadyDef);
    m_Game.Frames(5);
  }
  EXPECT_EQ(foe.CurActionState(), EActionState::monsterDefence);
  EXPECT_FALSE(foe.Buff()->findBuffById(BuffID::ReadyDef)) << "the next time a single blow would do";
}

TEST_F(Buffs, AMonsterThatHasHadEnoughInTheAirGuardsAfterItsFall) {
  Monster& foe = Foe(2);
  foe.Param().defBuffTimes = 2;
  foe.Param().defBuffTime = 5;
  Strike(She(),
         Define("<effect type='suppress' targets='bullet_grenade' suppressType='fluFalling' speed='9' flyTime='0.4' "
                "flyCurves='Thrown'/>"),
         10);
  foe.AI()->restartAI();
  ASSERT_FALSE(foe.ActionPhysicsEx()->_IsGrounded);
  // One request more than the two it needs, all while it flies. The guard has to wait, and the
  // loop below runs until the fall is over, 300 frames at most.
  for (int blows = 0; blows < 3; ++blows) foe.Buff()->addBuff(BuffID::ReadyDef);
  for (int frame = 0; frame < 300 && foe.CurActionState() == EActionState::hurt; ++frame) m_Game.Frames(1);
  EXPECT_EQ(foe.CurActionState(), EActionState::monsterDefence);
  EXPECT_TRUE(foe.ActionPhysicsEx()->_IsGrounded);
  EXPECT_EQ(foe.ActorParm()._state, ActorState::Normal) << "it still counts as lying";
}

TEST_F(Buffs, NeitherTheDeadNorTheNextLifeKeepAny) {
  Monster& foe = Foe(2);
  foe.Buff()->addBuff(Attack);
  foe.Buff()->addBuff(BuffID::Stun);
  foe.Property()->setCurHP(1);
  // Only 1 HP is left, so the death comes from within a buff while others are still on the foe.
  // The Slow that follows comes to a dead fighter and must be refused.
  Strike(She(), Bringing(Bleed));  // its first bite kills
  foe.Buff()->addBuff(Slow);
  ASSERT_EQ(foe.CurActionState(), EActionState::dead);
  for (const int id : {Attack, BuffID::Stun, Bleed, Slow}) EXPECT_FALSE(foe.Buff()->findBuffById(id)) << id;
  EXPECT_FALSE(foe.AI()->IsRunning());
  Remove(foe);

  Monster& next = Foe(2);
  Strike(She(), Bringing(Bleed));
  // Put away while it still bleeds. The foe created next must not go on bleeding from that wound.
  Remove(next);
  Monster& third = Foe(2);
  m_Game.Run(2);
  EXPECT_EQ(Lost(third), 0);
}

TEST_F(Buffs, WhatCannotBeIsLoggedByItsId) {
  EXPECT_EQ(m_BrokenRows, 2);
  // The first five act on monsters in the tests above but are refused when asked for like this on
  // her. Of the rest, 106012 has a word where a number belongs, 9002 names a class that has no
  // buff, and 4711 has no row.
  for (const int id : {Bleed, Poison, BuffID::RuneBleed, BuffID::Rage, BuffID::ReadyDef, 106012, 9002, 4711}) {
    Hers().addBuff(id);
    EXPECT_TRUE(m_Game.Logged(fmt::format("the buff {}", id)));
    EXPECT_FALSE(Hers().findBuffById(id));
  }
  EXPECT_EQ(Lost(She()), 0);
}
