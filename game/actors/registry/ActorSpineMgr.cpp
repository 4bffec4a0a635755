/*
 * Numbers the skeletons and holds, stops or resumes them all in one loop, passing over those that
 * are gone.
 */
#include "game/actors/registry/ActorSpineMgr.h"

#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"

SINGLETON(ActorSpineMgr);

int ActorSpineMgr::AddIn(SpineAnimation* figure) {
  m_SpineContainer[m_CurID] = figure;
  return m_CurID++;
}

void ActorSpineMgr::AddInMC() {
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->RegisterSkeleton();
}

void ActorSpineMgr::Pause(bool val) {
  for (const auto& [id, figure] : m_SpineContainer)
    if (figure) figure->Hold(val, Owner(this));
}

Task ActorSpineMgr::PauseFor(float time) {
  for (const auto& [id, figure] : m_SpineContainer)
    if (figure) figure->Stop();
  co_await Seconds(time);
  // The container is walked afresh after the wait, so a skeleton added meanwhile is recovered too.
  for (const auto& [id, figure] : m_SpineContainer)
    if (figure) figure->Recover();
}
