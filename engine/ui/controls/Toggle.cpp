/*
 * Switches toggles, and in a group switches the others off.
 */
#include "engine/ui/controls/Toggle.h"

#include "engine/scene/Classes.h"

COMPONENT(Toggle);
COMPONENT(ToggleGroup);

void Toggle::SetOn(bool on) {
  const auto* group = Self().TryGetAbove<ToggleGroup>();
  // In a group a toggle refuses to be switched off; the loop below writes the others' fields
  // directly, past this test.
  if ((group && !on) || !Change(m_On, on)) return;
  if (group)
    for (Toggle* other : group->Self().GetAllBelow<Toggle>(Object::Inactive::Included))
      if (other != this && Change(other->m_On, false)) other->m_Changed(false);
  m_Changed(on);
}

void Toggle::OnPointerClick(const Pointer&) {
  if (Answers()) SetOn(!m_On);
}

void Toggle::Arrange() {
  if (m_Mark) m_Mark->SetEnabled(m_On);
}
