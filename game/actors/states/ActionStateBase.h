#pragma once
#include <string>

#include "game/core/StateMachine.h"

class ActionPhysics2DEX;
class ActionStateFSMSystem;
class Character;
enum class ESpineAni;
struct SpineEvent;

/// What a fighter can be doing. Ids without a state are refused.
enum class EActionState {
  stand,
  move,
  playerMove,
  onWall,
  jump,
  playerJump,
  playerBlock,
  dead,
  playerAttack,
  attack,
  attackSky,
  fall,
  hurt,
  stun,
  castSpell,
  stressStorage,
  hurtBacking,
  towing,
  freeze,
  fear,
  defence,
  roll,
  PlayerRoll,
  diveAttack,
  push,
  pull,
  drag,
  climbing,
  climbingWall,
  changing_weapon,
  grap,
  beGraped,
  beTow,
  swing,
  playAni,
  monsterDefence,
  healUp,
  playerInteract
};
ENUM_NAMES(EActionState, stand, move, playerMove, onWall, jump, playerJump, playerBlock, dead, playerAttack, attack,
           attackSky, fall, hurt, stun, castSpell, stressStorage, hurtBacking, towing, freeze, fear, defence, roll,
           PlayerRoll, diveAttack, push, pull, drag, climbing, climbingWall, changing_weapon, grap, beGraped, beTow,
           swing, playAni, monsterDefence, healUp, playerInteract)

/// Base of everything that a fighter can be doing. A state is made once and used again; it ends when another one is let
/// through by CheckCanBreak, or when it says that it is finished: then the fighter stands.
///
/// Clips open windows ("atkChange", "rollChange", …) through their event table; a state decides what each lets through.
/// A window stays open until a state closes it.
class ActionStateBase : public BaseFSMState<EActionState> {
 public:
  explicit ActionStateBase(ActionStateFSMSystem& system) : _stateSystem(system) {}

  void Excute() override {}
  /// What was still to come in its clip won't: the next state may begin none of its own at first, and would hear it.
  void End() override;
  /// A clip that doesn't loop came to its end.
  virtual void OnAnimationEnd() { SetFinished(true); }
  /// Anything else that happens in a clip: a message "sendMsg(a,'atkChange')" opens a window, all else is a script
  /// line.
  virtual void AnimationMsg(const SpineEvent& event);
  virtual void AniEventPoint(const std::string& point);

  /// Closes every window through which an attack can follow.
  void CloseAtkChange();

  /// For who tunes a state: called in each frame, it leaves the fighter's trail among the outlines.
  void DrawPos();
  void NewLine();

  float m_MoveSpeed = 0;
  bool m_bCanChangeAttack = true;
  bool m_bCanChangeInterrupt = false;
  bool m_bCanChangeGap = false;
  bool m_bCanChangeCWP = false;
  bool m_bCanChangeLastGap = false;
  bool m_bCanChangeRoll = false;
  bool m_bCanChangeBlock = false;
  bool m_bCanCheckInput = true;
  bool m_bAnimationEvent1 = false;

 protected:
  Character& m_Character() const;
  /// The state of this id, as its own class: Other<ActionStateHurt>(EActionState::hurt).
  template <class T>
  T& Other(EActionState id) const;

  void PlaySpine(const std::string& name, bool loop);
  /// The character's own clip of a kind.
  void PlaySpine(ESpineAni kind, bool loop, const char* suffix = "");
  ActionPhysics2DEX& Motion() const;
  /// Seconds since the last frame, in the fighter's own time: none while a hit-stop holds it.
  float Elapsed() const;
  /// Turns to where it wants to look.
  void ChangeFace();
  /// Turns, then goes that way at m_MoveSpeed.
  void ActiveMove();
  void StopMove();
  void StopJump();
  /// Ends the hit boxes that its attack keeps alive.
  void ClearAttackBullets();
  /// What a clip has protected it with ends with the clip, also when that is cut short.
  void EndProtection();

  ActionStateFSMSystem& _stateSystem;
};
