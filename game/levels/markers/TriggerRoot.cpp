/*
 * Splits the markers into triggers and points as it wakes, each read into plain data before its
 * object is destroyed. What is neither, or is a trigger without a shape, is complained about and
 * left out.
 */
#include "game/levels/markers/TriggerRoot.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Classes.h"
#include "game/levels/LevelMgr.h"

COMPONENT(ScenePoint);
COMPONENT(SceneTrigger);
COMPONENT(TriggerRoot);

void TriggerRoot::OnWake() {
  for (Object* marker : std::vector(Self().Children())) {
    Read(*marker);
    marker->Destroy();
  }
}

void TriggerRoot::Read(const Object& marker) {
  const auto* trigger = marker.TryGet<SceneTrigger>();
  // A marker with both components counts as a trigger.
  if (const auto* point = marker.TryGet<ScenePoint>(); point && !trigger)
    return m_PointChilds.push_back({point->ID, marker.Position()});
  if (!trigger) return LevelMgr::Instance().Complain(marker.Name(), "it marks neither a trigger nor a point");
  SceneTriggerData data = *trigger;
  data.Pos = {Vector2(marker.Position()), 0};
  // A box goes before a polygon, and leaves Points empty.
  if (const auto* box = marker.TryGet<BoxCollider>()) {
    data.Size = box->Size();
    data.Offset = box->Offset();
  } else if (const auto* polygon = marker.TryGet<PolygonCollider>()) {
    data.Points = polygon->Points();
    data.Offset = polygon->Offset();
  } else {
    return LevelMgr::Instance().Complain(data.ID, "a trigger needs a box or a polygon");
  }
  m_TriggerChilds.push_back(std::move(data));
}
