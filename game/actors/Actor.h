#pragma once
#include <memory>

#include "game/actors/ActorParm.h"
#include "game/core/MonoBehaviourEx.h"

class SpineAnimation;
struct SpineEvent;

/// Whatever fights, is hit or can be used: fighters, hit boxes and the things of a level. The registry makes it from an
/// ActorParm; each time it is switched on it begins anew from that.
class Actor : public MonoBehaviourEx {
 public:
  virtual int GetLayer() const;
  virtual void SetTransform();
  virtual void Init();
  virtual void OnAnimationEnd() {}
  /// Everything that happens inside a clip but its end.
  virtual void AnimationMsg(const SpineEvent& event);
  virtual void EnterInvincible();
  virtual void QuitInvincible();

  void DoEnable() override;
  void DoDestroy() override;

  ::ActorParm& ActorParm() const { return *_actorParm; }
  void SetActorParm(std::shared_ptr<::ActorParm> param) { _actorParm = std::move(param); }
  template <class T>
  T* ParmAs() const {
    return dynamic_cast<T*>(_actorParm.get());
  }

  Vector3 Postion() const;
  void SetPostion(Vector3 position);
  Vector3 LocalScale() const;
  void SetLocalScale(Vector3 scale);
  const std::string& ModelName() const { return m_ModelName; }
  SpineAnimation* Animation() const { return m_Animation.Get(); }

  /// Binds the first active skeleton below. Calling it again changes nothing but the skeleton.
  void InitAnimation();
  /// Takes its skeleton into ActorSpineMgr.
  void RegisterSkeleton();

 private:
  void OnSpineEvent(const std::string& clipName, const SpineEvent& event);

  std::shared_ptr<::ActorParm> _actorParm;
  std::string m_ModelName;
  Ref<SpineAnimation> m_Animation;
  int m_AniID = 0;  // in ActorSpineMgr; 0 while there is no skeleton
};
