/*
 * Pictures are chosen and placed by the object's own dice at the first cut, then kept. Cut stamps
 * them again from m_Placed, so a prop that moves changes with the time alone and not by new casts.
 * Row replaces only the points, through the virtual Points.
 */
#include "game/levels/scenery/Prop.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/levels/scenery/Ridge.h"

COMPONENT(Prop);
COMPONENT(Row);

namespace {
constexpr float WindSpeed = 1.3f, WindWave = 0.7f;  // radians a second, and a unit
constexpr float Closest = 0.1f;
}

void Prop::Place() const {
  Dice dice = OwnDice();
  m_Reach = Reach();
  for (const Vector2 point : Points(dice)) {
    const Picture* picture = dice.OneOf(m_Pictures).get();
    // A vary of 0.2 gives factors from 0.8 to 1.2.
    Vector2 size = picture->size / PixelsPerUnit * m_Stretch * m_Size * dice.Between(1 - m_Vary, 1 + m_Vary);
    if (m_Vary > 0 && dice.OneIn(2)) size.x = -size.x;
    m_Placed.push_back({picture, point, size});
  }
}

void Prop::Cut(Sheet& sheet) const {
  if (m_Placed.empty() && !m_Pictures.empty()) Place();
  // Each movement counts from its last whole round, or it would go by jerks after days.
  const auto moved = [](float speed, float round) { return float(std::fmod(speed * Time::Now(), round)); };
  const float angle = Radians(m_Angle + moved(m_Turns, 360)), wind = moved(WindSpeed, 2 * Pi);
  const float drift = moved(m_Drifts, m_Reach.Size().x);
  const Vector2 right(std::cos(angle), std::sin(angle)), up(-right.y, right.x);
  const float below = m_Hold == PropHold::Foot ? 0 : m_Hold == PropHold::Middle ? 0.5f : 1;
  for (auto [picture, point, size] : m_Placed) {
    const Vector2 across = right * size.x;
    // The bend follows the x where the picture was placed, before any drift, so it doesn't jump
    // when the picture comes round.
    const Vector2 along = (up + right * m_Sway * std::sin(wind + point.x * WindWave)) * size.y;
    if (m_Drifts != 0) {
      // With a reach from -10 to 10, x 9 and drift 3 make 1.1 laps, so the picture stands at -8.
      // Taking off the floor also brings negative laps back inside.
      const float laps = (point.x + drift - m_Reach.min.x) / m_Reach.Size().x;
      point.x = m_Reach.min.x + (laps - std::floor(laps)) * m_Reach.Size().x;
    }
    const Vector2 corner = point - across * 0.5f - along * below;
    sheet.Stamp(*picture, {corner, corner + across, corner + across + along, corner + along}, m_Color, m_Glows);
  }
}

Outline Row::Points(Dice& dice) const {
  Outline line = m_At;
  if (line.empty()) {
    const Ridge* ridge = Self().TryGet<Ridge>();
    line = ridge ? ridge->Crest() : Outline{{Reach().min.x, 0}, {Reach().max.x, 0}};
  }
  Outline points;
  float x = line[0].x;
  // x runs on from one stretch to the next, so the distances hold across corners. Stretches that
  // don't run to the right get no points.
  for (size_t i = 0; i + 1 < line.size(); ++i)
    for (const Vector2 from = line[i], to = line[i + 1]; x <= to.x && from.x < to.x;) {
      points.push_back({x, Lerp(from.y, to.y, (x - from.x) / (to.x - from.x)) + dice.Between(m_Lift)});
      // Without Closest, a range of 0 would never bring x to the end.
      x += std::max(dice.Between(m_Every), Closest);
    }
  return points;
}
