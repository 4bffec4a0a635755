#pragma once
#include <any>
#include <map>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/Time.h"
#include "game/core/Util.h"

/// What a machine can be in.
class BaseState {
 public:
  virtual ~BaseState() = default;
  virtual void Begin() = 0;
  virtual void Excute() = 0;
  virtual void End() = 0;
};

/// A current state, at most one that is to follow it, and those that were left. A change happens at once, or at the
/// next Update where the machine was set up that way.
template <class TState>
class BaseStateSystem {
 public:
  virtual ~BaseStateSystem() = default;

  Component* Owner() const { return m_Owner.Get(); }
  TState* CurState() const { return m_CurState.get(); }
  TState* NextState() const { return m_NextState.get(); }

  /// Once a frame: a change that is due, then the current state's step.
  virtual void Update() {
    if (m_DoChangeInUpdate) ApplyChange();
    if (const auto state = m_CurState) state->Excute();
  }
  /// Back to the state that was left last. False when there is none.
  bool ChangePreState() {
    if (m_HistoryStates.empty()) return false;
    auto state = m_HistoryStates.back();
    m_HistoryStates.pop_back();
    m_NeedPushState = false;
    return ChangeTo(std::move(state));
  }
  /// Those that were left, oldest first.
  const std::vector<std::shared_ptr<TState>>& HistoryStates() const { return m_HistoryStates; }

 protected:
  virtual int MaxStoreHistoryState() const = 0;

  bool Init(Component* owner, std::shared_ptr<TState> state, bool doChangeInUpdate) {
    m_Owner = owner;
    m_DoChangeInUpdate = doChangeInUpdate;
    return ChangeTo(std::move(state));
  }
  bool ChangeTo(std::shared_ptr<TState> state) {
    if (!state) return false;
    m_NextState = std::move(state);
    if (!m_DoChangeInUpdate) ApplyChange();
    return true;
  }

 private:
  void ApplyChange() {
    if (!m_NextState) return;
    if (m_CurState) {
      m_CurState->End();
      if (m_NeedPushState) PushHistoryState(m_CurState);
    }
    m_NeedPushState = true;
    if constexpr (requires { m_CurState->Name(); })
      if (UtilLog::IsDebug)
        UtilLog::Log("[{}]:{}=>:\n changeState: {}->{}", Time::Frame(), ClassName(typeid(*this)),
                     m_CurState ? m_CurState->Name() : "", m_NextState->Name());
    m_CurState = std::exchange(m_NextState, nullptr);
    // The state may bring about the next change, or the machine's end.
    const auto state = m_CurState;
    state->Begin();
  }
  void PushHistoryState(std::shared_ptr<TState> state) {
    const auto most = size_t(std::max(MaxStoreHistoryState(), 0));
    if (most == 0) return;
    if (m_HistoryStates.size() >= most) m_HistoryStates.erase(m_HistoryStates.begin());
    m_HistoryStates.push_back(std::move(state));
  }

  Ref<Component> m_Owner;
  std::shared_ptr<TState> m_CurState, m_NextState;
  std::vector<std::shared_ptr<TState>> m_HistoryStates;
  bool m_DoChangeInUpdate = false;
  bool m_NeedPushState = true;
};

/// A state that goes by an id.
template <class TEState>
class BaseFSMState : public BaseState {
 public:
  virtual TEState StateID() const = 0;
  std::string Name() const { return ToText(StateID()); }

  /// May the machine go on to this state now? A state that is finished isn't asked.
  virtual bool CheckCanBreak(TEState nextStateID) { return m_CanBreakToOwn || nextStateID != StateID(); }
  bool ISFinished() const { return m_IsFinished; }
  void SetFinished(bool finished) { m_IsFinished = finished; }

  void Begin() override {
    m_IsFinished = false;
    if (m_UserDataChange) Refresh();
  }
  void Excute() override {
    if (m_UserDataChange) Refresh();
  }
  void End() override { m_IsFinished = true; }

  /// What whoever changes to this state has to say to it; Refresh takes it up.
  const std::any& UserData() const { return m_UserData; }
  void SetUserData(std::any data) {
    m_UserData = std::move(data);
    m_UserDataChange = true;
  }
  virtual void Refresh() { m_UserDataChange = false; }

  /// A change to this state that waits gives way only to one of the same or a higher priority.
  int Priority = 0;

 protected:
  bool m_CanBreakToOwn = false;  // a change to itself ends and begins it again

 private:
  std::any m_UserData;
  bool m_UserDataChange = false;
  bool m_IsFinished = false;
};

/// A machine with one state for each id.
template <class TState, class TEState>
class BaseFSMSystem : public BaseStateSystem<TState> {
 public:
  bool Init(Component* owner, TEState stateID, bool doChangeInUpdate) {
    m_StateMap.clear();
    InitStateMap();
    return BaseStateSystem<TState>::Init(owner, Registered(stateID), doChangeInUpdate);
  }

  /// False when the waiting change is more important, when the current state can't be left now, or when there is no
  /// such state.
  bool ChangeState(TEState stateID) {
    const auto state = Registered(stateID);
    if (!state) return false;
    if (this->NextState() && state->Priority < this->NextState()->Priority) return false;
    TState* current = this->CurState();
    if (current && !current->ISFinished() && !current->CheckCanBreak(stateID)) return false;
    return this->ChangeTo(state);
  }

  /// The state of this id, or none.
  TState* GetState(TEState id) const { return Registered(id).get(); }

 protected:
  /// Registers the states.
  virtual void InitStateMap() = 0;

  void RegState(std::shared_ptr<TState> state) {
    if (!state) return;
    auto& place = m_StateMap[state->StateID()];
    if (place)
      Log::Info("{} ==> ReState():\n try replace stateID={}, from:{}, to:{}", ClassName(typeid(*this)), state->Name(),
                ClassName(typeid(*place)), ClassName(typeid(*state)));
    place = std::move(state);
  }

 private:
  std::shared_ptr<TState> Registered(TEState id) const {
    const auto found = m_StateMap.find(id);
    return found == m_StateMap.end() ? nullptr : found->second;
  }

  std::map<TEState, std::shared_ptr<TState>> m_StateMap;
};
