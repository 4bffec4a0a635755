#include <gmock/gmock.h>

#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "tests/support/TestGame.h"

namespace {

/// The heroine on a long floor, with all weapons.
class Heroine : public testing::Test {
 protected:
  Heroine() {
    m_Game.Frames(3);
    Object* floor = Object::Create("Ground");
    floor->m_Layer = Layers::Number("Floor");
    floor->Add<EdgeCollider>()->SetPoints({{-50, 0}, {50, 0}});
    WeaponMgr::Instance().AcquireAll();
    She().SetPostion({0, 0.05f, 0});
    She().ActionPhysicsEx()->EnableGravity(true);
    m_Game.Frames(30);
  }
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static std::string Clip() { return She().Animation()->CurAniName(); }

  TestGame m_Game{EGameState_LogIn};
};

}

TEST_F(Heroine, StandsRunsAndComesToAHalt) {
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  EXPECT_EQ(Clip(), "idle");
  for (int i = 0; i < 60; ++i) {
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
