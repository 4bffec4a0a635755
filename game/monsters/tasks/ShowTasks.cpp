#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/monsters/tasks/FighterTask.h"

// What trees have a monster show: entrances, turns, taunts, any clip, or nothing at all.

TREE_VARIABLE(animation, ActionStatePlayAni::EPlayAniState);

namespace {

using enum EActionState;
using EPlayAniState = ActionStatePlayAni::EPlayAniState;

constexpr float LongestTurn = 3;  // seconds

void ShowFigure(const Object& fighter, bool shown) {
  if (auto* figure = fighter.TryGetBelow<Skeleton>()) figure->SetEnabled(shown);
}

// --- clips

struct PlayAni : FighterTask {
  SharedAnimationName AniName;
  Shared<std::string> name;  // of a custom one
  Shared<bool> isLoop;
  void Fields(auto& f) {
    f("AniName", AniName);
    f("name", name);
    f("isLoop", isLoop);
  }

  void OnWake() override { Me().MoveOver(); }
  void OnStart() override { _first = true; }
  TreeStatus OnTick() override {
    if (_first) AniName == EPlayAniState::custom ? Me().PlayAni(name, isLoop) : Me().PlayAni(int(AniName.Get()));
    if (In(playAni)) _first = false;
    return DoneIf(Finished(playAni));
  }

 private:
  bool _first = false;
};
TREE_TASK(PlayAni);

/// The pause after an attack: it taunts her if it has hit.
struct SneerOrIdle : FighterTask {
  Shared<bool> CanSneer, AttackSuccess;
  float maxTime = 1.5f;
  void Fields(auto& f) {
    f("CanSneer", CanSneer);
    f("AttackSuccess", AttackSuccess);
    f("maxTime", maxTime);
  }

  void OnStart() override {
    isSneer = CanSneer && AttackSuccess;
    AttackSuccess = false;
    _first = true;
    time = 0;
  }
  TreeStatus OnTick() override {
    if (!isSneer) return DoneIf((time += Time::Delta()) >= maxTime);
    if (_first && !In(playAni)) {
      Taunt();
      if (!In(playAni)) return TreeStatus::Failure;
      _first = false;
    }
    if (Finished(playAni)) AttackSuccess = false;
    return DoneIf(Finished(playAni));
  }

 private:
  bool isSneer = false, _first = false;
  float time = 0;
};
TREE_TASK(SneerOrIdle);

struct Hide : FighterTask {
  Shared<bool> isHide = true, isNoHurt = true, isNoHPBar = true;
  void Fields(auto& f) {
    f("isHide", isHide);
    f("isNoHurt", isNoHurt);
    f("isNoHPBar", isNoHPBar);
  }

  void OnStart() override {
    if (isHide) ShowFigure(Self(), false);
    if (isNoHPBar) ToolBox::SetActiveSafe(Self().TryChild("HPBar"), false);
    if (isNoHurt) Me().ActorParm()._state = ActorState::Invincible;
  }
};
TREE_TASK(Hide);

// --- entrances

/// Begins the fight if there is none. A clip with "_1" in its name comes without a shadow.
struct Entrance : FighterTask {
  Shared<std::string> name;
  void Fields(auto& f) { f("name", name); }

  void OnStart() override {
    EnemyMgr::Instance().SetInFight(true);
    _first = true;
  }

 protected:
  void Appear() {
    ShowFigure(Self(), true);
    Self().Get<Monster>().ReadyHPBar();
    Me().PlayAni(name, false);
    if (name->find("_1") != std::string::npos) ToolBox::SetActiveSafe(Self().TryChild("Shadow(Clone)"), false);
    MarkUnfinished(playAni);
    _first = !In(playAni);
  }
  /// From here on it can be seen and hit.
  void Arrive() const {
    Me().ActorParm()._state = ActorState::Normal;
    ShowFigure(Self(), true);
    ToolBox::SetActiveSafe(Self().TryChild("Shadow(Clone)"), true);
  }

  bool _first = false;
  bool _inBattle = false;  // it wasn't in the fight before
};

/// On the ground, turned to her. For one who is in the fight already, it is over at once.
struct IntoFight : Entrance {
  void OnStart() override {
    Entrance::OnStart();
    _inBattle = EnemyMgr::Instance().appendObj(Me());
    Me().MoveOver();
  }
  TreeStatus OnTick() override {
    if (!_inBattle) return TreeStatus::Success;
    if (_first && Grounded()) {
      Appear();
      if (!_first) Me().FaceToTarget(&Heroine());
    }
    return DoneIf(!_first && Finished(playAni));
  }
  void OnEnd() override {
    if (!_inBattle) return;
    if (_first) Self().Get<Monster>().ReadyHPBar();
    Arrive();
  }
};
TREE_TASK(IntoFight);

/// Wherever it is, also in the air. Gravity stays off afterwards.
struct SpecialIntoFight : Entrance {
  bool isEnemy = false;  // otherwise the fight doesn't wait for its death
  bool usePhysics = true, recoverPhyEnd = false;
  void Fields(auto& f) {
    Entrance::Fields(f);
    f("isEnemy", isEnemy);
    f("usePhysics", usePhysics);
    f("recoverPhyEnd", recoverPhyEnd);
  }

  void OnStart() override {
    Entrance::OnStart();
    if (isEnemy) _inBattle = EnemyMgr::Instance().appendObj(Me());
    Motion().EnableGravity(false);
    if (!usePhysics) Hold(true);
  }
  TreeStatus OnTick() override {
    if (isEnemy && !_inBattle) return TreeStatus::Success;
    if (_first) Appear();
    Motion().EnableGravity(false);
    return DoneIf(Finished(playAni));
  }
  void OnEnd() override {
    Arrive();
    if (recoverPhyEnd) Hold(false);
  }

 private:
  void Hold(bool held) const {
    Self().Get<Body>().FreezePosition(false, held);
    Motion().SetEnabled(!held);
  }
};
TREE_TASK(SpecialIntoFight);

// --- where it looks

/// With the clip of a turn.
struct FaceToTarget : FighterTask {
  SharedCharacter target;
  void Fields(auto& f) { f("target", target); }

  void OnStart() override {
    m_time = 0;
    _first = true;
    if (!target) return;
    _isRight = Here().x < target->Postion().x;
    _exit = (Me().LocalScale().x > 0) == _isRight;
  }
  TreeStatus OnTick() override {
    if (_exit) return TreeStatus::Success;
    if (_first) {
      Me().Turn(_isRight);
      MarkUnfinished(playAni);
      _first = !In(playAni);
    }
    if (Finished(playAni)) return TreeStatus::Success;
    if (m_time >= LongestTurn) return TreeStatus::Failure;
    m_time += Time::Delta();
    return TreeStatus::Running;
  }

 private:
  bool _first = false, _exit = false, _isRight = false;
  float m_time = 0;
};
TREE_TASK(FaceToTarget);

/// At once, toward the target or away from it.
struct ChangeFace : FighterTask {
  SharedCharacter target;
  bool isFace = false;
  void Fields(auto& f) {
    f("target", target);
    f("isFace", isFace);
  }
  void OnStart() override { Me().SetActorFace((Here().x <= target->Postion().x) == isFace); }
};
TREE_TASK(ChangeFace);

struct FaceToCenter : FighterTask {
  Shared<Vector2> point;
  void Fields(auto& f) { f("point", point); }
  void OnStart() override { Me().SetActorFace(Here().x <= point->x); }
};
TREE_TASK(FaceToCenter);

}
