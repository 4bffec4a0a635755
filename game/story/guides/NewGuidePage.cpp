#include "game/story/guides/NewGuidePage.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/KeyLine.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/screen/GivesWay.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(NewGuidePage);

namespace {

constexpr float FadeTime = 0.3f;
constexpr float WaitCheckTime = 2, ShowTime = 0.8f;  // when a script names no time
constexpr float StillPlays = 0.35f;                  // what is pressed until then was meant for the fight
constexpr double Calm = 0.7;                         // without a press; who makes shorter pauses hammers
constexpr Vector3 MoveTextPlace{0, 233, 0};
constexpr float MoveBackMargin = 200;
constexpr size_t MostKeys = 8, MostTags = 3;
constexpr InputMapData::EEventFunctionType Steering[] = {
    InputMapData::EEventFunctionType::Left, InputMapData::EEventFunctionType::Right,
    InputMapData::EEventFunctionType::Up, InputMapData::EEventFunctionType::Down};

bool GoesByItself(EGuideType type) {
  using enum EGuideType;
  return type == Roll || type == Quell || type == SSD || type == ChangeWeapon;
}

std::string ReplaceIcons(std::string_view text, const auto& byNumber) {
  constexpr std::string_view mark = "<ICON>";
  std::string result;
  for (size_t number = 0, at = 0; (at = text.find(mark)) != text.npos; text.remove_prefix(at + mark.size()))
    result.append(text.substr(0, at)).append(byNumber(number++));
  return result.append(text);
}

std::string WithTags(std::string_view text, const std::vector<std::string>& tags, size_t most) {
  if (tags.empty() || tags.size() > most) return "";
  return ReplaceIcons(text, [&](size_t number) { return number < tags.size() ? tags[number] : ""; });
}

}

void NewGuidePage::RegisterControl() {
  AddInputListener();
  m_AdjustOperateMoveMgr = Child("Move").Add<AdjustOperateMgr>();
  Child("Move").SetActive(false);
}

void NewGuidePage::RegisterEvents() {
  for (const char* button : {"nextButton", "soonButton"})
    AddEvent(Child<Button>(button).m_Clicked, &NewGuidePage::onOKPressedEvent);
  for (const Action key : {Action::OK, Action::Enter}) AddKey(key, Trigger::Down, &NewGuidePage::onOKPressedEvent);
}

// --- coming

void NewGuidePage::ViewPanel() {
  StopTasks();
  EndCurrent();
  for (const char* button : {"nextButton", "soonButton"}) Child(button).SetActive(false);
  for (const char* prompt : {"J", "Idea_J"}) Child<CanvasGroup>(prompt).SetAlpha(0);
  m_CurTime = 0;
  m_HasClimbed = false;
  PlayUIAudio(EUIAudioType::ShowDrawer);
  m_IsLeaving = false;
  m_Fade = FadeEvent(*this, true, &Self(), FadeTime, {});
}

void NewGuidePage::EnterGuide(EGuideType type) {
  m_Time = std::exchange(m_NextTime, NoTime);
  m_CurGuide = &Child(ToText(type));
  m_CurGuide->SetActive(true);
  m_CurType = type;

  if (type == EGuideType::Move) ShowMoveKeys(false);
  RefreshLanguage();

  if (!GoesByItself(type)) SetInputInfo();
  if ((GoesByItself(type) || type == EGuideType::Move) && m_Time <= 0) m_Time = ShowTime;
}

/// The lines see to their own words.
void NewGuidePage::RefreshLanguage() {
  const std::string language = ToText(SystermMgr::Instance().CurLanguage);
  for (const char* panel : {"Chinese", "English", "TW"}) Child("Idea").Child(panel).SetActive(panel == language);
  if (m_CurType == EGuideType::MoveHold) FitMoveBack();
}

void NewGuidePage::SetInputInfo() {
  MyPlayer::Instance()->HandleControler(false, this);
  HoldWorld(true);
  Child("Shade").SetActive(true);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->DecideKeys();
  m_IsKey = m_InputListener->m_CoversOthers = true;
  HearTaughtKeys(true);
  if (m_Time <= NoTime) m_Time = WaitCheckTime;
}

/// Its steps: running and jumping, dropping through a plank, using things. The bar is given the keys of the step that
/// shows, so that it can follow a change of device.
void NewGuidePage::ShowMoveKeys(bool second) {
  m_bIsMove = second;
  for (const char* entry : {"A", "D", "Space"}) m_CurGuide->Child(entry).SetActive(!second);
  for (const char* entry : {"S", "Space2"}) m_CurGuide->Child(entry).SetActive(second);
  m_CurGuide->Child("J").SetActive(false);
  if (second)
    m_AdjustOperateMoveMgr->AdjustOperateImage({{Action::Down}, {Action::Jump}});
  else
    m_AdjustOperateMoveMgr->AdjustOperateImage({{Action::Left}, {Action::Right}, {Action::Jump}});
}

// --- the player reads

void NewGuidePage::DoUpdate() {
  // However the fade has ended: a comic that hides the page cuts it short.
  if (!m_Fade.Running() && m_IsLeaving) return UIManager::Instance().Close(UIPage::NewGuidePage);
  if (!m_Fade.Running() && !m_In) {
    m_In = true;
    SetAlpha(1);
  }
  const auto* place = m_CurGuide ? m_CurGuide->TryGetBelow<GivesWay>() : nullptr;
  if (GoesByItself(m_CurType) && !m_IsLeaving) {
    // Behind the pause nobody reads it, nor before it has a place.
    if (!GameTimeMgr::Instance().TimePause && (!place || place->Stands())) m_CurTime += Time::Delta();
    if (m_CurTime > m_Time || IsDone()) return ReadyToClose();
  }
  if (place && place->Stands())
    for (const char* prompt : {"J", "Idea_J"}) Child(prompt).SetAnchoredPosition(place->GoOnPlace());
  if (m_CurType == EGuideType::MoveHold) {  // the ring lies around the key, wherever the words have put that
    Image &ring = Child<Image>("Move/J/iconHold"), &key = Child<Image>("Move/J/iconText/Image");
    ring.SetPicture(AdjustOperateMgr::RingAround(key.GetPicture().get()));
    ring.Self().SetPosition(key.Self().Position());
  }
  if (!m_In || !m_IsKey) return;
  m_CurTime += Time::Delta();
  if (m_CurTime > std::min(m_Time, StillPlays)) CheckInputListener(true);
  Child<CanvasGroup>(m_CurType == EGuideType::Idea ? "Idea_J" : "J").SetAlpha(m_CurTime > m_Time ? 1 : 0);
}

/// She has done what it tells.
bool NewGuidePage::IsDone() {
  const MyPlayer* heroine = MyPlayer::Instance();
  if (!heroine || !heroine->IsReady()) return false;
  const EActionState state = heroine->CurActionState();
  if (m_CurType == EGuideType::Roll) return state == EActionState::grap;
  if (m_CurType != EGuideType::SSD) return false;
  m_HasClimbed |= state == EActionState::climbingWall;
  return m_HasClimbed && (state == EActionState::stand || state == EActionState::playerMove);
}

void NewGuidePage::CheckInputListener(bool isActive) {
  const bool isRead = m_CurTime > m_Time;
  Child("nextButton").SetActive(isActive && isRead);
  Child("soonButton").SetActive(isActive);  // to the end, or a tap just as the card asks for it would be lost
  UIPageBase::CheckInputListener(isActive);
}

/// A key that the card tells of goes on from it as well, but for those that steer her: who runs into a card may still
/// be tapping them.
void NewGuidePage::HearTaughtKeys(bool hear) {
  std::vector<Action> keys = KeyLine::ActionsOn(*m_CurGuide);
  if (m_CurType == EGuideType::Move) keys = {Action::Jump};  // in both of its first steps
  for (const Action key : keys) {
    if (std::ranges::count(Steering, key) > 0) continue;
    const InputListener::DelegeteEvent call{key, Trigger::Down, -1, Handler<>(this, &NewGuidePage::onOKPressedEvent)};
    hear ? m_InputListener->AddDelegate(call) : m_InputListener->RemoveDelegate(call);
  }
}

/// Who goes on hammering as he did when it came hasn't seen it yet, and waits until it asks for a key. A key that it
/// teaches does what it says as the card goes.
void NewGuidePage::onOKPressedEvent() {
  auto& input = CheckKeyboardInput::Instance();
  if (m_CurTime <= m_Time && input.KeepsPressingSince(Time::RealNow() - m_CurTime + StillPlays, Calm, 2)) return;
  CheckInputListener(false);
  ReadyToClose();
  if (m_IsLeaving) input.PassOn(KeyLine::ActionsOn(*m_CurGuide));
}

// --- going

void NewGuidePage::ReadyToClose() {
  if (m_CurType == EGuideType::Move) {
    m_CurTime = -FadeTime;  // each step has words of its own, and comes like a card
    Child<CanvasGroup>("J").SetAlpha(0);
    if (!m_bIsMove) return ShowMoveKeys(true);
    for (const char* entry : {"S", "Space2"}) m_CurGuide->Child(entry).SetActive(false);
    HearTaughtKeys(false);
    m_CurType = EGuideType::MoveHold;
    Child("Move/J").SetActive(true);
    Child("Move/J").SetLocalPosition(MoveTextPlace);
    HearTaughtKeys(true);
    return FitMoveBack();
  }
  StopTasks();
  ReleaseHeroine();
  m_IsLeaving = true;
  m_Fade = FadeEvent(*this, false, &Self(), FadeTime, {});
}

void NewGuidePage::FitMoveBack() const {
  Object& back = Child("Move/Down");
  const float width = Child<KeyLine>("Move/J/iconText").ShownSize().x + MoveBackMargin;
  back.SetSize({std::max(width, back.Size().x), back.Size().y});
}

void NewGuidePage::ReleaseHeroine() {
  m_In = m_InputListener->m_CoversOthers = false;
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->HandleControler(true, this);
  if (std::exchange(m_IsKey, false)) HoldWorld(false);
}

void NewGuidePage::HidePage() {
  UIPageBase::HidePage();
  EndCurrent();
}

void NewGuidePage::EndCurrent() {
  ReleaseHeroine();
  if (m_CurGuide) {
    HearTaughtKeys(false);
    m_CurGuide->SetActive(false);
  }
  Child("Shade").SetActive(false);
  const EGuideType ended = std::exchange(m_CurType, EGuideType::None);
  if (ended == EGuideType::None) return;
  GameGuideMgr::Instance().Finish(ended == EGuideType::MoveHold ? EGuideType::Move : ended);
}

// --- texts with pictures

std::string NewGuidePage::GetImageTextString(std::string_view targetStr, const std::vector<SUIKeyShow>& data,
                                             float scale) {
  std::vector<std::string> tags;
  for (const SUIKeyShow& key : data) {
    const auto picture = AdjustOperateMgr::GetSpriteNameByKeyEvent(key);
    tags.push_back(picture ? TextAddImage::KeyTag(key.eventType, picture->size.x * scale) : "");
  }
  return WithTags(targetStr, tags, MostKeys);
}

std::string NewGuidePage::GetImageTextString(std::string_view targetStr, const std::vector<std::string>& data) {
  return WithTags(targetStr, data, MostTags);
}

std::string NewGuidePage::GetStringFormat(std::string_view targetStr) {
  return ReplaceIcons(targetStr, [](size_t number) { return fmt::format("{{{}}}", number); });
}

std::string NewGuidePage::QuadTag(std::string_view picture, float size) {
  return fmt::format("<quad name={} size={} width=1 />", picture, size);
}
