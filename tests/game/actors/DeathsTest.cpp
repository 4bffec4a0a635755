/*
 * Takes the last HP from a monster or the heroine in the middle of a state, in a throw or before a
 * save, and checks that exactly one death or none too many follows. The two broad tests cross the
 * ways into a state with ground or air and with a request from Meddlings made right after the
 * blow, before another frame runs. The same fighter serves from round to round, so a round has to
 * end with it restored: the monster by being created again, the heroine by resurrection.
 */
#include "game/actors/ObjStateTags.h"
#include "game/actors/states/hit/ActionStateDie.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/game/actors/Fighters.h"

// Who has no HP dies, once, whatever it was doing.

namespace {

/// What may be asked of a fighter between the blow and its death.
constexpr void (*Meddlings[])(Character&) = {
    [](Character&) {},
    [](Character& fighter) { Fighters::To(fighter, EActionState::stand); },
    [](Character& fighter) { fighter.Jump(); },
    [](Character& fighter) { Fighters::To(fighter, EActionState::beGraped); },
    [](Character& fighter) { fighter.ActionStateSystem().CurState()->SetFinished(true); },
    Fighters::Flinch,
    Fighters::Tow};

/// All that one life could leave to the next.
std::string Describe(const Character& fighter) {
  const Object& self = fighter.Self();
  const auto& motion = *fighter.ActionPhysicsEx();
  // Two lives are compared as text, so a difference in one field fails the test and shows both
  // values. Parent and facing are in it because the monster test changes them on purpose; the
  // counts of components and children show what an earlier life left attached.
  return fmt::format("{} {} {} hp {} tags {} grounded {} speed {} {} y {:.2f} gravity {} right {} {} parts {} {} {}",
                     self.Parent()->Name(), ToText(fighter.CurActionState()), fighter.Animation()->CurAniName(),
                     fighter.Property()->getCurHP(), int(self.Get<ObjStateTags>().Host), motion._IsGrounded,
                     motion.MoveSpeed(), motion.JumpSpeed(), fighter.Postion().y, self.Get<Body>().GravityScale(),
                     fighter.FaceRight(), fighter.NoChangeFaceTran()->WorldScale().x, self.Components().size(),
                     self.Children().size(), int(fighter.m_CurTouchType));
}

using Deaths = Fighters;

}

TEST_F(Deaths, AMonsterDiesOnceInEveryStateAndItsNextLifeIsAsGoodAsNew) {
  // Both lives are described after these same steps. The frame has no length, so the monster is
  // still at its starting height when Describe reads it.
  const auto begin = [&] {
    Swordman* monster = Swordman::Create(1, 0);
    monster->ActorParm()._postion.y = 3;
    monster->SetPostion({0, 3, 0});
    m_Game.Frames(1, 0);
    return monster;
  };
  Swordman* monster = begin();
  const Object* object = &monster->Self();
  const std::string asNew = Describe(*monster);
  for (const Way& way : MonsterWays())
    for (const bool inAir : {false, true})
      for (const auto& meddle : Meddlings) {
        // The request is printed as an index: meddle is a reference into Meddlings, so the
        // subtraction gives 0 for the one that does nothing and 6 for Tow.
        SCOPED_TRACE(fmt::format("{}, in the air: {}, request {}", ToText(way.state), inAir, &meddle - Meddlings));
        Swordman::s_Deaths = 0;
        m_Game.Frames(8, 0.1f);
        way.enter(*monster);
        if (inAir) monster->ActionPhysicsEx()->Jump(12);
        m_Game.Frames(6);
        // Facing and parent are spoiled here so that the next life has something to undo.
        monster->SetActorFace(false);
        monster->Self().SetParent(Object::Find("Ground"), Object::Keep::World);
        monster->Property()->reduceCurHP(Swordman::HP);
        meddle(*monster);
        // Up to 10 seconds of game time, cut short once the monster is inactive.
        for (int i = 0; i < 100 && monster->Active(); ++i) m_Game.Frames(1, 0.1f);
        ASSERT_EQ(Swordman::s_Deaths, 1);
        ASSERT_FALSE(monster->Active());
        She().ActionStateSystem().CurState()->SetFinished(true);

        monster = begin();
        // The new monster must be the same object as the old; otherwise its likeness to asNew
        // would prove nothing about reuse.
        ASSERT_EQ(&monster->Self(), object);
        ASSERT_EQ(Describe(*monster), asNew);
      }
}

TEST_F(Deaths, TheHeroineDiesOnceInEveryState) {
  struct Mourner {
    void Hear(int64_t) { ++deaths; }
    int deaths = 0;
  } mourner;
  She().DeadEnter.Add(&mourner, &Mourner::Hear);
  Swordman::Create(1, 20);
  for (const Way& way : HerWays())
    for (const bool inAir : {false, true})
      for (const auto& meddle : Meddlings) {
        SCOPED_TRACE(fmt::format("{}, in the air: {}, request {}", ToText(way.state), inAir, &meddle - Meddlings));
        mourner.deaths = 0;
        She().SetPostion({0, Floating, 0});
        m_Game.Frames(3, 0.1f);
        way.enter(She());
        if (inAir) She().ActionPhysicsEx()->Jump(12);
        m_Game.Frames(6);
        She().Property()->reduceCurHP(She().Property()->getCurHP());
        meddle(She());
        for (int i = 0; i < 50 && mourner.deaths == 0; ++i) m_Game.Frames(1, 0.1f);
        // The request is repeated on the dead heroine: it may neither raise DeadEnter again nor
        // bring her out of the dead state.
        meddle(She());
        m_Game.Frames(3, 0.1f);
        ASSERT_EQ(mourner.deaths, 1);
        ASSERT_EQ(She().CurActionState(), dead);
        // She is not created anew, so she must be back in stand before the next way is entered.
        She().State<ActionStateDie>(dead).Resurrection();
        She().MoveOver();
        m_Game.Frames(10, 0.1f);
        ASSERT_EQ(She().CurActionState(), stand);
      }
  She().DeadEnter.Remove(&mourner, &Mourner::Hear);
}

TEST_F(Deaths, TheHeroineStaysDead) {
  She().SetPostion({0, Floating, 0});
  m_Game.Frames(10);
  She().Property()->reduceCurHP(She().Property()->getCurHP());
  // No frame has run since the blow, so the state has to change within the HP call itself.
  EXPECT_EQ(She().CurActionState(), dead);
  m_Game.Frames(200);
  She().Jump();
  She().LeftKeeping();
  Flinch(She());
  m_Game.Frames(10);
  EXPECT_EQ(She().LocalScale().x, 1) << "no key turns her over";
  EXPECT_EQ(She().CurActionState(), dead);
  EXPECT_EQ(She().Animation()->CurAniName(), "dead_1");
  EXPECT_TRUE(She().Active());
}

TEST_F(Deaths, WhoDiesInTheThrowGetsUpNoMore) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  KnockDown(*monster);
  She().SetPostion({-1.5f, Floating, 0});
  She().Grap();
  m_Game.Frames(60);
  She().PlayerAttack(AttackType::K, Trigger::down);
  // Waits for the throw to lift the monster, for 60 frames at most, so that the blow lands in
  // mid-air.
  for (int i = 0; i < 60 && monster->ActionPhysicsEx()->_IsGrounded; ++i) m_Game.Frames(1);
  m_Game.Frames(3);
  EXPECT_FALSE(monster->ActionPhysicsEx()->_IsGrounded);
  monster->Property()->reduceCurHP(Swordman::HP);
  // Losing its HP does not break the throw: the monster stays beGraped for now, and dies in the
  // frames that follow.
  EXPECT_EQ(monster->CurActionState(), beGraped);
  m_Game.Frames(300);
  EXPECT_EQ(Swordman::s_Deaths, 1);
  EXPECT_FALSE(monster->Active());
}

TEST_F(Deaths, SheIsNotSavedWhileSheDies) {
  auto& saves = GameSaveMgr::Instance();
  She().Property()->setCurHP(40);
  ScriptMgr::Instance().RunScript("autoSave()");
  She().Property()->setCurHP(0);
  ScriptMgr::Instance().RunScript("autoSave()");
  saves.LoadAll(saves.CurPos());
  // The 40 comes from the first autoSave; the second, made at 0 HP, must not have replaced it.
  EXPECT_EQ(She().Property()->getCurHP(), 40);

  She().Property()->setCurHP(0);
  saves.SaveAll();
  saves.LoadAll(saves.CurPos());
  EXPECT_GT(She().Property()->getCurHP(), 0) << "a slot that has her dead can be played on";
}
