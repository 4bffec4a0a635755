#pragma once
#include "game/core/NotBuilt.h"
#include "game/ui/UIPageBase.h"

class ScriptList;

/// The page on which people talk.
class Dialog : public UIPageBase {
 public:
  /// Who waits for the end of the talk.
  void SetScriptList(ScriptList*) { NotBuilt(); }
};
