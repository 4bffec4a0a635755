/*
 * Reports press and release, and runs a timed hold that fills an image.
 */
#include "game/ui/widgets/HoldButton.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"

COMPONENT(HoldButton);

void HoldButton::OnPointerDown(const Pointer&) {
  if (Answers()) m_Pressed();
}

void HoldButton::OnPointerUp(const Pointer&) {
  EndHold();
  m_Released();
}

void HoldButton::BeginHold(float seconds) {
  EndHold();
  Hold(seconds);
}

void HoldButton::EndHold() {
  // Ends a running Hold before it can send m_Held.
  StopTasks();
  m_Fill->SetFillAmount(0);
}

Task HoldButton::Hold(float seconds) {
  for (float t = 0; t < seconds; t += Time::Delta()) {
    m_Fill->SetFillAmount(t / seconds);
    co_await NextFrame();
  }
  m_Fill->SetFillAmount(0);
  m_Held();
}
