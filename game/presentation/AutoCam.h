#pragma once
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "game/core/Holds.h"

/// When the camera follows: with the steps of physics, or once a frame after everything has moved.
enum class EFollowUpdate { FixedUpdate, LateUpdate, ManualUpdate };
ENUM_NAMES(EFollowUpdate, FixedUpdate, LateUpdate, ManualUpdate)

/// Moves the main camera after the heroine, within the limits of the place. It never turns toward anything. Its own
/// moves run by the real clock, whatever the game's time does.
class AutoCam : public Component {
 public:
  void OnStart() override;
  void OnFixedStep() override;
  void OnLate() override;
  void ManualUpdate() { Step(EFollowUpdate::ManualUpdate); }

  void SetTarget(Object* newTransform);
  Object* Target() const { return m_Target.Get(); }
  void FindAndTargetPlayer();

  /// The camera's middle stays within these corners.
  void SetLimit(Vector2 leftUp, Vector2 rightDown);

  /// Within limits it only follows while nobody keeps it: false keeps it for this owner, true ends his hold. It keeps
  /// itself when it goes elsewhere, until RecoverFollow.
  template <class T>
  void Follow(bool value, T* owner) {
    value ? m_Kept.GiveBack(Owner(owner)) : m_Kept.Take(Owner(owner));
  }
  void RecoverFollow() { Follow(true, this); }
  bool IsFollowing() const { return m_Kept.Free(); }
  /// For another place: its moves end where they are, and the view is upright.
  void EndMoves();
  /// Keeps the distance that it has from its target now.
  void IsSmooth(bool isSmooth);
  /// Sits on its target for a time.
  void CameraLock(float time);
  void SetPosToTarget();
  Vector3 GetNextCameraPos() const;

  /// Goes there and stays.
  void MoveToPos(Vector3 pos, float time);
  /// Goes there, stays for a while, comes back and follows again.
  void MoveAutoRestore(Vector3 targetPos, float time, float delayTime, float restoreTime);
  void RotateAutoRestore(float offset, float time, float delayTime, float restoreTime);
  void SetShake(bool isShake) { m_bShake = isShake; }

  void Fields(auto& f) {
    f("m_UpdateType", m_UpdateType);
    f("m_AutoTargetPlayer", m_AutoTargetPlayer);
    f("m_MoveSpeed", m_MoveSpeed);
    f("IS2DCamera", IS2DCamera);
  }

  EFollowUpdate m_UpdateType = EFollowUpdate::FixedUpdate;
  bool m_AutoTargetPlayer = true;  // without a target it looks for the heroine
  float m_MoveSpeed = 3;
  bool IS2DCamera = true;  // keeps its own depth

 private:
  void Step(EFollowUpdate update);
  void FollowTarget(float deltaTime);
  Vector2 Within(Vector2 place) const;
  /// The same, but for what must be seen.
  Vector2 Framed(Vector2 place) const;
  /// From the middle of the view to its edges.
  Vector2 Reach() const;
  void ReturnToTarget(float restoreTime);

  Ref<Object> m_Target;
  bool m_Limit = false;
  Vector2 LeftUp{0, 0}, RightDown{0, 0};
  Holds m_Kept;
  Vector3 m_smoothDis{0, 0, 0};
  bool m_bShake = false, m_bMove = false, m_isLock = false;
};
