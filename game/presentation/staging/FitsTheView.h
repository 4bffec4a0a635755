#pragma once
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

/// For what hangs before the main camera and was laid out for a view of 19.2 × 10.8. Like a page, it keeps its place
/// and size on the screen under any zoom, and all of it is seen on a screen of any shape.
class FitsTheView final : public Component {
 public:
  void OnStart() override;
  void OnLate() override;

 private:
  Vector3 m_Position{0, 0, 0}, m_Scale{1, 1, 1};  // as it was laid out
};
