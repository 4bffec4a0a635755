#pragma once
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/ui/Widget.h"

// What scenes and templates carry to suit screens of other shapes.

/// Keeps a window's shape while the player drags its edges.
class CheckResolution : public Component {
 public:
  void OnFrame() override;

  int m_CurWidth = 1280, m_CurHeight = 720;

  void Fields(auto& f) {
    f("m_CurWidth", m_CurWidth);
    f("m_CurHeight", m_CurHeight);
  }
};

/// Gives a widget another place and scale on screens of exactly these sizes.
class UIAdapter : public Component {
 public:
  void OnWake() override;
  void OnEnable() override;

  std::vector<Vector2> AdapterList;
  Vector2 AnchoredPosition{0, 0};
  Vector3 LocalSize{1, 1, 1};

  void Fields(auto& f) {
    f("AdapterList", AdapterList);
    f("AnchoredPosition", AnchoredPosition);
    f("LocalSize", LocalSize);
  }

 private:
  Vector2 ScreenVector2{0, 0};
};

/// On a page: lays it out for a canvas that is 1080 units high, as it is on a wide screen. Where the canvas is higher
/// the page is drawn larger and has less width, at the least 1440, so that its letters fill as much of the picture.
class FitsHeight : public Widget {
 public:
  void OnWake() override;
  void OnEnable() override { Arrange(); }
  void Arrange() override;

  void Fields(auto& f) { f("except", m_Except); }

 private:
  Ref<Object> m_Except;  // a child that keeps its size, and its place in its corner
  Vector2 m_Place{0, 0};
};

/// Stretches an animation that fills the screen from the shape that it was made for to that of the screen, each time
/// it is shown.
class SpineScaleAdapter : public Component {
 public:
  /// "horizontal" keeps its width and "vertical" its height.
  enum class AdapterType { non, all, horizontal, vertical };

  void OnEnable() override;

  Vector2 ReferRatio{16, 9};
  AdapterType AdaptType = AdapterType::all;

  void Fields(auto& f) {
    f("ReferRatio", ReferRatio);
    f("AdaptType", AdaptType);
  }
};
ENUM_NAMES(SpineScaleAdapter::AdapterType, non, all, horizontal, vertical)
