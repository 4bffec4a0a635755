/*
 * Checks how monsters get into a level and what script lines do to them there. A small scene is
 * written as text, with markers for monsters or points to walk to, and begun; then script lines
 * create, kill, move or question the monsters by number while the game is stepped in between.
 * Numbers tie everything together: a marker, a wave and a command mean the same monster if they
 * give the same one. Timed behaviour is checked shortly before and shortly after its moment, so
 * the lengths of the runs belong to the delays in the scripts.
 */
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/Battlefield.h"

// Placements, waves, and what scripts do to monsters.

namespace {

using testing::ElementsAreArray;
using testing::HasSubstr;

/// Watchmen with these ids, far from her, one a unit from x 20 on.
std::string Factory(const std::vector<int>& ids, const char* create, const char* kind = "MonsterFactory") {
  std::string markers;
  int x = 20;
  for (const int id : ids)
    markers += fmt::format(
        R"(<object name="M" position="{},0.1"><MonsterObject Type="QJSwordman" ID="{}" Create="{}"/></object>)", x++,
        id, create);
  // The kind is used both as the object's name and as the tag of its component, so it has to be
  // the name of a component that the scene reader knows.
  return fmt::format(R"(<object name="{0}"><{0}/>{1}</object>)", kind, markers);
}

class Spawns : public Battlefield {
 protected:
  /// The ids of the monsters that are there and live.
  static std::string Living() {
    // Numbers come in rising order, each followed by a space, so two monsters read "2 3 " and none
    // reads "". Corpses that can still be found are left out, and so is any number from 20 on.
    std::string ids;
    for (int id = 1; id < 20; ++id)
      if (Monster::Find(id) && !Script(fmt::format("isEnemyDead({})", id))) ids += fmt::format("{} ", id);
    return ids;
  }
};

}

TEST_F(Spawns, MarkersAreNumberedAndVanish) {
  // A marker with 0 gets a number of its own: the first becomes 1, and the one after 5 becomes 6.
  // Given numbers stay as they are, even a 3 that comes after a 6. The last case is a factory
  // without markers.
  const std::pair<std::vector<int>, std::vector<int>> cases[] = {{{0, 5, 0, 3}, {1, 5, 6, 3}}, {{4, 0}, {4, 5}}, {}};
  for (const auto& [given, numbered] : cases) {
    Begin(Plain, Factory(given, "CreateOnEnter"));
    const Object& factory = LevelMgr::Instance().CurPartObj()->Child("MonsterFactory");
    std::vector<int> ids;
    for (const auto& placed : factory.Get<MonsterFactory>().GetAllMonster()) {
      ids.push_back(placed.ID);
      // The id was added just before, so the first monster is compared with 19 + 1 = 20, the place
      // of the first marker.
      EXPECT_NEAR(Monster::Find(placed.ID)->Postion().x, 19.0 + double(ids.size()), 0.01);
    }
    EXPECT_THAT(ids, ElementsAreArray(numbered));
    EXPECT_THAT(factory.Children(), testing::IsEmpty());
  }
}

TEST_F(Spawns, WhoIsNotCreatedComesWhenCalledAndOnlyOnce) {
  // Number 2 stands in both factories. The second marker is reported and dropped although it says
  // CreateOnEnter, so only 3 is there at first. When 2 is called later he appears at 21, his place
  // in the first factory, and not at 20.
  Begin(Plain, Factory({1, 2}, "NoCreate") + Factory({2, 3}, "CreateOnEnter", "NPCFactory"));
  EXPECT_THAT(std::exchange(m_Game.m_Errors, {}), testing::ElementsAre(HasSubstr("2: this id is given twice")));
  EXPECT_EQ(Living(), "3 ");

  Monster::Find(3)->Self().SetActive(false);
  // One list with every kind of entry: 2 has to be made, 9 doesn't exist, 3 is there but switched
  // off, and the second 2 is already made. The unknown number is reported and doesn't keep those
  // behind it from coming.
  EXPECT_TRUE(Script("createMonsterList(2,9,3,2)"));
  EXPECT_THAT(std::exchange(m_Game.m_Errors, {}), testing::ElementsAre(HasSubstr("no monster 9")));
  m_Game.Frames(2);
  EXPECT_EQ(Living(), "2 3 ");
  EXPECT_TRUE(Monster::Find(3)->Active());
  EXPECT_NEAR(Monster::Find(2)->Postion().x, 21, 0.01);

  EXPECT_TRUE(Script("repeatCreateMonster(7,'QJSwordman',true,-30,0.1,W1_inBattle_1,W1_idle_1)"));
  // Number 7 is taken, so this answers false and moves nobody. Monster 8 is then placed by 7 and
  // found at -30, which shows that the -35 had no effect.
  EXPECT_FALSE(Script("repeatCreateMonster(7,'QJSwordman',true,-35,0.1,W1_inBattle_1,W1_idle_1)"));
  Script("createMonster(8,QJSwordman,7,false,W1_inBattle_1,W1_idle_1,2.5)");
  m_Game.Frames(2);
  EXPECT_NEAR(Monster::Find(8)->Postion().x, -30, 0.01);
  EXPECT_TRUE(Monster::Find(7)->FaceRight() && !Monster::Find(8)->FaceRight());
  EXPECT_EQ(Monster::Find(8)->AI()->getVariable<float>("SummonCD"), 2.5f);
  // She is near 0, so 2 at 21 is closer to her than 7 at -30. In the second question both stand at
  // -30, and a tie counts as no.
  EXPECT_TRUE(Script("isMCCloseRAOrB(2,7)"));
  EXPECT_FALSE(Script("isMCCloseRAOrB(7,8)"));
}

TEST_F(Spawns, AWaveGoesOnWithEachDeath) {
  Begin(Plain, Factory({1, 2, 3, 4, 5, 6}, "NoCreate"));
  // The first argument is the delay: 1 comes at once, and each further one 2 seconds after the
  // death of the one before.
  Script("createMonsterSequence(2,1,2,3)");
  Script("createMonsterRemain(0,1,4)");  // the older chain alone hears of this death
  m_Game.Run(3);
  EXPECT_EQ(Living(), "1 ");
  Script("killCharacter(1)");
  // Together with the 0.2 seconds below this encloses the delay of 2: nobody at 1.9, the next one
  // by 2.1.
  m_Game.Run(1.9f);
  EXPECT_EQ(Living(), "");
  m_Game.Run(0.2f);
  EXPECT_EQ(Living(), "2 ");

  Script("createMonsterRemain(0,3,5)");
  // Taking a monster away moves the wave on just as a kill does.
  Script("removeMonster(2)");
  m_Game.Run(2.1f);
  EXPECT_EQ(Living(), "3 ");
  Script("killCharacter(3)");  // the last of its chain, which is spent but still the older one
  m_Game.Run(3);
  EXPECT_EQ(Living(), "");

  Script("createMonsterSequence(0,5,6)");
  m_Game.Frames(2);
  Script("killCharacter(5)");
  m_Game.Frames(1);
  EXPECT_EQ(Living(), "6 ");

  // This arms a wave with 3 seconds of delay, and the level is changed right after the death. The
  // 5 seconds that follow are long enough for number 4 to show up if the wave had come along.
  Script("createMonsterRemain(3,6,4)");
  Script("killCharacter(6)");
  LevelMgr::Instance().Load(95, 1, 0, UIPage::MainPage);
  m_Game.Run(5);
  EXPECT_EQ(Living(), "") << "waves stay behind with their place";
}

TEST_F(Spawns, TheSameMonsterComesAgainOnceItsCorpseIsGone) {
  Begin(Plain, Factory({1, 2}, "NoCreate"));
  // The same number three times, so each life has to wait until the corpse of the last has left
  // the number free.
  Script("createMonsterSequence(0.5,1,1,1)");
  for (int life = 0; life < 3; ++life) {
    ASSERT_TRUE(Until(8, [] { return Living() == "1 "; })) << life;
    m_Game.Frames(2);
    Script("killCharacter(1)");
    Script("createMonsterList(2)");
    Script("killCharacter(2)");
    // Asked for while the corpse of 2 still holds the number. The request is kept and carried out
    // once the number is free, which the wait below proves.
    Script("createMonsterList(2)");
    EXPECT_EQ(Living(), "");
    // Compares only the end, because the next 1 may have come in the meantime, which makes it "1 2
    // ". Taking 2 away afterwards lets the wait at the head of the loop find 1 alone.
    EXPECT_TRUE(Until(8, [] { return Living().ends_with("2 "); })) << "a line that came too early isn't lost";
    Script("removeMonster(2)");
  }
  // Three lives were ordered and used up. This is as long as the waits above allowed for a life to
  // come, so a fourth would be noticed.
  m_Game.Run(8);
  EXPECT_EQ(Living(), "");
}

TEST_F(Spawns, WhoIsShownAgainAfterAFightIsSeen) {
  Begin(Plain, Factory({1}, "NoCreate"));
  for (const bool fight : {true, false, true}) {
    Enemies().SetInFight(fight);
    Script(Monster::Find(1) ? "createSceneObjList(1)" : "createMonsterList(1)");
    m_Game.Frames(2);
    EXPECT_TRUE(Monster::Find(1)->Animation()->Skeleton()->IsOn()) << (fight ? "he enters it at once" : "no fight");
    Script("removeSceneObject(1)");
  }
}

TEST_F(Spawns, ALineThatAMonsterRunsAsItIsMadeFindsItWhole) {
  Begin();
  int id = 0;
  for (const char* line : {"sendAIMsg(Attack)", "addBuff(106016)", "atk_frame(this,1001001,1,4)", "monsterRearmed()",
                           "playSpine(5,W1_sneer_1)"}) {
    const auto* data = BaseDataMananger::Instance().GetCharacterData("QJSwordman");
    // The monster is made while the arguments are worked out, so the line reaches him before he
    // has had a single frame.
    Script(line, Monster::CreateMonsterTemp(++id, data, {20, 0.1f, 0}, true));
    m_Game.Frames(2);
    EXPECT_TRUE(Monster::Find(id)->IsReady()) << line;
  }
}

TEST_F(Spawns, ScriptsAskAboutTheFightAndEndIt) {
  Begin();
  Monster& watchman = SpawnThinking(1, {4, 0}, R"(<IntoFight name="W1_turn"/>)");
  m_Game.Run(1);
  Script("setHPPercent(1,0.5)");
  Script("setHPPercent(MC,0.25)");
  // These values and the failing ones below mark the borders. Health of 0.5 holds for 0.5 and not
  // for 0.49, so the limit itself counts; one watchman satisfies isEnemyNumberLess with 1 but not
  // with 0; and a number that nobody has counts as dead.
  for (const char* holds : {"isInFight()", "enemyRemain(1)", "isEnemyNumberLess(QJSwordman,1)", "isEnemyDead(123)",
                            "ifObjHPState(1,0.5)", "ifMCHPState(0.25)", "ifMCDistanceState(1,4.1)"})
    EXPECT_TRUE(Script(holds)) << holds;
  for (const char* fails :
       {"enemyRemain(0)", "isEnemyNumberLess(QJSwordman,0)", "isEnemyDead(1)", "ifObjHPState(1,0.49)",
        "ifMCHPState(0.24)", "ifMCDistanceState(1,3.9)", "isInteractiveEnd(95,1,200)"})
    EXPECT_FALSE(Script(fails)) << fails;

  auto& scripts = ScriptMgr::Instance();
  // The death releases the wait at once, so the first mcFightState(false) is due almost
  // immediately and the second a second later. After 0.5 seconds the fight still has to be on,
  // because a later step of the same line sets the state too; after 1.5 it is over.
  scripts.RunScriptByJudgeString("waitFor(enemyRemain(0))->mcFightState(false)->wait(1)->mcFightState(false)");
  scripts.RunScript("killCharacter()", &watchman.Self());
  m_Game.Run(0.5f);
  EXPECT_TRUE(Enemies().isInFight()) << "a later step has the last word";
  m_Game.Run(1);
  EXPECT_FALSE(Enemies().isInFight());
}

TEST_F(Spawns, TheLastOfAFightComesThoughNobodyIsLeftAndSheIsFarAway) {
  Begin();
  Script("mcFightState(true)");
  // The sequence reaches IntoFight only if WithinSight succeeds. At 40 he is far out of ordinary
  // sight, so being counted among the enemies shows that the fight itself let him see her.
  SpawnThinking(1, {40, 0}, R"(<Sequence><WithinSight range="SightRange"/><IntoFight name="W1_turn"/></Sequence>)");
  m_Game.Run(1);
  EXPECT_EQ(Enemies().getAmount(), 1);
}

TEST_F(Spawns, AnErrandLeadsThereAndGivesTheOldTreeBack) {
  Begin(Plain, R"(<object name="TriggerRoot"><TriggerRoot/>
    <object name="Near" position="-4,0"><ScenePoint ID="400"/></object>
    <object name="Far" position="24,0"><ScenePoint ID="401"/></object></object>)");
  Script("repeatCreateMonster(1,QJSwordman,true,30,0.1,W1_inBattle_1,W1_idle_1)");
  Script("objMoveTo(1,400,true,0)");  // before he has started, and overruled on his way
  m_Game.Run(1);
  // Overrules the walk to 400, so he has to end at 24 and not on the way to -4.
  Script("objSpecialMoveTo(1,401,false,0,W1_run)");
  Script("objMoveTo(MC,400,false,0)");
  m_Game.Run(3);
  const Monster& watchman = *Monster::Find(1);
  EXPECT_NEAR(watchman.Postion().x, 24, 0.4);
  // The tree from before both errands is back, and not that of the first errand, which was in
  // force when the second came.
  EXPECT_EQ(watchman.AI()->TreeName(), "QJSwordman");
  EXPECT_TRUE(watchman.AI()->isTaskRunning("nobody in sight"));
  EXPECT_NEAR(She().Postion().x, -4, 0.6);
  EXPECT_FALSE(She().AI()->IsRunning());

  Script("changeAI(1,NPC,true)");
  Script("killCharacter(1)");
  m_Game.Frames(5);
  EXPECT_FALSE(watchman.AI()->IsRunning()) << "the dead get no new tree";
}

TEST_F(Spawns, AnErrandWaitsForTheEndOfABlow) {
  Begin(Plain, R"(<object name="TriggerRoot"><TriggerRoot/>
    <object name="Near" position="-4,0"><ScenePoint ID="400"/></object></object>)");
  WeaponMgr::Instance().AcquireAll();
  for (const Key key : {Key::K, Key::J, Key::I, Key::Space}) {
    SCOPED_TRACE(ToText(key));
    Put({0, 0});
    Input::Press(key);
    m_Game.Frames(5);
    Input::Release(key);
    // Makes sure that the key has really started something. An errand given to someone who just
    // stands would prove nothing here.
    const EActionState begun = She().CurActionState();
    ASSERT_NE(begun, EActionState::stand);
    Script("objSpecialMoveTo(MC,400,false,0,run)");
    EXPECT_TRUE(Until(5, [] { return std::abs(She().Postion().x + 4) < 0.4f; }));
    m_Game.Frames(3);
    EXPECT_EQ(She().CurActionState(), EActionState::stand);
    EXPECT_EQ(She().ActorParm()._state, ActorState::Normal);
    EXPECT_EQ(She().Animation()->CurAniName(), "idle");
  }
}

TEST_F(Spawns, ABlowOnTheWayDelaysAnErrandAndNoMore) {
  Begin(Plain, R"(<object name="TriggerRoot"><TriggerRoot/>
    <object name="Far" position="24,0"><ScenePoint ID="401"/></object></object>)");
  Monster& monster = Spawn(1, {14, 0});
  Script("objSpecialMoveTo(1,401,false,0,W1_run)");
  m_Game.Run(0.5f);
  ASSERT_EQ(monster.Animation()->CurAniName(), "W1_run");
  monster.ActionStateSystem().ChangeState(EActionState::hurt);
  m_Game.Frames(3);
  // The blow's own clip must be seen first; the errand may not play its run over it. Once he
  // stands again the run comes back.
  EXPECT_EQ(monster.Animation()->CurAniName(), "W1_hurt_1");
  EXPECT_TRUE(Until(2, [&] { return monster.CurActionState() == EActionState::stand; }));
  m_Game.Frames(2);
  EXPECT_EQ(monster.Animation()->CurAniName(), "W1_run");
  EXPECT_TRUE(Until(3, [&] { return monster.AI()->TreeName() == "QJSwordman"; }));
  EXPECT_NEAR(monster.Postion().x, 24, 0.4);

  Script("objSpecialMoveTo(1,401,false,0,W1_run)");
  monster.SetPostion({14, 0.1f, 0});
  m_Game.Run(0.5f);
  Script("changeAI(1,NPC,true)");
  // Gives the new tree a moment to stop him. After that his place has to stay exactly equal, not
  // just nearly, for half a second.
  m_Game.Run(0.2f);
  const float x = monster.Postion().x;
  m_Game.Run(0.5f);
  EXPECT_EQ(monster.Postion().x, x) << "it doesn't slide on when it is called off";
}

TEST_F(Spawns, ADiveSteersOntoAnEnemyThatIsNear) {
  Begin();
  SpawnThinking(1, {-2, 0}, "<Idle/>");
  // The enemy is 2 away. A range of 1 doesn't reach it, so she comes straight down at 0; a range
  // of 3 does, and she lands at -2.
  for (const auto& [range, x] : {std::pair(1, 0.0f), std::pair(3, -2.0f)}) {
    She().SetPostion({0, 4.4f, 0});
    m_Game.Frames(2);
    Script(fmt::format("attackEnemyDown({},10)", range), &She());
    m_Game.Run(1);
    EXPECT_NEAR(She().Postion().x, x, 0.4);
  }
}

TEST_F(Spawns, AScriptLetsOneFallThroughAPlatformUntilItSaysOtherwise) {
  Begin(Plain + std::string(R"(<object name="Plank" layer="Step"><EdgeCollider points="2,3 8,3"/></object>)"));
  Monster& monster = SpawnThinking(1, {5, 3}, "<Idle/>");
  // The plank lies at height 3 and he starts above it at 4. Forbidden to stand on it he ends on
  // the ground at 0, allowed he stays at 3. The ban comes first, so the second round also proves
  // that it can be lifted.
  for (const auto& [stands, y] : {std::pair(false, 0.0f), std::pair(true, 3.0f)}) {
    monster.SetPostion({5, 4, 0});
    if (!stands) monster.ActionPhysicsEx()->JumpDown();  // whose end would let him stand again
    ScriptMgr::Instance().RunScript(fmt::format("SetCanStandOnStep({})", stands), &monster.Self());
    m_Game.Run(2);
    EXPECT_NEAR(monster.Postion().y, y, 0.1);
    EXPECT_EQ(monster.ActionPhysicsEx()->CanStandOnStep, stands);
  }
}

TEST_F(Spawns, ACommandForNobodyIsNamedAndDoesNoHarm) {
  Begin();
  // Each line carries 88 in the place of what can't be found, even in the name Kind88, so one
  // search of the log serves them all. Keep that when adding a line.
  for (const char* line : {"removeMonster(88)", "killCharacter(88)", "setHPPercent(88,1)", "changeAI(88,NPC,true)",
                           "objMoveTo(MC,88,true,0)", "removeSceneObject(88)", "createSceneObjList(88)",
                           "ifObjHPState(88,1)", "createMonster(1,QJSwordman,88,true,a,b)", "createMonsterList(88)",
                           "repeatCreateMonster(1,Kind88,true,0,0,a,b)", "createMonsterForOnce(88,1)"}) {
    Script(line);
    m_Game.Frames(2);
    EXPECT_TRUE(m_Game.Logged("88")) << line;
  }
  m_Game.m_Errors.clear();
  EXPECT_EQ(Living(), "");
  EXPECT_EQ(She().AI()->TreeName(), "MyPlayer");
}
