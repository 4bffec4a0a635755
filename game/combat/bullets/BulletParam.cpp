/*
 * Fills a new parameter block from a template and its owner; the caller still adds shape, effects
 * and the like before a bullet is made from it.
 */
#include "game/combat/bullets/BulletParam.h"

#include "game/actors/Actor.h"

std::shared_ptr<BulletParam> BulletParam::From(const BulletBaseData& data, const Actor& owner) {
  auto parm = std::make_shared<BulletParam>();
  parm->AssetID = data.ID();
  parm->_postion = owner.Postion();
  parm->_ownerID = owner.ActorParm().ID;
  parm->_ownerLayer = owner.GetLayer();
  // To spare others as well, add to this list; assigning a new one would drop the owner.
  parm->_immuneID = {parm->_ownerID};
  parm->_disappearTime = data.DisappearTime();
  parm->_weaponType = data.WeaponType();
  parm->_attach = data.Attach();
  parm->_control = data.Control();
  parm->_hitGround = data.HitGround();
  parm->_tag = data.Tag();
  parm->_rebound = data.Rebound();
  parm->_ignoreSuperArmor = data.IgnoreSuperArmor();
  parm->_attackUp = data.AttackUp();
  parm->_ignoreInvincible = data.IgnoreInvincible();
  return parm;
}
