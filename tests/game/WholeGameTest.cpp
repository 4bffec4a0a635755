#include <pugixml.hpp>

#include "ContentFolders.h"
#include "engine/base/Random.h"
#include "engine/scene/files/AssetFiles.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/progression/items/PackageMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/Seeds.h"
#include "tests/support/bot/Bot.h"
#include "tests/support/bot/Onlooker.h"

// The game from the title to the ending, by presses. SEEDS=n plays another game.

namespace {

/// A point in the world.
struct Spot {
  std::string place;
  Vector2 at;
  bool IsNear(const Spot& other, float distance = 2) const {
    return place == other.place && glm::distance(at, other.at) < distance;
  }
};

std::string Place() { return LevelMgr::PartKey(LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part); }

std::vector<Spot> AllLanterns() {
  std::vector<Spot> lanterns;
  for (const auto& file : AssetFiles(std::filesystem::path(ContentSources) / "ScenePart")) {
    pugi::xml_document part;
    if (!part.load_file(file.c_str())) continue;
    const std::string name = file.stem().string();
    const std::string place = file.parent_path().filename().string() + "-" + name.substr(name.find('_') + 1);
    for (const auto& lantern : part.select_nodes("//object[@template='Things/Lantern']")) {
      Spot& spot = lanterns.emplace_back(Spot{place, {0, 0}});
      std::sscanf(lantern.node().attribute("position").value(), "%f,%f", &spot.at.x, &spot.at.y);
    }
  }
  return lanterns;
}

class WholeGame : public PlayerTest {
 protected:
  /// Ends the program, if it runs, and starts it anew over the same files.
  void Launch() {
    m_Bot.LetGo();
    game.Restart(EGameState_CG);
    if (!game.RunTo(EGameState_LogIn, 30)) throw std::runtime_error("there is no title");
    game.Run(2);
  }

  void NewGame(GameLevel level) {
    Launch();
    for (const std::string& widget :
         {std::string("Container/part1/NewGame/Button"), fmt::format("ChooseLevel/Grid/{}/Button", ToText(level)),
          std::string("ChooseLevel/joinGameButton")}) {
      Tap("BeginPage/" + widget);
      game.Run(0.5f);
    }
    ASSERT_TRUE(game.RunTo(EGameState_Run, 60));
    ASSERT_EQ(MyPlayer::Instance()->getGameLevel(), level);
    Random::Seed(uint64_t(Seeds(1)));
  }

  void Continue() {
    Launch();
    Do(Action::OK);
    if (!game.RunTo(EGameState_Run, 20)) throw std::runtime_error("Continue leads nowhere");
    m_Bot.Arrive();
  }

  /// On this screen. Who dies goes on from the last lantern, as a player would.
  void PlayToTheEnding(
      Vector2 screen, const std::function<void()>& afterEachFrame = [] {}) {
    constexpr int MostDeaths = 5;
    int frames = 0, deaths = 0;
    Onlooker onlooker(screen);
    m_Bot.m_Watch = [&] { ++frames, onlooker.Watch(), afterEachFrame(); };
    m_Bot.Arrive();
    std::string road;
    while (GameStateMgr::Instance().IsIn(EGameState_Run)) {
      road += Place() + " ";
      ASSERT_LT(road.size(), 100u) << road;
      ASSERT_NO_THROW(deaths += !m_Bot.TryPlace()) << road;
      ASSERT_LE(deaths, MostDeaths) << road;
    }
    m_Bot.m_Watch = nullptr;
    EXPECT_THAT(onlooker.Faults(), testing::IsEmpty());
    EXPECT_THAT(road, testing::EndsWith("3-4 1-5 "));
    for (int quest = 11; quest <= 19; ++quest)  // of the main story
      EXPECT_TRUE(MissionMgr::Instance().IsInState(quest, EMissionState::finished)) << quest;
    ASSERT_TRUE(game.RunTo(EGameState_LogIn, 30));
    EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);
    fmt::print("{:.1f} minutes of play, {} deaths: {}\n", frames / 3600.0, deaths, road);
  }

  Bot m_Bot{game};
};

using WholeGameOnHell = WholeGame;
using WholeGameInSittings = WholeGame;

}

TEST_F(WholeGame, IsPlayedFromNewGameToTheEndingAndBackToTheTitle) {
  ASSERT_NO_FATAL_FAILURE(NewGame(GameLevel::Easy));
  ASSERT_NO_FATAL_FAILURE(PlayToTheEnding(Onlooker::Usual));

  // The way has earned him what nobody can miss on it: the bosses' deeds, their runes, and their pages in the bestiary.
  for (const int deed : {460003, 460004, 460009, 460010, 460011, 460012, 460013, 460014, 460032})
    EXPECT_EQ(AchievementMgr::Instance().getAchievementByID(deed)->State(), Achievement::EAchievementState::done)
        << deed;
  for (const int rune : {50009, 50021, 50010, 50018, 50008, 50024})
    EXPECT_EQ(PackageMgr::Instance().Count(rune), 1) << rune;
  EXPECT_EQ(EnemyMgr::Instance().getEnemyUIData(true).size(), 5u);
  EXPECT_EQ(EnemyMgr::Instance().getEnemyUIData(false).size(), 6u);

  // On another day Continue stands at the foot of the beacon, and Hard and Hell are still open.
  Continue();
  EXPECT_TRUE(SystermMgr::Instance().m_IsFinishGame);
  EXPECT_EQ(Place(), "3-4");
  EXPECT_NEAR(Bot::She().x, 488, 1.5);
  EXPECT_TRUE(PlayGoesOn());
}

/// With the settings of one who has finished a game. What she loses is given back at once.
TEST_F(WholeGameOnHell, IsPlayedToTheEndingByOneWhoIsKeptAlive) {
  Launch();
  SystermMgr::Instance().m_IsFinishGame = true;
  SystermMgr::Instance().Save();
  ASSERT_NO_FATAL_FAILURE(NewGame(GameLevel::Hell));
  float lost = 0;
  PlayToTheEnding(Onlooker::WidePhone, [&] {
    CharacterProperty& health = *MyPlayer::Instance()->Property();
    if (health.getCurHP() <= 0) return;
    lost += 1 - health.getCurHPPercent();
    health.addCurHPToMax();
  });
  fmt::print("she was given back {:.1f} lives\n", lost);
}

/// Wherever the game saves for the first time, he quits in that very frame.
TEST_F(WholeGameInSittings, IsPlayedToTheEndingWithAQuitAndContinueAtEveryLantern) {
  const auto belongings = [] {
    std::vector<int> counts;
    for (const int id : {10001, 10002, 20001, 20002, 20003, 60001}) counts.push_back(PackageMgr::Instance().Count(id));
    return counts;
  };
  ASSERT_NO_FATAL_FAILURE(NewGame(GameLevel::Easy));
  std::vector<Spot> quits;
  const auto hasQuitAt = [&](const Spot& spot, float distance) {
    return std::ranges::any_of(quits, [&](const Spot& quit) { return quit.IsNear(spot, distance); });
  };
  PlayToTheEnding(Onlooker::OldTablet, [&] {
    const auto* save = GameSaveMgr::Instance().getCurSave();
    if (!save) return;
    const Spot saved{LevelMgr::PartKey(save->Level, save->Part), Vector2(save->Pos)};
    if (hasQuitAt(saved, 1)) return;
    quits.push_back(saved);
    if (MissionMgr::Instance().IsInState(19, EMissionState::nowDoing)) return;  // the maker would speak to her at once
    const auto before = belongings();
    Continue();
    Random::Seed(uint64_t(Seeds(1)) + quits.size());
    EXPECT_TRUE(saved.IsNear({Place(), Bot::She()})) << saved.place << " at " << saved.at.x;
    EXPECT_EQ(belongings(), before) << saved.place;
  });
  if (HasFatalFailure()) return;
  const auto lanterns = AllLanterns();
  ASSERT_FALSE(lanterns.empty());
  for (const Spot& lantern : lanterns) EXPECT_TRUE(hasQuitAt(lantern, 2)) << lantern.place << " at " << lantern.at.x;
  fmt::print("{} quits, {} lanterns\n", quits.size(), lanterns.size());
}
