/*
 * Splits closed outlines into floors and walls, and uses that split twice: OnWake makes colliders
 * from it, and Cut draws from it, so what looks like floor is also what one walks on. Cut goes
 * from back to front: fill, shade, stones, walls, and at last the floors with tufts, trim and lip.
 * Outlines have to run clockwise, since only an edge that leads to the right can be floor.
 */
#include "game/levels/scenery/Ground.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "game/actors/looks/FloorEffect.h"

COMPONENT(Ground);

namespace {

constexpr float SteepestFloor = 0.8f;  // up for one along
constexpr float ShadeDepth = 2.2f, SideWidth = 0.1f, LipWidth = 0.06f;
constexpr Vector2 StoneCell{2.4f, 1.3f};  // one loose stone at the most in each
constexpr float Joint = 0.12f;            // between laid ones
constexpr float StoneMargin = 0.15f, BelowTrim = 0.55f;
constexpr Vector2 TuftEvery{1.2f, 5.5f};

// An edge that leads left or straight up has no positive run and fails, which keeps out ceilings
// and walls. From 10,2 to 16,3.5 it rises 1.5, less than 6 * 0.8 = 4.8, and is floor.
bool IsFloor(Vector2 from, Vector2 to) { return std::abs(to.y - from.y) < (to.x - from.x) * SteepestFloor; }

bool Encloses(const std::vector<Slice>& slices, Vector2 point) {
  return std::ranges::any_of(slices, [point](const Slice& slice) {
    if (point.x < slice[0].x || point.x > slice[1].x) return false;
    const float along = (point.x - slice[0].x) / (slice[1].x - slice[0].x);
    return point.y > Lerp(slice[0].y, slice[1].y, along) && point.y < Lerp(slice[3].y, slice[2].y, along);
  });
}

Slice Corners(Vector2 low, Vector2 high) { return {low, {high.x, low.y}, high, {low.x, high.y}}; }

}

auto Ground::Stretches() const -> std::vector<Stretch> {
  std::vector<Stretch> stretches;
  for (const Outline& outline : m_Outlines) {
    const auto point = [&](size_t i) { return outline[i % outline.size()]; };
    const auto floorFrom = [&](size_t i) { return IsFloor(point(i), point(i + 1)); };
    // A closed outline must come back to the left, so it has an edge that isn't floor, and the
    // search ends there.
    size_t first = 0;
    while (floorFrom(first)) ++first;  // so that no floor is cut in two where the outline begins
    // Neighbouring stretches share their corner point. The bank in Ground.h gives the wall from
    // -4,-4 to -4,2, then the floor as far as 20,3.5, then the wall down and back to -4,-4.
    for (size_t i = first; i < first + outline.size(); ++i) {
      if (i == first || floorFrom(i) != stretches.back().floor) stretches.push_back({floorFrom(i), {point(i)}});
      stretches.back().points.push_back(point(i + 1));
    }
  }
  return stretches;
}

void Ground::OnWake() {
  for (const auto& [floor, points] : Stretches()) {
    // Made inactive, and switched on only when its layer, points and material are set.
    Object* part = Object::Create(floor ? "Floor" : "Wall", &Self(), false);
    part->m_Layer = Layers::Number(floor ? "Floor" : "Default");
    part->Add<EdgeCollider>()->SetPoints(points);
    if (floor) {
      part->Add<ObjStateTags>()->CurMaterial = m_MadeOf;
      part->Add<FloorEffect>()->VoiceList = m_Steps;
    }
    part->SetActive(true);
  }
}

void Ground::Cut(Sheet& sheet) const {
  Dice dice = OwnDice();
  const auto slices = SlicesOf(m_Outlines);
  sheet.Fill(m_Outlines, m_Fill);
  CutShade(sheet, slices);
  if (!m_Stones.empty() && !slices.empty()) CutStones(sheet, slices, dice);
  const auto stretches = Stretches();
  for (const auto& [floor, points] : stretches)
    if (!floor) sheet.Stroke(points, SideWidth, m_Side);
  for (const auto& [floor, points] : stretches)
    if (floor) CutFloor(sheet, points, dice);
}

void Ground::CutShade(Sheet& sheet, const std::vector<Slice>& slices) const {
  // The height from which it darkens, on the left and on the right of each slice. Where two meet, it is that of the
  // higher floor, so that no step shows down through the earth.
  std::vector<Vector2> light;
  for (const Slice& slice : slices) light.push_back({slice[3].y, slice[2].y});
  // Needs the slices in order of their left sides, for the inner loop stops at the first that
  // begins beyond this one's right side. Only slices that touch there and overlap in height share
  // their light.
  for (size_t i = 0; i < slices.size(); ++i)
    for (size_t next = i + 1; next < slices.size() && slices[next][0].x <= slices[i][1].x; ++next) {
      const Slice &here = slices[i], &there = slices[next];
      if (here[1].x == there[0].x && here[1].y < there[3].y && there[0].y < here[2].y)
        light[i].y = light[next].x = std::max(light[i].y, light[next].x);
    }

  const auto shade = [this](float y, float from) { return Lerp(m_Shade, m_Fill, (from - y) / ShadeDepth); };
  // The heights that part one side of a slice into three bands, kept between foot and top. With
  // foot -4, top 2 and light from a neighbour's 3.5 they are -4, 1.3, 2 and 2, so the last band is
  // flat.
  const auto cuts = [](float foot, float top, float from) {
    const auto inside = [&](float y) { return std::min(std::max(y, foot), top); };
    return std::array{foot, inside(from - ShadeDepth), inside(from), top};
  };
  for (size_t i = 0; i < slices.size(); ++i) {
    const auto& [lowLeft, lowRight, right, left] = slices[i];
    const auto onLeft = cuts(lowLeft.y, left.y, light[i].x), onRight = cuts(lowRight.y, right.y, light[i].y);
    for (size_t low = 0, high = 1; high < onLeft.size(); low = high++)
      sheet.Patch({{{left.x, onLeft[low]}, {right.x, onRight[low]}, {right.x, onRight[high]}, {left.x, onLeft[high]}}},
                  {shade(onLeft[low], light[i].x), shade(onRight[low], light[i].y), shade(onRight[high], light[i].y),
                   shade(onLeft[high], light[i].x)});
  }
}

void Ground::CutStones(Sheet& sheet, const std::vector<Slice>& slices, Dice& dice) const {
  Bounds all{slices[0][0], slices[0][0]};
  for (const Slice& slice : slices)
    for (const Vector2 corner : slice) all = {glm::min(all.min, corner), glm::max(all.max, corner)};
  const Vector2 cell = m_Courses ? m_Stones[0]->size / PixelsPerUnit + Joint : StoneCell;
  bool shifted = false;
  for (float y = all.min.y; y < all.max.y; y += cell.y, shifted = !shifted)
    for (float x = all.min.x + 2 * StoneMargin + (shifted ? cell.x / 2 : 0); x < all.max.x; x += cell.x) {
      if (dice.OneIn(m_Courses ? 3 : 2)) continue;
      const Picture& stone = *dice.OneOf(m_Stones);
      const Vector2 size = stone.size / PixelsPerUnit * (m_Courses ? 1 : dice.Between(0.35f, 1));
      Vector2 low(x, y);
      // Moves by no more than the cell leaves free, so a stone that fits its cell stays inside it.
      if (!m_Courses) low += (cell - size) * Vector2{dice.Between(0, 1), dice.Between(0, 1)};
      // A stone of 1 by 0.5 at 3,1 needs land at the corners from 2.85,0.85 to 4.15,2.05, with
      // more room above it than at the sides.
      const Slice room = Corners(low - StoneMargin, low + size + Vector2(StoneMargin, BelowTrim));
      if (std::ranges::all_of(room, [&](Vector2 corner) { return Encloses(slices, corner); }))
        sheet.Stamp(stone, Corners(low, low + size), m_StoneColor * Color{1, 1, 1, dice.Between(0.5f, 1)});
    }
}

void Ground::CutFloor(Sheet& sheet, const Outline& floor, Dice& dice) const {
  float nextTuft = floor[0].x + dice.Between(0.6f, TuftEvery.x * 2);
  for (size_t i = 0; i + 1 < floor.size(); ++i) {
    const Vector2 from = floor[i], to = floor[i + 1];
    // IsFloor lets through only edges that lead to the right, so the divisor is above zero.
    const auto at = [&](float x) { return Vector2(x, std::lerp(from.y, to.y, (x - from.x) / (to.x - from.x))); };
    for (; !m_Tufts.empty() && nextTuft < to.x; nextTuft += dice.Between(TuftEvery)) {
      const Picture& tuft = *dice.OneOf(m_Tufts);
      const Vector2 size = tuft.size / PixelsPerUnit * dice.Between(0.6f, 1), up(0, size.y);
      // A tuft must stand on one edge alone: 0.8 wide at 15.5, it would pass a bend at 16 and is
      // left out.
      if (nextTuft < from.x || nextTuft + size.x > to.x) continue;
      const Vector2 left = at(nextTuft), right = at(nextTuft + size.x);
      sheet.Stamp(tuft, {left, right, right + up, left + up}, m_TuftColor);
    }
    if (!m_Trim) continue;
    const Vector2 size = m_Trim->size / PixelsPerUnit, down(0, -size.y);
    // Tiles start at multiples of their width, counted from zero, so the pattern runs on over
    // bends. With width 2 and an edge from 3 to 8 the first tile starts at 2, and only its right
    // half, 0.5 to 1, is drawn, from 3 to 4.
    for (float tile = std::floor(from.x / size.x) * size.x; tile < to.x; tile += size.x) {
      const Vector2 left = at(std::max(tile, from.x)), right = at(std::min(tile + size.x, to.x));
      sheet.Stamp(*m_Trim, {left + down, right + down, right, left}, m_TrimColor, false,
                  Vector2(left.x - tile, right.x - tile) / size.x);
    }
  }
  sheet.Stroke(floor, LipWidth, m_Lip);
}
