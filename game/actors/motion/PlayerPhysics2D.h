#pragma once
#include "game/actors/motion/ActionPhysics2DEX.h"

/// How the heroine moves: her run gathers speed and ends softly, she can hover and sink slowly.
class PlayerPhysics2D : public ActionPhysics2DEX {
 public:
  void StopMove() override;

  /// A frame of running; a frame of coming to a halt.
  void PlayerMove(bool right);
  void SlowDown(bool right);
  /// The run begins again from standstill.
  void ClearPlayerMove();
  bool InMove() const { return m_CurSpeed > 0; }

  void Duration(bool val);
  void SlowlyFall(float speed, bool val);
  void StopAttack() { StopPickOn(); }

  Event<> AccFinish;
  Event<> StopFinish;

 private:
  float m_CurTime = 0, m_CurSpeed = 0, m_SlowTime = 0;
};
