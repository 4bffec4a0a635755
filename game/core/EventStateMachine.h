#pragma once
#include <initializer_list>
#include <optional>

#include "game/core/StateMachine.h"

/// A state that events lead out of. A transition is taken once all its events are active.
template <class TEState, class TEEvent>
class BaseEventFSMState : public BaseFSMState<TEState> {
 public:
  static unsigned GetBitEvent(TEEvent eventID) { return 1u << unsigned(eventID); }  // there may be 31 events

  void AddTrans(TEState transStateID, std::initializer_list<TEEvent> events) {
    unsigned eventBits = 0;
    for (const TEEvent event : events) eventBits |= GetBitEvent(event);
    AddTrans(transStateID, eventBits);
  }
  /// One whose events always bring about an earlier transition is never taken, and the same events are not added twice.
  void AddTrans(TEState transStateID, unsigned eventBits) {
    if (const auto earlier = CheckOutputState(eventBits))
      Log::Warning("{}: the events {} lead to {} already", this->Name(), eventBits, ToText(*earlier));
    for (const auto& [bits, state] : m_OutputStateMap)
      if (bits == eventBits) return;
    m_OutputStateMap.emplace_back(eventBits, transStateID);
  }
  /// Where these events lead: the first transition whose events are all among them.
  std::optional<TEState> CheckOutputState(unsigned eventBits) const {
    for (const auto& [bits, state] : m_OutputStateMap)
      if ((bits & eventBits) == bits) return state;
    return std::nullopt;
  }

 private:
  std::vector<std::pair<unsigned, TEState>> m_OutputStateMap;
};

/// A machine that changes by itself when events become active. They stay so until they are switched off.
template <class TState, class TEState, class TEEvent>
class BaseEventFSMSystem : public BaseFSMSystem<TState, TEState> {
 public:
  /// Stands for every state: its transitions count whichever is current, after that one's own.
  class AnyState : public BaseEventFSMState<TEState, TEEvent> {
   public:
    TEState StateID() const override { return ToolBox::First<TEState>(); }
    void Begin() override {}
    void Excute() override {}
    void End() override {}
  };

  bool Init(Component* owner, TEState stateID, bool doChangeInUpdate) {
    m_EventMap.clear();
    InitEventMap();
    return BaseFSMSystem<TState, TEState>::Init(owner, stateID, doChangeInUpdate);
  }

  AnyState& AnyStateTo() { return m_AnyState; }

  void SetEventActive(TEEvent eventID, bool active) {
    const auto event = m_EventMap.find(eventID);
    if (event == m_EventMap.end())
      return Log::Warning("{} == > SetEventAcitve():\n not find the eventID={}", ClassName(typeid(*this)),
                          ToText(eventID));
    event->second = active;
    if (active) CheckEventTrigger();
  }

 protected:
  /// Registers the events.
  virtual void InitEventMap() = 0;

  void RegEvent(TEEvent eventID) {
    if (!m_EventMap.emplace(eventID, false).second)
      Log::Warning("{} ==> RegEvent():\n already contain the eventID={}", ClassName(typeid(*this)), ToText(eventID));
  }

 private:
  void CheckEventTrigger() {
    unsigned bits = 0;
    for (const auto& [event, active] : m_EventMap)
      if (active) bits |= AnyState::GetBitEvent(event);
    const TState* current = this->CurState();
    auto next = current ? current->CheckOutputState(bits) : std::nullopt;
    if (!next) next = m_AnyState.CheckOutputState(bits);
    if (next) this->ChangeState(*next);
  }

  std::map<TEEvent, bool> m_EventMap;
  AnyState m_AnyState;
};
