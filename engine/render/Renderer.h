#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class Batch;
class Material;

/// The upright rectangle around one that a matrix places.
Bounds BoundsOf(const Matrix& place, const Bounds& rect);

/// Everything that a camera can see: sprites, skeletons, texts, particles. Drawn by order, then from far to near, then
/// in order of creation.
class Renderer : public Component {
 public:
  Renderer();
  ~Renderer() override;

  int m_Order = 0;
  /// None means the ordinary one.
  std::shared_ptr<Material> m_Material;
  /// The material to write parameters to. From the first question on it has one of its own, so that nothing else
  /// changes.
  Material& OwnMaterial();

  /// Where its object is drawn, which is not quite where it is (see Motion.h).
  Matrix Place() const;

  /// Adds its triangles, in the world's units.
  virtual void Draw(Batch& batch) = 0;
  /// Where it is in the world; what lies outside of a camera's view is not drawn.
  virtual Bounds WorldBounds() const = 0;

  void Fields(auto& f) { f("order", m_Order); }

 private:
  friend class Drawing;
  static std::vector<Renderer*>& All();

  size_t m_Index;      // among all
  uint32_t m_Created;  // grows from one to the next
};
