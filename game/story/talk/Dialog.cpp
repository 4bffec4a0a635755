/*
 * Plays lines of talk one after another in a box that stays between them. Say starts a line,
 * DoUpdate reveals it, and EndLine is reached by time or by a press through ShowAll. A delayed
 * line waits in m_Later, which also keeps the box open.
 */
#include "game/story/talk/Dialog.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Text.h"

COMPONENT(Dialog).Message("DialogMoveEnd", &Dialog::DialogMoveEnd).Message("Event3", &Dialog::CloseDialog);

static constexpr float DelayTime = 5;  // for which a line stays when all of it shows

void Dialog::RegisterControl() {
  FindParts("buttom");
  m_Words = &Child<Text>("buttom/words");
}

void Dialog::playDialog(const std::string& who, const std::string& words) { Say(who, *m_Words, words); }

void Dialog::playDialogLater(const std::string& who, const std::string& words, float seconds) {
  CheckInputListener(false);
  m_Later.Stop();
  // Copies the texts, since the references may be gone when the wait is over.
  m_Later = Tween().Wait(seconds).Then(this, [this, who, words] {
    if (IsClose) return;
    CheckInputListener(true);
    playDialog(who, words);
  });
}

void Dialog::CloseDialog() {
  m_Later.Stop();
  MoveOut();
}

void Dialog::ShowAll() {
  m_Marker.Show(true);
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  // Asked before ShowAll on the reveal, so one press can't both complete a line and end it.
  if (m_Reveal.IsRead())
    EndLine();
  else
    m_Reveal.ShowAll();
}

bool Dialog::isEnd() const { return m_Reveal.IsOver(DelayTime); }

void Dialog::DoUpdate() {
  if (!m_IsReady) return;
  m_Reveal.Pass(Time::Delta());
  if (m_Reveal.IsRead() && TakesPresses()) m_Marker.Show(true);
  if (isEnd()) EndLine();
}
