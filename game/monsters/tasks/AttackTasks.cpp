#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/monsters/Ways.h"
#include "game/monsters/tasks/FighterTask.h"
#include "game/script/ScriptMgr.h"

// How trees strike, shoot, charge, guard and dodge.

namespace {

using enum EActionState;

constexpr float SteepShot = 30;  // degrees
constexpr float WallProbeRise = 0.3f;
constexpr float ChargeWallReach = 1;
constexpr float ChargeArrival = 0.3f;
constexpr float EndlessCharge = 100;  // a charge of this length ends at no place

// --- blows

/// Its first attack. It is armoured meanwhile, unless it is of those that every hit stops.
struct Attack : StateTask<attack> {
  bool _checkToken = true;
  void Fields(auto& f) { f("_checkToken", _checkToken); }

  void OnStart() override {
    StateTask::OnStart();
    _hasToken = EnemyMgr::Instance().hasToken(Me().ActorParm().ID);
    Tree().Set("AttackSuccess", false);
    if (Self().Get<Monster>()._suppressMonsterType != ESuppressMonsterType::FullSup) Me().isArmor = true;
  }
  TreeStatus OnTick() override {
    if (!Allowed()) return TreeStatus::Failure;
    if (_first && In(attack)) return TreeStatus::Running;  // that is an earlier one, which ends first
    return StateTask::OnTick();
  }
  void OnEnd() override { Me().isArmor = false; }

 protected:
  bool Allowed() const { return _hasToken || !_checkToken; }
  void ClearBoxes() const { ScriptMgr::Instance().ClearAtkSBulletByActorID(Me().ActorParm().ID); }
  void Enter() override {
    ClearBoxes();
    Me().Attack();
  }

 private:
  bool _hasToken = false;
};
TREE_TASK(Attack);

/// Any attack. One with "charge" in its name may go over ledges.
struct AttackByName : Attack {
  Shared<std::string> name;
  bool isLoop = false;
  bool untilSuccess = true;  // otherwise it is tried once, even out of another attack
  Shared<bool> HasShield = true;
  void Fields(auto& f) {
    Attack::Fields(f);
    f("name", name);
    f("isLoop", isLoop);
    f("untilSuccess", untilSuccess);
    f("HasShield", HasShield);
  }

  void OnStart() override {
    Tree().Set("ATKChange", false);
    Attack::OnStart();
    if (IsCharge()) Motion().CanMoveJumpDown = true;
  }
  TreeStatus OnTick() override {
    if (!untilSuccess && _first && Allowed()) {
      Enter();
      if (!In(attack)) return TreeStatus::Failure;
      _first = false;
    }
    return Attack::OnTick();
  }
  void OnEnd() override {
    Attack::OnEnd();
    if (IsCharge()) Motion().CanMoveJumpDown = false;
  }

 private:
  bool IsCharge() const { return name->find("charge") != std::string::npos; }
  void Enter() override {
    if (name.Get() == "W1_chargeAttack_1" || name.Get() == "W1_jumpBack_1") ClearBoxes();
    Me().AttackByName(HasShield ? name.Get() : Replaced(name, "W1", "W2"), isLoop);
    if (IsCharge()) Motion().CanMoveJumpDown = true;  // the end of a run has just taken it back
  }
};
TREE_TASK(AttackByName);

/// Takes aim at her, and says which clip fits: down, level or up.
struct Aiming : FighterTask {
  Shared<std::string> attackName;
  void Fields(auto& f) { f("attackName", attackName); }

  void OnStart() override {
    const Vector2 her(Heroine().Postion()), away = Here() - her;
    const float angle = away.y == 0 ? 0 : Degrees(std::atan(away.y / away.x)) * Side(Me().FaceRight());
    Me().AimAtPos = Vector3(her, 0);
    attackName = angle > SteepShot ? "W1_attack_1_1" : angle < -SteepShot ? "W1_attack_1_3" : "W1_attack_1_2";
  }
};
TREE_TASK(Aiming);

// --- charges

bool WallAhead(const Character& who, float distance) {
  return bool(Physics::Ray(Vector2(who.Postion()) + Vector2(0, WallProbeRise), {Side(who.LocalScale().x > 0), 0},
                           distance, Layers::Mask({"Default", "Floor"})));
}

struct HasWall : FighterCondition {
  Shared<float> Distance;
  void Fields(auto& f) { f("Distance", Distance); }
  bool Holds() override { return WallAhead(Me(), Distance); }
};
TREE_TASK(HasWall);

struct SetChargeDir : FighterTask {
  SharedCharacter target;
  bool dir = false;  // to the left
  void Fields(auto& f) { f("target", target); }
  void OnStart() override { dir = target->Postion().x < Here().x; }
};
TREE_TASK(SetChargeDir);

/// The charge is over: at a wall, which may stun, after its time, with a hit, or "ChargeDistance" beyond its target.
struct CheckChargePos : FighterCondition {
  Shared<bool> isStun, AttackSuccess;
  Shared<float> distance;
  SharedCharacter target;
  SetChargeDir* _task = nullptr;
  Shared<float> maxTime = 2.5f;
  void Fields(auto& f) {
    f("isStun", isStun);
    f("AttackSuccess", AttackSuccess);
    f("distance", distance);
    f("target", target);
    f("_task", _task);
    f("maxTime", maxTime);
  }

  bool Holds() override {
    if (!_task) throw std::runtime_error("it needs the SetChargeDir of its charge as _task");
    if (WallAhead(Me(), ChargeWallReach)) {
      if (isStun && !AttackSuccess) Me().Buff()->addBuff(BuffID::Stun);
      return true;
    }
    if (maxTime <= 0 || timer < maxTime) {
      timer += Time::Delta();
      if (AttackSuccess) return true;
      distance = Tree().Get<float>("ChargeDistance");
      const float left = (target->Postion().x - Here().x) * Side(!_task->dir) + distance;
      if (left >= ChargeArrival || distance == EndlessCharge) return false;
    }
    timer = 0;
    return true;
  }

 private:
  float timer = 0;
};
TREE_TASK(CheckChargePos);

// --- getting out of harm's way

struct Defence : StateTask<monsterDefence> {
  Shared<float> DefTime;
  void Fields(auto& f) { f("DefTime", DefTime); }

  void OnStart() override {
    StateTask::OnStart();
    Me().HitGroundFinishEvent.Remove(&Self().Get<Monster>(), &Monster::DelegateDefMsg);
  }
  void Enter() override { Me().BeginDef(DefTime); }
  void Entered() override { Me().FaceToTarget(&Heroine()); }
};
TREE_TASK(Defence);

struct Roll : StateTask<roll> {
  Shared<float> _time;
  void Fields(auto& f) { f("_time", _time); }
  void Enter() override { Me().Roll(_time); }
};
TREE_TASK(Roll);

/// Backwards, away from her.
struct BackAway : FighterTask {
  float maxTime = 0;
  void Fields(auto& f) { f("maxTime", maxTime); }

  void OnStart() override { time = 0; }
  TreeStatus OnTick() override {
    if (time > maxTime) {
      Me().MoveOver();
      return TreeStatus::Success;
    }
    time += Time::Delta();
    const bool right = Here().x >= Heroine().Postion().x;
    if (Ways::IsAbyss(Me(), right))
      Me().MoveOver();
    else
      Me().BackAway(right);
    return TreeStatus::Running;
  }

 private:
  float time = 0;
};
TREE_TASK(BackAway);

}
