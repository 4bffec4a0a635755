#pragma once
#include "engine/physics/Collider.h"

/// The look of a thing of any height: copies of a piece that is one unit high, one upon the other, as far as a collider
/// reaches.
class StackedLook : public Component {
 public:
  /// Once, when the thing has its size and stands upright.
  void OnLate() override;

  void Fields(auto& f) {
    f("m_Piece", m_Piece);
    f("m_Along", m_Along);
  }

 private:
  Ref<Object> m_Piece;
  Ref<Collider> m_Along;
};
