#pragma once
#include "game/levels/interactables/InteractiveItem.h"
#include "game/levels/markers/TriggerRoot.h"

/// A region of a place that runs scripts: as somebody enters, stays or leaves, or on the heroine's key.
///
/// One that isn't for Always hides itself after the last script that it has, until the next visit. One for OnlyOnce
/// never comes back once she has left it or used its key.
class Trigger : public InteractiveItem, public TriggerScripts {
 public:
  static Trigger* CreateTriggerTemp(const SceneTriggerData& data);
  void InitData(const SceneTriggerData& data) { static_cast<TriggerScripts&>(*this) = data; }

  int GetLayer() const override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerStay(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;
  void OnKeyEvent() override;

  /// Whatever the state: it is gone for good.
  void ChangeState(EState) override;
  void SetState(EState state) override { RestoreOrHide(state); }
  /// A script is about to hide it.
  void RemoveSecneObj();

  /// Every line of its condition holds. Once they have, they aren't asked again.
  bool CheeckCondition();
  /// The icons that scripts have hung on it fade away.
  void RemoveChild();

  void Fields(auto&) {}

 private:
  bool Counts(const Collider* other) const;

  bool m_IsInTrigger = false;
  bool m_IsCondition = false;
  bool StayOK = false;  // the key has had its turn
};
