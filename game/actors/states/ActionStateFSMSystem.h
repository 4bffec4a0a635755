#pragma once
#include "game/actors/states/ActionStateBase.h"

/// What a fighter is doing, out of 28 states. A change that is granted happens inside the call.
class ActionStateFSMSystem : public BaseFSMSystem<ActionStateBase, EActionState> {
 public:
  void Update() override;
  int MaxStoreHistoryState() const override { return 0; }

  template <class T>
  T* GetState(EActionState id) const {
    return static_cast<T*>(BaseFSMSystem::GetState(id));
  }
  using BaseFSMSystem::GetState;

 protected:
  void InitStateMap() override;
};

template <class T>
T& ActionStateBase::State(EActionState id) const {
  return *_stateSystem.GetState<T>(id);
}
