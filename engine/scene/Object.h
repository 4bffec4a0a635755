#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectPlace.h"

/// A thing in the scene: a name, a place, components that act, and children that go where it goes.
///
/// Whoever keeps an object or a component beyond the current call keeps a Ref to it.
///
/// Look-ups come in pairs. Child and Get are for what must be there: its lack throws, with the path in the message,
/// and ends the call. TryChild and TryGet are for what may be missing, and answer none.
class Object final : public Tracked {
 public:
  /// A new object in the scene. An inactive one gives its components no hook before it is activated.
  static Object* Create(std::string_view name, Object* parent = nullptr, bool active = true);
  /// A copy of a living object with all below it, called like it plus "(Clone)". Only authored fields are copied.
  Object* Clone(Object* parent = nullptr) const;

  /// Switches it off and ends all that it carries, components and children. With a model it then gets copies of that
  /// one's instead, so that it is as good as new.
  void Renew(const Object* model);

  /// The first active object of this name, or of this path ("NewCamera/Main Camera").
  static Object* Find(std::string_view path);
  static Object* FindByTag(std::string_view tag);
  /// The objects without a parent, in the scene and kept ones.
  static const std::vector<Object*>& Roots();

  const std::string& Name() const { return m_Name; }
  void SetName(std::string_view name) { m_Name = name; }
  /// With all its parents: "Canvas/MainPage/HP".
  std::string Path() const;

  int m_Layer = 0;
  std::string m_Tag;

  // --- activity
  /// Its own flag.
  bool Active() const { return m_Active; }
  /// Its own and all its parents'.
  bool ActiveInTree() const { return m_Live; }
  /// The hooks of everything that this switches on or off run inside the call.
  void SetActive(bool active);
  /// With its children, it stays when another scene is loaded.
  void KeepAcrossScenes();
  /// Its hooks run inside the call, then every reference to it and its children reads as none. From the call on it
  /// takes on nothing new: it isn't switched or moved to another parent, and what is added to it ends at once.
  void Destroy();
  /// The same after some seconds of game time, later than every delayed call that is due by then.
  void DestroyAfter(float seconds);

  // --- the tree
  enum class Keep { Local, World };
  Object* Parent() const { return m_Parent; }
  void SetParent(Object* parent, Keep keep = Keep::Local);
  const std::vector<Object*>& Children() const { return m_Children; }
  /// A child by name, or further down by path ("SceneRoot/Collider/Edge"). Inactive ones are found too.
  Object& Child(std::string_view path) const;
  Object* TryChild(std::string_view path) const;
  /// Its place among its siblings. Numbers past the end mean the last.
  int Index() const;
  void SetIndex(int index);
  bool IsBelow(const Object& other) const;

  // --- components
  template <class T>
  T* Add() {
    return static_cast<T*>(Add(ClassOf(typeid(T))));
  }
  Component* Add(const ClassInfo& type);
  /// The first component of this class or one derived from it.
  template <class T>
  T& Get() const {
    return Need(TryGet<T>(), "");
  }
  template <class T>
  T* TryGet() const {
    for (Component* component : m_Components)
      if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = TryGet<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    Collect(all);
    return all;
  }
  /// Looks here first, then below, depth first. Inactive objects are left out unless asked for.
  enum class Inactive { LeftOut, Included };
  template <class T>
  T& GetBelow(Inactive inactive = Inactive::LeftOut) const {
    return Need(TryGetBelow<T>(inactive), " below it");
  }
  template <class T>
  T* TryGetBelow(Inactive inactive = Inactive::LeftOut) const {
    if (inactive == Inactive::LeftOut && !m_Live) return nullptr;
    if (T* found = TryGet<T>()) return found;
    for (Object* child : m_Children)
      if (T* found = child->TryGetBelow<T>(inactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAllBelow(Inactive inactive = Inactive::LeftOut) const {
    std::vector<T*> all;
    CollectBelow(all, inactive);
    return all;
  }
  /// Looks here first, then in the nearest parent that has one.
  template <class T>
  T& GetAbove() const {
    return Need(TryGetAbove<T>(), " above it");
  }
  template <class T>
  T* TryGetAbove() const {
    for (const Object* object = this; object; object = object->m_Parent)
      if (T* found = object->TryGet<T>()) return found;
    return nullptr;
  }
  const std::vector<Component*>& Components() const { return m_Components; }
  static void Destroy(Component& component);

  /// Calls the method registered under this name in every component that has one; false when there was none.
  bool Send(std::string_view message);

  // --- the place. Angles are degrees, counter-clockwise on the screen.
  Vector3 Position() const { return Vector3(ToWorld()[3]); }
  void SetPosition(Vector3 position);
  Vector3 LocalPosition() const;
  void SetLocalPosition(Vector3 position);
  float Rotation() const;  // in the world about z, 0 to 360
  void SetRotation(float degrees);
  Vector3 LocalRotation() const { return m_Rotation; }
  void SetLocalRotation(Vector3 degrees);
  Vector3 Scale() const { return m_Scale; }  // its own; left is x −1
  void SetScale(Vector3 scale);
  Vector3 WorldScale() const;  // signs included

  const Matrix& ToWorld() const;
  Vector3 ToWorld(Vector3 local) const { return Vector3(ToWorld() * Vector4(local, 1)); }
  Vector3 ToLocal(Vector3 world) const;
  /// Grows whenever its place in the world may have changed.
  uint32_t PlaceVersion() const { return m_PlaceVersion; }
  /// The same for all objects together.
  static uint64_t PlaceVersions();

  // --- the place of a widget
  const RectPlace* Rect() const { return m_Rect.get(); }
  void SetRect(const RectPlace& rect);
  /// From its anchors to its pivot.
  Vector2 AnchoredPosition() const { return m_Rect ? m_Rect->position : Vector2(m_Position); }
  void SetAnchoredPosition(Vector2 position);
  /// Width and height of its rectangle in its own units; zero when it has none. Writing them keeps pivot and anchors.
  Vector2 Size() const;
  void SetSize(Vector2 size);
  /// Its rectangle in its own units, with the pivot at zero.
  Bounds LocalBounds() const;
  /// Grows with whatever happens to a widget anywhere, so that pages at rest can stay as they were drawn.
  static inline uint32_t s_WidgetChanges = 0;

 private:
  friend class World;
  friend class Template;
  friend class Component;
  friend Object* CopyOf(Object* original);
  friend Component* CopyOf(Component* original);

  explicit Object(std::string_view name) : m_Name(name) {}
  ~Object();

  static const ClassInfo& ClassOf(const std::type_info& type);
  Component* Attach(const ClassInfo& type);                                 // without any hook
  static std::vector<Object*> Copy(const std::vector<Object*>& originals);  // asleep, references among them remapped
  Object* CopyTree(Object* copy) const;
  void CopyFields() const;
  void FinishCopy() const;
  void Enter();
  void Join(Object* parent);
  bool ShouldLive() const { return m_InWorld && m_Active && !m_Destroyed && (!m_Parent || m_Parent->m_Live); }
  void Refresh();  // brings the hooks here and below in line with the flags
  void Unlink();
  void MovePlace();
  Vector2 AnchorPoint() const;

  [[noreturn]] void Lacks(std::string_view what, std::string_view where) const;
  template <class T>
  T& Need(T* found, std::string_view where) const {
    if (!found) Lacks(TypeName<T>(), where);
    return *found;
  }
  template <class T>
  void Collect(std::vector<T*>& all) const {
    for (Component* component : m_Components)
      if (T* found = dynamic_cast<T*>(component)) all.push_back(found);
  }
  template <class T>
  void CollectBelow(std::vector<T*>& all, Inactive inactive) const {
    if (inactive == Inactive::LeftOut && !m_Live) return;
    Collect(all);
    for (Object* child : m_Children) child->CollectBelow(all, inactive);
  }

  std::string m_Name;
  Object* m_Parent = nullptr;
  std::vector<Object*> m_Children;
  std::vector<Component*> m_Components;
  mutable Object* m_Copy = nullptr;  // during a copy only

  Vector3 m_Position{0, 0, 0};  // of a widget, only z counts
  Vector3 m_Rotation{0, 0, 0};
  Vector3 m_Scale{1, 1, 1};
  std::unique_ptr<RectPlace> m_Rect;
  mutable Matrix m_ToWorld{1};
  mutable bool m_ToWorldValid = false;
  uint32_t m_PlaceVersion = 0;

  bool m_Active = true;
  bool m_Live = false;
  bool m_InWorld = false;
  bool m_Kept = false;
  bool m_Destroyed = false;
};
