/*
 * Carries a page through its life: set up once, shown, hidden at once or after a fade, and
 * destroyed. Both ways of hiding run BeginHiding, which cuts off tasks, holds and keys, and then
 * FinishHiding, which switches the object off and reports to CloseCallback. InitSelf has to come
 * first, since showing uses the fade component that it adds. The rest serves the derived pages:
 * finding widgets, timing the repeats of a held key, and freezing the world behind a menu.
 */
#include "game/ui/UIPageBase.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorSpineMgr.h"
#include "game/actors/registry/PhysicsMgr.h"
#include "game/flow/GameTimeMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/monsters/EnemyMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/Fades.h"
#include "game/ui/widgets/selection/HandleSelect.h"

namespace {

constexpr float HideTime = 0.5f;
constexpr float FirstRepeat = 0.5f, NextRepeat = 0.2f;  // of a key that is held

}

// --- its life

void UIPageBase::InitSelf() {
  PFIOO = Self().Add<PageFadeInOrOut>();
  // A throw in RegisterControl, as from Child when a widget is missing, skips the two steps after
  // it and leaves the page marked as broken.
  IsBroken = !Guard(Name(), [this] {
    RegisterControl();
    RegisterEvents();
    RegisterMessage();
  });
  StartNow();  // or one that is hidden at once wouldn't hear of its end, and leave its listener behind
}

void UIPageBase::ShowPage(bool openInput, Callback<> callback) {
  IsClose = false;
  CloseCallback = std::move(callback);
  Self().SetActive(true);
  SetAlpha(1);
  ViewPanel();
  if (m_InputListener) m_InputListener->setLActive(openInput);
}

void UIPageBase::HidePage() {
  BeginHiding();
  FinishHiding();
}

void UIPageBase::HidePage(bool fadeOut) {
  if (!Active()) return;
  BeginHiding();
  // Under a hidden parent a page can be Active and yet not ActiveInTree; nobody would see it fade,
  // so it closes at once.
  if (fadeOut && Self().ActiveInTree())
    FadeEvent(*this, false, &Self(), HideTime, {this, &UIPageBase::FinishHiding});
  else
    FinishHiding();
}

void UIPageBase::BeginHiding() {
  StopTasks();
  IsClose = true;
  Holds::EndAllOf(Owner(this));
  CloseInput();
}

void UIPageBase::FinishHiding() {
  Self().SetActive(false);
  const auto closed = CloseCallback;  // it may show the page again, with another callback
  closed();
}

void UIPageBase::DoDestroy() {
  if (m_InputListener) CheckKeyboardInput::Instance().RemoveListener(m_InputListener);
}

void UIPageBase::SetAlpha(float alpha) { PFIOO->canvasGroup().SetAlpha(alpha); }

int UIPageBase::PlayUIAudio(EUIAudioType type, bool loop) {
  const std::string sound = BaseDataMananger::Instance().GetUIAudioData(type);
  if (sound.empty()) return 0;
  return AudioMananger::Instance().Play({.Path = sound, .Type = AudioMananger::AudioType::SE, .Loop = loop});
}

// --- its widgets

Object& UIPageBase::Child(std::string_view path) const {
  Object* child = Self().TryChild(path);
  if (!child) Lacks("object", path);
  return *child;
}

void UIPageBase::Lacks(std::string_view what, std::string_view path) const {
  throw ContentError(fmt::format("UI/Page/{} has no {} at {}", ToText(ThisPage), what, path));
}

Text* UIPageBase::GetChildText(std::string_view path) const {
  const Object* child = Self().TryChild(path);
  return child ? child->TryGet<Text>() : nullptr;
}

Image* UIPageBase::GetChildImage(std::string_view path) const {
  const Object* child = Self().TryChild(path);
  return child ? child->TryGet<Image>() : nullptr;
}

// Relies on Destroy taking the child out of the parent's list before it returns, or the loop would
// never end.
void UIPageBase::DestroyAllChild(const Object& parent) {
  while (!parent.Children().empty()) parent.Children().back()->Destroy();
}

std::string UIPageBase::GetText(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

// --- keys and pointers

void UIPageBase::AddInputListener() { m_InputListener = CheckKeyboardInput::Instance().AddInputListener(&Self()); }

void UIPageBase::CheckInputListener(bool isActive) {
  if (m_InputListener) m_InputListener->setLActive(isActive);
}

bool UIPageBase::Hears(Action action) const {
  return Self().ActiveInTree() && m_InputListener && m_InputListener->Hears(action);
}

void UIPageBase::CloseInput() {
  if (m_InputListener) m_InputListener->setLActive(false);
}

// The index bound is the item's place in the list, so an item without the button shifts nothing:
// if the second of three has none, the third still reports 2.
void UIPageBase::BindItems(HandleSelect& list, std::string_view button, Handler<> chosen) {
  for (int i = 0; i < int(list.Items().size()); ++i)
    if (const Object* child = list.Items()[size_t(i)]->Self().TryChild(button))
      if (auto* found = child->TryGet<Button>())
        AddEvent(found->m_Clicked, &UIPageBase::OnClickItem, Ref<HandleSelect>(&list), i, chosen);
}

void UIPageBase::OnClickItem(Ref<HandleSelect> list, int index, Handler<> chosen) {
  // Selected first, so that chosen already finds the clicked item as the current one.
  list->SetControl(true, index);
  chosen();
}

bool UIPageBase::CanKeepInput() {
  // Each yes uses up the permission until KeepingCD gives it back: asked every frame from time 0,
  // it says yes at about 0, 0.5, 0.7 and 0.9 seconds.
  if (!std::exchange(m_bCanInput, false)) return false;
  Delay(std::exchange(m_bFirst, false) ? FirstRepeat : NextRepeat, &UIPageBase::KeepingCD);
  return true;
}

void UIPageBase::RecoverFirst() {
  m_bCanInput = m_bFirst = true;
  // Otherwise a delay from the last press would cut the next one short: let go at 0.4 and pressed
  // again at 0.45, the key would repeat at 0.5 instead of 0.95.
  CancelDelay(&UIPageBase::KeepingCD);
}

// --- the world behind a menu

void UIPageBase::HoldWorld(bool hold) {
  hold ? EnemyMgr::Instance().PauseAI() : EnemyMgr::Instance().ResumeAI();
  ScriptMgr::Instance().SetPause(hold);
  GameTimeMgr::Instance().TimePause = hold;
  EffectManager::Instance().Pause(hold);
  PhysicsMgr::Instance().Pause(hold);
  ActorSpineMgr::Instance().Pause(hold);
}

void UIPageBase::PauseScene() {
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->SetPlayerListenerActive(false, &UIManager::Instance());
  HoldWorld(true);
}

// Without openCantrol the world runs again, but the player's listener stays off until OpenControl.
void UIPageBase::ResumeScene(bool openCantrol) {
  HoldWorld(false);
  if (openCantrol) OpenControl();
}

void UIPageBase::OpenControl() {
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->SetPlayerListenerActive(true, &UIManager::Instance());
}
