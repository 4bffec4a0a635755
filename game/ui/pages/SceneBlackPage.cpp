/*
 * Turns one running clock into the alpha of an image. InitDetial sets the colour, the times and
 * the clock, and DoUpdate does the rest until it closes the page.
 */
#include "game/ui/pages/SceneBlackPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "game/ui/UIManager.h"

COMPONENT(SceneBlackPage);

void SceneBlackPage::RegisterControl() {
  m_Back = &Self().Get<Image>();
  m_Back->SetColor({1, 1, 1, 0});
}

void SceneBlackPage::InitDetial(bool isBlack, float time, float intime, float outtime) {
  m_Back->SetColor(isBlack ? Color{0, 0, 0, 0} : Color{1, 1, 1, 0});
  m_CurTime = 0;
  m_DelayTime = time;
  m_InTime = intime;
  m_OutTime = outtime;
}

/// Its first picture is shown in any case, so that even one without any time is seen.
void SceneBlackPage::DoUpdate() {
  const bool isFirst = m_CurTime == 0;
  m_CurTime += Time::Delta();
  const float fading = isFirst ? 0 : m_CurTime - m_InTime - m_DelayTime;
  // Closing first keeps an outtime of 0 away from the division below. With 0.5 in, 1 to stay and
  // 0.5 out, alpha is down to 0.5 at 1.75 s and the page closes at 2 s.
  if (fading > 0 && fading >= m_OutTime) return UIManager::Instance().Close(UIPage::SceneBlackPage);
  Color color = m_Back->Color();
  color.a = m_CurTime < m_InTime ? m_CurTime / m_InTime : fading > 0 ? 1 - fading / m_OutTime : 1;
  m_Back->SetColor(color);
}
