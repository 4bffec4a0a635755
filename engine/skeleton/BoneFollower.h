#pragma once
#include "engine/scene/Classes.h"
#include "engine/skeleton/Skeleton.h"

/// Keeps its object on a bone, after the skeletons have moved. Without a living skeleton it does nothing.
///
///   <BoneFollower skeleton="../MC" bone="Camera" turns="false"/>
class BoneFollower final : public Component {
 public:
  /// From now on it rides on this bone, and is there at once. A missing bone is logged and leaves it where it is.
  void Follow(Skeleton* skeleton, std::string_view bone);

  bool m_Turns = true;

  void OnWake() override;
  void OnLate() override;

  void Fields(auto& f) {
    f("skeleton", m_Skeleton);
    f("bone", m_Bone);
    f("turns", m_Turns);
  }

 private:
  Ref<Skeleton> m_Skeleton;
  std::string m_Bone;
};
