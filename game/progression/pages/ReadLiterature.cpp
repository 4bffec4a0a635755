/*
 * Shows a text on a page that closes by itself when a fight begins. The caller hands InitDetial
 * two table keys, and from then on the up and down keys scroll the text through TurnPage. Cancel,
 * OK, Interaction and the buttons lead to onCancelPressedEvent, while EnemyMgr reports fights to
 * OnFight; both end in the same Close call. RegisterControl has to run before InitDetial or
 * TurnPage, as it is what fills m_ScrollHandle.
 */
#include "game/progression/pages/ReadLiterature.h"

#include "engine/ui/Text.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/EnemyMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/selection/ScrollHandle.h"

COMPONENT(ReadLiterature);

void ReadLiterature::RegisterControl() {
  AddInputListener();
  m_InputListener->m_CoversOthers = true;
  m_ScrollHandle = &Child<TextScrollHandle>("detial/ScrollTest");
  Child("operateBack").Add<AdjustOperateMgr>();
  Child<Text>("operateBack/K/LStr")
      .SetText(BaseDataMananger::Instance().LSData().GetTextByDeviesType("ReadLiterature_K"));
  for (const char* button : {"operateBack", "backButton"})
    AddEvent(Child<Button>(button).m_Clicked, &ReadLiterature::onCancelPressedEvent);
  AddEvent(Self().Get<Button>().m_Clicked, &ReadLiterature::onCancelPressedEvent);
}

void ReadLiterature::RegisterEvents() {
  for (const Action key : {Action::Up, Action::Up2}) AddKey(key, Trigger::Down, &ReadLiterature::onUpPressedEvent);
  for (const Action key : {Action::Down, Action::Down2})
    AddKey(key, Trigger::Down, &ReadLiterature::onDownPressedEvent);
  // These close on release, unlike the keys below, which close on the press.
  for (const Action key : {Action::Cancel, Action::ESC})
    AddKey(key, Trigger::Up, &ReadLiterature::onCancelPressedEvent);
  // One of these has opened the scroll, and its release comes only now.
  for (const Action key : {Action::OK, Action::Enter, Action::Interaction})
    AddKey(key, Trigger::Down, &ReadLiterature::onCancelPressedEvent);
  EnemyMgr::Instance().ChangeInFight.Add(this, &ReadLiterature::OnFight);
}

void ReadLiterature::ViewPanel() { MyPlayer::Instance()->HandleControler(false, this); }

void ReadLiterature::InitDetial(const std::string& title, const std::string& detial) {
  Child<Text>("title").SetText(GetText(title));
  Child<Text>("detial/ScrollTest/Text").SetText(GetText(detial));
  // Comes after the new text is set, so that the handle refreshes for this text and not for the
  // one shown before.
  m_ScrollHandle->Reresh();
}

void ReadLiterature::TurnPage(bool isUp) const {
  // When the handle can't be operated, the key is ignored without a sound.
  if (!m_ScrollHandle->IsCanOperate) return;
  m_ScrollHandle->ChenckPosition(isUp);
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
}

void ReadLiterature::OnFight(bool begins) {
  // The end of a fight is reported here too and changes nothing.
  if (begins) UIManager::Instance().Close(UIPage::ReadLiterature);
}

void ReadLiterature::onCancelPressedEvent() {
  // Buttons lead here as well as keys, so the page asks for itself whether it is listening.
  // OnFight closes without this test and without a sound.
  if (!Listens()) return;
  PlayUIAudio(EUIAudioType::CursorSelect_Normal);
  UIManager::Instance().Close(UIPage::ReadLiterature);
}
