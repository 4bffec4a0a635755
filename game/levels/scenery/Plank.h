#pragma once
#include "game/levels/scenery/Scenery.h"

/// Wood to stand on, which she jumps through from below and can drop through. It lies with the middle of its upper side
/// at its point, on two legs that are long enough to end in the ground, or on none.
///
///   <Plank at="13.7,5.2" length="3" legs="4"/>
class Plank final : public Scenery {
 public:
  Plank() : Scenery(PlankOrder) {}

  void OnWake() override;
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("at", m_At);
    f("length", m_Length);
    f("legs", m_Legs);
    f("color", m_Color);
  }

 private:
  void Cut(Sheet& sheet) const override;

  Vector2 m_At{0, 0};
  float m_Length = 3, m_Legs = 0;
  Color m_Color;  // a tint
};

/// Unseen walls at the left and right end of the edge collider beside it, so that nobody walks out of the picture where
/// the road goes on.
class Fence final : public Component {
 public:
  void OnWake() override;
};
