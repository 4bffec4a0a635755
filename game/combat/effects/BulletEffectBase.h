#pragma once
#include <memory>

#include "game/combat/BulletBaseData.h"
#include "game/combat/bullets/AttackData.h"

struct BulletParam;

/// Makes the class BtEffect_<type> known, in one line beside it: BULLET_EFFECT(addBuff);
#define BULLET_EFFECT(type) \
  [[maybe_unused]] const bool effect_##type = BulletEffectBase::Register<BtEffect_##type>(EBulletEffect::type)

/// One thing that a bullet does to what it hits. Each bullet has its own, so what an effect counts or changes in its
/// record lasts for that bullet alone.
class BulletEffectBase {
 public:
  using SBulletEffectParam = BulletBaseData::SBulletEffectParam;

  virtual ~BulletEffectBase() = default;

  /// Gives a bullet those of its template's effects that have a class. False, and logged, without such a template.
  static bool MakeAll(BulletParam& btParm);
  /// None for a type without a class.
  static std::shared_ptr<BulletEffectBase> Make(const SBulletEffectParam& record);

  /// An error ends this effect alone.
  void Excute(AttackData& atkData);

  EBulletEffect EffectType() const { return m_Parm.Type; }
  EBulletCollideGroup TargetGroup() const { return m_Parm.CollideGroup; }

  template <class T>
  static bool Register(EBulletEffect type) {
    return Register(type, []() -> std::shared_ptr<BulletEffectBase> { return std::make_shared<T>(); });
  }

 protected:
  virtual void OnHit(AttackData& hit) = 0;

  SBulletEffectParam m_Parm;

 private:
  static bool Register(EBulletEffect type, std::shared_ptr<BulletEffectBase> (*make)());
};
