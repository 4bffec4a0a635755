#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/pictures/Picture.h"

class Shader;

/// A picture in the world, with its middle at its object's place. Without a picture nothing is drawn.
///
///   <Sprite picture="level1/tree" color="#FFFFFF80" order="2"/>
///
/// A shader of its own is told the game's "_Time", and as "_Rect" the corners of the picture in its texture. The time
/// begins anew after 1000 s, so what goes round by it makes whole rounds in them: 0.35 a second, but not 1 / 3.
class Sprite final : public Renderer {
 public:
  std::shared_ptr<Picture> m_Picture;
  Color m_Color;
  /// Adds its light to what is behind it, like a flame, instead of covering it.
  bool m_Glows = false;

  void OnWake() override;
  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override;

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("picture", m_Picture);
    f("color", m_Color);
    f("glows", m_Glows);
    f("shader", m_Shader);
  }

 private:
  std::shared_ptr<Shader> m_Shader;
};
