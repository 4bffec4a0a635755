#pragma once
#include <optional>

#include "game/actors/states/ActionStateBase.h"

/// What a fighter is doing, out of 28 states. A change that is granted happens inside the call.
class ActionStateFSMSystem : public BaseFSMSystem<ActionStateBase, EActionState> {
 public:
  void Update() override;
  /// To ask for `dead` is to Die() at once.
  bool ChangeState(EActionState id);

  /// From here on it is bound to die, once, whatever else is asked of it. Only who is held, or falls first, may wait a
  /// little for that; it can still be hit meanwhile, but does nothing of its own any more.
  enum class Death { AtOnce, AfterItsFall };
  void Die(Death how);
  bool IsDying() const { return m_Death.has_value(); }
  /// Takes a death back: it stands again.
  void Revive();

  int MaxStoreHistoryState() const override { return 0; }

  template <class T>
  T* GetState(EActionState id) const {
    return static_cast<T*>(BaseFSMSystem::GetState(id));
  }
  using BaseFSMSystem::GetState;

 protected:
  void InitStateMap() override;

 private:
  bool DeathWaits() const;
  bool SettleDeath();

  std::optional<Death> m_Death;
  float m_Waited = 0;  // seconds, for its death
};

template <class T>
T& ActionStateBase::Other(EActionState id) const {
  return *_stateSystem.GetState<T>(id);
}
