#pragma once
#include "game/ui/screen/Sights.h"

/// The widget lies over something of the world that counts as much as this, or more. The core is the part of its width
/// that hides anything; a round button has no corners.
bool LiesOver(const Object& widget, Sight least = Sight::Figure, float core = 1);

/// To be called in each frame: while something else is to be seen, this fades to the least that it needs.
void SeeThrough(Object& cover, bool lets, float least = 0.25f);
