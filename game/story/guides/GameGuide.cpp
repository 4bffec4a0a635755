/*
 * Plays the plain guide on the shared overlay page, and ties guides to the manager's message
 * event.
 */
#include "game/story/guides/GameGuide.h"

#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/NewGuidePage.h"
#include "game/ui/UIManager.h"

static NewGuidePage* OpenOverlay() { return UIManager::Instance().Open<NewGuidePage>(UIPage::NewGuidePage, false); }

void GameGuide::SetStart() {
  NewGuidePage* overlay = OpenOverlay();
  // Without an overlay, or with a false from Guard, the guide is finished at once, so a script
  // that waits for isGuideEnd goes on.
  m_isFinish = !overlay || !Guard("startGuide", [&] { overlay->EnterGuide(m_type); });
  if (m_isFinish) UIManager::Instance().Close(UIPage::NewGuidePage);  // nobody waits for what can't be shown
}

void GameGuide::SetStart(float time) {
  if (NewGuidePage* overlay = OpenOverlay()) overlay->SetTime(time);
  // This call is virtual, so a derived guide starts in its own way.
  SetStart();
}

void GameGuide::Subscribe() { GameGuideMgr::Instance().GuideEvent.Add(this, &GameGuide::CheckMassage); }

void GameGuide::Stop() { GameGuideMgr::Instance().GuideEvent.Remove(this, &GameGuide::CheckMassage); }
