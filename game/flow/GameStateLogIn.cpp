/*
 * Opens the title page on entry and closes it on leaving. On the way in it puts together one
 * notice about missing sound or saving, and shows none when nothing is lacking.
 */
#include "game/flow/GameStateLogIn.h"

#include "engine/audio/AudioDevice.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/pages/ShowTipsPage.h"

namespace {

constexpr float NoticeTime = 8;

/// The text that says what this device lacks, or none.
std::string Lacking(bool silent) {
  if (GameSaveMgr::CanSave()) return silent ? "Lacks_Sound" : "";
  // Asking for 0 bytes tells a full disk from a folder that can't be written to.
  const bool isFull = GameSaveMgr::CanSave(0);
  return fmt::format("Lacks_{}{}", silent ? "SoundAnd" : "", isFull ? "Room" : "Folder");
}

}

void GameStateLogIn::Begin() {
  GameStateBase::Begin();
  UIManager::Instance().Open<BeginPage>(UIPage::BeginPage, true);

  // The exchange comes first, so sound is mentioned on the first visit at most, saving on each.
  const bool silent = std::exchange(m_FirstIn, false) && AudioDevice::LacksSpeakers();
  if (const std::string what = Lacking(silent); !what.empty()) ShowTipsPage::Tell(what, NoticeTime);
}

void GameStateLogIn::End() {
  GameStateBase::End();
  UIManager::Instance().Close(UIPage::BeginPage);
}
