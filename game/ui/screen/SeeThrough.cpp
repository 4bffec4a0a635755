/*
 * Tests whether a widget hides part of the world, and moves a cover's opacity between faded and
 * solid, a step a frame.
 */
#include "game/ui/screen/SeeThrough.h"

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "game/ui/screen/ScreenRoom.h"

namespace {
constexpr float FadeSpeed = 60, ReturnSpeed = 4;  // a second; a star shows only for a few frames
}

bool LiesOver(const Object& widget, Sight least, float core) {
  const Bounds box = OnCanvas(widget);
  const Vector2 half = 0.5f * core * box.Size();
  return Sights::Behind({box.Center() - half, box.Center() + half}, least);
}

void SeeThrough(Object& cover, bool lets, float least) {
  auto& group = *cover.GetOrAdd<CanvasGroup>();
  // The fade stops at least; 1 down to 0.25 takes 0.0125 s, the way back about 0.19 s.
  group.SetAlpha(lets ? std::max(group.Alpha() - FadeSpeed * Time::Delta(), least)
                      : group.Alpha() + ReturnSpeed * Time::Delta());
}
