#pragma once
#include "game/levels/interactables/switches/PlateLoad.h"
#include "game/levels/interactables/traps/PlateTrap.h"

/// A trapdoor. While anything is in its region its floor, the child "Step", hangs at a right angle.
class FloorTrap : public PlateTrap {
 public:
  static FloorTrap* CreateFloorTrapTemp(const InteractCreateData& data);

  void Init() override;
  void OnAnimationEnd() override;
  void InOperateRegionEvent(Collider&) override { m_Load.Comes(*this); }
  void OutOperateRegionEvent(const Ref<Collider>&) override { m_Load.Goes(*this); }
  void ChangeState(EState state) override;

 private:
  /// It has each clip for both ways of turning.
  std::string Clip(const char* name) const;
  void Flip(bool open) const;

  PlateLoad m_Load;
};
