#include <glm/geometric.hpp>

#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/monsters/tasks/FighterTask.h"
#include "game/script/ScriptMgr.h"

// How trees bring a fighter somewhere without looking for a way: straight on, through the air, or in no time.

namespace {

constexpr float TeleportRise = 0.3f;  // above the ground that it stood on
constexpr float FlightLift = 1.5f;
constexpr const char* Wings = "W1_run";
constexpr float SpecialWalkSpeed = 3, SpecialRunSpeed = 5;

/// Beside the target, or beside a place. Who is hurt or stunned can't.
struct TP : FighterTask {
  SharedCharacter target;
  Shared<Vector2> targetVec;  // 0,0: the target
  bool isFront = false;       // on the side that it comes from; otherwise beyond
  Shared<float> distance;
  Shared<bool> isRelative;
  void Fields(auto& f) {
    f("target", target);
    f("targetVec", targetVec);
    f("isFront", isFront);
    f("distance", distance);
    f("isRelative", isRelative);
  }

  TreeStatus OnTick() override {
    if (In(EActionState::hurt) || In(EActionState::stun)) return TreeStatus::Failure;
    const Vector2 here = Here(), lifted = here + Vector2(0, TeleportRise);
    const bool toTarget = targetVec.Get() == Vector2(0, 0) && target;
    Vector2 newPos = toTarget ? Vector2(target->Postion().x, lifted.y) : targetVec.Get();
    const float lookAt = newPos.x;
    if (!toTarget && isRelative) newPos += lifted;

    const float offset = distance * Side(isFront ? here.x > newPos.x : here.x < newPos.x);
    const bool blocked = bool(Physics::Line(here, newPos + Vector2(offset, 0), Layers::Mask({"Floor"})));
    newPos.x += blocked ? -offset : offset;
    Me().SetPostion({newPos, 0});
    Me().SetActorFace(newPos.x < lookAt);
    return TreeStatus::Success;
  }
};
TREE_TASK(TP);

/// Never ends by itself. In its first flight it keeps its first heading for the time of the lag. Who can fly doesn't
/// mind touching the ground.
struct FlyToTarget : FighterTask {
  float speed = 0, lagTime = 0;
  SharedTransform target;
  void Fields(auto& f) {
    f("speed", speed);
    f("lagTime", lagTime);
    f("target", target);
  }

  void OnWake() override { Self().Get<Monster>().m_Flies = true; }
  void OnStart() override {
    Motion().EnableGravity(false);
    Aim();
  }
  TreeStatus OnTick() override {
    if (In(EActionState::stand) && Me().Animation()->CurAniName() != Wings) Me().Animation()->Play(Wings, true);
    Self().Get<Body>().SetGravityScale(0);
    if (m_time < lagTime)
      m_time += Time::Delta();
    else
      Aim();
    return TreeStatus::Running;
  }

 private:
  void Aim() const {
    const Vector2 gap = Vector2(target->Position()) - Here();
    const float length = glm::length(gap);
    const bool flies = length > 0.001f && speed != 0;
    const Vector2 velocity = flies ? (gap - Vector2(0, FlightLift)) * (speed / length) : Vector2(0, 0);
    Motion().Move(velocity.x);
    Motion().Jump(flies ? velocity.y + FlightLift : 0);
  }

  float m_time = 0;
};
TREE_TASK(FlyToTarget);

// --- the errands that scripts send fighters on

/// Left or right to where the target stood at the start, or to a place, until it is near or the time is up.
struct Errand : FighterTask {
  Shared<float> distance;
  Shared<Vector2> TargetVec;
  SharedTransform target;
  Shared<bool> isWalk;
  Shared<float> time;  // 0: as long as it takes
  Shared<std::string> aniName;
  void Fields(auto& f) {
    f("distance", distance);
    f("TargetVec", TargetVec);
    f("target", target);
    f("isWalk", isWalk);
    f("time", time);
    f("aniName", aniName);
  }

  void OnStart() override {
    timer = 0;
    goal = target ? target->Position().x : TargetVec->x;
    Me().MoveOver();
    Me().SetActorFace(Here().x < goal);
  }

 protected:
  bool IsOver() { return (time != 0 && (timer += Time::Delta()) >= time) || std::abs(Here().x - goal) < distance; }
  bool GoesRight() const { return Here().x <= goal; }

 private:
  float goal = 0, timer = 0;
};

/// Walks or runs, with another clip for that if one is named.
struct MoveTowards : Errand {
  void OnStart() override {
    Errand::OnStart();
    if (!aniName->empty()) oldMoveName = std::exchange(Clip(), aniName.Get());
  }
  TreeStatus OnTick() override {
    if (IsOver()) {
      Me().MoveOver();
      return TreeStatus::Success;
    }
    if (isWalk)
      Me().Walk(GoesRight());
    else
      Me().Run(GoesRight());
    return TreeStatus::Running;
  }
  void OnEnd() override {
    if (!oldMoveName.empty()) Clip() = std::exchange(oldMoveName, {});
  }

 private:
  std::string& Clip() const {
    return Me().ActorParm()._spineName.at(size_t(isWalk ? ESpineAni::Walk : ESpineAni::Run));
  }
  std::string oldMoveName;
};
TREE_TASK(MoveTowards);

/// Is carried along while a clip plays; one with "Story" in its name belongs to the fighter's story figure. Whatever
/// else it has to do, or to suffer, comes first, and has its own clips to its end.
struct SpecilAniMoveTo : Errand {
  TreeStatus OnTick() override {
    if (IsOver()) return TreeStatus::Success;
    if (!In(EActionState::stand)) {
      PutDown();
      return TreeStatus::Running;
    }
    if (!std::exchange(isCarried, true)) {
      if (IsStory()) Me().ShowStoryFigure(true);
      Me().Animation()->Play(aniName, true);
    }
    Me().SetActorFace(GoesRight());
    speed = (isWalk ? SpecialWalkSpeed : SpecialRunSpeed) * Side(Me().FaceRight());
    Motion().Move(speed);
    return TreeStatus::Running;
  }
  void OnEnd() override { PutDown(); }

 private:
  bool IsStory() const { return aniName->find("Story") != std::string::npos; }
  void PutDown() {
    if (!std::exchange(isCarried, false)) return;
    if (Motion().MoveSpeed() == speed) Motion().StopMove();  // otherwise a blow moves it
    if (IsStory()) Me().ShowStoryFigure(false);
    if (In(EActionState::stand)) Me().Animation()->Play(Me().AnimationName(ESpineAni::Idle), true);
  }

  bool isCarried = false;
  float speed = 0;
};
TREE_TASK(SpecilAniMoveTo);

/// Stops.
struct StopIdle : FighterTask {
  void OnStart() override { Me().MoveOver(); }
};
TREE_TASK(StopIdle);

/// The errand is done: a monster gets its own tree back, and the heroine needs none.
struct RecoverLastBT : FighterTask {
  void OnStart() override {
    AIController& ai = *Me().AI();
    if (&Me() == &Heroine()) return ai.pauseAI(false);
    ScriptMgr::Instance().RunScript(
        fmt::format("changeAI({},'{}',{})", Me().ActorParm().ID, ai._lastBTName, ai._lastBTIsLoop));
  }
};
TREE_TASK(RecoverLastBT);

}
