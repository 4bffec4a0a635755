/*
 * Keeps a monster's jump as a small machine of phases: they decide whether Excute steers it and
 * whether the end of a clip leads on to the fall.
 */
#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster jumps up, or drops through the platform below.
class ActionStateJump : public ActionStateBase {
 public:
  static constexpr float JumpSpeed = 15.3f;

  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::jump; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  void JumpUp();
  void JumpDown();

 private:
  enum class State { none, jumpUp, jumpDown, jumping };
  State m_curState = State::none;
};
