/*
 * Runs a place's scripts on contact or on the heroine's key. Counts decides who matters and
 * CheeckCondition whether scripts may run; then the enter, stay or exit text goes to ScriptMgr.
 * Times decides when the trigger hides or is recorded as dead.
 */
#include "game/levels/interactables/Trigger.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/actors/Character.h"
#include "game/levels/InteractMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(Trigger);

Trigger* Trigger::CreateTriggerTemp(const SceneTriggerData& data) {
  auto* trigger = CreateActor<Trigger>(data.ID, "Trigger", data.Pos, 0);
  trigger->InitData(data);
  Object& object = trigger->Self();
  if (data.Points.empty()) {
    Object::Destroy(object.Get<PolygonCollider>());
    object.Get<BoxCollider>().SetSize(data.Size);
  } else {
    Object::Destroy(object.Get<BoxCollider>());
    object.Get<PolygonCollider>().SetPoints(data.Points);
  }
  object.Get<Collider>().SetOffset(data.Offset);
  return trigger;
}

int Trigger::GetLayer() const { return Layers::Number("Trigger"); }

/// A heroine who is thrown in as she dies begins no scene, and saves no game.
bool Trigger::Counts(const Collider* other) const {
  // A collider that is gone counts as a stranger, so with IsMC its leaving is ignored.
  const Character* heroine = HeroineOf(other);
  return heroine ? heroine->CurActionState() != EActionState::dead : !IsMC;
}

void Trigger::OnTriggerEnter(Collider& other) {
  if (!Counts(&other)) return;
  StayOK = false;
  if (Character* character = CharacterOf(&other); character && IsKey) {
    character->_triggerList.push_back(this);
    Remember(*character);
  }
  m_IsInTrigger = true;
  if (!CheeckCondition()) return;
  ScriptMgr::Instance().RunScriptByJudgeString(EnterMsg, &other.Self());
  // Hidden, it would miss its later contacts, so it waits while a stay or exit script is still to
  // come.
  if (Times != EEffectTimes::Always && ExitMsg.empty() && StayMsg.empty()) Hide();
}

void Trigger::OnTriggerStay(Collider& other) {
  if (StayMsg.empty() || !Counts(&other) || !CheeckCondition() || IsKey) return;
  ScriptMgr::Instance().RunScriptByJudgeString(StayMsg, &other.Self());
  if (Times != EEffectTimes::Always && ExitMsg.empty()) Hide();
}

void Trigger::OnTriggerExit(const Ref<Collider>& other) {
  // Done before Counts, so that a heroine who died inside, whom Counts turns away, still loses the
  // entry.
  if (Character* character = CharacterOf(other.Get())) std::erase(character->_triggerList, this);
  if (!Counts(other.Get())) return;
  RemoveChild();
  m_IsInTrigger = false;
  if (!CheeckCondition()) return;
  if (Times == EEffectTimes::ResetOnce) Hide();
  // A key trigger that she leaves without using is kept, as StayOK is still false.
  if (Times == EEffectTimes::OnlyOnce && (!IsKey || StayOK)) ChangeState(EState::Die);
  ScriptMgr::Instance().RunScriptByJudgeString(ExitMsg, other ? &other->Self() : nullptr);
}

void Trigger::OnKeyEvent() {
  if (!m_IsInTrigger || !CheeckCondition() || !IsMC || StayOK) return;
  StayOK = true;
  // StayOK stays true here, so an OnlyOnce trigger is put away when she leaves.
  if (StayMsg.find("openIdea") != StayMsg.npos) return;  // ideas have a key of their own
  ScriptMgr::Instance().RunScriptByJudgeString(StayMsg);
  if (Times == EEffectTimes::OnlyOnce)
    ChangeState(EState::Die);
  else
    StayOK = false;
}

bool Trigger::CheeckCondition() {
  if (m_IsCondition) return true;
  ScriptList condition;
  if (!ConditionMsg.empty()) condition.AddText(ConditionMsg);
  // No lines at all count as fulfilled. The first line that fails ends the check, and the next
  // call runs them from the start.
  m_IsCondition = std::ranges::all_of(
      condition.AllScript(), [](const ScriptItem& step) { return ScriptMgr::Instance().RunScript(step.Script); });
  return m_IsCondition;
}

void Trigger::ChangeState(EState) {
  Hide();
  InteractMgr::Instance().Record(ActorParm().ID, 1, Postion(), EState::Die);
}

void Trigger::RemoveSecneObj() {
  if (Times == EEffectTimes::OnlyOnce) ChangeState(EState::Die);
}

void Trigger::RemoveChild() {
  // Loops over a copy, because a finished fade destroys its icon and so changes the children.
  for (Object* icon : std::vector(Self().Children()))
    if (auto* fade = icon->TryGet<SceneFadeInOrOut>()) fade->FadeOut({icon, [icon] { icon->Destroy(); }});
}
