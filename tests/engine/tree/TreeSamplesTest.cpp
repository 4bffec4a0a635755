#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/files/Assets.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tree/TreeAsset.h"
#include "tests/support/TestEngine.h"

// The trees of the game, run by stand-ins for its tasks.
namespace {

std::string s_Done;
float s_Distance = 0;  // to the heroine
bool s_Token = false;
bool s_Standing = true;

/// Says its name and takes three frames.
struct Deed : TreeTask {
  void OnStart() override {
    s_Done += (s_Done.empty() ? "" : " ") + Label();
    m_Left = 3;
  }
  // The start and the first tick share a frame, and so do the last tick and the start of the next
  // task. A lone deed therefore takes 3 frames, and a chain of three takes 3 + 2 + 2 = 7.
  TreeStatus OnTick() override { return --m_Left > 0 ? TreeStatus::Running : TreeStatus::Success; }
  int m_Left = 0;
};
// Runs until the tree breaks it off, so its name is logged once however many frames pass.
struct Endless : Deed {
  TreeStatus OnTick() override { return TreeStatus::Running; }
};

enum class ERange { SightRange, AttackRange, GuardRange, CustomRange };
ENUM_NAMES(ERange, SightRange, AttackRange, GuardRange, CustomRange)
using Target = Shared<Ref<Object>>;

// clang-format off
struct WithinSight : TreeCondition {
  Shared<ERange> range;
  bool Holds() override {
    // The bounds are exclusive, and AttackRange shares the last one with CustomRange. At a
    // distance of 4, SightRange (8) and GuardRange (5) hold, but AttackRange (1.8) does not.
    return s_Distance < (range == ERange::SightRange ? 8 : range == ERange::GuardRange ? 5 : 1.8f);
  }
  void Fields(auto& f) { f("range", range); }
};
struct HasToken : TreeCondition { bool Holds() override { return s_Token; } };
struct IsGrounded : TreeCondition { bool Holds() override { return true; } };
struct CheckState : TreeCondition {
  std::string m_curState;
  bool Holds() override { return s_Standing; }
  void Fields(auto& f) { f("m_curState", m_curState); }
};
struct CheckBoolValue : TreeCondition {
  Shared<bool> data;
  bool Holds() override { return data; }
  void Fields(auto& f) { f("data", data); }
};

struct Defence : Deed { Shared<float> DefTime; void Fields(auto& f) { f("DefTime", DefTime); } };
struct IntoFight : Deed { Shared<std::string> name; void Fields(auto& f) { f("name", name); } };
struct FaceToTarget : Deed { Target target; void Fields(auto& f) { f("target", target); } };
struct PlayAni : Deed {
  std::string AniName;
  Shared<std::string> name;
  Shared<bool> isLoop;
  // While isLoop is true the animation does not end by itself and only an abort gets past it;
  // otherwise it takes the three frames of a Deed.
  TreeStatus OnTick() override { return isLoop ? TreeStatus::Running : Deed::OnTick(); }
  void Fields(auto& f) { f("AniName", AniName); f("name", name); f("isLoop", isLoop); }
};
struct SneerOrIdle : Deed {
  Shared<bool> CanSneer, AttackSuccess;
  float maxTime = 1.5f;
  void Fields(auto& f) { f("CanSneer", CanSneer); f("AttackSuccess", AttackSuccess); f("maxTime", maxTime); }
};
struct PathFinder : Endless {
  Target target;
  Shared<float> TimeFind, time;
  Shared<bool> isWalk;
  void Fields(auto& f) { f("target", target); f("TimeFind", TimeFind); f("time", time); f("isWalk", isWalk); }
};
struct ChangeBool : Deed {
  Shared<bool> data;
  bool m_value = false;
  TreeStatus OnTick() override { data = m_value; return TreeStatus::Success; }
  void Fields(auto& f) { f("data", data); f("m_value", m_value); }
};
struct SkillCD : Deed {
  Shared<bool> value;
  Shared<float> _CD;
  // Only switches the variable off; _CD is not counted down here. In the boss tree the dash stays
  // spent until ChangeBool sets DashReady again.
  TreeStatus OnTick() override { value = false; return TreeStatus::Success; }
  void Fields(auto& f) { f("value", value); f("_CD", _CD); }
};
struct JLMove : Deed {
  Shared<bool> isBehind;
  Shared<float> time, distance, speed;
  // Hands its result on through a variable: 2.5 / 0.4 gives the 6.25 that SetSpeed reads from
  // DashSpeed.
  TreeStatus OnTick() override { speed = distance / time; return TreeStatus::Success; }
  void Fields(auto& f) { f("isBehind", isBehind); f("time", time); f("distance", distance); f("speed", speed); }
};
struct AttackByName : Deed {
  Shared<std::string> name;
  bool _checkToken = true;
  void Fields(auto& f) { f("name", name); f("_checkToken", _checkToken); }
};
struct SetSpeed : Deed {
  Shared<float> speed;
  TreeStatus OnTick() override { s_Done += "=" + ToText(speed.Get()); return TreeStatus::Success; }
  void Fields(auto& f) { f("speed", speed); }
};
struct Wait : TreeTask {
  Shared<float> waitTime = 1;
  double end = 0;
  void OnStart() override { end = Time::Now() + waitTime; }
  // Goes by engine time instead of ticks, and strictly: a frame whose time equals end still waits.
  TreeStatus OnTick() override { return end < Time::Now() ? TreeStatus::Success : TreeStatus::Running; }
  void Fields(auto& f) { f("waitTime", waitTime); }
};
struct MoveTowards : Deed {
  Target target;
  Shared<bool> isWalk;
  Shared<float> time, distance;
  Shared<std::string> aniName;
  TreeStatus OnTick() override { s_Done += " to " + target->Name(); return TreeStatus::Success; }
  void Fields(auto& f) {
    f("target", target); f("isWalk", isWalk); f("time", time); f("distance", distance); f("aniName", aniName);
  }
};
struct Attack : Deed {};
struct Idle : Deed {};
struct StopIdle : Deed {};
struct MoveNormal : Endless {};
struct SpecilAniMoveTo : MoveTowards {};
struct RecoverLastBT : Deed {};
// clang-format on

class TreeSamples : public testing::Test {
 protected:
  TreeSamples() {
    StandIn<WithinSight, HasToken, IsGrounded, CheckState, CheckBoolValue, Defence, IntoFight, FaceToTarget, PlayAni,
            Attack, SneerOrIdle, PathFinder, MoveNormal, StopIdle, ChangeBool, SkillCD, JLMove, AttackByName, SetSpeed,
            Wait, Idle, MoveTowards, SpecilAniMoveTo, RecoverLastBT>();
    s_Done.clear();
    s_Distance = 20;
    s_Token = false;
    tree = Object::Create("Fighter")->Add<BehaviorTree>();
    tree->m_RestartWhenComplete = true;
  }
  ~TreeSamples() override { TreeTaskClass::All() = m_Own; }

  template <class... T>
  void StandIn() {
    // Cuts off the namespace, since tags bear the bare type name. Without a colon rfind gives
    // npos, and npos + 1 wraps to 0, which keeps the whole name. An own class of that name is then
    // replaced, where a plain insert would keep it.
    auto name = [](std::string_view type) { return std::string(type.substr(type.rfind(':') + 1)); };
    (TreeTaskClass::All().insert_or_assign(name(TypeName<T>()), TreeTaskClass::Of<T>()), ...);
  }
  void Begin(const std::string& name) {
    tree->SetTree(Assets::Load<TreeAsset>("BehaviorTree/" + name), name);
    tree->Restart();
  }
  std::string Frames(int count) {
    engine.Frames(count);
    return std::exchange(s_Done, {});
  }

  const std::map<std::string, TreeTaskClass, std::less<>> m_Own = TreeTaskClass::All();
  TestEngine engine;
  BehaviorTree* tree;
};

}

TEST_F(TreeSamples, ACommonFighter) {
  Begin("MonsterNormal");
  EXPECT_EQ(Frames(30), "PlayAni");
  s_Distance = 6;
  EXPECT_EQ(Frames(30), "IntoFight MoveNormal");
  s_Token = true;
  EXPECT_EQ(Frames(30), "PathFinder");
  s_Distance = 1;
  EXPECT_EQ(Frames(7), "FaceToTarget Attack SneerOrIdle");
  EXPECT_EQ(Frames(3), "FaceToTarget Attack");
  tree->SendEvent("Defence");
  EXPECT_EQ(Frames(3), "Defence");
  s_Distance = 3;
  EXPECT_EQ(Frames(30), "IntoFight PathFinder");
  s_Token = false;
  EXPECT_EQ(Frames(30), "MoveNormal");
}

TEST_F(TreeSamples, ABoss) {
  engine.Write("BehaviorTree/Boss.xml", R"(<tree name="Boss">
    <var name="AttackSuccess" type="bool" value="false"/>
    <var name="CanSneer" type="bool" value="true"/>
    <var name="DashReady" type="bool" value="true"/>
    <var name="DashSpeed" type="float" value="0"/>
    <Selector>
      <Sequence abort="lower">
        <OnEvent event="HPNUM"/>
        <StopIdle/>
        <UntilSuccess><CheckState m_curState="stand"/></UntilSuccess>
        <PlayAni AniName="custom" name="W1_roar_1"/>
        <ChangeBool data="$DashReady" m_value="true"/>
      </Sequence>
      <Sequence abort="self">
        <Inverter><WithinSight range="SightRange"/></Inverter>
        <PlayAni AniName="custom" name="$IdleName" isLoop="true"/>
      </Sequence>
      <Sequence>
        <IntoFight name="$IntoFightName"/>
        <Repeater><Selector>
          <Sequence>
            <CheckBoolValue data="$DashReady"/>
            <WithinSight range="GuardRange"/>
            <SkillCD value="$DashReady" _CD="8"/>
            <JLMove isBehind="true" time="0.4" distance="2.5" speed="$DashSpeed"/>
            <Parallel until="all">
              <AttackByName name="W1_attack_1_2" _checkToken="false"/>
              <Sequence><SetSpeed speed="$DashSpeed"/><Wait waitTime="0.4"/><SetSpeed speed="0"/></Sequence>
            </Parallel>
          </Sequence>
          <Sequence abort="lower">
            <WithinSight range="AttackRange"/>
            <FaceToTarget target="@MyPlayer"/>
            <RandomSelector>
              <AttackByName name="W1_attack_1_1" _checkToken="false"/>
              <AttackByName name="W1_attack_1_3" _checkToken="false"/>
            </RandomSelector>
            <SneerOrIdle CanSneer="$CanSneer" AttackSuccess="$AttackSuccess" maxTime="0.8"/>
          </Sequence>
          <PathFinder target="@MC" TimeFind="0.5" isWalk="false" time="3"/>
        </Selector></Repeater>
      </Sequence>
    </Selector>
  </tree>)");
  Begin("Boss");
  EXPECT_EQ(Frames(30), "PlayAni");
  s_Distance = 4;
  // At 4 the guard of the looped animation no longer holds. After IntoFight the dash is ready and
  // 4 is below 5, so it runs; the next round finds DashReady false and 4 beyond 1.8, which leaves
  // PathFinder.
  EXPECT_EQ(Frames(30), "IntoFight SkillCD JLMove AttackByName SetSpeed=6.25 SetSpeed=0 PathFinder");
  EXPECT_EQ(Frames(30), "");
  s_Distance = 1;
  // Either choice of the RandomSelector logs AttackByName, so chance does not alter the result.
  EXPECT_EQ(Frames(7), "FaceToTarget AttackByName SneerOrIdle");
  s_Standing = false;
  tree->SendEvent("HPNUM");
  // The event breaks off the fight. UntilSuccess then holds the sequence back for as long as
  // s_Standing is false.
  EXPECT_EQ(Frames(30), "StopIdle");
  s_Standing = true;
  // PlayAni fills frames 1 to 3, and ChangeBool completes the tree in frame 3. It starts over in
  // frame 4, IntoFight lasts until frame 6, and the renewed DashReady lets the dash follow in that
  // same frame.
  EXPECT_EQ(Frames(6), "PlayAni ChangeBool IntoFight SkillCD JLMove AttackByName SetSpeed=6.25");
}

TEST_F(TreeSamples, TreesThatScriptsUse) {
  Object* door = Object::Create("door");
  for (const char* name : {"MoveTo", "SpecilAniMoveTo"}) {
    Begin(name);
    tree->Set("Target", door);
    // The move ends at once and StopIdle takes frames 1 to 3, so RecoverLastBT is still busy in
    // frame 4 and the tree cannot start over within the count.
    EXPECT_EQ(Frames(4),
              std::string(name == std::string("MoveTo") ? "MoveTowards" : name) + " to door StopIdle RecoverLastBT");
  }
  Begin("MyPlayer");
  EXPECT_EQ(Frames(1), "Idle");
  Begin("MonsterNormal");
  EXPECT_EQ(Frames(1), "PlayAni");
  EXPECT_THAT(engine.m_Log, testing::IsEmpty());
}
