/*
 * Reads each placement into one InteractCreateData record as the factory wakes;
 * GetOnStartInteraction then hands out plain data that no longer needs the objects. The kind's own
 * data comes first, then the components that may stand beside it, and last the look and the
 * floors, which are found among the children. A placement without a kind is complained about and
 * yields no record.
 */
#include "game/levels/markers/NewInteractFactory.h"

#include "engine/physics/Collider.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/markers/InteractBaseObject.h"

COMPONENT(NewInteractFactory);
COMPONENT(InteractBaseObject);
COMPONENT(RotateInteractObject);
COMPONENT(PackageBoxInteractObject);
COMPONENT(LadderInteractObject);
COMPONENT(ThronInteractObject);
COMPONENT(CrossbowInteractObject);
COMPONENT(DeadwoodInteractObject);
COMPONENT(StoneSpeaceInteractObject);
COMPONENT(FloorTrapInteractObject);
COMPONENT(BFZStickStageInteractObject);
COMPONENT(EchoInteractObject);
COMPONENT(InteractOperateRegion);
COMPONENT(InteractHurt);
COMPONENT(RelatedObject);

namespace {

/// Empty when there is none.
std::string SkeletonName(const Object* object) {
  const auto* skeleton = object ? object->TryGet<Skeleton>() : nullptr;
  return skeleton && skeleton->Data() ? skeleton->Data()->name : "";
}

/// On the object and the active ones below it, awake or not.
template <class T>
void Collect(const Object& object, std::vector<T*>& all) {
  // Depth first, an object's own before those of its children, which decides whose sprite Read
  // takes as the first.
  for (T* found : object.GetAll<T>()) all.push_back(found);
  for (const Object* child : object.Children())
    if (child->Active()) Collect(*child, all);
}

}

void NewInteractFactory::OnWake() {
  // Walks a copy of the list, so that destroying a child can't disturb the loop.
  for (Object* placement : std::vector(Self().Children())) {
    Read(*placement);
    placement->Destroy();
  }
}

void NewInteractFactory::Read(const Object& placement) {
  const auto kinds = placement.GetAll<InteractBaseObject>();
  if (kinds.empty()) return LevelMgr::Instance().Complain(placement.Name(), "it doesn't say what kind of thing it is");
  if (kinds.size() > 1) LevelMgr::Instance().Complain(placement.Name(), "it is said to be of several kinds");

  InteractCreateData& data = Datas.emplace_back();
  // The derived kinds add names to Fields but no members, so this copy of the base's data holds
  // all that they have read.
  data.BaseObj = kinds.front()->m_Data;
  data.BaseObj.Pos = {Vector2(placement.Position()), 0};
  if (const auto* region = placement.TryGet<InteractOperateRegion>()) data.OperateObj = region->m_Data;
  if (const auto* hurt = placement.TryGet<InteractHurt>()) data.HurtObj = hurt->m_Data;
  if (const auto* related = placement.TryGet<RelatedObject>()) data.RealtedObj = related->m_Data;

  data.m_SkeletonName = SkeletonName(placement.TryChild("Spine"));
  data.m_TriggerSkeletonName = SkeletonName(placement.TryChild("Trigger"));
  // The scale comes only from a Spine whose skeleton has a name; otherwise the value in the kind's
  // data stays.
  if (!data.m_SkeletonName.empty()) data.BaseObj.Scale = placement.Child("Spine").Scale();
  std::vector<Sprite*> sprites;
  Collect(placement, sprites);
  if (!sprites.empty()) data.m_Sprite = sprites.front()->m_Picture;

  std::vector<EdgeCollider*> edges;
  Collect(placement, edges);
  for (const EdgeCollider* edge : edges)
    data.m_FloorData.push_back({edge->Self().m_Layer, edge->Points(), edge->Self().LocalPosition(), edge->Offset()});
}
