/*
 * Finds the scene's cameras by name, keeps their sizes right for the window and the zoom, and
 * passes orders for moving, shaking and darkening to the parts that do them. InitCamera gathers
 * everything anew at the start and after each scene load, and Update then refits the cameras.
 * m_CurScale is the shared zoom, 1 at rest: the Zoom coroutine changes it through Grow, and Fit
 * turns it into camera sizes. Orders to the rig go through AutoCamera, which looks it up when
 * first needed and gives null when the scene has no main camera.
 */
#include "game/presentation/CameraMgr.h"

#include <cmath>

#include "engine/render/Camera.h"
#include "engine/render/effects/ColorEffects.h"
#include "engine/render/effects/LensEffects.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/window/Window.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/GameEventMgr.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/LaunchOptions.h"
#include "game/flow/save/SystermMgr.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/NewCameraShake.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

SINGLETON(CameraMgr);

namespace {

constexpr float Aspect = 16.0f / 9;                                          // of the picture that places are made for
constexpr Vector2 WindowSizes[] = {{1920, 1080}, {1600, 900}, {1280, 720}};  // by ESceneSize
// Seconds of asked time for each step: 1 s makes 100 steps for a plain zoom and 50 for one that
// comes back. Zoom takes one step a frame, so the frame rate decides how long it really lasts.
constexpr float ZoomStep = 0.01f, ZoomAndBackStep = 0.02f;

/// In single precision, which decides how many there are.
int Steps(float time, float step) { return int(std::ceil(time / step)); }

// The callers divide by times and by allTime, so neither may be zero. Settling may take no time at
// all.
bool IsAShake(int times, float allTime, float restoreTime) {
  const bool possible = times > 0 && allTime > 0 && restoreTime >= 0;
  if (!possible) Log::Error("the view can't shake {} times in {} s and settle in {} s", times, allTime, restoreTime);
  return possible;
}

}

bool CameraMgr::Init() {
  GameEventMgr::Instance().RegEvent(GameEvent::sceneLoadEnd, this, &CameraMgr::InitCamera);
  // The event only tells of later loads, so the first search is made by hand. It copes with a
  // scene that has no camera.
  InitCamera();
  if (!LaunchOptions::Instance().m_KeepsWindow) FollowSettings();
  return true;
}

void CameraMgr::SetScreenType(ESceneSizeType type) { Window::SetFullScreen(type != ESceneSizeType::ViewSize); }

void CameraMgr::SetScreenResolution(ESceneSize size) {
  Window::SetSize(WindowSize(size));
  // After the new size, since the middle depends on it.
  Window::Centre();
}

// The enum's value is used as the index without a check, so the enum and WindowSizes must keep the
// same order and length.
Vector2 CameraMgr::WindowSize(ESceneSize size) { return Window::Fitted(WindowSizes[size_t(size)]); }

void CameraMgr::FollowSettings() {
  const auto& settings = SystermMgr::Instance();
  SetScreenType(settings.m_SceneType);
  if (settings.m_SceneType == ESceneSizeType::ViewSize) SetScreenResolution(settings.m_SceneSize);
}

// Gives a reference, through which Fit writes. The camera must still be there; Fit checks that
// first.
float& CameraMgr::CameraAni::Size() const { return mCamera->m_Orthographic ? mCamera->m_Size : mCamera->m_FieldOfView; }

void CameraMgr::InitCamera() {
  // A zoom left from the last scene would otherwise go on adding to the scale that is reset here.
  m_ScaleCoroutine.Stop();
  m_CurScale = 1;
  // Forgotten before AutoCamera is called below, so that it searches the new scene.
  m_AutoCamera = nullptr;
  Object* root = Object::Find("NewCamera");
  m_Shake = root ? root->GetOrAdd<NewCameraShake>() : nullptr;
  if (m_Shake) m_Shake->m_AutoCam = AutoCamera();

  Object* near = root ? root->TryChild("Main Camera/Near Camera") : nullptr;
  m_DarkCorner.Stop();
  m_DarkCorner.Init(near ? near->GetOrAdd<VignetteEffect>() : nullptr);
  InitLevelTitle();

  m_AniCamraList.clear();
  // The size found now becomes the base that Fit multiplies, so it must be read before Fit writes
  // to it.
  if (const Object* main = Object::Find("NewCamera/Main Camera"))
    for (Camera* camera : main->GetAllBelow<Camera>())
      m_AniCamraList.push_back({camera, camera->m_Orthographic ? camera->m_Size : camera->m_FieldOfView});
  Fit();
}

void CameraMgr::Update() {
  // Before Fit, which adds what m_Frame.Wider() gives.
  m_Frame.Update(m_CurScale, m_AutoCamera && m_AutoCamera->IsFollowing());
  Fit();
  m_DarkCorner.Update();
}

/// Every screen sees the same width of the world; a zoom comes on top of that.
void CameraMgr::Fit() {
  const Vector2 screen = Window::Size();
  // A window without area would divide by zero and counts as fitting. At 1024 x 768 fit is 1.333:
  // a born size of 5 becomes 6.67, and half the width stays 8.89 as on 16:9. A zoom of 1.5 on 16:9
  // makes it 7.5.
  const float fit = screen.x * screen.y > 0 ? Aspect / (screen.x / screen.y) : 1;
  for (const auto& camera : m_AniCamraList)
    if (camera.mCamera) camera.Size() = camera.mBornSize * (fit + m_CurScale - 1 + m_Frame.Wider());
}

void CameraMgr::InitLevelTitle() {
  const Object* root = UISpineRoot();
  Object* title = root ? root->TryChild("UI_LevelTitle") : nullptr;
  m_LevelTitle = title ? title->GetOrAdd<SpineAnimation>() : nullptr;
  if (!title) return;
  if (auto* skeleton = title->TryGetBelow<Skeleton>()) {
    m_LevelTitle->SetSkeleton(skeleton);
    m_LevelTitle->Init({this, &CameraMgr::OnTitleEvent});
  }
  // The title starts hidden, whether or not it has a skeleton.
  EndLevelTitle();
}

void CameraMgr::EndLevelTitle() {
  if (m_LevelTitle) m_LevelTitle->Self().SetActive(false);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->HideLevelTitle();
}

void CameraMgr::OnTitleEvent(const std::string&, const SpineEvent& event) {
  // The other event is known by its whole text, which must match to the letter. It is taken as a
  // signal to fade the title on the main page.
  if (event.name == "AnimEnd")
    m_LevelTitle->Self().SetActive(false);
  else if (event.text == "levelTitleFadeOut('this')")
    if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->FadeLevelTitle(false, "");
}

AutoCam* CameraMgr::AutoCamera() {
  if (m_AutoCamera) return m_AutoCamera.Get();
  Object* main = Object::Find("NewCamera/Main Camera");
  m_AutoCamera = main ? main->GetOrAdd<AutoCam>() : nullptr;
  return m_AutoCamera.Get();
}

Object* CameraMgr::UISpineRoot() const {
  const Object* root = Object::Find("NewCamera");
  return root ? root->TryChild("Main Camera/UI_SpineRoot") : nullptr;
}

// --- what the rig does

void CameraMgr::SetCameraTarget(Object* target) {
  // Like the calls below, this is dropped when there is no rig; it isn't kept for the next scene.
  if (AutoCam* rig = AutoCamera()) rig->SetTarget(target);
}
void CameraMgr::SetCameraLimit(Vector2 leftUp, Vector2 rightDown) {
  if (AutoCam* rig = AutoCamera()) rig->SetLimit(leftUp, rightDown);
}
void CameraMgr::SetPosToTarget() {
  if (AutoCam* rig = AutoCamera()) rig->SetPosToTarget();
}
void CameraMgr::MoveTo(Vector3 pos, float time) {
  if (AutoCam* rig = AutoCamera()) rig->MoveToPos(pos, time);
}
void CameraMgr::MoveAutoRestore(Vector3 targetPos, float time, float delayTime, float restoreTime) {
  if (AutoCam* rig = AutoCamera()) rig->MoveAutoRestore(targetPos, time, delayTime, restoreTime);
}
void CameraMgr::RotateAutoRestore(float offset, float time, float delayTime, float restoreTime) {
  if (AutoCam* rig = AutoCamera()) rig->RotateAutoRestore(offset, time, delayTime, restoreTime);
}
void CameraMgr::IsSmooth(bool isSmooth) {
  if (AutoCam* rig = AutoCamera()) rig->IsSmooth(isSmooth);
}
void CameraMgr::RecoverFollowMC() {
  if (AutoCam* rig = AutoCamera()) rig->RecoverFollow();
}
void CameraMgr::CameraLock(float time) {
  if (AutoCam* rig = AutoCamera()) rig->CameraLock(time);
}

void CameraMgr::RecoverAll() {
  // Following, zoom and kept distance go back to normal; the limits stay as they were set.
  RecoverFollowMC();
  RecoverScale();
  IsSmooth(false);
}

// --- zoom

void CameraMgr::Grow(float step) {
  m_CurScale += step;
  // Fits at once, so that the step shows without waiting for Update.
  Fit();
}

Task CameraMgr::Zoom(float scale, int steps, float delayTime, int backSteps) {
  // Measured from the present scale, so a zoom that replaces another goes on from where that one
  // stopped.
  const float out = (scale - m_CurScale) / float(steps);
  for (int i = 0; i < steps; ++i) {
    Grow(out);
    co_await NextFrame();
  }
  if (backSteps == 0) co_return;
  co_await Seconds(delayTime);
  // Worked out only after the wait, from the scale really reached. It leads to 1, not to the scale
  // before the zoom.
  const float back = (1 - m_CurScale) / float(backSteps);
  for (int i = 0; i < backSteps; ++i) {
    Grow(back);
    co_await NextFrame();
  }
}

void CameraMgr::SetCameraScale(float scale, float time) {
  // Two zooms running together would both add to m_CurScale, and neither would reach its goal.
  m_ScaleCoroutine.Stop();
  m_ScaleCoroutine = Zoom(scale, Steps(time, ZoomStep));
}

void CameraMgr::ScaleAutoRestore(float time, float scale, float delayTime, float restoreTime) {
  m_ScaleCoroutine.Stop();
  // With time 1, scale 1.5, delay 2 and restore 0.5, starting from 1: 50 steps of 0.01, 2 s of
  // rest, then 25 steps of -0.02.
  m_ScaleCoroutine = Zoom(scale, Steps(time, ZoomAndBackStep), delayTime, Steps(restoreTime, ZoomAndBackStep));
}

// --- shaking

void CameraMgr::Shake(float offset, int times, float allTime, float restoreTime) {
  if (!m_Shake || !IsAShake(times, allTime, restoreTime)) return;
  // During a move the rig sets its own place, and with this flag it adds the shake again.
  if (AutoCam* rig = AutoCamera()) rig->SetShake(true);
  // Settling swings last as long as the others: 10 times in 0.5 s are 0.05 s each, and 0.2 s of
  // settling makes 4 more.
  m_Shake->Shake(offset, times, int(std::ceil(float(times) * restoreTime / allTime)), allTime / float(times));
}

void CameraMgr::ShakeWiggle(float offset, int times, float allTime, float restoreTime) {
  if (!m_Shake || !IsAShake(times, allTime, restoreTime)) return;
  m_Shake->ShakeWiggle(offset, times, int(std::ceil(float(times) * restoreTime / allTime)), allTime / float(times));
}

// --- what is seen

void CameraMgr::SetDarkCorner(float V, float BC, float BD, float CA, float inTime, float keepTime, float outTime) {
  m_DarkCorner.SetDarkCorner({V, BC, BD, CA}, inTime, keepTime, outTime);
}

void CameraMgr::SetDarkCorner(float V, float BC, float BD, float CA, float keepTime, const std::string& curveName) {
  m_DarkCorner.SetDarkCorner({V, BC, BD, CA}, keepTime, curveName);
}

void CameraMgr::SetOn(bool on) {
  for (const auto& camera : m_AniCamraList)
    if (camera.mCamera) camera.mCamera->SetEnabled(on);
}

void CameraMgr::OnlyShowUISpine(bool value) {
  if (MyPlayer* heroine = MyPlayer::Instance()) {
    heroine->Show(!value);
    // The hold on her controls is in this manager's name, so the call with false must come from
    // here too.
    heroine->HandleControler(!value, this);
  }
  const AutoCam* rig = AutoCamera();
  for (const char* camera : {"Near Camera", "Far Camera"})
    ToolBox::SetActiveSafe(rig ? rig->Self().TryChild(camera) : nullptr, !value);
}

void CameraMgr::CloseCameraEffect() {
  const AutoCam* rig = AutoCamera();
  const Object* near = rig ? rig->Self().TryChild("Near Camera") : nullptr;
  if (!near) return;
  // Only an effect that is already there is switched off; none is added for it.
  if (auto* grading = near->TryGet<CurvesEffect>()) grading->SetEnabled(false);
  ToolBox::SetActiveSafe(rig->Self().TryChild("sun"), false);
}
