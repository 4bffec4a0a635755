#pragma once
#include "game/levels/interactables/InteractCreateData.h"

class InteractiveItem;

/// Something that a thing can do besides what its kind does. The thing owns it.
class BaseFunction {
 public:
  explicit BaseFunction(InteractiveItem& parent) : m_Parent(parent) {}
  virtual ~BaseFunction() = default;

  virtual void BeHurt(float /*damage*/) {}
  virtual void DoUpdate() {}

 protected:
  InteractiveItem& m_Parent;
};

/// Counts hits and damage, and tells the thing when it has had enough: WaitForDie. A thing without limits gets BeHurt
/// at every hit instead.
class HurtFunction : public BaseFunction {
 public:
  HurtFunction(InteractiveItem& parent, const SHurtData& data)
      : BaseFunction(parent), m_Data(data), CurHP(data.MaxHp) {}

  void BeHurt(float damage) override;

 private:
  SHurtData m_Data;
  float CurHP;
  int CurTimes = 0;
};
