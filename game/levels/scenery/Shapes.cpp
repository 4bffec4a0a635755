/*
 * Four kinds of scenery turn a few fields into areas on the sheet: bands of colour across the
 * reach, stacked discs, free outlines, and sagging ropes with pictures. None of them casts dice or
 * moves, so each sheet lasts until its object's place changes. Within one Cut, what is added later
 * covers what came before.
 */
#include "game/levels/scenery/Shapes.h"

#include "engine/scene/Classes.h"

COMPONENT(Wash);
COMPONENT(Halo);
COMPONENT(Cutout);
COMPONENT(Garland);

namespace {
constexpr int DiscCorners = 72, RopeStretches = 12;
constexpr float RopeWidth = 0.03f;
constexpr float SkyBeyond = 0.2f;  // of its width, to each side: a wide fight sees past all else
}

void Wash::Cut(Sheet& sheet) const {
  // A colour without a height, or a height without a colour, is left out.
  const size_t count = std::min(m_Colors.size(), m_Heights.size());
  if (count == 0) return;
  Bounds reach = Reach();
  const Vector2 more(SkyBeyond * reach.Size().x, 0);
  reach = {reach.min - more, reach.max + more};
  // Bands of no height or upside down are skipped, as when the first height lies above the reach.
  const auto band = [&](float top, Color high, float foot, Color low) {
    if (top > foot && (high.a > 0 || low.a > 0))
      sheet.Patch({{{reach.min.x, foot}, {reach.max.x, foot}, {reach.max.x, top}, {reach.min.x, top}}},
                  {low, low, high, high});
  };
  if (!m_Surface) band(reach.max.y, m_Colors[0], m_Heights[0], m_Colors[0]);
  for (size_t i = 0; i + 1 < count; ++i) band(m_Heights[i], m_Colors[i], m_Heights[i + 1], m_Colors[i + 1]);
  band(m_Heights[count - 1], m_Colors[count - 1], reach.min.y, m_Colors[count - 1]);
}

void Halo::Cut(Sheet& sheet) const {
  Outline disc(DiscCorners);
  for (const Vector2 middle : m_At)
    for (const float radius : m_Radii) {
      // mirrored, so that upper and lower corners share their upright cuts
      for (size_t i = 0; i <= DiscCorners / 2; ++i) {
        // Corner 0 is the left end, 18 the top and 36 the right end, so the disc runs clockwise as
        // Fill expects.
        const float angle = 2 * Pi * float(i) / DiscCorners;
        const Vector2 way = Vector2(-std::cos(angle), std::sin(angle)) * radius;
        disc[(DiscCorners - i) % DiscCorners] = middle + Vector2(way.x, -way.y);
        disc[i] = middle + way;
      }
      sheet.Fill(disc, m_Color);
    }
}

void Cutout::Cut(Sheet& sheet) const {
  if (m_Outlines.empty() || m_Colors.empty()) return;
  // One shading spans all outlines together, so separate shapes at the same height get the same
  // colour. Reading [0][0] needs a point there; FromText refuses outlines of fewer than three.
  float top = m_Outlines[0][0].y, foot = top;
  for (const Outline& outline : m_Outlines)
    for (const Vector2 point : outline) top = std::max(top, point.y), foot = std::min(foot, point.y);
  sheet.Fill(m_Outlines, {m_Colors.front(), top, m_Colors.back(), foot});
}

void Garland::Cut(Sheet& sheet) const {
  for (size_t i = 0; i + 1 < m_At.size(); ++i) {
    // The factor 4 makes the drop exactly m_Sag in the middle, where t * (1 - t) is 0.25, and
    // nothing at the ends.
    const auto along = [&](float t) { return Lerp(m_At[i], m_At[i + 1], t) - Vector2(0, 4 * m_Sag * t * (1 - t)); };
    Outline rope;
    for (int step = 0; step <= RopeStretches; ++step) rope.push_back(along(float(step) / RopeStretches));
    sheet.Stroke(rope, RopeWidth, m_Rope);
    if (!m_Picture || m_Every <= 0) continue;
    const Vector2 size = m_Picture->size * (m_Size / PixelsPerUnit);
    // Over 8 units, an every of 1.5 gives 5 pictures, spread evenly at t 0.1, 0.3, 0.5, 0.7 and
    // 0.9. A stretch shorter than m_Every gets none.
    const int count = int(std::abs(m_At[i + 1].x - m_At[i].x) / m_Every);
    for (int n = 0; n < count; ++n) {
      // The middle of the picture's upper edge lies on the rope.
      const Vector2 corner = along((float(n) + 0.5f) / float(count)) - Vector2(size.x / 2, size.y);
      sheet.Stamp(*m_Picture, {corner, corner + Vector2(size.x, 0), corner + size, corner + Vector2(0, size.y)},
                  m_Color);
    }
  }
}
