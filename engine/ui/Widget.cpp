/*
 * Copies a size to an object along the axes that the fit names.
 */
#include "engine/ui/Widget.h"

void FitSize(Object& object, Fit fit, Vector2 size) {
  if (fit == Fit::None) return;
  const Vector2 now = object.Size();
  object.SetSize({fit == Fit::Height ? now.x : size.x, fit == Fit::Width ? now.y : size.y});
}
