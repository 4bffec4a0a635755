#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/render/text/TextQuads.h"
#include "engine/ui/Widget.h"

/// Takes what graphics draw, in their own units, and joins what can be drawn in one call.
class Painter {
 public:
  /// No texture means plain white.
  void Quad(const Texture* texture, const Bounds& rect, const Bounds& uv, Color color) {
    Quads(texture, Corners(rect, uv, color));
  }
  /// Four corners each.
  void Quads(const Texture* texture, std::span<const Vertex> corners);

  /// Pixels of one unit here, and of one unit of the canvas.
  float Scale() const { return m_Scale; }
  float CanvasScale() const { return m_CanvasScale; }
  /// From now on this graphic begins on a whole pixel, so that letters stay sharp.
  void KeepToPixels();

  // --- for who draws the pages
  void Clear(float canvasScale);
  void Begin(const Matrix& place, const Surroundings& around);
  void Finish(Batch& batch) const;

 private:
  /// Quads that need one call. Where two layers overlap, the later one lies on top.
  struct Layer {
    const Texture* texture = nullptr;
    std::optional<Bounds> clip;
    std::vector<Vertex> corners;
    std::vector<Bounds> parts;
    Bounds whole;
  };
  Layer& Join(const Texture* texture, const Bounds& part, size_t corners);

  std::vector<Layer> m_Layers;  // of which the first m_Count are in use
  size_t m_Count = 0;
  Matrix m_Place{1};
  Surroundings m_Around;
  float m_Scale = 1;
  float m_CanvasScale = 1;
};
