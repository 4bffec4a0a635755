/*
 * Turns a picture or texture into quads over the widget's rectangle and hands them to the painter.
 * Draw sends sliced and partly filled round pictures to methods of their own; the rest becomes a
 * single quad. A fill from the side cuts the rectangle and the part of the texture alike, so the
 * picture is cropped rather than squeezed.
 */
#include "engine/ui/Image.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "engine/ui/Painter.h"

COMPONENT(Image);
COMPONENT(RawImage);

void Image::Draw(Painter& painter) const {
  if (!m_Picture) return;
  if (m_Type == Type::Sliced) return DrawSliced(painter);
  if (IsFilled() && m_FillAmount == 0) return;
  // A full round needs no pieces and goes on to the plain quad below.
  if (m_Type == Type::FillRound && m_FillAmount < 1) return DrawRound(painter);

  Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  if (m_Type == Type::FillLeft) {
    rect.max.x = Lerp(rect.min.x, rect.max.x, m_FillAmount);
    uv.max.x = Lerp(uv.min.x, uv.max.x, m_FillAmount);
  } else if (m_Type == Type::FillRight) {
    rect.min.x = Lerp(rect.max.x, rect.min.x, m_FillAmount);
    uv.min.x = Lerp(uv.max.x, uv.min.x, m_FillAmount);
  }
  painter.Quad(m_Picture->texture.get(), rect, uv, Color());
}

void Image::DrawSliced(Painter& painter) const {
  const Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  Vector4 border = m_Picture->border;
  const Vector2 both(border.x + border.z, border.y + border.w);
  // Borders of 30 and 30 in a width of 40 shrink by 40 / 60 to 20 each, so that they don't cross.
  // The lower bound of 1 avoids a division by zero.
  const Vector2 shrink = glm::min(Vector2(1), rect.Size() / glm::max(both, Vector2(1)));  // where there is no room
  const Vector4 drawn = border * Vector4(shrink, shrink);
  const Vector2 pixel = uv.Size() / glm::max(m_Picture->size, Vector2(1));
  // Pixels become texture coordinates only after drawn was taken from them. They stay unshrunk, so
  // a squeezed border still shows whole.
  border *= Vector4(pixel, pixel);

  const float x[] = {rect.min.x, rect.min.x + drawn.x, rect.max.x - drawn.z, rect.max.x};
  const float y[] = {rect.min.y, rect.min.y + drawn.y, rect.max.y - drawn.w, rect.max.y};
  const float u[] = {uv.min.x, uv.min.x + border.x, uv.max.x - border.z, uv.max.x};
  const float v[] = {uv.min.y, uv.min.y + border.y, uv.max.y - border.w, uv.max.y};
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j)
      if (x[i] < x[i + 1] && y[j] < y[j + 1])
        painter.Quad(m_Picture->texture.get(), {{x[i], y[j]}, {x[i + 1], y[j + 1]}},
                     {{u[i], v[j]}, {u[i + 1], v[j + 1]}}, Color());
}

/// Pieces from the middle to the corners that the hand has passed, and to the hand.
void Image::DrawRound(Painter& painter) const {
  const Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  const auto corner = [&](Vector2 part) -> Vertex {  // −1 to 1 over the rectangle
    part = (part + 1.0f) / 2.0f;
    return {Vector3(rect.min + part * rect.Size(), 0), uv.min + part * uv.Size(), Color()};
  };
  const float angle = 2 * Pi * m_FillAmount;
  Vector2 hand(std::sin(angle), std::cos(angle));
  // Stretches the hand to the edge of the square: at an eighth, (0.71, 0.71) becomes (1, 1).
  hand /= std::max(std::abs(hand.x), std::abs(hand.y));

  const Vector2 corners[] = {{0, 1}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  std::vector<Vertex> quads;
  for (int i = 0; i < 5; ++i) {
    // The corners are passed at 1/8, 3/8, 5/8 and 7/8. At 0.5 the third piece is the last and ends
    // at (0, −1). With i == 4 there is no further corner to read.
    const bool last = i == 4 || m_FillAmount <= float(2 * i + 1) / 8;
    const Vertex end = corner(last ? hand : corners[i + 1]);
    // A triangle given as a quad: with its end doubled, the first of the two triangles is empty.
    quads.insert(quads.end(), {corner({0, 0}), end, end, corner(corners[i])});
    if (last) break;
  }
  painter.Quads(m_Picture->texture.get(), quads);
}

void RawImage::Draw(Painter& painter) const {
  if (m_Texture) painter.Quad(m_Texture.get(), Self().LocalBounds(), {{0, 0}, {1, 1}}, Color());
}
