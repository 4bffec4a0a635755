#include "engine/scene/Task.h"
#include "engine/scene/Time.h"
#include "game/actors/CharacterProperty.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/Monster.h"
#include "game/monsters/tasks/FighterTask.h"

// The small steps of trees: they set something and are done, or they count time.

namespace {

/// Does nothing: the whole mind of those who are steered by the player.
struct Idle : TreeTask {};
TREE_TASK(Idle);

struct WriteLog : FighterTask {
  Shared<std::string> text;
  Shared<bool> logError;
  void Fields(auto& f) {
    f("text", text);
    f("logError", logError);
  }
  void OnStart() override {
    logError ? Log::Error("{}OnUpdate__{}", Me().ActorParm().ID, text.Get()) : Log::Info("{}", text.Get());
  }
};
const bool settingTasksRegistered = TreeTaskClass::Register<WriteLog>("Log");

// --- the tree's own variables

struct ChangeBool : TreeTask {
  Shared<bool> data;
  bool m_value = false;
  void Fields(auto& f) {
    f("data", data);
    f("m_value", m_value);
  }
  void OnStart() override { data = m_value; }
};
TREE_TASK(ChangeBool);

/// Sets up to four numbers and four flags at once: the first value goes to the first variable, and so on.
struct SetFloatValue : TreeTask {
  static constexpr const char* NumberNames[][2] = {{"value1_float", "SkillTimes_float"},
                                                   {"value2_float", "LastSkill_float"},
                                                   {"value3_float", "data3_float"},
                                                   {"value4_float", "data4_float"}};
  static constexpr const char* FlagNames[][2] = {{"value5_bool", "data5_bool"},
                                                 {"value6_bool", "data6_bool"},
                                                 {"value7_bool", "data7_bool"},
                                                 {"value8_bool", "data8_bool"}};
  std::array<std::pair<float, Shared<float>>, 4> numbers;
  std::array<std::pair<bool, Shared<bool>>, 4> flags;
  void Fields(auto& f) {
    for (size_t i = 0; i < numbers.size(); ++i) {
      f(NumberNames[i][0], numbers[i].first);
      f(NumberNames[i][1], numbers[i].second);
      f(FlagNames[i][0], flags[i].first);
      f(FlagNames[i][1], flags[i].second);
    }
  }
  void OnStart() override {
    for (auto& [value, variable] : numbers) variable = value;
    for (auto& [value, variable] : flags) variable = value;
  }
};
TREE_TASK(SetFloatValue);

/// Counts a skill, and notes which one it was.
struct SkillRecord : TreeTask {
  Shared<float> SkillTimes, LastSkill;
  float _lastSkill = 0;
  void Fields(auto& f) {
    f("SkillTimes", SkillTimes);
    f("LastSkill", LastSkill);
    f("_lastSkill", _lastSkill);
  }
  void OnStart() override {
    SkillTimes = SkillTimes + 1;
    LastSkill = _lastSkill;
  }
};
TREE_TASK(SkillRecord);

// --- time

/// The variable is false for so many seconds, whatever the tree does meanwhile.
struct SkillCD : TreeTask {
  Shared<bool> value;
  Shared<float> _CD;
  void Fields(auto& f) {
    f("value", value);
    f("_CD", _CD);
  }
  void OnStart() override { CoolDown(Tree(), value, _CD); }

  static Task CoolDown(BehaviorTree& tree, Shared<bool> ready, float seconds) {
    ready = false;
    co_await OwnSeconds(tree, seconds);
    ready = true;
  }
};
TREE_TASK(SkillCD);

/// A pause of its tree doesn't count.
struct Wait : TreeTask {
  Shared<float> waitTime = 1;
  Shared<bool> randomWait;
  Shared<float> randomWaitMin = 1, randomWaitMax = 1;
  void Fields(auto& f) {
    f("waitTime", waitTime);
    f("randomWait", randomWait);
    f("randomWaitMin", randomWaitMin);
    f("randomWaitMax", randomWaitMax);
  }

  void OnStart() override {
    endTime = Time::Now() + (randomWait ? Random::Float(randomWaitMin, randomWaitMax) : waitTime.Get());
  }
  TreeStatus OnTick() override { return DoneIf(endTime < Time::Now()); }
  void OnPause() override { pauseTime = Time::Now(); }
  void OnResume() override { endTime += Time::Now() - pauseTime; }

 private:
  double endTime = 0, pauseTime = 0;
};
TREE_TASK(Wait);

// --- the fighter

struct SetArmor : FighterTask {
  bool isArmor = false;
  void Fields(auto& f) { f("isArmor", isArmor); }
  void OnStart() override { Me().isArmor = isArmor; }
};
TREE_TASK(SetArmor);

struct SetSpeed : FighterTask {
  Shared<float> speed;
  void Fields(auto& f) { f("speed", speed); }
  void OnStart() override { Motion().Move(speed); }
};
TREE_TASK(SetSpeed);

struct ChangeMonster : TreeTask {
  EMonsterType monster{};
  void Fields(auto& f) { f("monster", monster); }
  void OnStart() override { Self().Get<Monster>().ChangeMonster(monster); }
};
TREE_TASK(ChangeMonster);

/// Modifiers for the rest of its life.
struct ChangeProperty : FighterTask {
  struct PropertyData {
    EActorProperty _property{};
    EBuffPropertyOperator _operator{};
    float _value = 0;
    void Fields(auto& f) {
      f("_property", _property);
      f("_operator", _operator);
      f("_value", _value);
    }
  };
  std::vector<PropertyData> propertyDatas;
  void Fields(auto& f) { f("propertyDatas", propertyDatas); }

  void OnStart() override {
    for (const auto& [property, how, value] : propertyDatas) {
      if (property == EActorProperty::end || how == EBuffPropertyOperator::end)
        throw std::runtime_error("\"end\" is no property and no operator");
      Me().Property()->getProperty().addBuffValue(property, how, value);
    }
  }
};
TREE_TASK(ChangeProperty);

/// Fails when it is refused.
struct ChangeState : FighterTask {
  EActionState actionState{};
  void Fields(auto& f) { f("actionState", actionState); }
  TreeStatus OnTick() override {
    return Me().ActionStateSystem().ChangeState(actionState) ? TreeStatus::Success : TreeStatus::Failure;
  }
};
TREE_TASK(ChangeState);

struct AddBuff : FighterTask {
  Shared<int> BuffID;
  void Fields(auto& f) { f("BuffID", BuffID); }
  void OnStart() override { Me().Buff()->addBuff(BuffID); }
};
TREE_TASK(AddBuff);

/// Heals it wholly, or her.
struct AddHP : FighterTask {
  bool isMC = false;
  void Fields(auto& f) { f("isMC", isMC); }
  void OnStart() override { isMC ? Heroine().Property()->addAllToMax() : Me().Property()->addCurHPToMax(); }
};
TREE_TASK(AddHP);

/// Of both axes only y stays frozen; with neither, what was frozen stays so.
struct FreezePostion : FighterTask {
  bool isFreezeX = false, isFreezeY = false, isUsePhy = false, isInvincible = false, isCanBePush = false;
  void Fields(auto& f) {
    f("isFreezeX", isFreezeX);
    f("isFreezeY", isFreezeY);
    f("isUsePhy", isUsePhy);
    f("isInvincible", isInvincible);
    f("isCanBePush", isCanBePush);
  }
  void OnStart() override {
    Motion().SetEnabled(isUsePhy);
    if (isFreezeX || isFreezeY) Self().Get<Body>().FreezePosition(!isFreezeY, isFreezeY);
    isInvincible ? Me().EnterInvincible() : Me().QuitInvincible();
    Me().CanBePush = isCanBePush;
  }
};
TREE_TASK(FreezePostion);

/// In the heroine's tree: false takes her from the player, true gives her back, as does another tree.
struct LockMC : FighterTask {
  bool _lockMC = false;
  void Fields(auto& f) { f("_lockMC", _lockMC); }
  void OnStart() override {
    if (&Me() == &Heroine()) Heroine().HandleControler(_lockMC, &Tree());
  }
};
TREE_TASK(LockMC);

}
