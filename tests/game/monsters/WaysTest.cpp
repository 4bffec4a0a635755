/*
 * Sets her and a monster down on ground made of edge colliders, lets his own tree hunt her, and
 * checks that he arrives or, where he can't or shouldn't, stays. Begin has to build the ground
 * first; then Put places her and Hunter spawns him with far sight. Reaches runs the game until he
 * attacks from near her, and gathers his states in m_Did, which tells how he came. The last test
 * does the same on random ways through the game's levels.
 */
#include "engine/base/Random.h"
#include "engine/navigation/Navigation.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/Battlefield.h"
#include "tests/support/Seeds.h"

// A Watchman gets to her wherever he can, with his own tree and his own legs.

namespace {

using enum EActionState;

std::string Line(const char* layer, const char* points) {
  return fmt::format(R"(<object name="Line" layer="{}"><EdgeCollider points="{}"/></object>)", layer, points);
}

// Low ground up to x 10, a wall 6 high there, and high ground beyond it. The ladder stands at
// 9.65, just before the wall.
const std::string Cliff = Line("Floor", "-40,0 10,0") + Line("Default", "10,0 10,6") + Line("Floor", "10,6 40,6");
const std::string Ladder = R"(<object name="NewInteractFactory"><NewInteractFactory/>
  <object name="L" template="Things/Ladder" position="9.65,3"><LadderInteractObject ID="201"/></object></object>)";

class MonsterWays : public Battlefield {
 protected:
  /// He has seen her, however far away she is.
  Monster& Hunter(Vector2 place) {
    She().EnterInvincible();
    Monster& hunter = Spawn(1, place);
    hunter.AI()->setVariable("SightRange", 1000.0f);
    return hunter;
  }
  /// He attacks her from the ground that she stands on. What he did on the way is noted.
  bool Reaches(const Monster& hunter, float seconds) {
    m_Did.clear();
    return Until(seconds, [&] {
      m_Did.insert(hunter.CurActionState());
      // Height counts as well as width: a blow from the foot of the cliff, 6 below her, is no
      // arrival, since the gap in y must be under 1.6.
      const Vector3 gap = glm::abs(hunter.Postion() - She().Postion());
      return hunter.CurActionState() == attack && gap.x < 3.3f && gap.y < 1.6f;
    });
  }

  std::set<EActionState> m_Did;
};

}

TEST_F(MonsterWays, HeReachesHer) {
  struct Case {
    const char* what;
    std::string ground, things;
    Vector2 he, she;
    EActionState by;
  };
  // The last entry is a state that must turn up on the way, so arriving without it fails too. That
  // tells two ways down the same cliff apart: with her at 8 he must climb, with her at -8 he must
  // jump.
  const Case cases[] = {
      {"over a slope", Line("Floor", "-40,0 4,0 9,4 12,4 17,-1 40,-1"), "", {22, -1}, {0, 0}, move},
      {"up a ladder", Cliff, Ladder, {2, 0}, {18, 6}, climbing},
      {"up a ladder from its very foot", Cliff, Ladder, {9.5, 0}, {14, 6}, climbing},
      {"down a ladder", Cliff, Ladder, {16, 6}, {8, 0}, climbing},
      {"off a ladder when she is far from it", Cliff, Ladder, {16, 6}, {-8, 0}, jump},
      {"down a cliff", Cliff, "", {16, 6}, {0, 0}, fall},
      {"down through a platform", Plain + Line("Step", "-30,4 30,4"), "", {6, 4}, {0, 0}, fall},
      {"up through two", Plain + Line("Step", "-30,2.5 30,2.5") + Line("Step", "2,5 8,5"), "", {-6, 0}, {5, 5}, jump},
      {"across a gap", Line("Floor", "-40,0 6,0") + Line("Floor", "9.5,0 40,0"), "", {18, 0}, {0, 0}, jump},
      {"onto a ledge",
       Line("Floor", "-40,0 6,0") + Line("Default", "6,0 6,2.8") + Line("Floor", "6,2.8 40,2.8"),
       "",
       {5.5, 0},
       {14, 2.8},
       jump},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    Begin(one.ground, one.things);
    Put(one.she);
    const Monster& hunter = Hunter(one.he);
    EXPECT_TRUE(Reaches(hunter, 12)) << "he is at " << hunter.Postion().x << ", " << hunter.Postion().y;
    EXPECT_THAT(m_Did, testing::Contains(one.by));
  }
}

TEST_F(MonsterWays, WhoHasJustStartedDownALadderGetsOffItWhenSheIsUpThere) {
  for (const int frames : {5, 15, 30}) {
    SCOPED_TRACE(frames);
    Begin(Cliff, Ladder);
    Put({8, 0});
    const Monster& hunter = Hunter({16, 6});
    ASSERT_TRUE(Until(12, [&] { return hunter.CurActionState() == climbing; }));
    m_Game.Frames(frames);
    Put({14, 6});
    EXPECT_TRUE(Reaches(hunter, 6)) << "he is at " << hunter.Postion().x << ", " << hunter.Postion().y;
  }
}

TEST_F(MonsterWays, WhereSheCantBeReachedHeStandsAndTauntsUntilSheComesDown) {
  Begin(Cliff);
  Put({12, 6});
  const Monster& hunter = Hunter({4, 0});
  // Two seconds to settle; after that a single frame with another clip, or a step aside, ends the
  // test.
  m_Game.Run(2);
  for (int frame = 0; frame < 300; ++frame, m_Game.Frames(1)) {
    ASSERT_NEAR(hunter.Postion().x, 4, 0.01);
    ASSERT_THAT(hunter.Animation()->CurAniName(), testing::HasSubstr("sneer"));
  }
  Put({-4, 0});
  EXPECT_TRUE(Reaches(hunter, 5));
}

/// Otherwise no exit would open, and no lantern burn.
TEST_F(MonsterWays, WhomSheLeavesBehindFindsHerButAMasterKeepsToHisArena) {
  Begin(Cliff);
  Put({12, 6});
  Monster& hunter = Hunter({4, 0});
  Monster& master = Spawn(2, {2, 0});
  master.Param()._grade = EMonsterGrade::BigBOSS;
  m_Game.Run(2);
  // Half his health serves as a mark: with it, and with the count of two at the end, the one who
  // arrives is seen to be the same monster and not a fresh one.
  hunter.Property()->setCurHPPercent(0.5f);
  Put({34, 6});
  EXPECT_TRUE(Reaches(hunter, 20)) << "he is at " << hunter.Postion().x << ", " << hunter.Postion().y;
  EXPECT_NEAR(hunter.Property()->getCurHPPercent(), 0.5f, 0.01f);
  EXPECT_LT(master.Postion().x, 10);
  EXPECT_EQ(Enemies().getAmount(), 2);
}

TEST_F(MonsterWays, NobodyVanishesFromThePictureToComeInElsewhere) {
  Begin(Cliff);
  Put({12, 6});
  // She is 17 away, against 30 in the test above, and here he must stay where he is.
  const Monster& hunter = Hunter({-5, 0});
  Enemies().SetInFight(true);
  m_Game.Run(12);
  EXPECT_NEAR(hunter.Postion().x, -5, 0.1);
}

TEST_F(MonsterWays, NobodyOfACrowdRunsOrBacksIntoAGulf) {
  Begin(Line("Floor", "-40,0 2,0") + Line("Floor", "12,0 17,0"));
  Hunter({13, 0});
  // They stand at 14, 15 and 16 on a strip from 12 to 17, so there is little room to back off. A
  // fall would show in y.
  for (const int id : {2, 3, 4}) Spawn(id, {12 + id, 0});
  m_Game.Run(15);
  for (const int id : {1, 2, 3, 4}) EXPECT_NEAR(Monster::Find(id)->Postion().y, 0, 0.1) << id;
}

TEST_F(MonsterWays, HeLeapsOverThornsAndDoesntBackIntoThem) {
  Begin(Plain + std::string(R"(<object name="Thorns" layer="PathFinder_obstructor" position="7,0.4">
    <BoxCollider size="2,1" trigger="true"/></object>)"));
  const auto inThorns = [](const Monster& one) {
    // The box reaches from 6 to 8. Passing above it in a leap doesn't count, as he must be lower
    // than 0.2 and within 0.9 of its middle.
    return std::abs(one.Postion().x - 7) < 0.9f && one.Postion().y < 0.2f;
  };
  Put({2, 0});
  const Monster& hunter = Hunter({14, 0});
  EXPECT_TRUE(Reaches(hunter, 8));
  EXPECT_THAT(m_Did, testing::Contains(jump));

  Script("removeMonster(1)");
  const Monster& second =
      SpawnThinking(2, {5.2f, 0}, R"(<Sequence><IntoFight name="W1_turn"/><MoveNormal/></Sequence>)");
  SpawnThinking(3, {4.5f, 0}, R"(<Sequence><IntoFight name="W1_turn"/><BackAway maxTime="0.3"/></Sequence>)");
  EXPECT_FALSE(Until(5, [&] { return inThorns(second); }));
}

/// What the graph promises, his legs can do.
TEST_F(MonsterWays, InThePlacesOfTheWorldEveryWayThatIsFoundCanBeGone) {
  constexpr std::pair<int, int> places[] = {{1, 1}, {1, 2}, {1, 3}, {2, 1}, {2, 2}, {3, 1}};
  for (const auto& [level, part] : places) {
    m_Game.Restart(EGameState_LogIn, {fmt::format("--level={},{}", level, part)});
    ASSERT_TRUE(m_Game.RunTo(EGameState_Loading) && m_Game.RunTo(EGameState_Run));
    m_Game.Run(3);
    // only the ground and what can be climbed are left
    ScriptMgr::Instance().RemoveAll();
    for (Actor* actor : ActorObjectMgr::Instance().Get<Actor>())
      if (actor != &She() && !actor->Self().TryGet<NavLadder>()) actor->Self().Destroy();
    auto& navigation = Object::Find("Navigation")->Get<Navigation>();
    // Surveyed after the clearing, and the nodes are read after that, so that no way leads over
    // something that is gone.
    navigation.Survey();
    const auto nodes = navigation.Graph().Nodes();
    const auto anywhere = [&] {
      for (;;) {
        const auto& node = nodes[size_t(Random::Int(0, int(nodes.size())))];
        // Asking for two links on foot keeps out nodes such as the end of a piece of ground. At
        // least one node must pass, or this loop won't end.
        if (std::ranges::count(node.links, NavMove::Walk, &NavGraph::Link::move) >= 2) return node.at;
      }
    };

    for (int seed = 0; seed < Seeds(2); ++seed) {
      Random::Seed(uint64_t(seed));
      // Starts empty and so too short, which makes the loop draw at least once. It draws again
      // until a way has 10 to 70 points.
      std::vector<NavPoint> way;
      while (way.size() < 10 || way.size() > 70) navigation.FindPath(anywhere(), anywhere(), way);
      const Vector2 from = way.front().at, to = way.back().at;
      Put(to);
      const Monster& hunter = Hunter(from);
      EXPECT_TRUE(Reaches(hunter, 30)) << fmt::format(
          "in {}-{} from {:.1f},{:.1f} to {:.1f},{:.1f}: {} at {:.2f},{:.2f}", level, part, from.x, from.y, to.x, to.y,
          ToText(hunter.CurActionState()), hunter.Postion().x, hunter.Postion().y);
      // The level stays loaded for the next seed, and Hunter spawns under id 1 again.
      Script("removeMonster(1)");
    }
  }
}
