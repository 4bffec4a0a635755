/*
 * A skyline is cast from valley to top to valley until it passes the right end of the reach, then
 * filled down to the foot and below it with mist. Crest is the one source of the line: Cut draws
 * it, and others may ask for it to stand things on. Peaks get snow and light on each top, the
 * other forms a lit edge.
 */
#include "game/levels/scenery/Ridge.h"

#include "engine/scene/Classes.h"

COMPONENT(Ridge);

namespace {
constexpr int CurveStretches = 10;  // of one flank
constexpr float Narrowest = 0.5f, LitEdge = 0.07f;
}

Outline Ridge::Crest() const {
  const Bounds reach = Reach();
  // Fresh dice at each call give the same line again, so whatever stands on the crest fits what
  // Cut draws.
  Dice dice = OwnDice();
  const auto valley = [&] { return m_Foot + m_Height.x * dice.Between(0.25f, 0.7f); };
  Outline crest{{reach.min.x, valley()}};

  // from a valley up to a top, or down again
  const auto flank = [&](Vector2 to) {
    const Vector2 from = crest.back();
    const bool rises = to.y > from.y;
    if (m_Form == RidgeForm::Terraces) {
      const float ledge = std::lerp(from.y, to.y, dice.Between(0.35f, 0.65f));
      // From 0,0 up to 10,4 with the ledge at 2, this gives 2,0 then 2.6,2 then 6,2 then 6.6,4,
      // and the end follows below.
      for (const auto& [part, y] : {std::pair(0.2f, from.y), {0.26f, ledge}, {0.6f, ledge}, {0.66f, to.y}})
        crest.push_back({std::lerp(from.x, to.x, part), y});
    } else if (m_Form != RidgeForm::Peaks) {
      for (int i = 1; i < CurveStretches; ++i) {
        // up counts from the valley on both flanks, so a way down mirrors a way up, while the
        // points still run from left to right.
        const float t = float(i) / CurveStretches, up = rises ? t : 1 - t;
        // a tower's corners crowd where it bends: at its shoulder
        const float across = m_Form == RidgeForm::Hills ? up : 0.35f * std::sqrt(up) + 0.65f * std::pow(up, 4.0f);
        const float high =
            m_Form == RidgeForm::Hills ? (1 - std::cos(up * Pi)) / 2 : std::pow(std::sin(up * Pi / 2), 2.5f);
        const Vector2 low = rises ? from : to, top = rises ? to : from;
        crest.push_back({std::lerp(low.x, top.x, across), std::lerp(low.y, top.y, high)});
      }
    }
    crest.push_back(to);
  };
  while (crest.back().x < reach.max.x) {
    // Narrowest keeps the loop going forward when the width range is 0. The last valley may lie
    // beyond the reach.
    const float left = crest.back().x, width = std::max(dice.Between(m_Width), Narrowest);
    flank({left + width * dice.Between(0.4f, 0.6f), m_Foot + dice.Between(m_Height)});
    flank({left + width, valley()});
  }
  return crest;
}

void Ridge::Cut(Sheet& sheet) const {
  if (m_Colors.empty()) return;
  const Outline crest = Crest();
  const Color mist = m_Colors.back();
  const float left = crest.front().x, right = crest.back().x, bottom = std::min(Reach().min.y, m_Foot);
  Outline area = crest;
  // The crest runs to the right, so closing it from right to left along the foot makes the outline
  // clockwise, as Fill expects.
  area.insert(area.end(), {{right, m_Foot}, {left, m_Foot}});
  sheet.Fill(area, {m_Colors.front(), m_Foot + m_Height.y, mist, m_Foot});
  sheet.Patch({{{left, bottom}, {right, bottom}, {right, m_Foot}, {left, m_Foot}}}, {mist, mist, mist, mist});

  // Peaks add no points between valley and top, so every odd index is a top with a valley on
  // either side.
  if (m_Form == RidgeForm::Peaks)
    for (size_t i = 1; i + 1 < crest.size(); i += 2) DressPeak(sheet, crest[i - 1], crest[i], crest[i + 1]);
  else if (m_Light.a > 0)
    sheet.Stroke(crest, LitEdge, m_Light);
}

void Ridge::DressPeak(Sheet& sheet, Vector2 left, Vector2 top, Vector2 right) const {
  // a point so far down from the top, and so far from the left flank to the right one
  const auto at = [&](float down, float across) { return Lerp(Lerp(top, left, down), Lerp(top, right, down), across); };
  if (m_Snow.a > 0)
    sheet.Fill({top, at(0.4f, 1), at(0.33f, 0.78f), at(0.52f, 0.6f), at(0.36f, 0.45f), at(0.48f, 0.26f), at(0.34f, 0)},
               m_Snow);
  // The light has faded out at the height of the higher valley.
  if (m_Light.a > 0)
    sheet.Fill({top, right, at(1, 0.62f), at(0.7f, 0.5f), at(0.55f, 0.64f), at(0.3f, 0.42f)},
               {m_Light, top.y, m_Light * Color{1, 1, 1, 0}, std::max(left.y, right.y)});
}
