#pragma once
#include "engine/physics/Collider.h"
#include "game/levels/scenery/Scenery.h"

/// Colour from one end of the place to the other: sky, water, mist, the wall of a room. Each colour has its height,
/// from above to below, and the last goes on for ever. So does the first, unless there is a surface.
///
///   <Wash colors="#1D2049,#57528B" heights="6,-2"/>
///   <Wash colors="#3A5F73,#122A3A" heights="1.3,-1" surface="true"/>
class Wash final : public Scenery {
 public:
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("colors", m_Colors);
    f("heights", m_Heights);
    f("surface", m_Surface);
  }

 private:
  void Cut(Sheet& sheet) const override;

  std::vector<Color> m_Colors;
  std::vector<float> m_Heights;
  bool m_Surface = false;
};

/// Discs on top of each other around a light, which a sheer colour makes brighter towards the middle.
///
///   <Halo at="5,3" radii="7,5,3.4,2.2" color="#C9B8F018"/>
class Halo final : public Scenery {
 public:
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("at", m_At);
    f("radii", m_Radii);
    f("color", m_Color);
  }

 private:
  void Cut(Sheet& sheet) const override;

  PointList m_At;
  std::vector<float> m_Radii;
  Color m_Color;
};

/// Any shapes that nobody touches: the back of a cave, a beam, a ray of light. Of two colours the second is at the
/// foot.
///
///   <Cutout outline="30,2 30,8 38,8 38,2" colors="#2A2D5C,#1B1D3C"/>
class Cutout final : public Scenery {
 public:
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("outline", m_Outlines);
    f("colors", m_Colors);
  }

 private:
  void Cut(Sheet& sheet) const override;

  Outlines m_Outlines;
  std::vector<Color> m_Colors{Color()};
};

/// A rope from each point to the next, sagging, with pictures that hang on it.
///
///   <Garland at="4,9 12,10 20,9" sag="1" picture="Scenery/Lantern/lantern" every="1.6"/>
class Garland final : public Scenery {
 public:
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("at", m_At);
    f("sag", m_Sag);
    f("rope", m_Rope);
    f("picture", m_Picture);
    f("color", m_Color);
    f("size", m_Size);
    f("every", m_Every);
  }

 private:
  void Cut(Sheet& sheet) const override;

  PointList m_At;
  float m_Sag = 0.8f;
  Color m_Rope{0, 0, 0, 0.6f};
  std::shared_ptr<Picture> m_Picture;
  Color m_Color;
  float m_Size = 1, m_Every = 1.5f;
};
