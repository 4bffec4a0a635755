#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class DrawnTexture;

/// Some of the layers. In files: "Parallax,UI", or "all but Parallax,UI".
struct LayerSet {
  unsigned bits = ~0u;
  bool Has(int layer) const { return bits >> layer & 1; }
};
bool FromText(std::string_view text, LayerSet& layers);

/// Looks along z at what lies on its layers. The cameras that are on draw one above the other, those of lesser depth
/// first, and make one picture together.
class Camera final : public Component {
 public:
  Camera();
  ~Camera() override;

  /// The one that answers where on the screen something is.
  bool m_Main = false;

  bool m_Orthographic = true;
  float m_Size = 5.4f;                // half the height of what it sees, in the world's units
  float m_FieldOfView = 60;           // from below to above, in degrees, when it isn't orthographic
  float m_Near = 0.3f, m_Far = 1000;  // what is nearer or farther, it doesn't see
  float m_Depth = 0;

  /// Covers all that earlier cameras drew with its background first.
  bool m_Clears = false;
  Color m_Background{0, 0, 0};

  LayerSet m_Layers;
  /// Where it draws to instead of the screen.
  std::shared_ptr<DrawnTexture> m_Target;

  /// The main camera, or none.
  static Camera* Main();

  /// A place in the view: 0,0 is its lower left corner, 1,1 its upper right one.
  Vector2 WorldToView(Vector3 world) const;
  /// The same in pixels of what it draws to.
  Vector2 WorldToPixels(Vector3 world) const;
  /// What lies under a pixel at this depth of the world.
  Vector2 PixelsToWorld(Vector2 pixels, float z = 0) const;

  Vector2 PixelSize() const;
  /// All that it can see at this depth of the world.
  Bounds WorldBounds(float z) const;
  /// From the world to what the graphics card draws: −1 to 1 in every direction.
  Matrix ToScreen() const;

  void Fields(auto& f) {
    f("main", m_Main);
    f("orthographic", m_Orthographic);
    f("size", m_Size);
    f("fieldOfView", m_FieldOfView);
    f("near", m_Near);
    f("far", m_Far);
    f("depth", m_Depth);
    f("clears", m_Clears);
    f("background", m_Background);
    f("layers", m_Layers);
  }

 private:
  friend class Drawing;
  static std::vector<Camera*>& All();
  Matrix Place() const;
  Vector2 Reach(float distance) const;
};
