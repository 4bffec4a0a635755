/*
 * Keeps the lists of root objects, of components waiting to start and of components to call per
 * hook, and carries objects and components from creation to their end. Join puts an object into
 * the world, and Refresh passes a change of state down the tree, which wakes, enables or disables
 * components. An enabled component waits until World::Start sorts it into the hook lists. Destroy
 * marks a whole branch, runs its last hooks and leaves gaps in the lists. The memory of what was
 * in the world goes only in FreeDestroyed, so a pass that is still running keeps valid pointers.
 */
#include "engine/scene/World.h"

#include <algorithm>
#include <tuple>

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

struct WorldLists {
  std::vector<Object*> roots;
  std::vector<Component*> starting;
  /// Who is called, in order; a destroyed one leaves a gap until the frame's end.
  std::vector<Component*> called[std::size(Hooks)];
  std::vector<Doomed> doomed;
  std::vector<Object*> freeObjects;
  std::vector<Component*> freeComponents;
};
WorldLists s_World;

/// Calls everybody in the list. An error ends only the call in which it came up.
template <class F>
void ForEach(std::vector<Component*>& list, F call) {
  // Both loops share the index: after an error the outer one steps past the component that threw,
  // and the inner one goes on behind it. The try is thus entered once per error, not once per
  // component.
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

void World::Open() { s_World = {}; }

// Destroy takes the object out of the roots, so the loop also reaches roots that hooks make
// meanwhile.
void World::Close() {
  while (!s_World.roots.empty()) s_World.roots.back()->Destroy();
  FreeDestroyed();
}

void World::Clear() {
  // A hook may make, move and destroy others, so the search begins anew each time.
  for (;;) {
    const auto next = std::ranges::find(s_World.roots, false, &Object::m_Kept);
    if (next == s_World.roots.end()) return;
    (*next)->Destroy();
  }
}

const std::vector<Object*>& Object::Roots() { return s_World.roots; }

// A component enters the start list once, however often it is switched before its start. After the
// start it stays in the hook lists, where ForEach passes over it while it is off.
void World::Add(Component& component) {
  if (component.m_Starting || component.m_Started) return;
  component.m_Starting = true;
  s_World.starting.push_back(&component);
}

void World::Start() {
  // OnStart may create components, which are appended here and start in the same pass; an index
  // survives the growth of the list, an iterator would not.
  for (size_t i = 0; i < s_World.starting.size(); ++i) {
    Component* component = s_World.starting[i];
    if (!component) continue;
    // Cleared before the test of m_On, so that a component which is off now can be added again
    // when it is switched on.
    component->m_Starting = false;
    if (!component->m_On) continue;
    component->m_Started = true;
    for (size_t hook = 0; hook < std::size(Hooks); ++hook) {
      if (!(component->Class().hooks & Hooks[hook])) continue;
      auto& list = s_World.called[hook];
      // The search runs from the back, past gaps and past all that the new one comes before. With
      // orders 0 and 10 in the list, a component of order 5 passes the 10, stops at the 0 and
      // lands between them.
      auto place = list.end();
      while (place != list.begin() && (!place[-1] || component->ComesBefore(*place[-1]))) --place;
      list.insert(place, component);
    }
    component->Call(&Component::OnStart);
  }
  s_World.starting.clear();
}

void World::Call(Hook hook) {
  switch (hook) {
    case HookFixedStep:
      return ForEach(s_World.called[0], [](Component& c) { c.OnFixedStep(); });
    case HookFrame:
      return ForEach(s_World.called[1], [](Component& c) { c.OnFrame(); });
    case HookLate:
      return ForEach(s_World.called[2], [](Component& c) { c.OnLate(); });
    case HookKey:
      // Keys go through CallKey, since OnKey needs to know which one.
      break;
  }
}

void World::CallKey(Key key) {
  ForEach(s_World.called[3], [key](Component& c) { c.OnKey(key); });
}

namespace {

template <class F>
void Everywhere(F call) {
  // The components are gathered first, so that a hook can change the tree without disturbing the
  // walk.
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

// Entries become null instead of being erased, because Start or ForEach may be walking the same
// list by index. The test at the top keeps a component from being put up for deletion twice.
void World::Remove(Component& component) {
  if (component.Forgotten()) return;
  component.Forget();
  if (component.m_Starting)
    std::replace(s_World.starting.begin(), s_World.starting.end(), &component, static_cast<Component*>(nullptr));
  if (component.m_Started)
    for (size_t hook = 0; hook < std::size(Hooks); ++hook)
      if (component.Class().hooks & Hooks[hook])
        std::replace(s_World.called[hook].begin(), s_World.called[hook].end(), &component,
                     static_cast<Component*>(nullptr));
  Tasks::Forget(component);
  s_World.freeComponents.push_back(&component);
}

// The small deduction absorbs rounding in the summed frame times. An object with 2 s to go at time
// 10 is due at 11.99999, so a frame that ends at 11.999995 still takes it.
void Object::DestroyAfter(float seconds) { s_World.doomed.push_back({this, Time::Now() + seconds - 1e-5}); }

void World::DestroyDue() {
  // A hook that runs in Destroy may call DestroyAfter and lengthen the list, hence the index and
  // the erasing only after the loop.
  for (size_t i = 0; i < s_World.doomed.size(); ++i) {
    if (s_World.doomed[i].due > Time::Now()) continue;
    if (Object* object = s_World.doomed[i].object.Get()) object->Destroy();
    s_World.doomed[i].object = nullptr;
  }
  std::erase_if(s_World.doomed, [](const Doomed& doomed) { return !doomed.object; });
}

void World::FreeDestroyed() {
  Tasks::FreeEnded();  // while their owners are still there
  // Remove leaves a gap in a hook list only together with an entry in freeComponents, so with
  // nothing to free there are no gaps to close either.
  if (s_World.freeComponents.empty() && s_World.freeObjects.empty()) return;
  for (auto& list : s_World.called) std::erase(list, nullptr);
  // An end may bring about another one.
  for (size_t component = 0, object = 0;
       component < s_World.freeComponents.size() || object < s_World.freeObjects.size();)
    if (component < s_World.freeComponents.size())
      delete s_World.freeComponents[component++];
    else
      delete s_World.freeObjects[object++];
  s_World.freeComponents.clear();
  s_World.freeObjects.clear();
}

// --- components

std::string Component::Name() const {
  return m_Object ? m_Object->Path() + ":" + m_Class->name : m_Class ? m_Class->name : "component";
}

// The class order decides first, and m_Number only between equals: order 2 with number 9 comes
// before order 5 with number 1.
bool Component::ComesBefore(const Component& other) const {
  return m_Class->order != other.m_Class->order ? m_Class->order < other.m_Class->order : m_Number < other.m_Number;
}

void Component::SetEnabled(bool enabled) {
  m_Enabled = enabled;
  Refresh();
}

void Component::Call(void (Component::*hook)()) {
  try {
    (this->*hook)();
  } catch (...) {
    ReportError(Name());
  }
}

bool Component::Ending() const { return m_Destroyed || m_Object->m_Destroyed; }

void Component::Refresh() {
  // Asked anew at each use, because stopping tasks or waking may itself destroy the component or
  // switch its object off.
  const auto live = [this] { return m_Object->m_Live && !Ending(); };
  // Tasks end when the object goes off or something is destroyed; SetEnabled(false) alone leaves
  // them running.
  if (!live() && m_Tasks > 0) StopTasks();
  if (live() && !std::exchange(m_Woken, true)) Call(&Component::OnWake);
  const bool on = live() && m_Enabled;
  if (on == m_On) return;
  // Stored before the hook runs, so that a hook which calls SetEnabled compares with the new state
  // and doesn't repeat this change.
  m_On = on;
  if (m_Object->m_Rect) ++Object::s_WidgetChanges;
  if (on) World::Add(*this);
  Call(on ? &Component::OnEnable : &Component::OnDisable);
}

// OnDestroy comes at most once, and only to a component that had its OnWake.
void Component::End() {
  m_Destroyed = true;
  if (!std::exchange(m_Ended, true) && m_Woken) Call(&Component::OnDestroy);
}

// --- objects, as far as life and death are concerned

Object* Object::Create(std::string_view name, Object* parent, bool active) {
  auto* object = new Object(name);
  object->m_Active = active;
  object->Join(parent);
  object->Refresh();
  return object;
}

Object* Object::Clone(Object* parent) const {
  Object* copy = Copy({const_cast<Object*>(this)}).front();
  // Named and joined before Refresh, so that the first hooks of the copy find it with its final
  // name and place.
  copy->m_Name += "(Clone)";
  copy->Join(parent);
  copy->Refresh();
  return copy;
}

// Empties the object and fills it again from the model, or leaves it empty without one. It stays
// switched off afterwards, so the caller has to call SetActive(true). The lists are copied for the
// loops because each Destroy erases from the original.
void Object::Renew(const Object* model) {
  SetActive(false);
  for (Component* component : std::vector(m_Components)) Destroy(*component);
  for (Object* child : std::vector(m_Children)) child->Destroy();
  if (!model || m_Destroyed) return;
  if (!m_Components.empty()) throw std::logic_error(Path() + " is renewed by its own end");
  model->CopyTree(this);
  model->CopyFields();
  model->FinishCopy();
  m_Active = false;
  // The copied children must count as in the world, or Destroy would delete them at once.
  Enter();
  MovePlace();
}

void Object::Enter() {
  m_InWorld = true;
  for (Object* child : m_Children) child->Enter();
}

void Object::Join(Object* parent) {
  // Comes first, so that the Destroy for a late parent takes the way through the free lists and
  // doesn't delete the object that the caller is about to use.
  Enter();
  const bool late = parent && parent->m_Destroyed;
  m_Parent = late ? nullptr : parent;
  (m_Parent ? parent->m_Children : s_World.roots).push_back(this);
  MovePlace();
  if (late) Destroy();  // what is made below something destroyed ends with it
}

void Object::SetActive(bool active) {
  if (m_Active == active || m_Destroyed) return;
  m_Active = active;
  Refresh();
}

/// Hooks may switch, destroy and move anything, this object too. So after each call the walk looks again from the
/// start for what is not yet as it should be, and ends when a call has turned this object back.
void Object::Refresh() {
  const bool on = ShouldLive();
  if (m_Live == on) return;
  m_Live = on;
  if (m_Rect) ++s_WidgetChanges;
  for (size_t i = 0; i < m_Components.size();) {
    Component* component = m_Components[i];
    const auto before = std::tuple(component->m_On, component->m_Woken, component->m_Tasks, m_Components.size());
    component->Refresh();
    if (m_Live != on) return;
    const auto after = std::tuple(component->m_On, component->m_Woken, component->m_Tasks, m_Components.size());
    // Only a call that changed nothing lets the walk go on. Equal tuples mean an equal number of
    // components, so the index is still valid when the place is compared.
    i = before == after && m_Components[i] == component ? i + 1 : 0;
  }
  for (size_t i = 0; i < m_Children.size();) {
    Object* child = m_Children[i];
    if (child->m_Live == child->ShouldLive()) {
      ++i;
      continue;
    }
    child->Refresh();
    if (m_Live != on) return;
    i = 0;
  }
}

// The mark goes to the topmost object, since Clear looks at roots alone.
void Object::KeepAcrossScenes() {
  Object* top = this;
  while (top->m_Parent) top = top->m_Parent;
  top->m_Kept = true;
}

/// All that goes is marked before the first hook runs, so no hook can bring any of it back or add to it. A hook may
/// destroy something above it, which then comes by the same parts again: each step is taken only once for each.
void Object::Destroy() {
  if (m_Destroyed) return;
  // A copy that never joined the world is in no list and goes at once, with all its parts.
  if (!m_InWorld) {
    delete this;
    return;
  }
  struct Going {
    std::vector<Object*> objects;
    std::vector<Component*> components;
    void Mark(Object& object) {
      object.m_Destroyed = true;
      object.m_Live = false;
      if (object.m_Rect) ++s_WidgetChanges;
      objects.push_back(&object);
      components.insert(components.end(), object.m_Components.begin(), object.m_Components.end());
      for (Object* child : object.m_Children) Mark(*child);
    }
  } going;
  going.Mark(*this);
  // Every component of the branch is switched off before the first one gets OnDestroy.
  for (Component* component : going.components) component->Refresh();
  for (Component* component : going.components) component->End();
  // Only the top is unlinked; the objects below keep their parents, which end with them.
  Unlink();
  for (Component* component : going.components) World::Remove(*component);
  for (Object* object : going.objects) {
    if (!object->Forgotten()) s_World.freeObjects.push_back(object);
    object->Forget();
  }
}

void Object::Destroy(Component& component) {
  // The mark must stand before Refresh, which then finds the component ending and switches it off.
  if (std::exchange(component.m_Destroyed, true)) return;
  component.Refresh();
  component.End();
  std::erase(component.m_Object->m_Components, &component);
  World::Remove(component);
}

void Object::Unlink() {
  std::erase(m_Parent ? m_Parent->m_Children : s_World.roots, this);
  m_Parent = nullptr;
}

Object::~Object() {
  if (m_InWorld) return;  // its parts are freed each for itself
  for (Component* component : m_Components) delete component;
  for (Object* child : m_Children) delete child;
}

void Object::SetParent(Object* parent, Keep keep) {
  if (m_Destroyed || (parent && (parent == this || parent->IsBelow(*this) || parent->m_Destroyed))) return;
  // Both depend on the old parent and have to be taken before Unlink.
  const Vector3 position = Position();
  const Matrix world = ToWorld();
  Unlink();
  m_Parent = parent;
  (parent ? parent->m_Children : s_World.roots).push_back(this);
  MovePlace();
  if (keep == Keep::World) {
    SetPosition(position);
    // Sign and angle share the turn; the sign goes to x, as everywhere.
    const Matrix local = parent ? glm::inverse(parent->ToWorld()) * world : world;
    const Vector2 x(local[0]), y(local[1]);
    const float height = glm::length(y);
    // With y = (-2, 0) and x = (0, -3) the turn is 90 degrees, the height 2 and the width -6 / 2 =
    // -3. A height of 0 gives no direction, so turn and scale stay as they were.
    if (height > 0) {
      m_Rotation.z = Degrees(std::atan2(-y.x, y.y));
      m_Scale = {(x.x * y.y - x.y * y.x) / height, height, m_Scale.z};
      MovePlace();
    }
  }
  // The new parent may be off where the old one was on, or the other way round.
  Refresh();
}
