/*
 * Drives bullets through script commands and the Arena helpers, steps the game by frames or
 * seconds, and reads the outcome from lost health, actor states and the list of live bullets. In
 * most tests a template is defined first, and its number is then given to Strike, Shoot or a
 * script line, so fighters and templates have to exist before the bullet does. The contact tests
 * ask who is hit and what a hit sets off; the life tests ask when a bullet ends and what remains
 * of it. Bullets, actors and effects sit in shared managers, so cases in a loop clear up or wait
 * before the next one starts. The last test plays a whole fight through key presses alone.
 */
#include <malloc.h>

#include "engine/scene/Time.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/combat/bullets/BulletFilterBase.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/presentation/effects/EffectManager.h"
#include "tests/game/combat/Arena.h"
#include "tests/support/PlayerTest.h"

// Whom a bullet meets, what it does then, and how it ends.

extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

namespace {

using testing::IsEmpty;
using testing::SizeIs;
using Contacts = Arena;
using BulletLife = Arena;
using Fights = PlayerTest;

// The weak symbol has a null address unless a sanitizer runtime is linked in. With one, its
// allocator serves the heap and its own count is the one to read; without one, the C library's
// figure for bytes in use is taken.
size_t HeapInUse() {
  return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks;
}

// Adds the length of this list to the counts of each object's children, so the whole tree is
// covered. The default argument is evaluated anew at each call without arguments, so every such
// count starts from the current roots.
size_t CountObjects(const std::vector<Object*>& objects = Object::Roots()) {
  size_t count = objects.size();
  for (const Object* object : objects) count += CountObjects(object->Children());
  return count;
}

}

TEST_F(Contacts, TheVictimsStateAndTheBulletsFlagsDecide) {
  using enum ActorState;
  // Each row is one blow on her: her state, extra template attributes, and whether it costs one
  // Blow. The pairs show that an attribute opens one state only: ignoreInvincible gets through
  // Invincible but not through God.
  const struct {
    ActorState state;
    const char* flags;
    bool hurts;
  } cases[] = {{Normal, "", true},
               {God, "ignoreInvincible='true'", false},
               {Invincible, "", false},
               {Invincible, "ignoreInvincible='true'", true},
               {FallOnGround, "", false},
               {FallOnGround, "hitGround='true'", true},
               {Rebound, "", false},
               {Rebound, "noRebound='True'", true},
               {Normal, "control='true'", false}};
  Monster& foe = Foe(2);
  for (const auto& c : cases) {
    // Every row expects exactly 0 or one Blow, so loss from the row before must not be counted in
    // this one. Both fighters also go back to their places, since a hit may have moved them.
    Level(She());
    She().SetPostion({0, Floating, 0});
    foe.SetPostion({2, Floating, 0});
    She().ActorParm()._state = c.state;
    Strike(foe, Define(Damage, fmt::format("disappearTime='0.05' {}", c.flags)));
    EXPECT_EQ(Lost(She()), c.hurts ? Blow : 0) << ToText(c.state) << " " << c.flags;
    m_Game.Run(1.5f);
  }
}

TEST_F(Contacts, EachVictimIsHitOnceByEachBulletAndItsOwnerNever) {
  // The last two numbers of the box below are its reach along x, from -0.5 to 3. It holds the
  // monsters at 1.5 and 2.8 and also her at 0, while the one at -2 stays outside.
  Monster &near = Foe(1.5f), &far = Foe(2.8f), &behind = Foe(-2);
  const int id = Define(
      std::string(Damage) + R"x(<effect type="poseHit" targets="bullet_grenade" time="0.1" shakeH="(0.1,0.05,2)"/>)x",
      "disappearTime='0.5'");
  Run(fmt::format("atkBulletBox(this,0.5,2,-0.5,3,{})", id), &She());
  m_Game.Frames(5);
  // Leaving and coming back takes ten frames, well within the bullet's half second, so the monster
  // enters the same bullet twice. Its loss must stay at one Blow.
  near.SetPostion({6, Floating, 0});
  m_Game.Frames(5);
  near.SetPostion({1.5f, Floating, 0});
  m_Game.Run(1);
  EXPECT_EQ(Lost(near), Blow);
  EXPECT_EQ(Lost(far), Blow);
  EXPECT_EQ(Lost(behind) + Lost(She()), 0);
  // A new bullet from the same template hits the same monster again: the memory of who was hit
  // belongs to the bullet, not to the template number.
  Strike(She(), id);
  EXPECT_EQ(Lost(near), 2 * Blow);
}

TEST_F(Contacts, ABlockTakesTheBlowAndAPerfectOneTurnsHerToWhoStruck) {
  Monster& foe = Foe(-2);
  const int id = Define(Damage);
  She().Block();
  // The state is set by hand so that the result does not hang on how many frames the block has
  // run. Normal during a block gives the plain block, Rebound further down gives the perfect one.
  She().ActorParm()._state = ActorState::Normal;
  Strike(foe, id, 2);
  EXPECT_EQ(She().Animation()->CurAniName(), "mcBlockHit");
  m_Game.Run(1.5f);

  She().ActorParm()._state = ActorState::Rebound;
  Strike(foe, id, 2);
  EXPECT_EQ(She().Animation()->CurAniName(), "mcBlockPer_1");
  EXPECT_EQ(She().ReBoundActor, &foe);
  // The monster stands at -2, so a perfect block has to turn her left.
  EXPECT_FALSE(She().FaceRight());
  EXPECT_EQ(Lost(She()), 0);
}

TEST_F(Contacts, ABlockThatIsCutShortThrowsNothingBack) {
  She().Block();
  // Four frames into the block she is in Rebound by herself. The assertion matters: without that
  // state the blow would hurt her anyway and the test would show nothing about the stun.
  m_Game.Frames(4);
  ASSERT_EQ(She().ActorParm()._state, ActorState::Rebound);
  She().Buff()->addBuff(BuffID::Stun);
  Strike(Foe(2), Define(Damage));
  EXPECT_EQ(Lost(She()), Blow);
}

TEST_F(Contacts, APerfectBlockThatIsCutShortProtectsNoLonger) {
  Monster& foe = Foe(2);
  const int id = Define(Damage);
  She().Block();
  m_Game.Frames(4);
  Strike(foe, id, 3);
  ASSERT_EQ(She().ActorParm()._state, ActorState::Invincible);
  // Leaving the block for another action has to take the Invincible state with it. The later blow
  // from the same template costs one Blow, which it would not do if the state had stayed.
  She().ActionStateSystem().ChangeState(EActionState::healUp);
  m_Game.Run(1);
  Strike(foe, id);
  EXPECT_EQ(Lost(She()), Blow);
}

TEST_F(Contacts, ABlowThatGoesThroughHerRollIsAnsweredByHerBlades) {
  Monster& foe = Foe(2);
  WeaponMgr::Instance().ChangeWeapon(WeaponType::GreatSword);
  // She rolls with the great sword in hand, and the blow arrives during the roll. It costs her
  // nothing, starts the second roll clip and puts the dual blades in her hand.
  She().Roll();
  Strike(foe, Define(Damage), 2);
  EXPECT_EQ(She().Animation()->CurAniName(), "W1_roll_2");
  EXPECT_EQ(WeaponMgr::Instance().CurWeapon(), WeaponType::DualBlade);
  EXPECT_EQ(Lost(She()), 0);
}

TEST_F(Contacts, WhoWaitsForAReboundHearsOfItInsteadOfBeingHurt) {
  struct Ear {
    void Hear(Character*) { ++heard; }
    int heard = 0;
  } ear;
  Monster& foe = Foe(2);
  foe.Buff()->addBuff(BuffID::Rebound);
  foe.BeHitEvent.Add(&ear, &Ear::Hear);
  // The noRebound attribute lets a blow hurt a victim whose state is Rebound, as the first test
  // shows. A victim with the Rebound buff is different: the listener is called once and no health
  // is lost.
  Strike(She(), Define(Damage, "disappearTime='0.05' noRebound='true'"));
  EXPECT_EQ(ear.heard, 1);
  EXPECT_EQ(Lost(foe), 0);
}

TEST_F(Contacts, GroupsGoByTheTagsOfBothSides) {
  using enum EBulletCollideGroup;
  using T = EObjStateTag;
  const T monster = T::Monster | T::Organic | T::Alive, player = T::Player | T::Organic | T::Alive;
  const struct {
    T owner, victim;
    std::set<EBulletCollideGroup> chosen;  // besides bullet_hitall
  } cases[] = {
      {player, monster, {bullet_sword_hit, bullet_grenade, bullet_enemy_buff, bullet_withoutDead}},
      {monster, T::Player | T::Alive, {bullet_sword_hit, bullet_grenade, bullet_withoutDead}},
      {player, T::Monster | T::Organic | T::Dead, {bullet_sword_hit}},
      {monster, monster, {bullet_grenade, bullet_heal}},
      {T::Trap, player, {bullet_grenade}},
      {player, T::Trap | T::WeaponDestory, {bullet_sword_hit, bullet_weapon_destory}},
      {player, T::Build | T::Special, {bullet_sword_miss, bullet_special}},
      {player, T::Neutral, {}},
  };
  Monster& foe = Foe(9);
  // The box lies between 5 and 6 in height, above everyone, so it meets nobody by itself. It only
  // supplies a live bullet for the hit record, which is filled in by hand below.
  Run(fmt::format("atkBulletBox(this,5,6,0,1,{})", Define("")), &She());
  AttackData hit;
  hit._bullet = Bullets().at(0);
  hit._attackActorID = She().ActorParm().ID;
  hit._hurtActor = &foe;
  for (const auto& c : cases) {
    // The tags of both sides are overwritten for each row, so the two actors can play traps, walls
    // or the dead without being created as such.
    She().Self().Get<ObjStateTags>().Host = int(c.owner);
    foe.Self().Get<ObjStateTags>().Host = int(c.victim);
    // Goes through all named groups, so a group missing from a row is checked to refuse the hit.
    // With a monster on both sides, for example, bullet_grenade, bullet_heal and bullet_hitall
    // accept and the rest must not.
    for (const auto& [name, group] : NamesOf(EBulletCollideGroup())) {
      const auto effect = BulletEffectBase::Make({.CollideGroup = group});
      EXPECT_EQ(BulletFilterBase::checkBulletActive(*effect, hit), c.chosen.contains(group) || group == bullet_hitall)
          << name << " of " << int(c.owner) << " on " << int(c.victim);
    }
  }
}

TEST_F(Contacts, OnlyTheGreatSwordGetsThroughAGuardAndWearsItDown) {
  const std::string effects = std::string(Damage) +
                              R"(<effect type="suppress" targets="bullet_withoutDead" suppressType="retreat"/>
                                 <effect type="destroyDef" targets="bullet_withoutDead" value="9999"/>)";
  for (const char* weapon : {"DualBlade", "LongBow", "GreatSword"}) {
    Monster& foe = Foe(2);
    // The guard is not up at once; half a second later isDefence is asserted, so that the blow
    // surely meets a guard.
    foe.BeginDef(5);
    m_Game.Run(0.5f);
    ASSERT_TRUE(foe.isDefence);
    foe.BeCrit = true;  // the last blow before his guard
    // All three weapons carry the same effects, so the weapon attribute alone makes the
    // difference. The two lighter ones leave the monster in monsterDefence without loss; the great
    // sword costs one Blow and leaves it stunned.
    Strike(She(), Define(effects, fmt::format("disappearTime='0.05' weapon='{}'", weapon)));
    const bool heavy = weapon == std::string_view("GreatSword");
    EXPECT_EQ(Lost(foe), heavy ? Blow : 0) << weapon;
    EXPECT_FALSE(foe.BeCrit) << "a blow that does nothing would burst like the best";
    EXPECT_EQ(foe.CurActionState(), heavy ? EActionState::stun : EActionState::monsterDefence) << weapon;
    Remove(foe);
  }
}

TEST_F(Contacts, WallsStopTheShotsThatAreMeantForThem) {
  const struct {
    const char* group;
    EObjStateTag wall;
    bool stops;
  } cases[] = {{"bullet_sword_miss", EObjStateTag::Build, true},
               {"bullet_sword_miss", EObjStateTag::Platform, false},
               {"bullet_non", EObjStateTag::Platform, true},
               {"bullet_hitall", EObjStateTag::Platform, true},
               {"bullet_grenade", EObjStateTag::Alive, false}};
  // The wall at 4 is reached within half a second, so by then a shot it stops is gone and any
  // other is still flying. Two seconds later that one must have ended as well, though it met
  // nothing that stops it.
  for (const auto& c : cases) {
    Object& wall = Wall(4, c.wall);
    Shoot(She(), Define(fmt::format("<effect type='disappear' targets='{}' deadCollide='1'/>", c.group)));
    m_Game.Run(0.5f);
    EXPECT_THAT(Bullets(), SizeIs(c.stops ? 0 : 1)) << c.group;
    m_Game.Run(2);
    EXPECT_THAT(Bullets(), IsEmpty()) << "it flies on for ever";
    wall.Destroy();
  }
}

TEST_F(Contacts, AMarkWaitsInItsVictimUntilAnotherHitOnThatOneSetsItOff) {
  Monster &marked = Foe(4), &other = Foe(-2);
  const int mark = Define(R"(<effect type="normalDamage" damage="5"/>)", "attach='true' control='true' tag='true'");
  const int spark = Define(R"(<effect type="triggerControl" targets="bullet_withoutDead"/>)");
  // This wall stands between her and the monster at 4. The mark must pass it and hang on the
  // monster, which the parent check below proves.
  Wall(2);
  Shoot(She(), mark);
  Run("controlBullet(this)", &She());  // it has met nobody yet
  m_Game.Run(0.5f);
  ASSERT_THAT(Bullets(), SizeIs(1));
  EXPECT_EQ(Bullets()[0]->Self().Parent(), &marked.Self());

  // The box reaches from -3 to -1 and so strikes only the other monster. A trigger on that one
  // must leave the mark in the first alone.
  Run(fmt::format("atkBulletBox(this,0.5,2,-3,-1,{})", spark), &She());
  m_Game.Frames(6);
  EXPECT_EQ(Lost(marked) + Lost(other), 0);
  Run("controlBullet(this)", &She());
  EXPECT_EQ(Lost(marked), 5 * Blow);
  // The spark has no damage of its own, so the second five Blows come from the mark, which has
  // therefore outlived the controlBullet call. After this trigger no control bullet of hers is
  // left.
  Shoot(She(), spark);
  m_Game.Run(0.5f);
  EXPECT_EQ(Lost(marked), 10 * Blow);
  EXPECT_THAT(Bullet::GetControlBullet(She().ActorParm().ID), IsEmpty());
  EXPECT_THAT(m_Game.m_Errors, IsEmpty());
}

TEST_F(Contacts, SheLeapsToTheNearestMarkedMonsterAheadOfHer) {
  const int mark = Define("", "attach='true' control='true' tag='true'");
  Foe(5), Foe(-3);
  // Nobody is marked yet, so this call must not move her; her place is checked before the second
  // call.
  Run("catchMonster(this,0.3)", &She());
  for (const bool right : {true, false}) {
    She().SetActorFace(right);
    Shoot(She(), mark);
  }
  m_Game.Run(0.5f);
  EXPECT_EQ(She().Postion().x, 0);
  Run("catchMonster(this,0.3)", &She());
  m_Game.Run(0.6f);
  EXPECT_NEAR(She().Postion().x, 5, 1);
  EXPECT_TRUE(She().FaceRight());
  EXPECT_TRUE(She().ActionPhysicsEx()->CanStandOnStep);
  // Two marks were shot and one is left: the leap uses up the mark of the monster she reached.
  ASSERT_THAT(Bullets(), SizeIs(1));

  const float x = She().Postion().x;
  Run("catchMonster(this,0.3)", &She());  // the other one is out of reach now
  m_Game.Run(0.6f);
  EXPECT_NEAR(She().Postion().x, x, 0.1f);
}

TEST_F(Contacts, AHitFiresFurtherBulletsWhereItLandedAsOftenAsItMay) {
  const int burst = Define(Damage);
  const auto adding = [&](const char* moment, int counts) {
    // The shot itself does no damage, so whatever a monster loses comes from the small burst fired
    // where the shot lands. The shot ends at its third victim, so the monster at 9 is never
    // reached.
    return fmt::format(
        "<effect type='addBullet' targets='bullet_grenade' str='{}' counts='{}' "
        "script='atkBulletBox(this,0.5,1,-0.2,0.2,{})'/>"
        "<effect type='disappear' targets='bullet_grenade' deadCollide='3'/>",
        moment, counts, burst);
  };
  Monster* foes[] = {&Foe(3), &Foe(5), &Foe(7), &Foe(9)};
  // With Hit and a count of 2, the victims at 3 and 5 are burst upon and the one at 7 is not. A
  // count of 0 means none, not unlimited. HitFall fires at the third victim only, where the shot
  // ends, although its count would allow five.
  const struct {
    const char* moment;
    int counts;
    std::vector<float> lost;
  } cases[] = {{"Hit", 2, {Blow, Blow, 0, 0}},
               {"Hit", 0, {0, 0, 0, 0}},
               {"HitFall", 5, {0, 0, Blow, 0}},
               {"Request", 5, {0, 0, 0, 0}}};
  for (const auto& c : cases) {
    Shoot(She(), Define(adding(c.moment, c.counts)));
    m_Game.Run(0.8f);
    std::vector<float> lost;
    // The loss has to be read before Level, which readies the monster for the next row.
    for (Monster* foe : foes) lost.push_back(Lost(*foe)), Level(*foe);
    EXPECT_EQ(lost, c.lost) << c.moment << c.counts;
    EXPECT_THAT(Bullets(), IsEmpty());
  }
}

TEST_F(BulletLife, OneThatHasEndedStillRunsItsLaterEffectsAndMayFireItsOwnKind) {
  Monster &first = Foe(3), &second = Foe(6);
  // The template's script must name its own number, so the number is worked out before Define
  // hands it out. This holds only while Define takes the next one after m_LastID and nothing else
  // takes one in between.
  const int id = m_LastID + 1;
  // The disappear effect stands first and ends the shot at its first victim. The effects after it
  // must still run for that same hit: one fires the follow-up that reaches the second monster, the
  // other does the damage.
  Define(
      fmt::format("<effect type='disappear' targets='bullet_grenade' deadCollide='1'/>"
                  "<effect type='addBullet' targets='bullet_grenade' str='Hit' counts='1' "
                  "script='atkBulletFlyBox(this,-0.1,0.1,-0.1,0.1,20,0,0,{},,1,1)'/>{}",
                  id, Damage));
  Shoot(She(), id);
  m_Game.Run(3);
  EXPECT_EQ(Lost(first), Blow);
  EXPECT_EQ(Lost(second), Blow);
  EXPECT_THAT(Bullets(), IsEmpty());
}

TEST_F(BulletLife, ItCountsFramesAndTakesTheLowestFreeIndex) {
  const int id = Define("", "disappearTime='1'");
  const int64_t owner = She().ActorParm().ID;
  Strike(She(), id, 0);
  Strike(She(), id, 0);
  ASSERT_TRUE(Bullet::GetBullet(owner, id, 2));
  // Indexes 1 and 2 are taken. Freeing 1 leaves a gap below 2, and the next index must fill the
  // gap instead of going on to 3.
  Bullet::GetBullet(owner, id, 1)->DestroyBullet();
  EXPECT_EQ(Bullet::GetRandomIndexByBullet(owner, id), 1);
  Time::SetScale(0.1f);
  // These 58 frames last 2.9 seconds, or 0.29 at the scale of 0.1, and yet the one-second bullet
  // is just short of its end. Its life is counted as 60 frames, whatever their length.
  m_Game.Frames(58, 0.05f);
  EXPECT_THAT(Bullets(), SizeIs(1));
  m_Game.Frames(4, 0.05f);
  EXPECT_THAT(Bullets(), IsEmpty());
}

TEST_F(BulletLife, WhatSticksEndsWithItsVictimOrItsTime) {
  const int arrow = Define(Damage, "attach='true' disappearTime='1'");
  const size_t effects = EffectManager::Instance().Count();
  Monster& foe = Foe(3);
  Shoot(She(), arrow, "Effect/Arrow");
  m_Game.Run(0.3f);
  ASSERT_THAT(Bullets(), SizeIs(1));
  const float x = Bullets()[0]->Postion().x;
  foe.SetPostion({5, Floating, 0});
  m_Game.Frames(3);
  // The monster moved from 3 to 5, so an arrow stuck in it must have moved by the same 2.
  EXPECT_NEAR(Bullets()[0]->Postion().x, x + 2, 0.01f);
  Remove(foe);
  EXPECT_THAT(Bullets(), IsEmpty());

  Monster& next = Foe(-3);  // on the same object
  // Inactive objects are searched too: an arrow merely switched off would come back to life with
  // the reused object.
  EXPECT_FALSE(next.Self().TryGetBelow<Bullet>(Object::Inactive::Included));
  EXPECT_EQ(Lost(next), 0);
  Wall(4);
  Shoot(She(), arrow, "Effect/Arrow");
  // In a wall no victim can end the arrow, so only its time can. It still sticks after 0.8 seconds
  // and is gone one second later.
  m_Game.Run(0.8f);
  ASSERT_THAT(Bullets(), SizeIs(1));
  EXPECT_NEAR(Bullets()[0]->Postion().x, 3.5f, 0.5f);
  m_Game.Run(1);
  EXPECT_THAT(Bullets(), IsEmpty());
  EXPECT_EQ(EffectManager::Instance().Count(), effects);
}

TEST_F(BulletLife, WhatSticksGoesWithThePlace) {
  // Without a disappearTime a stuck arrow stays: both are still there after two seconds. Only the
  // removal of what they stick in can end them here.
  const int arrow = Define("", "attach='true'");
  Foe(-3);
  Object& wall = Wall(3);
  for (const bool right : {true, false}) {
    She().SetActorFace(right);
    Shoot(She(), arrow, "Effect/Arrow");
  }
  m_Game.Run(2);
  ASSERT_THAT(Bullets(), SizeIs(2));
  wall.Destroy();
  ActorObjectMgr::Instance().ClearnUPExcept();
  m_Game.Frames(5);
  EXPECT_EQ(ActorObjectMgr::Instance().ObjDic().Size(), 1u);
  // An arrow's picture could outlive its bullet, so all remaining trees are searched for a
  // skeleton of that name, inactive ones included.
  for (const Object* root : Object::Roots())
    for (const Skeleton* skeleton : root->GetAllBelow<Skeleton>(Object::Inactive::Included))
      EXPECT_NE(skeleton->Self().Name(), "Arrow");
  EXPECT_THAT(m_Game.m_Errors, IsEmpty());
}

TEST_F(BulletLife, NothingIsLeftWhenItsOwnerIsInterruptedDiesOrLeaves) {
  const int id = Define(Damage);
  // The four ways an attack can be broken off: another action, death, removal of the attacker, and
  // clearing the whole place.
  const std::function<void(Monster&)> ends[] = {
      [](Monster& foe) { foe.ActionStateSystem().ChangeState(EActionState::hurt); },
      [](Monster& foe) { foe.BeHit(FullHP, false); }, [](Monster& foe) { Remove(foe); },
      [](Monster&) { ActorObjectMgr::Instance().ClearnUPExcept(); }};
  float x = 10;
  for (const auto& end : ends) {
    // Each monster stands 6 further on, at 16, 22, 28 and 34, away from her and from where the one
    // before was.
    Monster& foe = Foe(x += 6);
    Run(fmt::format("atk_S(this,{},1)", id), &foe);
    Run(fmt::format("atk_frame(this,{},1,600)", id), &foe);
    m_Game.Frames(10);
    ASSERT_THAT(Bullets(), SizeIs(2));
    end(foe);
    // One frame is all the clean-up may take, for the bullets as well as for the list of running
    // attacks.
    m_Game.Frames(1);
    EXPECT_THAT(Bullets(), IsEmpty());
    EXPECT_THAT(ScriptMgr::Instance().m_AtkSList, IsEmpty());
  }
}

TEST_F(BulletLife, TheShotOfSomebodyWhoHasLeftHurtsNobodyAndEnds) {
  Monster& foe = Foe(8);
  // Besides damage the shot carries a pull and a change of game speed. Once the shooter is gone
  // none of it may touch her: she keeps her health and her place, and nothing is logged.
  Shoot(foe, Define(std::string(Damage) + R"(<effect type="tow" targets="bullet_hitall" time="1" speed="5"/>
                                             <effect type="fastGame" targets="bullet_hitall" time="0.1" delayTime="0" timeScale="1"/>)"));
  Remove(foe);
  m_Game.Run(3);
  EXPECT_EQ(Lost(She()), 0);
  EXPECT_EQ(She().Postion().x, 0);
  EXPECT_THAT(Bullets(), IsEmpty());
  EXPECT_THAT(m_Game.m_Errors, IsEmpty());
}

TEST_F(BulletLife, AThousandHitsLeaveNoMoreBehindThanAHundred) {
  Monster& foe = Foe(2);
  const int arrow =
      Define(std::string(Damage) + R"(<effect type="disappear" targets="bullet_grenade" deadCollide="1"/>)");
  // Each turn makes two hits, an arrow and a close blow, hence the step of 2. A loss above one
  // Blow proves that the arrow was not the only one to land.
  const auto fight = [&](int hits) {
    for (int i = 0; i < hits; i += 2) {
      Level(foe);
      foe.SetPostion({2, Floating, 0});
      Shoot(She(), arrow, "Effect/Arrow");
      Strike(She(), 1001001, 8);
      ASSERT_GT(Lost(foe), Blow);
    }
    m_Game.Run(4);
  };
  // The first hundred hits come before the measurement, so whatever is created once and then kept
  // is already in the figures compared below.
  fight(100);
  const size_t objects = CountObjects(), effects = EffectManager::Instance().Count(), bytes = HeapInUse();
  fight(900);
  EXPECT_LE(CountObjects(), objects + 4);  // a sound that chance had not picked before
  EXPECT_EQ(EffectManager::Instance().Count(), effects);
  // Spread over 900 hits, the allowance is about 222 bytes each, so even a small leak per hit
  // would break it.
  EXPECT_LT(HeapInUse(), bytes + 200'000);
}

TEST_F(Fights, PressesOfJBringAWatchmanToHisDeath) {
  constexpr int ID = 9001;
  BeginInPlay();
  const MyPlayer& she = *MyPlayer::Instance();
  const CharacterBaseData* watchman = BaseDataMananger::Instance().GetCharacterData("QJSwordman");
  const Ref<Monster> foe = Monster::CreateMonsterTemp(ID, watchman, she.Postion() + Vector3(1.5f, 0, 0), false);
  game.Frames(5);
  foe->AI()->pauseAI(false);
  foe->QuitInvincible();
  // The limit on presses ends the loop even if he never dies; the check after it then fails
  // instead of the test hanging.
  for (int presses = 0; presses < 200 && foe->CurActionState() != EActionState::dead; ++presses) {
    const float ahead = foe->Postion().x - she.Postion().x;
    // She walks when he is more than 1.8 ahead or behind her, for a tenth of a second towards him.
    // At -0.5, for instance, she presses A, which also turns her before the blow.
    if (ahead > 1.8f || ahead < 0) Press({ahead > 0 ? Key::D : Key::A}, 0.1f);
    Press({Key::J});
  }
  EXPECT_EQ(foe->CurActionState(), EActionState::dead);
  game.Run(4);
  EXPECT_FALSE(Monster::Find(ID));
  EXPECT_THAT(ActorObjectMgr::Instance().Get<Bullet>(), IsEmpty());
}
