/*
 * Ties the flame of a lantern to fights and to the trigger that stands at its place. Each frame
 * asks whether the fight is over: a fight puts the flame out and calls off a relighting that is
 * due, and peace sets one going after a delay. Kindle then also runs the enter script of the
 * trigger, if she is near and alive. When she walks into the lantern in peace, it only flares; no
 * script is run from here.
 */
#include "game/levels/interactables/looks/WayLantern.h"

#include "engine/scene/Classes.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/Victory.h"
#include "game/levels/interactables/Trigger.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/pages/ShowTipsPage.h"

COMPONENT(WayLantern);

namespace {
constexpr float Near = 5;  // who is there stands in its light
constexpr float Calm = 1;  // after a fight, lest the next wave is on its way
constexpr float ReasonTime = 2;
}

// Goes by the distance from her to the triggers, not to a lantern, and needs her to be there.
void WayLantern::OnBookChanged() {
  const Vector3 here = MyPlayer::Instance()->Postion();
  for (const Trigger* trigger : ActorObjectMgr::Instance().Get<Trigger>())
    if (trigger->Active() && glm::distance(trigger->Postion(), here) < Near)
      ScriptMgr::Instance().RunScriptByJudgeString(trigger->BookMsg);
}

void WayLantern::OnWake() {
  m_Animation = Self().Add<SpineAnimation>();
  m_Animation->SetSkeleton(&Self().GetBelow<Skeleton>(Object::Inactive::Included));
  m_Animation->Init({this, &WayLantern::OnSpineEvent});
  m_Animation->Play("idle", true);
}

void WayLantern::OnFrame() {
  const bool fight = !TheFightIsOver();
  if (fight) CancelDelay(&WayLantern::Kindle);
  // The exchange starts the clip once for each fight, not in each frame; the next line asks
  // IsDelayed, lest the delay is set again in each frame.
  if (fight && !std::exchange(m_IsOut, true)) m_Animation->Play("out", true);
  if (!fight && m_IsOut && !IsDelayed(&WayLantern::Kindle)) Delay(Calm, &WayLantern::Kindle);
}

void WayLantern::Kindle() {
  m_IsOut = false;
  m_Animation->Play("idle", true);
  const Trigger* trigger = ItsTrigger();
  MyPlayer* she = MyPlayer::Instance();
  // The flame burns by now in any case; only the flare and the script depend on her and the
  // trigger.
  if (!trigger || !she || she->CurActionState() == EActionState::dead) return;
  if (glm::distance(she->Postion(), Self().Position()) > Near) return;
  m_Animation->Play("flare", false);
  ScriptMgr::Instance().RunScriptByJudgeString(trigger->EnterMsg, &she->Self());
}

/// None when a script has taken it away.
Trigger* WayLantern::ItsTrigger() const {
  for (Trigger* trigger : ActorObjectMgr::Instance().Get<Trigger>())
    if (trigger->IsOn() && glm::distance(trigger->Postion(), Self().Position()) < 0.01f) return trigger;
  return nullptr;
}

void WayLantern::OnTriggerEnter(Collider& other) {
  if (!other.Self().TryGet<MyPlayer>()) return;
  if (!TheFightIsOver()) {
    if (EnemiesAreOutOfSight()) ShowTipsPage::Tell("NoLightInFights", ReasonTime);
    return;
  }
  // She may come before the calm has lasted its second. If Kindle were still due, it would run the
  // script of the trigger later on.
  CancelDelay(&WayLantern::Kindle);
  m_IsOut = false;
  m_Animation->Play("flare", false);
}

void WayLantern::OnSpineEvent(const std::string&, const SpineEvent& event) {
  if (event.name == "AnimEnd") m_Animation->Play("idle", true);
}
