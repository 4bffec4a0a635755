#pragma once
#include "game/actors/states/attack/ActionAttack.h"

/// A monster attacks on the ground: one clip, out of its list or by name.
class ActionStateAttack : public ActionAttack {
 public:
  explicit ActionStateAttack(ActionStateFSMSystem& system) : ActionAttack(system) { m_CanBreakToOwn = true; }
  EActionState StateID() const override { return EActionState::attack; }
  void Begin() override;
  void End() override;
  bool CheckCanBreak(EActionState next) override;

  /// For the next attack alone.
  void setAtkSpineName(const std::string& name, bool loop);
  void resetAtkSpineName() { m_spineName.clear(); }

 private:
  std::string m_spineName;
  bool m_isLoop = false;
};
