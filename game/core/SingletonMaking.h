/*
 * Makes a singleton under a lock and enlists its destruction.
 */
#pragma once
#include "game/core/Singleton.h"

#define SINGLETON(Type) template class Singleton<Type>

class Singletons {
 private:
  template <class T>
  friend class Singleton;
  static void Add(void (*destroy)());
};

template <class T>
T& Singleton<T>::Make() {
  const std::lock_guard lock(s_Lock);
  /* Another thread may have made it since Instance() looked. */
  if (!s_Instance) {
    s_Instance = new T;
    Singletons::Add(DestroyInstance);
  }
  return *s_Instance;
}

template <class T>
void Singleton<T>::DestroyInstance() {
  /* Cleared before the delete, so a destructor that calls Instance() doesn't get the dying object. */
  delete s_Instance.exchange(nullptr);
}
