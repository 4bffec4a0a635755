/*
 * Lets a control answer while it is on, interactable and under no enabled canvas group that
 * forbids it. A click that passes this test sends the message up the tree, then calls the
 * listeners.
 */
#include "engine/ui/controls/Button.h"

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"

COMPONENT(Button);

bool Selectable::Answers() const {
  if (!m_Interactable || !IsOn()) return false;
  for (const Object* object = &Self(); object; object = object->Parent())
    if (const auto* group = object->TryGet<CanvasGroup>(); group && group->Enabled() && !group->m_Interactable)
      return false;
  return true;
}

// If the nearest one doesn't answer, the result is null; one farther up isn't tried.
Object* Selectable::Above(const Object* object) {
  const auto* nearest = object ? object->TryGetAbove<Selectable>() : nullptr;
  return nearest && nearest->Answers() ? &nearest->Self() : nullptr;
}

void Button::OnPointerClick(const Pointer&) {
  if (!Answers()) return;
  if (!m_Message.empty()) {
    Object* object = &Self();
    while (object && !object->Send(m_Message)) object = object->Parent();
    if (!object) Log::Warning("{}: nobody hears {}", Name(), m_Message);
  }
  m_Clicked();
}
