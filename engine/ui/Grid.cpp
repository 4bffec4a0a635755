/*
 * Places the active children in cells, counted row by row from the chosen corner, then tells
 * FitSize how much space they take.
 */
#include "engine/ui/Grid.h"

#include "engine/scene/Classes.h"

COMPONENT(Grid);

void Grid::Arrange() {
  // One spacing is added because n cells have only n − 1 gaps: a width of 320 with cells of 100
  // and spacing 10 gives 330 / 110 = 3 columns, not 2.
  const float room = Self().Size().x - m_Padding.x - m_Padding.z + m_Spacing.x;
  const int fitting = int(room / std::max(m_CellSize.x + m_Spacing.x, 1.0f) + 0.001f);
  const int columns = m_Columns > 0 ? m_Columns : std::max(fitting, 1);
  Vector2 size = m_CellSize;
  if (m_Stretch) size.x = std::max(room / float(columns) - m_Spacing.x, 0.0f);
  const Vector2 step = size + m_Spacing;
  const bool right = m_Corner == Corner::UpperRight || m_Corner == Corner::LowerRight;
  const bool low = m_Corner == Corner::LowerLeft || m_Corner == Corner::LowerRight;

  int count = 0;
  for (Object* child : Self().Children()) {
    if (!child->Active()) continue;
    const Vector2 cell = step * Vector2(count % columns, count / columns);
    // Offsets count from the chosen corner, so they are negative from the right and the top.
    const Vector2 in(right ? -m_Padding.z - cell.x - size.x : m_Padding.x + cell.x,
                     low ? m_Padding.y + cell.y : -m_Padding.w - cell.y - size.y);
    RectPlace rect = child->Rect() ? *child->Rect() : RectPlace();
    rect.anchorMin = rect.anchorMax = {right, !low};
    rect.SetOffsets(in, in + size);
    child->SetRect(rect);
    ++count;
  }
  // A begun row counts whole: 7 children in 3 columns take 3 rows.
  const Vector2 cells(std::min(count, columns), count / columns + (count % columns != 0));
  const Vector2 padding(m_Padding.x + m_Padding.z, m_Padding.y + m_Padding.w);
  FitSize(Self(), m_Fit, glm::max(cells * step - m_Spacing, Vector2(0)) + padding);
}
