#include "game/actors/registry/ActorSpineMgr.h"

#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/BehindMenu.h"

int ActorSpineMgr::AddIn(Skeleton* skeleton) {
  m_SpineContainer[m_CurID] = skeleton;
  return m_CurID++;
}

void ActorSpineMgr::AddInMC() {
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->RegisterSkeleton();
}

void ActorSpineMgr::Pause(bool val) {
  for (const auto& [id, skeleton] : m_SpineContainer)
    if (skeleton) skeleton->m_TimeScale = val ? 0 : SpineAnimation::NormalTimeScale;
}

Task ActorSpineMgr::PauseFor(float time) {
  Pause(true);
  co_await Seconds(time);
  if (!BehindMenu()) Pause(false);
}
