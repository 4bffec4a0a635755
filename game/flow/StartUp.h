#pragma once
#include "engine/scene/Component.h"

/// Stands in the launch scene and sets the game going.
class StartUp : public Component {
 public:
  void OnStart() override;
};
