/*
 * Turns what the player does into calls on the character, by two paths. Presses, clicks and long
 * presses arrive through the handlers that DoStart binds to a listener; what goes on while a key
 * is down, and what ends when it is let go, is worked out in Steer, which runs on Heard after the
 * presses of the frame. Both share m_Begun, the list of actions that have begun and not yet ended:
 * handlers and Steer add to it, and Ends takes out. SetLister switches both paths at once and may
 * be called before DoStart, which then applies the remembered wish.
 */
#include "game/input/InputCharacterController.h"

#include "engine/scene/Classes.h"
#include "game/actors/Character.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/flow/GameStateMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/input/touch/MobileInputView.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

COMPONENT(InputCharacterController);

using Action = InputMapData::EEventFunctionType;
using Trigger = InputListener::TriggerType;
using Form = PlayerAttackFormsData::Trigger;
using Control = InputCharacterController;

namespace {

// As long as the limit for a Click, so that a press turns into a hold about where it stops being a
// click.
constexpr float HoldTime = 0.2f;

// Steer reports the release of these as Form::up. Their presses aren't begun there but in AttackX,
// AttackY and AttackI.
constexpr std::pair<Action, AttackType> Attacks[] = {
    {Action::Attack, AttackType::J}, {Action::SpeacilAttack, AttackType::K}, {Action::BowAttack, AttackType::L}};

/// What goes on for as long as a key is held. Sideways comes first: who holds down as well runs on after a roll or a
/// blow, and doesn't sit down.
struct Held {
  // An action doesn't go on while its opposite stands in m_Begun. Max is never begun, so nothing
  // holds back Interaction.
  Action action, opposite;
  // Called in each Steer while the key is held, the first one included.
  void (Character::*keeping)();
  // Called once, when Ends finds the key let go.
  void (Character::*over)();
};
constexpr Held Steering[] = {
    {Action::Interaction, Action::Max, &Character::InteractionKeeping, &Character::InteractionOperateOver},
    {Action::Left, Action::Right, &Character::LeftKeeping, &Character::LeftOver},
    {Action::Right, Action::Left, &Character::RightKeeping, &Character::RightOver},
    {Action::Down, Action::Up, &Character::DownKeeping, &Character::DownOver},
    {Action::Up, Action::Down, &Character::UpKeeping, &Character::UpOver}};

/// Who does a thing by himself needs no lesson in it.
void Knows(EGuideType lesson) { GameGuideMgr::Instance().Finish(lesson); }

}

// Without a time it is -1, which any held time exceeds, so the call depends on the trigger alone.
void Control::Bind(Action action, Trigger trigger, void (Control::*handler)(), float time) {
  _inputListener->AddDelegate(action, trigger, time, Handler<>(this, handler));
}

void Control::DoStart() {
  _character = Self().TryGet<Character>();
  _inputListener = CheckKeyboardInput::Instance().AddInputListener(&Self());

  Bind(Action::Jump, Trigger::Down, &Control::Jump);
  Bind(Action::Roll, Trigger::Down, &Control::Roll);
  Bind(Action::Attack, Trigger::Down, &Control::AttackX);
  // A press of 0.5 s brings down at once, hold a single time after 0.2 s, and up from Steer when
  // the key is let go. One of 0.1 s brings down, click and up, but no hold.
  Bind(Action::Attack, Trigger::DelayDown, &Control::AttackHoldX, HoldTime);
  Bind(Action::Attack, Trigger::Click, &Control::AttackClickX);
  Bind(Action::RollLeft, Trigger::Down, &Control::RollLeft);
  Bind(Action::RollRight, Trigger::Down, &Control::RollRight);
  Bind(Action::Combo1, Trigger::Down, &Control::AttackCombo);
  Bind(Action::SpeacilAttack, Trigger::Down, &Control::AttackY);
  Bind(Action::SpeacilAttack, Trigger::DelayDown, &Control::AttackHoldY, HoldTime);
  Bind(Action::SpeacilAttack, Trigger::Click, &Control::AttackClickY);
  Bind(Action::BowAttack, Trigger::Down, &Control::AttackI);
  Bind(Action::BowAttack, Trigger::DelayDown, &Control::AttackHoldI, HoldTime);
  Bind(Action::BowAttack, Trigger::Click, &Control::AttackClickI);
  Bind(Action::BoldBigSkillActive, Trigger::Down, &Control::Grap);
  Bind(Action::Interaction, Trigger::Down, &Control::InteractionOperate);
  Bind(Action::Down, Trigger::Down, &Control::DownDown);
  Bind(Action::Up, Trigger::Down, &Control::UpDown);
  Bind(Action::Left, Trigger::Down, &Control::LeftDown);
  Bind(Action::Right, Trigger::Down, &Control::RightDown);
  Bind(Action::PropUse, Trigger::Down, &Control::HealUp);
  // The listener comes switched off, and SetLister may have been called before there was one, so
  // its last value is applied here.
  _inputListener->setLActive(m_Wanted);
  CheckKeyboardInput::Instance().Heard.Add(this, &Control::Steer);
}

void Control::DoDestroy() { CheckKeyboardInput::Instance().RemoveListener(_inputListener); }

void Control::SetLister(bool val) {
  // Nothing below runs unless the value changes, so repeated calls don't open the touch page
  // again.
  if (std::exchange(m_Wanted, val) == val) return;
  auto& pages = UIManager::Instance();
  if (auto* hud = pages.GetUIPage<MainPage>(UIPage::MainPage)) hud->DecideKeys();
  // The touch controls open only while the game is in its running state. In every other case, also
  // when steering is wanted in another state, a page that exists is hidden.
  if (val && GameStateMgr::Instance().IsIn(EGameState_Run))
    pages.Open<MobileInputView>(UIPage::MobileInputView, true);
  else if (auto* touch = pages.GetUIPage<MobileInputView>(UIPage::MobileInputView))
    touch->HidePage();
  if (_inputListener) _inputListener->setLActive(val);
}

// --- what is held

bool Control::HasBegun(Action action) const { return std::ranges::count(m_Begun, action) > 0; }

// Keeps one entry per action, although Steer calls this every frame while the key is held.
void Control::Begin(Action action) {
  if (!HasBegun(action)) m_Begun.push_back(action);
}

// The key is asked first, so an entry stays while any device holds the action. Erasing it makes
// the answer true just once, and an action that never began gives false.
bool Control::Ends(Action action) {
  return !CheckKeyboardInput::Instance().IsHeld(action) && std::erase(m_Begun, action) > 0;
}

/// Where she is steered follows from what is held now, and from nothing else: a menu, a scene or another window may
/// have kept presses and releases from her.
void Control::Steer() {
  // While steering is off nothing begins or ends here, and m_Begun keeps its entries. A key let go
  // meanwhile gets its end in the first Steer afterwards, unless Forget has emptied the list.
  if (!m_Wanted) return;
  for (const auto& [action, key] : Attacks)
    if (Ends(action)) _character->PlayerAttack(key, Form::up);
  // Ends come before beginnings, so that a direction let go makes room for its opposite in the
  // same frame.
  for (const Held& held : Steering)
    if (Ends(held.action)) (*_character.*held.over)();
  // of two opposite directions the one that was held first counts
  for (const Held& held : Steering) {
    // With Left held and Right pressed as well, Left stands in m_Begun and Right is passed over.
    // When Left is let go, LeftOver and RightKeeping come in the same Steer. If both go down in
    // one frame, Left wins, as it stands first in the table.
    if (!CheckKeyboardInput::Instance().IsHeld(held.action) || HasBegun(held.opposite)) continue;
    Begin(held.action);
    (*_character.*held.keeping)();
  }
}

// --- what is pressed

void Control::Jump() {
  // Directions enter m_Begun in Steer, after the presses, so one pressed in the same frame as the
  // jump doesn't count yet.
  const bool runs = HasBegun(Action::Left) || HasBegun(Action::Right);
  if (runs) Knows(EGuideType::Move);  // on the spot it may be a press too many on a page
  _character->Jump();
}
void Control::Roll() { _character->Roll(); }
void Control::RollLeft() {
  // Set before the roll, so that she already faces left when it starts.
  _character->_behaviorData.FaceRight = false;
  _character->Roll();
}
void Control::RollRight() {
  _character->_behaviorData.FaceRight = true;
  _character->Roll();
}

void Control::AttackX() {
  if (EnemyMgr::Instance().isInFight()) Knows(EGuideType::Attack);  // not by a press too many on a page
  // Without this entry Ends would stay false and the attack would get no Form::up. A key that went
  // down while the listener was off has no entry, so its release stays silent too.
  Begin(Action::Attack);
  _character->PlayerAttack(AttackType::J, Form::down);
}
void Control::AttackHoldX() { _character->PlayerAttack(AttackType::J, Form::hold); }
void Control::AttackClickX() { _character->PlayerAttack(AttackType::J, Form::click); }
void Control::AttackY() {
  Begin(Action::SpeacilAttack);
  _character->PlayerAttack(AttackType::K, Form::down);
}
void Control::AttackHoldY() { _character->PlayerAttack(AttackType::K, Form::hold); }
void Control::AttackClickY() { _character->PlayerAttack(AttackType::K, Form::click); }
void Control::AttackI() {
  Begin(Action::BowAttack);
  _character->PlayerAttack(AttackType::L, Form::down);
}
void Control::AttackHoldI() { _character->PlayerAttack(AttackType::L, Form::hold); }
void Control::AttackClickI() { _character->PlayerAttack(AttackType::L, Form::click); }
void Control::AttackCombo() { _character->ComboAttack(); }
void Control::Grap() {
  if (_character->ActionPhysicsEx()->_IsGrounded) _character->Grap();
}

void Control::InteractionOperate() {
  // Steer would begin it as well, but only if it still finds the key held. Entered at the press,
  // even the shortest tap is followed by InteractionOperateOver.
  Begin(Action::Interaction);
  _character->InteractionOperate();
}
void Control::HealUp() {
  // The lesson counts only when health is below full and there is a potion to drink. This is
  // settled before HealUp, which is called either way.
  const bool drinks = _character->Property()->getCurHPPercent() < 1 && PackageMgr::Instance().Count(ItemID::Potion) > 0;
  if (drinks) Knows(EGuideType::UsePotion);
  _character->HealUp();
}

void Control::DownDown() { _character->Vertical(false); }
void Control::UpDown() { _character->Vertical(true); }

void Control::LeftDown() {
  // A press arrives as an action, without its key, so this is A for a pad, a touch or a rebound
  // key as well.
  _character->mCurKey = Key::A;
  _character->Horizontal(false);
}
void Control::RightDown() {
  _character->mCurKey = Key::D;
  _character->Horizontal(true);
}
