/*
 * Shows a chapter's title as words on this object and an unrolling animation held by CameraMgr.
 * Show merely notes the clip and asks for room through GivesWay; OnFrame starts both parts when
 * there is room, and stops them when there is none. m_Clip stays set until the words fade out or
 * End is called, so a title that was cut short plays again from its beginning.
 */
#include "game/ui/hud/LevelTitle.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/presentation/CameraMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/screen/GivesWay.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(LevelTitle);

static constexpr float TitleFadeTime = 1;

void LevelTitle::Show(const std::string& clip, const std::string& text) {
  Stop();
  m_Clip = clip;
  // A title asked for under a script lock runs in spite of it; one asked for without a lock waits
  // while there is one.
  m_OfScene = ScriptMgr::Instance().CheckLockMC();
  Write(text);
  Self().Get<GivesWay>().Ask(true);
}

void LevelTitle::Write(const std::string& text) {
  m_Words = text;
  Self().Get<Text>().SetText(BaseDataMananger::Instance().LSData().GetText(text));
}

void LevelTitle::OnFrame() {
  if (m_Clip.empty()) return;
  // Compared with m_Runs below, so that starting and stopping happen on a change and not on each
  // frame.
  const bool isFree = Self().Get<GivesWay>().Stands() && (m_OfScene || !ScriptMgr::Instance().CheckLockMC());
  if (isFree == m_Runs) return;
  if (!isFree) return Stop();
  m_Runs = true;
  if (SpineAnimation* scroll = CameraMgr::Instance().LevelTitle()) {
    scroll->Self().SetActive(true);
    scroll->Play(m_Clip, false);
  }
  Fade(true);
}

void LevelTitle::Fade(bool in) {
  if (!in && !m_Runs && !m_Clip.empty()) return;  // the scroll of a title that was cut short tells of its end
  if (!in) m_Clip.clear();
  Self().Get<GivesWay>().Ask(in);
  m_Fade.Stop();
  m_Fade = FadeEvent(*this, in, &Self(), TitleFadeTime, {});
}

void LevelTitle::End() {
  m_Clip.clear();
  Stop();
  Self().Get<GivesWay>().Ask(false);
}

void LevelTitle::Stop() {
  m_Runs = false;
  m_Fade.Stop();
  Self().Get<CanvasGroup>().SetAlpha(0);
  if (SpineAnimation* scroll = CameraMgr::Instance().LevelTitle()) scroll->Self().SetActive(false);
}
