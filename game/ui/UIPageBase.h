#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/core/NotBuilt.h"
#include "game/ui/UIPage.h"

/// Base of every page.
class UIPageBase : public MonoBehaviourEx {
 public:
  /// Switches its keys on or off.
  void CheckInputListener(bool) { NotBuilt(); }
  void SetLastPage(UIPage) { NotBuilt(); }
  /// How much of the whole page shows, 0 to 1.
  void SetAlpha(float) { NotBuilt(); }
};
