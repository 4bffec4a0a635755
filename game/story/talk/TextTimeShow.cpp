/*
 * Sets the image's fill to the share of time left, so 3 of 10 seconds gone give 0.7; a pause stops
 * the count.
 */
#include "game/story/talk/TextTimeShow.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/Image.h"

COMPONENT(TextTimeShow);

void TextTimeShow::OnWake() { m_TimeIcon = &Self().Get<Image>(); }

void TextTimeShow::OnFrame() {
  if (m_isPause) return;
  if (AllTime <= 0) return Self().SetActive(false);
  m_curTime += Time::Delta();
  m_TimeIcon->SetFillAmount((AllTime - m_curTime) / AllTime);
}
