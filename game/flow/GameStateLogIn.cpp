#include "game/flow/GameStateLogIn.h"

#include "engine/audio/AudioDevice.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/pages/ShowTipsPage.h"

constexpr float NoticeTime = 8;

void GameStateLogIn::Begin() {
  GameStateBase::Begin();
  UIManager::Instance().Open<BeginPage>(UIPage::BeginPage, true);

  const bool silent = std::exchange(m_FirstIn, false) && AudioDevice::LacksSpeakers();
  if (!GameSaveMgr::CanSave())
    ShowTipsPage::Tell(silent ? "Lacks_SoundAndDisk" : "Lacks_Disk", NoticeTime);
  else if (silent)
    ShowTipsPage::Tell("Lacks_Sound", NoticeTime);
}

void GameStateLogIn::End() {
  GameStateBase::End();
  UIManager::Instance().Close(UIPage::BeginPage);
}
