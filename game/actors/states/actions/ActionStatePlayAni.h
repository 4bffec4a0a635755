/*
 * Declares the state for a monster's show clips and the calls that choose one. Entering the state
 * chooses nothing yet, so the caller picks a clip right after the change, and CurState tells which
 * kind is running.
 */
#pragma once
#include "game/actors/states/ActionStateFSMSystem.h"

/// A monster shows something: it turns, enters the fight, taunts, backs off.
class ActionStatePlayAni : public ActionStateBase {
 public:
  enum class EPlayAniState { unknown, turn, inBattle, sneer, back, fightIdle, entrance, custom };

  // Lets the state be asked to follow itself; CheckCanBreak then grants that only during an
  // entrance.
  explicit ActionStatePlayAni(ActionStateFSMSystem& system) : ActionStateBase(system) { m_CanBreakToOwn = true; }
  EActionState StateID() const override { return EActionState::playAni; }
  void Begin() override;
  void Excute() override;
  void OnAnimationEnd() override;
  void AniEventPoint(const std::string& point) override;
  bool CheckCanBreak(EActionState next) override;

  // --- called right after the change to this state was granted
  void playAni(EPlayAniState state);
  void Turn(bool isRight);
  void Custom(const std::string& aniName, bool isLoop);
  void FightIdle() { Idle(EPlayAniState::fightIdle); }
  void Entrance() { Idle(EPlayAniState::entrance); }

  EPlayAniState CurState() const { return m_curState; }

 private:
  void Idle(EPlayAniState state);

  EPlayAniState m_curState = EPlayAniState::unknown;
  // The side to face after a turn; read only while m_curState is turn.
  bool m_isRight = false;
};
ENUM_NAMES(ActionStatePlayAni::EPlayAniState, unknown, turn, inBattle, sneer, back, fightIdle, entrance, custom)
