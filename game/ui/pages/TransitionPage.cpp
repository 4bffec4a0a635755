/*
 * Plays a wipe over the screen in two halves: clip Out covers it and calls FadeInAction, and clip
 * In, begun by InNewPartAnimation, uncovers it and closes the page. The wipe is loaded at the
 * first opening and reused while m_Spine is there.
 */
#include "game/ui/pages/TransitionPage.h"

#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/core/ResourceMgr.h"
#include "game/presentation/CameraMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

COMPONENT(TransitionPage);

void TransitionPage::InitSelf() {
  UIPageBase::InitSelf();
  UIManager::Instance().AddDonotDestoryPage(UIPage::TransitionPage);
}

void TransitionPage::ViewPanel() {
  m_State = EState::In;
  if (m_Spine) return Play("Out", &TransitionPage::OnCovered);
  ResourceMgr::Instance().LoadAsyn<Template>("Spine/UI_Pass", {this, &TransitionPage::Hang});
}

void TransitionPage::Hang(std::shared_ptr<Template> wipe) {
  Object* root = CameraMgr::Instance().UISpineRoot();
  // Loading takes time: by now the page may be closed or InNewPartAnimation may have begun, and a
  // wipe hung then would cover the new place.
  if (!wipe || !root || IsClose || m_State != EState::In) return;
  root->SetIndex(std::numeric_limits<int>::max());
  Object* object = wipe->Instantiate(root);
  object->SetLocalPosition({0, 0, 1});
  m_Spine = &object->GetBelow<Skeleton>();
  Play("Out", &TransitionPage::OnCovered);
}

void TransitionPage::Play(const char* clip, void (TransitionPage::*end)()) {
  m_Spine->Self().SetActive(true);
  m_Spine->Play(clip, false);
  m_Spine->m_Completed.Set(this, end);
}

void TransitionPage::OnCovered() {
  // Emptied before it is called, so that the action may set another for the next time.
  if (std::exchange(m_State, EState::Out) == EState::In) std::exchange(FadeInAction, {})();
}

void TransitionPage::InNewPartAnimation() {
  m_State = EState::Out;
  if (m_Spine)
    Play("In", &TransitionPage::OnRevealed);
  else
    OnRevealed();
}

void TransitionPage::OnRevealed() {
  if (m_Spine) m_Spine->m_Completed.Clear();
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->ShowMCProByLevel(true);
  UIManager::Instance().Close(UIPage::TransitionPage);
}
