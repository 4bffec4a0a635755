#include "game/story/talk/TalkPage.h"

#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

static constexpr float FlagRoom = 90 + 40;  // between the flags, beside the name

void TalkPage::TellHUD() {
  const auto& pages = UIManager::Instance();
  const auto stops = [&pages](UIPage id) {
    const auto* page = pages.GetUIPage<TalkPage>(id);
    return page && pages.IsShown(id) && !page->PlayGoesOn();
  };
  if (auto* hud = pages.GetUIPage<MainPage>(UIPage::MainPage))
    hud->ShowDialog(stops(UIPage::Dialog) || stops(UIPage::CaptionPage));
}

void TalkPage::FindParts(const std::string& speaker) {
  AddInputListener();
  m_TopTween = &Child<TweenAnimation>("top");
  m_ButtomTween = &Child<TweenAnimation>("buttom");
  m_Marker = GoOnMarker(Child("buttom/state"));
  m_Name = &Child<Text>(speaker + "/name");
  m_LeftFlag = &Child(speaker + "/leftFlag");
  m_RightFlag = &Child(speaker + "/rightFlag");
  // Where the edges are depends on the screen, so the template says only how far the bands move.
  for (const auto& band : {m_TopTween, m_ButtomTween}) band->ResetBornPos(band->AniPos);
}

void TalkPage::RegisterEvents() {
  for (const Action action : {Action::OK, Action::Enter}) AddKey(action, Trigger::Down, &TalkPage::onOKPressedEvent);
  AddEvent(Child<Button>("Button").m_Clicked, &TalkPage::onOKPressedEvent);
}

void TalkPage::ViewPanel() { TellHUD(); }

void TalkPage::HidePage() {
  m_State = EDialogState::Hide;
  m_IsReady = m_InputListener->m_CoversOthers = false;
  UIPageBase::HidePage();
  TellHUD();
}

// --- words

/// Until it goes on, the keys are for these words.
void TalkPage::SetScriptList(const ScriptList* list) {
  m_ScriptList = WaitingScript(list);
  m_InputListener->m_CoversOthers = list;
}

void TalkPage::Say(const std::string& who, Text& widget, const std::string& words) {
  m_ScriptList.Release();  // the words before are gone, and nobody could read them to their end
  m_InputListener->m_CoversOthers = false;
  m_Who = who;
  m_What = words;
  m_Spoken = &widget;
  Write();
  m_Marker.Show(false);

  m_IsReady = m_State != EDialogState::Hide;
  m_State = m_IsReady ? EDialogState::Displaying : EDialogState::ReadyToDiaplay;
  if (!m_IsReady) Move(true);
}

void TalkPage::Write() {
  m_Name->SetText(GetText(m_Who));
  for (const auto& flag : {m_LeftFlag, m_RightFlag}) flag->SetActive(!m_Who.empty());
  const float width = m_Name->PreferredSize().x * m_Name->Self().Scale().x;
  m_RightFlag->SetLocalPosition(m_LeftFlag->LocalPosition() + Vector3(width + FlagRoom, 0, 0));
  m_Reveal.Begin(*m_Spoken, GetText(m_What));
  LayOut();
}

void TalkPage::RefreshLanguage() {
  if (!m_Spoken) return;
  Write();
  m_Reveal.ShowAll();
}

bool TalkPage::TakesPresses() const {
  return m_IsReady && m_InputListener->LActive() && !MyPlayer::Instance()->StillStrikes();
}

void TalkPage::onOKPressedEvent() {
  if (TakesPresses()) Confirm();
}

void TalkPage::EndLine() {
  m_IsReady = m_InputListener->m_CoversOthers = false;
  m_ScriptList.Release();
}

// --- the bands

void TalkPage::Move(bool in) {
  for (const auto& band : {m_TopTween, m_ButtomTween}) {
    band->Stop();
    band->Play(in);
  }
}

void TalkPage::MoveOut() {
  m_IsReady = false;
  m_State = EDialogState::Hide;
  m_ScriptList.Release();  // another one may have closed what this one waits for
  SetScriptList(nullptr);
  Move(false);
}

void TalkPage::DialogMoveEnd() {
  if (m_State == EDialogState::Hide && !StaysOpen()) UIManager::Instance().Close(ThisPage);
  if (m_State != EDialogState::ReadyToDiaplay) return;  // words that came on the way didn't wait for the bands
  m_State = EDialogState::Displaying;
  m_IsReady = true;
}
