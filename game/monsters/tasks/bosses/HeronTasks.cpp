#include "engine/scene/Layers.h"
#include "engine/scene/Task.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/tasks/FighterTask.h"

// What only the Heron does: he dashes past her, and answers a blow that meets his guard.

namespace {

/// The speed that takes him beside her in this time, and his face that way. With a wall there, it is her other side.
struct JLMove : FighterCondition {
  Shared<bool> isBehind;  // beyond her; otherwise either side
  Shared<float> speed, time, distance;
  void Fields(auto& f) {
    f("isBehind", isBehind);
    f("speed", speed);
    f("time", time);
    f("distance", distance);
  }

  void OnStart() override {
    const Vector2 here = Here();
    const float her = Heroine().Postion().x;
    const float offset = distance * Side(isBehind ? her > here.x : ToolMath::ran(0, 99) < 50);
    const bool blocked = bool(Physics::Line(here, {her + offset, here.y}, Layers::Mask({"Default"})));
    speed = ActionPhysics2DEX::SpeedFor(her + (blocked ? -offset : offset) - here.x, time);
    Me().SetActorFace(speed > 0);
  }
  bool Holds() override { return true; }
};
TREE_TASK(JLMove);

/// Whether this speed takes him past her in this time.
struct JLPasses : FighterCondition {
  Shared<float> speed, time;
  void Fields(auto& f) {
    f("speed", speed);
    f("time", time);
  }
  bool Holds() override {
    const float way = Heroine().Postion().x - Here().x;
    return speed * time * Side(way > 0) > std::abs(way);
  }
};
TREE_TASK(JLPasses);

/// Wherever it stands in the tree: a blow that rebounds from his guard ends that, and the tree hears "Rebound".
struct BossJLRebound : FighterTask, Tracked {
  void OnWake() override { Me().BeHitEvent.Add(this, &BossJLRebound::Rebound); }

 private:
  void Rebound(Character* hit) {
    BaseBuff* guard = hit->Buff()->findBuffById(BuffID::Rebound);
    if (!guard) return;
    hit->AI()->sendEvent("Rebound");
    hit->Buff()->removeBuff(guard);
  }
};
TREE_TASK(BossJLRebound);

/// The variable is the opposite of the value for so many seconds, whatever the tree does meanwhile.
struct BossJLSkillCD : TreeTask {
  Shared<bool> isReady;
  Shared<bool> Value = true;
  Shared<float> _CD;
  void Fields(auto& f) {
    f("isReady", isReady);
    f("Value", Value);
    f("_CD", _CD);
  }
  void OnStart() override { CoolDown(Tree(), isReady, Value, _CD); }

  static Task CoolDown(BehaviorTree& tree, Shared<bool> ready, Shared<bool> value, float seconds) {
    ready = !value.Get();
    co_await OwnSeconds(tree, seconds);
    ready = value.Get();
  }
};
TREE_TASK(BossJLSkillCD);

}
