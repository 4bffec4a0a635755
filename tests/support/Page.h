#pragma once
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/scene/files/Template.h"
#include "engine/ui/Canvas.h"
#include "tests/support/TestEngine.h"

/// An engine with a canvas, and a page on it that is written in the test. Without a window the screen has 1920 × 1080
/// pixels.
class PageTest : public testing::Test {
 protected:
  Object* Load(std::string_view page) {
    engine.Write("Page.xml", page);
    const auto loaded = Assets::Load<Template>("Page");
    if (!loaded) throw std::runtime_error(engine.m_Log.back());
    if (!m_Canvas) {
      m_Canvas = Object::Create("Canvas");
      m_Canvas->Add<Canvas>();
    }
    m_Page = loaded->Instantiate(m_Canvas.Get());
    m_Page->SetName(loaded->Root().Name());
    engine.Frames(1);
    return m_Page.Get();
  }

  Object& At(std::string_view path) const {
    Object* found = m_Page->TryChild(path);
    if (!found) throw std::runtime_error("no " + std::string(path));
    return *found;
  }
  template <class T>
  T& Get(std::string_view path) const {
    T* found = At(path).TryGet<T>();
    if (!found) throw std::runtime_error("none on " + std::string(path));
    return *found;
  }

  using Kind = PointerEvent::Kind;
  /// A finger or, as number 0, the mouse does this, and the game hears it.
  void Point(Kind kind, Vector2 place, int pointer = 1) {
    Input::Point({.kind = kind, .pointer = pointer, .position = place});
    engine.Frames(1);
  }
  void Click(Vector2 place) {
    Point(Kind::Down, place);
    Point(Kind::Up, place);
  }
  void Drag(Vector2 from, Vector2 to) {
    Point(Kind::Down, from);
    Point(Kind::Move, to);
    Point(Kind::Up, to);
  }

  TestEngine engine;
  Ref<Object> m_Canvas, m_Page;
};
