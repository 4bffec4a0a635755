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

  /// Jumps of a fixed height: from the ground, and in the air.
  void PlayerJump1() { JumpTo(m_JumpHight); }
  void PlayerJump2() { JumpTo(m_JumpHight2); }

  void Duration(bool val);
  void SlowlyFall(float speed, bool val);
  void StopAttack() { StopPickOn(); }

  float m_JumpHight = 3, m_JumpHight2 = 1.5f;

  void Fields(auto& f) {
    ActionPhysics2DEX::Fields(f);
    f("m_JumpHight", m_JumpHight);
    f("m_JumpHight2", m_JumpHight2);
  }

  Event<> AccFinish;
  Event<> StopFinish;

 private:
  void JumpTo(float height);

  float m_CurTime = 0, m_CurSpeed = 0, m_SlowTime = 0;
};
