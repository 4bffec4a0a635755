/*
 * Checks which enter, stay and exit events colliders send when they meet, part, vanish or change
 * in mid-event, and that a cast sees moves made since the last step. The tests on events build
 * objects that carry an Ear, step the physics and compare the lines that the Ears write into the
 * shared s_Heard. Heard() empties that list, and SetUp does so before each test, so old lines
 * don't leak in. An Ear's m_Then lets a test act from inside an event.
 */
#include <gmock/gmock.h>

#include "engine/physics/Body.h"
#include "engine/physics/ContactEvents.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Classes.h"
#include "tests/engine/physics/TestLayers.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> s_Heard;
std::vector<std::string> Heard() { return std::exchange(s_Heard, {}); }

/// Writes down whom its object meets: "door + hit", "door - hit", and "|" instead of "+" and "-" marks solid ones.
class Ear : public Component, public ContactEvents {
 public:
  void OnTriggerEnter(Collider& other) override { Say("+", &other); }
  void OnTriggerStay(Collider&) override { ++m_Stays; }
  void OnTriggerExit(const Ref<Collider>& other) override { Say("-", other); }
  void OnCollisionEnter(Collider& other) override { Say("|+", &other); }
  void OnCollisionExit(const Ref<Collider>& other) override { Say("|-", other); }

  // The line is written before m_Then runs, so it stands even if the handler throws or destroys
  // the partner. On an exit the partner may be gone: the line says "nobody" and m_Then gets null.
  void Say(const std::string& what, const Ref<Collider>& other) {
    s_Heard.push_back(Self().Name() + " " + what + " " + (other ? other->Self().Name() : "nobody"));
    if (m_Then) m_Then(other.Get());
  }

  std::function<void(Collider*)> m_Then;
  int m_Stays = 0;
};
COMPONENT(Ear);

class PhysicsContacts : public testing::Test {
 protected:
  static Object* Make(const char* name, int layer, Vector2 position, Object* parent = nullptr) {
    Object* object = Object::Create(name, parent);
    object->m_Layer = layer;
    object->SetLocalPosition({position, 0});
    object->Add<Ear>();
    return object;
  }
  static Object* Box(const char* name, int layer, Vector2 position, bool trigger, std::optional<BodyType> type = {}) {
    Object* object = Make(name, layer, position);
    object->Add<BoxCollider>()->SetTrigger(trigger);
    if (type) object->Add<Body>()->SetType(*type);
    return object;
  }
  // A little more than 0.02 s, so that rounding can't leave a frame without its physics step.
  void Step(int count = 1) { engine.Frames(count, 0.02001f); }

  TestEngine engine;
  void SetUp() override { Heard(); }
};

}

TEST_F(PhysicsContacts, TriggersMeetWhateverTheBodies) {
  const std::optional<BodyType> none, kinds[] = {none, BodyType::Static, BodyType::Kinematic, BodyType::Dynamic};
  for (const auto a : kinds)
    for (const auto b : kinds) {
      Object* hit = Box("hit", Bullet, {0, 0}, true, a);
      Object* door = Box("door", Interactive, {0.5f, 0}, false, b);
      Step();
      // An empty optional ranks below any value, so having no body counts like Static here: one of
      // the two must be Kinematic or Dynamic for the pair to meet.
      const bool moves = a > BodyType::Static || b > BodyType::Static;
      using Lines = std::vector<std::string>;
      EXPECT_EQ(Heard(), moves ? Lines({"hit + door", "door + hit"}) : Lines());
      Step(2);
      // The step of the enter counts no stay, so three steps give two.
      EXPECT_EQ(door->Get<Ear>().m_Stays, moves ? 2 : 0);
      hit->SetPosition({5, 0, 0});
      Step();
      EXPECT_EQ(Heard(), moves ? Lines({"hit - door", "door - hit"}) : Lines());
      hit->Destroy();
      door->Destroy();
      Step();
      EXPECT_THAT(Heard(), IsEmpty());
    }
}

TEST_F(PhysicsContacts, NothingThatKeepsOverlappingMeetsAnew) {
  Object* parent = Object::Create("actors");
  Object* hit = Make("hit", Bullet, {0.2f, 0}, parent);
  hit->Add<Body>()->SetType(BodyType::Kinematic);
  auto* blade = hit->Add<PolygonCollider>();
  blade->SetTrigger(true);
  blade->SetPoints({{-1, -1}, {1, -1}, {0, 1}});
  Object* fighter = Box("fighter", Player, {0, 0}, false, BodyType::Dynamic);
  fighter->Get<Body>().SetGravityScale(0);
  Step();
  EXPECT_THAT(Heard(), ElementsAre("hit + fighter", "fighter + hit"));

  // Each round rebuilds the shape, switches the body type and mirrors both objects in different
  // rhythms. The overlap goes on all the while, so there must be 20 stays and no exit or enter.
  for (int i = 0; i < 20; ++i) {
    blade->SetPoints({{-1, -1}, {1, -1}, {1, 0.1f * float(i)}, {0, 0.5f}, {-1, 1}});
    fighter->Get<Body>().SetType(i % 2 ? BodyType::Dynamic : BodyType::Kinematic);
    fighter->SetScale({i % 3 ? 1 : -1, 1, 1});
    parent->SetScale({i % 4 ? 1 : -1, 1, 1});
    Step();
  }
  EXPECT_THAT(Heard(), IsEmpty());
  EXPECT_EQ(hit->Get<Ear>().m_Stays, 20);
}

TEST_F(PhysicsContacts, WhoLeavesHearsNothingAndItsPartnerAnExit) {
  Object* plate = Box("plate", Trigger, {0, 0}, true);
  const auto fighter = [&] { return Box("fighter", Player, {0, 0}, false, BodyType::Kinematic); };

  Object* one = fighter();
  Step();
  EXPECT_THAT(Heard(), ElementsAre("plate + fighter", "fighter + plate"));
  one->SetActive(false);
  one->SetActive(true);  // taken from the pool again: another life
  Step();
  // Switching off and on between two steps still counts as leaving: the plate hears an exit and
  // both hear a new enter. The fighter hears no exit for its own departure.
  EXPECT_THAT(Heard(), ElementsAre("plate - fighter", "plate + fighter", "fighter + plate"));
  one->Destroy();
  Step();
  EXPECT_THAT(Heard(), ElementsAre("plate - nobody"));

  // it hides itself in its own enter event
  plate->Get<Ear>().m_Then = [&](Collider*) { plate->SetActive(false); };
  one = fighter();
  Step(3);
  // The plate is gone before the fighter's turn, so the fighter hears no enter, and later no exit
  // either.
  EXPECT_THAT(Heard(), ElementsAre("plate + fighter"));

  // and the other way round
  plate->Get<Ear>().m_Then = nullptr;
  one->Get<Ear>().m_Then = [&](Collider* other) {
    if (other) other->Self().Destroy();
  };
  plate->SetActive(true);
  Step(3);
  EXPECT_THAT(Heard(), ElementsAre("plate + fighter", "fighter + plate", "fighter - nobody"));
}

TEST_F(PhysicsContacts, HandlersMayTurnTheWorldUpsideDown) {
  Object* plate = Box("plate", Trigger, {0, 0}, true);
  Box("one", Player, {0, 0}, false, BodyType::Dynamic);
  Box("two", Player, {0, 0}, false, BodyType::Dynamic);
  plate->Get<Ear>().m_Then = [&](Collider* other) {
    other->Self().Add<CircleCollider>();
    Object::Destroy(*other);
    Box("new", Player, {0, 0}, false, BodyType::Kinematic)->SetParent(&other->Self());
    throw std::runtime_error("and fail in the end");
  };
  Step();
  // Each partner's collider is destroyed in the plate's handler before the partner's turn, so
  // neither partner hears anything; the throw is logged and does not keep the second pair from its
  // event.
  EXPECT_THAT(Heard(), ElementsAre("plate + one", "plate + two"));
  EXPECT_TRUE(engine.Logged("plate:Ear: and fail in the end"));
  plate->Get<Ear>().m_Then = nullptr;
  Step();
  // Two exits for the destroyed colliders, and two lines for each of the four new ones, two
  // circles and two boxes: ten in all.
  EXPECT_THAT(Heard(), testing::UnorderedElementsAre("plate - nobody", "plate - nobody", "plate + one", "one + plate",
                                                     "plate + two", "two + plate", "plate + new", "new + plate",
                                                     "plate + new", "new + plate"));
}

TEST_F(PhysicsContacts, ADraggedBoxTouchesAnewWithEachChangeOfType) {
  Object* floor = Make("floor", Floor, {0, 0});
  floor->Add<EdgeCollider>()->SetPoints({{-5, 0}, {0.5f, 0}});
  Object* box = Box("box", Movable, {0, 0.515f}, false, BodyType::Kinematic);
  box->Get<Collider>().SetFriction(0);
  Box("plate", Movable, {0, 0}, true);
  box->Get<Ear>().m_Then = [&](Collider* other) {
    // m_Then isn't told which event it is in, so the last line has to tell an enter from an exit.
    if (!other || &other->Self() != floor || s_Heard.back() != "box |+ floor") return;
    box->Get<Body>().SetType(BodyType::Kinematic);
    box->Get<Body>().SetVelocity({0, 0});
  };
  Step(3);
  EXPECT_THAT(Heard(), testing::UnorderedElementsAre("box + plate", "plate + box"));
  for (int i = 0; i < 10; ++i) {
    box->Get<Body>().SetType(BodyType::Dynamic);
    box->Get<Body>().SetVelocity({1.5f, 0});
    Step();
    // The second step of a round runs with zero velocity and adds nothing, so x grows by 1.5 *
    // 0.02 = 0.03 a round.
    EXPECT_NEAR(box->Position().x, 0.03f * float(i + 1), 1e-3f);
    EXPECT_NEAR(box->Position().y, 0.515f, 1e-2f);
    EXPECT_THAT(Heard(), testing::Contains("box |+ floor"));
    Step();
  }
}

TEST_F(PhysicsContacts, WhatGetsABodyMeetsTheTriggerThatItStandsIn) {
  Box("plate", Trigger, {0, 0}, true);
  Object* fighter = Box("fighter", Player, {0, 0}, false);
  Object* carrier = Object::Create("carrier");
  carrier->Add<Body>()->SetType(BodyType::Kinematic);
  Step(2);
  EXPECT_THAT(Heard(), IsEmpty());
  // Nothing moves here: the fighter only comes under the carrier's body, and that alone must bring
  // the enter.
  fighter->SetParent(carrier, Object::Keep::World);
  Step();
  EXPECT_THAT(Heard(), ElementsAre("plate + fighter", "fighter + plate"));
}

TEST_F(PhysicsContacts, ACastSeesWhoMovedThoughAnotherLeftTheirLayer) {
  Object* first = Box("first", Floor, {0, 0}, false);
  Object* second = Box("second", Floor, {5, 0}, false);
  Step();
  first->m_Layer = Movable;
  second->SetPosition({20, 0, 0});
  // No step comes between the changes and the cast, so the cast itself must take in the new place
  // of second, although first has left the Floor layer in the meantime.
  EXPECT_TRUE(Physics::Line({20, 5}, {20, -5}, 1u << Floor));
}
