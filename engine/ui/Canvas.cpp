/*
 * Fits, arranges, draws and hit-tests the widgets under all enabled canvases. Look walks their
 * trees into two flat lists when Object::s_WidgetChanges differs from the last walk, and Arrange,
 * At and Paint work from these lists. Surroundings are handed down that walk, and CanvasGroup,
 * Mask and OrderOverride alter them for what lies below. Draw paints anew only after a change of
 * widgets, fonts or window size, and otherwise draws the same batch again.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/base/Log.h"
#include "engine/render/Batch.h"
#include "engine/render/text/Font.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Pointers.h"
#include "engine/window/Window.h"

COMPONENT(Canvas);
COMPONENT(CanvasGroup);
COMPONENT(Mask);
COMPONENT(OrderOverride);

namespace {

constexpr int MostArrangements = 5;  // of widgets that wait for each other's size

/// The rectangle around a widget's own one, in pixels.
Bounds OnScreen(const Object& object) {
  const Bounds own = object.LocalBounds();
  const Vector2 a(object.ToWorld(Vector3(own.min, 0))), b(object.ToWorld(Vector3(own.max, 0)));
  return {glm::min(a, b), glm::max(a, b)};
}

bool Covers(const Object& object, Vector2 pixel) {
  const Matrix& place = object.ToWorld();
  // Solves for the pixel in the widget's own axes. At (100, 50) with scale 2, pixel (110, 60)
  // gives from (10, 10), area 4 and the local point (5, 5).
  const Vector2 x(place[0]), y(place[1]), from = pixel - Vector2(place[3]);
  const float area = x.x * y.y - x.y * y.x;
  // Scaled to nothing, it has no inverse and covers no pixel.
  if (area == 0) return false;
  return object.LocalBounds().Contains({(from.x * y.y - from.y * y.x) / area, (from.y * x.x - from.x * x.y) / area});
}

// In the order in which they were enabled, which decides between canvases whose graphics have
// equal order.
std::vector<Canvas*> s_Canvases;

/// Keeps all that can be seen in the order in which it is drawn, for as long as nothing changes.
class Pages : public System {
 public:
  void Run(Phase phase) override {
    switch (phase) {
      case Phase::Pointers:
        Fit();
        m_Pointers.Hear(Input::Pointers());
        if (!Engine::HasFocus()) m_Pointers.LetGo();
        break;
      case Phase::Layout:
        Fit();  // no pointers are heard while the game stands still
        Arrange();
        break;
      default:
        Draw();
    }
  }

  static Object* At(Vector2 pixel) {
    Look();
    // From the back, since what is drawn last lies on top.
    for (size_t i = s_Shown.size(); i-- > 0;) {
      const auto& [graphic, around, number] = s_Shown[i];
      if (around.catchesPointer && graphic->m_CatchesPointer && (!around.clip || around.clip->Contains(pixel)) &&
          Covers(graphic->Self(), pixel))
        return &graphic->Self();
    }
    return nullptr;
  }

 private:
  struct Shown {
    const Graphic* graphic;
    Surroundings around;
    size_t number;  // in the tree
  };

  static void Fit() {
    for (Canvas* canvas : s_Canvases) canvas->Fit();
  }

  static void Look() {
    if (s_Looked == Object::s_WidgetChanges) return;
    // Noted before the walk, so that a change counted during it leads to another one.
    s_Looked = Object::s_WidgetChanges;
    s_Shown.clear();
    s_Widgets.clear();
    for (const Canvas* canvas : s_Canvases) Walk(canvas->Self(), {});
    // An order of its own lifts a graphic out of the tree's sequence. The number settles equal
    // orders, which this sort alone wouldn't keep in place.
    std::ranges::sort(s_Shown, {}, [](const Shown& shown) { return std::pair(shown.around.order, shown.number); });
  }
  // The surroundings come by value, so what an object changes reaches its children but not its
  // siblings.
  static void Walk(Object& object, Surroundings around) {
    if (!object.ActiveInTree()) return;
    const size_t first = s_Widgets.size();
    for (Component* component : object.Components())
      if (auto* widget = component->IsOn() ? dynamic_cast<Widget*>(component) : nullptr) {
        widget->Surround(around);
        s_Widgets.push_back(widget);
      }
    // A second loop, so that graphics get the surroundings after all of the object's components
    // have changed them, whatever the order of the components.
    for (size_t i = first, end = s_Widgets.size(); i < end; ++i)
      if (const auto* graphic = dynamic_cast<Graphic*>(s_Widgets[i]))
        s_Shown.push_back({graphic, around, s_Shown.size()});
    if (s_Widgets.size() > first && !object.Rect()) object.SetSize({100, 100});
    for (Object* child : object.Children()) Walk(*child, around);
  }

  /// From below, so that a list knows how large its entries are.
  static void Arrange() {
    static uint32_t arranged = 0;
    static std::vector<Widget*> widgets;
    // Another round follows only if the last one changed widgets; the limit stops those that keep
    // changing each other. The count is kept between frames, so an unchanged page costs nothing.
    for (int i = 0; i < MostArrangements && arranged != Object::s_WidgetChanges; ++i) {
      Look();
      arranged = Object::s_WidgetChanges;
      // A copy, since a Look during some Arrange would refill s_Widgets under this loop.
      widgets = s_Widgets;
      for (size_t j = widgets.size(); j-- > 0;) {
        try {
          // Asked again, because a widget arranged earlier may have switched this one off.
          if (widgets[j]->IsOn()) widgets[j]->Arrange();
        } catch (...) {
          ReportError(widgets[j]->Name());
        }
      }
    }
  }

  void Draw() {
    if (!Window::Context()) return;
    Font::Tidy();
    const std::tuple now(Object::s_WidgetChanges, Font::Age(), Window::Size());
    // The state is taken before painting, so a change counted meanwhile paints again in the next
    // frame.
    if (std::exchange(m_Drawn, now) != now) Paint();
    m_Batch.Draw();
  }
  void Paint() {
    Look();
    m_Painter.Clear(Canvas::Scale());
    for (const auto& [graphic, around, number] : s_Shown) {
      // Invisible graphics are skipped only here. They stay in s_Shown, where At can still find
      // them.
      if (around.alpha <= 0 || graphic->Color().a <= 0) continue;
      m_Painter.Begin(graphic->Self().ToWorld(), around);
      try {
        graphic->Draw(m_Painter);
      } catch (...) {
        ReportError(graphic->Name());
      }
    }
    m_Batch.Clear();
    m_Batch.SetView(glm::ortho(0.0f, Window::Size().x, 0.0f, Window::Size().y));
    m_Painter.Finish(m_Batch);
  }

  static inline std::vector<Shown> s_Shown;
  static inline std::vector<Widget*> s_Widgets;  // parents first
  static inline uint32_t s_Looked = 0;

  PointerTracker m_Pointers;
  Painter m_Painter;
  Batch m_Batch;
  std::tuple<uint32_t, int, Vector2> m_Drawn;  // when what the batch holds was painted
};

const bool canvasRegistered = System::Register<Pages>(Phase::Pointers, Phase::Layout, Phase::Widgets);

}

// The smaller ratio, so that the whole reference area fits: a screen 2 times as wide and 1.5 times
// as high gets 1.5.
float Canvas::ScaleOn(Vector2 screen) { return std::min(screen.x / Reference.x, screen.y / Reference.y); }

float Canvas::Scale() { return ScaleOn(Window::Size()); }

void Canvas::OnEnable() {
  s_Canvases.push_back(this);
  Fit();
}
void Canvas::OnDisable() { std::erase(s_Canvases, this); }

Object* Canvas::At(Vector2 pixel) { return Pages::At(pixel); }

void Canvas::Fit() {
  const Vector2 screen = Window::Size();
  const float scale = Scale();
  if (scale <= 0) return;  // a window that is folded away
  // Divided by the scale, the size is at least Reference both ways. In that example it is a third
  // wider and just as high.
  Self().SetRect({.position = screen / 2.0f, .size = screen / scale});
  Self().SetScale({scale, scale, 1});
}

void CanvasGroup::Surround(Surroundings& all) const {
  // Nested groups multiply, so 0.5 within 0.5 shows at 0.25. A group within one that catches no
  // pointers can't turn them on again.
  all.alpha *= m_Alpha;
  all.catchesPointer = all.catchesPointer && m_CatchesPointer;
}

void Mask::Surround(Surroundings& all) const {
  const Bounds own = OnScreen(Self());
  // Nested masks leave what both cover. Where they don't meet, min passes max: 0 to 10 and 20 to
  // 30 give 20 to 10.
  all.clip = all.clip ? Bounds{glm::max(all.clip->min, own.min), glm::min(all.clip->max, own.max)} : own;
}

void OrderOverride::Set(int order, bool catchesPointer) {
  Change(m_Order, order);
  Change(m_CatchesPointer, catchesPointer);
}

void OrderOverride::Surround(Surroundings& all) const {
  // Replaces the order from above and doesn't add to it, so the innermost override counts.
  all.order = m_Order;
  all.catchesPointer = all.catchesPointer && m_CatchesPointer;
}
