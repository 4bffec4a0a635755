/*
 * Compares the parent's size with the background each frame and resizes the bars in pairs, setting
 * a size only where it differs.
 */
#include "game/ui/screen/AdjustSceneBack.h"

#include "engine/scene/Classes.h"

COMPONENT(AdjustSceneBack);

static constexpr Vector2 Background{1920, 1080};

void AdjustSceneBack::OnFrame() {
  if (!Self().Parent()) return;
  const auto resize = [this](std::initializer_list<const char*> bars, Vector2 size) {
    for (const char* name : bars)
      if (Object& bar = Self().Child(name); bar.Size() != size) bar.SetSize(size);
  };
  // A parent of 2120 × 1080 gives (100, 0): "left" and "right" become 100 wide.
  const Vector2 gap = (Self().Parent()->Size() - Background) / 2.0f;
  if (gap.x > 0) resize({"left", "right"}, {gap.x, Background.y});
  if (gap.y > 0) resize({"up", "down"}, {Background.x, gap.y});
}
