#pragma once
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"
#include "game/presentation/Framing.h"
#include "game/presentation/screen/CameraDarkCorner.h"

class AutoCam;
class Camera;
class NewCameraShake;
class SpineAnimation;
struct SpineEvent;
enum class ESceneSize;
enum class ESceneSizeType;

/// The cameras of the scene: one that follows the heroine, with a far and a near one that go along.
class CameraMgr : public GameMgrBase<CameraMgr> {
 public:
  bool Init() override;
  /// Finds the cameras of the scene that was just loaded, and fits them to the screen. A zoom ends with its scene.
  void InitCamera();
  void Update() override;

  /// A window, or the whole screen.
  void SetScreenType(ESceneSizeType type);
  void SetScreenResolution(ESceneSize size);
  /// What a window of this size comes to on the player's desktop.
  static Vector2 WindowSize(ESceneSize size);
  /// Both as the player has chosen them; a window alone has a size to choose.
  void FollowSettings();

  /// The rig on the main camera; none in a scene without one.
  AutoCam* AutoCamera();
  /// Where animations that fill the screen hang.
  Object* UISpineRoot() const;
  /// The animation that names a level; it hides itself at its end. None in a scene without one.
  SpineAnimation* LevelTitle() const { return m_LevelTitle.Get(); }
  /// At once, and with its words, which the HUD writes.
  void EndLevelTitle();

  void SetCameraTarget(Object* target);
  /// The middle of the view stays within these corners.
  void SetCameraLimit(Vector2 leftUp, Vector2 rightDown);
  void SetPosToTarget();

  void MoveTo(Vector3 pos, float time);
  void MoveAutoRestore(Vector3 targetPos, float time, float delayTime, float restoreTime);
  void RotateAutoRestore(float offset, float time, float delayTime, float restoreTime);
  void IsSmooth(bool isSmooth);
  void RecoverFollowMC();
  void CameraLock(float time);

  /// All cameras together; 2 shows twice as much. The steps of a zoom are frames.
  void SetCameraScale(float scale, float time);
  void ScaleAutoRestore(float time, float scale, float delayTime, float restoreTime);
  void RecoverScale() { SetCameraScale(1, 0.2f); }
  void RecoverAll();
  float CurScale() const { return m_CurScale; }
  /// What must be in the picture.
  const Framing& Frame() const { return m_Frame; }

  void Shake(float offset, int times, float allTime, float restoreTime);
  void ShakeWiggle(float offset, int times, float allTime, float restoreTime);

  /// Darkens and blurs the edges of the picture for a while, evenly or along one of the "Curves".
  void SetDarkCorner(float V, float BC, float BD, float CA, float inTime, float keepTime, float outTime);
  void SetDarkCorner(float V, float BC, float BD, float CA, float keepTime, const std::string& curveName);
  void StopDarkCorner() { m_DarkCorner.Stop(); }

  /// Off, they show nothing.
  void SetOn(bool on);
  /// Hides the world behind an animation that fills the screen.
  void OnlyShowUISpine(bool value);
  /// Takes a place's grading and sun off the cameras.
  void CloseCameraEffect();

 private:
  struct CameraAni {
    Ref<Camera> mCamera;
    float mBornSize;  // or field of view
    float& Size() const;
  };
  void Fit();
  void InitLevelTitle();
  void OnTitleEvent(const std::string& clip, const SpineEvent& event);
  void Grow(float step);
  Task Zoom(float scale, int steps, float delayTime = 0, int backSteps = 0);

  CameraDarkCorner m_DarkCorner;
  Ref<AutoCam> m_AutoCamera;
  Ref<NewCameraShake> m_Shake;
  Ref<SpineAnimation> m_LevelTitle;
  std::vector<CameraAni> m_AniCamraList;
  float m_CurScale = 1;
  Framing m_Frame;
  Task m_ScaleCoroutine;
};
