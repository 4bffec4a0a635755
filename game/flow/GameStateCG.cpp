/*
 * Runs the opening and then hands over to the title. Begin asks for the scene and for the story's
 * picture, and Excute waits each frame until the scene is done. The first visit goes on with the
 * notice and the logo, and the notice's end calls for the title; later visits call for it
 * directly. ShowTitle asks for the change to the log-in state. The templates come through
 * callbacks, so ShowTitle checks whether its arrival is still wanted.
 */
#include "game/flow/GameStateCG.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/ResourceMgr.h"
#include "game/levels/SceneMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/audio/TickMusicControl.h"
#include "game/script/ScriptMgr.h"

namespace {

constexpr float LogoTime = 3.5f;
constexpr float LogoFadeTime = 2.5f;
constexpr int IdleClips = 5;

template <class T>
void Load(const char* path, T* owner, void (T::*arrived)(std::shared_ptr<Template>)) {
  ResourceMgr::Instance().LoadAsyn<Template>(path, {owner, arrived});
}

}

void GameStateCG::Begin() {
  GameStateBase::Begin();
  Load("Spine/Story_CG_01", this, &GameStateCG::PlaceStory);
  CameraMgr::Instance().SetCameraTarget(nullptr);
  m_LoadScence = SceneMgr::Instance().LoadSceneAsync("CG", Callback<>(this, &GameStateCG::SceneLoaded));
  AudioMananger::Instance().ChangeVolumeByLevel(3, true);
}

/// It waits there, unplayed, until a new game begins.
void GameStateCG::PlaceStory(std::shared_ptr<Template> story) {
  // The last one is still there when no level was reached since.
  const Object* root = Object::Find("SpineMapRoot");
  if (Object* old = root ? root->TryChild("Story_CG_01") : nullptr) old->Destroy();
  if (Object* placed = Place(story, "SpineMapRoot")) placed->SetName("Story_CG_01");
}

void GameStateCG::SceneLoaded() {
  TickMusicControl::AddBelow(Object::Find("MusicRoot"));
  if (const MyPlayer* player = MyPlayer::Instance()) player->Animation()->Stop();
}

void GameStateCG::Excute() {
  GameStateBase::Excute();
  if (!m_LoadScence || !m_LoadScence->done) return;
  m_LoadScence = nullptr;
  // The flag is cleared by the same step that reads it, so the notice and the logo are asked for
  // once in the life of this state.
  if (!std::exchange(m_FirstIn, false)) return LoadTitle();
  Load("Spine/UI_Saving", this, &GameStateCG::ShowNotice);
  Load("Spine/UI_LogoVideo", this, &GameStateCG::ShowLogo);
}

void GameStateCG::End() {
  GameStateBase::End();
  // The load may still be under way when the state is left. Excute has already dropped the pointer
  // of one that was done.
  if (m_LoadScence) m_LoadScence->cancelled = true;
  m_LoadScence = nullptr;
}

void GameStateCG::ShowNotice(std::shared_ptr<Template> notice) {
  // When the notice or its clip is missing, PlayOnce calls NoticeOver at once, so the title still
  // comes.
  PlayOnce(Place(notice, "CG"), "in", this, &GameStateCG::NoticeOver);
}

void GameStateCG::NoticeOver() {
  const Object* cg = Object::Find("CG");
  if (cg && !cg->Children().empty()) cg->Children().front()->SetActive(false);
  LoadTitle();
}

/// The logo's second child shows a film that begins by itself. A game need not have one.
void GameStateCG::ShowLogo(std::shared_ptr<Template> logo) {
  Object* placed = logo ? Place(logo, "CGCanvas") : nullptr;
  // FadeLogo takes the second child by its index, so a logo with fewer than two stops here.
  if (!placed || placed->Children().size() < 2) return;
  RectPlace fill;
  FromText("fill", fill);
  placed->SetRect(fill);
  FadeLogo(placed);
}

Task GameStateCG::FadeLogo(Ref<Object> logo) {
  co_await Seconds(LogoTime);
  // The logo is tested again because it may have gone during the wait.
  auto* film = logo ? logo->Children()[1]->TryGet<RawImage>() : nullptr;
  if (!film) co_return;
  Color clear = film->Color();
  // Only the alpha differs from the film's present colour, so it fades without changing its tint.
  clear.a = 0;
  Object* shown = logo.Get();
  Tween().To(film, &Graphic::Color, &Graphic::SetColor, clear, LogoFadeTime).Then(shown, [shown] {
    shown->SetActive(false);
  });
}

void GameStateCG::LoadTitle() { Load("Spine/InterFace", this, &GameStateCG::ShowTitle); }

void GameStateCG::ShowTitle(std::shared_ptr<Template> title) {
  // The title may arrive after the state was left, or after it was begun again. In the second case
  // the scene is still awaited, and Excute goes on from there once it is done.
  if (!HasTheSay() || m_LoadScence) return;
  Play(Place(title, "CG"), "idle", true);
  GameStateMgr::Instance().ChangeState(EGameState_LogIn);
  ScriptMgr::Instance().RemoveAll();
}

void GameStateCG::CirculateOver(Skeleton& title) {
  // The index goes round from 0 to 4 while the clips count from 1: the first call plays clip 2,
  // and index 4 leads back to 0 and clip 1.
  m_iCirculateIndex = (m_iCirculateIndex + 1) % IdleClips;
  title.Play(fmt::format("Part_01_circulate{}", m_iCirculateIndex + 1), false);
}
