#pragma once
#include <box2d/box2d.h>

#include <cmath>
#include <vector>

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Pieces.h"
#include "engine/physics/Places.h"
#include "engine/scene/Engine.h"

inline b2Vec2 ToBox(Vector2 v) { return {v.x, v.y}; }
inline Vector2 FromBox(b2Vec2 v) { return {v.x, v.y}; }

/// False for an infinite value or one that is no number, which must not enter the world. It is reported once.
bool IsSound(const Component& who, bool& warned, std::initializer_list<float> values);

/// By how much a matrix stretches a disc.
float LongestSide(const Matrix& toWorld);

/// What moves as one: a body with all its colliders, or a single collider without a body. It has the object's place and
/// angle; what else is in the object's matrix (scale, mirroring) goes into the shapes.
struct Frame {
  b2Body* body = nullptr;
  b2Mat22 stretch;
  int stretched = 0;  // counts the changes
  uint32_t seen = 0;  // of the object's place

  b2Transform start;  // as the last step began
  b2Vec2 velocity;
  bool moved = false;
};

/// A collider that is switched on.
struct LiveCollider {
  Ref<Collider> collider;
  uint32_t age;

  Body* body = nullptr;  // whose frame it shares
  Frame own;             // without one
  uint32_t apart = 0;    // how often its object has moved without the body's
  uint32_t seen = 0;     // of its object's place
  int stretched = 0;     // as its frame was when it got its shape
  bool homeless = true;  // it must look for its body
  bool reshape = true;

  int layer = -1;
  unsigned bit = 0;    // of the layer
  unsigned meets = 0;  // the bits of those that it meets

  std::vector<Piece> pieces;
  std::vector<b2Fixture*> fixtures;
  b2Transform place;  // of the frame, when the boxes were taken
  b2AABB box;
  Places::Entry entry;
  uint32_t moved = 0;  // the round in which it last moved or changed
  std::vector<struct Pair*> pairs;
};

/// The world as Box2D computes it, kept in line with the objects. Solid colliders are fixtures there; all colliders
/// stand in a tree beside it, which serves casts, queries and the overlaps of triggers.
class Simulation final : public System, b2ContactListener, b2ContactFilter {
 public:
  Simulation();
  ~Simulation() override;
  static Simulation& Get();

  void Run(Phase) override;

  void Add(Body& body);
  void Remove(Body& body);
  void Retype(Body& body);
  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Retype(Collider& collider);
  void Reshape(Collider& collider);

  /// Takes over what was written to objects and colliders since the last time.
  void Follow();
  /// Where the colliders of these layers are right now.
  const Places& Look(unsigned layers);

 private:
  void Step();
  void Follow(Frame& frame, const Component& who, bool& warned);
  void Follow(Collider& collider);
  void Enlist(LiveCollider& live, int layer);
  void Settle(Collider& collider);
  void Shape(Collider& collider, const Frame& frame);
  void Touch(LiveCollider& live);
  void Unfix(LiveCollider& live);

  void BeginContact(b2Contact* contact) override;
  void EndContact(b2Contact* contact) override;
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;

  b2World m_World;
  Places m_Places;
  std::vector<Body*> m_Bodies;
  std::vector<Collider*> m_Colliders;
  Contacts m_Contacts;
  uint64_t m_Seen = 0;     // of all objects' places
  bool m_Changed = false;  // something else has
};
