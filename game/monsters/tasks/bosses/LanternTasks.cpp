#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/monsters/tasks/FighterTask.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"

// The fight at the Beacon.

namespace {

constexpr const char* LanternName = "ZhongLiNan_100505_72";
constexpr double Middle = 498.67;
constexpr int Moth = 104;
constexpr Vector2 LeftMoth{491.01f, -0.64f}, RightMoth{506.38f, -0.64f};
constexpr Color Healed{0.45f, 1, 0.5f, 1};

bool SheIsLeft() { return double(MyPlayer::Instance()->Postion().x) < Middle; }

/// Marks the floor under her, behind her, so that she sees where she stands. What follows stands in the effect's event
/// table.
struct ZLNSkill2 : FighterTask {
  void OnStart() override {
    const Vector3 floor = Heroine().Self().Child("Shadow(Clone)").Position();
    EffectManager::Instance().CreateSpine(&Me(), "Effect/Effect_ZLN_S2", floor, Me().LocalScale(), false, false,
                                          SpineAnimation::NormalTimeScale, "casting", nullptr);
  }
};
TREE_TASK(ZLNSkill2);

/// Calls a Moth into her half, unless the last one is still there.
struct ZLNSkill4 : TreeTask {
  void OnStart() override {
    const Vector2 place = SheIsLeft() ? LeftMoth : RightMoth;
    ScriptMgr::Instance().RunScript(fmt::format(
        "repeatCreateMonster({},'SummonSoul',true,{},{},'W1_inBattle_1','W1_idle_1')", Moth, place.x, place.y));
  }
};
TREE_TASK(ZLNSkill4);

/// Heals the Great Lantern, if it is there and hasn't fallen. A bar that has been emptied stays so.
struct ZLNSkill7 : TreeTask {
  Shared<float> addHP;  // a part of its whole
  void Fields(auto& f) { f("addHP", addHP); }

  void OnStart() override {
    const Object* object = Object::Find(LanternName);
    const auto* lantern = object ? object->TryGet<Character>() : nullptr;
    if (!lantern || !lantern->IsReady()) return;
    CharacterProperty& health = *lantern->Property();
    if (health.getCurHP() <= 0) return;
    const float bar = health.getMaxBloodBoxHP(), top = std::ceil(health.getCurHP() / bar) * bar;
    const float gain = std::min(addHP * health.getMaxHP(), top - 1 - health.getCurHP());
    if (gain < 1) return;
    health.addCurHP(gain);
    const Vector3 place = Ref(lantern->Head())->Position();
    EffectManager::Instance().CreateHPChangeEff("Effect/HPChangeN", place, int(gain), Healed);
  }
};
TREE_TASK(ZLNSkill7);

/// Where it goes next: to the third point, and from exactly there to the first when she is on the left, else to the
/// second.
struct ZLNTPPos : FighterTask {
  Shared<Vector2> targetVec, Vec_1, Vec_2, Vec_3;
  void Fields(auto& f) {
    f("targetVec", targetVec);
    f("Vec_1", Vec_1);
    f("Vec_2", Vec_2);
    f("Vec_3", Vec_3);
  }
  void OnStart() override { targetVec = (Here().x != Vec_3->x ? Vec_3 : SheIsLeft() ? Vec_1 : Vec_2).Get(); }
};
TREE_TASK(ZLNTPPos);

}
