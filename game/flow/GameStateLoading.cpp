/*
 * Loads a level's scene while something else is shown, and changes to the run state when all is
 * ready. Begin chooses between three ways in: the map when the last page was the main page, the
 * loading page when the current slot has a save, otherwise the story's beginning. All three start
 * LoadScene, which waits a moment and then begins the load. The map and the story hold the scene
 * back through m_WaitForSpine until AnimationEnd releases it. Excute watches the load, and End
 * stops whatever is left of it.
 */
#include "game/flow/GameStateLoading.h"

#include "engine/scene/Time.h"
#include "engine/window/Window.h"
#include "game/core/ResourceMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/SceneMgr.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/LoadingPage.h"
#include "game/ui/pages/MainPage.h"

namespace {

constexpr float WaitTime = 3;  // it lasts longer than this
constexpr float TimeBeforeLoad = 1;

constexpr Vector3 MapCorner{-9.6f, -5.4f, 0};  // from the camera
constexpr Vector3 NarrowMapScale{1.333f, 1.333f, 1};

// Compares 16:9 with the window's own ratio: 4:3 gives about 1.33 and 16:10 about 1.11, so both
// are narrow, while 16:9 gives 1 and isn't. A width of 0 is turned away first, as it would make
// the divisor 0.
bool IsNarrow(Vector2 screen) { return screen.x > 0 && 16.0f / 9 / (screen.x / screen.y) > 1.1f; }

}

void GameStateLoading::Begin() {
  GameStateBase::Begin();
  m_LiveTime = 0;
  CameraMgr::Instance().CloseCameraEffect();
  if (auto* page = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) page->SetAlpha(0);
  if (LevelMgr::Instance().m_LastPage == UIPage::MainPage) {
    // Set before the map is asked for, since AnimationEnd clears it and LoadScene reads it.
    m_WaitForSpine = true;
    CameraMgr::Instance().EndLevelTitle();
    ResourceMgr::Instance().LoadAsyn<Template>("Spine/UI_Map", {this, &GameStateLoading::EnterByMap});
    return;
  }
  AudioMananger::Instance().ChangeVolumeByLevel(1, false);
  if (GameSaveMgr::Instance().getCurSave())
    EnterByPage();
  else
    EnterByStory();
}

void GameStateLoading::Excute() {
  GameStateBase::Excute();
  if (!HasTheSay()) return;
  m_LiveTime += Time::Delta();
  if (m_LoadScence && m_LoadScence->failed) {
    // Dropping the load keeps the next frame from reporting the same failure and running the
    // script again.
    m_LoadScence = nullptr;
    Log::Error("there is no level {}", LevelMgr::Instance().m_Level);
    ScriptMgr::Instance().RunScript("backToTitle()");
    return;
  }
  // The time counts from Begin, so it includes the second before the load. A scene that is done
  // after 2 seconds still waits until more than 3 have passed, and for both preloads.
  if (m_LoadScence && m_LoadScence->done && m_LiveTime > WaitTime && UIManager::Instance().IsPreLoadOver() &&
      EffectManager::Instance().IsPreLoadOver())
    GameStateMgr::Instance().ChangeState(EGameState_Run);
}

void GameStateLoading::End() {
  GameStateBase::End();
  // Without this the delay could run out after the state was left and begin a load that nobody
  // waits for.
  m_Beginning.Stop();
  if (m_LoadScence) m_LoadScence->cancelled = true;
  m_LoadScence = nullptr;
  if (m_Show) m_Show->Destroy();
}

void GameStateLoading::EnterByPage() {
  m_WaitForSpine = false;
  OpenPage(UIPage::BeginPage);
  m_Beginning = LoadScene();
}

void GameStateLoading::EnterByStory() {
  m_WaitForSpine = true;
  const Object* root = Object::Find("SpineMapRoot");
  Object* story = root ? root->TryChild("Story_CG_01") : nullptr;
  m_Show = story;
  if (story) story->SetActive(true);
  // With no story or clip this calls AnimationEnd at once, which is why m_WaitForSpine is set
  // further up and not after it.
  PlayOnce(story, "Story_CG_01", this, &GameStateLoading::AnimationEnd);
  m_Beginning = LoadScene();
}

void GameStateLoading::EnterByMap(std::shared_ptr<Template> map) {
  // A map that comes too late is ignored, and so is a second one: a load that runs, or its delay,
  // shows that the way in was already taken.
  if (!HasTheSay() || m_LoadScence || m_Beginning.Running()) return;
  if (Object* part = LevelMgr::Instance().CurPartObj()) part->SetActive(false);
  Object* placed = Place(map, "SpineMapRoot");
  m_Show = placed;
  if (placed) {
    const AutoCam* camera = CameraMgr::Instance().AutoCamera();
    const Vector3 eye = camera ? camera->Self().Position() : Vector3(0);
    const Vector3 scale = IsNarrow(Window::Size()) ? NarrowMapScale : Vector3(1);
    // The corner's offset grows with the map. On a narrow window -9.6 and -5.4 become about -12.8
    // and -7.2, so the enlarged map still starts at the corner that fits its size.
    placed->SetLocalPosition(Vector3(eye.x, eye.y, 0) + MapCorner * scale);
    placed->SetScale(scale);
  }
  const auto& info = BaseDataMananger::Instance().GetSaveUI(LevelMgr::Instance().m_LevelBeginToTarget);
  PlayOnce(placed, info.loadingIcon, this, &GameStateLoading::AnimationEnd);
  m_Beginning = LoadScene();
}

/// The animation may be over before the load has begun, which then has nothing to wait for.
void GameStateLoading::AnimationEnd() {
  if (!HasTheSay()) return;
  m_WaitForSpine = false;
  OpenPage(UIPage::MainPage);
  if (m_LoadScence) m_LoadScence->allowed = true;
}

void GameStateLoading::OpenPage(UIPage lastPage) {
  if (auto* page = UIManager::Instance().Open<LoadingPage>(UIPage::LoadingPage, true)) page->SetLastPage(lastPage);
}

Task GameStateLoading::LoadScene() {
  co_await Seconds(TimeBeforeLoad);
  m_LoadScence = SceneMgr::Instance().LoadSceneAsync(std::to_string(LevelMgr::Instance().m_Level));
  // The flag is read only now, after the delay. An animation of half a second has cleared it by
  // then and the scene is allowed at once; one of five seconds leaves it set, and AnimationEnd
  // allows the scene later.
  m_LoadScence->allowed = !m_WaitForSpine;
}
