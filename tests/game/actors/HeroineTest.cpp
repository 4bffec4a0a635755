/*
 * Puts the player's character into the world of the Fighters fixture, drives her by direct calls
 * and compares her state, clip, position and properties with fixed values. Effects that take time
 * are checked after m_Game has run on for some frames or seconds. The last test needs no running
 * time, as it asks a table that it has filled itself.
 */
#include "engine/skeleton/Skeleton.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/core/MessageManager.h"
#include "tests/game/actors/Fighters.h"

namespace {

class Heroine : public Fighters {
 protected:
  Heroine() { She().SetPostion({0, Floating, 0}); }
  static std::string Clip() { return She().Animation()->CurAniName(); }
};

}

TEST_F(Heroine, StandsRunsAndComesToAHalt) {
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  EXPECT_EQ(Clip(), "idle");
  for (int i = 0; i < 60; ++i) {
    // The call is repeated before each frame, as a held key would do, until RightOver ends the
    // run.
    She().RightKeeping();
    m_Game.Frames(1);
  }
  EXPECT_EQ(She().CurActionState(), EActionState::playerMove);
  EXPECT_EQ(Clip(), "run");
  EXPECT_NEAR(She().Postion().x, 5.5, 0.7);
  She().RightOver();
  m_Game.Frames(60);
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  She().LeftKeeping();
  m_Game.Frames(2);
  EXPECT_FALSE(She().FaceRight());
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(Heroine, LeavesPicturesBehindThatFade) {
  auto ghosts = [] {
    int count = 0;
    // The comparison adds 0 or 1. A picture that stays among the roots but is switched off counts
    // as gone.
    for (const Object* object : Object::Roots()) count += object->Name() == "ghost" && object->Active();
    return count;
  };
  auto* shader = She().Self().GetOrAdd<CharacterShader>();
  shader->SetGhostEffect(true);
  m_Game.Run(1);
  EXPECT_THAT(ghosts(), testing::AllOf(testing::Ge(5), testing::Le(8)));
  shader->SetGhostEffect(false);
  m_Game.Run(0.5f);
  EXPECT_EQ(ghosts(), 0);
}

TEST_F(Heroine, AClipStandsStillForAWhileAndRunsOnWithoutAListener) {
  SpineAnimation& animation = *She().Animation();
  Vector3 before, after;
  ASSERT_TRUE(animation.GetBonePos("Camera", before));
  She().SetPostion(She().Postion() + Vector3(3, 0, 0));
  animation.GetBonePos("Camera", after);
  EXPECT_NEAR(after.x - before.x, 3, 0.01);

  animation.Clear();
  animation.Play("hurt_1", false);
  // The pause of 0.5 s outlasts the first 0.4 s, so the track is still at 0. Of the 2.4 s in all,
  // about 1.9 remain for playing, well over the 1 asked for.
  animation.Pause(0.5f);
  m_Game.Run(0.4f);
  EXPECT_EQ(animation.Skeleton()->TrackTime(), 0);
  m_Game.Run(2);
  EXPECT_GT(animation.Skeleton()->TrackTime(), 1);
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(Heroine, RegainsHPWhileSheLivesAndPointsAfterABreak) {
  struct Ear {
    void Hear(const MsgParam&) { ++changes; }
    int changes = 0;
  } ear;
  CharacterProperty& health = *She().Property();
  MessageManager::Instance().RegMsg("ManualChange", &ear, &Ear::Hear);
  health.getProperty().setValue(EActorProperty::RateHP, 2);
  health.setCurHP(50);
  health.UseManual(1);
  m_Game.Run(7.9f);
  // 66 is 50 + 8 × 2, eight portions of RateHP within 7.9 s.
  EXPECT_EQ(health.getCurHP(), 66);
  EXPECT_EQ(ear.changes, 1);
  m_Game.Run(4);
  // The count is not reset, so 3 means two more messages since the check above.
  EXPECT_EQ(ear.changes, 3);
  EXPECT_EQ(health.getCurManual(), 0);
  // The manager was given the address of a local variable, so it has to let go of it before the
  // test ends.
  MessageManager::Instance().UnRegMsg("ManualChange", &ear, &Ear::Hear);

  health.setCurHP(0);
  m_Game.Run(2);
  EXPECT_EQ(health.getCurHP(), 0);
}

TEST_F(Heroine, GoesRoundTheWeaponsThatSheOwnsAndBearsTheModifiersOfOne) {
  using enum WeaponType;
  auto& weapons = WeaponMgr::Instance();
  for (const auto& [weapon, damage] : {std::pair(GreatSword, 40.0f), {LongBow, 10.0f}, {DualBlade, 11.0f}}) {
    She().ChangeWeapon(true);
    m_Game.Run(0.2f);
    EXPECT_EQ(weapons.CurWeapon(), weapon);
    // Damage has to fall from 40 to 10 at the second change. If the modifiers of the weapon before
    // stayed on, the sum would be higher.
    EXPECT_FLOAT_EQ(She().Property()->getProperty().getValue(EActorProperty::Damage), damage);
  }
  EXPECT_EQ(weapons.GetNextWeapon(false), LongBow);
  weapons.Clear();
  // With nothing else owned, the next weapon is the one in her hands. Once 20003 is acquired,
  // LongBow follows directly, and GreatSword, which came first in the round above, is passed over.
  EXPECT_EQ(weapons.GetNextWeapon(true), DualBlade);
  weapons.AcquireWeapon(20003);
  EXPECT_EQ(weapons.GetNextWeapon(true), LongBow);
}

TEST_F(Heroine, HasMovesOfOneWeaponAndOfAny) {
  PlayerAttackFormsData table;
  table.SetBaseUIData(
      "moves\nID,Weapon,Name,Type,Info,State,Text,XOffset,Animation\n"
      "3,GreatSword,,,,,,0,\n2,LongBow,,,,,,0,\n1,AW,,,,,,0,\n");
  using Move = PlayerAttackFormsData::AttackUIData;
  // The AW row fits any weapon, the LongBow row is left out, and the order is that of the table,
  // not of the IDs.
  EXPECT_THAT(table.GetAttackUIData(WeaponType::GreatSword),
              testing::ElementsAre(testing::Field(&Move::ID, 3), testing::Field(&Move::ID, 1)));
}
