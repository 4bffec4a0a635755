#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/Object.h"

/// Registers a component class, so that objects can carry it and files can name it. One line beside the class:
///
///   COMPONENT(Gate);
///   COMPONENT(DialogPage).Message("DialogMoveEnd", &DialogPage::DialogMoveEnd);
///   COMPONENT(SpineAnimation).Before(1);
#define COMPONENT(Type) [[maybe_unused]] static const ClassBuilder<Type> component_##Type = ClassBuilder<Type>(#Type)

/// What is known of a component class.
struct ClassInfo {
  std::string name;
  const std::type_info* type;
  Component* (*make)();
  unsigned hooks;
  int order = 0;  // among the hooks of a frame, smaller ones first
  void (*read)(Component&, FieldReader&);
  void (*copy)(Component& from, Component& to);

  /// The class of this name, or none.
  static const ClassInfo* Find(std::string_view name);
  static const ClassInfo& Of(const std::type_info& type);
  static ClassInfo& Register(ClassInfo info);

  using Receiver = std::function<bool(Component&)>;
  static void RegisterMessage(std::string_view name, Receiver receiver);
  static const std::vector<Receiver>* Receivers(std::string_view name);
};

/// The copy that is being made of this object or component, or itself when it lies outside of what is copied.
Object* CopyOf(Object* original);
Component* CopyOf(Component* original);

/// Makes references inside a copied value point to the copies.
template <class T>
void Relink(T& value) {
  if constexpr (requires { CopyOf(value.Get()); }) {
    using Target = std::remove_pointer_t<decltype(value.Get())>;
    if (value) value = static_cast<Target*>(CopyOf(value.Get()));
  } else if constexpr (Record<T>) {
    auto relink = [](const char*, auto& field) { Relink(field); };
    value.Fields(relink);
  } else if constexpr (!std::is_same_v<T, std::vector<bool>> && requires {
                         typename T::value_type;
                         value.resize(0);
                       }) {
    for (auto& item : value) Relink(item);
  }
}

template <class T>
class ClassBuilder {
 public:
  explicit ClassBuilder(const char* name)
      : m_Info(ClassInfo::Register({name, &typeid(T), [] { return static_cast<Component*>(new T); },
                                    T::template HooksOf<T>(), 0, Read, Copy})) {}

  /// A method without arguments that messages, widgets and files can name.
  template <class U>
  ClassBuilder& Message(const char* name, void (U::*method)()) {
    ClassInfo::RegisterMessage(name, [method](Component& component) {
      T* target = dynamic_cast<T*>(&component);
      if (target) (target->*method)();
      return target != nullptr;
    });
    return *this;
  }
  /// Its hooks come before those of ordinary components; the higher, the earlier.
  ClassBuilder& Before(int rank) {
    m_Info.order = -rank;
    return *this;
  }

 private:
  static void Read(Component& component, FieldReader& reader) { reader.Read(static_cast<T&>(component)); }

  static void Copy(Component& from, Component& to) {
    static std::vector<void*> places;
    places.clear();
    auto note = [](const char*, auto& field) { places.push_back(&field); };
    static_cast<T&>(from).Fields(note);
    auto take = [next = places.begin()](const char*, auto& field) mutable {
      field = *static_cast<std::remove_reference_t<decltype(field)>*>(*next++);
      Relink(field);
    };
    static_cast<T&>(to).Fields(take);
  }

  ClassInfo& m_Info;
};

/// A reference in a file is the path of an object, seen from the one that bears the field: "Sign/icon", "..", or from
/// the top of the file: "/Sign" (in a scene, "/Gate/Sign"). A component is found on it by the field's type;
/// "Panel:TweenAnimation[1]" names its class, and its number where there are several.
void ReadLink(FieldReader& reader, std::string_view path, const std::function<bool(Object*, Component*)>& take);

template <class T>
requires std::is_same_v<T, Object> || std::is_base_of_v<Component, T>
void ReadLink(FieldReader& reader, std::string_view path, Ref<T>& value) {
  ReadLink(reader, path, [&value](Object* object, Component* component) {
    if constexpr (std::is_same_v<T, Object>)
      value = object;
    else
      value = component ? dynamic_cast<T*>(component) : object->TryGet<T>();
    return bool(value);
  });
}
