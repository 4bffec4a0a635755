#include "game/levels/interactables/looks/WayLantern.h"

#include "engine/skeleton/Skeleton.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/script/ScriptMgr.h"

COMPONENT(WayLantern);

void WayLantern::OnWake() {
  m_Animation = Self().Add<SpineAnimation>();
  m_Animation->SetSkeleton(&Self().GetBelow<Skeleton>(Object::Inactive::Included));
  m_Animation->Init({this, &WayLantern::OnSpineEvent});
  m_Animation->Play("idle", true);
}

void WayLantern::OnTriggerEnter(Collider& other) {
  if (!other.Self().TryGet<MyPlayer>() || ScriptMgr::Instance().RunScript("isInFight()")) return;
  m_Animation->Play("flare", false);
}

void WayLantern::OnSpineEvent(const std::string&, const SpineEvent& event) {
  if (event.name == "AnimEnd") m_Animation->Play("idle", true);
}
