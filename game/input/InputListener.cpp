/*
 * Holds calls by action, trigger and time, and makes those that fit when an action is offered;
 * switching it off silences all of them but keeps the list.
 */
#include "game/input/InputListener.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Scratch.h"
#include "engine/scene/Object.h"

InputListener::InputListener(const Object* owner) : m_Name(owner ? owner->Name() : "listener"), m_Owner(owner) {}

void InputListener::AddDelegate(const DelegeteEvent& dEvent) {
  if (std::find(m_Delegates.begin(), m_Delegates.end(), dEvent) == m_Delegates.end()) m_Delegates.push_back(dEvent);
}

void InputListener::RemoveDelegate(const DelegeteEvent& dEvent) {
  const auto found = std::find(m_Delegates.begin(), m_Delegates.end(), dEvent);
  if (found != m_Delegates.end()) m_Delegates.erase(found);
}

bool InputListener::Hears(InputMapData::EEventFunctionType eventType) const {
  // Looks at the action alone, so it may be true where TriggerKey finds no call for the trigger or
  // the time.
  return m_LActive && std::ranges::find(m_Delegates, eventType, &DelegeteEvent::EventType) != m_Delegates.end();
}

bool InputListener::TriggerKey(InputMapData::EEventFunctionType eventType, TriggerType tType, float heldTime) const {
  if (!m_LActive) return false;
  // A call may change the list, which counts from the next time on.
  Scratch<Handler<>> calls;
  for (const DelegeteEvent& one : m_Delegates) {
    if (one.EventType != eventType || one.TriggerType != tType) continue;
    // A second press must come within the time, the rest after it. With a time of 0.3, a value of
    // 0.25 fits DownUpAndDown but not DelayDown; with 0.2 it is the other way round.
    if (tType == TriggerType::DownUpAndDown ? one.Time >= heldTime : one.Time < heldTime)
      calls->push_back(one.Callback);
  }
  if (calls->empty()) return false;
  for (const auto& call : calls) Guard(m_Name, [&] { call(); });
  return true;
}
