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
  void Grap() override;
  void Swing() override;
  void SwingDir(bool isRight) override;
  void SwingExit() override;
  void PlayerInteract(EStickInteract state) override;
  void ChangeWeapon(bool forward) override;
  void Climbing(bool isUp) override;
  void ClimbingWall() override;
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

  /// Hears a landing in place of the jump state, when it comes while something is shown.
  Callback<> ShowTouchGround;

 private:
  void initAI();
  bool IsLimited() const;
  void GroundBoundary();
  void DelegateMCDead(int64_t id);
  const FloorEffect* Floor();

  Ref<FloorEffect> CurFloorData;
};
