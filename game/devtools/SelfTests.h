#pragma once
#include "game/core/EventStateMachine.h"
#include "game/core/ObjectManager.h"

/// The shortest uses of the game's framework, to be read or stepped through. They write to the log, and change nothing
/// that the game reads.
namespace GameCore::TestCode {

/// Two handlers, each registered twice, hear two messages once.
struct UnitTest_MessageManager {
  static void Test();
};

/// Runs that as its object starts.
class TestGameCore : public Component {
 public:
  void OnStart() override { UnitTest_MessageManager::Test(); }
};

/// Three events lead a machine through its three states and back to the first.
struct UnitTest_BaseEventFSM {
  enum class ETestState { e_state_1, e_state_2, e_state_3 };
  enum class ETestEvent { e_event_1, e_event_2, e_event_3 };
  using TestState = BaseEventFSMState<ETestState, ETestEvent>;

  class TestFSMSystem : public BaseEventFSMSystem<TestState, ETestState, ETestEvent> {
    int MaxStoreHistoryState() const override { return 5; }
    void InitStateMap() override;
    void InitEventMap() override;
  };

  /// The machine as that leaves it.
  static std::unique_ptr<TestFSMSystem> Test();
};
ENUM_NAMES(UnitTest_BaseEventFSM::ETestState, e_state_1, e_state_2, e_state_3)
ENUM_NAMES(UnitTest_BaseEventFSM::ETestEvent, e_event_1, e_event_2, e_event_3)

/// A driver registers a manager, and passes a call of its own on to it.
struct UnitTest_Manager {
  static void Test();
};

class MyObj : public Tracked {
 public:
  void Test() const { Log::Info("{}::Test()", ClassName(typeid(*this))); }
};

/// Makes objects, and can do nothing else.
class TestObjMgr : public BaseObjectManager<TestObjMgr, MyObj, std::any> {
 public:
  bool Init() override;
  void Reset() override;
  void CleanUp() override;
  void Update() override;
  void Destroy(int64_t key) override;

 protected:
  MyObj* CreateByParam(std::any param, const std::type_info& type) override;
  void CreateByParamAsny(std::any param, const std::type_info& type, AynCreateCallBack callBack) override;

 private:
  std::deque<MyObj> m_Made;
};

}
