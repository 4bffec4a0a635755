#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine's block. One that meets the blow in time throws it back: while her clip has the rebound open.
class ActionStatePlayerBlock : public ActionStateBase {
 public:
  explicit ActionStatePlayerBlock(ActionStateFSMSystem& system) : ActionStateBase(system) { m_CanBreakToOwn = true; }
  EActionState StateID() const override { return EActionState::playerBlock; }
  void Begin() override;
  void End() override;
  bool CheckCanBreak(EActionState next) override;

  void EnterBeHit() { Play("mcBlockHit"); }
  /// Also out of other states, when their clips open the rebound.
  void EnterPerfectBlock();

 private:
  void Play(const char* clip);
};
