/*
 * Shows captions in two ways, told apart by m_holdTime alone: above 0 the caption closes itself,
 * at 0 it waits for the player. Both go through Show, which resets what the last caption left
 * behind and then hands the words to Say. DoUpdate drives the rest: it reveals the text, shows the
 * marker, and closes a timed caption or turns it into a hint when a fight begins.
 */
#include "game/story/talk/CaptionPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/combat/Victory.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(CaptionPage)
    .Message("DialogMoveEnd", &CaptionPage::DialogMoveEnd)
    .Message("Event3", &CaptionPage::CloseCaptions);

namespace {
constexpr float CaptionFadeTime = 0.5f;
constexpr float ShortestHold = 0.01f;                   // a timed caption ends, whatever time it is given
constexpr float LeftButtons = 460, RightButtons = 650;  // how far they reach at its height
constexpr float LinesMargin = 20;
}

void CaptionPage::RegisterControl() {
  FindParts("buttom/speaker");
  m_Words = &Child<Text>("buttom/Words");
  m_Lines = &Child<Text>("buttom/Lines");
  m_LinesSize = m_Lines->Self().Size();
}

// The minimum matters for a time of 0, which would otherwise make this a caption that waits.
void CaptionPage::ShowCaptions(const std::string& words, float time) { Show("", words, std::max(time, ShortestHold)); }

void CaptionPage::ShowCaptionsByWait(const std::string& who, const std::string& words) { Show(who, words, 0); }

void CaptionPage::Show(const std::string& who, const std::string& words, float holdTime) {
  // Set before all else, since IsTimed and PlayGoesOn read it.
  m_holdTime = holdTime;
  TellHUD();
  m_time = 0;
  m_IsHint = false;
  // A fade still running from the last caption would take the new one away with it.
  m_FadeOut.Stop();
  SetAlpha(1);
  m_Words->Self().SetActive(!who.empty());
  m_Lines->Self().SetActive(who.empty());
  Child("Button").SetActive(!IsTimed());  // or it would lie over the buttons that she is played with

  const auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage);
  for (const char* band : {"top", "buttom/buttomIcon"}) Child<Image>(band).SetEnabled(!hud || !hud->QuestShow());
  Say(who, who.empty() ? *m_Lines : *m_Words, words);
}

/// Who took it for a scene would be struck.
void CaptionPage::BecomeHint() {
  m_IsHint = true;
  Child<Image>("top").SetEnabled(false);
  LayOut();
  m_Reveal.ShowAll();
}

/// While fingers play on, it stands between their buttons. The band of a hint is no wider than its words.
void CaptionPage::LayOut() {
  // On a band 1920 wide, fingers leave 1920 - 460 - 650 = 810 of room, with its middle 95 left of
  // the centre. The lines then get at most 810 - 40 = 770.
  const bool fingers = IsTimed() && CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch;
  const float left = fingers ? LeftButtons : 0, right = fingers ? RightButtons : 0, middle = (left - right) / 2;
  const float room = Child("buttom").Size().x - left - right;
  Object& lines = m_Lines->Self();
  lines.SetSize({std::min(m_LinesSize.x, room - 2 * LinesMargin), m_LinesSize.y});
  // The width is set first because the height that the words need depends on where they wrap.
  lines.SetSize({lines.Size().x, std::max(m_LinesSize.y, m_Lines->PreferredSize().y)});
  lines.SetAnchoredPosition({middle, lines.AnchoredPosition().y});
  const float width = m_IsHint ? std::min(lines.Size().x, m_Lines->PreferredSize().x) + 2 * LinesMargin : room;
  const Vector2 bottom(0.5f, 0), size(width, lines.Size().y + 2 * lines.AnchoredPosition().y);
  Child("buttom/buttomIcon").SetRect({bottom, bottom, bottom, {middle, 0}, size});
}

void CaptionPage::CloseCaptions() {
  // DoUpdate may call this again on later frames once the time is up; the fade must not start anew
  // each time.
  if (m_FadeOut.Running()) return;
  MoveOut();
  m_FadeOut = FadeEvent(*this, false, &Self(), CaptionFadeTime, {});
}

void CaptionPage::Confirm() {
  // The first press shows the whole text, the next one moves on. A timed caption ignores the
  // second.
  if (!m_Reveal.IsRead())
    ShowAll();
  else if (!IsTimed())
    Skip();
}

void CaptionPage::ShowAll() {
  m_Reveal.ShowAll();
  m_Marker.Show(!IsTimed());
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
}

void CaptionPage::Skip() {
  if (!IsWaitedFor()) return;
  PlayUIAudio(EUIAudioType::CursorMove_Normal);
  EndLine();
}

void CaptionPage::DoUpdate() {
  // Stands before the check for readiness, so that a caption still on its way in can become a hint
  // as well.
  if (IsTimed() && !m_IsHint && SheHasToFight()) BecomeHint();
  if (!m_IsReady) return;
  m_Reveal.Pass(Time::Delta());
  m_time += Time::Delta();
  if (!IsTimed() && m_Reveal.IsRead() && TakesPresses()) m_Marker.Show(true);
  // The time runs from when the page is ready and includes the revealing, so a long text needs a
  // longer time.
  if (IsTimed() && m_time > m_holdTime) CloseCaptions();
}
