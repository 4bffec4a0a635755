#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/text/TextQuads.h"

/// A text in the world, with its middle at its object's place.
class TextMesh final : public Renderer {
 public:
  std::string m_Text;
  float m_Size = 0.3f;  // of the letters, in units of the world
  ::Color m_Color;

  void Draw(Batch& batch) override;
  Bounds WorldBounds() const override;

  void Fields(auto& f) {
    Renderer::Fields(f);
    f("text", m_Text);
    f("size", m_Size);
    f("color", m_Color);
  }

 private:
  /// Its lines, in pixels of a picture.
  const TextLayout& Layout() const;

  mutable TextLayout m_Layout;
  mutable std::string m_SetText;
  mutable float m_SetSize = 0;
};
