#include <gmock/gmock.h>

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"
#include "game/actors/states/air/ActionStateFall.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/attack/ActionStateAttackSky.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/guard/ActionStateDefence.h"
#include "game/actors/states/guard/ActionStateMonsterDefence.h"
#include "game/actors/states/hit/ActionStateDie.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/actors/states/hit/ActionStateStun.h"
#include "game/actors/states/hit/ActionStateTow.h"
#include "game/actors/states/holding/ActionStateGrap.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

// Whatever a fighter does comes to an end, and so does a fighter.

namespace {

using enum EActionState;
using Trigger = PlayerAttackFormsData::Trigger;

constexpr float Floating = 0.05f;  // fighters stand that high above the ground
constexpr float HP = 100;

/// A monster without a mind: it does what it is told, and lands like the others.
class Swordman : public Monster {
 public:
  static Swordman* Create(int index, float x) {
    const CharacterBaseData& data = *BaseDataMananger::Instance().GetCharacterData("QJSwordman");
    auto parm = std::make_shared<MonsterParam>();
    data.Fill(*parm);
    parm->AssetID = data.AssetID();
    parm->_postion = {x, Floating, 0};
    parm->_spineName.resize(size_t(ESpineAni::Max));
    static constexpr std::pair<ESpineAni, const char*> clips[] = {{ESpineAni::Idle, "W1_idle_1"},
                                                                  {ESpineAni::Run, "W1_run"},
                                                                  {ESpineAni::Walk, "W1_walk"},
                                                                  {ESpineAni::Jump, "W1_jump"},
                                                                  {ESpineAni::Roll, "W1_roll"},
                                                                  {ESpineAni::HurtUp, "W1_hurt_1"},
                                                                  {ESpineAni::Die, "W1_dead_1"},
                                                                  {ESpineAni::Stun, "W1_stun"},
                                                                  {ESpineAni::Stuned, "W1_stuned"},
                                                                  {ESpineAni::BeBlock, "W1_beBlock_1"},
                                                                  {ESpineAni::FlyFall, "W1_flyFall_1"},
                                                                  {ESpineAni::FluFalling, "W1_fluFalling_1"},
                                                                  {ESpineAni::HitGroundF, "W1_hitGroundF"},
                                                                  {ESpineAni::HitGroundH, "W1_hitGroundH_1"},
                                                                  {ESpineAni::StandUp, "W1_standUp"},
                                                                  {ESpineAni::Sneer, "W1_sneer_1"}};
    for (const auto& [kind, clip] : clips) parm->_spineName[size_t(kind)] = clip;
    return ActorObjectMgr::Instance().Create<Swordman>(ActorObjectMgr::BuildID(data.AssetID(), index), parm);
  }

  void Init() override {
    Character::Init();
    m_ActionPhysicsEx = Self().GetOrAdd<ActionPhysics2DEX>();
    Character::InitPhysics();
    m_ActionPhysicsEx->TouchGroundEvent.Set(this, &Character::TouchGround);
    DeadEnter.Add(this, &Swordman::Died);
    _atkSpineName = {"W1_attack_1_1"};
    _atkInSkySpineName = {"W1_roar_1"};
    _defenceSpineName = {"W1_inDef", "W1_Defing", "W1_outDef", "W1_beBlock_1"};
  }
  void InitActionStateSystem() override {
    _actionStateSystem = std::make_unique<ActionStateFSMSystem>();
    _actionStateSystem->Init(this, stand, false);
  }
  void InitProperty() override {
    CharacterPropertyData data;
    data.setValue(EActorProperty::HP, HP);
    _characterProperty = std::make_unique<CharacterProperty>(this, data);
  }
  void TouchGround() override {
    auto& hurtState = State<ActionStateHurt>(hurt);
    switch (m_CurTouchType) {
      case TouchType::Dead:
        hurtState.m_isDead = true;
        hurtState.TouchGround();
        m_CurTouchType = TouchType::Walk;
        break;
      case TouchType::Hurt:
        hurtState.TouchGround();
        break;
      case TouchType::Walk:
      case TouchType::Jump:
        State<ActionStateFall>(fall).TouchGround();
        break;
      default:
        break;
    }
  }
  void Died(int64_t) { ++s_Deaths; }

  static inline int s_Deaths = 0;
};
COMPONENT(Swordman);

/// A way into a state, as the game takes it, and what there is to see until the fighter stands again.
struct Way {
  EActionState state;
  void (*enter)(Character&);
  const char* clips;
  void (*leave)(Character&) = nullptr;  // a second later, where a state ends by a call
  bool fromAir = false;
};

bool To(Character& fighter, EActionState state) { return fighter.ActionStateSystem().ChangeState(state); }

class States : public testing::Test {
 protected:
  States() {
    m_Game.Frames(3);
    Object* floor = Object::Create("Ground");
    floor->m_Layer = Layers::Number("Floor");
    floor->Add<EdgeCollider>()->SetPoints({{-60, 0}, {60, 0}});
    WeaponMgr::Instance().AcquireAll();
    She().ActionPhysicsEx()->EnableGravity(true);
    She().SetPostion({-5, Floating, 0});
    m_Game.Frames(30);
    Swordman::s_Deaths = 0;
  }

  void ComesBack(Character& fighter, const Way& way) {
    SCOPED_TRACE(ToText(way.state) + ": " + way.clips);
    fighter.SetPostion({0, Floating, 0});
    m_Game.Frames(20);
    if (way.fromAir) fighter.ActionPhysicsEx()->Jump(15);
    m_Game.Frames(20);
    way.enter(fighter);
    bool wasThere = false;
    std::string clips, last;
    for (int frame = 0, still = 0; frame < 600 && (frame < 70 || still < 30); ++frame) {
      wasThere |= fighter.CurActionState() == way.state;
      still = fighter.CurActionState() == stand && fighter.ActionPhysicsEx()->_IsGrounded ? still + 1 : 0;
      const std::string& clip = fighter.Animation()->CurAniName();
      if (clip != last) clips += (clips.empty() ? "" : " ") + clip;
      last = clip;
      if (frame == 60 && way.leave) way.leave(fighter);
      m_Game.Frames(1);
    }
    EXPECT_TRUE(wasThere);
    EXPECT_EQ(clips, way.clips);
    EXPECT_EQ(fighter.CurActionState(), stand);
    EXPECT_TRUE(fighter.ActionPhysicsEx()->_IsGrounded);
    EXPECT_NEAR(fighter.Postion().y, Floating, 0.02);
    EXPECT_EQ(fighter.ActionPhysicsEx()->MoveSpeed(), 0);
    EXPECT_EQ(fighter.ActorParm()._state, ActorState::Normal);
    EXPECT_FALSE(fighter.CanBeGrap);
  }

  static MyPlayer& She() { return *MyPlayer::Instance(); }

  TestGame m_Game{EGameState_LogIn};
};

// Blows, as their effects deal them.
void Flinch(Character& fighter) { To(fighter, hurt); }
void Launch(Character& fighter) {
  To(fighter, hurt);
  fighter.ActionPhysicsEx()->Jump(12);
  fighter.State<ActionStateHurt>(hurt).FluFall(0.2f, false);
}
void JumpUp(Character& fighter) {
  To(fighter, jump);
  fighter.State<ActionStateJump>(jump).JumpUp();
}
void KnockDown(Character& fighter) {
  To(fighter, hurt);
  fighter.State<ActionStateHurt>(hurt).HitFall();
}
void Stun(Character& fighter) {
  fighter.State<ActionStateStun>(stun).SetTime(0.5f);
  To(fighter, stun);
}
void Tow(Character& fighter) {
  fighter.ActionPhysicsEx()->Traction(4, 0, 0.5f, {}, false);
  To(fighter, beTow);
  fighter.State<ActionStateTow>(beTow).EnterTow(0.5f);
}

}

constexpr Way HerWays[] = {
    {playerMove, [](Character& she) { she.Run(true); }, "idle2run run stop idle",
     [](Character& she) { she.MoveOver(); }},
    {playerJump, [](Character& she) { she.Jump(); }, "jumpre jumping jumploop jumped idle"},
    {PlayerRoll, [](Character& she) { she.Roll(); }, "W1_roll_1 W1_roll_3 W1_roll_4 idle"},
    {playerAttack, [](Character& she) { she.PlayerAttack(AttackType::J, Trigger::down); }, "W1_atkA idle"},
    {playerBlock, [](Character& she) { she.Block(); }, "mcBlock_1 idle"},
    {changing_weapon, [](Character& she) { she.ChangeWeapon(true); }, "idle"},
    {healUp, [](Character& she) { To(she, healUp); }, "healUp idle"},
    {playerInteract, [](Character& she) { she.PlayerInteract(EStickInteract::chaizhuzi); },
     "chaizhuzi_1 chaizhuzi_2 idle"},
    {drag,
     [](Character& she) {
       she.Drag();
       she.DragingDir(true);
     },
     "push idle", [](Character& she) { she.InteractionOperateOver(); }},
    {climbing,
     [](Character& she) {
       she.Climbing(true);
       she.Climbing(true);
     },
     "ladderUp_1 ladderUp_2 ladderUp_1 ladderUp_2 jumpre jumping jumploop jumped idle",
     [](Character& she) { she.Jump(); }},
    {climbingWall, [](Character& she) { she.ClimbingWall(); }, "W1_climb jumpre jumping jumploop jumped idle",
     [](Character& she) { she.Jump(); }},
    {swing, [](Character& she) { she.Swing(); }, "jumped jumploop idle jumped idle",
     [](Character& she) { she.SwingExit(); }, true},
    {grap,
     [](Character& she) {
       Swordman& monster = *ActorObjectMgr::Instance().Get<Swordman>().front();
       KnockDown(monster);
       she.SetPostion(monster.Postion() - Vector3(1.5f, 0, 0));
       she.Grap();
     },
     "W1_grab W1_grabIdle W1_grabThrough idle", [](Character& she) { she.PlayerAttack(AttackType::K, Trigger::down); }},
    {grap,
     [](Character& she) {
       Swordman& monster = *ActorObjectMgr::Instance().Get<Swordman>().front();
       KnockDown(monster);
       she.SetPostion(monster.Postion() - Vector3(1.5f, 0, 0));
       she.Grap();
     },
     "W1_grab W1_grabIdle idle", [](Character& she) { she.State<ActionStateGrap>(grap).QuitGrap(); }},
    {hurt, Flinch, "hurt_1 idle"},
    {hurt, Launch, "fluFalling_1 hitGroundF_1 standUp idle"},
    {hurt, KnockDown, "hitGroundH_1 standUp idle"},
    {stun, Stun, "stun stuned idle"},
    {beTow, Tow, "attraction idle"},
};

constexpr Way MonsterWays[] = {
    {move, [](Character& it) { To(it, move); }, "W1_run W1_idle_1", [](Character& it) { To(it, stand); }},
    {jump, JumpUp, "W1_jump_1 W1_jump_2 W1_jump_3 W1_idle_1"},
    {fall, [](Character& it) { To(it, fall); }, "W1_jump_2 W1_jump_3 W1_idle_1", nullptr, true},
    {attack, [](Character& it) { To(it, attack); }, "W1_attack_1_1 W1_idle_1"},
    {attackSky, [](Character& it) { To(it, attackSky); }, "W1_roar_1 W1_jump_2 W1_jump_3 W1_idle_1", nullptr, true},
    {roll,
     [](Character& it) {
       To(it, roll);
       it.State<ActionStateRoll>(roll).SetTime(0.5f, false);
     },
     "W1_roll_1 W1_roll_2 W1_roll_3 W1_idle_1"},
    {playAni,
     [](Character& it) {
       To(it, playAni);
       it.State<ActionStatePlayAni>(playAni).playAni(ActionStatePlayAni::EPlayAniState::sneer);
     },
     "W1_sneer_1 W1_idle_1"},
    {defence, [](Character& it) { To(it, defence); }, "W1_inDef W1_Defing W1_outDef W1_idle_1",
     [](Character& it) { it.State<ActionStateDefence>(defence).ParryOver(); }},
    {playAni,
     [](Character& it) {
       To(it, playAni);
       it.State<ActionStatePlayAni>(playAni).FightIdle();
     },
     "W1_idle_3 W1_idle_1"},
    {defence,
     [](Character& it) {
       To(it, defence);
       it.State<ActionStateDefence>(defence).Parry();
     },
     "W1_beBlock_1 W1_outDef W1_idle_1", [](Character& it) { it.State<ActionStateDefence>(defence).ParryOver(); }},
    {roll,
     [](Character& it) {
       Flinch(it);
       it.State<ActionStateHurt>(hurt).Roll();
     },
     "W1_roll_1 W1_roll_2 W1_roll_3 W1_idle_1"},
    {monsterDefence,
     [](Character& it) {
       To(it, monsterDefence);
       it.State<ActionStateMonsterDefence>(monsterDefence).SetDefTime(0.5f);
     },
     "W1_inDef W1_Defing W1_outDef W1_idle_1"},
    {climbing,
     [](Character& it) {
       To(it, climbing);
       it.State<ActionStateClimbing>(climbing).Climbing(true);
     },
     "W1_ladderUp_1 W1_ladderUp_2 W1_ladderUp_1 W1_ladderDown_1 W1_ladderDown_2 W1_ladderDown_1 W1_ladderDown_2 "
     "W1_jump_3 W1_idle_1",
     [](Character& it) { it.State<ActionStateClimbing>(climbing).Climbing(false); }},
    {beGraped,
     [](Character& it) {
       KnockDown(it);
       MyPlayer::Instance()->SetPostion(it.Postion() - Vector3(1.5f, 0, 0));
       MyPlayer::Instance()->Grap();
     },
     "W1_beGrab W1_beGrabIdle W1_beGrabThrough_1 W1_beGrabThrough_2 W1_beGrabThrough_3 W1_idle_1",
     [](Character&) { MyPlayer::Instance()->PlayerAttack(AttackType::K, Trigger::down); }},
    {hurt, Flinch, "W1_hurt_1 W1_idle_1"},
    {hurt, Launch, "W1_fluFalling_1 W1_hitGroundF_1 W1_standUp W1_idle_1"},
    {hurt, KnockDown, "W1_hitGroundH_1 W1_standUp W1_idle_1"},
    {stun, Stun, "W1_stun W1_stuned W1_idle_1"},
    {beTow, Tow, "attraction W1_idle_1"},
};

TEST_F(States, TheHeroineStandsAgain) {
  Swordman::Create(1, 20);
  for (const Way& way : HerWays) ComesBack(She(), way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(States, AMonsterStandsAgain) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(3);
  for (const Way& way : MonsterWays) ComesBack(*monster, way);
  EXPECT_FALSE(m_Game.Logged("error"));
}

/// What may be asked of a fighter between the blow and its death.
constexpr void (*Meddlings[])(Character&) = {
    [](Character&) {},
    [](Character& fighter) { To(fighter, stand); },
    [](Character& fighter) { fighter.Jump(); },
    [](Character& fighter) { To(fighter, beGraped); },
    [](Character& fighter) { fighter.ActionStateSystem().CurState()->SetFinished(true); },
    Flinch,
    Tow};

/// All that one life could leave to the next.
static std::string Describe(const Character& fighter) {
  const Object& self = fighter.Self();
  const auto& motion = *fighter.ActionPhysicsEx();
  return fmt::format("{} {} {} hp {} tags {} grounded {} speed {} {} y {:.2f} gravity {} right {} {} parts {} {} {}",
                     self.Parent()->Name(), ToText(fighter.CurActionState()), fighter.Animation()->CurAniName(),
                     fighter.Property()->getCurHP(), int(self.Get<ObjStateTags>().Host), motion._IsGrounded,
                     motion.MoveSpeed(), motion.JumpSpeed(), fighter.Postion().y, self.Get<Body>().GravityScale(),
                     fighter.FaceRight(), fighter.NoChangeFaceTran()->WorldScale().x, self.Components().size(),
                     self.Children().size(), int(fighter.m_CurTouchType));
}

using Deaths = States;

TEST_F(Deaths, AMonsterDiesOnceInEveryStateAndItsNextLifeIsAsGoodAsNew) {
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
  for (const Way& way : MonsterWays)
    for (const bool inAir : {false, true})
      for (const auto& meddle : Meddlings) {
        SCOPED_TRACE(fmt::format("{}, in the air: {}, request {}", ToText(way.state), inAir, &meddle - Meddlings));
        Swordman::s_Deaths = 0;
        m_Game.Frames(8, 0.1f);
        way.enter(*monster);
        if (inAir) monster->ActionPhysicsEx()->Jump(12);
        m_Game.Frames(6);
        monster->SetActorFace(false);
        monster->Self().SetParent(Object::Find("Ground"), Object::Keep::World);
        monster->Property()->reduceCurHP(HP);
        meddle(*monster);
        for (int i = 0; i < 100 && monster->Active(); ++i) m_Game.Frames(1, 0.1f);
        ASSERT_EQ(Swordman::s_Deaths, 1);
        ASSERT_FALSE(monster->Active());
        She().ActionStateSystem().CurState()->SetFinished(true);

        monster = begin();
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
  for (const Way& way : HerWays)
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
        meddle(She());
        m_Game.Frames(3, 0.1f);
        ASSERT_EQ(mourner.deaths, 1);
        ASSERT_EQ(She().CurActionState(), dead);
        She().State<ActionStateDie>(dead).Resurrection();
        She().MoveOver();
        m_Game.Frames(10, 0.1f);
        ASSERT_EQ(She().CurActionState(), stand);
      }
  She().DeadEnter.Remove(&mourner, &Mourner::Hear);
}

TEST_F(States, AFighterThatHasNotStartedEndsTheCallAndNotTheGame) {
  Swordman* monster = Swordman::Create(1, 0);
  ScriptMgr::Instance().RunScript("move(this,1,1)", monster);
  EXPECT_TRUE(m_Game.Logged("has not started yet"));
}

TEST_F(States, WhatSticksInAFighterIsPutAwayWithIt) {
  Swordman *carrier = Swordman::Create(1, 0), *carried = Swordman::Create(2, 0);
  m_Game.Frames(1);
  carried->Self().SetParent(&carrier->Self());
  ActorObjectMgr::Instance().Destroy(carrier->ActorParm().ID);
  for (const int index : {2, 1}) EXPECT_TRUE(Swordman::Create(index, 0)->Self().ActiveInTree());
}

TEST_F(States, TheHeroineStaysDead) {
  She().SetPostion({0, Floating, 0});
  m_Game.Frames(10);
  She().Property()->reduceCurHP(She().Property()->getCurHP());
  EXPECT_EQ(She().CurActionState(), dead);
  m_Game.Frames(200);
  She().Jump();
  Flinch(She());
  m_Game.Frames(10);
  EXPECT_EQ(She().CurActionState(), dead);
  EXPECT_EQ(She().Animation()->CurAniName(), "dead_1");
  EXPECT_TRUE(She().Active());
}

TEST_F(States, WhoIsPutAwayInFlightBeginsAnew) {
  Swordman* fighter = Swordman::Create(1, 0);
  m_Game.Frames(20);
  Launch(*fighter);
  m_Game.Frames(10);
  fighter->m_bSuperArmor = true;
  fighter->Property()->reduceCurHP(HP);  // it would die as it lands
  ActorObjectMgr::Instance().Destroy(fighter->ActorParm().ID);
  m_Game.Frames(10);

  const Object* object = &fighter->Self();
  fighter = Swordman::Create(2, 5);
  EXPECT_EQ(&fighter->Self(), object);
  m_Game.Frames(20);
  EXPECT_EQ(fighter->CurActionState(), stand);
  EXPECT_NEAR(fighter->Postion().x, 5, 0.01);
  EXPECT_FALSE(fighter->m_bSuperArmor);
  ComesBack(*fighter, {hurt, Launch, "W1_fluFalling_1 W1_hitGroundF_1 W1_standUp W1_idle_1"});
  EXPECT_EQ(Swordman::s_Deaths, 0);
}

TEST_F(States, AnyLandingGivesAMonsterItsAttacksInTheAirBack) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  const auto& sky = monster->State<ActionStateAttackSky>(attackSky);
  monster->ActionPhysicsEx()->Jump(15);
  m_Game.Frames(10);
  To(*monster, attackSky);
  ASSERT_FALSE(sky.CanAttack());
  Launch(*monster);
  m_Game.Frames(200);
  EXPECT_TRUE(sky.CanAttack());
}

TEST_F(States, AnAttackOnALadderOutlastsTheOrderToStop) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  To(*monster, climbing);
  auto& ladder = monster->State<ActionStateClimbing>(climbing);
  ladder.ClimbingAttack(true);
  ladder.ClimbingStop();
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderAttackUp");
  m_Game.Frames(60);
  EXPECT_EQ(monster->Animation()->CurAniName(), "W1_ladderIdle2");
}

TEST_F(States, WhoDiesInTheThrowGetsUpNoMore) {
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(20);
  KnockDown(*monster);
  She().SetPostion({-1.5f, Floating, 0});
  She().Grap();
  m_Game.Frames(60);
  She().PlayerAttack(AttackType::K, Trigger::down);
  for (int i = 0; i < 60 && monster->ActionPhysicsEx()->_IsGrounded; ++i) m_Game.Frames(1);
  m_Game.Frames(3);
  EXPECT_FALSE(monster->ActionPhysicsEx()->_IsGrounded);
  monster->Property()->reduceCurHP(HP);
  EXPECT_EQ(monster->CurActionState(), beGraped);
  m_Game.Frames(300);
  EXPECT_EQ(Swordman::s_Deaths, 1);
  EXPECT_FALSE(monster->Active());
}

TEST_F(States, AThousandFightersDieOnceEachAndLeaveNothing) {
  constexpr int Rounds = 10, Fighters = 100;
  struct Count {
    size_t objects = 0, components = 0;
    void Add(const Object& object) {
      ++objects;
      components += object.Components().size();
      for (const Object* child : object.Children()) Add(*child);
    }
    bool operator==(const Count&) const = default;
  };
  const auto& registry = ActorObjectMgr::Instance().ObjDic();
  const size_t registered = registry.Size();
  const auto countAll = [] {
    Count all;
    // Sounds have a pool of their own, as large as the most that were heard at once.
    for (const Object* root : Object::Roots())
      if (root->Name() != "Music Cash") all.Add(*root);
    return all;
  };
  const Count before = countAll();
  Count first;
  for (int round = 0; round < Rounds; ++round) {
    for (int i = 0; i < Fighters; ++i) Swordman::Create(round * Fighters + i, float(i) - 50);
    m_Game.Frames(10);
    int index = round;
    for (Swordman* fighter : ActorObjectMgr::Instance().Get<Swordman>()) {
      EXPECT_EQ(fighter->CurActionState(), stand);
      EXPECT_EQ(fighter->Property()->getCurHP(), HP);
      // some die on their feet, some thrown up, some in a jump
      if (++index % 3 == 1) Launch(*fighter);
      if (index % 3 == 2) JumpUp(*fighter);
    }
    m_Game.Frames(12);
    for (Swordman* fighter : ActorObjectMgr::Instance().Get<Swordman>())
      for (int blow = 0; blow < 3; ++blow) fighter->Property()->reduceCurHP(HP);
    m_Game.Frames(200);
    EXPECT_EQ(Swordman::s_Deaths, (round + 1) * Fighters);
    EXPECT_EQ(registry.Size(), registered);
    if (round == 0) first = countAll();
    EXPECT_TRUE(countAll() == first);
  }
  ActorObjectMgr::Instance().ClearnUPExcept();
  EXPECT_TRUE(countAll() == before);
  EXPECT_FALSE(m_Game.Logged("error"));
}

TEST_F(Deaths, SheIsNotSavedWhileSheDies) {
  auto& saves = GameSaveMgr::Instance();
  She().Property()->setCurHP(40);
  ScriptMgr::Instance().RunScript("autoSave()");
  She().Property()->setCurHP(0);
  ScriptMgr::Instance().RunScript("autoSave()");
  saves.LoadAll(saves.CurPos());
  EXPECT_EQ(She().Property()->getCurHP(), 40);

  She().Property()->setCurHP(0);
  saves.SaveAll();
  saves.LoadAll(saves.CurPos());
  EXPECT_GT(She().Property()->getCurHP(), 0) << "a slot that has her dead can be played on";
}

TEST_F(States, AClipStandsStillForAWhileAndRunsOnWithoutAListener) {
  SpineAnimation& animation = *She().Animation();
  Vector3 before, after;
  ASSERT_TRUE(animation.GetBonePos("Camera", before));
  She().SetPostion(She().Postion() + Vector3(3, 0, 0));
  animation.GetBonePos("Camera", after);
  EXPECT_NEAR(after.x - before.x, 3, 0.01);

  animation.Clear();
  animation.Play("hurt_1", false);
  animation.Pause(0.5f);
  m_Game.Run(0.4f);
  EXPECT_EQ(animation.Skeleton()->TrackTime(), 0);
  m_Game.Run(2);
  EXPECT_GT(animation.Skeleton()->TrackTime(), 1);
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(States, WhoWasPutAwayCanBeFetchedAsItWasLeft) {
  auto& actors = ActorObjectMgr::Instance();
  Swordman* monster = Swordman::Create(1, 0);
  m_Game.Frames(3);
  const int asset = monster->ActorParm().AssetID;
  EXPECT_FALSE(actors.GetFromDeleteListForMoment(asset));
  actors.Destroy(monster->ActorParm().ID);
  ASSERT_EQ(actors.GetFromDeleteListForMoment(asset), monster);
  EXPECT_TRUE(monster->Self().ActiveInTree());

  monster->Property()->setCurHP(0);
  m_Game.Run(6);
  EXPECT_FALSE(actors.Get<Actor>(asset)) << "its death puts it away again";
}
