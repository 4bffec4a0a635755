#pragma once
#include "engine/scene/Object.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The cameras of the scene.
class CameraMgr : public GameMgrBase<CameraMgr> {
 public:
  /// Finds the cameras of the scene that was just loaded.
  void InitCamera() { NotBuilt(); }
  /// The rig that follows the heroine, or none.
  Object* AutoCamera() { return Object::Find("NewCamera/Main Camera"); }
  void SetCameraTarget(Object*) { NotBuilt(); }
  void SetPosToTarget() { NotBuilt(); }
  void SetCameraLimit(Vector2, Vector2) { NotBuilt(); }
  void CloseCameraEffect() { NotBuilt(); }
};
