/*
 * Keeps a Box2D world in line with the scene's objects and writes the outcome of its steps back to
 * them. Run makes one round: Follow takes over changed places, layers and shapes, Step moves the
 * bodies and then their objects, a second Follow brings the colliders' boxes to where the bodies
 * went, and the contacts are worked out from those. A Frame ties an object to its b2Body, and
 * version numbers of places tell what changed since it was last looked at. Add, Remove, Retype and
 * Reshape mostly set marks, which the next Follow acts on. Between steps, Look brings places up to
 * date for queries.
 */
#include "engine/physics/Simulation.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/render/Motion.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/Time.h"

namespace {

const bool s_Registered = System::Register<Simulation>(Phase::Physics);
// Set by the constructor and cleared by the destructor. Get dereferences it unchecked, so it may
// be called only while a Simulation exists.
Simulation* s_Simulation = nullptr;

/// Box2D moves nothing farther than 2 units in one of its steps, so a step with something faster is divided.
constexpr float FarthestMove = 1.9f;
// Fifty divisions of 1.9 units allow 95 units in one step. A goal farther off is reached by
// placing the body there, and a longer way isn't passed on as motion.
constexpr int MostDivisions = 50;
/// Of lengths, speeds and the like. Beyond it rounding is coarser than Box2D can bear, and it ends the program.
constexpr float Largest = 20'000;

/// By the area of its solid parts. Box2D's own reckoning ends the program where rounding leaves a small part far from
/// the middle no inertia, so fixtures have no density there.
b2MassData Weigh(const b2Body& body) {
  // Sums mass, centre weighted by mass, and inertia about the body's origin, the point that
  // SetMassData expects it about too.
  b2MassData all{0, {0, 0}, 0};
  for (const b2Fixture* fixture = body.GetFixtureList(); fixture; fixture = fixture->GetNext()) {
    b2MassData part;
    fixture->GetShape()->ComputeMass(&part, 1);
    all = {all.mass + part.mass, all.center + part.mass * part.center, all.I + part.I};
  }
  // Written with a negation so that a mass that is no number ends up here as well. Without
  // inertia, nothing can set the body turning.
  if (!(all.mass > 0) || !std::isfinite(all.I)) return {1, {0, 0}, 0};  // without anything solid it falls all the same
  all.center *= 1 / all.mass;
  // SetMassData subtracts mass times squared distance of the centre and asserts that something is
  // left. With mass 2 and the centre 10 away that is 200, so the inertia is raised to at least
  // 200.02.
  all.I = std::max(all.I, 1.0001f * all.mass * all.center.LengthSquared());
  return all;
}

bool Same(const b2Transform& a, const b2Transform& b) { return a.p == b.p && a.q.s == b.q.s && a.q.c == b.q.c; }

// The tolerance grows with the length: about 0.00001 for short vectors and 0.001 for one of length
// 100.
bool Near(b2Vec2 a, b2Vec2 b) { return b2DistanceSquared(a, b) < 1e-10f * (1 + a.LengthSquared()); }

// Shape stores this pointer in each fixture it makes. It holds as long as the collider's m_Live,
// so fixtures must go before that does.
LiveCollider& LiveOf(b2Fixture* fixture) { return *reinterpret_cast<LiveCollider*>(fixture->GetUserData().pointer); }

}

bool IsSound(const Component& who, bool& warned, std::initializer_list<float> values) {
  // Comparisons with NaN are false, so this one test catches NaN, infinity and values beyond 20000
  // on either side.
  const auto wrong = std::ranges::find_if_not(values, [](float value) { return std::abs(value) <= Largest; });
  if (wrong == values.end()) return true;
  if (!std::exchange(warned, true))
    Log::Error("{} was given a value that is {}", who.Name(), std::isfinite(*wrong) ? "too large" : "no number");
  return false;
}

float LongestSide(const Matrix& toWorld) {
  return std::max(glm::length(Vector2(toWorld[0])), glm::length(Vector2(toWorld[1])));
}

Simulation::Simulation() : m_World(ToBox(Physics::Gravity())) {
  m_World.SetContactListener(this);
  m_World.SetContactFilter(this);
  m_World.SetAllowSleeping(false);
  s_Simulation = this;
}

Simulation::~Simulation() { s_Simulation = nullptr; }
Simulation& Simulation::Get() { return *s_Simulation; }

// --- bodies

void Simulation::Add(Body& body) {
  b2BodyDef definition;
  // A plain cast, so the values of BodyType must stay equal to those of b2BodyType.
  definition.type = b2BodyType(body.m_Type);
  if (!IsSound(body, body.m_Warned, {body.m_GravityScale})) body.m_GravityScale = 1;
  definition.gravityScale = body.m_GravityScale;
  definition.fixedRotation = body.m_FreezeRotation;
  definition.linearVelocity = ToBox(body.m_Velocity);
  body.m_Frame = std::make_unique<Frame>();
  body.m_Frame->body = m_World.CreateBody(&definition);
  m_Bodies.push_back(&body);
  m_Changed = true;
  // Colliders on this object or below it may now have a nearer body. They are only marked here;
  // Settle does the search in the next Follow.
  for (Collider* collider : m_Colliders)
    if (&collider->Self() == &body.Self() || collider->Self().IsBelow(body.Self())) collider->m_Live->homeless = true;
}

void Simulation::Remove(Body& body) {
  for (Collider* collider : m_Colliders) {
    LiveCollider& live = *collider->m_Live;
    if (live.body != &body) continue;
    // Must come before DestroyBody, which frees the body's fixtures itself and would leave
    // dangling pointers in live.fixtures.
    Unfix(live);
    live.body = nullptr;
    live.homeless = true;
  }
  m_World.DestroyBody(body.m_Frame->body);
  std::erase(m_Bodies, &body);
  m_Changed = true;
  // Settle passes over a body without a frame, so the colliders marked above find one higher up or
  // get a frame of their own.
  body.m_Frame = nullptr;
  body.m_Velocity = {0, 0};
  body.m_Goal.reset();
}

void Simulation::Retype(Body& body) {
  for (Collider* collider : m_Colliders) {
    if (collider->m_Live->body != &body) continue;
    m_Contacts.Renew(*collider->m_Live);
    Touch(*collider->m_Live);
  }
  b2Body& moving = *body.m_Frame->body;
  // Fixtures have no density, so a body that becomes dynamic has mass 0 after this, and Step
  // weighs it.
  moving.SetType(b2BodyType(body.m_Type));
  moving.SetTransform(moving.GetPosition(), moving.GetAngle());  // lets its contacts be found in the next step already
}

// --- colliders

void Simulation::Add(Collider& collider) {
  collider.m_Live = std::make_unique<LiveCollider>(&collider, collider.m_Age);
  collider.m_Live->pairs.reserve(16);
  m_Changed = true;
  m_Colliders.push_back(&collider);
}

// Destroying a fixture can make Box2D call EndContact, which still reads the live collider. So
// m_Live is let go last, after contacts, fixtures and tree have dropped it.
void Simulation::Remove(Collider& collider) {
  LiveCollider& live = *collider.m_Live;
  m_Contacts.Leave(live);
  Unfix(live);
  if (live.own.body) m_World.DestroyBody(live.own.body);
  m_Places.Remove(live);
  std::erase(m_Colliders, &collider);
  collider.m_Live = nullptr;
}

void Simulation::Retype(Collider& collider) {
  m_Contacts.Release(*collider.m_Live);
  Touch(*collider.m_Live);
  // Shape gives fixtures only to colliders that aren't triggers, so a new shape adds or drops them
  // as needed.
  Reshape(collider);
}

void Simulation::Reshape(Collider& collider) {
  // Only a mark: several writes before the next Follow cost a single rebuild.
  collider.m_Live->reshape = true;
  m_Changed = true;
}

/// Lets its pairs be looked at again, though it may stand where it stood.
void Simulation::Touch(LiveCollider& live) {
  live.moved = m_Contacts.Now();
  m_Places.Touch(live);
}

void Simulation::Unfix(LiveCollider& live) {
  for (b2Fixture* fixture : live.fixtures) fixture->GetBody()->DestroyFixture(fixture);
  live.fixtures.clear();
}

// --- what was written since the last time

void Simulation::Follow() {
  // The mark is cleared before the work, not after it, because following a collider may set it
  // again for the next time.
  if (!std::exchange(m_Changed, false) && m_Seen == Object::PlaceVersions()) return;
  m_Seen = Object::PlaceVersions();
  for (Body* body : m_Bodies) Follow(*body->m_Frame, *body, body->m_Warned);
  for (Collider* collider : m_Colliders) Follow(*collider);
}

const Places& Simulation::Look(unsigned layers) {
  if (m_Changed)
    Follow();
  else if (m_Seen != Object::PlaceVersions())
    m_Places.ForEach(layers, [this](LiveCollider& live) { Follow(*live.collider); });
  return m_Places;
}

void Simulation::Follow(Frame& frame, const Component& who, bool& warned) {
  const Object& object = who.Self();
  if (frame.seen == object.PlaceVersion()) return;
  const Matrix& place = object.ToWorld();
  const float angle = Radians(object.Rotation());
  // An unsound place leaves the body at its last sound one. As seen stays old, the place is tried
  // again later, and Step recognises by it that the object has to be put back.
  if (!IsSound(who, warned, {place[0].x, place[0].y, place[1].x, place[1].y, place[3].x, place[3].y, angle})) return;
  frame.seen = object.PlaceVersion();
  frame.body->SetTransform({place[3].x, place[3].y}, angle);
  const b2Rot& turn = frame.body->GetTransform().q;
  // Turning the matrix columns back by the body's angle leaves scale and mirroring. An object
  // scaled by 2 along x and turned by 90 degrees has the column (0, 2), which becomes (2, 0).
  const b2Mat22 stretch(b2MulT(turn, b2Vec2(place[0].x, place[0].y)), b2MulT(turn, b2Vec2(place[1].x, place[1].y)));
  // Mere turning changes these numbers by rounding, and without the tolerance each turn would
  // rebuild the shapes. A count of 0 means that no stretch was stored yet.
  if (frame.stretched > 0 && Near(stretch.ex, frame.stretch.ex) && Near(stretch.ey, frame.stretch.ey)) return;
  frame.stretch = stretch;
  ++frame.stretched;
}

void Simulation::Follow(Collider& collider) {
  LiveCollider& live = *collider.m_Live;
  const Object& object = collider.Self();
  // Comes before the early return, which looks only at place, home and shape and would miss a new
  // layer.
  if (live.layer != object.m_Layer) Enlist(live, object.m_Layer);
  if (live.seen == object.PlaceVersion() && !live.homeless && !live.reshape) return;
  live.seen = object.PlaceVersion();

  const Object* carrier = live.body ? &live.body->Self() : nullptr;
  // While both objects move together, their versions rise together. With versions 12 and 7 apart
  // is 5; the body moves and they are 13 and 8, still 5; the collider moves alone, the difference
  // is 6 and it must settle anew. The ancestry is checked too, since a new parent could leave the
  // difference as it was.
  if (!carrier || live.seen - carrier->PlaceVersion() != live.apart ||
      (carrier != &object && !object.IsBelow(*carrier)))
    Settle(collider);
  if (live.body)
    Follow(*live.body->m_Frame, *live.body, live.body->m_Warned);
  else
    Follow(live.own, collider, collider.m_Warned);
  const Frame& frame = live.body ? *live.body->m_Frame : live.own;
  if (frame.stretched == 0) {  // it never had a sound place, and stands in no tree that would lead back to it
    // Makes the next Look follow all colliders instead of those in the tree. Since reshape is
    // still set, this one isn't passed over then.
    m_Changed = true;
    return;
  }
  const b2Transform& place = frame.body->GetTransform();
  if (live.reshape || live.stretched != frame.stretched)
    Shape(collider, frame);
  else if (Same(place, live.place))
    return;

  live.place = place;
  live.moved = m_Contacts.Now();
  live.box = {place.p, place.p};
  for (Piece& piece : live.pieces) {
    piece.Shape().ComputeAABB(&piece.box, place, 0);
    // The first piece replaces the point at the frame's place. Otherwise a piece from 5 to 6 on a
    // body at 0 would get a box from 0 to 6.
    if (&piece == &live.pieces.front())
      live.box = piece.box;
    else
      live.box.Combine(piece.box);
  }
  m_Places.Put(live);
}

/// A layer that doesn't exist meets nothing.
void Simulation::Enlist(LiveCollider& live, int layer) {
  const bool exists = layer >= 0 && layer < Layers::Count;
  live.layer = layer;
  live.bit = exists ? 1u << layer : 0;
  live.meets = 0;
  for (int other = 0; exists && other < Layers::Count; ++other)
    live.meets |= unsigned(Layers::Meet(layer, other)) << other;
  // Box2D keeps earlier answers of ShouldCollide for its contacts and asks again only after this.
  for (b2Fixture* fixture : live.fixtures) fixture->Refilter();
  if (live.stretched > 0) m_Places.Put(live);
  Touch(live);
}

/// Finds the body that it belongs to now.
void Simulation::Settle(Collider& collider) {
  LiveCollider& live = *collider.m_Live;
  Body* body = nullptr;
  // The nearest body wins, beginning with the collider's own object.
  for (const Object* object = &collider.Self(); object && !body; object = object->Parent())
    if (Body* found = object->TryGet<Body>(); found && found->m_Frame) body = found;

  // A new collider that finds no body has null on both sides; only homeless leads it in here to
  // get its own b2Body.
  if (body != live.body || live.homeless) {
    Unfix(live);
    live.body = body;
    if (body && live.own.body) {
      m_World.DestroyBody(live.own.body);
      // Also puts stretched and seen back to 0, so a later frame of its own starts afresh.
      live.own = {};
    } else if (!body && !live.own.body) {
      const b2BodyDef still;
      live.own.body = m_World.CreateBody(&still);
    }
    live.reshape = true;
    Touch(live);  // whom it may meet depends on its body
  }
  live.homeless = false;
  live.apart = 0;
  if (!body) return;
  live.apart = collider.Self().PlaceVersion() - body->Self().PlaceVersion();
  // Pieces lie in the body's space, so a collider that moved against its body needs new ones even
  // if the body is the same.
  live.reshape = true;
}

void Simulation::Shape(Collider& collider, const Frame& frame) {
  static std::vector<Vector2> traced;
  static std::vector<b2Vec2> points;
  LiveCollider& live = *collider.m_Live;
  Unfix(live);
  live.pieces.clear();
  // Cleared before the values are checked. If one is unsound, the collider stays without pieces
  // and fixtures until its next change instead of being tried in every round.
  live.reshape = false;
  live.stretched = frame.stretched;

  traced.clear();
  points.clear();
  const Collider::Kind kind = collider.Trace(traced);
  const Matrix& toWorld = collider.Self().ToWorld();
  const b2Transform& place = frame.body->GetTransform();
  // Far from the world's middle, differences between places are coarse; on the body's own object there is none.
  const bool below = live.body && &live.body->Self() != &collider.Self();
  // With the collider's object at x = 1000 and the body at 998 this is 2, and the points are added
  // to that small number instead of to 1000.
  const Vector2 from = below ? Vector2(toWorld[3]) - FromBox(place.p) : Vector2(0, 0);
  for (const Vector2 point : traced) {
    // The last 0 leaves the matrix's translation out, which is already in from.
    const Vector2 turned(toWorld * Vector4(point + collider.m_Offset, 0, 0));
    points.push_back(b2MulT(place.q, ToBox(from + turned)));
    if (!IsSound(collider, collider.m_Warned, {points.back().x, points.back().y})) return;
  }
  const float radius = kind == Collider::Kind::Disc ? collider.Radius() * LongestSide(toWorld) : 0;
  if (!IsSound(collider, collider.m_Warned, {radius, collider.m_Friction, collider.m_Bounciness})) return;
  switch (kind) {
    case Collider::Kind::Area:
      AddArea(points, live.pieces);
      break;
    case Collider::Kind::Line:
      AddLine(points, live.pieces);
      break;
    case Collider::Kind::Disc:
      AddDisc(points[0], radius, live.pieces);
      break;
  }
  if (!collider.IsTrigger())
    for (const Piece& piece : live.pieces) {
      b2FixtureDef definition;
      definition.shape = &piece.Shape();
      // Box2D takes the square root of two frictions multiplied, and a negative one would make
      // that no number.
      definition.friction = std::max(collider.m_Friction, 0.0f);
      definition.restitution = collider.m_Bounciness;
      definition.userData.pointer = reinterpret_cast<uintptr_t>(&live);
      // CreateFixture copies the shape, so the fixture doesn't depend on live.pieces.
      live.fixtures.push_back(frame.body->CreateFixture(&definition));
    }
  // CreateFixture resets the mass only for fixtures with density. Done here, it leaves mass 0, by
  // which Step knows that the body needs weighing.
  if (!live.fixtures.empty()) frame.body->ResetMassData();  // the next step weighs it anew
}

// --- the step

void Simulation::Run(Phase) {
  m_Changed = true;  // layers are written without a word
  Follow();
  Step();
  Follow();
  m_Contacts.Round(m_Places);
}

void Simulation::Step() {
  const float seconds = Time::FixedDelta();
  float fastest = 0;
  for (Body* body : m_Bodies) {
    Frame& frame = *body->m_Frame;
    b2Body& moving = *frame.body;
    if (body->m_Type == BodyType::Dynamic && moving.GetMass() == 0) {
      const b2MassData weight = Weigh(moving);
      moving.SetMassData(&weight);
    }
    frame.start = moving.GetTransform();
    frame.velocity = moving.GetLinearVelocity();
    b2Vec2 velocity = frame.velocity;
    if (body->m_Goal) {
      // The speed that arrives in exactly one step: a goal 1 unit away with a step of 0.02 seconds
      // gives 50. Static bodies aren't moved by speed and are placed directly.
      velocity = (1 / seconds) * (ToBox(*body->m_Goal) - moving.GetPosition());
      const bool far = velocity.Length() * seconds > FarthestMove * MostDivisions;
      if (far || body->m_Type == BodyType::Static) {
        moving.SetTransform(ToBox(*body->m_Goal), moving.GetAngle());
        velocity.SetZero();
      }
      moving.SetGravityScale(0);
    }
    if (body->m_FreezeX) velocity.x = 0;
    if (body->m_FreezeY) velocity.y = 0;
    moving.SetLinearVelocity(velocity);
    fastest = std::max(fastest, velocity.Length());
  }

  // A speed of 100 over 0.02 seconds is 2 units, 1.05 times the farthest move, which gives 2
  // divisions of 1 unit each. The limit is applied before the cast, so huge speeds can't overflow
  // the int.
  const int divisions = 1 + int(std::min(fastest * seconds / FarthestMove, float(MostDivisions - 1)));
  for (int i = 0; i < divisions; ++i)
    m_World.Step(seconds / float(divisions), PhysicsSettings::VelocityIterations, PhysicsSettings::PositionIterations);

  for (Body* body : m_Bodies) {
    Frame& frame = *body->m_Frame;
    b2Body& moving = *frame.body;
    // A goal holds for one step; afterwards the body goes on with the velocity it had before.
    if (body->m_Goal) {
      moving.SetLinearVelocity(frame.velocity);
      moving.SetGravityScale(body->m_GravityScale);
      body->m_Goal.reset();
    }
    // Collisions can push a body along a frozen axis even though its speed began at 0, so that
    // coordinate is put back to where the step began.
    if (body->m_FreezeX || body->m_FreezeY) {
      const b2Vec2 now = moving.GetPosition(), velocity = moving.GetLinearVelocity();
      moving.SetTransform({body->m_FreezeX ? frame.start.p.x : now.x, body->m_FreezeY ? frame.start.p.y : now.y},
                          moving.GetAngle());
      moving.SetLinearVelocity({body->m_FreezeX ? 0 : velocity.x, body->m_FreezeY ? 0 : velocity.y});
    }
    const bool lost = frame.seen != body->Self().PlaceVersion();  // the object was given no sound place
    frame.moved = lost || !Same(frame.start, moving.GetTransform());
    if (frame.moved) frame.seen = 0;
  }

  // Moving a parent takes its children along, so these are put back in their place after it.
  for (bool again = true; again;) {
    again = false;
    for (Body* body : m_Bodies) {
      Frame& frame = *body->m_Frame;
      Object& object = body->Self();
      // A body that didn't move by itself goes along with its parent, and the Follow after the
      // step takes over its new place.
      if (!frame.moved || frame.seen == object.PlaceVersion()) continue;
      const b2Transform& place = frame.body->GetTransform();
      const float z = object.Position().z;
      object.SetPosition({place.p.x, place.p.y, std::isfinite(z) ? z : 0});
      const bool turned = place.q.s != frame.start.q.s || place.q.c != frame.start.q.c;
      if (turned || !std::isfinite(object.Rotation())) object.SetRotation(Degrees(frame.body->GetAngle()));
      frame.seen = object.PlaceVersion();
      again = true;
    }
  }

  Motion::Forget();
  for (Body* body : m_Bodies) {
    const b2Transform &from = body->m_Frame->start, &to = body->m_Frame->body->GetTransform();
    const Vector2 by = FromBox(to.p - from.p);
    const bool jumped = glm::length(by) > FarthestMove * MostDivisions;
    // The difference is taken between rotations, not angles, so from 170 to -170 degrees counts as
    // 20, not -340.
    if (body->m_Frame->moved && !jumped) Motion::Add(body->Self(), by, Degrees(b2MulT(from.q, to.q).GetAngle()));
  }
}

void Simulation::BeginContact(b2Contact* contact) {
  m_Contacts.Touch(LiveOf(contact->GetFixtureA()), LiveOf(contact->GetFixtureB()));
}

void Simulation::EndContact(b2Contact* contact) {
  m_Contacts.Part(LiveOf(contact->GetFixtureA()), LiveOf(contact->GetFixtureB()));
}

// For a collider whose layer meets layers 0 and 3, meets is 9; against one on layer 3, whose bit
// is 8, the result is 8 and they collide. A missing layer has bit 0 and meets nothing.
bool Simulation::ShouldCollide(b2Fixture* a, b2Fixture* b) { return LiveOf(a).meets & LiveOf(b).bit; }
