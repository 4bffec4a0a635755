#pragma once
#include <memory>

#include "game/core/MonoBehaviourEx.h"
#include "game/input/InputListener.h"

class Character;

/// The player's hand on the heroine: binds what the player can do to her verbs.
class InputCharacterController : public MonoBehaviourEx {
 public:
  void DoStart() override;
  void DoDestroy() override;

  /// Lets the player steer her, or not, as MyPlayer decides; the HUD's keys and the touch controls go along.
  void SetLister(bool val);

  float SpaceTime = 0.3f;  // for so many seconds a tapped direction changes the attack after it

  void Fields(auto& f) { f("SpaceTime", SpaceTime); }

 private:
  void Bind(InputMapData::EEventFunctionType action, InputListener::TriggerType trigger,
            void (InputCharacterController::*handler)(), float time = -1);
  void NoteHeldKeys();
  void CatchUpOnReleases();

  void Jump();
  void Roll();
  void RollLeft();
  void RollRight();
  void AttackX();
  void AttackXUp();
  void AttackHoldX();
  void AttackClickX();
  void AttackY();
  void AttackYUp();
  void AttackHoldY();
  void AttackClickY();
  void AttackI();
  void AttackIUp();
  void AttackHoldI();
  void AttackClickI();
  void AttackCombo();
  void Grap();
  void InteractionOperate();
  void InteractionOperateOver();
  void InteractionKeeping();
  void DownKeeping();
  void DownOver();
  void DownDown();
  void UpKeeping();
  void UpOver();
  void UpDown();
  void LeftKeeping();
  void LeftOver();
  void LeftDown();
  void RightKeeping();
  void RightOver();
  void RightDown();
  void HealUp();

  Ref<Character> _character;
  std::shared_ptr<InputListener> _inputListener;
  std::vector<InputMapData::EEventFunctionType> m_HeldAtLock;
  bool m_Wanted = false;  // before its start
  bool isLeftKeeping = false, isRightKeeping = false;
};
