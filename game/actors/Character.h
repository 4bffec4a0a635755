#pragma once
#include <map>
#include <memory>
#include <vector>

#include "game/actors/Actor.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/actors/states/ActionStateFSMSystem.h"

class ActionPhysics2DEX;
class AIController;
class BuffSystem;
class CharacterProperty;
class CharacterShader;
enum class EMonsterType : int;  // game/monsters
enum class EParryState : int;
enum class Key : int;

enum class Camp { Union, Horde };

/// Kinds of clips; each character has its own names for them.
enum class ESpineAni {
  Idle,
  Walk,
  Run,
  BackAway,
  BattleWalk,
  Attack,
  AttackUp,
  AttackFarword,
  Jump,
  Fall,
  TouchGround,
  Roll,
  AirRoll,
  Defence,
  Hurt,
  HurtUp,
  HurtDown,
  Die,
  Stun,
  Stuned,
  BeBlock,
  ChangeWeapon,
  BigChangeWeapon,
  FlyFall,
  FluFalling,
  HitGroundF,
  HitGroundH,
  HitGroundHurt,
  StandUp,
  StandUp_Weak,
  Retreat,
  Sit,
  InBattle,
  Sneer,
  Turn,
  Roar,
  Max
};
ENUM_NAMES(ESpineAni, Idle, Walk, Run, BackAway, BattleWalk, Attack, AttackUp, AttackFarword, Jump, Fall, TouchGround,
           Roll, AirRoll, Defence, Hurt, HurtUp, HurtDown, Die, Stun, Stuned, BeBlock, ChangeWeapon, BigChangeWeapon,
           FlyFall, FluFalling, HitGroundF, HitGroundH, HitGroundHurt, StandUp, StandUp_Weak, Retreat, Sit, InBattle,
           Sneer, Turn, Roar, Max)

/// What a character can have in reach.
enum class EInteractState { InLadder, InTrigger, InDoor, InBox, InClimbWall, InSwing, PackageBox, InStick, InEcho };

/// What the player's hand and the scripts can make a stick do.
enum class EStickInteract { unknown, chaizhuzi };

struct CharacterParam : ActorParm {};

/// A fighter. Whatever steers one (keys, trees, scripts, states) does it through the verbs below: a class turns those
/// it supports into changes of its action state, and lets the others be.
class Character : public Actor {
 public:
  /// What it does at its next landing.
  enum class TouchType { Walk, Jump, Hurt, Attack, ChangeWP, AirRoll, Show, Dead };

  struct BehaviorData {
    enum class RSDirction { Right, Left, Up, Down };
    bool FaceRight = true;  // where it wants to look
    Vector3 Dirction{0, 0, 0};
    float MoveSpeed = 0;
    float JumpSpeed = 10;
    int AtkIndex = 0;
    RSDirction rsDirction = RSDirction::Right;
    bool isRun = false;
  };

  Character();
  ~Character() override;

  void Init() override;
  void DoUpdate() override;
  void DoDestroy() override;
  void OnAnimationEnd() override;
  void AnimationMsg(const SpineEvent& event) override;

  // --- made by each kind of character
  virtual void InitActionStateSystem() = 0;
  virtual void InitProperty() = 0;
  virtual void InitTag();
  virtual void InitPhysics();

  // --- verbs
  /// A blow. Who holds something before himself may be none the worse for it.
  virtual void BeHit(float damage, bool isCrit) { Suffer(damage, isCrit); }
  /// What nothing keeps off, such as a wound. Shows the damage; who has HP loses it.
  virtual void Suffer(float damage, bool isCrit);
  virtual void SetActorFace(bool val);
  virtual void Turn(bool) {}
  /// Where it really goes: a confused one goes the other way.
  virtual bool Run(bool isRight);
  virtual void Horizontal(bool) {}
  virtual void Vertical(bool) {}
  virtual void Sit(bool) {}
  virtual void Walk(bool) {}
  virtual void BackAway(bool) {}
  virtual void MoveOver() {}
  virtual void Jump() {}
  virtual void JumpDown() {}
  virtual void Roll() {}
  virtual void Roll(float) {}
  virtual void Attack() {}
  virtual void AttackByName(const std::string&, bool) {}
  virtual void PlayerAttack(AttackType, PlayerAttackFormsData::Trigger) {}
  virtual void ComboAttack() {}
  virtual void HealUp() {}
  virtual void Grap() {}
  virtual void CancelGrap() {}
  virtual void Swing() {}
  virtual void SwingDir(bool) {}
  virtual void SwingFlex(bool) {}
  virtual void SwingExit() {}
  virtual void PlayerInteract(EStickInteract) {}
  virtual void ChangeWeapon(bool) {}
  /// Puts it onto the ladder in reach.
  virtual void Climbing(bool isUp);
  virtual void ClimbingAttack(bool) {}
  virtual void ClimbingWall() {}
  /// To a wall or a ring in reach, or takes what lies there; false when there is none.
  bool HoldOn();
  /// For one that isn't in reach yet.
  virtual void ReachOut() {}
  virtual void ClimbingStop() {}
  virtual void Drag() {}
  virtual void DragingDir(bool) {}
  virtual void DragStop() {}
  virtual void PlayAni(int /*ActionStatePlayAni::EPlayAniState*/) {}
  virtual void PlayAni(const std::string&, bool) {}
  virtual void TouchGround() {}
  virtual void PlayStepParticle() {}
  virtual void PlayStepSound() {}
  virtual void HitGroundFinish(Character*) {}
  virtual void DestoryDef(float) {}
  virtual void FinishDef() {}
  virtual void DefBeHit() {}
  virtual void BeginDef(float) {}
  void PushByCollider(bool val) { m_bPushOther = val; }

  // --- what the heroine's controller calls
  void LeftKeeping();
  void LeftOver();
  void RightKeeping();
  void RightOver();
  void UpKeeping();
  void UpOver();
  void DownKeeping();
  void DownOver();
  void InteractionOperate();
  void InteractionKeeping();
  void InteractionOperateOver();
  void Block();

  // --- its parts
  // They are there once it IsReady(); to ask for states, properties or motion before that ends the call with an error.
  ActionStateFSMSystem& ActionStateSystem() const { return *Need(_actionStateSystem.get()); }
  EActionState CurActionState() const { return ActionStateSystem().CurState()->StateID(); }
  template <class T>
  T& State(EActionState id) const {
    return *ActionStateSystem().GetState<T>(id);
  }
  bool HasProperty() const { return _characterProperty != nullptr; }
  CharacterProperty* Property() const { return Need(_characterProperty.get()); }
  BuffSystem* Buff() const { return _buffSystem.get(); }
  AIController* AI() const { return _AIController.get(); }
  ActionPhysics2DEX* ActionPhysicsEx() const { return Need(m_ActionPhysicsEx.Get()); }
  /// A child that is never mirrored.
  Object* NoChangeFaceTran() const { return m_NoChangeObj.Get(); }
  Object* Head() const { return m_Head.Get(); }

  /// What it has in reach of this kind, or none.
  Actor* InReach(EInteractState kind) const;

  bool FaceRight() const { return m_FaceRight; }
  /// True when it had to turn.
  bool FaceToTarget(const Character* target);
  void ChangeTouchType(TouchType type);
  /// Ends what it is doing, so that somebody else can show a clip on it: a state would wait for the end of its own for
  /// ever. False for the dying, who can't.
  bool LeaveOff();
  /// Who has a second skeleton for story scenes, with "Story" in its name, shows that one or the usual one.
  void ShowStoryFigure(bool story);
  void ShakeAni(float amplitude, float time, int times);

  std::string AnimationName(ESpineAni type) const;
  std::string AtkAnimationName(int index) const { return _atkSpineName.at(size_t(index)); }
  int AtkMaxNum() const { return int(_atkSpineName.size()); }
  std::string AtkSkyAnimationName(int index) const { return _atkInSkySpineName.at(size_t(index)); }
  int AtkSkyMaxNum() const { return int(_atkInSkySpineName.size()); }
  std::string DefenceAnimationName(EParryState type) const;

  BehaviorData _behaviorData;
  TouchType m_CurTouchType = TouchType::Walk;
  Camp TheCamp = Camp::Union;
  std::map<EInteractState, Ref<Actor>> _interactStateDic;  // what is in reach, by kind
  std::vector<Ref<Actor>> _triggerList;
  std::vector<std::string> _atkSpineName, _atkInSkySpineName, _defenceSpineName;

  Event<int64_t> AttackFinish;
  Event<EMonsterType, bool> SetTokenStuck;
  Event<int64_t> HurtEnter, HurtFinish, DeadEnter;
  Event<Character*> HitGroundFinishEvent;
  Event<Character*> BeHitEvent;

  bool BeCrit = false;     // the last hit was a critical one
  bool CanBeGrap = false;  // the heroine can grab it
  Ref<CharacterShader> CharShader;
  bool isArmor = false;
  bool m_bSuperArmor = false;
  bool isDefence = false;
  bool CanBePush = false;
  bool IdeaOpen = false;  // a timed choice is on the screen
  bool isTest = false;
  bool CanClimbLadder = false;
  bool IsInChaos = false;
  Ref<Character> ReBoundActor;  // whose attack it has parried
  int DeadBulletID = 0;
  Vector3 AimAtPos{0, 0, 0};  // where its next aimed shot goes
  Key mCurKey{};              // the last horizontal key, A or D

 protected:
  void DelegateDeadTag(int64_t id);

  std::unique_ptr<ActionStateFSMSystem> _actionStateSystem;
  std::unique_ptr<CharacterProperty> _characterProperty;
  std::shared_ptr<BuffSystem> _buffSystem;
  std::shared_ptr<AIController> _AIController;
  Ref<ActionPhysics2DEX> m_ActionPhysicsEx;

 private:
  template <class T>
  T* Need(T* part) const {
    if (!part) NotReady();
    return part;
  }
  [[noreturn]] void NotReady() const;
  void TickShake();
  void PushOther();

  bool m_FaceRight = true;
  bool m_bPushOther = false;
  int m_PhysicsID = 0;  // in PhysicsMgr
  Ref<Object> m_NoChangeObj, m_Head;

  struct Shake {
    float amplitude = 0, time = 0;
    int swings = 0;  // half ones that are left
    int frames = 0;  // left of this one
    float x = 0;     // where the skeleton belongs
  };
  Shake m_Shake;
};
