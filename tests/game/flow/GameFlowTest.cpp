/*
 * Runs the game frame by frame through its start, its states and the loading of scenes, and checks
 * when each thing appears. The first tests count frames; those on the fixture hide the game's own
 * films, write the ones that they need with a known length and then restart, so that the game
 * begins with them. A load is timed from the moment that Loading is entered until the level runs.
 * The last test holds a scene back by hand and reads the order of what it tells from a witness.
 */
#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/GameEventMgr.h"
#include "game/flow/GameMain.h"
#include "game/flow/GameMgrDriver.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/SceneMgr.h"
#include "tests/support/TestGame.h"

using testing::ElementsAre;

TEST(StartUp, ManagersComeAFrameAfterTheStartAndTheFirstStateAFrameAfterThem) {
  TestEngine engine;
  Scenes::Load("Launch");
  engine.Frames(1);
  EXPECT_EQ(Object::Find("StartUp")->GetAll<GameMain>().size(), 1u);
  EXPECT_TRUE(GameMgrDriver::Instance().Mgrs().empty());
  engine.Frames(1);
  EXPECT_EQ(GameMgrDriver::Instance().Mgrs().size(), 32u);
  EXPECT_EQ(GameStateMgr::Instance().CurState(), nullptr);
  engine.Frames(1);
  ASSERT_NE(GameStateMgr::Instance().CurState(), nullptr);
  EXPECT_EQ(GameStateMgr::Instance().CurState()->Name(), "EGameState_CG");
}

TEST(StartUp, ManagersComeAfterThoseThatTheyRelyOn) {
  TestGame game;
  std::vector<std::string> order;
  for (const IGameMgr* manager : GameMgrDriver::Instance().Mgrs()) order.push_back(ClassName(typeid(*manager)));
  // A chain gives only the relative order. The list of managers is cut down to the names in the
  // chain, so others may stand between them, but one that is missing or there twice fails as well.
  const std::vector<std::string> chains[] = {
      {"GameEventMgr", "CheckKeyboardInput", "CameraMgr", "EffectManager"},
      {"MissionMgr", "BaseDataMananger", "ActorObjectMgr", "GameSaveMgr", "SystermMgr", "PackageMgr", "XueYinMgr"},
      {"ResourceMgr", "UIManager"},
      {"CheckKeyboardInput", "GameTimeMgr", "ScriptMgr"},
      {"PackageMgr", "StatisticMgr", "AchievementMgr", "AchieveShopMgr", "LiteratureMgr"}};
  for (const auto& chain : chains) {
    auto found = order;
    std::erase_if(found, [&](const std::string& name) { return std::ranges::count(chain, name) == 0; });
    EXPECT_EQ(found, chain);
  }
}

namespace {

/// A game with films of its own, and a level 1.
class GameFlow : public testing::Test {
 public:
  GameFlow() {
    // Whatever the game has to show is hidden, so that only these films count.
    for (const char* film : {"UI_Saving", "InterFace", "Story_CG_01", "UI_Map", "UI_LogoVideo"})
      game.Write(std::string("Spine/") + film + ".xml", "<object name='nothing'/>");
    game.Write("Scenes/1.xml", "<scene><object name='Scene'/></scene>");
  }
  /// One whose clip takes this many seconds.
  void Film(const std::string& name, const std::string& clip, float seconds, bool active = true) {
    // A clip's length is written in thirtieths of a second: a film of 5 seconds gets 150, one of
    // 0.3 gets 9.
    game.Write(name + ".skeleton", fmt::format("bone root\nclip {} {}  0 root 0  1 root 1\n", clip, seconds * 30));
    game.Write("Spine/" + name + ".xml",
               fmt::format("<object name='{0}' active='{1}'><Skeleton data='{0}'/></object>", name, active));
  }
  /// How long the game stays in Loading.
  float LoadLevel(UIPage page) {
    LevelMgr::Instance().Load(1, 1, 0, page);
    EXPECT_TRUE(game.RunTo(EGameState_Loading));
    // The clock starts only once Loading is reached, so the frames before it don't count. These
    // are EXPECTs because an ASSERT can't stand in a function that returns a value.
    const double begin = Time::Now();
    EXPECT_TRUE(game.RunTo(EGameState_Run, 20));
    EXPECT_EQ(Scenes::Active(), "1");
    return float(Time::Now() - begin);
  }

  TestGame game;
};

constexpr float Frame = 1 / 60.0f;

}

TEST_F(GameFlow, ShowsNoticeAndLogoOnceAndThenTheTitle) {
  Film("UI_Saving", "in", 1);
  Film("InterFace", "idle", 1);
  game.Restart(EGameState_CG);
  game.Run(0.9f);
  EXPECT_EQ(GameStateMgr::Instance().CurState()->StateID(), EGameState_CG);
  EXPECT_NE(Object::Find("CG/UI_Saving(Clone)"), nullptr);
  EXPECT_TRUE(game.RunTo(EGameState_LogIn, 1));
  EXPECT_EQ(Object::Find("CG/UI_Saving(Clone)"), nullptr);
  const Object* title = Object::Find("CG/InterFace(Clone)");
  ASSERT_NE(title, nullptr);
  EXPECT_EQ(title->Get<Skeleton>().Clip()->name, "idle");

  // The notice takes 1 second, so reaching the title within 0.2 shows that it was left out this
  // time. The single frame lets the change to CG happen before RunTo looks for LogIn.
  EXPECT_TRUE(GameStateMgr::Instance().ChangeState(EGameState_CG));
  game.Frames(1);
  EXPECT_TRUE(game.RunTo(EGameState_LogIn, 0.2f));
}

TEST_F(GameFlow, GoesOnWithoutWhatIsMissing) {
  EXPECT_TRUE(game.RunTo(EGameState_LogIn, 0.5f));
  // With no film at all, Loading still takes 3 seconds.
  EXPECT_NEAR(LoadLevel(UIPage::BeginPage), 3, 2 * Frame);
  EXPECT_EQ(LevelMgr::Instance().m_Level, 1);
}

TEST_F(GameFlow, TheStoryHoldsTheLevelBack) {
  Film("Story_CG_01", "Story_CG_01", 5, false);
  game.Restart(EGameState_CG);
  EXPECT_TRUE(game.RunTo(EGameState_LogIn));
  EXPECT_EQ(Object::Find("SpineMapRoot/Story_CG_01"), nullptr) << "it waits unseen";
  // The film of 5 seconds outlasts the 3 that Loading takes without one, so the level waits for
  // its end.
  EXPECT_NEAR(LoadLevel(UIPage::BeginPage), 5, 3 * Frame);
}

/// It ends before the load of the scene has even begun.
TEST_F(GameFlow, AShortMapDoesNotHoldItForEver) {
  Film("UI_Map", "FordToPass", 0.3f);
  game.Restart(EGameState_LogIn);
  game.Frames(2);
  EXPECT_NEAR(LoadLevel(UIPage::MainPage), 3, 2 * Frame);
}

TEST_F(GameFlow, BeginsInALevelWhenAskedTo) {
  // The argument names the level and then the part, here part 2 of level 1.
  game.Restart(EGameState_CG, {"--level=1,2"});
  EXPECT_TRUE(game.RunTo(EGameState_Run));
  EXPECT_EQ(LevelMgr::Instance().m_Part, 2);
  EXPECT_EQ(MyPlayer::Instance()->getGameLevel(), GameLevel::Normal) << "as strong as the monsters that she meets";
}

// --- scenes

namespace {

struct Witness {
  void Begin() { trace.push_back("begin"); }
  void End() { trace.push_back("end"); }
  void Finished() { trace.push_back("finished"); }
  std::vector<std::string> trace;
};

}

TEST(SceneSwitching, TellsOfBeginAndEndAndMayBeHeldBack) {
  TestGame game(EGameState_Exit);
  Witness witness;
  GameEventMgr::Instance().RegEvent(GameEvent::sceneLoadBegin, &witness, &Witness::Begin);
  GameEventMgr::Instance().RegEvent(GameEvent::sceneLoadEnd, &witness, &Witness::End);
  const auto load = SceneMgr::Instance().LoadSceneAsync("CG", {&witness, &Witness::Finished});
  // While this is false, the begin has been told but neither the end nor the callback. One frame
  // after it turns true both come, the event before the callback.
  load->allowed = false;
  game.Frames(3);
  EXPECT_THAT(witness.trace, ElementsAre("begin"));
  load->allowed = true;
  game.Frames(1);
  EXPECT_THAT(witness.trace, ElementsAre("begin", "end", "finished"));
}
