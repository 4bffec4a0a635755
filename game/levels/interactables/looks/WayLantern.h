#pragma once
#include "engine/physics/ContactEvents.h"
#include "game/actors/animation/SpineAnimation.h"

class Trigger;

/// The look of the lanterns at which the game is saved: it flares up as the heroine passes. The healing and the saving
/// are the script of the trigger that it stands at.
///
/// In a fight it is out. It lights up again when that is over, and does for her what it does for those who pass if she
/// is near.
class WayLantern : public Component, public ContactEvents {
 public:
  /// She has changed something in her book. The one in whose light she stands saves it, by the script of its trigger.
  static void OnBookChanged();

  void OnWake() override;
  void OnFrame() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void OnSpineEvent(const std::string& clip, const SpineEvent& event);
  void Kindle();
  Trigger* ItsTrigger() const;

  Ref<SpineAnimation> m_Animation;
  bool m_IsOut = false;
};
