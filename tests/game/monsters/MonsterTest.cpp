/*
 * Plays whole lives of monsters in a running level and checks what the player would notice: when
 * they are seen, how blows, shields, stuns and death act on them, and what their health bars show.
 * A test puts a monster down through the Battlefield fixture, steps the game by frames or seconds,
 * and then reads state, health, position or clip. Data is swapped by writing a file over the
 * content before the thing that reads it is loaded or spawned, so the order of writing, loading
 * and spawning matters. Expected complaints are taken out of the game's error list and compared
 * there.
 */
#include "ContentFolders.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Body.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/files/Assets.h"
#include "engine/scene/files/Files.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "engine/ui/Text.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/BuffSystem.h"
#include "game/progression/items/PackageMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/bars/SceneHpSilder.h"
#include "game/ui/pages/MainPage.h"
#include "tests/support/Battlefield.h"

// A monster's lives, its hits and its table.

namespace {

using enum EActionState;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char* Columns =
    "monsters\nID,Resource,SuppressType,HP,BrokenShield,HpNum,BreakType,StunType,World,Grade,DefValue,BrokenDef,Damage,"
    "Toughness,CritRate,CritDamage,WalkSpeed,MovingSpeed,Range6,Range7,Range2,Range4,Range5,RealDamage,Official,"
    "DefPreTime,DefPreTimes,DefTime\n";

/// A row of which only the first six cells are given.
std::string Row(const std::string& cells) {
  // These 22 cells fill the columns from BreakType to DefTime, so the argument has to bring
  // exactly six values, empty ones included. "1,Misspelt,,,0,1" is such a six: its SuppressType
  // and HP are blank. One comma too many would shift every later cell into the wrong column.
  return cells + ",NoneSup,StunFlu,Normal_Monster,Ordinary,0,3,10,0,0,1,1.5,4,2,1.5,8,5,6,0,false,0,0,0\n";
}

class Monsters : public Battlefield {
 protected:
  // The level is already running when a test body starts. A test that changes content read at the
  // beginning has to call Begin again after writing it.
  Monsters() { Begin(); }

  // Replaces the whole table, so ids that aren't in the given rows are gone afterwards. Call it
  // before spawning the monster that is to live by the new row.
  void Table(const std::string& rows) {
    m_Game.Write("Config/Monster/MonsterForm_None.csv", Columns + rows);
    Assets::Sweep();
    BaseDataMananger::Instance().GetMonsterAllData().load(GameLevel::None);
  }
  static bool Seen(const Monster& monster) { return monster.Self().GetBelow<Skeleton>().Enabled(); }
  // Takes the errors and leaves the list empty, so a second call reports only what was logged
  // since the first.
  std::vector<std::string> Errors() { return std::exchange(m_Game.m_Errors, {}); }
};

}

TEST_F(Monsters, TheStarOfABlowDoesNotHideHer) {
  Monster& heron = Spawn(1, {0.9f, 0}, "JianLi");
  // With his tree gone, no task can start another move over the blow that is asked for by name
  // below.
  heron.AI()->destoryBT();
  m_Game.Frames(3);
  heron.AttackByName("W1_stoop", false);
  float largest = 0, most = 0;
  for (int frame = 0; frame < 40; ++frame) {
    m_Game.Frames(1);
    const Bounds star = heron.Self().GetBelow<SkeletonSlot>().WorldBounds();
    largest = std::max(largest, star.Size().x);
    if (star.Size().x > 1) most = std::max(most, She().Postion().y + 1.4f - star.min.y);
  }
  // Without this the test would also pass if no star appeared, because then nothing would ever
  // raise the other maximum above 0.
  EXPECT_GT(largest, 1.5f);
  EXPECT_LE(most, 0) << "it reaches down to her face";
}

TEST_F(Monsters, EveryLifeOutOfThePoolIsLikeTheFirst) {
  She().EnterInvincible();
  const Object* first = nullptr;
  for (int life = 1; life <= 3; ++life) {
    SCOPED_TRACE(life);
    const Ref<Monster> monster = &Spawn(1, {5, 2});
    if (life == 1) first = &monster->Self();
    // The same address in each round proves that the second and third life reuse the first object,
    // so whatever the checks below find wrong was left over from an earlier life.
    EXPECT_EQ(&monster->Self(), first);
    EXPECT_EQ(Seen(*monster), life == 1) << "into a fight that is on he comes unseen";
    EXPECT_EQ(monster->ActorParm()._state, ActorState::Invincible);
    EXPECT_TRUE(monster->AI()->getVariable<bool>("ThrustReady"));

    ASSERT_TRUE(Until(5, [&] { return monster->CurActionState() == attack; }));
    EXPECT_TRUE(Seen(*monster) && monster->Self().Child("HPBar").Active());
    EXPECT_EQ(monster->ActorParm()._state, ActorState::Normal);
    EXPECT_EQ(monster->Property()->getCurHPPercent(), 1);

    // in the middle of an attack, and in the air
    const int souls = PackageMgr::Instance().Count(ItemID::Souls);
    monster->ActionPhysicsEx()->Jump(12);
    m_Game.Frames(5);
    // Two heavy blows in the same frame have to make one death: the souls counted below may grow
    // by 1, not by 2.
    monster->BeHit(1000, false);
    monster->BeHit(1000, false);
    // He was sent up by the jump and dies only when he lands, so right after the blows he isn't in
    // the dead state yet.
    EXPECT_NE(monster->CurActionState(), dead);
    ASSERT_TRUE(Until(5, [] { return !Monster::Find(1); }));
    EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Souls), souls + 1);
    EXPECT_EQ(Enemies().getAmount(), 0);
  }
}

TEST_F(Monsters, AShieldTakesHitsAndALostSegmentIsToldOnce) {
  Table(Row("100101,QJSwordman,Shieldman,300,10,3"));
  // Each HPNUM event lets the sequence go on to SkillRecord, which adds one to Lost. The variable
  // therefore counts how often the loss of a segment was told.
  Monster& monster = SpawnThinking(1, {20, 0}, R"(<Repeater><Sequence>
    <OnEvent event="HPNUM"/><SkillRecord SkillTimes="$Lost"/></Sequence></Repeater>)");
  monster.BeHit(50, false);
  EXPECT_EQ(HP(monster), 300);
  // Uses up the whole shield of 10 from the row. From here on he takes the BreakType of the table,
  // NoneSup, and strikes with the W2 clips until the script rearms him.
  monster.Property()->reduceCurShieldValue(10);
  EXPECT_EQ(monster._suppressMonsterType, ESuppressMonsterType::NoneSup);
  EXPECT_EQ(monster.AtkAnimationName(0), "W2_attack_1_1");
  Script("monsterRearmed()", &monster);
  EXPECT_EQ(monster.AnimationName(ESpineAni::Run), "W1_run");
  EXPECT_TRUE(monster.Property()->hasShield());

  monster.Property()->reduceCurShieldValue(10);
  // 300 health in 3 segments makes 100 each. The blows leave 250, 190, 180 and 80: the second
  // passes 200 and the fourth passes 100, while the third stays inside its segment and must not be
  // told again.
  for (const auto& [damage, lost] : {std::pair(50, 0), {60, 1}, {10, 1}, {100, 2}}) {
    monster.BeHit(float(damage), false);
    // The tree needs a turn to take the event before the next blow comes.
    m_Game.Frames(2);
    EXPECT_EQ(monster.AI()->getVariable<float>("Lost"), float(lost)) << "at " << HP(monster);
  }
}

TEST_F(Monsters, AMoveAlongACurveMakesItHeavier) {
  Monster& monster = SpawnThinking(1, {20, 0}, "<Idle/>");
  const Body& body = monster.Self().Get<Body>();
  // Waits until he really falls, faster than 1 a second, and only then compares the scale, because
  // a value read on the way up would say nothing about the fall. If he doesn't fall within 3
  // seconds the answer is false.
  const auto fallsAt = [&](float scale) {
    return Until(3, [&] { return body.Velocity().y < -1; }) && body.GravityScale() == scale;
  };
  monster.ActionPhysicsEx()->Jump(12);
  EXPECT_TRUE(fallsAt(3));
  monster.ActionPhysicsEx()->JumpByCurve("JumpUp", 17, 0.35f);
  // The wait before this ended while he was still falling. Without some frames for the curve to
  // lift him, the next wait could be met by that old fall.
  m_Game.Frames(5);
  EXPECT_TRUE(fallsAt(6.5f));
}

TEST_F(Monsters, EachGetsUpInItsOwnWay) {
  const std::pair<const char*, const char*> ways[] = {
      {"GSHalfSup", "W1_standUp"}, {"GSFullSupFlu", "W1_roar_1"}, {"FullSup", "W1_roll_2"}};
  for (const auto& [kind, clip] : ways) {
    Table(Row(fmt::format("100101,QJSwordman,{},100,0,1", kind)));
    // The long Wait keeps a task going through the whole fall, so the check that the tree runs
    // can't fail merely because the tree came to its end.
    Monster& monster = SpawnThinking(1, {-38, 0}, R"(<Wait waitTime="99"/>)");
    monster.SetActorFace(false);
    // Set to something other than the row's kind, so that the comparison after he stands proves
    // that getting up restores the kind from the table.
    monster._suppressMonsterType = ESuppressMonsterType::StunFlu;
    monster.ActionStateSystem().ChangeState(hurt);
    monster.State<ActionStateHurt>(hurt).HitFall();
    EXPECT_TRUE(Until(2, [&] { return monster.Animation()->CurAniName() == clip; })) << clip;
    EXPECT_TRUE(Until(3, [&] { return monster.CurActionState() == stand; }));
    EXPECT_EQ(ToText(monster._suppressMonsterType), kind);
    EXPECT_GE(monster.Postion().x, -38.01f) << "nobody rolls into the wall";
    EXPECT_TRUE(monster.AI()->IsRunning());
    // Number 1 is needed again in the next round, and spawning a number that is taken hands back
    // the old monster, who would keep the old row.
    Script("removeMonster(1)");
  }
}

TEST_F(Monsters, HisBarIsReadFromTheLeftWhereverHeLooks) {
  Monster& monster = Spawn(1, {20, 0});
  // Covers a turn each way and a repeated direction. A sign that was flipped with each call
  // instead of set from the direction would come out wrong at the second true.
  for (const bool right : {false, true, true, false}) {
    monster.SetActorFace(right);
    EXPECT_GT(monster.Self().Child("HPBar").WorldScale().x, 0);
  }
}

TEST_F(Monsters, HisBarShowsFromTheFirstHitAndGoesWithOneBeyondHisLast) {
  Monster& monster = SpawnThinking(1, {20, 0}, "<Idle/>");
  const auto& bar = monster.Self().Child("HPBar").Get<SceneHpSilder>();
  const auto shows = [&] { return bar.Board->Enabled() && bar.Board->m_Color.a > 0.01f; };
  EXPECT_FALSE(shows());
  monster.BeHit(HP(monster) / 4, false);
  EXPECT_TRUE(shows());
  EXPECT_FLOAT_EQ(bar.m_CurPercent, 0.75f);

  monster.SetPostion({20, 28, 0});  // he dies only as he lands
  m_Game.Frames(5);
  monster.BeHit(1000, false);
  EXPECT_EQ(bar.m_CurPercent, 0);
  monster.BeHit(1, false);
  // The blow of 1 struck him when his bar was already at 0. It may show the bar once more, but the
  // bar has to be gone again within 1.2 seconds.
  EXPECT_TRUE(Until(1.2f, [&] { return !shows(); }));
}

TEST_F(Monsters, ABigBossHasHisBarInTheHudUntilHeDies) {
  MainPage& hud = *Ref(UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage));
  const Object& bar = hud.Self().Child("Container/bossInfo");
  const auto says = [&] { return bar.Child("HP/Num").Get<Text>().GetText(); };
  // Read before the boss exists, as the place where the bar rests out of use. The bar is shown and
  // put away by moving it, so the checks below compare places.
  const Vector2 away = bar.AnchoredPosition();
  Monster& boss = Spawn(1, {30, 0}, "JianLi");
  m_Game.Frames(5);
  hud.SetBossHpActive(true);
  const float full = HP(boss);
  boss.BeHit(100, false);
  EXPECT_EQ(says(), fmt::format("{}/{}", full - 100, full));
  boss.Property()->addCurHPToMax();
  EXPECT_EQ(says(), fmt::format("{0}/{0}", full));
  EXPECT_NE(bar.AnchoredPosition(), away);
  boss.BeHit(full, false);
  EXPECT_EQ(bar.AnchoredPosition(), away);
}

TEST_F(Monsters, TheDifficultyChoosesRowAndTree) {
  She().setGameLevel(GameLevel::Normal);
  const Monster& normal = Spawn(1, {20, 0});
  // Changed only after the first one was made. The first must keep the row he was made with,
  // otherwise the comparison of health would find two equal values.
  She().setGameLevel(GameLevel::Hard);
  const Monster& hard = Spawn(2, {22, 0});
  EXPECT_GT(HP(hard), HP(normal));
  EXPECT_EQ(normal.AI()->TreeName(), "QJSwordman");

  Script("removeMonster(1)");
  She().EnterInvincible();
  Put({17, 0});
  EXPECT_TRUE(Until(10, [&] { return hard.CurActionState() == roll; })) << "only the hard one rolls round her";
}

TEST_F(Monsters, ABrokenTableKeepsTheRowsBeforeTheFault) {
  const auto& tables = BaseDataMananger::Instance();
  // Loading stops at the third row, whose id 1 was already used. Rows 1 and 2 stay, with the blank
  // HP of row 1 read as 0, and row 3 is not reached, so asking for it gives an empty record with
  // id 0.
  Table(Row("1,Misspelt,,,0,1") + Row("2,end,,20,0,1") + Row("1,QJSwordman,,30,0,1") + Row("3,QJSwordman,,40,0,1"));
  EXPECT_THAT(Errors(), Contains(HasSubstr("1 stands twice")));
  EXPECT_EQ(tables.GetMonsterInfo(1).hp, 0);
  EXPECT_EQ(tables.GetMonsterInfo(2).hp, 20);
  EXPECT_EQ(tables.GetMonsterInfo(2).Type, EMonsterType::unknown);
  EXPECT_EQ(tables.GetMonsterInfo(3).id, 0);

  // and one without a row can still be struck down
  Monster& monster = Spawn(1, {1, 0});
  // The table now holds only the ids from above, so the 100101 that a QJSwordman looks up isn't
  // there. He is made all the same.
  EXPECT_THAT(Errors(), Contains(HasSubstr("no row 100101")));
  m_Game.Run(1);
  monster.BeHit(1, false);
  EXPECT_TRUE(Until(3, [] { return !Monster::Find(1); }));
}

TEST_F(Monsters, WhatIsMissingIsNamedAndTheFightGoesOn) {
  She().EnterInvincible();
  // The wrong attribute stands behind the line break, on the second line of the file. That is why
  // the log is searched for "Misspelt.xml:2" further down.
  m_Game.Write("BehaviorTree/Misspelt.xml", "<tree name=\"Misspelt\">\n<Wait waitTiem=\"1\"/></tree>");
  Monster& monster = *Monster::CreateMonsterTemp(1, BaseDataMananger::Instance().GetCharacterData("QJSwordman"),
                                                 {5, 0.1f, 0}, false, "W1_noSuchEntrance");
  // Waits for him to leave an attack before waiting for the next one. Otherwise the blow he was in
  // when his tree was changed would already count as fighting on.
  const auto fights = [&] {
    return Until(3, [&] { return monster.CurActionState() != attack; }) &&
           Until(6, [&] { return monster.CurActionState() == attack; });
  };
  m_Game.Frames(1);
  EXPECT_TRUE(fights());
  EXPECT_TRUE(m_Game.Logged("W1_noSuchEntrance"));

  for (const auto& [tree, words] : {std::pair("Missing", "Missing"), std::pair("Misspelt", "Misspelt.xml:2")}) {
    Script(fmt::format("changeAI(1,{},true)", tree));
    EXPECT_TRUE(fights()) << tree;
    EXPECT_TRUE(m_Game.Logged(words)) << tree;
  }

  // A number that is taken gives back the living monster and logs the clash; no second one is
  // made.
  EXPECT_EQ(&Spawn(1, {20, 0}), &monster);
  EXPECT_TRUE(m_Game.Logged("same key = 1"));
  EXPECT_TRUE(Seen(monster) && monster.ActorParm()._state == ActorState::Normal);
  Errors();
}

TEST_F(Monsters, HeHurtsHerGuardsAgainstHerBlowsAndFallsToThem) {
  Monster& monster = Spawn(1, {6, 0});
  const float full = HP(She());
  ASSERT_TRUE(Until(8, [&] { return HP(She()) < full; }));
  She().EnterInvincible();
  bool guarded = false;
  for (int press = 0; press < 200 && Monster::Find(1); ++press) {
    She().Property()->addCurHPToMax();
    const float gap = monster.Postion().x - She().Postion().x;
    // She strikes when he is nearer than 1.8 and on the side she faces, and otherwise walks
    // towards him, which also turns her. With a gap of 1.5 she presses J if she faces right and D
    // if she faces left; a gap of -1.5 while she faces left compares false with false and gives J
    // again.
    const Key key = std::abs(gap) < 1.8f && (gap > 0) == She().FaceRight() ? Key::J : gap > 0 ? Key::D : Key::A;
    Input::Press(key);
    m_Game.Frames(5);
    Input::Release(key);
    m_Game.Frames(5);
    guarded |= monster.CurActionState() == monsterDefence;
  }
  EXPECT_FALSE(Monster::Find(1));
  EXPECT_TRUE(guarded);
}

TEST_F(Monsters, AStunHoldsHisTreeAlsoThroughAPause) {
  She().EnterInvincible();
  Monster& monster = Spawn(1, {3, 0});
  ASSERT_TRUE(Until(5, [&] { return monster.CurActionState() == attack; }));
  monster.Buff()->addBuff(BuffID::Stun);
  Enemies().PauseAI();
  // The pause is longer than the whole stun, as he is back at attacking within 10 seconds after
  // it. Were the stun's time to run on during the pause, he would no longer be stunned at the
  // check below.
  m_Game.Run(10);
  Enemies().ResumeAI();
  m_Game.Frames(5);
  EXPECT_EQ(monster.CurActionState(), stun);
  // Resuming the enemies must not wake a tree that the stun holds as well.
  EXPECT_FALSE(monster.AI()->IsRunning());
  EXPECT_TRUE(Until(10, [&] { return monster.CurActionState() == attack; }));
}

TEST_F(Monsters, OneWhoseFigureHasNoTableOfEventsIsNamedAndFightsOn) {
  const std::string actor = Files::Read(std::filesystem::path(ContentSources) / "Actor/QJSwordman.xml").value();
  m_Game.Write("Actor/QJSwordman.xml",
               Replaced(actor, R"(<object name="QJSwordman" p)", R"(<object name="Swordman" p)"));
  // The fixture has already begun a level with the old figure, so the level is begun anew for the
  // renamed one to be used.
  Begin();
  Monster& monster = Spawn(1, {5, 0});
  EXPECT_THAT(Errors(), ElementsAre("Swordman has a skeleton, but there is no Config/ActorData/Swordman.xml"));
  monster.AI()->pauseAI(false);
  m_Game.Run(1);
  monster.AttackByName("W1_attack_1_1", false);
  EXPECT_EQ(monster.CurActionState(), attack);
  EXPECT_TRUE(Until(3, [&] { return monster.CurActionState() == stand; }));
}

TEST_F(Monsters, AMothThatIsThrownOutOfItsFlightGetsUp) {
  She().EnterInvincible();
  Monster& moth = Spawn(1, {5, 3}, "SummonSoul");
  const auto flies = [&] { return moth.AI()->isTaskRunning("FlyToTarget") && moth.CurActionState() == stand; };
  for (const bool stunned : {false, true}) {
    ASSERT_TRUE(Until(20, flies)) << stunned;
    m_Game.Run(0.3f);
    if (stunned) moth.Buff()->addBuff(BuffID::Stun);
    moth.ActionStateSystem().ChangeState(hurt);
    moth.ActionPhysicsEx()->EnableGravity(true);
    moth.ActionPhysicsEx()->Jump(12);
    moth.State<ActionStateHurt>(hurt).FluFall(0.2f, false);
    // Lets the throw break off the flight first; otherwise the next wait could be satisfied by the
    // flight that is just ending.
    m_Game.Frames(2);
  }
  // The wait at the head of the loop proves only the recovery from the first throw. This one
  // covers the second, in which he was stunned as well.
  EXPECT_TRUE(Until(20, flies)) << "it is in the state " << ToText(moth.CurActionState());
}

TEST_F(Monsters, AStunThatOvertakesARollHoldsHisMindToo) {
  She().EnterInvincible();
  Monster& monster = Spawn(1, {3, 0});
  ASSERT_TRUE(Until(5, [&] { return monster.CurActionState() == attack; }));
  monster.AI()->pauseAI(true);
  monster.ActionStateSystem().ChangeState(roll);
  ASSERT_EQ(monster.CurActionState(), roll);
  m_Game.Frames(5);
  monster.Buff()->addBuff(BuffID::Stun);
  // Looks at every frame, because the roll ends somewhere in this second and its end must not
  // start the tree again, not even for a moment, while the stun lasts.
  for (int frame = 0; frame < 60; ++frame) {
    m_Game.Frames(1);
    ASSERT_FALSE(monster.AI()->IsRunning()) << frame;
  }
  EXPECT_TRUE(Until(10, [&] { return monster.CurActionState() == attack; }));
}
