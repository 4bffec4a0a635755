#pragma once
#include "engine/scene/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"

/// A button that tells when it goes down and up, as a key does, and can show how long it has been held.
///
///   <HoldButton fill="Fill"/>
class HoldButton : public Button {
 public:
  Event<> m_Pressed, m_Held, m_Released;

  /// Its fill grows for this long, and then comes m_Held.
  void BeginHold(float seconds);
  void EndHold();

  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override;

  void Fields(auto& f) {
    Button::Fields(f);
    f("fill", m_Fill);
  }

 private:
  Task Hold(float seconds);

  Ref<Image> m_Fill;
};
