#pragma once
#include "game/actors/Character.h"

class FloorEffect;
class PlayerPhysics2D;

struct PlayerParam : CharacterParam {};

/// A fighter that a player steers: its verbs become the states that are made for players.
class Player : public Character {
 public:
  int GetLayer() const override;
  void Init() override;
  void DoUpdate() override;
  void InitActionStateSystem() override;
  void InitProperty() override;
  void InitPhysics() override;

  void BeHit(float damage, bool isCrit) override;
  void Suffer(float damage, bool isCrit) override;
  bool Run(bool isRight) override;
  void Horizontal(bool isRight) override;
  void Vertical(bool isUp) override;
  void Sit(bool isOver) override;
  void Walk(bool isRight) override;
  void MoveOver() override;
  void Jump() override;
  void JumpDown() override;
  using Character::Roll;
  void Roll() override;
  void PlayerAttack(AttackType type, PlayerAttackFormsData::Trigger trigger) override;
  void HealUp() override;
  void Grap() override;
  void Swing() override;
  void SwingDir(bool isRight) override;
  void SwingExit() override;
  void PlayerInteract(EStickInteract state) override;
  void ChangeWeapon(bool forward) override;
  void Climbing(bool isUp) override;
  void ClimbingWall() override;
  void ReachOut() override;
  void ClimbingStop() override;
  void Drag() override;
  void DragingDir(bool isRight) override;
  void DragStop() override;
  void TouchGround() override;
  void PlayStepParticle() override;
  void PlayStepSound() override;
  void HitGroundFinish(Character* character) override;

  virtual void OnChangeWeapon() {}

  /// Leaps onto the nearest monster that one of the player's marked shots has hit.
  void CatchMonster(float time);
  void RecoverGravity();

  PlayerPhysics2D& PlayerPhysics() const;

  /// Nothing that was asked for still comes: she is struck, or held, or somewhere else.
  void ForgetPress();
  /// Something that she can't do yet waits.
  bool IsAsked() const { return m_Press.Answer != nullptr; }

  /// Hears a landing in place of the jump state, when it comes while something is shown.
  Callback<> ShowTouchGround;

 private:
  /// A press, and the directions typed with it. What she can't do yet she tries again in each frame.
  struct Press {
    bool (Player::*Answer)() = nullptr;  // false while she can't
    float Patience = 0;                  // seconds that are left
    AttackType Weapon = AttackType::None;
    std::string Directions = {};
    bool HoldsDown = false;  // though it isn't among those
  };
  void Ask(Press press);
  void TryPress();
  void TickPress();
  bool JumpNow();
  bool DropNow();
  bool RollNow();
  bool HealUpNow();
  bool StrikeNow();
  bool Strike(AttackType type, PlayerAttackFormsData::Trigger trigger);
  bool IsStriking() const;
  bool HoldsDown() const;
  bool WillSit() const;
  bool IsOnPlank() const;

  void initAI();
  bool IsLimited() const;
  void GroundBoundary();
  void DelegateHurt(int64_t id);
  void DelegateMCDead(int64_t id);
  const FloorEffect* Floor();

  Ref<FloorEffect> CurFloorData;
  Press m_Press;          // the newest one
  int64_t m_DownAt = -9;  // the latest frame in which down was held
};
