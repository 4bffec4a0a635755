#pragma once
#include <string>

#include "engine/base/Event.h"
#include "engine/ui/Pointers.h"

/// A widget that answers pointers and can be the selected one. Keys mean nothing to it.
class Selectable : public Touchable {
 public:
  bool m_Interactable = true;
  /// Whether it answers: itself and every canvas group above it.
  bool Answers() const;

  /// The nearest one that answers, from this object upward, or none.
  static Object* Above(const Object* object);

  void Fields(auto& f) { f("interactable", m_Interactable); }
};

/// Can be clicked. Beside the listeners a file can name a message: it goes to the nearest object, from the button
/// upward, that has a component hearing it.
///
///   <Button click="EnterSetting"/>
class Button : public Selectable {
 public:
  Event<> m_Clicked;

  void OnPointerClick(const Pointer&) override;
  void OnDisable() override { GiveWay(); }

  void Fields(auto& f) {
    Selectable::Fields(f);
    f("click", m_Message);
  }

 private:
  std::string m_Message;
};
