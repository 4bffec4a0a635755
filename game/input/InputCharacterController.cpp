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

constexpr float HoldTime = 0.2f;
constexpr Action HeldActions[] = {Action::Attack, Action::SpeacilAttack, Action::BowAttack, Action::Interaction,
                                  Action::Up,     Action::Down,          Action::Left,      Action::Right};

/// Who does a thing by himself needs no lesson in it.
void Knows(EGuideType lesson) { GameGuideMgr::Instance().Finish(lesson); }

}

void Control::Bind(Action action, Trigger trigger, void (Control::*handler)(), float time) {
  _inputListener->AddDelegate(action, trigger, time, Handler<>(this, handler));
}

void Control::DoStart() {
  _character = Self().TryGet<Character>();
  _inputListener = CheckKeyboardInput::Instance().AddInputListener(&Self());

  Bind(Action::Jump, Trigger::Down, &Control::Jump);
  Bind(Action::Roll, Trigger::Down, &Control::Roll);
  Bind(Action::Attack, Trigger::Down, &Control::AttackX);
  Bind(Action::Attack, Trigger::Up, &Control::AttackXUp);
  Bind(Action::Attack, Trigger::DelayDown, &Control::AttackHoldX, HoldTime);
  Bind(Action::Attack, Trigger::Click, &Control::AttackClickX);
  Bind(Action::RollLeft, Trigger::Down, &Control::RollLeft);
  Bind(Action::RollRight, Trigger::Down, &Control::RollRight);
  Bind(Action::Combo1, Trigger::Down, &Control::AttackCombo);
  Bind(Action::SpeacilAttack, Trigger::Down, &Control::AttackY);
  Bind(Action::SpeacilAttack, Trigger::Up, &Control::AttackYUp);
  Bind(Action::SpeacilAttack, Trigger::DelayDown, &Control::AttackHoldY, HoldTime);
  Bind(Action::SpeacilAttack, Trigger::Click, &Control::AttackClickY);
  Bind(Action::BowAttack, Trigger::Down, &Control::AttackI);
  Bind(Action::BowAttack, Trigger::Up, &Control::AttackIUp);
  Bind(Action::BowAttack, Trigger::DelayDown, &Control::AttackHoldI, HoldTime);
  Bind(Action::BowAttack, Trigger::Click, &Control::AttackClickI);
  Bind(Action::BoldBigSkillActive, Trigger::Down, &Control::Grap);
  Bind(Action::Interaction, Trigger::Down, &Control::InteractionOperate);
  Bind(Action::Interaction, Trigger::Up, &Control::InteractionOperateOver);
  Bind(Action::Interaction, Trigger::Keeping, &Control::InteractionKeeping);
  Bind(Action::Down, Trigger::Keeping, &Control::DownKeeping);
  Bind(Action::Down, Trigger::Up, &Control::DownOver);
  Bind(Action::Down, Trigger::Down, &Control::DownDown);
  Bind(Action::Up, Trigger::Keeping, &Control::UpKeeping);
  Bind(Action::Up, Trigger::Up, &Control::UpOver);
  Bind(Action::Up, Trigger::Down, &Control::UpDown);
  Bind(Action::Left, Trigger::Keeping, &Control::LeftKeeping);
  Bind(Action::Left, Trigger::Up, &Control::LeftOver);
  Bind(Action::Left, Trigger::Down, &Control::LeftDown);
  Bind(Action::Right, Trigger::Keeping, &Control::RightKeeping);
  Bind(Action::Right, Trigger::Up, &Control::RightOver);
  Bind(Action::Right, Trigger::Down, &Control::RightDown);
  Bind(Action::PropUse, Trigger::Down, &Control::HealUp);
  _inputListener->setLActive(m_Wanted);
}

void Control::DoDestroy() { CheckKeyboardInput::Instance().RemoveListener(_inputListener); }

void Control::SetLister(bool val) {
  if (std::exchange(m_Wanted, val) == val) return;
  auto& pages = UIManager::Instance();
  if (auto* hud = pages.GetUIPage<MainPage>(UIPage::MainPage)) hud->DecideKeys();
  if (val && GameStateMgr::Instance().IsIn(EGameState_Run))
    pages.Open<MobileInputView>(UIPage::MobileInputView, true);
  else if (auto* touch = pages.GetUIPage<MobileInputView>(UIPage::MobileInputView))
    touch->HidePage();
  // a direction that is let go meanwhile would stay held
  if (!val) isLeftKeeping = isRightKeeping = false;
  if (!_inputListener) return;
  _inputListener->setLActive(val);
  if (!val) return NoteHeldKeys();
  for (const Action action : HeldActions) CheckKeyboardInput::Instance().HoldOn(action);
  CatchUpOnReleases();
}

void Control::NoteHeldKeys() {
  for (const Action action : HeldActions)
    if (CheckKeyboardInput::Instance().IsHeld(action)) m_HeldAtLock.push_back(action);
}

/// Behind a menu she goes on running or charging, and the key may have been let go there. After a scene that has made
/// her stand, only the directions are left to end.
void Control::CatchUpOnReleases() {
  for (const Action action : std::exchange(m_HeldAtLock, {})) {
    const bool direction = action >= Action::Up && action <= Action::Right;
    if (!CheckKeyboardInput::Instance().IsHeld(action) &&
        (direction || _character->CurActionState() != EActionState::stand))
      _inputListener->TriggerKey(action, Trigger::Up, 0);
  }
}

void Control::Jump() {
  if (isLeftKeeping || isRightKeeping) Knows(EGuideType::Move);  // on the spot it may be a press too many on a page
  _character->Jump();
}
void Control::Roll() { _character->Roll(); }
void Control::RollLeft() {
  _character->_behaviorData.FaceRight = false;
  _character->Roll();
}
void Control::RollRight() {
  _character->_behaviorData.FaceRight = true;
  _character->Roll();
}

void Control::AttackX() {
  if (EnemyMgr::Instance().isInFight()) Knows(EGuideType::Attack);  // not by a press too many on a page
  _character->PlayerAttack(AttackType::J, Form::down);
}
void Control::AttackXUp() { _character->PlayerAttack(AttackType::J, Form::up); }
void Control::AttackHoldX() { _character->PlayerAttack(AttackType::J, Form::hold); }
void Control::AttackClickX() { _character->PlayerAttack(AttackType::J, Form::click); }
void Control::AttackY() { _character->PlayerAttack(AttackType::K, Form::down); }
void Control::AttackYUp() { _character->PlayerAttack(AttackType::K, Form::up); }
void Control::AttackHoldY() { _character->PlayerAttack(AttackType::K, Form::hold); }
void Control::AttackClickY() { _character->PlayerAttack(AttackType::K, Form::click); }
void Control::AttackI() { _character->PlayerAttack(AttackType::L, Form::down); }
void Control::AttackIUp() { _character->PlayerAttack(AttackType::L, Form::up); }
void Control::AttackHoldI() { _character->PlayerAttack(AttackType::L, Form::hold); }
void Control::AttackClickI() { _character->PlayerAttack(AttackType::L, Form::click); }
void Control::AttackCombo() { _character->ComboAttack(); }
void Control::Grap() {
  if (_character->ActionPhysicsEx()->_IsGrounded) _character->Grap();
}

void Control::InteractionOperate() { _character->InteractionOperate(); }
void Control::InteractionOperateOver() { _character->InteractionOperateOver(); }
void Control::InteractionKeeping() { _character->InteractionKeeping(); }
void Control::HealUp() {
  const bool drinks = _character->Property()->getCurHPPercent() < 1 && PackageMgr::Instance().Count(ItemID::Potion) > 0;
  if (drinks) Knows(EGuideType::UsePotion);
  _character->HealUp();
}

void Control::DownKeeping() { _character->DownKeeping(); }
void Control::DownOver() { _character->DownOver(); }
void Control::DownDown() { _character->Vertical(false); }
void Control::UpKeeping() { _character->UpKeeping(); }
void Control::UpOver() { _character->UpOver(); }
void Control::UpDown() { _character->Vertical(true); }

// Of two opposite directions the one that was held first counts.
void Control::LeftKeeping() {
  if (isRightKeeping) return;
  isLeftKeeping = true;
  _character->LeftKeeping();
}
void Control::LeftOver() {
  isLeftKeeping = false;
  _character->LeftOver();
}
void Control::LeftDown() {
  _character->mCurKey = Key::A;
  _character->Horizontal(false);
}
void Control::RightKeeping() {
  if (isLeftKeeping) return;
  isRightKeeping = true;
  _character->RightKeeping();
}
void Control::RightOver() {
  isRightKeeping = false;
  _character->RightOver();
}
void Control::RightDown() {
  _character->mCurKey = Key::D;
  _character->Horizontal(true);
}
