#pragma once
#include <string>

#include "game/actors/ObjStateTags.h"
#include "game/levels/scenery/Scenery.h"

/// Solid land, drawn and collided with from the same outlines. When it wakes, each stretch that is flat enough to walk
/// on becomes a child with an edge collider on the layer Floor, and all between them walls on the layer Default.
///
/// The templates in Scenery/Ground say what it is made of; a place gives the outlines, and colours of its own:
///
///   <object name="Bank" template="Scenery/Ground/Turf">
///     <Ground outline="-4,-4 -4,2 10,2 16,3.5 20,3.5 20,-4" fill="#15162F"/>
///   </object>
///
/// It should reach four units beyond the edge of the place, which a tall screen or a shaken camera looks over.
class Ground final : public Scenery {
 public:
  Ground() : Scenery(GroundOrder) {}

  void OnWake() override;
  void Fields(auto& f) {
    Scenery::Fields(f);
    f("outline", m_Outlines);
    f("steps", m_Steps);
    f("material", m_MadeOf);
    f("fill", m_Fill);
    f("shade", m_Shade);
    f("side", m_Side);
    f("lip", m_Lip);
    f("trim", m_Trim);
    f("trimColor", m_TrimColor);
    f("stones", m_Stones);
    f("stoneColor", m_StoneColor);
    f("courses", m_Courses);
    f("tufts", m_Tufts);
    f("tuftColor", m_TuftColor);
  }

 private:
  /// A part of an outline that is all floor, or all wall and ceiling.
  struct Stretch {
    bool floor;
    Outline points;
  };
  std::vector<Stretch> Stretches() const;

  void Cut(Sheet& sheet) const override;
  void CutShade(Sheet& sheet, const std::vector<Slice>& slices) const;
  void CutStones(Sheet& sheet, const std::vector<Slice>& slices, Dice& dice) const;
  void CutFloor(Sheet& sheet, const Outline& floor, Dice& dice) const;

  Outlines m_Outlines;
  std::vector<std::string> m_Steps;  // their sounds
  EMaterial m_MadeOf = EMaterial::None;

  Color m_Fill;
  Color m_Shade;                    // just below floors
  Color m_Side;                     // the line along walls
  Color m_Lip;                      // the line along floors: the brightest of them, for that is where one stands
  std::shared_ptr<Picture> m_Trim;  // hangs from floors, again and again
  Color m_TrimColor;
  std::vector<std::shared_ptr<Picture>> m_Stones;  // lie inside
  Color m_StoneColor;
  bool m_Courses = false;                         // as a mason lays them
  std::vector<std::shared_ptr<Picture>> m_Tufts;  // stand on floors
  Color m_TuftColor;
};
