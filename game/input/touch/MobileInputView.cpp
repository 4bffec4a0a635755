/*
 * Runs the controls on the screen: ties buttons of the template to actions through TouchKey, shows
 * the kind of steering that the settings choose, and hides everything while touch isn't in use.
 * RegisterControl has to come before RegisterEvents, whose FollowHand already needs the panels.
 * From then on FadeIn, called in each update, decides whether the controls are seen and felt, and
 * ReleaseAll lets go of held keys when the hand changes or the focus is lost.
 */
#include "game/input/touch/MobileInputView.h"

#include "engine/scene/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/JoystickListener.h"
#include "game/input/touch/TouchKey.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/screen/SeeThrough.h"

// The method is found by this string, so the two have to be renamed together.
COMPONENT(MobileInputView).Message("OnActiveShowPanel", &MobileInputView::OnActiveShowPanel);

namespace {

constexpr float WaitTime = 0.5f;  // until they are wholly seen
constexpr Vector2 SpotSize{160, 160};
constexpr Color Greyed{0.5f, 0.5f, 0.5f, 0.4f};

/// As the settings count them.
enum Steering { ButtonPad, StaticStick, FloatingStick };

bool InUse() { return CheckKeyboardInput::Instance().InHand() == CheckKeyboardInput::Hand::Touch; }

using Action = InputMapData::EEventFunctionType;
using Control = std::pair<const char*, Action>;
// Each name is that of a child in the template; RegisterEvents puts the parent's path before it.
constexpr Control Directions[] = {
    {"Btn_Up", Action::Up}, {"Btn_Down", Action::Down}, {"Btn_Left", Action::Left}, {"Btn_Right", Action::Right}};
constexpr Control Functions[] = {{"Btn_J", Action::Attack},    {"Btn_K", Action::SpeacilAttack},
                                 {"Btn_L", Action::BowAttack}, {"Btn_U", Action::PropUse},
                                 {"Btn_I", Action::Roll},      {"Btn_H", Action::Interaction},
                                 {"Btn_Space", Action::Jump}};
constexpr Control WaysToPages[] = {{"Btn_ESC", Action::ESC}, {"Btn_Ctrl", Action::Idea}};

}

void MobileInputView::InitSelf() {
  UIPageBase::InitSelf();
  UIManager::Instance().AddDonotDestoryPage(UIPage::MobileInputView);
  SetShowActive(false);
}

void MobileInputView::RegisterControl() {
  m_ShowPanel = &Child("ShowPanel");
  m_JoystickCanvas = &Child("JoystickCanvas");
  greatSwordIcon = &Child<Image>("ShowPanel/Function/Btn_K/keyIcon");
  longBowIcon = &Child<Image>("ShowPanel/Function/Btn_L/keyIcon");
  mDynamicJoystick = &Child<JoystickListener>("JoystickCanvas/DynamicJoystick");
  mStaticJoystick = &Child<JoystickListener>("JoystickCanvas/StaticJoystick");
  mDynamicJoystick->Init();
  mStaticJoystick->Init();
  // The base of the fixed stick joins the buttons that DoLateUpdate makes see-through; the
  // floating stick's doesn't.
  m_Controls.push_back(&Child("JoystickCanvas/StaticJoystick/Background"));
}

void MobileInputView::RegisterEvents() {
  const auto bind = [this](const std::string& parent, const auto& controls, TouchKey::Hold hold, bool dips) {
    for (const auto& [name, action] : controls) {
      Object& button = Child(parent + name);
      button.GetOrAdd<TouchKey>()->Init(action, hold, dips);
      m_Controls.push_back(&button);
    }
  };
  // Entered lets a thumb slide from one arrow to the next without being lifted; the buttons below
  // stay held until the finger that pressed them goes up.
  bind("ShowPanel/View/DirectionView2/", Directions, TouchKey::Hold::Entered, false);
  bind("ShowPanel/Function/", Functions, TouchKey::Hold::Pressed, true);
  bind("ShowPanel/", WaysToPages, TouchKey::Hold::Pressed, false);
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage))
    hud->OnHealthStoneChange.Add(this, &MobileInputView::onHealthStoneChange);
  CheckKeyboardInput::Instance().PromptsChanged.Add(this, &MobileInputView::FollowHand);
  // Brings the view in line with the hand in use now, without waiting for the next event.
  FollowHand();
}

// --- coming and going. What is switched off lets go of its key.

/// They answer at once: what was on its way to her before a pause doesn't wait for them.
void MobileInputView::ViewPanel() {
  SetShowActive(true);
  // This has to follow SetShowActive, which sets the wait to 0 and would so show the controls in
  // full at once.
  now_waitTime = WaitTime;
  Child("ShowPanel/Btn_Ctrl").SetActive(true);
}

void MobileInputView::HidePage() {
  SetShowActive(false);
  UIPageBase::HidePage();
}

void MobileInputView::HidePage(bool fadeOut) {
  // The controls go at once, even when the page itself fades out.
  SetShowActive(false);
  UIPageBase::HidePage(fadeOut);
}

void MobileInputView::SetShowActive(bool active) {
  now_waitTime = 0;
  for (const auto& part : {m_ShowPanel, m_JoystickCanvas}) ToolBox::SetActiveSafe(part.Get(), active);
  if (!active) return;
  // One way of steering is on at a time: 0 for the four buttons, 1 for the fixed stick, 2 for the
  // floating one.
  const int steering = AudioMananger::Instance().IsStaticJoystick;
  Child("ShowPanel/View").SetActive(steering == ButtonPad);
  mStaticJoystick->Self().SetActive(steering == StaticStick);
  mDynamicJoystick->Self().SetActive(steering == FloatingStick);
}

/// Over a black picture there is nothing to steer.
void MobileInputView::FadeIn() {
  const bool shows = InUse() && !UIManager::Instance().IsShown(UIPage::SceneBlackPage);
  // The wait runs down only while the controls show, so an interrupted fade goes on where it
  // stopped. With 0.25 of the 0.5 seconds left, alpha is 1 - 0.25 / 0.5 = 0.5.
  if (shows) now_waitTime = std::max(now_waitTime - Time::Delta(), 0.0f);
  for (const auto& part : {m_ShowPanel, m_JoystickCanvas}) {
    CanvasGroup& group = *part->GetOrAdd<CanvasGroup>();
    // Controls that can't be seen must not take presses, while those still fading in already do.
    group.SetCatchesPointer(shows);
    group.SetAlpha(shows ? 1 - now_waitTime / WaitTime : 0);
  }
}

void MobileInputView::FollowHand() {
  FadeIn();
  if (!InUse()) ReleaseAll();
  // This happens at every change of prompts, not just at a change of hand, so whoever holds a spot
  // from AddSpot must expect it to vanish.
  if (const Object* spots = Self().TryChild("ShowPanel/Spots")) DestroyAllChild(*spots);
}

Object* MobileInputView::AddSpot(Action action) {
  Object* spots = Self().TryChild("ShowPanel/Spots");
  if (!spots) return nullptr;
  Object* spot = Object::Create("Spot", spots);
  spot->SetRect({.size = SpotSize});
  spot->Add<Image>();
  // The spot isn't put into m_Controls, so DoLateUpdate leaves it alone; ReleaseAll still finds
  // it, since it lies below this page.
  spot->Add<TouchKey>()->Init(action, TouchKey::Hold::Pressed, false);
  return spot;
}

void MobileInputView::OnFocus(bool focus) {
  // A finger lifted while the focus is elsewhere may go unheard, and its key would stay down.
  if (!focus) ReleaseAll();
}

void MobileInputView::ReleaseAll() {
  for (TouchKey* key : Self().GetAllBelow<TouchKey>()) key->Release();
  for (Joystick* stick : Self().GetAllBelow<Joystick>()) stick->Release();
}

// --- what it shows

void MobileInputView::DoUpdate() {
  // Asked every frame, because the black page may come or go without any event that this view
  // listens to.
  FadeIn();
  (mDynamicJoystick->Self().Active() ? mDynamicJoystick : mStaticJoystick)->DoUpdate();
  const auto& weapons = WeaponMgr::Instance();
  // Any tint other than the default on a keyIcon also keeps TouchKey::Dip from moving the button;
  // the press is sent all the same.
  greatSwordIcon->SetColor(weapons.IsHadWeapon(WeaponType::GreatSword) ? Color() : Greyed);
  longBowIcon->SetColor(weapons.IsHadWeapon(WeaponType::LongBow) ? Color() : Greyed);
}

/// What lies over somebody, or over a thing that she can use or run into, lets it be seen.
void MobileInputView::DoLateUpdate() {
  constexpr float Round = 0.7f, LeastToSteerBy = 0.45f;
  if (!InUse() || !m_ShowPanel->Active()) return;
  for (const auto& control : m_Controls) SeeThrough(*control, LiesOver(*control, Sight::Thing, Round), LeastToSteerBy);
}

void MobileInputView::onHealthStoneChange(const std::string& num) {
  Child<Text>("ShowPanel/Function/Btn_U/num").SetText(num);
}
