#include "engine/ui/Grid.h"

#include "engine/scene/Classes.h"

COMPONENT(Grid);

void Grid::Arrange() {
  const Vector2 step = m_CellSize + m_Spacing;
  const float room = Self().Size().x - m_Padding.x - m_Padding.z + m_Spacing.x;
  const int columns = m_Columns > 0 ? m_Columns : std::max(int(room / std::max(step.x, 1.0f) + 0.001f), 1);
  const bool right = m_Corner == Corner::UpperRight || m_Corner == Corner::LowerRight;
  const bool low = m_Corner == Corner::LowerLeft || m_Corner == Corner::LowerRight;

  int count = 0;
  for (Object* child : Self().Children()) {
    if (!child->Active()) continue;
    const Vector2 cell = step * Vector2(count % columns, count / columns);
    const Vector2 in(right ? -m_Padding.z - cell.x - m_CellSize.x : m_Padding.x + cell.x,
                     low ? m_Padding.y + cell.y : -m_Padding.w - cell.y - m_CellSize.y);
    RectPlace rect = child->Rect() ? *child->Rect() : RectPlace();
    rect.anchorMin = rect.anchorMax = {right, !low};
    rect.SetOffsets(in, in + m_CellSize);
    child->SetRect(rect);
    ++count;
  }
  const Vector2 cells(std::min(count, columns), count / columns + (count % columns != 0));
  const Vector2 padding(m_Padding.x + m_Padding.z, m_Padding.y + m_Padding.w);
  FitSize(Self(), m_Fit, glm::max(cells * step - m_Spacing, Vector2(0)) + padding);
}
