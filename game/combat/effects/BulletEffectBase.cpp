/*
 * Keeps one maker function per effect type and builds a bullet's effects with them: MakeAll looks
 * up the template, and Make finds the maker and gives the new effect its own copy of the record. A
 * type has to be registered before the first bullet that uses it is made.
 */
#include "game/combat/effects/BulletEffectBase.h"

#include <map>

#include "game/combat/bullets/Bullet.h"
#include "game/core/Util.h"
#include "game/tables/BaseDataMananger.h"

namespace {

// Built on first use, because effects register from static initialisers in other files, whose
// order isn't fixed.
auto& Classes() {
  static std::map<EBulletEffect, std::shared_ptr<BulletEffectBase> (*)()> classes;
  return classes;
}

}

bool BulletEffectBase::Register(EBulletEffect type, std::shared_ptr<BulletEffectBase> (*make)()) {
  return Classes().emplace(type, make).second;
}

bool BulletEffectBase::MakeAll(BulletParam& btParm) {
  const BulletBaseData* data = BaseDataMananger::Instance().GetBulletData(btParm.AssetID);
  if (!data) {
    Log::Error("there is no bullet {}", btParm.AssetID);
    return false;
  }
  for (const SBulletEffectParam& record : data->EffectParamList())
    if (auto effect = Make(record)) btParm._dicEffects.push_back(std::move(effect));
  return true;
}

std::shared_ptr<BulletEffectBase> BulletEffectBase::Make(const SBulletEffectParam& record) {
  const auto found = Classes().find(record.Type);
  if (found == Classes().end()) return nullptr;
  auto effect = found->second();
  effect->m_Parm = record;
  UtilLog::Log("{}, Init({})", ToText(record.Type), ToText(record.CollideGroup));
  return effect;
}

void BulletEffectBase::Excute(AttackData& atkData) {
  UtilLog::Log("{}, Excute()", ToText(EffectType()));
  // Read beforehand, as the effect may destroy the bullet.
  const int bullet = atkData._bullet->BtParam().AssetID;
  if (!Guard("effect", [&] { OnHit(atkData); })) Log::Error("{} of bullet {} failed", ToText(EffectType()), bullet);
}
