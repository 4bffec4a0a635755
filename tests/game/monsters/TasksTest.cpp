/*
 * Runs single tasks of behaviour trees and checks whether they succeed and what they leave behind.
 * The fixture wraps the given tasks in a tree that notes their outcome in one of two variables,
 * and a test steps the game until one of them is set. Number 1 is made anew for each tree, so
 * nothing carries over from the case before, whereas the heroine stays the same throughout a test.
 * Places, times and clips are then compared with what the attributes in the tree ask for.
 */
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/scene/Time.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "tests/support/Battlefield.h"

// The tasks of trees, each in a small tree of its own.

namespace {

using enum EActionState;

class TreeTasks : public Battlefield {
 protected:
  TreeTasks() { Begin(); }

  /// A new Watchman, number 1, who looks her way and does these one after the other.
  Monster& Doing(const std::string& tasks, Vector2 place = {4, 0}) {
    // Spawning a number that is taken would give back the old monster, so the last one has to go
    // first.
    if (Monster::Find(1)) Script("removeMonster(1)");
    // The sequence comes to its end, and to Done, only if each task succeeds. If one fails, the
    // Selector turns to its second child and sets Failed. While a task is still running neither is
    // set.
    return SpawnThinking(1, place,
                         fmt::format(R"(<Selector>
        <Sequence>{}<ChangeBool data="$Done" m_value="true"/></Sequence><ChangeBool data="$Failed" m_value="true"/>
      </Selector>)",
                                     tasks));
  }
  static void Hang(Monster& monster, Vector2 place) {
    // With physics on he would fall from the place he is put at, or be pushed out of the floor
    // when it lies below.
    monster.ActionPhysicsEx()->SetEnabled(false);
    monster.SetPostion({place, 0});
  }
  bool Succeeds(const Monster& monster) {
    const auto& ai = *monster.AI();
    // Running out of time is a failure of its own. A task that hangs would otherwise look like one
    // that failed, and cases that expect false would pass by mistake.
    EXPECT_TRUE(Until(10, [&] { return ai.getVariable<bool>("Done") || ai.getVariable<bool>("Failed"); }));
    return ai.getVariable<bool>("Done");
  }
};

}

TEST_F(TreeTasks, SightGoesByRangeFightAndLadder) {
  struct Case {
    const char* range;
    Vector2 place;
    bool alone, inFight, climbing;
  };
  // The columns are the answers alone, in the fight and climbing. AttackRange is judged by width
  // and height apart: (1.9, 1.3) is 2.3 away and seen, (1, 1.7) is under 2 away and not.
  // CustomRange goes by distance, here 3: (2, 2) is 2.8 away, (2.5, 2) is 3.2. The fight helps
  // only SightRange at (6, 6), which is 8.5 away, and climbing takes away only AttackRange.
  const Case cases[] = {
      {"SightRange", {7.9, 0}, true, true, true},     {"SightRange", {6, 6}, false, true, false},
      {"AttackRange", {1.9, 1.3}, true, true, false}, {"AttackRange", {2.1, 0}, false, false, false},
      {"AttackRange", {1, 1.7}, false, false, false}, {"GuardRange", {-4.9, 0}, true, true, true},
      {"GuardRange", {5.1, 0}, false, false, false},  {"CustomRange", {2, 2}, true, true, true},
      {"CustomRange", {2.5, 2}, false, false, false},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(fmt::format("{} at {},{}", one.range, one.place.x, one.place.y));
    // Makes a new monster for each of the three questions, so that one who joined the fight isn't
    // also the one who climbs.
    const auto sees = [&](const auto& prepare) {
      Monster& monster = Doing(fmt::format(R"(<WithinSight range="{}" Distance="3"/>)", one.range));
      Hang(monster, one.place);
      prepare(monster);
      return Succeeds(monster);
    };
    EXPECT_EQ(sees([](Monster&) {}), one.alone);
    EXPECT_EQ(sees([](Monster& monster) { Enemies().appendObj(monster); }), one.inFight);
    EXPECT_EQ(sees([](Monster& monster) { monster.Climbing(true); }), one.climbing);
  }
}

TEST_F(TreeTasks, QuestionsAndSmallSteps) {
  SpawnThinking(2, {2, 0}, "<Idle/>");                     // before him, looking the same way
  SpawnThinking(3, {7, 0}, "<Idle/>").SetActorFace(true);  // behind him, looking away
  // Fills the list with the other watchmen, narrows it and compares what is left. Of 2 and 3, only
  // 2 is in front and looks the same way, which makes 1; behind him is only 3, who looks the other
  // way, which makes 0.
  const auto count = [](const char* narrowing, int n) {
    return fmt::format(R"(<HasMonster_ml m_monsterList="$L" m_Type="QJSwordman"/>{}
      <MonsterCount_ml m_monsterList="$L" m_sign="Equal" m_count="{}"/>)",
                       narrowing, n);
  };
  // Each string runs as one sequence, so true means that all its tasks succeeded and false that
  // one of them didn't. Several pairs enclose a border: Between leaves out its lower limit, a
  // cooldown of 0.5 isn't over at 0.4 but is at 0.6, and the wall is met at 45 but not at 43, so
  // from 4 it lies between -39 and -41. SkillRecord adds one, which turns the 2 in $T into 3.
  const std::pair<std::string, bool> cases[] = {
      {R"(<IsDead HP="0"/><IsGrounded/><CheckState m_curState="stand"/><MCState m_curState="stand"/>)", true},
      {R"(<MCState m_curState="stand" checkWeapon="true" type="GreatSword"/>)", false},
      {R"(<CompareNum Operator="Between" data1_Float="1" Min="1" Max="2"/>)", false},
      {R"(<HPState m_sign="GreaterThan" HP="0.9"/>)", true},
      {R"(<HPNumChange HPNum="1"/>)", true},
      {R"(<HPNumChange HPNum="$N"/>)", false},
      {R"(<IsFaceToTarget target="@MyPlayer"/><TargetFaceToMe target="@MyPlayer"/>)", true},
      {R"(<ChangeFace target="@MyPlayer"/><IsFaceToTarget target="@MyPlayer"/>)", false},
      {R"(<FaceToCenter point="9,0"/><FaceToTarget target="@MyPlayer"/><IsFaceToTarget target="@MyPlayer"/>)", true},
      {R"(<MonsterCounter m_curState="stand" type="DualBlade" checkFace="true" target="@MyPlayer"/>)", true},
      {R"(<MonsterCounter m_curState="stand" type="DualBlade" checkATKChange="true"/>)", false},
      {R"(<HasWall Distance="43"/>)", false},
      {R"(<HasWall Distance="45"/>)", true},
      {R"(<Attack/>)", false},
      {R"(<Attack _checkToken="false"/><Roll _time="0.2"/><Defence DefTime="0.3"/><CheckState m_curState="stand"/>)",
       true},
      {R"(<ChangeState actionState="roll"/><AttackByName name="W1_attack_1_2" _checkToken="false" untilSuccess="false"/>)",
       false},
      {R"(<ChangeState actionState="hurt"/><TP target="@MyPlayer"/>)", false},
      {R"(<SetFloatValue value1_float="2" SkillTimes_float="$T" value8_bool="true" data8_bool="$B"/>
          <SkillRecord SkillTimes="$T"/><CheckBoolValue data="$B"/>
          <CompareNum Operator="Equal" data1_Float="$T" data2_Float="3"/>)",
       true},
      {R"(<SkillCD value="$R" _CD="0.5"/><Wait waitTime="0.4"/><CheckBoolValue data="$R"/>)", false},
      {R"(<SkillCD value="$R" _CD="0.5"/><Wait waitTime="0.6"/><CheckBoolValue data="$R"/>)", true},
      {R"(<ChangeProperty><propertyDatas><item _property="HP" _operator="multi" _value="1"/></propertyDatas>
          </ChangeProperty><HPState m_sign="Equal" HP="0.5"/><AddHP/><HPState m_sign="Equal" HP="1"/>)",
       true},
      {R"(<MonsterCount_ml m_monsterList="$L" m_sign="GreaterThan" m_count="5"/>)", true},
      {R"(<GetOfficial_ml m_monsterList="$L"/>)", false},
      {count("", 2), true},
      {count(R"(<GetMonsterByIsFront_ml m_monsterList="$L" m_isFront="true"/>
                <GetMonsterByFaceTo_ml m_monsterList="$L" m_sameFace="true"/>)",
             1),
       true},
      {count(
           R"(<GetMonsterByIsFront_ml m_monsterList="$L"/><GetMonsterByFaceTo_ml m_monsterList="$L" m_sameFace="true"/>)",
           0),
       true},
      {count(R"(<GetOfficial_ml m_monsterList="$L" m_isOfficial="true"/>)", 0), true},
      {count(R"(<HasMonsterAttack_ml m_monsterList="$L"/>)", 2), false},
  };
  She().EnterInvincible();
  for (const auto& [tasks, succeeds] : cases) EXPECT_EQ(Succeeds(Doing(tasks)), succeeds) << tasks;
}

TEST_F(TreeTasks, MovesEndWhereTheyShould) {
  // The first gap takes the distance, the second the longest time, where 0 sets no limit. The text
  // is a variable and can't be checked while compiling, hence fmt::runtime at its uses.
  const std::string charge =
      R"(<SetChargeDir id="dir" target="@MyPlayer"/><SetFloatValue value3_float="{}" data3_float="$ChargeDistance"/>
    <SetSpeed speed="-10"/><UntilSuccess><CheckChargePos _task="#dir" target="@MyPlayer" maxTime="{}"/></UntilSuccess>)";
  // He starts at 4 and she is at 0. Backing away for 1 second or walking for 2 at 1.5 a second
  // gives 5.5 and 7. The charge runs at 10 a second: with distance 3 it stops about 3 beyond her,
  // with 1 second of time at 4 - 10 = -6, and with neither limit in reach only the wall ends it at
  // -39.
  const std::pair<std::string, float> cases[] = {
      {R"(<TP target="@MyPlayer" distance="2"/>)", -2},
      {R"(<TP target="@MyPlayer" distance="2" isFront="true"/>)", 2},
      {R"(<TP targetVec="5,0" isRelative="true"/>)", 9},
      {R"(<BackAway maxTime="1"/>)", 5.5},
      {R"(<MoveTowards TargetVec="9,0" distance="0.1"/>)", 9},
      {R"(<MoveTowards TargetVec="30,0" isWalk="true" time="2"/>)", 7},
      {R"(<FaceToCenter point="9,0"/><Jump/>)", 9.2},
      {fmt::format(fmt::runtime(charge), 3, 0), -2.8},
      {fmt::format(fmt::runtime(charge), 100, 1), -6},
      {fmt::format(fmt::runtime(charge), 100, 0), -39},
  };
  for (const auto& [tasks, x] : cases) {
    const Monster& monster = Doing(tasks);
    EXPECT_TRUE(Succeeds(monster)) << tasks;
    EXPECT_NEAR(monster.Postion().x, x, 0.35) << tasks;
  }
}

TEST_F(TreeTasks, AimingChoosesTheClipByHerHeight) {
  Put({0, 0});
  // Only the height decides. Level with her it is the second clip, 4 above her the third on either
  // side, and 4 below her the first.
  for (const auto& [place, clip] : {std::pair(Vector2(4, 0), "W1_attack_1_2"),
                                    {{4, 4}, "W1_attack_1_3"},
                                    {{-4, 4}, "W1_attack_1_3"},
                                    {{4, -4}, "W1_attack_1_1"}}) {
    Monster& monster = Doing(R"(<Aiming attackName="$Clip"/>)", {place.x, 0});
    Hang(monster, place);
    EXPECT_TRUE(Succeeds(monster));
    EXPECT_EQ(monster.AI()->getVariable<std::string>("Clip"), clip) << place.x << "," << place.y;
  }
}

TEST_F(TreeTasks, AFlightComesToHerAndSurvivesArriving) {
  Monster& monster =
      Doing(R"(<SpecialIntoFight name="W1_turn" isEnemy="true"/><FlyToTarget target="@MC" speed="4"/>)", {8, 5});
  m_Game.Run(4);
  EXPECT_LT(glm::distance(monster.Postion(), She().Postion()), 1);
  EXPECT_EQ(Enemies().getAmount(), 1);
  // Now there is no way left to go. A direction made from a length of zero would turn his place
  // into NaN, and since NaN is not less than 1, the last check would catch it.
  monster.SetPostion(She().Postion());
  monster.AI()->restartAI();
  m_Game.Run(1);
  EXPECT_LT(glm::distance(monster.Postion(), She().Postion()), 1);
}

TEST_F(TreeTasks, APauseDoesntCountAsWaiting) {
  const Monster& monster = Doing(R"(<Wait waitTime="2"/>)");
  // One second of waiting, five of pause and the one second that is left make 7. If the pause
  // counted, the task would be over as soon as the tree resumed.
  const double begin = Time::Now();
  m_Game.Run(1);
  monster.AI()->pauseAI(true);
  m_Game.Run(5);
  monster.AI()->resumeAI();
  EXPECT_TRUE(Succeeds(monster));
  EXPECT_NEAR(Time::Now() - begin, 7, 0.1);
}

TEST_F(TreeTasks, ASkillDoesNotGetReadyBehindAMenu) {
  const Monster& monster = Doing(R"(<IntoFight name="W1_turn"/><SkillCD value="$R" _CD="2"/>)");
  ASSERT_TRUE(Succeeds(monster));
  Enemies().PauseAI();
  // Longer than the whole cooldown of 2. Afterwards 1.8 seconds aren't enough and 2.1 are, so none
  // of the pause was counted.
  m_Game.Run(5);
  Enemies().ResumeAI();
  m_Game.Run(1.8f);
  EXPECT_FALSE(monster.AI()->getVariable<bool>("R"));
  m_Game.Run(0.3f);
  EXPECT_TRUE(monster.AI()->getVariable<bool>("R"));
}

TEST_F(TreeTasks, ATargetThatIsGoneFailsItsTaskByName) {
  for (const char* task : {"SetChargeDir", "ChangeFace", "IsFaceToTarget", "FlyToTarget", "PathFinder"}) {
    // Nothing sets $Nobody, so the task finds no target. It has to fail instead of running on,
    // with one error that gives its name.
    EXPECT_FALSE(Succeeds(Doing(fmt::format(R"(<{} target="$Nobody"/>)", task))));
    EXPECT_THAT(std::exchange(m_Game.m_Errors, {}), testing::ElementsAre(testing::HasSubstr(task)));
  }
}

TEST_F(TreeTasks, AnAttackWaitsForTheEndOfTheOneBefore) {
  She().EnterInvincible();
  // The short Wait ends the Parallel while the first blow is still under way. After 1 second the
  // first clip must still be playing, and the second follows only when it is done.
  const Monster& monster = Doing(R"(<Parallel until="any"><Attack _checkToken="false"/><Wait waitTime="0.2"/></Parallel>
    <AttackByName name="W1_attack_1_2" _checkToken="false"/>)");
  m_Game.Run(1);
  EXPECT_EQ(monster.Animation()->CurAniName(), "W1_attack_1_1");
  EXPECT_TRUE(Until(1, [&] { return monster.Animation()->CurAniName() == "W1_attack_1_2"; }));
}

TEST_F(TreeTasks, AFreezeHoldsOneAxis) {
  // With both axes given, only the height is held: the third row expects the same as the second.
  // He starts at (4, 9) and moves at 2 a second, so after half a second he is near 5 if he isn't
  // held and below 8 if he falls.
  for (const auto& [axes, falls] : {std::pair(R"(isFreezeX="true")", true),
                                    {R"(isFreezeY="true")", false},
                                    {R"(isFreezeX="true" isFreezeY="true")", false}}) {
    SCOPED_TRACE(axes);
    const Monster& monster = Doing(
        fmt::format(R"(<FreezePostion {} isUsePhy="true" isInvincible="true"/><SetSpeed speed="2"/>)", axes), {4, 9});
    m_Game.Run(0.5f);
    EXPECT_EQ(monster.Postion().y < 8, falls);
    EXPECT_EQ(monster.Postion().x > 4.5f, !falls);
    EXPECT_EQ(monster.ActorParm()._state, ActorState::Invincible);
  }
}

TEST_F(TreeTasks, OnlyHerOwnTreeTakesHerOutOfThePlayersHands) {
  // Asks whether the key still moves her: she has to get more than 0.5 to the left. The second run
  // lets her come to rest, so a question takes 0.8 seconds.
  const auto answers = [&] {
    const float x = She().Postion().x;
    Input::Press(Key::A);
    m_Game.Run(0.3f);
    Input::Release(Key::A);
    m_Game.Run(0.5f);
    return She().Postion().x < x - 0.5f;
  };
  // LockMC in a monster's tree succeeds but doesn't lock her; the key still works afterwards.
  EXPECT_TRUE(Succeeds(Doing(R"(<LockMC/><Log text="Halt" logError="true"/>)")));
  EXPECT_THAT(std::exchange(m_Game.m_Errors, {}), testing::ElementsAre(testing::HasSubstr("1OnUpdate__Halt")));
  EXPECT_TRUE(answers());

  m_Game.Write(
      "BehaviorTree/Spell.xml",
      R"(<tree name="Spell"><Sequence><LockMC/><Wait waitTime="1"/><LockMC _lockMC="true"/></Sequence></tree>)");
  Script("changeAI(MC,Spell,false)");
  // The spell locks her for 1 second. The first question presses its key from 0.3 to 0.6, inside
  // the lock, and ends at 1.1, so the second one begins after the tree has given her back.
  m_Game.Run(0.3f);
  EXPECT_FALSE(answers());
  EXPECT_TRUE(answers());
}
