#include "engine/ui/Pointers.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/window/Window.h"

COMPONENT(EventSystem);

namespace {

constexpr float Tremble = 6;           // units of the canvas, to each side; no finger rests quite still
constexpr float DragBegins = 12;       // the same, so that a click survives an unsteady finger
constexpr float RestTime = 3;          // in seconds; then the mouse isn't in use
constexpr double ReactionTime = 0.25;  // in seconds; nobody taps sooner what he has only just seen

/// What could be tapped a moment ago.
struct Gone {
  Ref<const Touchable> widget;
  Bounds place;  // in pixels
  double time;
};
std::vector<Gone> s_Gone;

void Forget() {
  std::erase_if(s_Gone, [](const Gone& gone) {
    const double age = Time::RealNow() - gone.time;
    return age < 0 || age > ReactionTime;
  });
}

bool WasMeantForAnother(Vector2 pixel) {
  return std::ranges::any_of(s_Gone, [pixel](const Gone& gone) {
    return gone.place.Contains(pixel) && !(gone.widget && gone.widget->IsOn());
  });
}

void AddListeners(const Object& object, Touchable::Ear ear, std::vector<Ref<Touchable>>& listeners) {
  for (Component* component : object.Components())
    if (component->IsOn() && component->Class().hooks & ear) listeners.push_back(static_cast<Touchable*>(component));
}

const Object* ObjectOf(const std::vector<Ref<Touchable>>& listeners) {
  return listeners.empty() || !listeners.front() ? nullptr : &listeners.front()->Self();
}

}

void Touchable::GiveWay() const {
  const Bounds own = Self().LocalBounds();
  const Vector2 one(Self().ToWorld(Vector3(own.min, 0))), other(Self().ToWorld(Vector3(own.max, 0)));
  s_Gone.push_back({this, {glm::min(one, other), glm::max(one, other)}, Time::RealNow()});
}

/// Behind another window a finger is lifted unheard, so none is followed until it comes down again.
void PointerTracker::LetGo() {
  for (auto& [number, track] : m_Tracks) {
    Up(track, nullptr);
    if (number != 0) Move(track, nullptr);
  }
  std::erase_if(m_Tracks, [](const auto& track) { return track.first != 0; });
}

/// It goes when another device is taken up, and where it rests over nothing that could be clicked.
void PointerTracker::ShowMouse(const std::vector<PointerEvent>& events) {
  if (std::ranges::count(events, 0, &PointerEvent::pointer) > 0) {
    m_MouseInHand = true;
    m_MouseAtRest = 0;
  } else if (m_MouseInHand) {
    m_MouseAtRest += Time::RealDelta();
    const auto idle = [this] { return Nearest(Canvas::At(m_Tracks[0].pointer.position), Touchable::Click).empty(); };
    m_MouseInHand = !Input::AnyWentDown() && (m_MouseAtRest < RestTime || !idle());
  }
  Window::ShowPointer(m_MouseInHand || !Engine::HasFocus());
}

void PointerTracker::Hear(const std::vector<PointerEvent>& events) {
  ShowMouse(events);
  Forget();
  for (const PointerEvent& event : events) {
    if (event.pointer != 0 && event.kind != PointerEvent::Kind::Down && !m_Tracks.contains(event.pointer)) continue;
    Track& track = m_Tracks[event.pointer];
    track.pointer.number = event.pointer;
    const Vector2 place = PlaceOf(track, event);
    track.pointer.moved = place - track.pointer.position;
    track.pointer.position = place;
    Object* caught = Canvas::At(place);
    Move(track, caught);
    switch (event.kind) {
      case PointerEvent::Kind::Down:
        Down(track, caught);
        break;
      case PointerEvent::Kind::Move:
        Drag(track);
        break;
      case PointerEvent::Kind::Up:
        Up(track, caught);
        if (event.pointer == 0) break;  // the mouse stays where it is
        Move(track, nullptr);
        m_Tracks.erase(event.pointer);
        break;
      case PointerEvent::Kind::Wheel:
        track.pointer.wheel = event.wheel;
        Tell(Nearest(caught, Touchable::Wheel), &Touchable::OnWheel, track.pointer);
        break;
    }
  }
  // Widgets come and go under a pointer that rests.
  if (m_Changes == Object::s_WidgetChanges) return;
  m_Changes = Object::s_WidgetChanges;
  for (auto& [number, track] : m_Tracks) {
    Move(track, Canvas::At(track.pointer.position));
    if (number != 0) Rest(track);
  }
}

/// A finger that trembles stays where it is, or it would press again and again at the edge of a button and between two
/// directions of a stick. It has moved, sideways or up and down, once it draws its anchor along as if by a short
/// string.
Vector2 PointerTracker::PlaceOf(Track& track, const PointerEvent& event) {
  if (event.pointer == 0 || event.kind == PointerEvent::Kind::Down) return track.anchor = event.position;
  Vector2 place = track.pointer.position;
  for (const int axis : {0, 1}) {
    const float to = event.position[axis], slack = Tremble * Canvas::Scale();
    const float anchor = std::clamp(track.anchor[axis], to - slack, to + slack);
    if (std::exchange(track.anchor[axis], anchor) != anchor) place[axis] = to;
  }
  return place;
}

PointerTracker::Listeners PointerTracker::Nearest(Object* caught, Touchable::Ear ear) {
  Listeners listeners;
  for (const Object* object = caught; object && listeners.empty(); object = object->Parent())
    AddListeners(*object, ear, listeners);
  return listeners;
}

PointerTracker::Listeners PointerTracker::AllAbove(Object* caught, Touchable::Ear ear) {
  Listeners listeners;
  for (const Object* object = caught; object; object = object->Parent()) AddListeners(*object, ear, listeners);
  return listeners;
}

void PointerTracker::Tell(const Listeners& listeners, Method method, const Pointer& pointer) {
  for (const auto& listener : listeners)
    if (Touchable* touchable = listener.Get()) Guard(touchable->Name(), [&] { (touchable->*method)(pointer); });
}

void PointerTracker::Move(Track& track, Object* caught) {
  const Listeners before = std::exchange(track.over, AllAbove(caught, Touchable::Hover));
  const auto without = [](Listeners all, const Listeners& some) {
    std::erase_if(all, [&](const auto& one) { return std::ranges::find(some, one) != some.end(); });
    return all;
  };
  const Listeners entered = without(track.over, before);
  Tell(without(before, track.over), &Touchable::OnPointerExit, track.pointer);
  Tell(entered, &Touchable::OnPointerEnter, track.pointer);
}

void PointerTracker::Down(Track& track, Object* caught) {
  Up(track, nullptr);  // should its end have been lost
  track.pointer.pressedAt = track.pointer.position;
  track.pressed = Nearest(caught, Touchable::Press);
  track.clicked = WasMeantForAnother(track.pointer.position) ? Listeners() : Nearest(caught, Touchable::Click);
  track.dragged = Nearest(caught, Touchable::Drag);
  track.dragging = false;
  if (EventSystem* events = EventSystem::Current()) events->m_Selected = Selectable::Above(caught);
  Tell(track.pressed, &Touchable::OnPointerDown, track.pointer);
}

/// What has appeared where the finger came down may want it.
void PointerTracker::Rest(Track& track) {
  Object* caught = Canvas::At(track.pointer.pressedAt);
  const Listeners here = Nearest(caught, Touchable::Press);
  if (here.empty() || here == track.pressed || !here.front()->TakesResting()) return;
  Up(track, nullptr);
  track.pressed = here;
  track.dragged = Nearest(caught, Touchable::Drag);
  Tell(track.pressed, &Touchable::OnPointerDown, track.pointer);
}

void PointerTracker::Drag(Track& track) {
  if (track.dragged.empty()) return;
  if (!track.dragging) {
    const float way = glm::distance(track.pointer.position, track.pointer.pressedAt);
    if (!track.clicked.empty() && way < DragBegins * Canvas::Scale()) return;
    track.dragging = true;
    track.clicked.clear();
    // A widget that was pressed inside of what now moves lets go.
    if (ObjectOf(track.pressed) != ObjectOf(track.dragged))
      Tell(std::exchange(track.pressed, {}), &Touchable::OnPointerUp, track.pointer);
    Tell(track.dragged, &Touchable::OnDragBegin, track.pointer);
  }
  Tell(track.dragged, &Touchable::OnDrag, track.pointer);
}

void PointerTracker::Up(Track& track, Object* caught) {
  Tell(std::exchange(track.pressed, {}), &Touchable::OnPointerUp, track.pointer);
  const Listeners clicked = std::exchange(track.clicked, {});
  if (!clicked.empty() && clicked == Nearest(caught, Touchable::Click))
    Tell(clicked, &Touchable::OnPointerClick, track.pointer);
  const Listeners dragged = std::exchange(track.dragged, {});
  if (std::exchange(track.dragging, false)) Tell(dragged, &Touchable::OnDragEnd, track.pointer);
}
