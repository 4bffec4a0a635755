#pragma once
#include <box2d/box2d.h>

#include <memory>
#include <vector>

#include "engine/base/Ref.h"

class Collider;
class Component;
struct LiveCollider;

/// Two colliders that overlap, collide or are near enough to overlap soon.
struct Pair {
  LiveCollider* live[2] = {};  // the older one first
  Ref<Collider> collider[2];   // for the time after one has left
  bool solid = false;
  int touches = 0;                // of solid ones: the pieces that touch
  bool touching = false;          // as of the last round
  bool told[2] = {false, false};  // who has heard the enter
  bool anew = false;              // ends first, then begins again
  bool over = false;              // they are no pair any more, but for their last event
};

/// Who meets whom: a set of collider pairs that is compared after each step, so that nothing which happens to shapes
/// and bodies in between is mistaken for an end.
class Contacts {
 public:
  /// After a step: finds out what overlaps now, then tells everyone concerned.
  void Round(class Places& places);
  /// In which round something moves now.
  uint32_t Now() const { return m_Round; }

  /// Two solid pieces begin or cease to touch.
  void Touch(LiveCollider& a, LiveCollider& b);
  void Part(LiveCollider& a, LiveCollider& b);

  /// It leaves the world and hears nothing more of whom it has met.
  void Leave(LiveCollider& live);
  /// It became a trigger, or solid: its meetings end, and others of the new kind may begin.
  void Release(LiveCollider& live);
  /// Its body changed its type: its collisions end and begin anew.
  void Renew(LiveCollider& live);

 private:
  enum class What { Enter, Stay, Exit };
  struct Event {
    Pair* pair;
    What what;
  };

  static Pair* Find(const LiveCollider& a, const LiveCollider& b);
  Pair& Make(LiveCollider& a, LiveCollider& b, bool solid);
  static void Unlink(Pair& pair);
  void AddPair(LiveCollider& a, LiveCollider& b);
  void Tell(const Event& event);
  void Call(Collider& self, const Ref<Collider>& other, bool solid, What what);

  std::vector<std::unique_ptr<Pair>> m_Pairs;  // in the order in which they met
  std::vector<std::unique_ptr<Pair>> m_Spare;
  std::vector<Event> m_Events;
  std::vector<Component*> m_Listeners;
  uint32_t m_Round = 1;
};
