/*
 * Runs single tasks from the bosses' trees, each case in a new monster, and reads what they leave
 * in the variable V. V starts with a known value, so a result can be told from a task that wrote
 * nothing.
 */
#include <set>

#include "tests/support/Battlefield.h"

// The reckonings of the bosses, each alone in a tree.

using DuelTasks = Battlefield;

TEST_F(DuelTasks, ADashEndsBeyondHerUnlessAWallIsThereAndWithoutTimeHasNoSpeed) {
  Begin(std::string(Plain) + R"(<object name="Wall" layer="Default"><EdgeCollider points="-4,0 -4,9"/></object>)");
  // He starts at 6 and she is at 0. Two beyond her is -2, so 8 to the left in half a second gives
  // -16. Five beyond her would lie past the wall at -4, and the speed drops to -2. BossZWSkill4
  // makes for her, 6 to the left in 2 seconds, or for the given 10, which is 4 to the right. The
  // last task leaves V at its 99.
  const std::pair<const char*, float> cases[] = {{R"(<JLMove isBehind="true" distance="2" time="0.5")", -16},
                                                 {R"(<JLMove isBehind="true" distance="5" time="0.5")", -2},
                                                 {R"(<JLMove isBehind="true" distance="2" time="0")", 0},
                                                 {R"(<BossZWSkill4 time="2")", -3},
                                                 {R"(<BossZWSkill4 time="2" targetPos="10,0,0")", 2},
                                                 {R"(<BossZWSkill4 time="0")", 0},
                                                 {R"(<BossZWSkill2SetJumpDir time="1")", 99}};
  int id = 0;
  for (const auto& [task, speed] : cases) {
    Monster& who =
        SpawnThinking(++id, {6, 0}, fmt::format(R"(<var name="V" type="float" value="99"/>{} speed="$V"/>)", task));
    m_Game.Frames(2);
    EXPECT_NEAR(who.AI()->getVariable<float>("V"), speed, 0.05f) << task;
  }
}

TEST_F(DuelTasks, TheNearestStoneIsTheFirstOfTwoAndNoneThatIsTooFar) {
  Begin();
  int id = 0;
  // Both 4 and 8 are 2 from him in x, and the first wins although it lies 9 up, so height doesn't
  // count. 106 is 100 away, and V keeps its -1.
  for (const auto& [stones, x] :
       {std::pair("<item>20,0</item><item>4,9</item><item>8,0</item>", 4.0f), {"<item>106,0</item>", -1}}) {
    Monster& who = SpawnThinking(++id, {6, 0},
                                 fmt::format(R"(<var name="V" type="vector2" value="-1,0"/>
      <RebelFindStone TargetVec2="$V"><stones>{}</stones></RebelFindStone>)",
                                             stones));
    m_Game.Frames(2);
    EXPECT_EQ(who.AI()->getVariable<Vector2>("V").x, x);
  }
}

TEST_F(DuelTasks, ACoolDownOutlastsItsTree) {
  Begin();
  Monster& who = SpawnThinking(1, {6, 0}, R"(<var name="V" type="bool" value="false"/>
    <BossJLSkillCD isReady="$V" Value="false" _CD="1"/>)");
  m_Game.Run(0.9f);
  EXPECT_TRUE(who.AI()->getVariable<bool>("V"));
  m_Game.Run(0.2f);
  EXPECT_FALSE(who.AI()->getVariable<bool>("V"));
}

TEST_F(DuelTasks, WhenHeHasPassedOverAllPillarsItIsOneOfTheFirstFour) {
  Begin();
  Monster& who = SpawnThinking(1, {6, 0}, R"(<var name="V" type="vector2" value="6,0"/>
    <Repeater><BFZFindStick TargetVec2="$V"><sticks>
      <item vec="6,1"/><item vec="6,2"/><item vec="6,3"/><item vec="6,4"/><item vec="6,5"/>
    </sticks></BFZFindStick></Repeater>)");
  // What V holds in these two frames isn't gathered. All five share his x of 6, so y alone tells
  // which was taken.
  m_Game.Frames(2);
  std::set<float> taken;
  for (int frame = 0; frame < 100; ++frame) {
    m_Game.Frames(1);
    taken.insert(who.AI()->getVariable<Vector2>("V").y);
  }
  EXPECT_EQ(taken, std::set<float>({1, 2, 3, 4}));
}
