/*
 * Gives scene objects their look-ups, component attachment, copying and place. Look-ups walk the
 * tree from one object or from the roots. Copying takes three passes over the originals: build the
 * trees, fill the component fields while each original still knows its copy, then drop that link.
 * A place is kept as local values or as a widget's RectPlace; ToWorld turns it into a cached
 * matrix on demand, and the setters of the place go through MovePlace, which invalidates that
 * matrix here and in everything below.
 */
#include "engine/scene/Object.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/scene/Classes.h"

// --- names and the tree

std::string Object::Path() const { return m_Parent ? m_Parent->Path() + "/" + m_Name : m_Name; }

void Object::Lacks(std::string_view what, std::string_view where) const {
  throw ContentError(fmt::format("{} has no {}{}", Path(), what, where));
}

Object& Object::Child(std::string_view path) const {
  Object* child = TryChild(path);
  if (!child) Lacks("child ", path);
  return *child;
}

// Takes the first part of the path here and leaves the rest to the child. When several children
// share a name, one that lacks the rest is passed over and the next is tried.
Object* Object::TryChild(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  for (Object* child : m_Children) {
    if (child->m_Name != name) continue;
    if (slash == path.npos) return child;
    if (Object* found = child->TryChild(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

namespace {

// Depth first, an object before its children. An inactive object hides all that is below it.
template <class F>
Object* FindActive(const std::vector<Object*>& objects, F& fits) {
  for (Object* object : objects) {
    if (!object->ActiveInTree()) continue;
    if (Object* found = fits(*object)) return found;
    if (Object* found = FindActive(object->Children(), fits)) return found;
  }
  return nullptr;
}

}

// The first part of the path may name an active object at any depth, not just a root. TryChild
// also finds inactive objects, so the end of the path is checked once more.
Object* Object::Find(std::string_view path) {
  const size_t slash = path.find('/');
  auto fits = [&](Object& object) -> Object* {
    if (object.Name() != path.substr(0, slash)) return nullptr;
    if (slash == path.npos) return &object;
    Object* below = object.TryChild(path.substr(slash + 1));
    return below && below->ActiveInTree() ? below : nullptr;
  };
  return FindActive(Roots(), fits);
}

Object* Object::FindByTag(std::string_view tag) {
  auto fits = [&](Object& object) { return object.m_Tag == tag ? &object : nullptr; };
  return FindActive(Roots(), fits);
}

bool Object::IsBelow(const Object& other) const {
  for (const Object* parent = m_Parent; parent; parent = parent->m_Parent)
    if (parent == &other) return true;
  return false;
}

int Object::Index() const {
  const auto& siblings = m_Parent ? m_Parent->m_Children : Roots();
  return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetIndex(int index) {
  if (!m_Parent) return;
  auto& siblings = m_Parent->m_Children;
  std::erase(siblings, this);
  // The object is already out of the list, so the clamp allows the end: of three siblings, two are
  // left, and index 9 becomes 2, the last.
  siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
  // No place changes here, so MovePlace isn't called and the change of order must be counted by
  // hand.
  ++s_WidgetChanges;
}

// --- components

const ClassInfo& Object::ClassOf(const std::type_info& type) { return ClassInfo::Of(type); }

Component* Object::Attach(const ClassInfo& type) {
  static uint32_t lastNumber = 0;
  Component* component = type.make();
  component->m_Number = ++lastNumber;
  component->m_Object = this;
  component->m_Class = &type;
  m_Components.push_back(component);
  return component;
}

Component* Object::Add(const ClassInfo& type) {
  Component* component = Attach(type);
  // A destroyed object takes on nothing new, so the component is ended at once instead of being
  // refreshed.
  m_Destroyed ? Destroy(*component) : component->Refresh();
  return component;
}

bool Object::Send(std::string_view message) {
  const auto* receivers = ClassInfo::Receivers(message);
  if (!receivers) return false;
  bool heard = false;
  // A receiver may add or remove components, which would upset a loop over the member itself.
  // Those added meanwhile don't get this message.
  const auto components = m_Components;
  for (Component* component : components)
    for (const auto& receive : *receivers)
      if (!component->m_Destroyed && receive(*component)) {
        heard = true;
        // One component answers a message once at most, with the first receiver that accepts it.
        break;
      }
  return heard;
}

// --- copies

Object* Object::CopyTree(Object* copy) const {
  copy->m_Layer = m_Layer;
  copy->m_Tag = m_Tag;
  copy->m_Active = m_Active;
  copy->m_Position = m_Position;
  copy->m_Rotation = m_Rotation;
  copy->m_Scale = m_Scale;
  if (m_Rect) copy->m_Rect = std::make_unique<RectPlace>(*m_Rect);
  copy->m_Components.reserve(m_Components.size());
  // Attaching in the same order gives a component and its copy the same index, on which CopyFields
  // and CopyOf rely.
  for (const Component* component : m_Components) copy->Attach(component->Class())->m_Enabled = component->m_Enabled;
  copy->m_Children.reserve(m_Children.size());
  for (const Object* child : m_Children) {
    Object* below = child->CopyTree(new Object(child->m_Name));
    below->m_Parent = copy;
    copy->m_Children.push_back(below);
  }
  // This link lets CopyOf find the copy until FinishCopy clears it.
  m_Copy = copy;
  return copy;
}

void Object::CopyFields() const {
  for (size_t i = 0; i < m_Components.size(); ++i)
    m_Components[i]->Class().copy(*m_Components[i], *m_Copy->m_Components[i]);
  for (const Object* child : m_Children) child->CopyFields();
}

void Object::FinishCopy() const {
  m_Copy = nullptr;
  for (const Object* child : m_Children) child->FinishCopy();
}

// Each pass covers all originals before the next begins, so a reference from one tree into another
// already has its copy to point to when fields are copied.
std::vector<Object*> Object::Copy(const std::vector<Object*>& originals) {
  std::vector<Object*> copies;
  for (const Object* original : originals) copies.push_back(original->CopyTree(new Object(original->m_Name)));
  for (const Object* original : originals) original->CopyFields();
  for (const Object* original : originals) original->FinishCopy();
  return copies;
}

// What lies outside the copied trees has no copy and is answered as it is.
Object* CopyOf(Object* original) { return original->m_Copy ? original->m_Copy : original; }

Component* CopyOf(Component* original) {
  const Object& object = original->Self();
  if (!object.m_Copy) return original;
  const auto place = std::find(object.m_Components.begin(), object.m_Components.end(), original);
  return object.m_Copy->m_Components[size_t(place - object.m_Components.begin())];
}

// --- the place

namespace {
uint64_t s_PlaceVersions = 0;
}

uint64_t Object::PlaceVersions() { return s_PlaceVersions; }

// Goes through all children even if their matrices are invalid already, because their versions
// must still grow. As ToWorld validates parents first, a valid matrix never stands below an
// invalid one.
void Object::MovePlace() {
  m_ToWorldValid = false;
  ++m_PlaceVersion;
  ++s_PlaceVersions;
  if (m_Rect) ++s_WidgetChanges;
  for (Object* child : m_Children) child->MovePlace();
}

// The point in the parent's units from which the widget's position counts; the widget must have a
// rect. In a parent of 200x100 with its pivot in the middle, anchors at 0,1 give (-100,-50) +
// (0,1) * (200,100) = (-100,50).
Vector2 Object::AnchorPoint() const {
  if (!m_Parent || !m_Parent->m_Rect) return {0, 0};
  const Bounds parent = m_Parent->LocalBounds();
  const Vector2 anchor = m_Rect->anchorMin + (m_Rect->anchorMax - m_Rect->anchorMin) * m_Rect->pivot;
  return parent.min + anchor * parent.Size();
}

Vector3 Object::LocalPosition() const {
  return m_Rect ? Vector3(AnchorPoint() + m_Rect->position, m_Position.z) : m_Position;
}

void Object::SetLocalPosition(Vector3 position) {
  if (m_Rect && position == LocalPosition()) return;
  // A widget stores its distance from the anchor point: with that at (-100,50), a local position
  // of (-60,20) is kept as (40,-30).
  if (m_Rect) m_Rect->position = Vector2(position) - AnchorPoint();
  m_Position = position;
  MovePlace();
}

void Object::SetLocalRotation(Vector3 degrees) {
  m_Rotation = degrees;
  MovePlace();
}

void Object::SetScale(Vector3 scale) {
  if (scale == m_Scale) return;
  m_Scale = scale;
  MovePlace();
}

void Object::SetRect(const RectPlace& rect) {
  if (m_Rect && *m_Rect == rect) return;
  if (m_Rect)
    *m_Rect = rect;
  else
    m_Rect = std::make_unique<RectPlace>(rect);
  MovePlace();
}

void Object::SetAnchoredPosition(Vector2 position) {
  if (!m_Rect) return SetLocalPosition({position, m_Position.z});
  RectPlace rect = *m_Rect;
  rect.position = position;
  SetRect(rect);
}

Vector2 Object::Size() const {
  if (!m_Rect) return {0, 0};
  const Vector2 parent = m_Parent ? m_Parent->Size() : Vector2(0, 0);
  // With a parent 800 wide, anchors from 0 to 1 and a size of -80, the width is 800 - 80 = 720.
  // Where both anchors are equal, the parent's size drops out.
  return (m_Rect->anchorMax - m_Rect->anchorMin) * parent + m_Rect->size;
}

void Object::SetSize(Vector2 size) {
  if (!m_Rect) {  // becomes a widget where it is
    const Vector3 place = m_Position;
    SetRect({});
    // The fresh rect stands at its anchor point, so the old place is written again as a distance
    // from there.
    SetLocalPosition(place);
  }
  RectPlace rect = *m_Rect;
  // Adding the difference leaves the share of the anchors alone: at 720 wide with a stored -80,
  // asking for 500 stores -80 + (500 - 720) = -300, and 800 - 300 is 500.
  rect.size += size - Size();
  SetRect(rect);
}

Bounds Object::LocalBounds() const {
  const Vector2 size = Size();
  const Vector2 low = m_Rect ? -m_Rect->pivot * size : Vector2(0, 0);
  return {low, low + size};
}

const Matrix& Object::ToWorld() const {
  if (m_ToWorldValid) return m_ToWorld;
  const float cz = std::cos(Radians(m_Rotation.z)), sz = std::sin(Radians(m_Rotation.z));
  Matrix turn(1);
  turn[0] = {cz, sz, 0, 0};
  turn[1] = {-sz, cz, 0, 0};
  // Turns about z alone, the usual case on a flat screen, skip two matrix products.
  if (m_Rotation.x != 0 || m_Rotation.y != 0) {
    // about z first, then x, then y
    const float cx = std::cos(Radians(m_Rotation.x)), sx = std::sin(Radians(m_Rotation.x));
    const float cy = std::cos(Radians(m_Rotation.y)), sy = std::sin(Radians(m_Rotation.y));
    const Matrix aboutX{{1, 0, 0, 0}, {0, cx, sx, 0}, {0, -sx, cx, 0}, {0, 0, 0, 1}};
    const Matrix aboutY{{cy, 0, -sy, 0}, {0, 1, 0, 0}, {sy, 0, cy, 0}, {0, 0, 0, 1}};
    turn = aboutY * aboutX * turn;
  }
  // Scaling the columns of the turn means that a point is scaled first, then turned, then moved.
  turn[0] *= m_Scale.x;
  turn[1] *= m_Scale.y;
  turn[2] *= m_Scale.z;
  turn[3] = Vector4(LocalPosition(), 1);
  m_ToWorld = m_Parent ? m_Parent->ToWorld() * turn : turn;
  m_ToWorldValid = true;
  return m_ToWorld;
}

Vector3 Object::ToLocal(Vector3 world) const { return Vector3(glm::inverse(ToWorld()) * Vector4(world, 1)); }

void Object::SetPosition(Vector3 position) { SetLocalPosition(m_Parent ? m_Parent->ToLocal(position) : position); }

/// Mirrored objects turn the other way, so the angle is read off the upright axis.
float Object::Rotation() const {
  const Vector2 up(ToWorld()[1]);
  // At 90 degrees the upright axis points to (-1,0), and atan2(1,0) gives 90. At 270 it points to
  // (1,0), which gives -90 and is lifted to 270.
  const float degrees = Degrees(std::atan2(-up.x, up.y));
  return degrees < 0 ? degrees + 360 : degrees;
}

void Object::SetRotation(float degrees) {
  const Matrix* parent = m_Parent ? &m_Parent->ToWorld() : nullptr;
  // A negative determinant of the parent's x and y axes means that it mirrors the plane.
  const bool mirrored = parent && (*parent)[0].x * (*parent)[1].y - (*parent)[0].y * (*parent)[1].x < 0;
  const float above = m_Parent ? m_Parent->Rotation() : 0;
  // Below a mirrored parent the local angle counts backwards. With the parent at 30 and 50 wanted,
  // it becomes 30 - 50 = -20, and the world sees 30 + 20 = 50.
  m_Rotation.z = mirrored ? above - degrees : degrees - above;
  MovePlace();
}

// Multiplies the scales axis by axis and leaves turns out of account.
Vector3 Object::WorldScale() const {
  Vector3 scale = m_Scale;
  for (const Object* parent = m_Parent; parent; parent = parent->m_Parent) scale *= parent->m_Scale;
  return scale;
}
