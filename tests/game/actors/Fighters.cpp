/*
 * Stages the heroine and a table-built swordman on a bare floor and describes, row by row, how
 * each gets into a state and which clips show until it stands again. The constructor sets the
 * scene, Enter puts a fighter at x 0 and calls a row's enter function, and ComesBack samples state
 * and clip frame by frame before ExpectAtRest checks what is left over. The rows and the static
 * helpers mostly change the state first and then set up its object. Grab rows involve both
 * fighters, so a swordman and the heroine must exist before they run.
 */
#include "tests/game/actors/Fighters.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"
#include "game/actors/states/air/ActionStateFall.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/guard/ActionStateDefence.h"
#include "game/actors/states/guard/ActionStateMonsterDefence.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/actors/states/hit/ActionStateStun.h"
#include "game/actors/states/hit/ActionStateTow.h"
#include "game/actors/states/holding/ActionStateGrap.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(Swordman);

using enum EActionState;

// Builds the parameters from the game's own table row, then overrides place and clips. The index
// goes into the actor's ID beside the asset's, which is what tells two swordmen apart.
Swordman* Swordman::Create(int index, float x) {
  const CharacterBaseData& data = *BaseDataMananger::Instance().GetCharacterData("QJSwordman");
  auto parm = std::make_shared<MonsterParam>();
  // Filled first, so that the asset, place and clips set below have the last word over the table.
  data.Fill(*parm);
  parm->AssetID = data.AssetID();
  parm->_postion = {x, Fighters::Floating, 0};
  // The loop below writes by enumerator, so each kind needs its slot beforehand. Kinds missing
  // from the list get no name here.
  parm->_spineName.resize(size_t(ESpineAni::Max));
  // Some names are stems: Jump is given as W1_jump, while MonsterWays expects W1_jump_1 to
  // W1_jump_3 on screen. Others, such as W1_hurt_1, are shown as they stand.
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

void Swordman::Init() {
  Character::Init();
  m_ActionPhysicsEx = Self().GetOrAdd<ActionPhysics2DEX>();
  Character::InitPhysics();
  // The pointer names the base's method, but the call is virtual and ends in
  // Swordman::TouchGround.
  m_ActionPhysicsEx->TouchGroundEvent.Set(this, &Character::TouchGround);
  DeadEnter.Add(this, &Swordman::Died);
  _atkSpineName = {"W1_attack_1_1"};
  _atkInSkySpineName = {"W1_roar_1"};
  // The order counts: MonsterWays sees the first three when a defence begins, holds and ends, and
  // the fourth on a parry.
  _defenceSpineName = {"W1_inDef", "W1_Defing", "W1_outDef", "W1_beBlock_1"};
}

void Swordman::InitActionStateSystem() {
  _actionStateSystem = std::make_unique<ActionStateFSMSystem>();
  _actionStateSystem->Init(this, stand, false);
}

void Swordman::InitProperty() {
  CharacterPropertyData data;
  // Set from the constant and not from the table, so a change to the game's balance doesn't alter
  // this fighter's health.
  data.setValue(EActorProperty::HP, HP);
  _characterProperty = std::make_unique<CharacterProperty>(this, data);
}

// Hands a landing to the state that has to finish it, chosen by m_CurTouchType: hurt for the
// struck and the dying, fall for walking and jumping. Other types ignore the ground.
void Swordman::TouchGround() {
  auto& hurtState = State<ActionStateHurt>(hurt);
  switch (m_CurTouchType) {
    case TouchType::Dead:
      // Marked before the landing is passed on, so that the hurt state already knows of the death
      // when it handles the touch.
      hurtState.m_isDead = true;
      hurtState.TouchGround();
      // A later touch then goes to the fall state instead of repeating the death.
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

// --- the fixture

Fighters::Fighters() {
  // She() dereferences the heroine's instance unchecked, so the game gets its first frames before
  // anything below asks for her.
  m_Game.Frames(3);
  Object* floor = Object::Create("Ground");
  floor->m_Layer = Layers::Number("Floor");
  floor->Add<EdgeCollider>()->SetPoints({{-60, 0}, {60, 0}});
  WeaponMgr::Instance().AcquireAll();
  // Gravity comes after the floor is there to catch her. At x −5 she leaves x 0 free for a fighter
  // that Enter puts there.
  She().ActionPhysicsEx()->EnableGravity(true);
  She().SetPostion({-5, Floating, 0});
  m_Game.Frames(30);
  // The counter is static and outlives a fixture; without this, deaths from an earlier test in the
  // same process would be counted too.
  Swordman::s_Deaths = 0;
}

void Fighters::Enter(Character& fighter, const Way& way) {
  fighter.SetPostion({0, Floating, 0});
  // Time to settle on the floor, so that a jump starts from the ground.
  m_Game.Frames(20);
  // With fromAir, the row's enter function is called 20 frames after this jump, while the fighter
  // is still up. Otherwise those frames are just more rest.
  if (way.fromAir) fighter.ActionPhysicsEx()->Jump(15);
  m_Game.Frames(20);
  way.enter(fighter);
}

void Fighters::ComesBack(Character& fighter, const Way& way, const std::function<void()>& meanwhile) {
  SCOPED_TRACE(ToText(way.state) + ": " + way.clips);
  Enter(fighter, way);
  bool wasThere = false;
  std::string clips, last;
  // Runs at least 70 frames, so that a leave at frame 60 has time to show, then until the fighter
  // has stood for 30 frames in a row, and at most 600. One that stands from frame 50 on reaches 30
  // at frame 79, and the loop ends there.
  for (int frame = 0, still = 0; frame < 600 && (frame < 70 || still < 30); ++frame) {
    // Sampled before the frame is run, so a state that lasts no longer than the first frame is
    // still seen.
    wasThere |= fighter.CurActionState() == way.state;
    still = fighter.CurActionState() == stand && fighter.ActionPhysicsEx()->_IsGrounded ? still + 1 : 0;
    const std::string& clip = fighter.Animation()->CurAniName();
    // Notes a clip when it changes: idle, idle, run, idle becomes "idle run idle". A clip that
    // restarts straight after itself therefore appears once.
    if (clip != last) clips += (clips.empty() ? "" : " ") + clip;
    last = clip;
    if (frame == 3 && meanwhile) meanwhile();
    if (frame == 60 && way.leave) way.leave(fighter);
    m_Game.Frames(1);
  }
  EXPECT_TRUE(wasThere);
  EXPECT_EQ(clips, way.clips);
  ExpectAtRest(fighter);
}

void Fighters::ExpectAtRest(const Character& fighter) {
  EXPECT_EQ(fighter.CurActionState(), stand);
  EXPECT_TRUE(fighter.ActionPhysicsEx()->_IsGrounded);
  EXPECT_NEAR(fighter.Postion().y, Floating, 0.02);
  EXPECT_EQ(fighter.ActionPhysicsEx()->MoveSpeed(), 0);
  // A state that ends without putting back the actor's condition, or leaves the fighter open to a
  // grab, is caught here even if it looks at rest.
  EXPECT_EQ(fighter.ActorParm()._state, ActorState::Normal);
  EXPECT_FALSE(fighter.CanBeGrap);
}

// --- ways into states

void Fighters::Launch(Character& fighter) {
  // The hurt state must be current before FluFall sets up the flight in it. The jump supplies the
  // height from which the fighter then falls.
  To(fighter, hurt);
  fighter.ActionPhysicsEx()->Jump(12);
  fighter.State<ActionStateHurt>(hurt).FluFall(0.2f, false);
}

void Fighters::JumpUp(Character& fighter) {
  To(fighter, jump);
  fighter.State<ActionStateJump>(jump).JumpUp();
}

void Fighters::KnockDown(Character& fighter) {
  To(fighter, hurt);
  fighter.State<ActionStateHurt>(hurt).HitFall();
}

void Fighters::Stun(Character& fighter) {
  // Set before the change, so that the state has its half second from the moment it is entered.
  fighter.State<ActionStateStun>(stun).SetTime(0.5f);
  To(fighter, stun);
}

void Fighters::Tow(Character& fighter) {
  // The pull and the state get the same 0.5 seconds; change them together, or one outlasts the
  // other.
  fighter.ActionPhysicsEx()->Traction(4, 0, 0.5f, {}, false);
  To(fighter, beTow);
  fighter.State<ActionStateTow>(beTow).EnterTow(0.5f);
}

auto Fighters::HerWays() -> std::span<const Way> {
  // Way holds plain function pointers, so this lambda can't capture and looks the monster up
  // instead. With no swordman registered, front() would have nothing to return.
  static constexpr auto grabTheFallen = [](Character& she) {
    Swordman& monster = *ActorObjectMgr::Instance().Get<Swordman>().front();
    KnockDown(monster);
    she.SetPostion(monster.Postion() - Vector3(1.5f, 0, 0));
    she.Grap();
  };
  // A row with a leave function stays in its state until ComesBack calls it at frame 60; one
  // without must end by itself. Clips are compared as a whole, so a single extra clip fails the
  // row.
  static constexpr Way ways[] = {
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
         // Asked for twice, and the expected clips go through ladderUp_1 and ladderUp_2 twice.
         she.Climbing(true);
         she.Climbing(true);
       },
       "ladderUp_1 ladderUp_2 ladderUp_1 ladderUp_2 jumpre jumping jumploop jumped idle",
       [](Character& she) { she.Jump(); }},
      {climbingWall, [](Character& she) { she.ClimbingWall(); }, "W1_climb jumpre jumping jumploop jumped idle",
       [](Character& she) { she.Jump(); }},
      {swing, [](Character& she) { she.Swing(); }, "ringGrasp ringHang idle jumped idle",
       [](Character& she) { she.SwingExit(); }, true},
      {grap, grabTheFallen, "W1_grab W1_grabIdle W1_grabThrough idle",
       [](Character& she) { she.PlayerAttack(AttackType::K, Trigger::down); }},
      {grap, grabTheFallen, "W1_grab W1_grabIdle idle",
       [](Character& she) { she.State<ActionStateGrap>(grap).QuitGrap(); }},
      {grap, grabTheFallen, "W1_grab W1_grabIdle W2_roll_1 W2_roll_3 W2_roll_4 idle",
       [](Character& she) { she.Roll(); }},
      {hurt, Flinch, "hurt_1 idle"},
      {hurt, Launch, "fluFalling_1 hitGroundF_1 standUp idle"},
      {hurt, KnockDown, "hitGroundH_1 standUp idle"},
      {stun, Stun, "stun stuned idle"},
      {beTow, Tow, "attraction idle"},
  };
  // The rows are static, so the span stays valid after the return.
  return ways;
}

auto Fighters::MonsterWays() -> std::span<const Way> {
  static constexpr Way ways[] = {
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
         // Reaches the roll from inside the hurt state, not by a direct change, yet the row still
         // names roll as the state to be seen.
         Flinch(it);
         it.State<ActionStateHurt>(hurt).Roll();
       },
       "W1_roll_1 W1_roll_2 W1_roll_3 W1_idle_1"},
      {monsterDefence,
       [](Character& it) {
         To(it, monsterDefence);
         // Given a time, this defence ends by itself after half a second, whereas the rows on
         // defence need ParryOver.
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
         // The counterpart of grabTheFallen: here the monster is the fighter watched, and the
         // heroine comes to it. Her strike also ends the row, which is why leave ignores its
         // argument.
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
  return ways;
}
