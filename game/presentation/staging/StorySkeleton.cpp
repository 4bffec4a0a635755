/*
 * Plays story clips on templates loaded at run time. Play waits for the template, hangs it below
 * its own object and starts the clip; the virtual arrival and completion hooks then decide where
 * it stands and what its end brings. Scripts wait on the story list, so a finished clip has to
 * leave it. Comics share a count of the living and a flag for the hidden world, and the last to go
 * restores the screen.
 */
#include "game/presentation/staging/StorySkeleton.h"

#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/staging/FitsTheView.h"
#include "game/script/ScriptMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

COMPONENT(StorySkeleton);
COMPONENT(ScreenSkeleton);
COMPONENT(Comic);
COMPONENT(StoryClip);

namespace {

constexpr Vector3 LowerLeft{-9.6f, -5.4f, 1};  // of the screen, as seen from the camera
constexpr float DeafTime = 1;                  // of a comic, to presses that were meant for what came before it

// Takes out every entry of this component, since an actor that starts a second clip before the
// first ends is listed twice.
void LeaveStory(Component& one) { std::erase(ScriptMgr::Instance().m_SpineList, Ref<Component>(&one)); }

}

// Path and clip are taken by value because the coroutine still needs them frames after the
// caller's strings are gone.
Task StorySkeleton::Play(std::string path, std::string clip, bool loop) {
  const auto request = Assets::LoadLater<Template>(path);
  while (!request->done) co_await NextFrame();
  Object* figure = request->asset ? request->asset->Instantiate(&Self()) : nullptr;
  auto* skeleton = figure ? figure->TryGet<Skeleton>() : nullptr;
  if (!skeleton) Log::Error("there is no story skeleton {}", path);
  if (!skeleton || !skeleton->Play(clip, loop)) co_return Self().Destroy();
  // A looping clip gets no handler, so it stays in the story list until something closes it.
  if (!loop) skeleton->m_Completed.Add(this, &StorySkeleton::OnComplete);
  OnArrival(*figure);
}

void StorySkeleton::OnArrival(Object& figure) { figure.SetLocalPosition({0, 0, 0}); }

void StorySkeleton::OnComplete() { LeaveStory(*this); }

void ScreenSkeleton::OnWake() { Self().Add<FitsTheView>(); }

// --- comics

void Comic::OnWake() {
  ++s_Living;
  Self().SetLocalPosition(LowerLeft);
  ScreenSkeleton::OnWake();
  UIManager::Instance().CloseAllUI(false);
}

void Comic::OnArrival(Object& figure) {
  StorySkeleton::OnArrival(figure);
  s_WorldHidden = true;
  CameraMgr::Instance().OnlyShowUISpine(true);
  OfferSkip();
}

Task Comic::OfferSkip() {
  co_await Seconds(DeafTime);
  const Ref<MainPage> hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage);
  while (hud && hud->IsSkipNew()) co_await NextFrame();
  // The page may have gone during the wait, so the reference is tested again.
  if (!hud || !hud->Self().Child("Skip").Active()) co_return;
  const auto form = Assets::Load<Template>("UI/Parts/ComicSkip");
  if (!form) co_return;
  // Made without a parent, so it doesn't go with the comic; OnDestroy has to destroy it.
  m_SkipPrompt = form->Instantiate(nullptr);
  m_SkipPrompt->GetBelow<Button>().m_Clicked.Add(&ScriptMgr::Instance(), &ScriptMgr::Skip);
}

void Comic::OnDestroy() {
  LeaveStory(*this);
  if (m_SkipPrompt) m_SkipPrompt->Destroy();
  // With two comics alive, the first to go brings the count to 1 and leaves the screen alone.
  if (--s_Living > 0) return;
  // A comic destroyed before its template arrived never hid the world, though its OnWake did close
  // the pages.
  if (std::exchange(s_WorldHidden, false)) CameraMgr::Instance().OnlyShowUISpine(false);
  UIManager::Instance().CloseAllUI(true);
}

// --- an actor's own clips

void StoryClip::Await(Skeleton* figure) {
  // Without this, the end of the replaced figure's clip would also end the new one.
  if (m_Figure) m_Figure->m_Completed.Remove(this, &StoryClip::End);
  m_Figure = figure;
  if (figure) figure->m_Completed.Add(this, &StoryClip::End);
}

void StoryClip::End() {
  Await(nullptr);
  LeaveStory(*this);
  if (auto* who = Self().TryGet<Character>()) who->ShowStoryFigure(false);
}
