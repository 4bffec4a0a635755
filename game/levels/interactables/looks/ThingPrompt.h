#pragma once
#include <optional>

#include "engine/scene/Object.h"

/// The bubble with a key that a thing shows, and that a finger can tap. It is out of the way while nobody steers the
/// heroine or she holds on to something, and in a fight when the thing is of no help there, an enemy stands beneath or
/// a star announces a blow. Where it would cover her, it hangs over her head.
class ThingPrompt : public Component {
 public:
  /// What the names of prompts for the device in hand end with: nothing, "_Xbox" or "_PS4".
  static const char* DeviceSuffix();

  void OnStart() override { m_Home = Self().LocalPosition(); }
  void OnEnable() override { TellTouchControls(true); }
  void OnDisable() override;
  void OnLate() override;
  void Fields(auto& f) {
    f("m_AtHerHead", m_AtHerHead);
    f("m_OverEnemies", m_OverEnemies);
  }

  bool m_HelpsInFights = true;

 private:
  static void TellTouchControls(bool shows);
  bool GivesWayToEnemies() const;
  void StandClear();
  void PlaceSpot(bool shows);

  Ref<Object> m_Spot;          // of the touch controls
  bool m_AtHerHead = false;    // for tall things: it goes up and down with her
  bool m_OverEnemies = false;  // it hangs over who rests on the thing, for she must use it just then
  Vector3 m_Home{0, 0, 0};
  std::optional<float> m_OverHer;  // as she last stood: it doesn't jump with her
};
