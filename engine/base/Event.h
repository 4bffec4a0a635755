#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Scratch.h"

/// Who a stored call belongs to. A call whose owner is gone is not made. Owners that are not Tracked live for ever.
class Owner {
 public:
  template <class T>
  explicit Owner(T* owner) : m_Object(owner) {
    if constexpr (std::is_base_of_v<Tracked, T>) {
      m_Tracked = Ref<const Tracked>(owner);
      m_IsTracked = true;
    }
  }
  bool Gone() const { return m_IsTracked && !m_Tracked; }
  const void* Object() const { return m_Object; }

 private:
  const void* m_Object;
  Ref<const Tracked> m_Tracked;
  bool m_IsTracked = false;
};

/// A method together with its object. Two are equal when both are the same.
template <class... Args>
class Handler {
 public:
  template <class T, class U>
  requires std::is_base_of_v<U, T> Handler(T* object, void (U::*method)(Args...))
      : m_Owner(object), m_Target(static_cast<U*>(object)), m_Call(&Call<U>) {
    static_assert(sizeof(method) <= sizeof(m_Method));
    std::memcpy(m_Method.data(), &method, sizeof(method));
  }

  void operator()(Args... args) const {
    if (!m_Owner.Gone()) m_Call(*this, args...);
  }
  bool Gone() const { return m_Owner.Gone(); }
  const void* Object() const { return m_Owner.Object(); }

  friend bool operator==(const Handler& a, const Handler& b) {
    return a.m_Target == b.m_Target && a.m_Call == b.m_Call && a.m_Method == b.m_Method && a.Gone() == b.Gone();
  }

 private:
  /// One for each class of method, through whatever pointer the object was named.
  template <class U>
  static void Call(const Handler& handler, Args... args) {
    void (U::*called)(Args...);
    std::memcpy(&called, handler.m_Method.data(), sizeof(called));
    (static_cast<U*>(handler.m_Target)->*called)(args...);
  }

  Owner m_Owner;
  void* m_Target;
  std::array<unsigned char, 2 * sizeof(void*)> m_Method{};
  void (*m_Call)(const Handler&, Args...);
};

/// One call kept for later. It names its owner and is void once the owner is gone.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  template <class T, class F>
  Callback(T* owner, F call) {
    if constexpr (std::is_member_function_pointer_v<F>)
      m_Kept = std::make_shared<Kept>(Owner(owner), [owner, call](Args... args) { (owner->*call)(args...); });
    else
      m_Kept = std::make_shared<Kept>(Owner(owner), std::move(call));
  }

  explicit operator bool() const { return m_Kept && m_Kept->call && !m_Kept->owner.Gone(); }
  /// The call may clear or replace this very callback.
  void operator()(Args... args) const {
    if (*this) std::shared_ptr(m_Kept)->call(args...);
  }

 private:
  struct Kept {
    Owner owner;
    std::function<void(Args...)> call;
  };
  std::shared_ptr<Kept> m_Kept;
};

/// A list of handlers that are called in the order in which they were added.
template <class... Args>
class Event {
 public:
  /// Adding a handler again moves it to the end; it never runs twice.
  template <class T, class U>
  void Add(T* object, void (U::*method)(Args...)) {
    Handler<Args...> handler(object, method);
    std::erase_if(m_Handlers, [&](const auto& other) { return other == handler || other.Gone(); });
    m_Handlers.push_back(handler);
  }
  template <class T, class U>
  void Remove(T* object, void (U::*method)(Args...)) {
    std::erase(m_Handlers, Handler<Args...>(object, method));
  }
  /// This handler instead of all others.
  template <class T, class U>
  void Set(T* object, void (U::*method)(Args...)) {
    Clear();
    Add(object, method);
  }
  void Clear() { m_Handlers.clear(); }
  /// Nobody is left to hear it.
  bool Empty() const { return std::ranges::all_of(m_Handlers, &Handler<Args...>::Gone); }

  /// Handlers added or removed meanwhile count from the next call on.
  void operator()(Args... args) const {
    if (m_Handlers.empty()) return;
    for (const auto& handler : Scratch<Handler<Args...>>(m_Handlers)) handler(args...);
  }

 private:
  std::vector<Handler<Args...>> m_Handlers;
};
