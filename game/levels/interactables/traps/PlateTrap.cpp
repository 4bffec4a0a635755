/*
 * Gives a trap's plate an animation apart from the trap's own and plays clips on it. Init sets it
 * up before the first PlayPlate, which would otherwise do nothing, as it does for a region without
 * children.
 */
#include "game/levels/interactables/traps/PlateTrap.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"

void PlateTrap::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  InitTriggerAnimation();
  PlayPlate("idle_01", true);
}

void PlateTrap::InitTriggerAnimation() {
  Object& region = Self().Child("OperateTrigger");
  if (region.Children().empty()) return;
  Object& plate = *region.Children().front();
  plate.SetLocalPosition({0, 0, 0});
  plate.SetActive(true);
  m_TriggerAnimation = region.GetOrAdd<SpineAnimation>();
  m_TriggerAnimation->SetSkeleton(plate.TryGet<Skeleton>());
  m_TriggerAnimation->Init({});  // the trap goes by its own clips
}

void PlateTrap::PlayPlate(const std::string& clip, bool loop) const {
  if (m_TriggerAnimation) m_TriggerAnimation->Play(clip, loop);
}
