#pragma once
#include "engine/base/Enum.h"
#include "game/levels/scenery/Scenery.h"

enum class RidgeForm { Hills, Peaks, Towers, Terraces };
ENUM_NAMES(RidgeForm, Hills, Peaks, Towers, Terraces)

/// A skyline from one end of the place to the other, with all that lies below it. Of two colours the second is the mist
/// at its foot. Heights count from the foot; they and the widths are ranges to choose from.
///
///   <Ridge form="Peaks" foot="-2" height="2,4" width="4,7" colors="#46487F,#57528B" light="#FFFFFF10"/>
class Ridge final : public Scenery {
 public:
  /// From left to right.
  Outline Crest() const;

  void Fields(auto& f) {
    Scenery::Fields(f);
    f("form", m_Form);
    f("foot", m_Foot);
    f("height", m_Height);
    f("width", m_Width);
    f("colors", m_Colors);
    f("light", m_Light);
    f("snow", m_Snow);
  }

 private:
  void Cut(Sheet& sheet) const override;
  void DressPeak(Sheet& sheet, Vector2 left, Vector2 top, Vector2 right) const;

  RidgeForm m_Form = RidgeForm::Hills;
  float m_Foot = 0;
  Vector2 m_Height{1, 2}, m_Width{5, 9};
  std::vector<Color> m_Colors{Color()};
  Color m_Light{1, 1, 1, 0};  // on the right side of peaks, and along the crest of the other forms
  Color m_Snow{1, 1, 1, 0};   // on peaks
};
