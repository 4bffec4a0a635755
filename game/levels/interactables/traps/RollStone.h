#pragma once
#include <optional>

#include "game/levels/interactables/InteractiveItem.h"

class Bullet;

/// A boulder on a slope. Once something has switched it on it rolls, and hurts whom it meets, until it meets a wall.
/// There it comes to rest, and can be stood on: its child "Step".
class RollStone : public InteractiveItem {
 public:
  static RollStone* CreateRollStoneTemp(const InteractCreateData& data);

  int GetLayer() const override;
  void DoUpdate() override;
  void DoDisable() override;
  void OnAnimationEnd() override;
  void OnCollisionEnter(Collider& other) override;
  void ChangeState(EState state) override;
  void SetState(EState state) override { RestoreOrHide(state); }

 private:
  void CreateBullet();
  void EndHitBox();
  void Hold(bool hold);
  void Rest();

  bool m_Rests = false;
  Ref<Bullet> m_Bullet;
  std::optional<Vector2> m_HeldVelocity;  // while a menu is open
};
