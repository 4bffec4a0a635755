/*
 * Carries a bone's place through the skeleton's world matrix onto its own object in OnLate, which
 * Follow calls as well, so that it sits there at once. The bone is looked up by name each time.
 */
#include "engine/skeleton/BoneFollower.h"

#include "engine/base/Log.h"
#include "engine/scene/Object.h"

COMPONENT(BoneFollower).Before(1);  // whoever follows this one in turn comes later

void BoneFollower::Follow(Skeleton* skeleton, std::string_view bone) {
  m_Skeleton = skeleton;
  m_Bone = bone;
  if (skeleton && !skeleton->Bone(bone)) Log::Warning("{}: {} has no bone {}", Name(), skeleton->Name(), bone);
  OnLate();
}

void BoneFollower::OnWake() {
  if (m_Skeleton) Follow(m_Skeleton.Get(), std::string(m_Bone));
}

void BoneFollower::OnLate() {
  const auto* bone = m_Skeleton ? m_Skeleton->Bone(m_Bone) : nullptr;
  if (!bone) return;
  const auto& place = m_Skeleton->PlaceOf(*bone);
  const Matrix& toWorld = m_Skeleton->Self().ToWorld();
  Self().SetPosition(Vector3(toWorld * Vector4(place.position, 0, 1)));
  if (!m_Turns) return;
  const Vector2 up(toWorld * Vector4(place.y, 0, 0));
  // An up of (0, 1) gives 0 degrees, and (-1, 0) gives 90.
  Self().SetRotation(Degrees(std::atan2(-up.x, up.y)));
}
