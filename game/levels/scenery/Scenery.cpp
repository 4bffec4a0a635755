/*
 * Each piece of scenery keeps a sheet that is cut when first asked for, and again when its
 * object's place has changed or, if it moves, for each drawing. Reach tells the cutters how wide
 * to go and OwnDice gives them chance that repeats. Distance sets an object back and enlarges it
 * to match.
 */
#include "game/levels/scenery/Scenery.h"

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"

COMPONENT(Distance);

namespace {

constexpr float CameraDistance = 60;
constexpr Vector2 HalfView{9.6f, 5.4f};  // by which the camera keeps off the edge of a place
constexpr Vector2 WidestView{13, 10};    // half of it: on a screen of 4:3, shaken, and zoomed out by a quarter

constexpr int MostCasts = 100'000;

float Shrinking(float depth) { return 1 + depth / CameraDistance; }

// The nearest object with an edge decides, beginning with this one. Without any, one view around
// the object counts as the place.
Bounds EdgeOfPlace(const Object& within) {
  for (const Object* above = &within; above; above = above->Parent())
    if (const Object* edge = above->TryChild("SceneRoot/Collider/Edge")) return edge->Get<EdgeCollider>().WorldBounds();
  return {Vector2(within.Position()) - HalfView, Vector2(within.Position()) + HalfView};
}

}

std::mt19937::result_type Dice::Cast() {
  if (++m_Casts > MostCasts) throw std::runtime_error("it is too large to be cut");
  return m_Source();
}

void Scenery::Draw(Batch& batch) {
  // An empty m_CutAt equals no version, so CutSheet has to cut.
  if (Moves()) m_CutAt.reset();
  CutSheet().Draw(batch);
}

const Sheet& Scenery::CutSheet() const {
  if (m_CutAt != Self().PlaceVersion()) {
    // Noted before the cut, so that one which throws isn't tried again until the place changes.
    m_CutAt = Self().PlaceVersion();
    m_Sheet.Begin(Self().ToWorld());
    Guard(Name(), [this] { Cut(m_Sheet); });
  }
  return m_Sheet;
}

Bounds Scenery::Reach() const {
  const Bounds edge = EdgeOfPlace(Self());
  const float depth = Self().Position().z;
  // The camera's middle stays HalfView inside the edge, and what it sees widens with depth: at 60
  // twice as far, so 26 - 9.6 = 16.4 units beyond each side.
  const Vector2 beyond = WidestView * Shrinking(depth) - HalfView;
  return {Self().ToLocal({edge.min - beyond, depth}), Self().ToLocal({edge.max + beyond, depth})};
}

Dice Scenery::OwnDice() const {
  const auto& all = Self().Components();
  unsigned seed = m_Seed * 100 + unsigned(std::ranges::find(all, this) - all.begin());
  for (const char letter : Self().Name()) seed = seed * 31 + uint8_t(letter);
  return Dice(seed);
}

void Distance::OnWake() {
  const float size = Shrinking(m_Depth);
  Self().SetLocalPosition({Vector2(Self().LocalPosition()) * size, m_Depth});
  Self().SetScale({size, size, 1});
  for (const Renderer* renderer : Self().GetAllBelow<Renderer>(Object::Inactive::Included))
    renderer->Self().m_Layer = Layers::Number("Parallax");
}
