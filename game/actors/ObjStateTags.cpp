/*
 * Keeps an object's tag bits, with both changers reporting whether anything changed.
 */
#include "game/actors/ObjStateTags.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(ObjStateTags);

void ObjStateTags::OnWake() {
  // Replaces all bits, so such an object loses Floor as well.
  if (Self().m_Layer == Layers::Number("Step")) Host = int(EObjStateTag::Platform);
}

bool ObjStateTags::AddTag(EObjStateTag tag) {
  if (ContainedTag(tag)) return false;
  Host |= int(tag);
  return true;
}

bool ObjStateTags::RemoveTag(EObjStateTag tag) {
  if (!ContainedTag(tag)) return false;
  Host &= ~int(tag);
  return true;
}
