#include "engine/scene/Layers.h"
#include "game/monsters/tasks/FighterTask.h"

// What only the Monkey does: he leaps to a wall, and from there onto her.

namespace {

constexpr float ProbeRise = 0.3f;
constexpr float NearWall = 12.5f;  // to the heroine
constexpr float LongestLeap = 24;
constexpr float PerchDistance = 1.5f;  // from the wall

RayHit WallFrom(Vector2 feet, bool right, float reach) {
  return Physics::Ray(feet + Vector2(0, ProbeRise), {Side(right), 0}, reach, Layers::Mask({"Floor"}));
}

/// The speed that takes him to the right wall in this time, or to the left one when she is near the right one. Without
/// such a wall the speed stays. It holds when he looks that way.
struct BossZWSkill2SetJumpDir : FighterCondition {
  Shared<float> speed, time;
  void Fields(auto& f) {
    f("speed", speed);
    f("time", time);
  }

  void OnStart() override {
    jumpDir = !WallFrom(Heroine().Postion(), true, NearWall);
    const RayHit wall = WallFrom(Here(), jumpDir, LongestLeap);
    if (!wall) return;
    const float perch = wall.collider->Self().Position().x - PerchDistance * Side(jumpDir);
    speed = ActionPhysics2DEX::SpeedFor(perch - Here().x, time);
  }
  bool Holds() override { return Me().FaceRight() == jumpDir; }

 private:
  bool jumpDir = false;  // to the right
};
TREE_TASK(BossZWSkill2SetJumpDir);

/// The speed that takes him to a place in this time.
struct BossZWSkill4 : FighterCondition {
  Shared<float> speed, time;
  Shared<Vector3> targetPos;  // at x 0: where she is
  void Fields(auto& f) {
    f("speed", speed);
    f("time", time);
    f("targetPos", targetPos);
  }

  void OnStart() override {
    const float goal = targetPos->x != 0 ? targetPos->x : Heroine().Postion().x;
    speed = ActionPhysics2DEX::SpeedFor(goal - Here().x, time);
  }
  bool Holds() override { return true; }
};
TREE_TASK(BossZWSkill4);

}
