#include <optional>

#include "engine/scene/Task.h"
#include "game/actors/Character.h"
#include "game/monsters/AIController.h"
#include "game/script/ScriptMgr.h"

// What gives a fighter another tree, for good or to walk somewhere. For one fixed step it has none. The change is a
// task of the fighter's, and ends with it.

namespace {

/// Where a tree of those that lead somewhere is to lead, and how.
struct Errand {
  Ref<Object> target;
  bool isWalk = false;
  float time = 0;  // 0: as long as it takes
  std::string aniName;
};

Task RebulidAI(Ref<Character> who, std::string tree, bool isLoop, std::optional<Errand> errand) {
  while (!who->IsReady()) co_await NextFrame();
  who->AI()->recordLastBT();
  who->AI()->destoryBT();
  co_await NextFixedStep();

  if (who->CurActionState() == EActionState::dead) co_return;
  AIController& ai = *who->AI();
  ai.rebulidAI(tree, isLoop, true, true, false);
  if (!errand) co_return;
  ai.setVariable("Target", errand->target);
  ai.setVariable("IsWalk", errand->isWalk);
  ai.setVariable("Time", errand->time);
  ai.setVariable("AniName", errand->aniName);
}

bool ChangeAI(const ScriptCaller&, const ScriptParams& param) {
  if (Character* who = param.Fighter(0)) RebulidAI(who, param.Text(1), param.Bool(2), {});
  return false;
}

bool MoveToAI(const char* tree, const ScriptParams& param) {
  Character* who = param.Fighter(0);
  const Actor* target = param.AnyActor(1);
  if (!who || !target) return false;
  RebulidAI(who, tree, false,
            Errand{&target->Self(), param.Bool(2), param.Float(3), param.Count() > 4 ? param.Text(4) : ""});
  return false;
}

bool ObjMoveTo(const ScriptCaller&, const ScriptParams& param) { return MoveToAI("MoveTo", param); }
bool ObjSpecilMoveTo(const ScriptCaller&, const ScriptParams& param) { return MoveToAI("SpecilAniMoveTo", param); }

const bool treeCommandsRegistered =
    ScriptMgr::Register({{"changeAI", ChangeAI}, {"objMoveTo", ObjMoveTo}, {"objSpecialMoveTo", ObjSpecilMoveTo}});

}
