/*
 * Runs the game's built-in self tests and checks the lines they log or the states they pass
 * through. Each test makes its own TestEngine, whose log starts empty and is the main evidence.
 * Some of them run a self test twice, to show what registrations remain from the first time.
 */
#include <gmock/gmock.h>

#include "engine/scene/Classes.h"
#include "game/devtools/SelfTests.h"
#include "tests/support/TestEngine.h"

using namespace GameCore::TestCode;
using testing::ElementsAre;

TEST(SelfTests, EachHandlerHearsEachMessageOnce) {
  TestEngine engine;
  Object::Create("test")->Add<TestGameCore>();
  engine.Frames(2);
  EXPECT_THAT(engine.m_Log, ElementsAre("OnTest01---1,2,3,", "OnTest02---1,2,3,", "OnTest01---11,22,33,44,",
                                        "OnTest02---11,22,33,44,"));
  engine.m_Log.clear();
  UnitTest_MessageManager::Test();
  // Two receivers with two handlers each hear two messages: 2 x 2 x 2 = 8 lines. With the first
  // one gone there would be 4.
  EXPECT_EQ(engine.m_Log.size(), 8u) << "the first receiver still listens";
}

TEST(SelfTests, EventsLeadTheMachineRound) {
  TestEngine engine;
  const auto machine = UnitTest_BaseEventFSM::Test();
  std::vector<std::string> states;
  for (const auto& state : machine->HistoryStates()) states.push_back(state->Name());
  // The history leaves out the current state, so it is added to complete the round.
  states.push_back(machine->CurState()->Name());
  EXPECT_THAT(states, ElementsAre("e_state_1", "e_state_2", "e_state_3", "e_state_1"));
  EXPECT_THAT(engine.m_Log, testing::IsEmpty());
}

TEST(SelfTests, ManagersAreRegisteredAgainAndMakeObjects) {
  TestEngine engine;
  for (int run = 0; run < 2; ++run) {
    UnitTest_Manager::Test();
    // The exchange empties the log, so the second run is compared on its own.
    EXPECT_THAT(std::exchange(engine.m_Log, {}),
                ElementsAre("TestManagerCode::Test()", "TestMgr::Init()", "GameCore::TestCode::TestMgr==> Test1()"));
  }
  TestObjMgr::Instance().Create<MyObj>(7, {});
  TestObjMgr::Instance().Get<MyObj>(7)->Test();
  EXPECT_THAT(engine.m_Log, ElementsAre("GameCore::TestCode::MyObj::Test()"));
  EXPECT_THROW(TestObjMgr::Instance().Destroy(7), std::logic_error);
}
