#pragma once
#include <memory>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class Batch;
class Material;

/// Everything that a camera can see: sprites, skeletons, texts, particles. Drawn by order, then from far to near, then
/// in order of creation.
class Renderer : public Component {
 public:
  int m_Order = 0;
  /// Its own, so that a parameter written here changes nothing else; none means the ordinary one.
  std::shared_ptr<Material> m_Material;

  /// Adds its triangles, in the world's units.
  virtual void Draw(Batch& batch) = 0;
  /// Where it is in the world; what lies outside of a camera's view is not drawn.
  virtual Bounds WorldBounds() const = 0;

  void Fields(auto& f) { f("order", m_Order); }
};
