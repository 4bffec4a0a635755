/*
 * Sets an actor up from its ActorParm each time it is switched on: Init places it, names its model
 * and binds the animation, whose events come back through OnSpineEvent. SetActorParm has to come
 * first, or SetTransform throws and DoEnable switches the object off. The number from
 * ActorSpineMgr is kept while the actor is switched off and given back in DoDestroy.
 */
#include "game/actors/Actor.h"

#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/registry/ActorSpineMgr.h"

/// One that can't be set up whole takes no part in the game: it would be updated and hit with parts of it missing.
void Actor::DoEnable() {
  if (!Guard(Name(), [this] { Init(); })) Self().SetActive(false);
}

void Actor::DoDestroy() {
  ActorSpineMgr::Instance().DeleteOut(m_AniID);
  m_AniID = 0;
}

int Actor::GetLayer() const { return 0; }

void Actor::Init() {
  // This comes first because it checks _actorParm, which the next line reads.
  SetTransform();
  m_ModelName = UtilFile::GetFileNameByPath(_actorParm->_assetPath, false);
  InitAnimation();
  Self().m_Layer = GetLayer();
}

void Actor::SetTransform() {
  if (!_actorParm) throw std::runtime_error("_actorParm is null");
  Self().SetPosition({Vector2(_actorParm->_postion), 0});
  Self().SetScale(_actorParm->_localScale);
  Self().SetLocalRotation(_actorParm->_eulerAngles);
}

/// An actor from the pool begins before its children are switched on, so their own flags have to tell.
static Skeleton* FirstActiveSkeleton(const Object& object) {
  // The object's own skeleton wins, then the children's, depth first; a child that is off hides
  // its whole branch.
  if (auto* skeleton = object.TryGet<Skeleton>()) return skeleton;
  for (const Object* child : object.Children())
    if (auto* skeleton = child->Active() ? FirstActiveSkeleton(*child) : nullptr) return skeleton;
  return nullptr;
}

void Actor::InitAnimation() {
  m_Animation = Self().GetOrAdd<SpineAnimation>();
  auto* skeleton = FirstActiveSkeleton(Self());
  m_Animation->SetSkeleton(skeleton);
  if (!skeleton) return;
  // An actor that is switched on again keeps its number and isn't registered twice.
  if (m_AniID == 0) RegisterSkeleton();
  m_Animation->Init(SpineAnimation::Listener(this, &Actor::OnSpineEvent));
}

void Actor::RegisterSkeleton() {
  if (m_Animation && m_Animation->Skeleton()) m_AniID = ActorSpineMgr::Instance().AddIn(m_Animation.Get());
}

void Actor::OnSpineEvent(const std::string&, const SpineEvent& event) {
  // The end of a looping clip is passed on like other events, so OnAnimationEnd comes only for
  // clips that play once.
  if (event.name == "AnimEnd" && !m_Animation->Skeleton()->m_Loop)
    OnAnimationEnd();
  else
    AnimationMsg(event);
}

void Actor::AnimationMsg(const SpineEvent& event) {
  UtilLog::Log("{}          {}   {}      Time : {}", m_Animation->CurAniName(), event.name, event.text, Time::Now());
}

// The state lives in the shared ActorParm, so whoever else holds that sees the change.
void Actor::EnterInvincible() { _actorParm->_state = ActorState::Invincible; }
void Actor::QuitInvincible() { _actorParm->_state = ActorState::Normal; }

Vector3 Actor::Postion() const { return Self().Position(); }
void Actor::SetPostion(Vector3 position) { Self().SetPosition(position); }
Vector3 Actor::LocalScale() const { return Self().Scale(); }
void Actor::SetLocalScale(Vector3 scale) { Self().SetScale(scale); }
