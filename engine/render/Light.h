#pragma once
#include "engine/render/Renderer.h"

/// Adds its colour to all that was drawn before it, in a rectangle around its object. Its order says what it leaves in
/// the dark.
///
///   <Light color="#C8D8FF" intensity="0.3" size="40,24" order="-6"/>
class Light final : public Renderer {
 public:
  float m_Intensity = 0;

  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override { return BoundsOf(Place(), Rect()); }

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("intensity", m_Intensity);
    f("color", m_Color);
    f("size", m_Size);
  }

 private:
  Bounds Rect() const { return {-m_Size / 2.0f, m_Size / 2.0f}; }

  Color m_Color;
  Vector2 m_Size{1, 1};
};
