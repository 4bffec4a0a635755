#include "game/story/talk/DialogPaoNew.h"

#include "engine/render/Camera.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/BehindMenu.h"
#include "game/flow/save/SystermMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/presentation/CameraMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/tables/LocalSymbolData.h"
#include "game/ui/screen/GivesWay.h"
#include "game/ui/screen/ScreenRoom.h"
#include "game/ui/screen/SeeThrough.h"
#include "game/ui/screen/Shade.h"

COMPONENT(DialogPaoData);
COMPONENT(DialogPaoNew);

namespace {

constexpr float BubbleFadeTime = 0.5f;
constexpr float EnglishUnitTime = 0.0125f;          // a letter says less than a Chinese character
constexpr float Edge = 20;                          // from the side of the screen
constexpr float RiseSpeed = 3000, SinkSpeed = 200;  // over heads and signs, a second
constexpr float AsideSpeed = 4;                     // a second
constexpr float TipRoom = 40;                       // from a corner to the pointer
constexpr float BesideHead = 60;
constexpr float OverHead = 0.8f;                                  // of the world: an enemy's bar, or her next leap
constexpr float DeafAfterShowing = 0.1f, DeafAfterFading = 0.5f;  // the press that led here doesn't end it

}

void DialogPaoNew::OnWake() {
  m_InputListener = CheckKeyboardInput::Instance().AddInputListener(&Self());
  using Action = InputMapData::EEventFunctionType;
  for (const Action action : {Action::OK, Action::Enter})
    m_InputListener->AddDelegate(action, InputListener::TriggerType::Down, -1,
                                 Handler<>(this, &DialogPaoNew::onOKPressedEvent));

  m_Data = &Self().Get<DialogPaoData>();
  m_Group = &Self().Get<CanvasGroup>();
  m_Back = &Self().Child("buttomIcon");
  m_Gap = m_Back->AnchoredPosition().y;
  m_Words = &m_Back->Child("words").Get<Text>();
  m_Marker = GoOnMarker(m_Back->Child("state"));
  m_NextBtn = &Self().Child("Button");
  m_NextBtn->Get<Button>().m_Clicked.Add(this, &DialogPaoNew::onOKPressedEvent);
  m_Group->SetAlpha(0);
}

/// A cut scene outlives a change of place, and its bubbles don't.
void DialogPaoNew::OnDestroy() {
  CheckKeyboardInput::Instance().RemoveListener(m_InputListener);
  m_ScriptList.Release();
}

// --- new words

void DialogPaoNew::DialogPaoNormal(const std::string& words, float time, int targetID, bool isShowIn) {
  SetInput(false);
  if (Prepare(words, targetID, false, isShowIn)) m_TimeLeft = time == 0 ? std::numeric_limits<float>::infinity() : time;
}

bool DialogPaoNew::DialogPaoByWait(const std::string& words, int targetID, bool isShowIn) {
  if (!Prepare(words, targetID, true, isShowIn)) return false;
  SetInput(false);
  Delay(isShowIn ? DeafAfterShowing : DeafAfterFading, &DialogPaoNew::OpenInput);
  return true;
}

void DialogPaoNew::DialogPaoByWaitLater(const std::string& words, int targetID, float seconds, WaitingScript list) {
  m_Later.Stop();
  m_Later = Tween().Wait(seconds).Then(this, [this, words, targetID, list] {
    if (DialogPaoByWait(words, targetID, IsOnScreen())) m_ScriptList = list;
  });
}

bool DialogPaoNew::Prepare(const std::string& words, int targetID, bool waits, bool isShowIn) {
  const Actor* target = targetID == 0 ? MyPlayer::Instance() : ActorObjectMgr::Instance().Get<Actor>(targetID);
  if (!target) {
    Log::Error("DiaogPao no find {}-{}:{}", LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part, targetID);
    return false;
  }
  Object* head = target->Self().TryChild("Head");
  m_Target = head ? head : &target->Self();
  m_Waits = waits;
  m_ScriptList.Release();  // its words are gone, and nobody could read them to their end
  m_What = words;
  Write();
  m_Marker.Show(false);
  m_OverHeads = false;
  m_Lift.reset();
  m_Aside = 0;
  Follow();
  Self().SetIndex(std::numeric_limits<int>::max());  // over the notices that have come since its last words
  m_State = isShowIn ? EState::Ready : EState::FadingIn;
  m_Group->SetAlpha(isShowIn ? 1 : 0);
  return true;
}

void DialogPaoNew::Write() {
  const bool english = SystermMgr::Instance().Language == LocalSymbolData::Language::English;
  m_Reveal.Begin(*m_Words, BaseDataMananger::Instance().LSData().GetText(m_What),
                 english ? EnglishUnitTime : TextReveal::UNIT_TIME);
  Resize();
}

void DialogPaoNew::RefreshLanguage() {
  if (!IsOnScreen()) return;
  Write();
  m_Reveal.ShowAll();
}

/// The words stand at the left of the back; one that waits has room for the marker beside them.
void DialogPaoNew::Resize() {
  Object& words = m_Words->Self();
  GivesWay::Wrap(*m_Words, m_Data->TextMaxWidth, m_Data->TextMinWidth);
  words.SetAnchoredPosition({m_Data->SpcingSize.x, 0});
  const float marker = m_Waits ? m_Marker.Width() : 0;
  m_Back->SetSize(words.Size() + 2.0f * m_Data->SpcingSize + Vector2(marker, 0));
}

// --- coming and going

void DialogPaoNew::Fade(bool val) {
  if (val) {
    m_State = EState::FadingIn;
    return;
  }
  SetInput(false);
  if (IsOnScreen()) m_State = EState::FadingOut;
}

void DialogPaoNew::Close() {
  m_Later.Stop();
  m_ScriptList.Release();
  Fade(false);
}

void DialogPaoNew::OnLate() {
  if (!IsOnScreen()) return;
  Follow();
  if ((BehindMenu() || ALessonShades()) && !m_Waits && m_State != EState::FadingOut) return StepAside();
  // On the smallest screens there is no room over a boss's head. She leaps up beneath what others say, and a moth may
  // fly at her through what she says herself.
  const bool isHers = m_Target && m_Target.Get() == MyPlayer::Instance()->Head();
  const unsigned speakers = Layers::Mask({isHers ? "Player" : "Monster"});
  const bool covers = Sights::Behind(OnCanvas(*m_Back), m_Waits ? Sight::Star : Sight::Figure, speakers);
  for (const char* part : {"buttomIcon", "top", "topRim"}) SeeThrough(Self().Child(part), covers);
  m_TimeLeft -= Time::Delta();
  if (!m_Target && !m_Waits) m_TimeLeft = 0;  // nobody is there any more who says so
  const float step = Time::Delta() / BubbleFadeTime;
  switch (m_State) {
    case EState::FadingIn:
      m_Group->SetAlpha(m_Group->Alpha() + step);
      if (m_Group->Alpha() == 1) m_State = EState::Ready;
      break;
    case EState::Ready:
      m_Reveal.Pass(Time::Delta());
      if (m_Waits && m_Reveal.IsRead() && TakesPresses()) m_Marker.Show(true);
      if (!m_Waits && m_TimeLeft <= 0) Fade(false);
      break;
    case EState::FadingOut:
      m_Group->SetAlpha(m_Group->Alpha() - step);
      if (m_Group->Alpha() > 0) break;
      m_Marker.Show(false);
      m_State = EState::Gone;
      break;
    case EState::Gone:
      break;
  }
}

/// Behind a menu or a lesson nobody reads it. It fades in again after that, and what that takes is added to its time.
void DialogPaoNew::StepAside() {
  const float shown = m_Group->Alpha();
  m_Group->SetAlpha(shown - Time::Delta() / BubbleFadeTime);
  m_TimeLeft += (shown - m_Group->Alpha()) * BubbleFadeTime;
  m_State = EState::FadingIn;
}

/// The pointer stays over the speaker, or at the edge of the screen on his side.
void DialogPaoNew::Follow() {
  const Camera* camera = Camera::Main();
  const Vector2 canvas = Self().Parent()->Size();
  if (m_Target && camera) m_Head = camera->WorldToView(m_Target->Position()) * canvas;
  m_OverHeads |= camera && CameraMgr::Instance().Frame().Fight();
  if (camera && m_OverHeads) return HangOverHeads(*camera, canvas);

  const float x = m_Waits ? m_Head.x : std::clamp(m_Head.x, Edge + TipRoom, canvas.x - Edge - TipRoom);
  const float width = m_Back->Size().x;
  float left = -width / 2;
  if (!m_Waits)
    left = std::clamp(left, Edge - x, canvas.x - Edge - width - x);
  else if (x > canvas.x - width / 2)
    left = canvas.x - m_Data->SideDistance - width - x;
  else if (x < width / 2)
    left = -x;
  LiftTo(m_Head.y, x + left);
  const float highest = ScreenRoom::Now().Ceiling(x + left, x + left + width) - m_Back->Size().y - m_Gap;
  Self().SetAnchoredPosition({x, std::min(m_Head.y + *m_Lift, highest)});
  m_Back->SetAnchoredPosition({left, m_Gap});
}

/// The back's left edge is given. Above a sign it is at once, and sinks again slowly.
void DialogPaoNew::LiftTo(float height, float corner) {
  const Vector2 tip(corner, height);
  const float lift = Sights::OverKeys({tip, tip + m_Back->Size() + Vector2(0, m_Gap)}) - m_Head.y;
  m_Lift = m_Lift ? std::clamp(lift, *m_Lift - SinkSpeed * Time::Delta(), *m_Lift + RiseSpeed * Time::Delta()) : lift;
}

/// Of those beneath it; of all in the picture, when the speaker isn't there. It stays on the screen, under the HUD.
void DialogPaoNew::HangOverHeads(const Camera& camera, Vector2 canvas) {
  const float x = m_Head.x;
  const Vector2 size = m_Back->Size();
  const float corner = std::clamp(x - size.x / 2 + m_Aside * (size.x / 2 + BesideHead), Edge, canvas.x - Edge - size.x);
  float height = m_Head.y;
  const auto clear = [&](const Character& who, float bar) {
    if (!who.Head()) return;
    const Vector2 top = camera.WorldToView(who.Head()->Position() + Vector3(0, bar, 0)) * canvas;
    if (top.x > corner - BesideHead && top.x < corner + size.x + BesideHead && top.y < canvas.y)
      height = std::max(height, top.y);
  };
  const Bounds* fight = CameraMgr::Instance().Frame().Fight();
  if (fight && glm::clamp(m_Head, Vector2(0), canvas) != m_Head) {
    height = camera.WorldToView(Vector3(fight->max, 0)).y * canvas.y;
  } else if (fight) {
    const MyPlayer& she = *MyPlayer::Instance();
    clear(she, m_Target.Get() == she.Head() ? 0 : OverHead);
    for (const auto& enemy : EnemyMgr::Instance().Enemies())
      if (enemy.monster) clear(*enemy.monster, OverHead);
  }
  LiftTo(height, corner);
  const float tip = std::clamp(x, corner + TipRoom, corner + size.x - TipRoom);
  const float highest = ScreenRoom::Now().Ceiling(corner, corner + size.x) - size.y - m_Gap;
  Self().SetAnchoredPosition({tip, std::min(m_Head.y + *m_Lift, highest)});

  // Without room over his head it hangs beside it, on the side that she isn't on.
  const bool sheIsLeft = m_Target && MyPlayer::Instance()->Postion().x < m_Target->Position().x;
  const float aside = highest > m_Head.y ? 0 : sheIsLeft ? 1 : -1;
  m_Aside = std::clamp(aside, m_Aside - AsideSpeed * Time::Delta(), m_Aside + AsideSpeed * Time::Delta());
  m_Back->SetAnchoredPosition({corner - tip, m_Gap});
}

// --- the player reads

void DialogPaoNew::SetInput(bool on) {
  CancelDelay(&DialogPaoNew::OpenInput);
  m_InputListener->setLActive(on);
  m_NextBtn->SetActive(on);
}

bool DialogPaoNew::TakesPresses() const {
  return m_State == EState::Ready && m_InputListener->LActive() && !MyPlayer::Instance()->StillStrikes();
}

void DialogPaoNew::onOKPressedEvent() {
  if (!TakesPresses()) return;
  if (m_Reveal.IsRead())
    Skip();
  else
    ShowAll();
}

void DialogPaoNew::Skip() {
  SetInput(false);
  if (m_ScriptList.Release()) Fade(false);
}
