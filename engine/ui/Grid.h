#pragma once
#include "engine/ui/Widget.h"

/// Lays its active children out in rows of cells, in their order.
class Grid : public Widget {
 public:
  enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };

  Vector2 CellSize() const { return m_CellSize; }
  void SetCellSize(Vector2 size) { Change(m_CellSize, size); }
  Vector2 Spacing() const { return m_Spacing; }

  void Arrange() override;

  void Fields(auto& f) {
    f("cell", m_CellSize);
    f("spacing", m_Spacing);
    f("padding", m_Padding);
    f("corner", m_Corner);
    f("columns", m_Columns);
    f("stretch", m_Stretch);
    f("fit", m_Fit);
  }

 private:
  Vector2 m_CellSize{100, 100};
  Vector2 m_Spacing{0, 0};
  Vector4 m_Padding{0, 0, 0, 0};        // left, bottom, right, top
  Corner m_Corner = Corner::UpperLeft;  // where the first one stands
  int m_Columns = 0;                    // 0: as many as there is room for
  bool m_Stretch = false;               // a row's cells become so wide that they fill it
  Fit m_Fit = Fit::None;
};
ENUM_NAMES(Grid::Corner, UpperLeft, UpperRight, LowerLeft, LowerRight)
