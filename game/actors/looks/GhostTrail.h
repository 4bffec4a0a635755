#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

class Skeleton;

/// Leaves pictures of its skeleton behind, which stand still and fade.
class GhostTrail : public Component {
 public:
  void OnLate() override;
  void OnDisable() override;

  bool m_On = false;
  float m_FadeSpeed = 3;  // parts of a whole picture that are gone after a second

 private:
  struct Ghost {
    Ref<Skeleton> figure;
    float alpha = 0;
  };
  void Leave();
  Ghost& FreeGhost();

  std::vector<Ghost> m_Ghosts;
  float m_SinceLast = 0;
};
