/*
 * Looks each frame for the notice's skeleton and, once its track time has passed 12.1 seconds,
 * puts the title's music on the manager's track and stops watching.
 */
#include "game/presentation/audio/CGMusicControl.h"

#include "game/presentation/audio/AudioMananger.h"

COMPONENT(CGMusicControl).Message("StopCGBgm", &CGMusicControl::StopCGBgm);

namespace {
constexpr double MusicBegins = 12.1;  // seconds into the notice
}

void CGMusicControl::OnWake() { ToolBox::SetActiveSafe(Self().TryChild("BGM"), false); }

void CGMusicControl::OnFrame() {
  if (bIsPlayBg) return;
  // The search is repeated until a skeleton turns up.
  if (const Object* notice = mSkAni ? nullptr : Object::Find("UI_Saving(Clone)"))
    mSkAni = notice->TryGetBelow<Skeleton>();
  if (!mSkAni || mSkAni->TrackTime() <= MusicBegins) return;
  PlayBgm();
  bIsPlayBg = true;
}

void CGMusicControl::PlayBgm() { AudioMananger::Instance().PlayBGM(); }
void CGMusicControl::StopCGBgm() { AudioMananger::Instance().StopBGM(); }
