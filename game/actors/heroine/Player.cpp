/*
 * Turns commands such as run, climb or swing into changes of state and orders to the physics, and
 * deals with landings, wounds and death. Many commands take the same path: they ask the state
 * machine, which may refuse, and only then speak to the state's own object. The physics reports
 * back through TouchGround and GroundBoundary, and m_CurTouchType selects who hears of a landing.
 * Init has to run first, as it sets up the animation, the physics and the event handlers that the
 * other methods count on. Menu copies run this code too, so what concerns the heroine alone
 * compares with MyPlayer::Instance().
 */
#include "game/actors/heroine/Player.h"

#include <glm/geometric.hpp>

#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/looks/FloorEffect.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/actions/ActionStateChangeWeapon.h"
#include "game/actors/states/actions/ActionStatePlayerInteract.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/air/ActionStatePlayerRoll.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/climbing/ActionStateSwing.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/actors/states/holding/ActionStateDrag.h"
#include "game/actors/states/moving/ActionStatePlayerMove.h"
#include "game/actors/states/moving/ActionStateStand.h"
#include "game/combat/BehindMenu.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/Victory.h"
#include "game/combat/bullets/Bullet.h"
#include "game/core/MessageManager.h"
#include "game/flow/GameTimeMgr.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

namespace {

constexpr float RunSpeed = 6, WalkSpeed = 2.5f;
constexpr float CatchRange = 7;
constexpr float LevelAngle = 15;  // what lies no steeper than this is beside her

// Only the heroine can be beyond harm; for a copy this is false whatever her own condition is.
bool IsBeyondHarm(const Player& who) { return &who == MyPlayer::Instance() && SheIsBeyondHarm(); }

Character::BehaviorData::RSDirction DirectionOf(Vector3 way) {
  using enum Character::BehaviorData::RSDirction;
  // Absolute values fold all four quarters into 0 to 90 degrees. A way of (4, 1) rises by about 14
  // degrees and is Right; (-4, 2) rises by about 27 and is Up. A way of no length has angle 0 and
  // counts as Left.
  if (Degrees(std::atan2(std::abs(way.y), std::abs(way.x))) < LevelAngle) return way.x > 0 ? Right : Left;
  return way.y > 0 ? Up : Down;
}

/// Whether nothing has happened in its clip yet. A direction still counts then: of two keys that go down together
/// either may come first.
bool HasJustBegun(const Character& who) {
  const Skeleton* figure = who.Animation()->Skeleton();
  // Track time becomes a frame number here: 0 and 1 pass, 2 doesn't, and the half leaves room for
  // rounding. Without a skeleton the answer is false, and she isn't turned.
  return figure && figure->TrackTime() * SkeletonData::FramesPerSecond < 1.5;
}

// May be null, so callers test it before use.
MainPage* Hud() { return UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage); }

}

int Player::GetLayer() const { return Layers::Number("Player"); }

void Player::Init() {
  InitAnimation();
  // MyPlayer's override fills in the clip names here, before Character::Init runs.
  OnChangeWeapon();
  Character::Init();
  InitPhysics();
  initAI();
  TheCamp = Camp::Union;
  DeadEnter.Add(this, &Player::DelegateMCDead);
  HitGroundFinishEvent.Add(this, &Character::HitGroundFinish);
  HurtEnter.Add(this, &Player::DelegateHurt);
  CanBePush = true;
  ForgetPress();
}

void Player::InitActionStateSystem() {
  _actionStateSystem = std::make_unique<ActionStateFSMSystem>();
  _actionStateSystem->Init(this, EActionState::stand, false);
}

void Player::InitProperty() {
  CharacterPropertyData data;
  data.readInitConfig();
  _characterProperty = std::make_unique<CharacterProperty>(this, data);
}

void Player::initAI() {
  // The controller is made once; a repeated call only binds the same one to her again.
  if (!_AIController) _AIController = std::make_shared<AIController>("MyPlayer");
  _AIController->Init(*this);
}

void Player::InitPhysics() {
  auto* motion = Self().GetOrAdd<PlayerPhysics2D>();
  m_ActionPhysicsEx = motion;
  motion->PickOnCurves = CurvesControl::Load("Curves/PickOnCurves");
  motion->MoveCurves = CurvesControl::Load("Curves/SpeacilMoveCurves");
  motion->TouchGroundEvent.Set(this, &Character::TouchGround);
  motion->GroundBoundaryEvent.Set(this, &Player::GroundBoundary);
  Character::InitPhysics();
}

// The cast isn't checked. It holds because InitPhysics puts a PlayerPhysics2D into this field, so
// it must not be called earlier.
PlayerPhysics2D& Player::PlayerPhysics() const { return static_cast<PlayerPhysics2D&>(*m_ActionPhysicsEx); }

/// Behind a menu only her copy on the skill page goes on.
void Player::DoUpdate() {
  if (this == MyPlayer::Instance() && BehindMenu()) return;
  TickPress();
  Character::DoUpdate();
  // Ticked in whatever state she is, since Horizontal and Vertical also hand it keys without
  // asking for her state.
  State<ActionStatePlayerAttack>(EActionState::playerAttack).TickCash();
}

// --- hits

/// Only a blow shows at the edges of the screen: a wound bleeds on and on, and would hide it.
void Player::BeHit(float damage, bool isCrit) {
  // Suffer makes the same test, but without this one a blow that takes nothing would still be
  // counted and shown on the screen.
  if (IsBeyondHarm(*this)) return;
  Suffer(damage, isCrit);
  StatisticMgr::Instance().SendMsg(EStatisticsType::beHit_mc);
  if (MainPage* hud = Hud()) hud->ShowHurtEffect();
}

void Player::Suffer(float damage, bool isCrit) {
  // Tested here as well, for damage that doesn't come through BeHit.
  if (IsBeyondHarm(*this)) return;
  Character::Suffer(damage, isCrit);
  _characterProperty->reduceCurHP(damage);
  const GameLevel level = MyPlayer::Instance()->getGameLevel();
  // On the two upper levels each loss of health adds the bleeding buff, not only a blow.
  if (level == GameLevel::Hard || level == GameLevel::Hell) _buffSystem->addBuff(BuffID::MCBleed);
  // Read after the loss, so the message carries the new value. It is a fraction: 4 of 100 points
  // give 0.04, which is under the 0.05 below.
  const float part = _characterProperty->getCurHPPercent();
  MessageManager::Instance().SendMsg("HPChange", {part});
  if (part <= 0.05f) StatisticMgr::Instance().SendMsg(EStatisticsType::hp_percent5);
}

// What was pressed before the blow must not go off after it.
void Player::DelegateHurt(int64_t) { ForgetPress(); }

void Player::DelegateMCDead(int64_t) {
  ScriptMgr::Instance().RemoveAll();
  ImageEffectMgr::Instance().StopAll();
  StatisticMgr::Instance().SendMsg(EStatisticsType::si_wang);
  UIManager::Instance().Open(UIPage::DeadPage, true);
  if (MainPage* hud = Hud()) {
    hud->CloseBossHP();
    hud->EndTimeCountShow();
  }
  GameTimeMgr::Instance().TimePause = true;
}

void Player::HitGroundFinish(Character*) {
  auto& hurt = State<ActionStateHurt>(EActionState::hurt);
  // The buff alone decides which way she gets up.
  if (_buffSystem->findBuffById(BuffID::Stun))
    hurt.StandUpWeak();
  else
    hurt.StandUp();
}

// --- moving

bool Player::Run(bool isRight) {
  // Everything below goes by the direction that comes back, not by the one that was asked for.
  const bool right = Character::Run(isRight);
  if (CurActionState() == EActionState::dead) return right;
  _behaviorData.FaceRight = right;
  _behaviorData.Dirction = {right ? 1 : -1, 0, 0};
  // The wish to move is noted before any state is asked, and it stays when the change is refused;
  // MoveOver or Stand takes it back.
  _behaviorData.MoveSpeed = 10;
  const float side = right ? 1.0f : -1.0f;
  switch (CurActionState()) {  // a blow goes on the way that it began, and is seen that way
    case EActionState::playerAttack:
      // Within the first two frames she may still be turned; later only the direction in
      // _behaviorData changes, and the blow keeps its side.
      if (HasJustBegun(*this)) State<ActionStatePlayerAttack>(EActionState::playerAttack).TurnInTime();
      break;
    case EActionState::PlayerRoll:
      if (HasJustBegun(*this)) State<ActionStatePlayerRoll>(EActionState::PlayerRoll).TurnInTime();
      break;
    // Here her figure isn't turned at all.
    case EActionState::grap:
      break;
    case EActionState::climbing:
      if (State<ActionStateClimbing>(EActionState::climbing).GetsOff()) Jump();
      break;
    default:
      // The sign of the x scale mirrors her figure, and it is written only when the side really
      // changes.
      if (LocalScale().x != side) SetLocalScale({side, 1, 1});
  }
  auto& move = State<ActionStatePlayerMove>(EActionState::playerMove);
  if (CurActionState() == EActionState::playerMove) {
    move.Moving(true);
  } else {
    // Set before the change, so that the move state already finds it on entry. When she is moving
    // already, Moving(true) tells it instead.
    move.m_bIsRun = true;
    // When refused, the physics keeps its limits: a roll or a blow isn't slowed to running speed.
    if (!_actionStateSystem->ChangeState(EActionState::playerMove)) return right;
  }
  PlayerPhysics().bSynchronous = true;
  PlayerPhysics().m_MaxSpeed = RunSpeed;
  return right;
}

void Player::Walk(bool isRight) {
  _behaviorData.FaceRight = isRight;
  _behaviorData.Dirction = {isRight ? 1 : -1, 0, 0};
  _behaviorData.MoveSpeed = 1.7f;
  // Unlike in Run, the limits are set before the state is asked, so they hold also when the change
  // is refused.
  PlayerPhysics().bSynchronous = true;
  PlayerPhysics().m_MaxSpeed = WalkSpeed;
  auto& move = State<ActionStatePlayerMove>(EActionState::playerMove);
  if (CurActionState() == EActionState::playerMove) return move.Moving(false);
  move.m_bIsRun = false;
  _actionStateSystem->ChangeState(EActionState::playerMove);
}

void Player::MoveOver() {
  _behaviorData.MoveSpeed = 0;
  State<ActionStatePlayerMove>(EActionState::playerMove).QuitMove();
}

void Player::Sit(bool isOver) {
  // Noted before the test of her state, so the frame counts even when she isn't standing.
  if (isOver) m_DownAt = Time::Frame();
  if (CurActionState() != EActionState::stand) return;
  auto& stand = State<ActionStateStand>(EActionState::stand);
  if (isOver)
    stand.SitDown();
  else
    stand.SitOver();
}

// The edge of the ground matters only to a roll; in other states the report is dropped.
void Player::GroundBoundary() {
  if (CurActionState() == EActionState::PlayerRoll)
    State<ActionStatePlayerRoll>(EActionState::PlayerRoll).ChangeBoundary();
}

void Player::TouchGround() {
  const Object* ground = m_ActionPhysicsEx->CurGround.Get();
  // Emptied when there is no ground or the ground has no effect of its own; Floor() looks again
  // later.
  CurFloorData = ground ? ground->TryGet<FloorEffect>() : nullptr;
  auto& jump = State<ActionStatePlayerJump>(EActionState::playerJump);
  switch (m_CurTouchType) {
    case TouchType::Walk:
    case TouchType::Jump:
      // A landing is played by the jump state, so she enters it first if she isn't in it. When
      // that is refused, only the jumps are given back.
      if (CurActionState() != EActionState::playerJump && !_actionStateSystem->ChangeState(EActionState::playerJump))
        return jump.ResetJump();
      jump.TouchedGround();
      m_CurTouchType = TouchType::Walk;
      // Leaves without the ResetJump at the end, as this landing is left to TouchedGround.
      return;
    case TouchType::Hurt:
      State<ActionStateHurt>(EActionState::hurt).TouchGround();
      break;
    case TouchType::Attack:
      State<ActionStatePlayerAttack>(EActionState::playerAttack).TouchGround();
      break;
    case TouchType::AirRoll:
      // True means that the roll simply goes on along the ground. Otherwise it is ended like a
      // change of weapon in the air: the state is marked as finished, and then she lands.
      if (State<ActionStatePlayerRoll>(EActionState::PlayerRoll).LandsRolling()) break;
      [[fallthrough]];
    case TouchType::ChangeWP:
      _actionStateSystem->CurState()->SetFinished(true);
      jump.TouchedGround();
      break;
    case TouchType::Show:
      // A handler that is set replaces the usual landing altogether.
      if (ShowTouchGround)
        ShowTouchGround();
      else
        jump.TouchedGround();
      break;
    // The dead don't land: no state is told and no jump is given back.
    case TouchType::Dead:
      m_CurTouchType = TouchType::Walk;
      return;
  }
  jump.ResetJump();
  m_CurTouchType = TouchType::Walk;
}

// --- attacking

void Player::Horizontal(bool isRight) {
  // The key is only handed to the attack state's input here; no change of state is asked for.
  State<ActionStatePlayerAttack>(EActionState::playerAttack)
      .AttackInputCash(isRight ? AttackType::D : AttackType::A, PlayerAttackFormsData::Trigger::down);
}

void Player::Vertical(bool isUp) {
  if (!isUp) m_DownAt = Time::Frame();  // a jump may be pressed in the same frame
  State<ActionStatePlayerAttack>(EActionState::playerAttack)
      .AttackInputCash(isUp ? AttackType::W : AttackType::S, PlayerAttackFormsData::Trigger::down);
}

void Player::ChangeWeapon(bool forward) {
  if (CurActionState() == EActionState::changing_weapon) return;
  // A roll may refuse the change of state, yet the weapon is changed all the same while she rolls
  // on. In any other state a refusal ends it.
  if (_actionStateSystem->ChangeState(EActionState::changing_weapon) || CurActionState() == EActionState::PlayerRoll)
    State<ActionStateChangeWeapon>(EActionState::changing_weapon).ChangeWeapon(forward, false);
}

void Player::Grap() { _actionStateSystem->ChangeState(EActionState::grap); }

void Player::CatchMonster(float time) {
  // the nearest on the side that she prefers, else the nearest of all
  const auto rank = [&](const Bullet& mark) {
    const Vector3 way = mark.Victim()->Postion() - Postion();
    // Pairs compare by their first part, and false sorts before true. So a mark 6 away on the
    // preferred side beats one 2 away on another; distance decides only between equals.
    return std::pair(DirectionOf(way) != _behaviorData.rsDirction, glm::length(way));
  };
  Bullet* best = nullptr;
  // The cast comes first in the test, so rank, which reads the victim's position, is asked only
  // for marks that sit on a monster. Exactly 7 away is already out of reach.
  for (const Ref<Bullet>& mark : Bullet::GetTagBullet(ActorParm().ID))
    if (dynamic_cast<Monster*>(mark->Victim()) && rank(*mark).second < CatchRange &&
        (!best || rank(*mark) < rank(*best)))
      best = mark.Get();
  if (!best) return;

  // Worked out before the mark is destroyed, since best must not be used after that.
  const Vector3 way = best->Victim()->Postion() - Postion();
  best->DestroyBullet();
  SetActorFace(way.x > 0);
  // Her old movement ends first; then both parts of the way are given the same time, so that she
  // covers them together.
  m_ActionPhysicsEx->StopMove();
  m_ActionPhysicsEx->Move(way.x, time);
  m_ActionPhysicsEx->Jump(way.y, time);
  // Gravity would bend the way up or down, and a step could stop her, so both are off until
  // RecoverGravity is called after the same time.
  m_ActionPhysicsEx->EnableGravity(false);
  m_ActionPhysicsEx->CanStandOnStep = false;
  m_ActionPhysicsEx->After(time, this, &Player::RecoverGravity);
}

void Player::RecoverGravity() {
  m_ActionPhysicsEx->EnableGravity(true);
  m_ActionPhysicsEx->CanStandOnStep = true;
}

// --- climbing, swinging, dragging

void Player::Swing() {
  if (!_actionStateSystem->ChangeState(EActionState::swing)) return;
  ForgetPress();  // or a jump that waited would let go again
  AudioMananger::Instance().Play({.Path = "ring", .Type = AudioMananger::AudioType::SE});
  // Without a point in reach she still swings, but isn't drawn anywhere. The target lies below the
  // point by the length at which she hangs.
  if (const Actor* point = InReach(EInteractState::InSwing))
    State<ActionStateSwing>(EActionState::swing)
        .DrawTo({point->Postion().x, point->Postion().y - ActionStateSwing::HangingLength});
}

void Player::SwingDir(bool isRight) {
  if (CurActionState() == EActionState::swing) State<ActionStateSwing>(EActionState::swing).ChangeDir(isRight);
}

void Player::SwingExit() {
  if (CurActionState() == EActionState::swing) State<ActionStateSwing>(EActionState::swing).ExitSwing();
}

void Player::PlayerInteract(EStickInteract state) {
  if (!_actionStateSystem->ChangeState(EActionState::playerInteract)) return;
  // She turns only once the state is accepted, so a refused command leaves her facing as before.
  if (const Actor* stick = InReach(EInteractState::InStick)) SetActorFace(stick->Postion().x > Postion().x);
  State<ActionStatePlayerInteract>(EActionState::playerInteract).playAni(state);
}

void Player::Climbing(bool isUp) {
  Character::Climbing(isUp);
  // On the ground there is nothing to climb down to, so she neither enters a ladder nor goes on
  // with one.
  if (!isUp && m_ActionPhysicsEx->_IsGrounded) return;
  // The first call only gets her onto the ladder; the climbing state hears of the direction from
  // the next call on.
  if (CurActionState() == EActionState::climbing)
    State<ActionStateClimbing>(EActionState::climbing).Climbing(isUp);
  else if (CanClimbLadder && _actionStateSystem->ChangeState(EActionState::climbing))
    ForgetPress();
}

void Player::ClimbingStop() {
  if (CurActionState() == EActionState::climbing) State<ActionStateClimbing>(EActionState::climbing).ClimbingStop();
}

void Player::ClimbingWall() {
  // Her state is tested first, so that a repeated call neither enters the state again nor wipes
  // presses made while she clings there.
  if (CurActionState() != EActionState::climbingWall && _actionStateSystem->ChangeState(EActionState::climbingWall))
    ForgetPress();
}

void Player::Drag() {
  if (CurActionState() != EActionState::drag) _actionStateSystem->ChangeState(EActionState::drag);
}

void Player::DragingDir(bool isRight) {
  if (CurActionState() == EActionState::drag) State<ActionStateDrag>(EActionState::drag).DragingDir(isRight);
}

void Player::DragStop() {
  if (CurActionState() == EActionState::drag) State<ActionStateDrag>(EActionState::drag).DragStop();
}

// --- steps

const FloorEffect* Player::Floor() {
  const Object* ground = m_ActionPhysicsEx->CurGround.Get();
  // Fills the gap when the landing found no effect. Ground that has none is asked again at each
  // call.
  if (!CurFloorData && ground) CurFloorData = ground->TryGet<FloorEffect>();
  return CurFloorData.Get();
}

void Player::PlayStepParticle() {
  const FloorEffect* floor = Floor();
  // An empty name stands both for a floor without effects and for one that names none; either way
  // nothing is made.
  const std::string particle = floor ? floor->GetRandomParticle() : "";
  if (!particle.empty()) EffectManager::Instance().CreateEffect(particle, Postion());
}

void Player::PlayStepSound() {
  const auto putFootDown = [this] {
    // Looked up at the moment of sounding and not beforehand, because the second foot comes later
    // and she may have left the ground by then.
    const FloorEffect* floor = m_ActionPhysicsEx->_IsGrounded ? Floor() : nullptr;
    const std::string sound = floor ? floor->GetRandomSound() : "";
    if (!sound.empty()) AudioMananger::Instance().Play({.Path = sound, .Type = AudioMananger::AudioType::SE});
  };
  putFootDown();
  // A clip that goes round and round tells of one foot in each lap. The other one comes down half a lap later.
  const Skeleton* figure = Animation()->Skeleton();
  // A lap of 1 s runs at time scale 2 and so takes 0.5 s; half of that puts the other foot 0.25 s
  // after the first. A clip that doesn't loop gets one step per call.
  if (figure && figure->m_Loop && figure->Clip())
    AudioMananger::Instance().PlayBySpineAni(figure->Clip()->Duration() / SpineAnimation::NormalTimeScale / 2,
                                             {this, putFootDown});
}
