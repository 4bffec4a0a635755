/*
 * Carries what the heroine and the monsters share as fighters: starting up, the work of a frame,
 * facing, ladders, shaking and pushing. Init lets the subclass build states and properties, fills
 * the properties up and then makes or resets the buffs. From then on DoUpdate runs the current
 * state, the buffs and the properties in that order, and ends of clips and animation events are
 * passed on to the current state. The facing is kept in m_FaceRight, in _behaviorData and in the
 * sign of the x scale, which SetActorFace changes together.
 */
#include "game/actors/Character.h"

#include <cmath>
#include <set>

#include "engine/physics/Physics.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/SkeletonSlot.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/looks/CharacterShader.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/PhysicsMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/tables/BaseDataMananger.h"

namespace {

constexpr float ShakeStep = 0.02f;  // seconds that a frame of shaking stands for
// Seconds. Caps a swing before it becomes a count of frames, since a huge float doesn't fit an
// int.
constexpr float LongestSwing = 3600;
constexpr float PushTime = 0.03f;        // of one push aside
constexpr float PushHeight = 1;          // whoever stands higher or lower isn't pushed
constexpr float LadderDistance = 0.15f;  // from the climber's middle

constexpr Color HerWounds{1, 0.36f, 0.42f, 1};

// No time gives no frames, and a fraction is cut off: 0.05 s is 2.5 steps and gives 2.
int ShakeFrames(float time) { return time > 0 ? int(std::min(time, LongestSwing) / ShakeStep) : 0; }

float Sign(bool right) { return right ? 1.0f : -1.0f; }

/// A fighter waits for the ends of its clips. Those that have none are named, once for each figure.
void CheckEnds(const Skeleton& figure) {
  static std::set<std::string> checked;
  static const bool ends = Engine::AtEnd([] { checked.clear(); });
  const std::string& name = figure.Self().Name();
  // The name is entered before the table is looked up, so a missing table is reported once and not
  // at every Init. A figure without data isn't entered and can still be checked later.
  if (!figure.Data() || !checked.insert(name).second || !ends) return;
  const SpineAniData* table = BaseDataMananger::Instance().GetSpineAniData(name);
  if (!table) return Log::Error("{} has a skeleton, but there is no Config/ActorData/{}.xml", name, name);
  for (const auto& clip : figure.Data()->clips)
    if (!clip.loop && !table->GetAniDataByName(clip.name).HasEnd())
      Log::Error("Config/ActorData/{}.xml: {}: a clip that ends needs an AnimEnd", name, clip.name);
}

}

Character::Character() = default;
Character::~Character() = default;

void Character::Init() {
  Actor::Init();
  if (auto* skeleton = Animation()->Skeleton()) {
    skeleton->m_Order = 1;
    CheckEnds(*skeleton);
  }
  _behaviorData = {};
  // the heroine alone begins again as who she was, in the middle of whatever
  m_CurTouchType = TouchType::Walk;
  CanBeGrap = isArmor = m_bSuperArmor = isDefence = IsInChaos = false;
  if (!m_NoChangeObj) m_NoChangeObj = Object::Create("noChangeFace", &Self());
  m_FaceRight = _behaviorData.FaceRight = LocalScale().x >= 0;
  // The child takes on its parent's scale, so at x = -1 it gets -1 as well and the two cancel out.
  m_NoChangeObj->SetScale({Sign(m_FaceRight), 1, 1});
  InitActionStateSystem();
  InitProperty();
  InitTag();
  if (_characterProperty) {
    // refresh comes first, since filling up goes by the maximum it reads. At the first Init there
    // are no buffs yet, which StopBleeding allows for.
    _characterProperty->refresh();
    _characterProperty->addAllToMax();
  }
  CanClimbLadder = true;
  if (_buffSystem)
    _buffSystem->reset(this);
  else
    _buffSystem = std::make_shared<BuffSystem>(this);
  CharShader = Self().GetOrAdd<CharacterShader>();
  m_Head = Self().TryChild("Head");
}

void Character::NotReady() const { throw std::runtime_error(Self().Name() + " has not started yet"); }

void Character::InitPhysics() {
  m_ActionPhysicsEx->WhatIsGround = Layers::Mask({"Floor", "Step", "Default"});
  if (m_PhysicsID == 0) m_PhysicsID = PhysicsMgr::Instance().AddIn(m_ActionPhysicsEx.Get());
}

void Character::DoDestroy() {
  Actor::DoDestroy();
  PhysicsMgr::Instance().DeleteOut(m_PhysicsID);
}

void Character::DoUpdate() {
  // The state hears of the clip's end before its own Update in the same frame. States, buffs and
  // properties are used unchecked from here on, so Init must have made them.
  if (Animation()->RanOut()) OnAnimationEnd();
  _actionStateSystem->Update();
  _buffSystem->onUpdate();
  _characterProperty->onUpdate();
  TickShake();
  if (m_bPushOther) PushOther();
}

void Character::OnAnimationEnd() { _actionStateSystem->CurState()->OnAnimationEnd(); }

void Character::AnimationMsg(const SpineEvent& event) {
  Actor::AnimationMsg(event);
  _actionStateSystem->CurState()->AnimationMsg(event);
}

void Character::InitTag() {
  if (auto* tags = Self().TryGet<ObjStateTags>()) {
    tags->AddTag(EObjStateTag::Alive);
    tags->RemoveTag(EObjStateTag::Dead);
  }
  DeadEnter.Add(this, &Character::DelegateDeadTag);
}

void Character::DelegateDeadTag(int64_t) {
  auto* tags = Self().TryGet<ObjStateTags>();
  if (!tags) return;
  tags->AddTag(EObjStateTag::Dead);
  tags->RemoveTag(EObjStateTag::Alive);
}

Actor* Character::InReach(EInteractState kind) const {
  const auto found = _interactStateDic.find(kind);
  return found == _interactStateDic.end() ? nullptr : found->second.Get();
}

// --- names of clips

std::string Character::AnimationName(ESpineAni type) const { return ActorParm()._spineName.at(size_t(type)); }
std::string Character::DefenceAnimationName(EParryState type) const { return _defenceSpineName.at(size_t(type)); }

// --- verbs that every character has

void Character::Suffer(float damage, bool isCrit) {
  const Object* bar = Self().TryChild("HPBar");
  Vector3 place = bar ? bar->Position() : Postion() + Vector3(0, 2, 0);
  if (CurActionState() == EActionState::dead) return;
  // clear of the star that announces its next blow
  if (const auto* star = Self().TryGetBelow<SkeletonSlot>()) place.y = std::max(place.y, star->WorldBounds().max.y);
  // Rounded up, so that a blow of 0.2 shows 1 and not 0.
  EffectManager::Instance().CreateHPChangeEff(isCrit ? "Effect/HPChange" : "Effect/HPChangeN", place,
                                              int(std::ceil(damage)), TheCamp == Camp::Union ? HerWounds : Color());
}

void Character::SetActorFace(bool val) {
  // Flipped just when the side changes; one more flip at an unchanged side would leave the child
  // mirrored.
  if (val != m_FaceRight && m_NoChangeObj) m_NoChangeObj->SetScale(m_NoChangeObj->Scale() * Vector3(-1, 1, 1));
  m_FaceRight = _behaviorData.FaceRight = val;
  SetLocalScale({Sign(val), LocalScale().y, LocalScale().z});
}

bool Character::Run(bool isRight) { return isRight != IsInChaos; }

void Character::Climbing(bool) {
  const auto* ladder = dynamic_cast<InteractiveItem*>(InReach(EInteractState::InLadder));
  if (!ladder) return;
  if (const EClimbDir side = ladder->BaseData.BaseObj.ClimbDir; side != EClimbDir::Normal)
    SetActorFace(side == EClimbDir::Left);
  // Beside the ladder, away from where it looks: at a ladder at x = 5, a climber facing right goes
  // to 4.85.
  SetPostion({ladder->Postion().x - LadderDistance * Sign(m_FaceRight), Postion().y, 0});
}

bool Character::FaceToTarget(const Character* target) {
  if (!target) return false;
  const bool before = m_FaceRight;
  SetActorFace(Postion().x < target->Postion().x);
  return m_FaceRight != before;
}

// Dead stays until Init sets Walk: a death that waits for the landing must not be replaced by
// another plan for it.
void Character::ChangeTouchType(TouchType type) {
  if (m_CurTouchType != TouchType::Dead) m_CurTouchType = type;
}

bool Character::LeaveOff() {
  if (_actionStateSystem->IsDying()) return false;
  if (CurActionState() == EActionState::stand) return true;
  _actionStateSystem->CurState()->SetFinished(true);
  return _actionStateSystem->ChangeState(EActionState::stand);
}

void Character::ShowStoryFigure(bool story) {
  const auto figures = Self().GetAllBelow<Skeleton>(Object::Inactive::Included);
  if (figures.size() < 2) return;
  for (const Skeleton* figure : figures)
    if (figure->Data())
      ToolBox::SetActiveSafe(&figure->Self(), (figure->Data()->name.find("Story") != std::string::npos) == story);
  // Noted before InitAnimation, after which the animation may run on the other skeleton.
  Skeleton* before = Animation()->Skeleton();
  const std::string clip = Animation()->CurAniName();
  InitAnimation();
  // A state may wait for the end of a clip that it has begun on the other figure.
  const Skeleton* now = Animation()->Skeleton();
  if (before && now && now != before && now->Data() && now->Data()->FindClip(clip))
    Animation()->Play(clip, before->m_Loop);
}

// --- shaking

void Character::ShakeAni(float amplitude, float time, int times) {
  const auto* skeleton = Animation()->Skeleton();
  if (!skeleton) return;
  // Where it belongs is noted just when no shake is running. During one the skeleton is off its
  // place, and that would become the new rest.
  if (m_Shake.swings <= 0) m_Shake.x = skeleton->Self().LocalPosition().x;
  m_Shake = {amplitude, time, times, ShakeFrames(time), m_Shake.x};
}

/// Half swings to the left and to the right in turn, each as long as the time says.
void Character::TickShake() {
  if (m_Shake.swings <= 0) return;
  auto* skeleton = Animation()->Skeleton();
  if (!skeleton) return;
  Vector3 place = skeleton->Self().LocalPosition();
  // Amplitude 0.1 and time 0.1 give 5 frames of 0.02 * 2 * 0.1 / 0.1 = 0.04, so a half swing
  // covers 0.2. An even number of swings left goes right, an odd one left. Without time there are
  // no frames, which also keeps the division from zero.
  if (m_Shake.frames > 0) place.x += ShakeStep * 2 * m_Shake.amplitude / m_Shake.time * Sign(m_Shake.swings % 2 == 0);
  // Without frames this falls below zero at once and uses up one swing per update, so such a shake
  // still ends.
  if (--m_Shake.frames <= 0) {
    m_Shake.frames = ShakeFrames(m_Shake.time);
    // An odd number of swings would leave it aside, so the last one puts it back.
    if (--m_Shake.swings <= 0) place.x = m_Shake.x;
  }
  skeleton->Self().SetLocalPosition(place);
}

// --- pushing others aside

void Character::PushOther() {
  const auto& parm = ActorParm();
  const float side = Sign(m_FaceRight);
  // The offset is mirrored with the facing. _pushOffset.y serves twice, for the box's middle and
  // for its height.
  const Vector2 center(Postion().x + parm._pushOffset.x * side, Postion().y + parm._pushOffset.y);
  const float middle = Postion().x + parm._pushCenterOffset.x * side;
  for (Collider* hit : Physics::Box(center, {parm._pushLength, parm._pushOffset.y})) {
    auto* other = hit->Self().TryGet<Character>();
    // IsReady comes before the questions about state and motion, which throw for one that hasn't
    // started.
    if (!other || !other->IsReady() || other == this || !other->CanBePush ||
        other->CurActionState() == EActionState::dead)
      continue;
    if (dynamic_cast<Monster*>(this) && dynamic_cast<Monster*>(other)) continue;
    if (std::abs(Postion().y - other->Postion().y) > PushHeight) continue;
    const float otherMiddle = other->Postion().x + other->ActorParm()._pushCenterOffset.x * Sign(other->FaceRight());
    // Dividing by 1.8 instead of 2 leaves a small gap: a box 2 long and a collider 0.9 wide give 1
    // + 0.5 = 1.5.
    const float away = parm._pushLength / 2 + hit->WorldBounds().Size().x / 1.8f;
    // The middles decide the side, not the facing; equal ones go left. With the box at 10 and the
    // other at 10.5 on the right, the goal is 11.5 and the push is 1.
    const float x = center.x + away * Sign(middle < otherMiddle);
    other->ActionPhysicsEx()->Push(x - other->Postion().x, PushTime);
  }
}
