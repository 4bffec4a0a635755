#pragma once
#include "game/core/NotBuilt.h"
#include "game/ui/UIPageBase.h"

/// The choices that the heroine has a while for, and her quests.
class NewIdeaPage : public UIPageBase {
 public:
  /// False when there is nothing to choose from.
  bool OpenIdea(int, bool) { return NotBuilt(), false; }
  bool OpenMissonIdea() { return NotBuilt(), false; }

  bool IsCanCloseByInput = false;
};
