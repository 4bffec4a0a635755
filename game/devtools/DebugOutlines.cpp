/*
 * Draws the developers' layer of lines by walking the tree of objects from its roots on every
 * draw. For each active object it outlines the enabled colliders, then adds dots and the lines to
 * related things; ColorOf decides what an outline's colour says. One screen frame around a point
 * near the pointer comes last. PathTracer is separate: it collects positions when Trace is called
 * and draws them as paths.
 */
#include "game/devtools/DebugOutlines.h"

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/shapes/Lines.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/actors/motion/ActionPhysics2D.h"
#include "game/core/MacroDetermine.h"
#include "game/flow/LaunchOptions.h"
#include "game/levels/interactables/InteractOperateRegionEvent.h"
#include "game/levels/interactables/Point.h"
#include "game/monsters/MonsterObject.h"
#include "game/presentation/audio/TickMusicControl.h"

COMPONENT(DebugOutlines);
COMPONENT(DrawBoxCollider2D);
COMPONENT(DrawColliderCircle2D);
COMPONENT(DrawPolygonCollider2D);
COMPONENT(PathTracer);

namespace {

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Yellow{1, 235 / 255.0f, 4 / 255.0f, 1};
constexpr Color White{1, 1, 1, 1};
constexpr float MarkerRadius = 0.2f;
// Half a screen in world units, so the frame around a point is 19.2 wide and 10.8 high.
constexpr Vector2 HalfView{9.6f, 5.4f};
constexpr float PickReach = 1;  // a point is picked by a pointer as near as this
constexpr int TraceEvery = 5;   // frames

// The colour from the DrawCollider that belongs to this kind of collider, or null when the
// collider is of another kind or its object has no such component.
template <class T>
const Color* ChosenColor(const Collider& collider) {
  const auto* chosen = dynamic_cast<const T*>(&collider) ? collider.Self().TryGet<DrawCollider<T>>() : nullptr;
  return chosen ? &chosen->_drawColor : nullptr;
}

// The first rule that fits wins: a colour chosen on the object, then a fighter's footing, a region
// of reach, an edge, and blue for the rest.
Color ColorOf(const Collider& collider) {
  for (const auto find : {ChosenColor<BoxCollider>, ChosenColor<CircleCollider>, ChosenColor<PolygonCollider>})
    if (const Color* chosen = find(collider)) return *chosen;
  const Object& object = collider.Self();
  // The shift comes before the &, so this tests the one bit of the object's layer: for layer 9,
  // bit 9 of the mask.
  const bool isFoot = Layers::Mask({"GroundCollition", "StepCollition"}) >> object.m_Layer & 1;
  // A foot collider sits on an object below the fighter's, so its motion is looked for further up
  // the tree.
  if (const auto* motion = isFoot ? object.TryGetAbove<ActionPhysics2D>() : object.TryGet<ActionPhysics2D>())
    return motion->_IsGrounded ? Green : Red;
  if (object.TryGet<InteractOperateRegionEvent>()) return Green;
  if (dynamic_cast<const EdgeCollider*>(&collider)) return Layers::Name(object.m_Layer) == "Step" ? Green : Red;
  return Blue;
}

void DrawOutline(const Collider& collider) {
  if (dynamic_cast<const CircleCollider*>(&collider)) {
    // The circle is taken from its world bounds, which already contain scale: from x 2 to x 6 it
    // has its centre at 4 and a radius of 2.
    const Bounds bounds = collider.WorldBounds();
    return Lines::Circle((bounds.min + bounds.max) / 2.0f, (bounds.max.x - bounds.min.x) / 2, ColorOf(collider));
  }
  const auto [points, closed] = collider.WorldOutline();
  Lines::Path(points, closed, ColorOf(collider));
}

}

void DebugOutlines::OnFrame() {
  const bool asked = MacroDetermine::OpenTest || LaunchOptions::Instance().m_Outlines;
  if (asked && Input::WentDown(Key::Home) && !Input::Typing()) Lines::SetOn(!Lines::On());
}

void DebugOutlines::DrawShape() const {
  for (const Object* object : Object::Roots()) Draw(*object);
  DrawViewOfPoint();
}

void DebugOutlines::Draw(const Object& object) const {
  // Returning here leaves out the children too, since nothing below an inactive object is active.
  if (!object.ActiveInTree()) return;
  for (const Collider* collider : object.GetAll<Collider>())
    if (collider->Enabled()) DrawOutline(*collider);

  const auto* thing = object.TryGet<InteractiveItem>();
  if (thing) DrawLinks(*thing);
  if (thing || object.TryGet<MonsterObject>() || object.TryGet<MusicControl>())
    Lines::Disc(object.Position(), MarkerRadius, Red);
  if (object.TryGet<InteractOperateRegionEvent>()) Lines::Disc(object.Position(), MarkerRadius, Green);

  for (const Object* child : object.Children()) Draw(*child);
}

void DebugOutlines::DrawLinks(const InteractiveItem& thing) const {
  // An ID for which no actor is found just gets no line.
  const auto drawTo = [&](const std::vector<SRelateItemData>& others, Color color) {
    for (const SRelateItemData& other : others)
      if (const Actor* end = ActorObjectMgr::Instance().Find(other.ID))
        Lines::Line(thing.Postion(), end->Postion(), color);
  };
  drawTo(thing.BaseData.RealtedObj.RelatedID, White);
  drawTo(thing.BaseData.RealtedObj.ControlID, Yellow);
}

void DebugOutlines::DrawViewOfPoint() const {
  // Without a pointer the last position stays in use, so the frame doesn't vanish when a finger is
  // lifted. Before the first one, the position is far off every screen.
  if (!Input::Pointers().empty()) m_Pointer = Input::Pointers().back().position;
  const Camera* camera = Camera::Main();
  if (!camera) return;
  const Vector2 pointer = camera->PixelsToWorld(m_Pointer);
  for (const Point* point : ActorObjectMgr::Instance().Get<Point>()) {
    const Vector2 at(point->Postion()), across(HalfView.x, -HalfView.y);
    if (glm::distance(at, pointer) > PickReach) continue;
    // With across as (9.6, -5.4), the corners run upper left, lower left, lower right, upper
    // right, so the closed path doesn't cross itself.
    const Vector2 corners[] = {at - across, at - HalfView, at + across, at + HalfView};
    // Ends at the first point in reach, which needn't be the nearest, so at most one frame is
    // drawn.
    return Lines::Path(corners, true, Yellow);
  }
}

// Meant to be called in each frame to be traced: a call counts only when the frame number divides
// by 5, and adds to the newest line. There is one from the start, so back() is valid before
// NewLine.
void PathTracer::Trace() {
  if (Time::Frame() % TraceEvery == 0) m_Lines.back().emplace_back(Self().Position());
}

void PathTracer::DrawShape() const {
  for (const auto& line : m_Lines) Lines::Path(line, false, White);
}
