#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A trap that is set off by a plate of its own: its region, whose first child has the plate's skeleton.
class PlateTrap : public InteractiveItem {
 public:
  void Init() override;
  void SetState(EState state) override { RestoreOrHide(state); }

 protected:
  void PlayPlate(const std::string& clip, bool loop = false) const;

 private:
  void InitTriggerAnimation();

  Ref<SpineAnimation> m_TriggerAnimation;
};
