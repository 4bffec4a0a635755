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

  /// She has answered a blow of his: those that would follow too soon for her to answer them, too, don't come. His clip
  /// says where it goes on then, by an event "Answered".
  void IsAnswered();

  /// For the next attack alone.
  void setAtkSpineName(const std::string& name, bool loop);
  void resetAtkSpineName() { m_spineName.clear(); }

 private:
  std::string m_spineName;
  bool m_isLoop = false;
};
