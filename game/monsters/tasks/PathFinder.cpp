#include <glm/geometric.hpp>

#include "engine/scene/Layers.h"
#include "engine/scene/Time.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/monsters/Ways.h"
#include "game/monsters/tasks/FighterTask.h"

namespace {

using enum EActionState;

constexpr float Thinning = 0.3f;  // points that lie closer are one
constexpr float Arrival = 0.5f;
constexpr float DeadZone = 0.3f;
constexpr float ProbeRise = 0.5f;
constexpr float FloorProbe = 0.8f, PlatformProbe = 2.51f;
constexpr float JumpUpRise = 0.5f, JumpUpAside = 0.1f;
constexpr Vector2 LadderAttackReach{1, 2};
constexpr float LadderStep = 0.3f;
constexpr float LadderLeap = 2;  // she is so far below and aside
constexpr float LeapSpeed = 5;
constexpr int RareTaunt = 20;  // of a hundred

/// Follows the shortest way to its target: over slopes, up ladders, through platforms and across gaps. Without a way it
/// stands and jeers. It never ends by arriving, only by its time.
class PathFinder : public FighterTask {
 public:
  Shared<float> time;  // 0: for ever
  Shared<float> distance;
  Shared<bool> hasPath;  // it has had one
  SharedTransform target;
  Shared<float> TimeFind;  // between two plans
  Shared<bool> isWalk;
  void Fields(auto& f) {
    f("time", time);
    f("distance", distance);
    f("hasPath", hasPath);
    f("target", target);
    f("TimeFind", TimeFind);
    f("isWalk", isWalk);
  }

  void OnStart() override {
    timer = scriptTimer = 0;
    if (Heroine().ActionPhysicsEx()->_IsGrounded || path.empty()) setPath();
    isCheck = true;
  }

  TreeStatus OnTick() override {
    if (time != 0 && (scriptTimer += Time::Delta()) >= time) {
      Me().MoveOver();
      return TreeStatus::Success;
    }
    Replan();
    if (path.empty()) {
      if (Grounded()) Jeer();
      return TreeStatus::Running;
    }
    hasPath = true;
    if (Me().InReach(EInteractState::InLadder)) UseLadder();
    if (Grounded() && !In(jump) && !In(climbing)) Follow();
    return TreeStatus::Running;
  }

  void setPath() {
    Ways::FindPath(Here(), target->Position(), path);
    if (path.empty()) return;
    // where something begins is never left out
    size_t kept = 0;
    for (size_t i = 1; i < path.size(); ++i) {
      if (path[kept].move != NavMove::Walk || glm::distance(path[i].at, path[kept].at) >= Thinning)
        path[++kept] = path[i];
      else if (path[i].move != NavMove::Walk)
        path[kept] = path[i];
    }
    path.resize(kept + 1);
  }

 private:
  /// At each landing, and from time to time unless one of the two is flying through the air.
  void Replan() {
    if (Grounded() && !isGround_last) setPath();
    isGround_last = Grounded();
    const auto holdsOn = [](const Character& who) {
      return who.ActionPhysicsEx()->_IsGrounded || who.CurActionState() == climbing;
    };
    if (timer >= TimeFind && holdsOn(Heroine()) && holdsOn(Me())) {
      setPath();
      timer = 0;
      isCheck = true;
    } else {
      timer += Time::Delta();
    }
  }

  void Jeer() const {
    if (ToolMath::ran(0, 100) < RareTaunt) return Taunt();
    if (!In(playAni)) Me().MoveOver();
    Me().PlayAni("W1_sneer_2", false);
  }

  /// Whether the next two points both lie this way: up for 1, down for −1.
  bool Leads(float way) const {
    const auto first = path.begin() + (path.size() > 1), last = path.begin() + std::min(std::ssize(path), ptrdiff_t(3));
    return std::all_of(first, last, [&](const NavPoint& point) { return (point.at.y - Here().y) * way > LadderStep; });
  }

  void UseLadder() {
    using SubState = ActionStateClimbing::SubState;
    const SubState doing = Me().State<ActionStateClimbing>(climbing).getCurState();
    if (doing == SubState::climbingAttackUp || doing == SubState::climbingAttackDown) return;
    const Vector2 gap = Vector2(target->Position()) - Here();
    const bool wayIsHere = path[0].move == NavMove::Climb || (path.size() > 1 && path[1].move == NavMove::Climb);

    if (In(climbing) && gap.y != 0 && std::abs(gap.x) <= LadderAttackReach.x &&
        std::abs(gap.y) <= LadderAttackReach.y) {
      Me().ClimbingAttack(gap.y > 0);
    } else if (Leads(1) && wayIsHere) {
      Me().Climbing(true);
    } else if (gap.y < -LadderLeap && std::abs(gap.x) > LadderLeap && doing != SubState::none) {
      Me().FaceToTarget(&Heroine());
      Me()._behaviorData.MoveSpeed = LeapSpeed;
      Me().Jump();
    } else if (Leads(-1) && gap.y < 0 && !In(jump)) {
      Me().Climbing(false);
    } else if (In(climbing) && (doing == SubState::none || doing == SubState::climbingIdle)) {
      Me().Climbing(true);  // no way leads along it: he gets off at the top
    }
  }

  void Follow() {
    const float x = Here().x;
    // the stretch that is simply walked, up to the first point at which something else begins
    const size_t stretch = size_t(
        std::find_if(path.begin(), path.end() - 1, [](const NavPoint& point) { return point.move != NavMove::Walk; }) -
        path.begin());
    const NavPoint& end = path[stretch];
    const float toEnd = end.at.x - x;
    const float tolerance = end.move == NavMove::JumpUp ? JumpUpAside : DeadZone;
    if (end.move != NavMove::Walk && stretch <= 2 && std::abs(end.at.y - Here().y) < 2 * Arrival) {
      const Vector2 next = path[stretch + 1].at;
      const bool overTheEnd = end.move == NavMove::Fall || end.move == NavMove::Climb;
      if (overTheEnd) return Go(next.x > x, 0);
      if (std::abs(toEnd) <= tolerance) return TakeOff(end.move, next);
      return Go(toEnd > 0, std::abs(toEnd));
    }

    if (stretch >= 3) {
      const auto [left, right] = std::minmax(path[1].at.x, path[2].at.x);
      if (x >= left && x <= right)
        path.erase(path.begin());
      else
        Go(x < left, std::abs(toEnd));
    } else if (std::abs(path[0].at.x - x) > DeadZone) {
      Go(path[0].at.x > x, std::abs(toEnd));
    }
    if (path[0].move == NavMove::Walk && glm::distance(path[0].at, Here()) < Arrival) path.erase(path.begin());
  }

  /// Once for each plan it looks whether a wall has come to stand in its way.
  void Go(bool right, float stretch) {
    if (std::exchange(isCheck, false) && stretch > 0 && Ways::WallAhead(Me(), right, stretch)) Taunt();
    if (isWalk)
      Me().Walk(right);
    else
      Me().Run(right);
  }

  void TakeOff(NavMove move, Vector2 landing) {
    if (In(fall) || In(playAni)) return;  // it is still landing, or turning
    const Vector2 gap = landing - Here();
    Me().MoveOver();
    if (move == NavMove::Drop) {
      if (!Probe({0, -1}, FloorProbe, Layers::Mask({"Floor"}))) Me().JumpDown();
    } else if (move == NavMove::JumpUp) {
      if (gap.y > JumpUpRise && canJump()) Me().Jump();
    } else if (In(stand)) {
      // just fast enough to come down there
      const NavWalker me{.gravity = -Physics::Gravity().y * Motion().OrgGravityScale(),
                         .jumpSpeed = ActionStateJump::JumpSpeed};
      Me().SetActorFace(gap.x > 0);
      Me()._behaviorData.MoveSpeed = std::abs(gap.x) / me.FlightTime(gap.y).value_or(1);
      Me().Jump();
    }
  }

  bool Probe(Vector2 direction, float length, unsigned layers) const {
    return bool(Physics::Ray(Here() + Vector2(0, ProbeRise), direction, length, layers));
  }
  bool canJump() const { return Probe({0, 1}, PlatformProbe, Motion().WhatIsGround); }

  std::vector<NavPoint> path;  // nearest first
  bool isGround_last = true;
  float timer = 0;        // since the last plan
  float scriptTimer = 0;  // since its start
  bool isCheck = false;   // the look for a wall is still due
};
TREE_TASK(PathFinder);

/// A leap the way it looks, after which its way is planned anew. Fails when it doesn't come to one.
struct Jump : FighterTask {
  PathFinder* _pf = nullptr;
  void Fields(auto& f) { f("_pf", _pf); }

  void OnStart() override {
    if (!Grounded()) return;
    Me()._behaviorData.MoveSpeed = LeapSpeed;
    Me().Jump();
  }
  TreeStatus OnTick() override {
    const bool landed = Finished(jump) && Finished(fall);
    if (!landed && (In(jump) || In(fall))) {
      Me()._behaviorData.MoveSpeed = LeapSpeed;
      return TreeStatus::Running;
    }
    if (_pf) _pf->setPath();
    return landed ? TreeStatus::Success : TreeStatus::Failure;
  }
};
TREE_TASK(Jump);

}
