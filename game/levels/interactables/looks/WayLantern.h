#pragma once
#include "engine/physics/ContactEvents.h"
#include "game/actors/animation/SpineAnimation.h"

/// The look of the lanterns at which the game is saved: it flares up as the heroine passes. The healing and the saving
/// are the script of the trigger that it stands at.
class WayLantern : public Component, public ContactEvents {
 public:
  void OnWake() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void OnSpineEvent(const std::string& clip, const SpineEvent& event);

  Ref<SpineAnimation> m_Animation;
};
