/*
 * Turns the ids kept in a hit into actors by asking the registry at the time of the call.
 */
#include "game/combat/bullets/AttackData.h"

#include "game/actors/Character.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/bullets/Bullet.h"

Character* AttackData::_hurtCharactor() const { return dynamic_cast<Character*>(_hurtActor.Get()); }

Actor* AttackData::Owner() const { return ActorObjectMgr::Instance().Find(_attackActorID); }

Character* AttackData::FighterBehind(int64_t ownerID) {
  Actor* owner = ActorObjectMgr::Instance().Find(ownerID);
  // Climbs one step only: if the parent belongs to a bullet too, the cast below gives null.
  if (const auto* parent = dynamic_cast<Bullet*>(owner))
    owner = ActorObjectMgr::Instance().Find(parent->BtParam()._ownerID);
  return dynamic_cast<Character*>(owner);
}
