#pragma once
#include <typeinfo>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "game/core/Singleton.h"
#include "game/core/Util.h"

enum class Key : int;

/// What can be initialised, run once a frame and put away.
class ILogic {
 public:
  virtual ~ILogic() = default;
  /// True when it is ready for its work.
  virtual bool Init() { return true; }
  virtual void Update() {}
  virtual void CleanUp() {}
  /// Back to how it was after Init.
  virtual void Reset() {}
};

/// What the driver tells the game's managers besides.
class IGameMgr : public ILogic {
 public:
  virtual void OnFixedStep() {}
  virtual void OnLate() {}
  /// Once for each key press of the frame, and once with the none key when there was no press.
  virtual void OnKey(Key) {}
  virtual void OnFocus(bool) {}
};

/// The one object of its class, as a driver knows it.
template <class T, class IMgr = ILogic>
class BaseManager : public Singleton<T>, public IMgr {
 public:
  virtual void Test() { Log::Info("BaseManager::Test()"); }
};

/// Base of the game's managers. A manager's tasks live on GameMain and outlive scenes.
template <class T>
class GameMgrBase : public BaseManager<T, IGameMgr> {};

/// Owns a set of managers, one of each class, and passes every call on to them in the order of their registration.
template <class T, class IMgr>
class BaseManagerDriver : public Singleton<T> {
 public:
  virtual ~BaseManagerDriver() = default;

  bool Init() {
    m_Mgrs.clear();
    return RegManager();
  }
  /// Initialises the manager, and keeps it when that succeeds. False when it doesn't, or when its class is there
  /// already.
  bool RegManager(IMgr* manager) {
    if (!manager) return false;
    const std::string driver(TypeName<T>()), name = ClassName(typeid(*manager));
    for (const IMgr* other : m_Mgrs)
      if (typeid(*other) == typeid(*manager)) {
        Log::Error("{}: there is a {} already", driver, name);
        return false;
      }
    bool ready = false;
    Guard(name, [&] { ready = manager->Init(); });
    if (ready) m_Mgrs.push_back(manager);
    if (UtilLog::IsDebug && ready) Log::Info("{}: {} is ready", driver, name);
    if (UtilLog::IsDebug && !ready) Log::Warning("{}: {} is not ready", driver, name);
    return ready;
  }
  const std::vector<IMgr*>& Mgrs() const { return m_Mgrs; }

  void Update() { Each(&IMgr::Update); }
  void CleanUp() { Each(&IMgr::CleanUp); }
  void Reset() { Each(&IMgr::Reset); }

 protected:
  /// Registers the managers that belong to this driver.
  virtual bool RegManager() = 0;

  /// An error ends the pass; the next one begins with the first manager again.
  template <class U, class... Parms, class... Args>
  void Each(void (U::*hook)(Parms...), Args... args) {
    for (size_t i = 0; i < m_Mgrs.size(); ++i) (m_Mgrs[i]->*hook)(args...);
  }

 private:
  std::vector<IMgr*> m_Mgrs;
};
