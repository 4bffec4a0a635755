#include "game/ui/pages/ShowTipsPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(ShowTipsPage);

namespace {

constexpr float PoppedScale = 1.5f;
constexpr float FadeTime = 0.5f;     // to pop up, and to shrink
constexpr float CloseTime = 0.3f;    // into the shrinking
constexpr float LiftInScenes = 680;  // over the way, her enemies and captions; in menus it is out of the way below
constexpr Vector2 UITipsMargin{15.5f, 10.5f}, SceneTipsMargin{60, 36};

}

/// A tip that was on its way out comes back.
void ShowTipsPage::ViewPanel() {
  m_CurTime = 0;
  isEnd = false;
  CancelDelay(&ShowTipsPage::Close);
  ScaleTo(PoppedScale);
}

void ShowTipsPage::InitDetial(EShowTipsType type, const std::string& words, float time, bool isSpecial) {
  m_Type = type;
  m_ShowTime = time;
  Self().SetAnchoredPosition({0, type == EShowTipsType::UITips ? 0 : LiftInScenes});
  const char* back = type == EShowTipsType::UITips ? "showInfor" : "inforInSceneBack";
  if (const auto* backs = Self().TryGet<SpriteArrayCash>())
    Child<Image>("buttomIcon").SetPicture(backs->GetByName(back));
  Child("words").SetActive(!isSpecial);
  Child("SpecialWords").SetActive(isSpecial);
  m_Words = &Child<Text>(isSpecial ? "SpecialWords" : "words");
  m_Words->SetText(GetText(words));
  Delay(LayoutTime, &ShowTipsPage::ResetSize);
}

void ShowTipsPage::Tell(const std::string& words, float time) {
  if (auto* tip = UIManager::Instance().Open<ShowTipsPage>(UIPage::ShowTipsPage, true))
    tip->InitDetial(EShowTipsType::UITips, words, time, false);
}

void ShowTipsPage::DoUpdate() {
  m_CurTime += Time::Delta();
  if (isEnd || m_CurTime <= m_ShowTime - FadeTime) return;
  isEnd = true;
  ScaleTo(1);
  Delay(CloseTime, &ShowTipsPage::Close);
}

void ShowTipsPage::ScaleTo(float scale) {
  m_ScaleTween.Stop();
  m_ScaleTween.Scale(&Self(), {scale, scale, 1}, FadeTime);
}

void ShowTipsPage::ResetSize() {
  const Object& words = m_Words->Self();
  const Vector2 margin = m_Type == EShowTipsType::UITips ? UITipsMargin : SceneTipsMargin;
  Child("buttomIcon").SetSize(words.Size() * words.Scale().x + 2.0f * margin);
}

void ShowTipsPage::Close() {
  if (!IsClose) UIManager::Instance().Close(UIPage::ShowTipsPage);
}
