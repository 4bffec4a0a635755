/*
 * Draws a text as a flat object in the world. Draw and WorldBounds both go through Layout, which
 * sets the text in pixels and keeps the result; they divide by PixelsPerUnit before the object's
 * matrix is applied.
 */
#include "engine/render/text/TextMesh.h"

#include "engine/render/pictures/Picture.h"
#include "engine/scene/Classes.h"

COMPONENT(TextMesh);

const TextLayout& TextMesh::Layout() const {
  // The colour is no part of this test, since it is first applied in Draw and does not change the
  // layout.
  if (m_SetText == m_Text && m_SetSize == m_Size) return m_Layout;
  m_SetText = m_Text;
  m_SetSize = m_Size;
  m_Layout.SetText(m_Text, m_Size * PixelsPerUnit);
  m_Layout.Break(0, 1);
  return m_Layout;
}

void TextMesh::Draw(Batch& batch) {
  const TextLayout& layout = Layout();
  TextQuads quads;
  for (const auto& line : layout.Lines())
    quads.Add(layout, line.begin, line.end, {-line.width / 2, layout.Size().y / 2 + line.base}, 1, m_Color);
  const Matrix place = Place();
  for (auto& [texture, corners] : quads.parts) {
    for (Vertex& corner : corners) corner.position = Vector3(place * Vector4(corner.position / PixelsPerUnit, 1));
    // The indices count from 0 for each quad, so its four corners go in as a batch of their own.
    for (size_t i = 0; i < corners.size(); i += 4)
      batch.Triangles(texture, m_Material.get(), std::span(corners).subspan(i, 4),
                      std::array<uint16_t, 6>{0, 1, 2, 0, 2, 3});
  }
}

Bounds TextMesh::WorldBounds() const {
  const Vector2 half = Layout().Size() / (2 * PixelsPerUnit);
  return BoundsOf(Place(), {-half, half});
}
