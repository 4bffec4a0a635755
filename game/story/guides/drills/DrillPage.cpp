/*
 * Drives a drill through its steps, each passing the phases PartnerComes, IsRead, IsTried and
 * Succeeded. DoUpdate waits for the partner and then shows the card; onOKPressedEvent trades the
 * card for the bar and frees the heroine; from then on WatchDrill of the derived class runs each
 * frame. ShowSuccess holds her again and shows the banner, after which SuccesOver opens the second
 * step or finishes the drill.
 */
#include "game/story/guides/drills/DrillPage.h"

#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/monsters/Monster.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/guides/KeyLine.h"
#include "game/ui/UIManager.h"
#include "game/ui/widgets/Fades.h"

namespace {

constexpr float FadeTime = 0.5f, BannerTime = 2;
constexpr float Moment = 0.3f, LongestWait = 6;  // once her partner stands there; for him
constexpr float NarrowestLine = 665, CardMargin = 200, WidestCard = 1920;

}

void DrillPage::RegisterEvents() {
  for (const Action key : {Action::OK, Action::Enter}) AddKey(key, Trigger::Down, &DrillPage::onOKPressedEvent);
}

void DrillPage::ViewPanel() {
  StopTasks();
  // A banner left over from an earlier showing would otherwise move the new drill on.
  CancelDelay(&DrillPage::SuccesOver);
  for (CanvasGroup* group : Self().GetAllBelow<CanvasGroup>()) group->SetAlpha(0);
  SetAlpha(1);
  OpenStep(ESubState::page1);
}

void DrillPage::RefreshLanguage() {
  for (KeyLine* line : Self().GetAllBelow<KeyLine>()) line->Refresh();
  // OpenStep is never called for page3, so there is no card to fit.
  if (m_state != ESubState::page3) JudgeBackSize();
}

// --- the card

void DrillPage::OpenStep(ESubState step) {
  m_state = step;
  m_Phase = Phase::PartnerComes;
  m_CurTime = m_Stands = 0;
  MyPlayer::Instance()->HandleControler(false, this);
  Child<CanvasGroup>(StepIn("Center")).SetAlpha(1);
  JudgeBackSize();
}

/// It speaks of whom she sees, and can be left as soon as it can be read.
void DrillPage::ShowCard() {
  m_Phase = Phase::IsRead;
  // The phase is asked when the fade ends, because ShowSuccess may have come meanwhile; then the
  // key stays off.
  FadeEvent(*this, true, &Child("Center"), FadeTime, {this, [this] { OfferToGoOn(m_Phase == Phase::IsRead); }});
}

void DrillPage::OfferToGoOn(bool on) {
  CheckInputListener(on);
  Child<CanvasGroup>("Center/J").SetAlpha(on);
}

std::string DrillPage::StepIn(const char* place) const { return fmt::format("{}/step{}", place, int(m_state) + 1); }

void DrillPage::JudgeBackSize() const {
  const float line = Child(StepIn("Center")).Child(LongestLine()).Get<KeyLine>().ShownSize().x;
  // A line of 600 counts as 665 and gives 865; one of 1800 would give 2000 and is held at 1920.
  const float width = std::min(std::max(line, NarrowestLine) + CardMargin, WidestCard);
  for (const char* back : {"Center", "Down"}) Child(back).SetSize({width, Child(back).Size().y});
}

void DrillPage::DoUpdate() {
  if (m_Phase == Phase::IsTried) return WatchDrill();
  if (m_Phase != Phase::PartnerComes) return;
  const Monster* partner = Monster::Find(Partner());
  const bool stands = partner && partner->IsReady() && partner->ActionPhysicsEx()->_IsGrounded;
  // Starts again from zero whenever he leaves the ground, so he has to stand for the whole moment.
  // The six seconds bring the card even if he never does.
  m_Stands = stands ? m_Stands + Time::Delta() : 0;
  if (m_Stands > Moment || (m_CurTime += Time::Delta()) > LongestWait) ShowCard();
}

// --- the bar

void DrillPage::onOKPressedEvent() {
  m_Phase = Phase::IsTried;
  OfferToGoOn(false);
  Child<CanvasGroup>(StepIn("Down")).SetAlpha(1);
  Replace("Center", "Down");
  MyPlayer::Instance()->HandleControler(true, this);
  CheckKeyboardInput::Instance().PassOn(KeyLine::ActionsOn(Child("Center")));
}

/// The next comes when the last has gone, and takes its place.
void DrillPage::Replace(const char* last, const char* next) {
  FadeEvent(*this, false, &Child(last), FadeTime, {this, [this, last, next] {
                                                     HideSteps(last);
                                                     FadeEvent(*this, true, &Child(next), FadeTime, {});
                                                   }});
}

// Other children, such as the prompt J, keep their alpha.
void DrillPage::HideSteps(const char* place) const {
  for (const Object* child : Child(place).Children())
    if (child->Name().starts_with("step")) child->Get<CanvasGroup>().SetAlpha(0);
}

// --- the banner

void DrillPage::ShowSuccess(ESubState state) {
  m_state = state;
  m_Phase = Phase::Succeeded;
  MyPlayer::Instance()->HandleControler(false, this);
  CheckInputListener(false);
  Replace("Down", "Finish");
  // Runs alongside the fades: half a second for the bar to go and half for the banner to come
  // leave it about one second in full.
  Delay(BannerTime, &DrillPage::SuccesOver);
}

void DrillPage::SuccesOver() {
  Child<CanvasGroup>("Finish").SetAlpha(0);
  // OpenStep has set m_state to page2 by the next check, which therefore returns.
  if (m_state == ESubState::page1) OpenStep(ESubState::page2);
  if (m_state != ESubState::page3) return;
  GameGuideMgr::Instance().Finish(m_Drill);
  UIManager::Instance().Close(ThisPage);
}

void DrillPage::HidePage() {
  UIPageBase::HidePage();
  // A hidden page must not open its next step or finish the drill.
  CancelDelay(&DrillPage::SuccesOver);
  GameGuideMgr::Instance().Stop(m_Drill);
}
