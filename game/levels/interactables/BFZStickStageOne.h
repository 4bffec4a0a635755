#pragma once
#include "engine/scene/Task.h"
#include "game/levels/interactables/InteractiveItem.h"

class Image;

/// A prop or a pillar of the Lion's hall. Three hits break it, and stones come down. One with an icon can be pulled
/// down as well, by holding the key; when the last of its group is down, what they held goes with it.
class BFZStickStageOne : public InteractiveItem {
 public:
  // the objects that it tells of its fall
  static constexpr const char* LionName = "BaiFuZhang_100504_75";
  static constexpr const char* StoneDropperName = "QJCrossbowMan_100504_79";

  static BFZStickStageOne* CreateBFZSceneStickTemp(const InteractCreateData& data);

  void Init() override;
  void DoUpdate() override;
  void DoDisable() override;
  void OnAnimationEnd() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(const Ref<Collider>& other) override;

  void ChangeState(EState state) override;
  /// It stays broken when she comes back.
  void SetState(EState state) override;
  void BeHit(float damage) override;
  bool DropsArrows() const override { return IsBroken(); }
  bool IsBroken() const { return State == EState::WaitForDie || State == EState::Die; }

  /// One that isn't active can be neither hit nor pulled.
  void setActive(bool active);

  /// The ring around its key fills, for as long as the pull will take. The hits of a pull are in her clip.
  void ShowHoldAni();
  void StopHoldAni();

 private:
  void ShowIcon();
  void HideIcon();
  Task FillRing(float seconds);
  /// She has it in reach no longer, and stops pulling.
  void LetGo();
  void LieBroken();
  void CheckGroup() const;

  static constexpr int _MaxTimes = 3;        // hits
  static constexpr float m_HoldTime = 1.4f;  // of a whole pull

  bool isShowIcon = false, isActive = false;
  int _CurTimes = 0;  // hits
  Ref<Object> m_OperateIcon;
  Ref<Object> m_IconPosT;  // where the ring is drawn
  Ref<Image> m_HoldIcon;   // the ring, which all pillars share; none while this one doesn't show its key
};
