#pragma once
#include "game/levels/interactables/InteractiveItem.h"

/// Something to pick up or to look into. What she gets is up to its script.
class PackageBox : public InteractiveItem {
 public:
  static PackageBox* CreatePackageBox(const InteractCreateData& data);

  void Init() override;
  void DoEnable() override;
  void DoDisable() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override { OnTriggerStay(other); }
  /// She may still stand at another box as she comes to this one.
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;
  void OnKeyEvent() override;
  void ChangeState(EState state) override;
  void SetState(EState state) override;

 private:
  std::pair<int, int> Gift() const;
  void RunGift(const std::string& script) const;
  void RecordRest() const;
  void ShowIcon();
  void RemoveIcon();

  int m_Taken = 0;  // of its things: she couldn't carry more
  Ref<Object> m_OperateIcon;
};
