#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/core/BaseData.h"

/// What a hit can do. Those without a class BtEffect_… are read and do nothing.
enum class EBulletEffect {
  normalDamage,
  realDamage,
  addBuff,
  fastGame,
  disappear,
  shadowBloodFetterDamage,
  crash,
  floating,
  suppress,
  bengSuppress,
  jiSuppress,
  mcFWCounter,
  counterAttack,
  breakDefence,
  destroyShield,
  destroyDef,
  bodyBomb,
  tow,
  poseHit,
  shakeH,
  cameraShake,
  cameraScale,
  playSpineEffect,
  cameraShakeBySwing,
  playAudioEffect,
  addBullet,
  attract,
  magnet,
  weaponDestory,
  followFirst,
  triggerControl
};
ENUM_NAMES(EBulletEffect, normalDamage, realDamage, addBuff, fastGame, disappear, shadowBloodFetterDamage, crash,
           floating, suppress, bengSuppress, jiSuppress, mcFWCounter, counterAttack, breakDefence, destroyShield,
           destroyDef, bodyBomb, tow, poseHit, shakeH, cameraShake, cameraScale, playSpineEffect, cameraShakeBySwing,
           playAudioEffect, addBullet, attract, magnet, weaponDestory, followFirst, triggerControl)

/// Whom an effect is for. Those without a remark are for nobody.
enum class EBulletCollideGroup : int {
  none,
  bullet_non,         // whatever is no actor
  bullet_sword_hit,   // enemies, traps and corpses
  bullet_sword_miss,  // floors and walls
  bullet_flying_hit,
  bullet_flying_miss,
  bullet_arrow,
  bullet_followSword,
  bullet_smoke,
  bullet_magic,
  bullet_grenade,  // whoever lives: the one for traps, which have no enemies
  bullet_grenadeAllCollide,
  bullet_explode,
  bullet_heal,  // the owner and its living allies
  bullet_restitution,
  bullet_enemy_buff,  // living enemies of flesh and blood
  bullet_shield_group,
  bullet_hitall,  // everything, also who guards
  bullet_raise,
  bullet_weapon_destory,  // what can be smashed
  bullet_special,         // what is tagged Special
  bullet_withoutDead      // living enemies
};
ENUM_NAMES(EBulletCollideGroup, none, bullet_non, bullet_sword_hit, bullet_sword_miss, bullet_flying_hit,
           bullet_flying_miss, bullet_arrow, bullet_followSword, bullet_smoke, bullet_magic, bullet_grenade,
           bullet_grenadeAllCollide, bullet_explode, bullet_heal, bullet_restitution, bullet_enemy_buff,
           bullet_shield_group, bullet_hitall, bullet_raise, bullet_weapon_destory, bullet_special, bullet_withoutDead)

enum class EPhysicsShape { actor, chain, thickChain, circle, rect, polygon, upRect };
ENUM_NAMES(EPhysicsShape, actor, chain, thickChain, circle, rect, polygon, upRect)

/// When addBullet runs its line: at the hit, as "disappear" bursts the bullet, or when it is asked to.
enum class CreateMoment { Hit, HitFall, Request };
ENUM_NAMES(CreateMoment, Hit, HitFall, Request)

/// What a kind of hit box does to whom it meets: an element of the table "BulletTemplate". Its shape and its flight
/// come from the command that makes it (commands/HitBoxCommands.cpp).
///
///   <bullet id="1001001" disappearTime="0.1" weapon="DualBlade">
///     <effect type="normalDamage" targets="bullet_withoutDead" damage="1"/>
///     <effect type="suppress" targets="bullet_withoutDead" suppressType="hurt" distance="0.3" time="0.1"/>
///   </bullet>
///   <bullet id="1001002" like="1001001">              the same as one above, but for what it says:
///     <effect type="normalDamage" damage="0.6"/>      of the next effect of this type, targets and flyChange
///     <effect type="addBuff" buffId="106024"/>        there is none there, so it is new, and stands behind that
///   </bullet>
///
/// Its flags: attach, control, hitGround, tag, noRebound, ignoreSuperArmor, attackUp, ignoreInvincible (see
/// BulletParam). Effects act in their order, so damage comes before the sounds and sparks that ask whether it was
/// critical. Their attributes; those with a star must be there:
///
///   normalDamage, realDamage  damage*: times the attacker's own; a trap's is the damage itself
///   suppress          suppressType* (EHurt); distance, time, h: the push and the hop; speed, flyTime, flyCurves: the
///                     flight; angle, speed: the way down; moveToFaceDirection. It acts on who stands; with flyChange
///                     on who flies, falls or lies
///   addBuff           buffId*; time, spaceTime for the rune's bleeding
///   disappear         deadCollide*: with so many hits the bullet ends. Nothing else ends one that flies
///   addBullet         script*: a line, run where the hit is; str* (CreateMoment); counts*: how often at most
///   tow, attract, magnet   time*; speed; slot: a bone of the owner to pull to; pointX, pointY
///   destroyShield, destroyDef   value
///   poseHit           time*: all fighters stand still; shakeH*: how the victim shakes, "(amplitude,time,times)"
///   fastGame          time*, delayTime*, timeScale*
///   cameraShake, cameraShakeBySwing   amplitude*, times*, time*, reduction*
///   cameraScale       scale*, time*, delayTime*, restoreTime*
///   playAudioEffect   Id*: a row of MaterialAudioData
///   playSpineEffect   Id*: rows of MaterialEffectData, "1;2"; isfront
///   weaponDestory     strikes a thing of the level
///   triggerControl    sets off the owner's waiting bullets that have met the same victim
class BulletBaseData : public BaseData {
 public:
  enum b2BodyType { b2_staticBody, b2_kinematicBody, b2_dynamicBody };

  struct PhysicalData {
    EPhysicsShape Shape = EPhysicsShape::actor;
    float Wide = 0, Height = 0, R = 0;
    std::vector<Vector2> Points;
    b2BodyType Rigibody = b2_staticBody;
    float Speed = 0, Angle = 0, GravityScale = 0;
    bool FixRotate = false;
    float Density = 0;
  };

  /// One "effect". Its type says which of the fields mean something.
  struct SBulletEffectParam {
    EBulletEffect Type = EBulletEffect::normalDamage;
    EBulletCollideGroup CollideGroup = EBulletCollideGroup::none;
    float Damage = 0, Decline = 0, DeclineMin = 0, HPCondition = 0, EXTDamage = 0;
    int BuffId = 0, DeadCollide = 0, Lv = 0, SubType = 0, Times = 0;
    std::array<float, 4> P{};
    bool B1 = false, B2 = false, HitProtect = false, IsPose = false, PassWall = false, CloseMinDistance = false;
    float H = 0, Distance = 0, MinDistance = 0, Value = 0, Angle = 0, Speed = 0;
    float Time = 0, HitTime = 0, FlyTime = 0;
    Vector2 Point{0, 0};
    std::string Str{}, Slot{}, Script{};
  };

  void ReadXML(const XmlFile& file, pugi::xml_node node) override;

  float DisappearTime() const { return m_DisappearTime; }
  ::WeaponType WeaponType() const { return m_weaponType; }
  const std::vector<SBulletEffectParam>& EffectParamList() const { return m_EffectParam; }
  bool Attach() const { return m_bAttach; }
  bool Control() const { return m_bControl; }
  bool HitGround() const { return m_bHitGround; }
  bool Tag() const { return m_bTag; }
  bool Rebound() const { return m_bRebound; }
  bool IgnoreSuperArmor() const { return m_ignoreSuperArmor; }
  bool AttackUp() const { return m_AttackUp; }
  bool IgnoreInvincible() const { return m_IgnoreInvincible; }

  // --- a template may say these too; no bullet asks for them
  float Distance() const { return m_Distance; }
  bool Follow() const { return m_bFollow; }
  bool DestroyOnOver() const { return m_bDestroyOnOver; }
  const PhysicalData& mPhysicalData() const { return m_PhysicalData; }

 private:
  float m_DisappearTime = 0, m_Distance = 0;
  bool m_bFollow = false, m_bDestroyOnOver = false;
  PhysicalData m_PhysicalData;
  std::vector<SBulletEffectParam> m_EffectParam;
  ::WeaponType m_weaponType = ::WeaponType::DualBlade;
  bool m_bAttach = false, m_bControl = false, m_bHitGround = false, m_bTag = false, m_bRebound = true;
  bool m_ignoreSuperArmor = false, m_AttackUp = false, m_IgnoreInvincible = false;
};
