/*
 * Sets the properties of both fighters, lets one template strike, and compares the health lost
 * with figures worked out by hand. Hurting builds the template for a kind of damage and a weapon,
 * Strike lands it, and Lost reads the result; the Crate stands in where the victim or the attacker
 * is a thing and not a fighter. Properties must be set before the strike. Buffs earned by one blow
 * would change the next, so loops clear them or take a new monster. The later tests cover what a
 * hit leaves besides damage: buffs, hit stop, healing, bleeding and log lines.
 */
#include "engine/scene/Classes.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/EnemyMgr.h"
#include "tests/game/combat/Arena.h"

// How much a hit hurts, and what else it leaves on both sides.

namespace {

using P = EActorProperty;

// Records each damage number it is given instead of acting on it, so both the amounts and their
// order can be compared. Its Init goes straight to that of Actor and leaves out the one of
// InteractiveItem.
class Crate : public InteractiveItem {
 public:
  void Init() override { Actor::Init(); }
  void BeHit(float damage) override { m_Hits.push_back(damage); }
  std::vector<float> m_Hits;
};
COMPONENT(Crate);

class Damages : public Arena {
 protected:
  // The template has a single effect, aimed at bullet_hitall, so neither tags nor other effects
  // influence the number. Between fighters the damage is a factor on the striker's strength; for
  // things it is the amount itself.
  int Hurting(const char* type, float damage, const char* weapon = "DualBlade") {
    return Define(fmt::format("<effect type='{}' targets='bullet_hitall' damage='{}'/>", type, damage),
                  fmt::format("disappearTime='0.05' weapon='{}'", weapon));
  }
  // The collider is added after the creation, and a frame passes before the crate is handed out,
  // so callers can strike it at once.
  Crate& Thing(float x) {
    auto parm = std::make_shared<ActorParm>();
    parm->_postion = {x, 1, 0};
    Crate& crate = *ActorObjectMgr::Instance().Create<Crate>(++m_LastID, parm);
    crate.Self().Add<BoxCollider>();
    m_Game.Frames(1);
    return crate;
  }
};

}

TEST_F(Damages, FollowTheFormula) {
  // The values are bits, so a row can combine them, as Rage | Drill does.
  enum Special { Plain, Rage = 1, Drill = 2, God = 4 };
  // With 100 damage, 5 real damage and critical damage 1.5, the plain row gives 100 - 30 + 5 = 75,
  // and 105 where defence is ignored. A critical hit multiplies before the 5 is added: 70 * 1.5 +
  // 5 = 110, or 155. The factor multiplies the whole: 75 * 2 = 150. Rage doubles too.
  const struct {
    float defence, critRate, toughness, factor;
    int special;
    float normal, real;
  } cases[] = {{30, 0, 0, 1, Plain, 75, 105},
               {30, 1.2f, 0, 1, Plain, 110, 155},
               {30, 1.2f, 1.5f, 2, Plain, 150, 210},
               {125, 0, 0, 1, Plain, -20, 105},
               {30, 0, 0, 1, Rage, 150, 210},
               {30, 0, 0, 1, Rage | Drill, 1, 1},
               {30, 0, 0, 1, Rage | Drill | God, 1000, 1000}};
  Values(She()).setValue(P::Damage, 100);
  Values(She()).setValue(P::Real_Damage, 5);
  Values(She()).setValue(P::CritDamage, 1.5f);
  for (const auto& c : cases)
    for (const bool real : {false, true}) {
      Monster& foe = Foe(2);
      She().Buff()->removeAll();  // what heavy blows earn her
      Values(She()).setValue(P::CritRate, c.critRate);
      Values(foe).setValue(P::Defence, c.defence);
      Values(foe).setValue(P::Toughness, c.toughness);
      if (c.special & Rage) foe.Buff()->addBuff(BuffID::Rage);
      She().isTest = c.special & Drill;
      She().ActorParm()._state = c.special & God ? ActorState::God : ActorState::Normal;
      Strike(She(), Hurting(real ? "realDamage" : "normalDamage", c.factor));
      EXPECT_EQ(Lost(foe), real ? c.real : c.normal) << "case " << &c - cases;
      // The critical rate must exceed the toughness, with no chance involved: 1.2 against 1.5 is
      // an ordinary hit.
      EXPECT_EQ(foe.BeCrit, c.critRate > c.toughness);
      Remove(foe);
    }
}

TEST_F(Damages, AMaskTakesMostOfWhateverSheStrikesWith) {
  for (const bool masked : {true, false})
    for (const std::string weapon : {"DualBlade", "GreatSword", "LongBow"})
      for (const char* type : {"normalDamage", "realDamage"}) {
        Monster& foe = Foe(2);
        She().Buff()->removeAll();  // what heavy blows earn her
        foe.AI()->setVariable("Masked", masked);
        Strike(She(), Hurting(type, 2, weapon.c_str()));
        // Masked, 0.36 of the damage gets through, for real damage as well as normal and with any
        // of the three weapons: 0.72 Blow of the 2 struck.
        EXPECT_NEAR(Lost(foe), (masked ? 0.36f : 1) * 2 * Blow, 0.01) << weapon << " " << type;
        Remove(foe);
      }
}

TEST_F(Damages, EachCrackInAMaskLetsMoreOfHerBlowsThrough) {
  for (const int cracks : {0, 1, 4}) {
    Monster& foe = Foe(2);
    foe.AI()->setVariable("Masked", true);
    foe.AI()->setVariable("Cracks", cracks);
    Strike(She(), Hurting("normalDamage", 2));
    // Each crack adds 0.08 to the share: one gives 0.44, four give 0.68, or 1.36 Blow here.
    EXPECT_NEAR(Lost(foe), (0.36f + 0.08f * float(cracks)) * 2 * Blow, 0.01) << cracks;
    Remove(foe);
  }
}

TEST_F(Damages, ThingsDealAndTakeTheTemplatesOwnNumber) {
  Crate& crate = Thing(2);
  const int id = Hurting("normalDamage", 7);
  // Her defence must not count against a thing's bullet: she loses the full 7, not 2.
  Values(She()).setValue(P::Defence, 5);
  Run(fmt::format("atkBulletFlyCircle(this,0,0,1.8,0,0,0,0,{})", id), &crate);
  m_Game.Frames(5);
  EXPECT_EQ(Lost(She()), 7);
  EXPECT_EQ(She().DeadBulletID, id);
  // Damage from a thing does not start a fight, unlike the monster's bullet in the next test.
  EXPECT_FALSE(EnemyMgr::Instance().isInFight());
  Strike(She(), id);
  // This effect reaches the crate as a blow of 0, so the record shows both hits in order.
  Strike(She(), Define("<effect type='weaponDestory' targets='bullet_hitall'/>"));
  EXPECT_EQ(crate.m_Hits, std::vector<float>({7, 0}));
}

TEST_F(Damages, AMonsterIsBehindTheBulletOfItsBullet) {
  Monster& foe = Foe(2);
  Run(fmt::format("atkBulletBox(this,5,6,0,1,{})", Define("", "disappearTime='1'")), &foe);
  // The first bullet hangs high above and has no effects; here it is itself the shooter of the
  // second. The damage, the kind of monster and the fight must all be traced through it to the
  // monster.
  Run(fmt::format("atkBulletFlyCircle(this,0,0,1.8,0,0,0,0,{})", Hurting("normalDamage", 2)), Bullets().at(0));
  m_Game.Frames(5);
  EXPECT_EQ(Lost(She()), 2 * Blow);
  EXPECT_EQ(She().LastBeHurtMonster, EMonsterType::QJSwordman);
  EXPECT_TRUE(EnemyMgr::Instance().isInFight());
}

TEST_F(Damages, LightBlowsMakeAMonsterWaryAndRealOnesCountForHerPassive) {
  Monster& foe = Foe(2);
  foe.Param().defBuffTime = 9;
  // Only the weapon differs between this strike and the next: the great sword does not make the
  // monster ready to guard, the bow does.
  Strike(She(), Hurting("normalDamage", 1, "GreatSword"));
  EXPECT_FALSE(foe.Buff()->findBuff(EBuffType::ReadyDef));
  Strike(She(), Hurting("normalDamage", 1, "LongBow"));
  EXPECT_TRUE(foe.Buff()->findBuff(EBuffType::ReadyDef));
  // Three tests of hers rest on this: normal damage has not begun to count for the passive, so the
  // rounds below start from none.
  EXPECT_FALSE(She().Buff()->findBuffById(BuffID::DualBlade.A));

  const int id = Hurting("realDamage", 1);
  for (const auto& [weapon, passive, raised] :
       {std::tuple(WeaponType::DualBlade, BuffID::DualBlade, EActorProperty::CritRate),
        {WeaponType::GreatSword, BuffID::GreatSword, EActorProperty::Damage},
        {WeaponType::LongBow, BuffID::LongBow, EActorProperty::CritDamage}}) {
    WeaponMgr::Instance().ChangeWeapon(weapon);
    Values(She()).setValue(raised, 1);
    const float before = Values(She()).getValue(raised);
    // The property must stay unchanged before each of the maxTimes hits and rise with the last.
    // With a maximum of 3, hits one and two change nothing and the third raises it.
    for (int hits = BaseDataMananger::Instance().GetBuffInfo(passive.A).maxTimes; hits > 0; --hits) {
      EXPECT_EQ(Values(She()).getValue(raised), before) << passive.A;
      Strike(She(), id);
    }
    EXPECT_GT(Values(She()).getValue(raised), before) << passive.A;
    // A further hit while the raise lasts must not begin a new count. Seven seconds later the
    // raise itself is over.
    Strike(She(), id);
    EXPECT_FALSE(She().Buff()->findBuffById(passive.A));
    m_Game.Run(7);
    EXPECT_EQ(Values(She()).getValue(raised), before) << passive.A;
  }
}

TEST_F(Damages, HitStopHoldsFightersButNoShot) {
  Monster& foe = Foe(2);
  Strike(She(),
         Define(R"x(<effect type="suppress" targets="bullet_grenade" suppressType="retreat" distance="2" time="0.2"/>
                           <effect type="poseHit" targets="bullet_grenade" time="0.3" shakeH="(0.1,0.05,2)"/>)x"));
  She().SetActorFace(false);
  Shoot(She(), Define(""));
  const double clipTime = foe.Animation()->Skeleton()->TrackTime();
  // Eight frames lie well inside the hold of 0.3 seconds. The monster's clip and place stand
  // still, while her shot to the left flies on past -2.5.
  m_Game.Frames(8);
  EXPECT_EQ(foe.Animation()->Skeleton()->TrackTime(), clipTime);
  EXPECT_NEAR(foe.Postion().x, 2, 0.01f);
  EXPECT_LT(Bullets().at(0)->Postion().x, -2.5f);
  m_Game.Run(1.5f);
  // The push of 2 is put off, not lost: once the hold ends it carries the monster from 2 to about
  // 4.
  EXPECT_NEAR(foe.Postion().x, 4, 0.6f);
  EXPECT_EQ(foe.CurActionState(), EActionState::stand);
}

TEST_F(Damages, APerfectBlockHealsAndWithARuneKillsAllButBosses) {
  Monster &foe = Foe(9, "QJShieldMan"), &boss = Foe(12);  // a fan saves nobody
  boss.Param()._grade = EMonsterGrade::BigBOSS;
  She().Property()->setCurHP(100);
  Values(She()).setValue(P::SockHP, 0.1f);
  Values(She()).setValue(P::Dot_Damage, 1);
  Values(She()).setValue(P::Hit_Kill, 1);
  // No attacker is recorded at this point, so the kill chance of 1 has nobody to fall on. The
  // healing and the bullet 1001101 must come all the same.
  Run("perfectBlock(this)", &She());  // of a trap's bolt
  EXPECT_EQ(She().Property()->getCurHP(), 201);
  EXPECT_TRUE(Bullet::GetBullet(She().ActorParm().ID, 1001101, 1));

  She().ReBoundActor = &boss;
  Run("perfectBlock(this)", &She());
  EXPECT_EQ(Lost(boss), 0);

  // each failure makes the next try likelier
  She().ReBoundActor = &foe;
  Values(She()).setValue(P::Hit_Kill, 0.001f);
  // Each failure adds 0.1 to the chance, so after ten it is 0.001 + 1.0 and the eleventh try
  // cannot fail. That is why the loop may stop at 10, and the offset returns to 0 after the kill.
  for (int tries = 0; tries <= 10 && Lost(foe) == 0; ++tries) {
    EXPECT_NEAR(Values(She()).getValue(P::Hit_Kill_Offset), 0.1f * float(tries), 0.001f);
    Run("perfectBlock(this)", &She());
  }
  EXPECT_EQ(foe.CurActionState(), EActionState::dead);
  EXPECT_EQ(Values(She()).getValue(P::Hit_Kill_Offset), 0);
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(Damages, WithItsRuneAPerfectBlockMakesThoseAroundHerBleed) {
  Monster &striker = Foe(1.8f), &behind = Foe(-1.8f, "QJShieldMan"), &far = Foe(-6);
  Values(She()).setValue(P::Dot_Damage, 3);
  She().ActorParm()._state = ActorState::Rebound;
  Strike(striker, Define(Damage));
  m_Game.Run(7);
  // The bleeding takes 3 five times, 15 in all, and has run out within the seven seconds. The
  // monster at -6 is too far away to bleed.
  EXPECT_EQ(Lost(behind), 5 * 3);
  EXPECT_GT(Lost(striker), Lost(behind)) << "her answer comes on top";
  EXPECT_EQ(Lost(far), 0);
}

TEST_F(Damages, TheBulletLogTellsAHitFromBeginningToEndWhileItIsOn) {
  Foe(2);
  const int id = Hurting("normalDamage", 2);
  for (const char* line : {"outputBulletLog(true)", "outputBulletLog(false)"}) {
    Run(line, &She());
    Strike(She(), id);
  }
  using testing::HasSubstr;
  // The list must match in number and order, so it also proves that the second strike, made with
  // the log off, added nothing. The damage is logged as the 20 dealt, not as the template's factor
  // of 2.
  EXPECT_THAT(m_Game.m_Errors,
              testing::ElementsAre(HasSubstr(fmt::format("Bullet Create Success,AssetId = '{}'", id)),
                                   HasSubstr("Bullet hit something ,"), HasSubstr("Bullet Effect Count = '1'"),
                                   HasSubstr("Damage = '20'"), HasSubstr("Bullet Destroy,")));
}
