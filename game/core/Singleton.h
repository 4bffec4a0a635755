#pragma once
#include <atomic>
#include <mutex>

/// A class of which there is one object, made when it is first asked for. All of them end with the engine, the newest
/// first, so that each game begins with fresh ones.
///
/// The object is made in one place, or each file that asks for it would compile its constructor. In the class's .cpp:
///
///   #include "game/core/SingletonMaking.h"
///   SINGLETON(LevelMgr);
template <class T>
class Singleton {
 public:
  static T& Instance() {
    T* const instance = s_Instance.load(std::memory_order_acquire);
    return instance ? *instance : Make();
  }
  /// The next Instance() makes a new one.
  static void DestroyInstance();

 private:
  static T& Make();
  static inline std::atomic<T*> s_Instance;
  static inline std::mutex s_Lock;
};
