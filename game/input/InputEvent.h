#pragma once
#include "engine/ui/Pointers.h"

/// Keeps something selected in the interface, also after a click on empty space.
class InputEvent {
 public:
  explicit InputEvent(EventSystem* eventSystem) : m_EventSystem(eventSystem) {}
  void Update() {
    if (m_EventSystem->m_Selected)
      m_LastSelectObject = m_EventSystem->m_Selected;
    else
      m_EventSystem->m_Selected = m_LastSelectObject;
  }

 private:
  Ref<EventSystem> m_EventSystem;
  Ref<Object> m_LastSelectObject;
};
