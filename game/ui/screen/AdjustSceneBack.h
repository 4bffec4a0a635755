#pragma once
#include "engine/scene/Component.h"

/// Pads a background of 1920 × 1080 to the size of its parent with its children "left", "right", "up" and "down".
/// These bars never shrink back.
class AdjustSceneBack final : public Component {
 public:
  void OnFrame() override;
};
