#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

class PlayerPhysics2D;

/// The heroine's walk and run: she gathers speed, turns, and ends softly.
class ActionStatePlayerMove : public ActionStateBase, public Tracked {
 public:
  enum class State { None, Expedite, Uniform, Turn, Stop, QuickStop };

  using ActionStateBase::ActionStateBase;
  EActionState StateID() const override { return EActionState::playerMove; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  void AniEventPoint(const std::string& point) override;

  /// A direction is held; it was let go.
  void Moving(bool isRun);
  void QuitMove();

  bool m_bIsRun = false;

 private:
  void ChangeRunState(State state);
  void EndAcceleration();
  void SlowDown();
  PlayerPhysics2D& Physics() const;

  State m_CurRunState = State::None;
  bool m_bQuickStop = false;   // past the point from which it ends in a slide
  bool m_bIsSlowDown = false;  // that slide has lost its speed already
};
