#pragma once
#include <bitset>
#include <functional>

#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/actors/states/attack/ActionAttack.h"

/// The heroine's attacks: chains of forms out of the table "AttackForms".
///
/// A press is looked up with the directions typed just before it and with the prefix that the current form leaves. The
/// form that is found waits for its window in the clip that plays; then it begins, with its own weapon, and closes all
/// windows again. Forms also follow by themselves: when a charge is full or let go, at a clip's end, at a landing.
class ActionStatePlayerAttack : public ActionAttack {
 public:
  using Forms = PlayerAttackFormsData;
  using Trigger = Forms::Trigger;
  using Connect = Forms::Connect;
  enum class State { None, Down, Click, Up, Hold, Other, Auto };  // how the current form came about

  using ActionAttack::ActionAttack;
  EActionState StateID() const override { return EActionState::playerAttack; }
  void Begin() override;
  void Excute() override;
  void End() override;
  void OnAnimationEnd() override;
  void AniEventPoint(const std::string& point) override;
  bool CheckCanBreak(EActionState next) override;

  /// A direction typed before an attack. It counts for the controller's SpaceTime.
  void AttackInputCash(AttackType type, Trigger trigger);
  void TickCash();
  std::string& Typed() { return m_CurInputCash; }

  bool HadAttackForm(const std::string& cash, Trigger trigger, bool useNone) const;
  /// The press that begins an attack; one during it. False when nothing comes of it yet.
  bool AttackFirst(AttackType type, Trigger trigger);
  bool Attack(AttackType type, Trigger trigger);
  /// What a held key has asked for, and still waits for its window, doesn't come.
  void ForgetNext() { m_AtkCache = nullptr; }
  /// Toward a direction that went down together with the attack.
  void TurnInTime();
  void TouchGround();

  /// She walks on while she strikes.
  void HandleMove(bool val, float speed);
  /// Calls back once these forms have been played in one attack: their clips, each followed by ";".
  void SetTargetAtkId(const std::string& val, std::function<void()> callback);

 private:
  using Form = Forms::AttackFormsData;

  const Form* Find(const std::string& keys, Trigger trigger, bool useNone) const;
  const Form* FindChained(const std::string& cash, Trigger trigger, bool useNone) const;
  bool CaculateCash(const std::string& key);
  bool AddAttackCash(const std::string& cash, Trigger trigger);
  bool IsOpenFor(const Form& form) const;
  void ChangeState(State state, const Form& form);
  void ChangeNext();
  void StartForm(State state, const Form& form);
  void OpenWindow(Connect way, bool& window);
  void OutAttack();
  bool CheckTargets();
  void StopShort();

  State m_CurState = State::None;
  const Form* m_CurAFD = nullptr;
  std::string m_InputKey;  // the prefix for what follows
  std::string m_CurInputCash;
  float m_bCashTime = 0;
  Trigger m_CurTrigger = Trigger::down;

  std::function<void()> m_AtkCache;         // the form that waits for its window
  Connect m_AFDConnectWay = Connect::None;  // and that window
  Connect m_CurConnectWay = Connect::None;  // the latest one that opened
  bool m_bCanInt = false, m_bCanCwp = false, m_bCanGap = false, m_bCanLastGap = false;
  bool m_bUseNone = false;
  std::function<void()> m_AtkEndCache, m_HoldCache;

  AttackType m_HoldKey = AttackType::None;    // held for a charge
  std::bitset<size_t(AttackType::D)> m_Held;  // the attack keys that were held in this attack, and still are
  bool m_bChargeSuccess = false;
  bool m_bCanMove = false;
  bool m_bPasses = false;                    // this blow carries her past whom it meets
  float m_LastHeight = 0, m_HeldUpTime = 0;  // of a loop that waits for the ground

  std::string m_TargetAnis;
  std::string m_CurAtkAnis;
  std::function<void()> m_FinishCallback;
};
