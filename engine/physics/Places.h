#pragma once
#include <box2d/box2d.h>

#include <array>
#include <bit>
#include <functional>
#include <vector>

#include "engine/scene/Layers.h"

struct LiveCollider;

/// All colliders by their boxes, in one tree for each layer: who looks for the ground doesn't wade through a crowd.
class Places {
 public:
  /// Puts it where its box and its layer are now.
  void Put(LiveCollider& live);
  void Remove(LiveCollider& live);
  /// Lets its pairs be looked for again, though it may stand where it stood.
  void Touch(LiveCollider& live);

  /// They are near enough that they may touch before either is looked at again.
  bool Near(const LiveCollider& a, const LiveCollider& b) const;
  /// Calls with each two that are near and whose layers meet, of which one has moved since the last time.
  void ForNewNeighbours(const std::function<void(LiveCollider&, LiveCollider&)>& call);

  /// Calls with each collider of these layers whose box reaches into the bounds. False ends it for the layer.
  template <class F>
  void Query(unsigned layers, const b2AABB& bounds, F call) const {
    struct Search {
      const b2DynamicTree& tree;
      F& call;
      bool QueryCallback(int proxy) { return call(*static_cast<LiveCollider*>(tree.GetUserData(proxy))); }
    };
    for (unsigned left = layers & m_Used; left; left &= left - 1) {
      Search search{m_Layers[size_t(std::countr_zero(left))].tree, call};
      search.tree.Query(&search, bounds);
    }
  }
  /// Calls with every collider of these layers; the call may move it, also to another layer.
  template <class F>
  void ForEach(unsigned layers, F call) const {
    for (unsigned left = layers & m_Used; left; left &= left - 1) {
      const auto& members = m_Layers[size_t(std::countr_zero(left))].members;
      for (size_t i = 0; i < members.size();) {
        LiveCollider* member = members[i];
        call(*member);
        if (i < members.size() && members[i] == member) ++i;  // else it has left, and the next stands here
      }
    }
  }

  /// Where a collider stands in here.
  struct Entry {
    int layer = -1;  // none while it doesn't
    int proxy = 0;
    bool moved = false;
  };

 private:
  struct Layer {
    b2DynamicTree tree;
    std::vector<LiveCollider*> members;
  };
  const b2AABB& WideBox(const Entry& entry) const { return m_Layers[size_t(entry.layer)].tree.GetFatAABB(entry.proxy); }

  std::array<Layer, Layers::Count> m_Layers;
  unsigned m_Used = 0;  // the layers that have anybody
  std::vector<LiveCollider*> m_Moved;
};
