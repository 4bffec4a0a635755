#pragma once
#include "game/ui/UIPageBase.h"

/// The title.
class BeginPage : public UIPageBase {};
