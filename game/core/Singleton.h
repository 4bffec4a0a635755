#pragma once
#include <memory>
#include <mutex>

/// A class of which there is one object, made when it is first asked for. All of them end with the engine, the newest
/// first, so that each game begins with fresh ones.
template <class T>
class Singleton;

class Singletons {
 private:
  template <class T>
  friend class Singleton;
  static void Add(void (*destroy)());
};

template <class T>
class Singleton {
 public:
  static T& Instance() {
    const std::lock_guard lock(s_Lock);
    if (!s_Instance) {
      s_Instance = std::make_unique<T>();
      Singletons::Add(DestroyInstance);
    }
    return *s_Instance;
  }
  /// The next Instance() makes a new one.
  static void DestroyInstance() { s_Instance.reset(); }

 private:
  static inline std::unique_ptr<T> s_Instance;
  static inline std::mutex s_Lock;
};
