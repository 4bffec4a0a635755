/*
 * Shows lines one at a time and keeps the story's waiting lines in a queue. InitDetial decides
 * whether a line shows now or waits; Show puts it up and restarts the clock, DoUpdate counts until
 * it has been read or is over, and End shrinks it and has Close called a little later. Close takes
 * the next line from the queue, and the page itself goes when none is left.
 */
#include "game/ui/pages/ShowTipsPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIManager.h"
#include "game/ui/prompts/TextAddImage.h"
#include "game/ui/screen/GivesWay.h"
#include "game/ui/screen/SeeThrough.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(ShowTipsPage);

namespace {

constexpr float PoppedScale = 1.5f;
constexpr float FadeTime = 0.5f;   // to pop up, and to shrink
constexpr float CloseTime = 0.3f;  // into the shrinking
constexpr float KeySize = 48;      // as large as in a lesson, beside words of this size
constexpr Vector2 UITipsMargin{15.5f, 10.5f}, SceneTipsMargin{60, 36};

}

void ShowTipsPage::RegisterControl() {
  m_Place = &Self().Get<GivesWay>();
  CheckKeyboardInput::Instance().PromptsChanged.Add(this, &ShowTipsPage::Write);
}

void ShowTipsPage::InitDetial(EShowTipsType type, const std::string& words, float time, bool isSpecial, Over over) {
  const Line line{type, words, time, isSpecial, std::move(over)};
  // Saying the shown words again just starts them anew. Otherwise a story line waits behind an
  // unread line or a queue, and an answer pushes an unread story line back to the front: if A
  // shows and answer B comes, B replaces it, a later story line C queues behind A, and A then
  // shows again for its full time.
  const bool isSame = !isEnd && m_Line.words == words, isRead = isEnd || m_Line.words.empty();
  if (type == EShowTipsType::SceneTips && !isSame && (!isRead || !m_Later.empty())) return m_Later.push_back(line);
  if (m_Line.type == EShowTipsType::SceneTips && !isSame && !isRead) m_Later.insert(m_Later.begin(), m_Line);
  Show(line);
}

void ShowTipsPage::Tell(const std::string& words, float time, Over over) {
  if (auto* tip = UIManager::Instance().Open<ShowTipsPage>(UIPage::ShowTipsPage, true))
    tip->InitDetial(EShowTipsType::UITips, words, time, false, std::move(over));
}

void ShowTipsPage::Remind(const std::string& words, float time, Over over) {
  const auto& pages = UIManager::Instance();
  const auto* tip = pages.IsShown(UIPage::ShowTipsPage) ? pages.GetUIPage<ShowTipsPage>(UIPage::ShowTipsPage) : nullptr;
  if (!tip || tip->isEnd || tip->m_Line.words != words) Tell(words, time, std::move(over));
}

void ShowTipsPage::EndAnswer() {
  const auto& pages = UIManager::Instance();
  auto* tip = pages.IsShown(UIPage::ShowTipsPage) ? pages.GetUIPage<ShowTipsPage>(UIPage::ShowTipsPage) : nullptr;
  if (tip && tip->m_Line.type == EShowTipsType::UITips) tip->Close();
}

/// One that was on its way out comes back.
void ShowTipsPage::Show(const Line& line) {
  m_Line = line;
  m_CurTime = 0;
  isEnd = false;
  // A Close still pending from the line before would take this one away.
  CancelDelay(&ShowTipsPage::Close);
  ScaleTo(PoppedScale);
  const char* back = line.type == EShowTipsType::UITips ? "showInfor" : "inforInSceneBack";
  if (const auto* backs = Self().TryGet<SpriteArrayCash>())
    Child<Image>("buttomIcon").SetPicture(backs->GetByName(back));
  Child("words").SetActive(!line.isSpecial);
  Child("SpecialWords").SetActive(line.isSpecial);
  m_Words = &Child<Text>(line.isSpecial ? "SpecialWords" : "words");
  Write();
}

void ShowTipsPage::Write() {
  // Keys or language can change before the first line is shown.
  if (!m_Words) return;
  m_Words->SetText(TextAddImage::WithKeys(GetText(m_Line.words), KeySize));
  ResetSize();
}

/// Its time passes while it can be read. What the story tells is for the play, and waits behind settings and menu.
void ShowTipsPage::DoUpdate() {
  const auto& pages = UIManager::Instance();
  // The early return also halts the clock and the over test.
  if (m_Line.type == EShowTipsType::SceneTips &&
      (pages.IsShown(UIPage::SettingPage) || pages.IsShown(UIPage::MenuPage)))
    return Self().GetOrAdd<CanvasGroup>()->SetAlpha(0);
  SeeThrough(Self(), LiesOver(m_Place->Card()));
  if (isEnd) return;
  if (m_Place->Stands()) m_CurTime += Time::Delta();
  // A time of 3 s ends at 2.5 s, and Close follows 0.3 s later, while the line still shrinks.
  if (m_CurTime > m_Line.time - FadeTime || (m_Line.over && m_Line.over())) End();
}

void ShowTipsPage::End() {
  isEnd = true;
  ScaleTo(1);
  Delay(CloseTime, &ShowTipsPage::Close);
}

void ShowTipsPage::ScaleTo(float scale) {
  m_ScaleTween.Stop();
  m_ScaleTween.Scale(&Self(), {scale, scale, 1}, FadeTime);
}

void ShowTipsPage::ResetSize() {
  const Vector2 margin = m_Line.type == EShowTipsType::UITips ? UITipsMargin : SceneTipsMargin;
  // The page is enlarged 1.5 times, so the words get less room: of 900, a line of type UITips has
  // 900 / 1.5 - 31 = 569.
  GivesWay::Wrap(*m_Words, GivesWay::Room() / PoppedScale - 2 * margin.x);
  const Object& words = m_Words->Self();
  Child("buttomIcon").SetSize(words.Size() * words.Scale().x + 2.0f * margin);
}

void ShowTipsPage::Close() {
  if (IsClose) return;
  std::erase_if(m_Later, [](const Line& line) { return line.over && line.over(); });
  if (m_Later.empty()) return UIManager::Instance().Close(UIPage::ShowTipsPage);
  // A copy, because the erase destroys the front.
  const Line next = m_Later.front();
  m_Later.erase(m_Later.begin());
  Show(next);
}
