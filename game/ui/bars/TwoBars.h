#pragma once
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

/// How one of two bars stands.
struct BarState {
  BarState() = default;
  BarState(float width, Color from, Color to) : Width(width), From(from), To(to), CurColor(from) {}

  float CurPercent = 1;  // what it shows now
  float Width = 0;       // when it is full
  int AniTimes = 0;      // frames of its last change
  Color From, To, CurColor;
};

/// What HP bars are made of, of images or of sprites: a front that shows what is left, and a back that trails it.
template <class Part>
class TwoBars : public Component {
 public:
  Ref<Part> Front, Back;
  Color Front_From, Front_To, Back_From, Back_To;
  float m_CurPercent = 1;

  void Fields(auto& f) {
    f("Front", Front);
    f("Front_From", Front_From);
    f("Front_To", Front_To);
    f("Back", Back);
    f("Back_From", Back_From);
    f("Back_To", Back_To);
  }

 protected:
  /// After a loss the back flashes white, and in so many steps goes half the way to its own colour.
  Color FlashColor(int step, int steps) const {
    Color color = Lerp(Color(), Back_From, float(step) / float(2 * steps));
    color.a = 1;
    return color;
  }
};
