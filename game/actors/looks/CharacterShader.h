#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/presentation/MyEffectFadeInOutCtrl.h"

/// How a character looks when it is hurt.
class CharacterShader : public MonoBehaviourEx {
 public:
  void DoUpdate() override;

  /// Covers it with the colour of hurt for a time, and lets that fade.
  void PlayHurtEffect(float stayTime, float fadeOutTime);
  /// Lets it leave pictures of itself behind as it moves.
  void SetGhostEffect(bool enable);

 private:
  bool m_Hurt = false;
  MyEffectFadeInOutCtrl m_HurtFade;
};
