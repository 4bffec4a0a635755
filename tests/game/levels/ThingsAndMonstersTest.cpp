/*
 * Sets a monster, instead of the player's character, on the things of a small place: a plate, a
 * jump box and a plank. The fixture gives him a behavior tree that waits for the Jump event and
 * then enters a long Wait, so a running Wait task is the sign that the call has reached him.
 */
#include "game/actors/CharacterProperty.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "tests/support/SmallPlace.h"

namespace {

/// With a Watchman who does nothing but listen for the call to jump.
class ThingsAndMonsters : public SmallPlace {
 protected:
  void BeginWithWatchman(Layout layout) {
    m_Game.Write("BehaviorTree/QJSwordman.xml", R"(<tree name="QJSwordman">
      <Sequence><OnEvent event="Jump" maxAge="0.1"/><Wait waitTime="100"/></Sequence></tree>)");
    layout.monsters = R"(<object name="Watchman" position="10,0.1"><MonsterObject Type="QJSwordman" ID="1"/></object>)";
    Begin(layout);
  }
  static Monster& He() { return *Ref(ActorObjectMgr::Instance().Get<Monster>(1)); }
  void PutHim(Vector2 place) {
    // The lift of 0.05 puts him just above the given place, and the wait gives him a second to
    // settle before anything is checked.
    He().SetPostion({place.x, place.y + 0.05f, 0});
    Wait(1);
  }
};

}

TEST_F(ThingsAndMonsters, WhoDiesOnAPlateNoLongerPressesIt) {
  BeginWithWatchman({.things = Thing("Plate", 201, "10,0", "", Controls("202")) + Thing("Gate", 202, "20,0")});
  EXPECT_EQ(Item(202).State, EState::Active);
  // He dies still lying at x 10, so the gate can only go back if the plate stops counting him.
  He().Property()->setCurHP(0);
  EXPECT_TRUE(Until([] { return Item(202).State == EState::Orignal; }, 6));
}

TEST_F(ThingsAndMonsters, AJumpBoxCallsWhoWalksIntoItButNotWhoFallsIntoIt) {
  BeginWithWatchman({.things = Thing("JumpBox", 201, "15,0")});
  PutHim({15, 3});
  EXPECT_FALSE(He().AI()->isTaskRunning("Wait"));
  PutHim({10, 0});
  EXPECT_FALSE(He().AI()->isTaskRunning("Wait"));
  Until([] { return He().Walk(true), He().Postion().x > 15; }, 6);
  EXPECT_TRUE(He().AI()->isTaskRunning("Wait"));
}

TEST_F(ThingsAndMonsters, APlankBreaksUnderHimAndBelowThePlaceHeEnds) {
  BeginWithWatchman({.things = Thing("RottenPlank", 201, "20,0"), .ground = Floor("-30,0 12,0")});
  PutHim({20, 0});
  EXPECT_TRUE(Until([] { return ActorObjectMgr::Instance().Get<Monster>().empty(); }, 5));
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 0);
}
