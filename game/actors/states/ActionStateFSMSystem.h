#pragma once
#include "game/actors/states/ActionStateBase.h"

/// What a fighter is doing, out of 28 states. A change that is granted happens inside the call.
class ActionStateFSMSystem : public BaseFSMSystem<ActionStateBase, EActionState> {
 public:
  void Update() override;
  /// A death that is refused now comes when the current state ends.
  bool ChangeState(EActionState id);
  int MaxStoreHistoryState() const override { return 0; }

  template <class T>
  T* GetState(EActionState id) const {
    return static_cast<T*>(BaseFSMSystem::GetState(id));
  }
  using BaseFSMSystem::GetState;

 protected:
  void InitStateMap() override;

 private:
  bool m_OwesDeath = false;
};

template <class T>
T& ActionStateBase::Other(EActionState id) const {
  return *_stateSystem.GetState<T>(id);
}
