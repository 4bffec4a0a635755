/*
 * Runs script lines for an actor and measures the bullets that come of them. A line names its
 * bullet by the id that Define returns; ExpectBox then reads the collider of the one live bullet,
 * and Nearest follows that bullet through its flight. Both look at the first entry of Bullets(),
 * so an earlier bullet has to be gone before the next line is measured, which is why frames are
 * run between the steps. The later tests count damage, watch a drill's notes and feed in lines
 * that can't work.
 */
#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/presentation/effects/EffectManager.h"
#include "tests/game/combat/Arena.h"

// Where the commands put their boxes, and where these fly.

namespace {

using testing::IsEmpty;
using testing::SizeIs;

// An actor with no behaviour of its own: its skeleton, place and scale alone decide where an
// outline lies.
class Rig : public Actor {};
COMPONENT(Rig);

class HitBoxes : public Arena {
 protected:
  /// A blade from 1 to 3 ahead and 1 to 2 high, which its clip moves 2 further.
  HitBoxes() {
    // The blade bone sits at 1,1 and its box runs from 0,0 to 2,1, which gives the 1 to 3 by 1 to
    // 2 above. The second outline is a triangle on the root, and the clip moves the blade alone,
    // so thrust leaves that one where it is.
    m_Game.Write("Skeletons/Rig.skeleton",
                 "bone root\nbone BoundingBox root 0,0\nbone blade root 1,1\n"
                 "slot BoundingBox_1 blade box 0,0 2,0 2,1 0,1\n"
                 "slot BoundingBox_2 root box 0,3 1,3 1,4\n"
                 "clip thrust 4  0 rest  4 rest blade.x 2\n");
    m_Game.Write("Actor/Rig.xml", R"(<object name="Rig"><ObjStateTags Host="128"/>
                                       <object name="Rig"><Skeleton data="Skeletons/Rig"/></object></object>)");
    // The effect shares the actor's skeleton, so the same numbers hold for both.
    m_Game.Write("Effect/Rig.xml", R"(<object name="Rig"><Skeleton data="Skeletons/Rig"/></object>)");
  }

  // Takes a new id for each call, so two traps never share a key in the manager.
  Rig& Trap(Vector3 place, float rotation = 0) {
    auto parm = std::make_shared<ActorParm>();
    parm->_assetPath = "Rig";
    parm->_postion = place;
    parm->_eulerAngles.z = rotation;
    Rig& rig = *ActorObjectMgr::Instance().Create<Rig>(++m_LastID, parm);
    m_Game.Frames(1);
    return rig;
  }

  // The size checks guard the index below. A failed ASSERT leaves this helper but not the test
  // that called it. The tolerance covers both corners together: their two distances must add up to
  // less than 0.1.
  static void ExpectBox(Vector2 min, Vector2 max) {
    ASSERT_THAT(Bullets(), SizeIs(1));
    ASSERT_THAT(Bullets()[0]->Self().GetAll<Collider>(), SizeIs(1));
    const Bounds box = Bullets()[0]->Self().Get<Collider>().WorldBounds();
    EXPECT_LT(glm::distance(box.min, min) + glm::distance(box.max, max), 0.1f)
        << box.min.x << "," << box.min.y << " to " << box.max.x << "," << box.max.y;
  }

  /// How near the one bullet comes to a point within two seconds.
  float Nearest(Vector3 point) {
    const Ref<Bullet> bullet = Bullets().at(0);
    float nearest = 1000;
    // The place is measured before each frame is run, so the starting point counts too, and a
    // bullet that ends early ends the search.
    for (int frame = 0; frame < 120 && bullet->Active(); ++frame, m_Game.Frames(1))
      nearest = std::min(nearest, glm::distance(bullet->Postion(), point));
    // Clears the way for the next shot, which must again be the first in Bullets().
    bullet->DestroyBullet();
    return nearest;
  }
};

}

// The first two numbers are heights and the next two distances ahead. Facing left turns 0.5 to 3
// into -3 to -0.5, and limits given in the wrong order make the same box. The offset is the middle
// of it: (0.5 + 3) / 2 = 1.75, mirrored, and (0 + 2) / 2 = 1.
TEST_F(HitBoxes, ARectangleLiesAheadWhicheverWayItsOwnerLooks) {
  const int id = Define("");
  const float y = She().Postion().y;
  Run(fmt::format("atkBulletBox(this,0,2,0.5,3,{})", id), &She());
  ExpectBox({0.5f, y}, {3, y + 2});
  // Lets the first box run out, because ExpectBox accepts one bullet and no more.
  m_Game.Frames(6);
  She().SetActorFace(false);
  Run(fmt::format("atkBulletBox(this,2,0,3,0.5,{})", id), &She());
  ExpectBox({-3, y}, {-0.5f, y + 2});
  EXPECT_EQ(Bullets()[0]->BtParam()._offset, Vector3(-1.75f, 1, 0));
}

TEST_F(HitBoxes, AnOutlineGoesWithItsBoneAndItsOwnerAndIsNotKeptForTheNextBullet) {
  const int id = Define("");
  Rig& rig = Trap({10, 5, 0});
  Run(fmt::format("atk_frame(this,{},1,30)", id), &rig);
  ExpectBox({11, 6}, {13, 7});
  rig.Animation()->Play("thrust", false);
  m_Game.Frames(10);
  ExpectBox({13, 6}, {15, 7});
  // The thrust has put the blade at 3 to 5 by 1 to 2. Scaled by -2 and 2 that is -10 to -6 by 2 to
  // 4, and from the rig's place at 10,5 it comes to 0 to 4 by 7 to 9.
  rig.SetLocalScale({-2, 2, 1});
  m_Game.Frames(1);
  ExpectBox({0, 7}, {4, 9});
  m_Game.Frames(25);

  rig.SetLocalScale({-1, 1, 1});
  Run(fmt::format("atk_frame(this,{},2,3)", id), &rig);
  // The triangle spans 0 to 1 by 3 to 4. Mirrored about x = 10 and raised by 5 it covers 9 to 10
  // by 8 to 9.
  ExpectBox({9, 8}, {10, 9});
  m_Game.Frames(6);
  // A circle of radius 0.5 about the rig's place, 10,5. Had an outline stayed on the bullet, the
  // collider count or the bounds in ExpectBox would differ.
  Run(fmt::format("atkBulletFlyCircle(this,0,0,0.5,0,0,0,0,{})", id), &rig);
  m_Game.Frames(30);
  ExpectBox({9.5f, 4.5f}, {10.5f, 5.5f});
}

TEST_F(HitBoxes, AnEffectsOutlineMayHitItsOwnerAndEndsWithTheEffect) {
  const int id = Define(Damage);
  Run(fmt::format("atk_S_Effect(this,{},1)", id), &She());
  EXPECT_THAT(Bullets(), IsEmpty()) << "there is no effect";

  Ref<Object> effect;
  EffectManager::Instance().CreateSpine(&She(), "Effect/Rig", {-2, 0, 0}, {1, 1, 1}, true, false, 0, "thrust", nullptr,
                                        {&She(), [&](Object* made) { effect = made; }});
  m_Game.Frames(5);
  // The command finds its effect through this field. The run above, made before the field was set,
  // left no bullet.
  EffectManager::Instance().CurRunScriptSpine = &effect->Get<SpineAnimation>();
  Run(fmt::format("atk_S_Effect(this,{},7)", id), &She());
  // The blade's resting 1 to 3, shifted by the effect's -2, is -1 to 1.
  ExpectBox({-1, 1}, {1, 2});
  m_Game.Frames(5);
  EXPECT_EQ(Lost(She()), 0);
  // The last argument lets the box strike its own owner; the sustained box before it has cost her
  // nothing.
  Run(fmt::format("atkEffect_frame(this,{},1,4,true)", id), &She());
  m_Game.Frames(8);
  EXPECT_EQ(Lost(She()), Blow);
  // No atk_E was run for the sustained box, so it has to go with the effect.
  effect->Destroy();
  m_Game.Frames(1);
  EXPECT_THAT(Bullets(), IsEmpty());
}

TEST_F(HitBoxes, ASustainedBoxLastsUntilItsOwnEnd) {
  const int id = Define("");
  // Starting number 2 twice must leave one entry, and ending number 1 must not touch it.
  for (const char* line : {"atk_S(this,{},2)", "atk_S(this,{},2)", "atk_E(this,{},1)"})
    Run(fmt::format(fmt::runtime(line), id), &She());
  m_Game.Run(1);
  EXPECT_THAT(ScriptMgr::Instance().m_AtkSList, SizeIs(1));
  // The second end finds nothing left to end and must do no harm.
  for (int twice = 0; twice < 2; ++twice) Run(fmt::format("atk_E(this,{},2)", id), &She());
  EXPECT_THAT(Bullets(), IsEmpty());
  EXPECT_THAT(ScriptMgr::Instance().m_AtkSList, IsEmpty());
}

TEST_F(HitBoxes, AimedShotsAndThrowsArriveFromEitherSide) {
  const int id = Define("");
  for (const float x : {-8.0f, 8.0f}) {
    Monster& foe = Foe(x);
    // Lies away from the heroine, at 2,3 or -2,3, so a shot at the point can't be mistaken for one
    // at her.
    foe.AimAtPos = {x / 4, 3, 0};
    const auto fire = [&](const char* line) { Run(fmt::format(fmt::runtime(line), id), &foe); };
    fire("atkBulletFlyBoxToTarget(this,0,0.1,0,0.1,10,-1,0,{},,1,4)");
    EXPECT_LT(Nearest(She().Postion()), 0.15f) << x;
    fire("atkBulletFlyBoxToPos(this,0,0.1,0,0.1,10,-1,0,{},,1,1)");
    EXPECT_LT(Nearest(foe.AimAtPos), 0.15f) << x;
    // Measured against AimAtPos and not against her, whatever the command's name suggests.
    fire("atkBulletCurveToTarget(this,0,0.1,0,0.1,6,2,{},,0,0)");
    EXPECT_LT(Nearest(foe.AimAtPos), 0.3f) << x;
    // Starts 1 ahead and 1 up; 3 more each way at 45 degrees make 4 and 4. Ahead is towards her,
    // hence -x / 2, which is -4 for the foe at 8.
    fire("atkBulletFlyBox(this,0,0.1,0,0.1,10,45,0,{},,1,1)");
    EXPECT_LT(Nearest(foe.Postion() + Vector3(-x / 2, 4, 0)), 0.15f) << x;
  }
  // The trap is turned by 90, yet its shot starts 1 above it and flies level to the right: from
  // 20,5 it passes 25,6.
  Run(fmt::format("atkBulletFlyBox_Trap(this,0,0.1,0,0.1,10,0,0,{},,0,1)", id), &Trap({20, 5, 0}, 90));
  EXPECT_LT(Nearest({25, 6, 0}), 0.15f);
}

TEST_F(HitBoxes, AppointedBlowsFindEnemiesInSight) {
  Monster &ahead = Foe(6), &behind = Foe(-5), &away = Foe(15);
  const int id = Define(R"(<effect type="normalDamage" damage="1"/>)");
  Run(fmt::format("appointBullet(this,EnemyInCameraBefore,{})", id), &She());
  Run(fmt::format("appointBullet(this,EnemyInCamera,{})", id), &She());
  Run(fmt::format("appointBullet(this,TargetEnemy,{})", id), &She());
  m_Game.Frames(2);
  // The foe ahead is struck by the first two lines and the one behind by the second alone. The one
  // at 15 is out of view, and TargetEnemy adds a blow to nobody here.
  EXPECT_EQ(std::vector({Lost(ahead), Lost(behind), Lost(away), Lost(She())}),
            std::vector<float>({2 * Blow, Blow, 0, 0}));
  EXPECT_THAT(Bullets(), IsEmpty());
}

/// The cut also meets the floor, which is no hit.
TEST_F(HitBoxes, ADrillWaitsForTheMoveAndForItsHits) {
  constexpr int Cut = 1001001;
  Monster& foe = Foe(9);
  // Makes one attack, returns the name of the clip it started and runs 90 frames so that the move
  // is over before the next.
  const auto attack = [&] {
    She().PlayerAttack(AttackType::J, PlayerAttackFormsData::Trigger::down);
    const std::string clip = She().Animation()->CurAniName();
    m_Game.Frames(90);
    return clip;
  };
  // The attack runs while the argument is being built, so this first one only supplies the clip's
  // name; the drill begins after it.
  Run(fmt::format("setAtkTarget({},{},DBSkill_1_End)", attack(), Cut), {});
  attack();
  // Number 7 can be found again only if the bullet class is still taking notes, which shows from
  // outside whether the drill is running.
  const auto stillNoting = [] {
    Bullet::PushTriggerBlt(7);
    return Bullet::CheckTriggerBltIds({7});
  };
  EXPECT_TRUE(stillNoting());
  foe.SetPostion(She().Postion() + Vector3(2, 0, 0));
  attack();
  // Drops the 7 noted by the first call, which could otherwise answer for the second.
  Bullet::ClearTriggerBlt();
  EXPECT_FALSE(stillNoting());
}

TEST_F(HitBoxes, BadLinesAreLoggedAndKeepTheWorldFinite) {
  const int id = Define("");
  Run("atkBulletBox(this,0,2,0,2,4711)", &She());
  EXPECT_TRUE(m_Game.Logged("there is no bullet 4711"));
  Run(fmt::format("atkBulletBox(this,0,high,0,2,{})", id), &She());
  EXPECT_TRUE(m_Game.Logged("is no number"));
  // Without an actor the line has nobody to start from. The empty list below covers this line and
  // the two before it.
  Run(fmt::format("atkBulletBox(this,0,2,0,2,{})", id), {});
  EXPECT_THAT(Bullets(), IsEmpty());
  Run(fmt::format("atk_frame(this,{},77,2)", id), &She());
  EXPECT_TRUE(m_Game.Logged("has no slot BoundingBox_77"));

  // Aiming at her own place leaves a direction of length zero, which would give NaN if it were
  // normalised unchecked. The lines below add a speed of zero and values near the largest float: a
  // box from -3e38 to 3e38 is wider than a float can hold.
  She().AimAtPos = She().Postion();
  for (const char* line :
       {"atkBulletCurveToTarget(this,0,1,0,1,5,1,{},,0,0)", "atkBulletCurveToTarget(this,0,1,0,1,0,1,{},,0,0)",
        "atkBulletFlyBoxToPos(this,0,1,0,1,5,-1,0,{},,0,0)", "atkBulletFlyBox(this,0,1,0,1,3e38,0,3e38,{},,0,0)",
        "atkBulletBox(this,-3e38,3e38,-3e38,3e38,{})"})
    Run(fmt::format(fmt::runtime(line), id), &She());
  m_Game.Frames(10);
  for (const Bullet* bullet : Bullets()) EXPECT_TRUE(std::isfinite(glm::length(bullet->Postion())));
}
