/*
 * Makes the region's object a trigger and hands each contact on to the thing. InitData has to run
 * before the first contact, because both handlers go through m_Parent.
 */
#include "game/levels/interactables/InteractOperateRegionEvent.h"

#include "engine/scene/Classes.h"

COMPONENT(InteractOperateRegionEvent);

void InteractOperateRegionEvent::InitData(InteractiveItem& parent, const SOperateRegionData& data) {
  m_Parent = &parent;
  if (data.phyType == PhysicType::Rect)
    Self().GetOrAdd<BoxCollider>()->SetSize(data.Size());
  else
    Self().GetOrAdd<CircleCollider>()->SetRadius(data.radius);
  Self().Get<Collider>().SetTrigger(true);
  // The offset moves the object, not the collider on it.
  Self().SetLocalPosition({data.Offset(), 0});
}

void InteractOperateRegionEvent::OnTriggerEnter(Collider& other) {
  UtilLog::Log("OperateEnter");
  m_Parent->InOperateRegionEvent(other);
}

void InteractOperateRegionEvent::OnTriggerExit(const Ref<Collider>& other) {
  UtilLog::Log("OperateExit");
  m_Parent->OutOperateRegionEvent(other);
}
