#pragma once
#include <array>
#include <memory_resource>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/scene/Object.h"

class Actor;
class AttackData;
class Character;
class ScriptList;

/// Who runs a line of a script: nobody, an object of the scene, a fighter or another component, a script list, a hit.
/// It lasts as long as the call.
class ScriptCaller {
 public:
  ScriptCaller() = default;
  ScriptCaller(std::nullptr_t) {}
  ScriptCaller(Object* object) : m_Who(object) {}
  ScriptCaller(Component* component) : m_Who(component) {}
  ScriptCaller(ScriptList* list) : m_Who(list) {}
  ScriptCaller(AttackData* hit) : m_Who(hit) {}

  /// The caller if it is one of these, else none: As<Object>(), As<Character>(), …
  template <class T>
  T* As() const {
    using Kind = std::conditional_t<std::is_base_of_v<Component, T>, Component, T>;
    Kind* const* who = std::get_if<Kind*>(&m_Who);
    return who ? dynamic_cast<T*>(*who) : nullptr;
  }
  /// For the log.
  std::string Name() const;

 private:
  std::variant<std::monostate, Object*, Component*, ScriptList*, AttackData*> m_Who;
};

/// The arguments of a line, counted from 0. To ask for one that is missing, or that is no such value, ends the command.
class ScriptParams {
 public:
  /// Arguments are separated by commas. One that holds commas itself stands |between bars|.
  explicit ScriptParams(std::string_view text);
  ScriptParams(const ScriptParams&) = delete;

  size_t Count() const { return m_Params.size(); }
  std::string Text(size_t index) const { return std::string(At(index)); }
  int Int(size_t index) const;
  int64_t Long(size_t index) const;
  float Float(size_t index) const;
  bool Bool(size_t index) const;
  /// The heroine for "MC", else the fighter with this id, or none.
  Character* Fighter(size_t index) const;
  /// The same for actors of every kind.
  Actor* AnyActor(size_t index) const;

 private:
  void Split();
  std::string_view At(size_t index) const;
  template <class T>
  T Read(size_t index, const char* kind) const;

  std::array<std::byte, 1024> m_Memory;  // enough for most lines
  std::pmr::monotonic_buffer_resource m_Arena{m_Memory.data(), m_Memory.size()};
  std::pmr::string m_Text{&m_Arena};
  std::pmr::vector<std::string_view> m_Params{&m_Arena};
};

/// A command: true when it is done, or when what it asks about holds.
using ScriptParameter = bool (*)(const ScriptCaller& caller, const ScriptParams& param);

/// A command that is done at once.
template <void (*Act)(const ScriptParams&)>
bool Now(const ScriptCaller&, const ScriptParams& param) {
  Act(param);
  return true;
}

/// A command that acts on whoever runs it, if that is a T.
template <class T, void (*Act)(T&, const ScriptParams&)>
bool By(const ScriptCaller& caller, const ScriptParams& param) {
  if (T* who = caller.As<T>()) Act(*who, param);
  return false;
}
