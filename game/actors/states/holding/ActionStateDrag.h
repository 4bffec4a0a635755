#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// Pushes and pulls a box.
class ActionStateDrag : public ActionStateBase {
 public:
  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::drag; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override {}
  bool CheckCanBreak(EActionState) override { return true; }

  void DragingDir(bool isRight);
  void DragStop();

 private:
  void Play(const char* clip);
  float DistanceToBox() const;

  float m_Grip = 0;     // how far from the box she took hold of it
  int m_Direction = 0;  // 1 to the right
};
