#pragma once
#include "engine/base/Enum.h"
#include "engine/physics/Collider.h"
#include "game/levels/scenery/Scenery.h"

/// Where a picture is held: it stands, floats or hangs.
enum class PropHold { Foot, Middle, Top };
ENUM_NAMES(PropHold, Foot, Middle, Top)

/// A piece of the kit at one or several points. Most pieces are white and grey, and take the colour of their place and
/// distance.
///
///   <Prop picture="Scenery/Plants/Pine" at="8,2 43,3" size="1.2" color="#222550"/>
///   <Prop picture="Scenery/Built/Wheel" at="30,5" hold="Middle" turns="-12"/>
class Prop : public Scenery {
 public:
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("picture", m_Pictures);
    f("at", m_At);
    f("hold", m_Hold);
    f("size", m_Size);
    f("stretch", m_Stretch);
    f("vary", m_Vary);
    f("angle", m_Angle);
    f("color", m_Color);
    f("glows", m_Glows);
    f("sway", m_Sway);
    f("turns", m_Turns);
    f("drifts", m_Drifts);
  }

 protected:
  virtual Outline Points(Dice&) const { return m_At; }

  PointList m_At;

 private:
  struct Placed {
    const Picture* picture;
    Vector2 point, size;
  };
  void Place() const;
  void Cut(Sheet& sheet) const override;
  bool Moves() const override { return m_Sway != 0 || m_Turns != 0 || m_Drifts != 0; }

  std::vector<std::shared_ptr<Picture>> m_Pictures;  // to choose from
  PropHold m_Hold = PropHold::Foot;
  float m_Size = 1;
  Vector2 m_Stretch{1, 1};  // x −1 mirrors it
  float m_Vary = 0;         // by this part of the size, either way; and then every other one is mirrored
  float m_Angle = 0;
  Color m_Color;
  bool m_Glows = false;
  float m_Sway = 0;    // how far the wind bends it, as a part of its height
  float m_Turns = 0;   // degrees a second
  float m_Drifts = 0;  // units a second; what leaves the place on one side comes back on the other

  mutable std::vector<Placed> m_Placed;
  mutable Bounds m_Reach;
};

/// Props one after the other, at distances chosen from a range: along the line of its points, else on the ridge that
/// its object carries, else at one height from one end of the place to the other. It may lift them by chance.
///
///   <Row picture="Scenery/Plants/Reeds" at="0,2 16,2" every="1,3" vary="0.2" sway="0.04"/>
///   <Row picture="Scenery/Land/Cloud" lift="2,5" every="6,12" drifts="0.1"/>
class Row final : public Prop {
 public:
  void Fields(auto& f) {
    Prop::Fields(f);
    f("every", m_Every);
    f("lift", m_Lift);
  }

 private:
  Outline Points(Dice& dice) const override;

  Vector2 m_Every{2, 4};
  Vector2 m_Lift{0, 0};
};
