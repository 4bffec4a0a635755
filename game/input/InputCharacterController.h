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
  /// What she did is over, and no key that is let go has a say in it.
  void Forget() { m_Begun.clear(); }

  float SpaceTime = 0.3f;  // for so many seconds a tapped direction changes the attack after it

  void Fields(auto& f) { f("SpaceTime", SpaceTime); }

 private:
  void Bind(InputMapData::EEventFunctionType action, InputListener::TriggerType trigger,
            void (InputCharacterController::*handler)(), float time = -1);

  // --- of what is held
  void Steer();
  bool HasBegun(InputMapData::EEventFunctionType action) const;
  void Begin(InputMapData::EEventFunctionType action);
  /// Its key was let go; once.
  bool Ends(InputMapData::EEventFunctionType action);

  void Jump();
  void Roll();
  void RollLeft();
  void RollRight();
  void AttackX();
  void AttackHoldX();
  void AttackClickX();
  void AttackY();
  void AttackHoldY();
  void AttackClickY();
  void AttackI();
  void AttackHoldI();
  void AttackClickI();
  void AttackCombo();
  void Grap();
  void InteractionOperate();
  void DownDown();
  void UpDown();
  void LeftDown();
  void RightDown();
  void HealUp();

  Ref<Character> _character;
  std::shared_ptr<InputListener> _inputListener;
  std::vector<InputMapData::EEventFunctionType> m_Begun;  // and not ended yet
  bool m_Wanted = false;                                  // before its start
};
