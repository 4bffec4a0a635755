#include "engine/scene/Task.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/levels/interactables/BFZStickStageOne.h"
#include "game/monsters/AIController.h"
#include "game/monsters/tasks/FighterTask.h"
#include "game/presentation/effects/EffectManager.h"

// The fight in the Pillar Hall. First the Lion sits under a loft of stones on two props, then he runs between five
// pillars, and when those are down he rages.

namespace {

constexpr float AtPillar = 1, NearHer = 7;
constexpr int ChanceNearHer = 8, ChanceElsewhere = 2;  // in ten
constexpr int PillarsByLot = 4;                        // when he has passed over all, it is one of the first so many

constexpr int Props = 2, Pillars = 5;
constexpr int FirstPillar = 500015;
constexpr Vector2 BelowTheLoft{493.2f, -0.84f};
constexpr Vector2 Cowering{4, 3}, Upright{1.8f, 3};  // his box
constexpr float StageDelay = 3;                      // seconds after the last stones of a stage

/// None when he is dead and gone.
Character* Lion() {
  const Object* object = Object::Find(BFZStickStageOne::LionName);
  auto* lion = object ? object->TryGet<Character>() : nullptr;
  return lion && lion->IsReady() ? lion : nullptr;
}

void SetOrder(const Character* lion, int order) {
  if (auto* figure = lion ? lion->Self().TryGetBelow<Skeleton>() : nullptr) figure->m_Order = order;
}

void SetBox(const Character* lion, Vector2 size) {
  if (lion) lion->Self().Get<BoxCollider>().SetSize(size);
}

/// The next pillar to run to, standing or not; most likely one near her. He pushes nobody aside any more.
struct BFZFindStick : FighterTask {
  struct stick {
    Shared<Vector2> vec;
    Shared<bool> isBroken;
    void Fields(auto& f) {
      f("vec", vec);
      f("isBroken", isBroken);
    }
  };
  std::vector<stick> sticks;
  Shared<Vector2> TargetVec2;  // the one he is at, and then the next
  void Fields(auto& f) {
    f("sticks", sticks);
    f("TargetVec2", TargetVec2);
  }

  void OnStart() override {
    Me().PushByCollider(false);
    if (sticks.empty()) throw std::runtime_error("it knows of no pillars");
    auto taken = std::ranges::find_if(sticks, [this](const stick& pillar) {
      if (std::abs(pillar.vec->x - TargetVec2->x) < AtPillar) return false;
      return Random::Int(0, 10) <
             (std::abs(pillar.vec->x - Heroine().Postion().x) < NearHer ? ChanceNearHer : ChanceElsewhere);
    });
    if (taken == sticks.end() || taken->vec->x == 0)
      taken = sticks.begin() + ToolMath::ran(0, std::min(PillarsByLot, int(sticks.size())));
    TargetVec2 = taken->vec.Get();
  }
};
TREE_TASK(BFZFindStick);

/// Of the pillars that still stand, the one next to where he wanted to go, but rather toward her than away. It fails
/// when there is none but his own.
struct StandingStick : FighterTask {
  Shared<Vector2> TargetVec2;
  void Fields(auto& f) { f("TargetVec2", TargetVec2); }

  TreeStatus OnTick() override {
    const float his = Here().x, hers = Heroine().Postion().x, wanted = TargetVec2->x;
    const auto detour = [=](float x) { return std::pair((x > his) != (hers > his), std::abs(x - wanted)); };
    const BFZStickStageOne* next = nullptr;
    for (const auto* pillar : ActorObjectMgr::Instance().Get<BFZStickStageOne>()) {
      if (pillar->IsBroken()) continue;
      const float x = pillar->Postion().x;
      if (std::abs(x - his) < AtPillar)
        TargetVec2 = Vector2(pillar->Postion());
      else if (!next || detour(x) < detour(next->Postion().x))
        next = pillar;
    }
    if (!next) return TreeStatus::Failure;
    TargetVec2 = Vector2(next->Postion());
    return TreeStatus::Success;
  }
};
TREE_TASK(StandingStick);

/// From now on one sees that his mask is broken.
struct TearMask : FighterTask {
  void OnStart() override { Me().Animation()->Skeleton()->m_Skin = "torn"; }
};
TREE_TASK(TearMask);

/// In the tree of the one nobody sees, who owns the stones: a prop (stage 1) or a pillar (stage 2) has fallen.
struct FallStone : FighterTask {
  Shared<std::string> Name;
  Shared<int> Stage;
  Shared<float> _CD;
  Shared<Vector2> TargerVec;  // the pillar
  void Fields(auto& f) {
    f("Name", Name);
    f("Stage", Stage);
    f("_CD", _CD);
    f("TargerVec", TargerVec);
  }

  void OnWake() override {
    times = 0;
    SetOrder(Lion(), 0);
    ToolBox::SetActiveSafe(Self().TryChild("Shadow(Clone)"), false);
  }

  void OnStart() override {
    const Character* lion = Lion();
    if (Stage == 1) {
      if (lion) lion->AI()->sendEvent("BFZScared");
      SetBox(lion, Cowering);
      Drop(BelowTheLoft, "2");
      if (++times < Props) return;
      times = 0;
      ChangeStage(Tree(), 2);
    } else if (Stage == 2) {
      Me().SetPostion({TargerVec.Get(), 0});
      Drop(TargerVec, "1");
      ++times;
      if (lion && lion->AI()->getVariable<bool>("Masked")) {
        lion->AI()->setVariable("Cracks", times);
        lion->Animation()->Skeleton()->m_Skin = "cracked";
      }
      if (times != Pillars) return;
      SetOrder(lion, 1);
      ChangeStage(Tree(), 3);
      SetBox(lion, Upright);
    }
  }

 private:
  void Drop(Vector2 place, const char* clip) const {
    EffectManager::Instance().CreateSpine(&Me(), "Effect/Effect_Stage1_RockFall", {place, 0}, Me().LocalScale(), false,
                                          false, SpineAnimation::NormalTimeScale, clip, nullptr);
  }

  static Task ChangeStage(BehaviorTree& tree, int stage) {
    co_await OwnSeconds(tree, StageDelay);
    for (int id = FirstPillar; stage == 2 && id < FirstPillar + Pillars; ++id)
      if (const Object* pillar = Object::Find(fmt::format("BFZStickStageOne_{0}_{0}", id)))
        pillar->Get<BFZStickStageOne>().setActive(true);
    if (const Character* lion = Lion()) lion->AI()->setVariable(stage == 2 ? "StageTwo" : "StageThree", true);
  }

  int times = 0;
};
TREE_TASK(FallStone);

}
