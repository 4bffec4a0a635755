#pragma once
#include <optional>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

/// Beside the AutoCam, and after it: wherever that goes for the sake of others, the heroine is whole in the picture, at
/// every edge of it, also while she runs, falls or is thrown. Where the view has been taken elsewhere it leaves it.
class WholeInTheView final : public Component {
 public:
  void OnLate() override;

 private:
  std::optional<Bounds> m_Her;  // in the last picture, none while she wasn't there
  Vector2 m_View{0, 0};         // its middle
  Vector2 m_Pace{0, 0};         // at which it has gone along with her, a frame
};
