#pragma once
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class Particles;

/// Makes the particles on and below its object one effect: it pauses with all others, keeps its distance to somebody,
/// and switches itself off when nothing flies any more.
class ParicleLifeControl : public Component {
 public:
  /// A scene's effect belongs to a place, and stays there when it is over.
  void Init(bool isSceneEff);
  /// From the beginning.
  void Play();
  void Pause(bool val);
  /// Another speed for this many seconds.
  void Fast(float time, float timeScale);
  void Recover() { SetSpeed(m_bIsPause ? 0 : 1); }
  void SetFollowParent(Object* follow);
  /// For ten frames it neither follows nor ends.
  void DelayCheck();
  void RecoverCheck() { m_bDelayCheck = false; }

  int Eff_ID = 0;  // in EffectManager, while it is switched on
  Callback<> FinishCallback;

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFixedStep() override;

 private:
  void SetSpeed(float speed);

  std::vector<Ref<Particles>> m_TickPS;
  bool m_bIsPause = false;
  bool m_bIsSceceEffect = false;
  bool m_bDelayCheck = false;
  Ref<Object> m_FollowParent;
  Ref<Component> m_FollowedLife;   // an actor's object serves others after it
  Vector3 m_OppositePos{0, 0, 0};  // from the effect to whom it follows
};

/// Marks particles that are part of a place: they become an effect as the place is entered.
class SenceEffectControl : public Component {};
