#pragma once
#include <functional>
#include <optional>

#include "engine/physics/Body.h"
#include "engine/physics/ContactEvents.h"
#include "game/actors/Actor.h"
#include "game/combat/bullets/AttackData.h"
#include "game/combat/bullets/BulletParam.h"

/// A hit box: the arc of a blade as well as an arrow or a falling stone. It meets each actor once, and runs those of
/// its template's effects that are meant for what it met.
///
///   auto parm = BulletParam::From(*BaseDataMananger::Instance().GetBulletData(5001002), *this);
///   parm->_shape = EPhysicsShape::circle;
///   ScriptMgr::CreateBulletObj(parm);
///
/// It ends when its time is up, by an effect, or with the skeleton or the victim that it rides on. The time of a shot
/// runs only once it sticks, and without any it stays; one that nothing stops ends two screens away.
class Bullet : public Actor, public ContactEvents {
 public:
  /// It acts from this call on. Without its owner there is none.
  static Bullet* CreateBullet(std::shared_ptr<BulletParam> btParm);
  void DestroyBullet();

  // --- finding those that live
  static int64_t BuildFindID(int64_t ownID, int64_t assetID, int index);
  /// The lowest that is free, from 1 on.
  static int GetRandomIndexByBullet(int64_t ownID, int64_t assetID);
  static Bullet* GetBullet(int64_t ownID, int64_t assetID, int index);
  static std::vector<Ref<Bullet>> GetControlBullet(int64_t ownID) { return Flagged(ownID, &BulletParam::_control); }
  static std::vector<Ref<Bullet>> GetTagBullet(int64_t ownID) { return Flagged(ownID, &BulletParam::_tag); }

  BulletParam& BtParam() const { return static_cast<BulletParam&>(ActorParm()); }
  /// Whom it met last, if that one is still about.
  Actor* Victim() const;

  /// An arrow of hers begins at the end of her arm, and hits also whoever and whatever is nearer than that.
  void MeetWhoIsTooNear();
  /// Runs all its effects on its last hit, if there was one.
  void TriggerControlEffect();
  /// Runs BombEvent, once.
  void BombBullet();

  // --- which templates the heroine has hit with, noted while a drill wants to know
  static void SavePlayerBlt(bool save);
  static void PushTriggerBlt(int id);
  static bool CheckTriggerBltIds(const std::vector<int>& ids);
  static void ClearTriggerBlt();

  int GetLayer() const override;
  void Init() override;
  /// It is begun by CreateBullet, once it is registered: its first effects may look for it.
  void DoEnable() override {}
  void DoDisable() override;
  void DoUpdate() override;
  void OnTriggerEnter(Collider& other) override;

  std::function<void()> BombEvent;
  std::optional<AttackData> CurAtkData;  // its last hit

 private:
  static std::vector<Ref<Bullet>> Flagged(int64_t ownID, bool BulletParam::*flag);

  void Launch(float side);
  Collider* CreateCollider(float side);
  void RideOn(Skeleton* skeleton);
  void ShowSpine(Actor& owner);
  void TriggerAppoint(const Actor& owner);

  bool Reaches(Actor& actor);
  AttackData& Record(Actor* victim, Vector3 place);
  void Excute(const std::vector<BulletEffectBase*>& effects);
  void ExcuteAll();
  void Hold(bool hold);
  void PutAway();
  void LogContact(std::string_view what, const Actor* other) const;

  Ref<Body> _rigidbody;
  Ref<Collider> _collider;
  std::optional<Vector2> m_HeldVelocity;  // of a shot, behind a menu
  float _curLiveTime = 0;
  bool _hadFollow = false;  // it sticks in something
  bool _isDead = false;
  bool m_InEffects = false;
};
