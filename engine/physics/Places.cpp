/*
 * Files each collider's box in the tree of its layer and remembers in m_Moved whose neighbours
 * must be looked for again. Put, Remove and Touch keep entry, members, m_Used and m_Moved in step;
 * ForNewNeighbours uses up the list.
 */
#include "engine/physics/Places.h"

#include "engine/physics/Simulation.h"
#include "engine/scene/Time.h"

void Places::Put(LiveCollider& live) {
  Entry& entry = live.entry;
  if (entry.layer >= 0 && entry.layer == live.layer) {
    // Its wide box reaches out the way that it is going, and so lasts for some steps.
    const b2Vec2 way = live.body ? Time::FixedDelta() * ToBox(live.body->Velocity()) : b2Vec2(0, 0);
    // MoveProxy returns false while the box still fits its wide one, and then no new neighbours
    // are possible.
    if (m_Layers[size_t(entry.layer)].tree.MoveProxy(entry.proxy, live.box, way)) Touch(live);
    return;
  }
  Remove(live);
  if (!live.bit) return;  // a layer that doesn't exist
  Layer& layer = m_Layers[size_t(live.layer)];
  entry = {live.layer, layer.tree.CreateProxy(live.box, &live)};
  layer.members.push_back(&live);
  m_Used |= live.bit;
  Touch(live);
}

void Places::Remove(LiveCollider& live) {
  const Entry entry = std::exchange(live.entry, {});
  if (entry.layer < 0) return;
  // Otherwise the list would keep a pointer to a collider that has left.
  if (entry.moved) std::erase(m_Moved, &live);
  Layer& layer = m_Layers[size_t(entry.layer)];
  layer.tree.DestroyProxy(entry.proxy);
  std::erase(layer.members, &live);
  if (layer.members.empty()) m_Used &= ~(1u << entry.layer);
}

void Places::Touch(LiveCollider& live) {
  // The flag keeps a collider from being listed twice.
  if (live.entry.layer >= 0 && !std::exchange(live.entry.moved, true)) m_Moved.push_back(&live);
}

bool Places::Near(const LiveCollider& a, const LiveCollider& b) const {
  return a.entry.layer >= 0 && b.entry.layer >= 0 && b2TestOverlap(WideBox(a.entry), WideBox(b.entry));
}

void Places::ForNewNeighbours(const std::function<void(LiveCollider&, LiveCollider&)>& call) {
  for (LiveCollider* live : m_Moved) {
    live->entry.moved = false;
    Query(live->meets, WideBox(live->entry), [&](LiveCollider& other) {
      // Two that both moved are reported twice, once from each side, so the call must cope with
      // repeats. It must not put, touch or remove colliders, as m_Moved is being walked.
      if (&other != live) call(*live, other);
      return true;
    });
  }
  m_Moved.clear();
}
