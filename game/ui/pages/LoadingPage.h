#pragma once
#include <memory>

#include "engine/scene/Scenes.h"
#include "game/ui/UIPageBase.h"

/// Covers the time until a level is there.
class LoadingPage : public UIPageBase {
 public:
  std::shared_ptr<SceneLoad> m_LoadScence;  // whose progress it shows
};
