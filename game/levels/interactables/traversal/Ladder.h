#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A ladder, for the heroine and for monsters. Its place is its middle.
class Ladder : public InteractiveItem {
 public:
  static Ladder* CreateLadderTemp(const InteractCreateData& data);

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;
};

/// Above a ladder, on its child "ClimpEnd". Who climbs up in here steps off, and nobody takes hold here.
class LadderEnd : public Component, public ContactEvents {
 public:
  void OnTriggerEnter(Collider& other) override;
  /// One who came down from the top, and turns back before he has left it, doesn't enter again.
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;
  void OnDisable() override;

 private:
  std::vector<Ref<Character>> m_Inside;
};
