#pragma once
#include <cstddef>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

/// The name of a type as it is written in the code: "LevelSaveStr".
template <class T>
constexpr std::string_view TypeName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "… [with T = Name; std::string_view = …]"
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_first_of(";]"));
}

/// Whoever a Ref can remember. Its references read as none from its end on, or earlier, from Forget().
class Tracked {
 public:
  Tracked() = default;
  Tracked(const Tracked&) {}  // a copy is somebody else
  Tracked& operator=(const Tracked&) { return *this; }

 protected:
  ~Tracked() {
    Forget();
    if (m_Anchor) m_Anchor->Release();
  }

  /// Also references that are made from now on read as none.
  void Forget() {
    m_Forgotten = true;
    if (m_Anchor) m_Anchor->alive = false;
  }
  bool Forgotten() const { return m_Forgotten; }

 private:
  template <class T>
  friend class Ref;

  struct Anchor {
    int holders = 1;
    bool alive = true;
    void Release() {
      if (--holders == 0) delete this;
    }
  };

  mutable Anchor* m_Anchor = nullptr;
  bool m_Forgotten = false;
};

/// Points at a scene object, a component or anything else Tracked, and tests as false once that is gone.
/// Using it then throws; two references to the same thing stay equal even afterwards.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : m_Target(target) {
    if (!target) return;
    const Tracked& tracked = *target;
    if (!tracked.m_Anchor) tracked.m_Anchor = new Tracked::Anchor{.alive = !tracked.m_Forgotten};
    m_Anchor = tracked.m_Anchor;
    ++m_Anchor->holders;
  }
  Ref(const Ref& other) : m_Target(other.m_Target), m_Anchor(other.m_Anchor) {
    if (m_Anchor) ++m_Anchor->holders;
  }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other) : Ref(other.Get()) {}
  Ref(Ref&& other) noexcept
      : m_Target(std::exchange(other.m_Target, nullptr)), m_Anchor(std::exchange(other.m_Anchor, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(m_Target, other.m_Target);
    std::swap(m_Anchor, other.m_Anchor);
    return *this;
  }
  ~Ref() {
    if (m_Anchor) m_Anchor->Release();
  }

  explicit operator bool() const { return m_Anchor && m_Anchor->alive; }

  /// The target, or none.
  T* Get() const { return *this ? m_Target : nullptr; }

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!*this) throw std::runtime_error("missing " + std::string(TypeName<T>()));
    return *m_Target;
  }

  friend bool operator==(const Ref& a, const Ref& b) { return a.m_Anchor == b.m_Anchor; }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

  size_t Hash() const { return std::hash<const void*>()(m_Anchor); }

 private:
  T* m_Target = nullptr;
  Tracked::Anchor* m_Anchor = nullptr;
};

template <class T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const { return ref.Hash(); }
};
