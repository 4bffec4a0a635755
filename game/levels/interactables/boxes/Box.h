#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// A box that the heroine pushes and pulls. Nothing else moves it while it rests; left in the air, it falls.
class Box : public InteractiveItem {
 public:
  static Box* CreateBoxTemp(const InteractCreateData& data) { return CreateWithBox<Box>(data); }

  int GetLayer() const override;
  void Init() override;
  void InOperateRegionEvent(Collider& other) override;
  void OutOperateRegionEvent(const Ref<Collider>& other) override;
  void OnCollisionEnter(Collider& other) override;

  /// For one step of the physics: as it meets the floor it rests again.
  void DragDir(bool isRight) override;
  void DragStop() override;

  /// To where the place has it at first.
  void PutBack();

 private:
  bool HasFloor() const;
  void ShowPrompt(bool show) const;

  bool isDrag = false;
};
