#include "engine/ui/Image.h"

#include <glm/geometric.hpp>

#include "engine/scene/Classes.h"
#include "engine/ui/Painter.h"

COMPONENT(Image);
COMPONENT(RawImage);

void Image::Draw(Painter& painter) const {
  if (!m_Picture) return;
  if (m_Type == Type::Sliced) return DrawSliced(painter);
  if (m_Type == Type::FillRound && m_FillAmount < 1) return DrawRound(painter);

  Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  if (m_Type == Type::FillLeft) {
    rect.max.x = Lerp(rect.min.x, rect.max.x, m_FillAmount);
    uv.max.x = Lerp(uv.min.x, uv.max.x, m_FillAmount);
  } else if (m_Type == Type::FillRight) {
    rect.min.x = Lerp(rect.max.x, rect.min.x, m_FillAmount);
    uv.min.x = Lerp(uv.max.x, uv.min.x, m_FillAmount);
  }
  if (rect.min.x < rect.max.x) painter.Quad(m_Picture->texture.get(), rect, uv, Color());
}

void Image::DrawSliced(Painter& painter) const {
  const Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  Vector4 border = m_Picture->border;
  const Vector2 both(border.x + border.z, border.y + border.w);
  const Vector2 shrink = glm::min(Vector2(1), rect.Size() / glm::max(both, Vector2(1)));  // where there is no room
  const Vector4 drawn = border * Vector4(shrink, shrink);
  const Vector2 pixel = uv.Size() / glm::max(m_Picture->size, Vector2(1));
  border *= Vector4(pixel, pixel);

  const float x[] = {rect.min.x, rect.min.x + drawn.x, rect.max.x - drawn.z, rect.max.x};
  const float y[] = {rect.min.y, rect.min.y + drawn.y, rect.max.y - drawn.w, rect.max.y};
  const float u[] = {uv.min.x, uv.min.x + border.x, uv.max.x - border.z, uv.max.x};
  const float v[] = {uv.min.y, uv.min.y + border.y, uv.max.y - border.w, uv.max.y};
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 3; ++j)
      if (x[i] < x[i + 1] && y[j] < y[j + 1])
        painter.Quad(m_Picture->texture.get(), {{x[i], y[j]}, {x[i + 1], y[j + 1]}}, {{u[i], v[j]}, {u[i + 1], v[j + 1]}},
                     Color());
}

/// A fan from the middle over the corners that the hand has passed.
void Image::DrawRound(Painter& painter) const {
  const Bounds rect = Self().LocalBounds(), uv = m_Picture->uv;
  std::vector<Vertex> fan;
  const auto add = [&](Vector2 part) {  // of the rectangle, −1 to 1
    part = (part + 1.0f) / 2.0f;
    fan.push_back({Vector3(rect.min + part * rect.Size(), 0), uv.min + part * uv.Size(), Color()});
  };
  add({0, 0});
  add({0, 1});
  const Vector2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  for (int i = 0; i < 4 && m_FillAmount > (2 * i + 1) / 8.0f; ++i) add(corners[i]);
  const float angle = 2 * Pi * m_FillAmount;
  const Vector2 hand(std::sin(angle), std::cos(angle));
  add(hand / std::max(std::abs(hand.x), std::abs(hand.y)));

  std::vector<uint16_t> indices;
  for (size_t i = 2; i < fan.size(); ++i) indices.insert(indices.end(), {0, uint16_t(i - 1), uint16_t(i)});
  if (m_FillAmount > 0) painter.Triangles(m_Picture->texture.get(), fan, indices);
}

void RawImage::Draw(Painter& painter) const {
  if (m_Texture) painter.Quad(m_Texture.get(), Self().LocalBounds(), {{0, 0}, {1, 1}}, Color());
}
