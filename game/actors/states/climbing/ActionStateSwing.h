#pragma once
#include <optional>

#include "engine/base/Math.h"
#include "game/actors/states/ActionStateFSMSystem.h"

/// The heroine hangs from a swing point, by her hands.
class ActionStateSwing : public ActionStateBase {
 public:
  static constexpr float HangingLength = 2.2f;  // from the ring to her feet

  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::swing; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  bool CheckCanBreak(EActionState next) override;

  /// Takes her to where she hangs from it: her feet's place.
  void DrawTo(Vector2 place);
  void ChangeDir(bool isRight);
  void ExitSwing() { SetFinished(true); }
  /// She has only just taken hold of it.
  bool IsGrasping() const;
  /// She has come to below it, and can leap from there.
  bool Hangs() const { return !m_Place; }

 private:
  enum class State { Reach, Begin, Swing, ChangeFace };
  void Grasp();

  State m_CurState = State::Begin;
  float m_HeldFor = 0;
  std::optional<Vector2> m_Place;  // until she is there
};
