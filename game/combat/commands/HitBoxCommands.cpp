#include <glm/geometric.hpp>

#include "engine/physics/Physics.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/combat/bullets/Bullet.h"
#include "game/monsters/EnemyMgr.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/tables/BaseDataMananger.h"

// The lines that make hit boxes. They stand in the event tables of fighters and of effects, and in "addBullet". A BOX
// is bottom,top,near,far from the feet of who looks to the right; ID is a bullet template; LOOK is an effect that flies
// along, or nothing; angles are degrees upwards from where the owner looks.
//
//   atkBulletBox(this,BOX,ID)                                      stands for its template's time
//   atkBulletFlyBox(this,BOX,speed,angle,gravity,ID,LOOK,x,y)      flies from x ahead and y up until an effect ends it
//   atkBulletFlyBoxToTarget(this,BOX,speed,-1,gravity,ID,LOOK,x,y) at her feet; from here on x is to the right
//   atkBulletFlyBoxToPos(this,BOX,speed,-1,gravity,ID,LOOK,x,y)    at what the owner has aimed at
//   atkBulletCurveToTarget(this,BOX,speed,gravity,ID,LOOK,x,y)     is thrown so that it lands there
//   atkBulletFlyBox_Trap(this,BOX,speed,0,gravity,ID,LOOK,x,y)     out of the bottom of a trap, however that is turned
//   atkBulletFlyCircle(this,0,0,radius,speed,angle,gravity,0,ID)   flies for a second
//   appointBullet(this,EnemyInCamera,ID)                           hits all in sight; or EnemyInCameraBefore
//
//   atk_frame(this,ID,slot,frames)         the outline "BoundingBox_<slot>" of the owner, for frames of 1/60 s
//   atk_S(this,ID,index[,slot])            the same until atk_E(this,ID,index), or until the owner is interrupted
//   atkEffect_frame(this,ID,slot,frames[,hitsOwner]), atk_S_Effect(this,ID,index[,slot])   an outline of the effect

namespace {

using BulletType = BulletParam::BulletType;
constexpr float Aimed = -1;  // in place of an angle

float SideOf(const Actor& owner) { return owner.LocalScale().x > 0 ? 1.0f : -1.0f; }

/// A bullet that is being put together. It is false when there is no owner or no template.
struct Shot {
  /// A fighter fires from its feet. A hit fires for the fighter behind it, from the victim's.
  template <class T = Character>
  static Shot By(const ScriptCaller& caller, int id) {
    Actor* owner = caller.As<T>();
    const AttackData* hit = caller.As<AttackData>();
    if (hit) owner = dynamic_cast<Character*>(hit->Owner());
    if (!owner || id == 0) return {};
    const BulletBaseData* data = BaseDataMananger::Instance().GetBulletData(id);
    if (!data) {
      Log::Error("{}: there is no bullet {}", owner->Name(), id);
      return {};
    }
    const Shot shot{owner, BulletParam::From(*data, *owner)};
    if (hit) shot->_postion = hit->_hurtActor ? hit->_hurtActor->Postion() : hit->_hurtPos;
    return shot;
  }

  explicit operator bool() const { return owner; }
  BulletParam* operator->() const { return parm.get(); }
  Bullet* Fire() const { return ScriptMgr::CreateBulletObj(parm); }
  Vector3 AimAtPos() const { return static_cast<const Character*>(owner)->AimAtPos; }

  Actor* owner = nullptr;
  std::shared_ptr<BulletParam> parm;
};

// --- boxes that stand and fly

void GetBulletBox(const Shot& shot, const ScriptParams& param, float side) {
  const Vector2 one(param.Float(3), param.Float(1)), other(param.Float(4), param.Float(2));
  shot->_shape = EPhysicsShape::rect;
  shot->_size = {glm::abs(other - one), 1};
  shot->_offset = {(one + other) / 2.0f * Vector2(side, 1), 0};
}

/// What flying boxes have in common. Their gravity is the argument with this number; look and start come after the id.
void Fly(const Shot& shot, const ScriptParams& param, size_t gravity, float startSide = 1) {
  shot->_speed = param.Float(5);
  shot->_gravityScale = param.Float(gravity);
  shot->_spineAsset = param.Text(gravity + 2);
  shot->_postion += Vector3(param.Float(gravity + 3) * startSide, param.Float(gravity + 4), 0);
  shot->_notTick = true;
}

/// Of the line along this way. A shot at something behind its owner leaves forwards.
float AngleOf(Vector2 way, const Actor& owner) {
  return way == Vector2(0, 0) ? 0 : Degrees(std::atan(way.y / way.x)) * SideOf(owner);
}

bool CreateBullet(const ScriptCaller& caller, const ScriptParams& param) {
  const int id = param.Int(5);
  if (const Shot shot = Shot::By(caller, id)) {
    GetBulletBox(shot, param, SideOf(*shot.owner));
    shot.Fire();
  }
  return id != 0;
}

bool CreateFlyBullet(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = Shot::By(caller, param.Int(8))) {
    GetBulletBox(shot, param, SideOf(*shot.owner));
    Fly(shot, param, 7, SideOf(*shot.owner));
    shot->_angle = param.Float(6);
    Bullet* bullet = shot.Fire();
    if (bullet && caller.As<Character>() == MyPlayer::Instance()) bullet->MeetWhoIsTooNear();
  }
  return true;
}

void FireAt(const Shot& shot, const ScriptParams& param, Vector3 target) {
  GetBulletBox(shot, param, SideOf(*shot.owner));
  Fly(shot, param, 7);
  shot->_angle = param.Float(6);
  if (shot->_angle == Aimed) shot->_angle = AngleOf(Vector2(shot->_postion - target), *shot.owner);
  shot.Fire();
}

bool CreateFlyBulletToTarget(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = Shot::By(caller, param.Int(8))) FireAt(shot, param, MyPlayer::Instance()->Postion());
  return true;
}

bool CreateFlyBulletToPos(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = Shot::By(caller, param.Int(8))) FireAt(shot, param, shot.AimAtPos());
  return true;
}

/// The speed says how long it is under way. The throw is reckoned from the feet, wherever it then starts.
bool CreateCurveBullet(const ScriptCaller& caller, const ScriptParams& param) {
  const Shot shot = Shot::By(caller, param.Int(7));
  if (!shot) return true;
  const Vector3 way = shot.AimAtPos() - shot->_postion;
  GetBulletBox(shot, param, SideOf(*shot.owner));
  Fly(shot, param, 6);
  const float time = glm::length(way) / shot->_speed, gravity = -Physics::Gravity().y * shot->_gravityScale;
  Vector2 velocity = Vector2(way) / time + Vector2(0, gravity * time / 2);
  if (!std::isfinite(glm::length(velocity))) velocity = {0, 0};  // no way or no speed: it just drops
  shot->_speed = glm::length(velocity);
  shot->_angle = velocity.x == 0 ? std::copysign(90.0f, velocity.y) : AngleOf(velocity, *shot.owner);
  shot.Fire();
  return true;
}

bool CreateTrapFlyBullet(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = Shot::By<Actor>(caller, param.Int(8))) {
    GetBulletBox(shot, param, 1);
    Fly(shot, param, 7);
    shot->_angle = shot.owner->Self().Rotation() - 90;
    shot.Fire();
  }
  return true;
}

bool CreateCirleBullet(const ScriptCaller& caller, const ScriptParams& param) {
  const int id = param.Int(8);
  if (const Shot shot = Shot::By<Actor>(caller, id)) {
    shot->_shape = EPhysicsShape::circle;
    shot->_size.x = param.Float(3);
    shot->_speed = param.Float(4);
    shot->_angle = param.Float(5);
    shot->_gravityScale = param.Float(6);
    shot->_disappearTime = 1;
    shot.Fire();
  }
  return id != 0;
}

/// None of its template's flags count.
bool AppointBullet(const ScriptCaller& caller, const ScriptParams& param) {
  const int id = param.Int(2);
  const auto* owner = caller.As<Character>();
  if (!owner || id == 0) return id != 0;
  auto parm = std::make_shared<BulletParam>();
  parm->AssetID = id;
  parm->_ownerID = owner->ActorParm().ID;
  parm->_postion = owner->Postion();
  parm->_Type = BulletType::Appoint;
  parm->_appointType = ToolBox::GetEnumByValue<BulletParam::AppointEnum>(param.Text(1));
  ScriptMgr::CreateBulletObj(parm);
  return true;
}

// --- boxes on skeletons

/// A box that belongs to a blow: it neither sticks nor waits. On an effect, only that effect's own events can make it.
template <class T>
Shot OnSkeleton(const ScriptCaller& caller, int id, BulletType type) {
  const Shot shot = caller.As<T>() ? Shot::By<T>(caller, id) : Shot();
  if (!shot) return {};
  shot->_Type = type;
  shot->_attach = shot->_control = false;
  if (type == BulletType::BordingBox) return shot;
  const auto& effect = EffectManager::Instance().CurRunScriptSpine;
  if (!effect || !effect->Skeleton()) return {};
  shot->_skAnima = effect->Skeleton();
  return shot;
}

void Sustain(const Shot& shot) {
  auto& sustained = ScriptMgr::Instance().m_AtkSList;
  Bullet* bullet = shot.Fire();
  if (bullet && std::find(sustained.begin(), sustained.end(), bullet) == sustained.end()) sustained.push_back(bullet);
}

template <BulletType Type>
bool AtkBulletWithFrame(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = OnSkeleton<Actor>(caller, param.Int(1), Type)) {
    shot->_order = param.Int(2);
    shot->_disappearTime = param.Float(3) / 60;
    if (Type == BulletType::BordingBoxBySpine && param.Count() > 4 && param.Bool(4)) shot->_immuneID.clear();
    Sustain(shot);
  }
  return false;
}

template <BulletType Type>
bool AtkBulletStart(const ScriptCaller& caller, const ScriptParams& param) {
  if (const Shot shot = OnSkeleton<Character>(caller, param.Int(1), Type)) {
    shot->_index = param.Int(2);
    shot->_order = param.Count() > 3 ? param.Int(3) : 1;
    shot->_notTick = true;
    Sustain(shot);
  }
  return false;
}

// --- boxes that live

bool AtkBulletEnd(const ScriptCaller& caller, const ScriptParams& param) {
  const auto* owner = caller.As<Actor>();
  if (Bullet* bullet = owner ? Bullet::GetBullet(owner->ActorParm().ID, param.Int(1), param.Int(2)) : nullptr)
    bullet->DestroyBullet();
  return false;
}

bool ControlBullet(const ScriptCaller& caller, const ScriptParams&) {
  if (const auto* owner = caller.As<Character>())
    for (const Ref<Bullet>& bullet : Bullet::GetControlBullet(owner->ActorParm().ID))
      if (bullet) bullet->TriggerControlEffect();
  return false;
}

/// A drill waits until she plays these clips in one attack and hits with all of these templates on the way.
void AwaitAttack(const std::string& clips, const std::vector<int>& bullets, EGuideMsg done) {
  Bullet::ClearTriggerBlt();
  Bullet::SavePlayerBlt(true);
  MyPlayer::Instance()->State<ActionStatePlayerAttack>(EActionState::playerAttack).SetTargetAtkId(clips, [=] {
    if (!Bullet::CheckTriggerBltIds(bullets)) return AwaitAttack(clips, bullets, done);
    Bullet::SavePlayerBlt(false);
    GameGuideMgr::Instance().SendMessage(done);
  });
}

bool SetAtkTargert(const ScriptCaller&, const ScriptParams& param) {
  const std::string ids = param.Text(1);
  std::vector<int> bullets;
  if (!ids.empty())
    for (const auto id : Split(ids, ';'))
      if (!FromText(id, bullets.emplace_back())) throw std::runtime_error(fmt::format("\"{}\" is no bullet's id", id));
  AwaitAttack(param.Text(0), bullets, ToolBox::GetEnumByValue<EGuideMsg>(param.Text(2)));
  return false;
}

bool OutputBulletLog(const ScriptCaller&, const ScriptParams& param) {
  EnemyMgr::Instance().outputBulletLog = param.Bool(0);
  return false;
}

const bool hitBoxCommandsRegistered =
    ScriptMgr::Register({{"atkBulletBox", CreateBullet},
                         {"atkBulletFlyBox", CreateFlyBullet},
                         {"atkBulletFlyBoxToTarget", CreateFlyBulletToTarget},
                         {"atkBulletFlyBoxToPos", CreateFlyBulletToPos},
                         {"atkBulletCurveToTarget", CreateCurveBullet},
                         {"atkBulletFlyBox_Trap", CreateTrapFlyBullet},
                         {"atkBulletFlyCircle", CreateCirleBullet},
                         {"appointBullet", AppointBullet},
                         {"atk_frame", AtkBulletWithFrame<BulletType::BordingBox>},
                         {"atkEffect_frame", AtkBulletWithFrame<BulletType::BordingBoxBySpine>},
                         {"atk_S", AtkBulletStart<BulletType::BordingBox>},
                         {"atk_S_Effect", AtkBulletStart<BulletType::BordingBoxBySpine>},
                         {"atk_E", AtkBulletEnd},
                         {"controlBullet", ControlBullet},
                         {"setAtkTarget", SetAtkTargert},
                         {"outputBulletLog", OutputBulletLog}});

}

void ScriptMgr::ClearAtkSBulletByActorID(int64_t id) {
  for (const Ref<Bullet>& bullet : std::vector(m_AtkSList))
    if (bullet && bullet->BtParam()._ownerID == id) bullet->DestroyBullet();
}

void ScriptMgr::RemoveAtkSBulletByBullet(const Bullet* bullet) {
  std::erase_if(m_AtkSList, [&](const Ref<Bullet>& other) { return !other || other == bullet; });
}
