#pragma once
#include "engine/scene/Component.h"

/// The bubble with a key that a thing shows, and that a finger can tap. It is out of the way while nobody steers the
/// heroine or she holds on to something, and in a fight when the thing is of no help there.
class ThingPrompt : public Component {
 public:
  /// What the names of prompts for the device in hand end with: nothing, "_Xbox" or "_PS4".
  static const char* DeviceSuffix();

  void OnEnable() override { TellTouchControls(true); }
  void OnDisable() override;
  void OnLate() override;
  void Fields(auto& f) { f("m_AtHerHead", m_AtHerHead); }

  bool m_HelpsInFights = true;

 private:
  static void TellTouchControls(bool shows);
  void PlaceSpot(bool shows);

  Ref<Object> m_Spot;        // of the touch controls
  bool m_AtHerHead = false;  // for tall things: it goes up and down with her
};
