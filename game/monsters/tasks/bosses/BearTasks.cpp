#include "game/monsters/tasks/FighterTask.h"
#include "game/script/ScriptMgr.h"

// What only the Bear does: he looks for stones, and calls for help.

namespace {

constexpr float FarthestStone = 100;
constexpr int HardStage = 1;

/// The nearest of the places, across. Of two as near it is the first.
struct RebelFindStone : FighterTask {
  std::vector<Shared<Vector2>> stones;
  Shared<Vector2> TargetVec2;
  void Fields(auto& f) {
    f("stones", stones);
    f("TargetVec2", TargetVec2);
  }

  void OnStart() override {
    float nearest = FarthestStone;
    for (const auto& stone : stones) {
      const float distance = std::abs(stone->x - Here().x);
      if (distance >= nearest) continue;
      nearest = distance;
      TargetVec2 = stone.Get();
    }
  }
};
TREE_TASK(RebelFindStone);

/// Calls those of one list; on Hard and Hell it is always the second. Who is there already isn't called twice.
struct RebelSkill6Summon : FighterTask {
  struct monsterParam {
    int id = 0;
    std::string type;
    Vector2 pos{0, 0};
    void Fields(auto& f) {
      f("id", id);
      f("type", type);
      f("pos", pos);
    }
  };
  std::vector<std::vector<monsterParam>> monsterList;
  Shared<int> stage;
  void Fields(auto& f) {
    f("monsterList", monsterList);
    f("stage", stage);
  }

  void OnWake() override {
    if (Heroine().getGameLevel() > GameLevel::Normal) stage = HardStage;
  }
  void OnStart() override {
    for (const auto& [id, type, pos] : monsterList.at(size_t(stage.Get())))
      ScriptMgr::Instance().RunScript(
          fmt::format("repeatCreateMonster({},'{}',false,{},{},W1_inBattle_1,W1_idle_1)", id, type, pos.x, pos.y));
  }
};
TREE_TASK(RebelSkill6Summon);

}
