/*
 * Carries a blow or a shot from its creation to its removal. CreateBullet registers it under an id
 * made of owner, asset and index, and Init launches it, ties it to a skeleton or, for the
 * appointed type, strikes its victims at once. Contacts arrive in OnTriggerEnter, which asks
 * Reaches, records the hit in CurAtkData and runs the chosen effects through Excute. DoUpdate
 * wears its life down. DestroyBullet marks it dead, and PutAway takes it out of the registry,
 * which has to wait while effects are running.
 */
#include "game/combat/bullets/Bullet.h"

#include <glm/geometric.hpp>

#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/BoneFollower.h"
#include "game/actors/ObjStateTags.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/actors/states/air/ActionStatePlayerRoll.h"
#include "game/actors/states/attack/ActionStateAttack.h"
#include "game/actors/states/guard/ActionStatePlayerBlock.h"
#include "game/combat/BehindMenu.h"
#include "game/combat/Victory.h"
#include "game/combat/bullets/BulletFilterBase.h"
#include "game/combat/bullets/SelfBoundingBoxFollower.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/core/SingletonMaking.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/EnemyMgr.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/script/ScriptMgr.h"

COMPONENT(Bullet);

namespace {

constexpr float FrameTime = 1 / 60.0f;                           // of its life, however long the frame was
constexpr float Range = 40;                                      // of a shot that nothing stops: two screens
constexpr Vector2 ScreenOffset{1.5f, 2.5f}, ScreenSize{19, 10};  // what is in sight, from the owner
constexpr int TossBullet = 2001005;                              // the statistics count how often it throws her
constexpr uint64_t TemplateIDs = 10'000'000, Indexes = 100;

// The asset ids of the heroine's bullets that have met a fighter while m_Save was on, each noted
// once.
struct PlayerHits : Singleton<PlayerHits> {
  std::vector<int> m_PlayerTriggerList;
  bool m_Save = false;
};

Actor* ActorOf(const Collider& collider) { return collider.Self().TryGet<Actor>(); }

// True as well for what is no InteractiveItem, such as a wall. DoUpdate asks again while a bullet
// sticks, so it ends when its holder starts to drop arrows.
bool HoldsArrows(const Object& object) {
  const auto* thing = object.TryGet<InteractiveItem>();
  return !thing || !thing->DropsArrows();
}

/// Nothing sticks in the air around a ladder.
bool HasSubstance(const Collider& collider) {
  if (!HoldsArrows(collider.Self())) return false;
  const auto* tags = collider.Self().TryGet<ObjStateTags>();
  // A trigger may be a mere zone, so it counts only when it belongs to a fighter or carries the
  // tag.
  return !collider.IsTrigger() || collider.Self().TryGet<Character>() ||
         (tags && tags->ContainedTag(EObjStateTag::WeaponDestory));
}

/// She has answered this blow. A shot is no part of what its owner does now.
void BreakOff(const BulletParam& blow, Character* attacker) {
  if (blow._speed == 0 && attacker && attacker->CurActionState() == EActionState::attack)
    attacker->State<ActionStateAttack>(EActionState::attack).IsAnswered();
}

bool Logs() { return EnemyMgr::Instance().outputBulletLog; }

}

// --- beginning

Bullet* ScriptMgr::CreateBulletObj(std::shared_ptr<BulletParam> btParm) {
  // The effects must exist before the bullet does, because one of the appointed type runs them
  // inside Init. If they can't be made, there is no bullet.
  if (!BulletEffectBase::MakeAll(*btParm)) return nullptr;
  return Bullet::CreateBullet(std::move(btParm));
}

Bullet* Bullet::CreateBullet(std::shared_ptr<BulletParam> btParm) {
  auto& actors = ActorObjectMgr::Instance();
  // Init dereferences the owner without a check, so a missing one has to be caught here.
  if (!actors.Get<Actor>(btParm->_ownerID)) return nullptr;
  // An index of 0 asks for a free one. Any other is kept, and GetBullet can find the bullet by it.
  if (btParm->_index == 0) btParm->_index = GetRandomIndexByBullet(btParm->_ownerID, btParm->AssetID);
  const int64_t key = BuildFindID(btParm->_ownerID, btParm->AssetID, btParm->_index);
  // Asked before Create, since afterwards the key is in use either way. Under a key that was
  // taken, nothing is started or initialised here.
  const bool taken = actors.Find(key);
  const Ref<Bullet> bullet = actors.Create<Bullet>(key, std::move(btParm));
  if (taken) {
    Log::Info("XXXXX{}", key);
  } else {
    bullet->StartNow();
    bullet->Init();
  }
  // The Ref is asked again, because effects that ran inside Init may have ended the bullet.
  return bullet.Get();
}

int Bullet::GetLayer() const { return Layers::Number("Bullet"); }

void Bullet::Init() {
  Actor::Init();
  BulletParam& parm = BtParam();
  Actor& owner = *ActorObjectMgr::Instance().Find(parm._ownerID);
  // An appointed bullet gets no body, collider or life time, which is why DoUpdate checks for a
  // body before it asks for the velocity.
  if (parm._Type == BulletParam::BulletType::Appoint) return TriggerAppoint(owner);

  // The sign mirrors scale, rotation, velocity and collider offset alike; they must all use the
  // same one.
  const float side = owner.LocalScale().x > 0 ? 1 : -1;
  SetLocalScale(LocalScale() * Vector3(side, 1, 1));
  _curLiveTime = parm._disappearTime;
  _rigidbody = Self().Add<Body>();
  if (parm._Type == BulletParam::BulletType::Normal)
    Launch(side);
  else
    RideOn(parm._Type == BulletParam::BulletType::BordingBox ? owner.Animation()->Skeleton() : parm._skAnima.Get());
  // Comes after the collider is made, because the picture is placed by its offset.
  if (!parm._spineAsset.empty()) ShowSpine(owner);
  if (Logs())
    Log::Error("Bullet Create Success,AssetId = '{}',ID = '{}',curTime = '{}',", parm.AssetID, parm.ID,
               Time::RealNow());
}

void Bullet::Launch(float side) {
  const BulletParam& parm = BtParam();
  Self().SetRotation(parm._angle * side);
  _collider = CreateCollider(side);
  _rigidbody->SetGravityScale(parm._gravityScale);
  // At 30 degrees and speed 10, an owner facing left gives a rotation of -30 and a velocity of
  // about (-8.66, 5).
  const float angle = Radians(parm._angle);
  _rigidbody->SetVelocity(parm._speed * Vector2(std::cos(angle) * side, std::sin(angle)));
}

Collider* Bullet::CreateCollider(float side) {
  const BulletParam& parm = BtParam();
  Collider* collider = nullptr;
  if (parm._shape == EPhysicsShape::circle) {
    auto* circle = Self().Add<CircleCollider>();
    circle->SetRadius(parm._size.x);
    collider = circle;
  } else if (parm._shape == EPhysicsShape::rect) {
    auto* box = Self().Add<BoxCollider>();
    box->SetSize(Vector2(parm._size));
    collider = box;
  } else if (parm._shape == EPhysicsShape::polygon) {
    auto* polygon = Self().Add<PolygonCollider>();
    polygon->SetPoints(parm._points);
    collider = polygon;
  } else {
    // _collider then stays empty, and ShowSpine puts the picture at the origin.
    return nullptr;
  }
  // Facing left, an _offset.x of -2 becomes 2 here, and the mirrored object brings it back to -2
  // in the world.
  collider->SetOffset({parm._offset.x * side, parm._offset.y});  // its object is mirrored, and the offset already was
  collider->SetTrigger(true);
  return collider;
}

// The collider starts at the bullet's own place and would miss whoever stands between her and it.
// This searches that strip and hands what it finds to OnTriggerEnter. The heroine must exist.
void Bullet::MeetWhoIsTooNear() {
  const BulletParam& parm = BtParam();
  const Vector3 her = MyPlayer::Instance()->Postion();
  Vector2 way(parm._postion.x + parm._offset.x - her.x, parm._size.y);
  const Vector2 hand(her.x, parm._postion.y + parm._offset.y);
  // The line runs half a bullet's length past its middle, to find a wall that only its tip is in.
  // With her at 10, the bullet at 12 and a length of 1, it ends at 12.5; a wall at 11 cuts way.x
  // from 2 to 1, and the box is centred on 10.5.
  const RayHit wall = Physics::Line(hand, hand + Vector2(way.x + std::copysign(parm._size.x / 2, way.x), 0),
                                    Layers::Mask({"Default", "Floor", "InteractiveFloor"}));
  if (wall && wall.distance < std::abs(way.x)) way.x = wall.point.x - her.x;
  const Vector2 middle(her.x + way.x / 2, hand.y);
  for (Collider* body : Physics::Box(middle, glm::abs(way))) {
    // Somebody met earlier in this loop may have ended it or be holding it already.
    if (_isDead || _hadFollow) return;
    const auto* who = body->Self().TryGet<Character>();
    // The strip begins at her own position, so she is likely to be among the bodies.
    if (!who || who->TheCamp == MyPlayer::Instance()->TheCamp) continue;
    SetPostion({body->WorldBounds().Closest(Vector2(Postion())), Postion().z});  // there it sticks
    OnTriggerEnter(*body);
  }
  // The wall comes last, because those found in the strip stand before it.
  if (!wall || _isDead || _hadFollow) return;
  SetPostion({wall.point, Postion().z});
  OnTriggerEnter(*wall.collider);
}

void Bullet::RideOn(Skeleton* skeleton) {
  // The bone moves it from now on, not the forces of physics.
  _rigidbody->SetType(BodyType::Kinematic);
  Self().Add<BoneFollower>()->Follow(skeleton, "BoundingBox");
  auto* follower = Self().Add<SelfBoundingBoxFollower>();
  // One skeleton can carry several boxes; an _order of 2 picks BoundingBox_2.
  follower->slotName = fmt::format("BoundingBox_{}", BtParam()._order);
  follower->isTrigger = true;
  follower->HandleRebuild(skeleton);
  _collider = follower->CurrentCollider();
}

void Bullet::ShowSpine(Actor& owner) {
  const Callback<Object*> place(this, [this](Object* effect) {
    if (_isDead) return effect->Destroy();  // it had to be loaded first
    const auto* box = dynamic_cast<BoxCollider*>(_collider.Get());
    effect->SetLocalPosition({box ? box->Offset() : Vector2(0, 0), 0});
    effect->SetScale({1, 1, 1});
  });
  EffectManager::Instance().CreateSpine(&owner, BtParam()._spineAsset, Postion(), LocalScale(), true, true,
                                        SpineAnimation::NormalTimeScale, "idle", &Self(), place);
}

void Bullet::TriggerAppoint(const Actor& owner) {
  using enum BulletParam::AppointEnum;
  const BulletParam& parm = BtParam();
  // Gathered before anything acts, as an effect may remove others. The loop below skips Refs that
  // are empty, also that of a target which has already left.
  std::vector<Ref<Actor>> victims;
  if (parm._appointType == TargetEnemy) {
    victims.push_back(ActorObjectMgr::Instance().Find(parm._targetID));
  } else if (const auto* fighter = dynamic_cast<const Character*>(&owner)) {
    for (const Collider* collider : Physics::Box(Vector2(owner.Postion()) + ScreenOffset, ScreenSize)) {
      auto* other = dynamic_cast<Character*>(ActorOf(*collider));
      if (!other || !other->IsReady() || other->TheCamp == fighter->TheCamp) continue;
      // Positive means in front: with the owner at 10 facing left and the other at 7, -3 times -1
      // gives 3.
      const float ahead = (other->Postion().x - owner.Postion().x) * (fighter->FaceRight() ? 1 : -1);
      if (parm._appointType == EnemyInCamera || ahead > 0) victims.push_back(other);
    }
  }
  for (const Ref<Actor>& victim : victims) {
    if (!victim || _isDead) continue;
    // There is no contact here, so Reaches, the immunities and the filters are passed by, and all
    // effects run.
    Record(victim.Get(), victim->Postion());
    ExcuteAll();
  }
}

// --- meeting

void Bullet::OnTriggerEnter(Collider& other) {
  if (_hadFollow || _isDead) return;
  const BulletParam& parm = BtParam();
  const Ref<Actor> actor = ActorOf(other);
  if (actor && !actor->IsReady()) return;
  // Reaches adds those it has dealt with to this list, so a bullet acts on them once, however
  // often the colliders touch again.
  if (actor && std::ranges::count(parm._immuneID, actor->ActorParm().ID)) return LogContact("Immune", actor.Get());
  LogContact("hit something ", actor.Get());
  if (actor && !Reaches(*actor)) return;

  // Recorded only after Reaches agrees, so a dodged or blocked contact leaves the hit before it in
  // place.
  AttackData& hit = Record(actor.Get(), {other.WorldBounds().Closest(Vector2(Postion())), 0});
  hit._hitGround = actor && actor->ActorParm()._state == ActorState::FallOnGround;

  // sticking
  if (parm._attach) {
    if (parm._tag && !actor) return LogContact("BtParam._tag && hurtActor == null", nullptr);
    // It flies on without effect, though the hit is recorded and an actor met here is already
    // spent.
    if (!HasSubstance(other)) return;
    _hadFollow = true;
    _rigidbody->SetVelocity({0, 0});
    _rigidbody->SetType(BodyType::Kinematic);
    // As a child it moves along with what it struck, and is disabled together with it.
    Self().SetParent(&other.Self(), Object::Keep::World);
  }
  // The effects wait for TriggerControlEffect, which uses the hit recorded above.
  if (parm._control) return LogContact("BtParam._control", actor.Get());

  // All are chosen before one acts: the first may kill.
  std::vector<BulletEffectBase*> chosen;
  for (const auto& effect : parm._dicEffects)
    if (actor ? BulletFilterBase::checkBulletActive(*effect, hit)
              : BulletFilterBase::checkBulletActive(*effect, other.Self()))
      chosen.push_back(effect.get());
  if (Logs()) LogContact(fmt::format("Effect Count = '{}'", chosen.size()), actor.Get());
  if (MyPlayer::IsMySelf(parm._ownerID) && hit._hurtCharactor()) PushTriggerBlt(parm.AssetID);
  if (actor && MyPlayer::IsMySelf(hit._hurtActorID) && parm.AssetID == TossBullet)
    StatisticMgr::Instance().SendMsg(EStatisticsType::beHit_mc_fly);
  Excute(chosen);
}

/// False when the actor slips through it, lies below it or blocks it. That spends the bullet on this actor too.
bool Bullet::Reaches(Actor& actor) {
  BulletParam& parm = BtParam();
  const ActorState state = actor.ActorParm()._state;
  auto* fighter = dynamic_cast<Character*>(&actor);
  // Stands before the line that spends the bullet, so a new contact can still hit once this
  // protection is over.
  if (state == ActorState::God || (fighter == MyPlayer::Instance() && SheIsBeyondHarm())) {
    LogContact("hit God", &actor);
    return false;
  }
  parm._immuneID.push_back(actor.ActorParm().ID);

  if (state == ActorState::Invincible && !parm._ignoreInvincible) {
    if (fighter && fighter->CurActionState() == EActionState::PlayerRoll) {
      auto& roll = fighter->State<ActionStatePlayerRoll>(EActionState::PlayerRoll);
      Character* attacker = AttackData::FighterBehind(parm._ownerID);
      // Only a roll in its counterattack breaks off the attacker's blow. The attacker is null for
      // a trap, and BreakOff allows for that.
      if (roll.InCounterattack()) BreakOff(parm, attacker);
      roll.CounterAttack(attacker);
      LogContact("hit roll", &actor);
    }
    LogContact("hit Invincible", &actor);
    return false;
  }
  if (state == ActorState::FallOnGround) {
    if (!parm._hitGround) LogContact("hit FallOnGround", &actor);
    return parm._hitGround;
  }
  // What follows is about guarding, which other actors can't do.
  if (!fighter) return true;

  auto& block = fighter->State<ActionStatePlayerBlock>(EActionState::playerBlock);
  if (state == ActorState::Rebound) {
    LogContact("hit Rebound", &actor);
    // Listeners come first: with any present the blow stops here, whether or not it could rebound.
    if (!fighter->BeHitEvent.Empty()) {
      fighter->BeHitEvent(fighter);
      return false;
    }
    // A blow that can't rebound goes through, without a look at the ordinary guard below.
    if (!parm._rebound) return true;
    Character* attacker = AttackData::FighterBehind(parm._ownerID);
    // Direction and ReBoundActor are set before the block is entered, so it starts with both in
    // place.
    fighter->FaceToTarget(attacker);
    fighter->ReBoundActor = attacker;
    block.EnterPerfectBlock();
    BreakOff(parm, attacker);
    return false;
  }
  // An ordinary guard stops blows for the heroine alone; for other fighters they go through.
  if (fighter != MyPlayer::Instance() || fighter->CurActionState() != EActionState::playerBlock) return true;
  block.EnterBeHit();
  return false;
}

AttackData& Bullet::Record(Actor* victim, Vector3 place) {
  // Replaces the hit before it, so a controlled bullet acts on the latest one.
  AttackData& hit = CurAtkData.emplace();
  hit._bullet = this;
  hit._attackActorID = BtParam()._ownerID;
  hit._hurtActor = victim;
  // The 0 lets TriggerControlEffect tell a wall from a victim that has left.
  hit._hurtActorID = victim ? victim->ActorParm().ID : 0;
  hit._hurtPos = place;
  // A fighter's blow is an ordinary one until its damage is rolled. That of one which a guard stops never is.
  if (Character* fighter = hit._hurtCharactor(); fighter && hit.Attacker()) fighter->BeCrit = false;
  return hit;
}

Actor* Bullet::Victim() const {
  if (!CurAtkData) return nullptr;
  Actor* victim = CurAtkData->_hurtActor.Get();
  // The registry must still hold this very actor under the recorded id; being alive as an object
  // isn't enough.
  return victim && ActorObjectMgr::Instance().Find(CurAtkData->_hurtActorID) == victim ? victim : nullptr;
}

// --- acting

/// An effect may end the bullet. Its object is not given away before the last one has had its turn.
void Bullet::Excute(const std::vector<BulletEffectBase*>& effects) {
  const Ref<Bullet> self = this;
  m_InEffects = true;
  // A bullet marked dead still gives the remaining effects their turn; only the loss of its object
  // stops them.
  for (BulletEffectBase* effect : effects)
    if (self) effect->Excute(*CurAtkData);
  m_InEffects = false;
  if (self && _isDead) PutAway();
}

void Bullet::ExcuteAll() {
  std::vector<BulletEffectBase*> all;
  for (const auto& effect : BtParam()._dicEffects) all.push_back(effect.get());
  Excute(all);
}

void Bullet::TriggerControlEffect() {
  // While effects run this is refused, or an effect that calls it would start the whole list again
  // from within.
  if (_isDead || m_InEffects || !CurAtkData) return;
  // A wall has the id 0 and counts as still there.
  const bool victimHasLeft = CurAtkData->_hurtActorID != 0 && !Victim();
  if (!victimHasLeft) ExcuteAll();
}

void Bullet::BombBullet() {
  // Emptied before the call, so the bomb goes off once, even if it leads back here.
  if (const auto bomb = std::exchange(BombEvent, nullptr)) bomb();
}

/// A shot hangs in the air, and flies on from there.
void Bullet::Hold(bool hold) {
  // Nothing to do when it is already in the wanted state, or when it sticks or rides and has no
  // flight of its own.
  if (hold == m_HeldVelocity.has_value() || _hadFollow || BtParam()._Type != BulletParam::BulletType::Normal) return;
  const Vector2 velocity = _rigidbody->Velocity();
  _rigidbody->SetGravityScale(hold ? 0 : BtParam()._gravityScale);
  // On holding nothing is stored yet, so it gets 0; on release it gets back what was stored. A
  // velocity of (8, 3) is kept, becomes 0 and returns as (8, 3).
  _rigidbody->SetVelocity(m_HeldVelocity.value_or(Vector2(0)));
  m_HeldVelocity = hold ? std::optional(velocity) : std::nullopt;
}

// --- ending

void Bullet::DoUpdate() {
  if (_isDead) return;
  if (_hadFollow && !HoldsArrows(*Self().Parent())) return DestroyBullet();
  const bool held = BehindMenu();
  Hold(held);
  // Neither its life nor its distance is looked at while it is held.
  if (held) return;
  const BulletParam& parm = BtParam();
  const bool wearsOff = _hadFollow && parm._disappearTime > 0;
  // A _disappearTime of 0.5 lasts about 30 updates. A bullet with _notTick doesn't age in flight,
  // but does once it sticks, if it has a time above 0.
  if (!parm._notTick || wearsOff) _curLiveTime -= FrameTime;
  const auto* follower = Self().TryGet<SelfBoundingBoxFollower>();
  const bool flies = _rigidbody && _rigidbody->Velocity() != Vector2(0, 0) && parm._notTick;
  // A rider is lost with its skeleton. The distance matters only for a moving shot that doesn't
  // age, since nothing else would end it.
  const bool lost = follower ? !follower->HasSkeleton() : flies && glm::distance(Postion(), parm._postion) > Range;
  if (_curLiveTime < 0 || lost) DestroyBullet();
}

/// What it sticks in has left, or the registry was told to end it.
void Bullet::DoDisable() { DestroyBullet(); }

void Bullet::DestroyBullet() {
  // PutAway can lead back here through DoDisable, and the flag makes that second call harmless.
  if (std::exchange(_isDead, true)) return;
  ScriptMgr::Instance().RemoveAtkSBulletByBullet(this);
  if (Logs())
    Log::Error("Bullet Destroy,AssetId = '{}',ID = '{}',curTime = '{}',", BtParam().AssetID, BtParam().ID,
               Time::RealNow());
  if (!m_InEffects) PutAway();
}

void Bullet::PutAway() {
  auto& actors = ActorObjectMgr::Instance();
  // Another bullet may stand under this id, and must not be destroyed in its place.
  if (actors.Find(BtParam().ID) == this) actors.Destroy(BtParam().ID);
}

// --- finding

/// The id of a bullet that belongs to a bullet overflows, and is as good as any other.
int64_t Bullet::BuildFindID(int64_t ownID, int64_t assetID, int index) {
  // Owner 7, asset 2001005 and index 3 give 7200100503. Ids stay apart while assets are below
  // 10,000,000 and indexes below 100. The sum is unsigned because there an overflow wraps, which
  // signed arithmetic doesn't promise.
  return int64_t((uint64_t(ownID) * TemplateIDs + uint64_t(assetID)) * Indexes + uint64_t(index));
}

int Bullet::GetRandomIndexByBullet(int64_t ownID, int64_t assetID) {
  // Begins at 1, because 0 tells CreateBullet to choose. The lowest free index is taken, so those
  // of ended bullets are used again.
  int index = 1;
  while (ActorObjectMgr::Instance().Find(BuildFindID(ownID, assetID, index))) ++index;
  return index;
}

Bullet* Bullet::GetBullet(int64_t ownID, int64_t assetID, int index) {
  auto* bullet = dynamic_cast<Bullet*>(ActorObjectMgr::Instance().Find(BuildFindID(ownID, assetID, index)));
  // A dead bullet stays registered until its effects are through, and mustn't be found in that
  // time.
  return bullet && !bullet->_isDead ? bullet : nullptr;
}

// The flag points to one of the bools of BulletParam, so one search serves them all.
std::vector<Ref<Bullet>> Bullet::Flagged(int64_t ownID, bool BulletParam::*flag) {
  std::vector<Ref<Bullet>> found;
  for (Bullet* bullet : ActorObjectMgr::Instance().Get<Bullet>())
    if (!bullet->_isDead && bullet->BtParam()._ownerID == ownID && bullet->BtParam().*flag) found.push_back(bullet);
  return found;
}

// --- what drills and developers ask

void Bullet::SavePlayerBlt(bool save) { PlayerHits::Instance().m_Save = save; }
// Only the list is emptied; whether hits are being saved stays as it was.
void Bullet::ClearTriggerBlt() { PlayerHits::Instance().m_PlayerTriggerList.clear(); }

void Bullet::PushTriggerBlt(int id) {
  auto& hits = PlayerHits::Instance();
  if (hits.m_Save && !std::ranges::count(hits.m_PlayerTriggerList, id)) hits.m_PlayerTriggerList.push_back(id);
}

// True for an empty list of ids, and blind to order and number of hits.
bool Bullet::CheckTriggerBltIds(const std::vector<int>& ids) {
  const auto& noted = PlayerHits::Instance().m_PlayerTriggerList;
  return std::ranges::all_of(ids, [&](int id) { return std::ranges::count(noted, id) > 0; });
}

void Bullet::LogContact(std::string_view what, const Actor* other) const {
  if (!Logs()) return;
  Log::Error("Bullet {},bullet AssetId = '{}',bullet ID = '{}',other id = '{}',curTime = '{}'", what, BtParam().AssetID,
             BtParam().ID, other ? other->ActorParm().ID : 0, Time::RealNow());
}
