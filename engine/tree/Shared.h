#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"
#include "engine/base/Ref.h"

/// A value that tasks can share, of any kind.
class TreeValue {
 public:
  virtual ~TreeValue() = default;
  virtual std::shared_ptr<TreeValue> Copy() const = 0;
  /// False when the other one is of another kind.
  virtual bool Take(const TreeValue& other) = 0;
};

template <class T>
class TreeValueOf final : public TreeValue {
 public:
  explicit TreeValueOf(T start) : value(std::move(start)) {}
  std::shared_ptr<TreeValue> Copy() const override { return std::make_shared<TreeValueOf>(value); }
  bool Take(const TreeValue& other) override {
    const auto* same = dynamic_cast<const TreeValueOf*>(&other);
    if (same) value = same->value;
    return same != nullptr;
  }
  T value;
};

template <class T>
struct TreeKindOf {
  using Type = T;
};
template <class T>
struct TreeKindOf<T*> {
  using Type = Ref<T>;
};
template <>
struct TreeKindOf<const char*> {
  using Type = std::string;
};
template <>
struct TreeKindOf<double> {
  using Type = float;
};
/// The kind of variable that holds such a value.
template <class T>
using TreeKind = typename TreeKindOf<std::decay_t<const T>>::Type;

/// A task's field that files can bind to a variable. Bound, it is that variable; otherwise it has a value of its own,
/// which it keeps from one run of the task to the next.
///
/// A copy of it is the same variable, so one given to a Task (by value, as always) outlives the tree. Assigning writes
/// the value.
template <class T>
class Shared {
 public:
  Shared(T value = {}) : m_Value(std::make_shared<TreeValueOf<T>>(std::move(value))) {}
  Shared(const Shared&) = default;
  Shared& operator=(const Shared& other) { return *this = other.Get(); }
  Shared& operator=(const T& value) {
    m_Value->value = value;
    return *this;
  }

  const T& Get() const { return m_Value->value; }
  operator const T&() const { return Get(); }
  /// Whether a reference leads to somebody.
  explicit operator bool() const requires(!std::is_convertible_v<T, bool> && std::is_constructible_v<bool, T>) {
    return bool(Get());
  }
  /// Into the value, or right to whom a reference leads.
  decltype(auto) operator->() const {
    if constexpr (requires { Get().operator->(); })
      return Get().operator->();
    else
      return &Get();
  }

  void Bind(std::shared_ptr<TreeValueOf<T>> variable) { m_Value = std::move(variable); }

 private:
  std::shared_ptr<TreeValueOf<T>> m_Value;
};

/// Variables by name: a tree's own ones, or the global ones of all trees.
class TreeVariables {
 public:
  static TreeVariables& Global();

  /// The value, or none.
  template <class T>
  const T* Find(std::string_view name) const {
    const auto found = m_Values.find(name);
    return found == m_Values.end() ? nullptr : &As<T>(name, *found->second)->value;
  }
  /// Writes it; a variable that doesn't exist comes into being with the kind of the value.
  template <class T>
  void Set(std::string_view name, const T& value) {
    Open<T>(name)->value = value;
  }
  void Set(std::string_view name, const std::shared_ptr<TreeValue>& value);

  /// The variable itself, made when there is none yet. Throws when it is of another kind.
  template <class T>
  std::shared_ptr<TreeValueOf<T>> Open(std::string_view name) {
    auto found = m_Values.find(name);
    if (found == m_Values.end()) found = m_Values.emplace(name, std::make_shared<TreeValueOf<T>>(T())).first;
    return As<T>(name, *found->second), std::static_pointer_cast<TreeValueOf<T>>(found->second);
  }

  /// The variables that "$Name" or "@Name" in the tree that is being read belongs to, and its name alone; none when the
  /// text is a plain value.
  static TreeVariables* Named(std::string_view& text);

 private:
  template <class T>
  static TreeValueOf<T>* As(std::string_view name, TreeValue& value) {
    auto* same = dynamic_cast<TreeValueOf<T>*>(&value);
    if (!same) Refuse(name);
    return same;
  }
  [[noreturn]] static void Refuse(std::string_view name);

  std::map<std::string, std::shared_ptr<TreeValue>, std::less<>> m_Values;
};

/// In files a shared field is a plain value, "$Name" for a variable of its tree or "@Name" for a global one.
template <class T>
void ReadLink(FieldReader& reader, std::string_view text, Shared<T>& field) {
  if (TreeVariables* variables = TreeVariables::Named(text)) {
    try {
      field.Bind(variables->Open<T>(text));
    } catch (const std::runtime_error& error) {
      reader.Fail(error.what());
    }
  } else if constexpr (TextValue<T>) {
    T value{};
    if (!FromText(text, value)) reader.Fail("\"" + std::string(text) + "\" is no " + std::string(TypeName<T>()));
    field = value;
  } else {
    reader.Fail("only a variable can stand here, not \"" + std::string(text) + "\"");
  }
}

/// Makes a kind of value known to files, in one line beside its type:
///
///   TREE_VARIABLE(character, Ref<Character>);      <var name="Boss" type="character"/>
#define TREE_VARIABLE(Name, ...) \
  [[maybe_unused]] static const bool treeVariable_##Name = TreeValueKind::Register<__VA_ARGS__>(#Name)

struct TreeValueKind {
  std::shared_ptr<TreeValue> (*read)(FieldReader&);  // a whole <var>

  static const TreeValueKind* Find(std::string_view name);
  static bool Register(const char* name, TreeValueKind kind);
  template <class T>
  static bool Register(const char* name) {
    return Register(name, {Read<T>});
  }

 private:
  template <class T>
  struct Variable {
    std::string name, type;
    T value{};
    void Fields(auto& f) {
      f("name", name);
      f("type", type);
      f("value", value);
    }
  };
  template <class T>
  static std::shared_ptr<TreeValue> Read(FieldReader& reader) {
    Variable<T> variable;
    reader.Read(variable);
    return std::make_shared<TreeValueOf<T>>(variable.value);
  }
};
