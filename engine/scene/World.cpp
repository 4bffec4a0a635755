#include "engine/scene/World.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Object.h"
#include "engine/scene/Task.h"
#include "engine/scene/Time.h"

namespace {

constexpr Hook Hooks[] = {HookFixedStep, HookFrame, HookLate, HookKey};

struct Doomed {
  Ref<Object> object;
  double due;
};

struct State {
  std::vector<Object*> roots;
  std::vector<Component*> starting;
  /// Who is called, in order; a destroyed one leaves a gap until the frame's end.
  std::vector<Component*> called[std::size(Hooks)];
  std::vector<Doomed> doomed;
  std::vector<Object*> freeObjects;
  std::vector<Component*> freeComponents;
};
State s;

/// Calls everybody in the list. An error ends only the call in which it came up.
template <class F>
void ForEach(std::vector<Component*>& list, F call) {
  for (size_t i = 0; i < list.size(); ++i) {
    try {
      for (; i < list.size(); ++i)
        if (Component* component = list[i]; component && component->IsOn()) call(*component);
    } catch (...) {
      ReportError(list[i] ? list[i]->Name() : "destroyed component");
    }
  }
}

}

void World::Open() { s = {}; }

void World::Close() {
  while (!s.roots.empty()) s.roots.back()->Destroy();
  FreeDestroyed();
}

void World::Clear() {
  // The kept ones stay in front while the others go.
  for (size_t i = 0; i < s.roots.size();)
    if (s.roots[i]->m_Kept)
      ++i;
    else
      s.roots[i]->Destroy();
}

const std::vector<Object*>& Object::Roots() { return s.roots; }

void World::Add(Component& component) {
  if (component.m_Starting || component.m_Started) return;
  component.m_Starting = true;
  s.starting.push_back(&component);
}

void World::Start() {
  for (size_t i = 0; i < s.starting.size(); ++i) {
    Component* component = s.starting[i];
    if (!component) continue;
    component->m_Starting = false;
    if (!component->m_On) continue;
    component->m_Started = true;
    for (size_t hook = 0; hook < std::size(Hooks); ++hook) {
      if (!(component->Class().hooks & Hooks[hook])) continue;
      auto& list = s.called[hook];
      auto place = list.end();
      while (place != list.begin() && (!place[-1] || component->ComesBefore(*place[-1]))) --place;
      list.insert(place, component);
    }
    Guard(component->Name(), [&] { component->OnStart(); });
  }
  s.starting.clear();
}

void World::Call(Hook hook) {
  switch (hook) {
    case HookFixedStep:
      return ForEach(s.called[0], [](Component& c) { c.OnFixedStep(); });
    case HookFrame:
      return ForEach(s.called[1], [](Component& c) { c.OnFrame(); });
    case HookLate:
      return ForEach(s.called[2], [](Component& c) { c.OnLate(); });
    case HookKey:
      break;
  }
}

void World::CallKey(Key key) {
  ForEach(s.called[3], [key](Component& c) { c.OnKey(key); });
}

namespace {

template <class F>
void Everywhere(F call) {
  std::vector<Component*> all;
  for (Object* root : Object::Roots())
    for (Component* component : root->GetAllBelow<Component>()) all.push_back(component);
  ForEach(all, call);
}

}

void World::CallFocus(bool focus) {
  Everywhere([focus](Component& c) { c.OnFocus(focus); });
}
void World::CallQuit() {
  Everywhere([](Component& c) { c.OnQuit(); });
}

void World::Remove(Component& component) {
  if (component.m_Starting)
    std::replace(s.starting.begin(), s.starting.end(), &component, static_cast<Component*>(nullptr));
  if (component.m_Started)
    for (size_t hook = 0; hook < std::size(Hooks); ++hook)
      if (component.Class().hooks & Hooks[hook])
        std::replace(s.called[hook].begin(), s.called[hook].end(), &component, static_cast<Component*>(nullptr));
  Tasks::Forget(component);
  s.freeComponents.push_back(&component);
}

void Object::DestroyAfter(float seconds) { s.doomed.push_back({this, Time::Now() + seconds - 1e-5}); }

void World::DestroyDue() {
  for (size_t i = 0; i < s.doomed.size(); ++i) {
    if (s.doomed[i].due > Time::Now()) continue;
    if (Object* object = s.doomed[i].object.Get()) object->Destroy();
    s.doomed[i].object = nullptr;
  }
  std::erase_if(s.doomed, [](const Doomed& doomed) { return !doomed.object; });
}

void World::FreeDestroyed() {
  if (s.freeComponents.empty() && s.freeObjects.empty()) return;
  for (auto& list : s.called) std::erase(list, nullptr);
  // An end may bring about another one.
  while (!s.freeComponents.empty() || !s.freeObjects.empty()) {
    const auto components = std::exchange(s.freeComponents, {});
    const auto objects = std::exchange(s.freeObjects, {});
    for (Component* component : components) delete component;
    for (Object* object : objects) delete object;
  }
}

// --- components

std::string Component::Name() const {
  return m_Object ? m_Object->Path() + ":" + m_Class->name : m_Class ? m_Class->name : "component";
}

bool Component::ComesBefore(const Component& other) const {
  return m_Class->order != other.m_Class->order ? m_Class->order < other.m_Class->order : m_Number < other.m_Number;
}

void Component::SetEnabled(bool enabled) {
  m_Enabled = enabled;
  Refresh();
}

void Component::Refresh() {
  const bool live = m_Object->m_Live && !m_Destroyed;
  if (live && !m_Woken) {
    m_Woken = true;
    Guard(Name(), [this] { OnWake(); });
    if (!m_Object->m_Live || m_Destroyed) return;
  }
  const bool on = live && m_Enabled;
  if (on == m_On) return;
  m_On = on;
  if (m_Object->m_Rect) ++Object::s_WidgetChanges;
  if (on) {
    World::Add(*this);
    Guard(Name(), [this] { OnEnable(); });
  } else {
    Guard(Name(), [this] { OnDisable(); });
  }
}

// --- objects, as far as life and death are concerned

Object* Object::Create(std::string_view name, Object* parent, bool active) {
  auto* object = new Object(name);
  object->m_Active = active;
  object->Join(parent);
  object->Wake();
  return object;
}

Object* Object::Clone(Object* parent) const {
  Object* copy = Copy({const_cast<Object*>(this)}).front();
  copy->m_Name += "(Clone)";
  copy->Join(parent);
  copy->Wake();
  return copy;
}

void Object::Join(Object* parent) {
  struct Enter {
    static void Tree(Object& object) {
      object.m_InWorld = true;
      for (Object* child : object.m_Children) Tree(*child);
    }
  };
  Enter::Tree(*this);
  const bool late = parent && parent->m_Destroyed;
  m_Parent = late ? nullptr : parent;
  (m_Parent ? parent->m_Children : s.roots).push_back(this);
  MovePlace();
  if (late) Destroy();  // what is made below something destroyed ends with it
}

void Object::Wake() {
  if (m_Active && !m_Destroyed && (!m_Parent || m_Parent->m_Live)) Switch(true);
}

void Object::SetActive(bool active) {
  if (m_Active == active || m_Destroyed) return;
  m_Active = active;
  if (m_InWorld && (!m_Parent || m_Parent->m_Live)) Switch(active);
}

/// Hooks may switch, destroy and move anything, this object too. So after each call the walk looks again from the
/// start for what is not yet as it should be, and ends when a call has turned this object back.
void Object::Switch(bool on) {
  if (m_Live == on) return;
  m_Live = on;
  if (m_Rect) ++s_WidgetChanges;
  for (size_t i = 0; i < m_Components.size();) {
    Component* component = m_Components[i];
    const bool wasOn = component->m_On, wasWoken = component->m_Woken;
    if (!on && component->m_Tasks > 0) component->StopTasks();
    component->Refresh();
    if (m_Live != on) return;
    i = wasOn == component->m_On && wasWoken == component->m_Woken ? i + 1 : 0;
  }
  for (size_t i = 0; i < m_Children.size();) {
    Object* child = m_Children[i];
    if (!child->m_Active || child->m_Live == on) {
      ++i;
      continue;
    }
    child->Switch(on);
    if (m_Live != on) return;
    i = 0;
  }
}

void Object::KeepAcrossScenes() {
  Object* top = this;
  while (top->m_Parent) top = top->m_Parent;
  top->m_Kept = true;
}

void Object::Destroy() {
  if (m_Destroyed) return;
  struct End {
    static void Mark(Object& object) {
      object.m_Destroyed = true;
      for (Object* child : object.m_Children) Mark(*child);
    }
    static void Hooks(Object& object) {
      for (size_t i = 0; i < object.m_Components.size(); ++i) {
        Component* component = object.m_Components[i];
        if (component->m_Destroyed) continue;
        component->m_Destroyed = true;
        if (component->m_Woken) Guard(component->Name(), [&] { component->OnDestroy(); });
      }
      for (size_t i = 0; i < object.m_Children.size(); ++i) Hooks(*object.m_Children[i]);
    }
    static void Free(Object& object) {
      for (Component* component : object.m_Components) {
        component->Forget();
        World::Remove(*component);
      }
      for (Object* child : object.m_Children) Free(*child);
      object.Forget();
      s.freeObjects.push_back(&object);
    }
  };
  if (!m_InWorld) {
    delete this;
    return;
  }
  Switch(false);
  End::Mark(*this);
  End::Hooks(*this);
  Unlink();
  End::Free(*this);
}

void Object::Destroy(Component& component) {
  if (component.m_Destroyed) return;
  if (component.m_Tasks > 0) component.StopTasks();
  component.SetEnabled(false);
  component.m_Destroyed = true;
  if (component.m_Woken) Guard(component.Name(), [&] { component.OnDestroy(); });
  std::erase(component.m_Object->m_Components, &component);
  component.Forget();
  World::Remove(component);
}

void Object::Unlink() {
  std::erase(m_Parent ? m_Parent->m_Children : s.roots, this);
  m_Parent = nullptr;
}

Object::~Object() {
  if (m_InWorld) return;  // its parts are freed each for itself
  for (Component* component : m_Components) delete component;
  for (Object* child : m_Children) delete child;
}

void Object::SetParent(Object* parent, Keep keep) {
  if (m_Destroyed || (parent && (parent == this || parent->IsBelow(*this) || parent->m_Destroyed))) return;
  const Vector3 position = Position();
  const Matrix world = ToWorld();
  Unlink();
  m_Parent = parent;
  (parent ? parent->m_Children : s.roots).push_back(this);
  MovePlace();
  if (keep == Keep::World) {
    SetPosition(position);
    // Sign and angle share the turn; the sign goes to x, as everywhere.
    const Matrix local = parent ? glm::inverse(parent->ToWorld()) * world : world;
    const Vector2 x(local[0]), y(local[1]);
    const float height = glm::length(y);
    if (height > 0) {
      m_Rotation.z = Degrees(std::atan2(-y.x, y.y));
      m_Scale = {(x.x * y.y - x.y * y.x) / height, height, m_Scale.z};
      MovePlace();
    }
  }
  const bool live = m_Active && (!parent || parent->m_Live);
  if (live != m_Live) Switch(live);
}
