/*
 * Turns a clip and a time into one row of numbers, and that row into the places of the bones.
 * Sample fills the row and PlaceBones reads its bone part; both write into vectors that the caller
 * has sized before. Lookups by name give a pointer into the list, or none.
 */
#include "engine/skeleton/SkeletonData.h"

namespace {

template <class T>
const T* FindNamed(const std::vector<T>& all, std::string_view name) {
  for (const T& one : all)
    if (one.name == name) return &one;
  return nullptr;
}

}

const SkeletonData::Bone* SkeletonData::FindBone(std::string_view wanted) const { return FindNamed(bones, wanted); }
const SkeletonData::Slot* SkeletonData::FindSlot(std::string_view wanted) const { return FindNamed(slots, wanted); }
const SkeletonData::Clip* SkeletonData::FindClip(std::string_view wanted) const { return FindNamed(clips, wanted); }

const SkeletonData::Attachment* SkeletonData::Skin::Find(int slot, std::string_view wanted) const {
  return FindNamed(slots[size_t(slot)], wanted);
}

void SkeletonData::Clip::Sample(float frame, std::vector<float>& values) const {
  std::copy(still.begin(), still.end(), values.begin());
  // The search below needs a frame at or after the first start. In a loop of 60 with its first key
  // at 10, frame 4 becomes 64, in the stretch that leads back to that key.
  if (frame < Begin()) frame = loop ? frame + length : Begin();
  const size_t stretch = size_t(std::upper_bound(starts.begin(), starts.end(), frame) - starts.begin()) - 1;
  const float t = frame - starts[stretch];
  const Cubic* curve = curves.data() + stretch * moving.size();
  for (const uint16_t value : moving) values[value] = (*curve++)(t);
}

void SkeletonData::PlaceBones(const std::vector<float>& values, std::vector<Place>& places) const {
  const size_t count = bones.size();
  const float* value = values.data();
  // With 3 bones, X of bone 1 stands at 1 * 3 + 1 = 4. A parent's place is ready before its
  // children need it.
  for (size_t i = 0; i < count; ++i, ++value) {
    const Bone& bone = bones[i];
    const float angle = Radians(bone.angle + value[Angle * count]);
    const float c = std::cos(angle), s = std::sin(angle);
    const Vector2 x = Vector2(c, s) * value[ScaleX * count];
    const Vector2 y = Vector2(-s, c) * value[ScaleY * count];
    const Vector2 position = bone.position + Vector2(value[X * count], value[Y * count]);
    if (bone.parent < 0) {
      places[i] = {x, y, position};
    } else {
      const Place& parent = places[size_t(bone.parent)];
      places[i] = {parent.x * x.x + parent.y * x.y, parent.x * y.x + parent.y * y.y, parent(position)};
    }
  }
}
