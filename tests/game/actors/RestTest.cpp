/*
 * Sends the heroine key presses and direct calls, then checks that she ends up idle on the ground
 * and still obeys a key. The tests share one check, ComesToRest, which runs frames until she
 * rests, looks for leftovers of the last move and then tries a roll. Bursts feeds it random but
 * repeatable input, while other tests bring about one awkward situation each. Where a test needs
 * its own attack rows or clip events, it writes the config files first and calls Begin before it
 * presses anything.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/Assets.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "tests/support/Seeds.h"
#include "tests/support/Yard.h"

// Whatever was pressed, and wherever: once all keys are up she stands again, and answers.

namespace {

using testing::Contains;

class Rest : public Yard {
 protected:
  /// Waits for it, four seconds at the most.
  testing::AssertionResult ComesToRest(float frameTime = 1 / 60.0f) {
    // State, clip and ground contact are separate values and one may be back before the others, so
    // all three must hold in the same frame.
    const auto rests = [] {
      return She().CurActionState() == EActionState::stand && Clip() == "idle" && She().ActionPhysicsEx()->_IsGrounded;
    };
    // Two frames pass before the first look, so that a key or call from just before can act.
    // Otherwise the stand she has not yet left could count as her rest.
    m_Game.Frames(2, frameTime);
    // The limit is game time, not a number of frames: about 240 frames at 60 a second, about 120
    // at 30.
    for (float waited = 0; waited < 4 && !rests(); waited += frameTime) m_Game.Frames(1, frameTime);
    // Actor state and super armour are not waited for. If either is left over once she looks idle,
    // that is a failure.
    if (!rests() || She().ActorParm()._state != ActorState::Normal || She().m_bSuperArmor)
      return testing::AssertionFailure() << "she stays in " << ToText(She().CurActionState()) << ", " << Clip()
                                         << " at " << She().Postion().x << "," << She().Postion().y;
    // A roll is the proof that she answers. The key is up again before the state is read, so the
    // early return leaves no key held.
    Input::Press(Key::I);
    m_Game.Frames(1, frameTime);
    Input::Release(Key::I);
    if (She().CurActionState() != EActionState::PlayerRoll) return testing::AssertionFailure() << "she doesn't answer";
    // The roll gets time to end, so that the caller's next step does not begin in the middle of
    // it.
    for (float waited = 0; waited < 4 && !rests(); waited += frameTime) m_Game.Frames(1, frameTime);
    return testing::AssertionSuccess();
  }

  void Bursts(int count, float frameTime) {
    // K and Space stand here twice and so are drawn twice as often as the other keys.
    constexpr Key keys[] = {Key::W, Key::A, Key::S, Key::D, Key::J,     Key::K,
                            Key::K, Key::L, Key::I, Key::G, Key::Space, Key::Space};
    for (int burst = 0; burst < count; ++burst) {
      // The burst number is the seed, so the number in a failure message is enough to get the same
      // place and presses again.
      Random::Seed(uint64_t(burst));
      const Vector2 above(Random::Float(42, 68), 10);
      // The ray starts at height 10 and reaches down to -10, and it sees floors and steps only, so
      // she is put on whatever ground lies at that x.
      Put(Physics::Ray(above, {0, -1}, 20, Layers::Mask({"Floor", "Step"})).point, burst % 2);
      // Sorted by time, so the release of one key can fall between the presses of others. A
      // multimap also keeps two events that share the same time.
      std::multimap<float, std::pair<Key, bool>> presses;
      // Presses begin within 1.2 s, and each brings its own release at most 0.45 s later. After
      // the last entry, no later than 1.65 s, all keys are up.
      for (float time = 0; time < 1.2f; time += Random::Float(0.03f, 0.3f)) {
        const Key key = keys[Random::Int(0, int(std::size(keys)))];
        presses.insert({{time, {key, true}}, {time + Random::Float(0.04f, 0.45f), {key, false}}});
      }
      float now = 0;
      for (const auto& [time, press] : presses) {
        // Events that fall between two frames are applied together. At 30 frames a second, events
        // at 0.04 and 0.06 both come after the second frame. The shortest hold, 0.04 s, is longer
        // than such a frame, so at least one frame runs between a press and its release.
        for (; now < time; now += frameTime) m_Game.Frames(1, frameTime);
        press.second ? Input::Press(press.first) : Input::Release(press.first);
      }
      ASSERT_TRUE(ComesToRest(frameTime)) << "burst " << burst;
    }
    EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
  }

  /// The game's own table of moves, with these rows more.
  void AddForms(const std::string& rows) {
    m_Game.Write("Config/AttackForms.csv", Assets::Load<TextAsset>("Config/AttackForms")->text + rows);
  }
};

using RestAt30 = Rest;
using RestAfterHolding = Rest;

}

/// As when the first one has not got her off the ground.
TEST_F(Rest, ASecondJumpThatIsCutShortOnTheGroundDoesNotCostHerAllLaterOnes) {
  ASSERT_TRUE(ComesToRest());
  auto& jump = She().State<ActionStatePlayerJump>(EActionState::playerJump);
  She().Jump();
  // The clip's end is reported by hand before any frame has run, so she is still on the ground
  // when the second jump is asked for.
  jump.OnAnimationEnd();
  She().Jump();
  // Both jumps must be used up here, or the last jump below would prove nothing.
  ASSERT_FALSE(jump.CanJump());
  She().Roll();
  ASSERT_TRUE(ComesToRest());
  She().Jump();
  EXPECT_EQ(She().CurActionState(), EActionState::playerJump);
}

TEST_F(Rest, AfterBurstsOfPressesOnRoughGround) { Bursts(Seeds(120), 1 / 60.0f); }

// With frames twice as long, more presses and releases fall between the same two frames.
TEST_F(RestAt30, AfterBurstsOfPressesOnRoughGround) { Bursts(Seeds(120), 1 / 30.0f); }

TEST_F(RestAfterHolding, AnAttackKeyForAnyTime) {
  // Charges, whose loop hears keys only after some frames. J's hold is kept for later, K's waits for its window.
  AddForms(R"(9001,DualBlade,,J1;J,,Atk,stun,true,hold,0,9003,9003,0,0,true,stand,true,Atk
9002,GreatSword,,K1;K,,Atk,stun,true,hold,0,9003,9003,0,0,true,stand,true,Atk
9003,GreatSword,,let go,,Atk,W1_atkB,false,other,0,0,0,0,0,true,stand,true,Atk
)");
  std::string events = Assets::Load<TextAsset>("Config/ActorData/MC")->text;
  const auto open = [](const char* window, int frame) {
    // The x in the delimiter is needed: the text contains a bracket followed by a quote, which
    // would end a plain raw string.
    return fmt::format(R"x(<AniEventSubData FramesCount="{}" EventString="sendMsg(this,'{}')"/>)x", frame, window);
  };
  events.insert(events.find("<AniEventData"),
                fmt::format(R"(<AniEventData Name="stun"><EventList>{}</EventList></AniEventData>
                   <AniEventData Name="W1_atkA"><EventList>{}{}
                   <AniEventSubData FramesCount="22" DataName="AnimEnd"/></EventList></AniEventData>)",
                            open("atkCheck", 3), open("atkCheck", 15), open("atkChange", 16)));
  m_Game.Write("Config/ActorData/MC.xml", events);
  Begin();

  // Each length from one frame to 0.6 s is tried: 18 at 30 frames a second and 36 at 60, for three
  // keys, 162 holds in all.
  for (const int rate : {30, 60})
    for (const Key key : {Key::J, Key::K, Key::L})
      for (int frames = 1; frames <= rate * 6 / 10; ++frames) {
        // Attacks may carry her along, so each hold starts from x 0 again.
        She().SetPostion({0, She().Postion().y, 0});
        Input::Press(key);
        m_Game.Frames(frames, 1 / float(rate));
        // The longest hold has to reach the charge, or the loop would never have tested letting go
        // of one. L has no charge among the added rows.
        if (frames == rate * 6 / 10 && key != Key::L) {
          EXPECT_EQ(Clip(), "stun") << "she charges while it is held";
        }
        Input::Release(key);
        ASSERT_TRUE(ComesToRest(1 / float(rate))) << ToText(key) << " for " << frames << " frames of " << rate;
      }
}

TEST_F(RestAfterHolding, AChargeThatDoesNotLoopHearsNoReleaseBeforeItsTime) {
  AddForms(R"(9002,GreatSword,,K1;K,,Atk,stun,false,hold,0,9003,9003,0,0,true,stand,true,Atk
9003,GreatSword,,let go,,Atk,W1_atkB,false,other,0,0,0,0,0,true,stand,true,Atk
)");
  std::string events = Assets::Load<TextAsset>("Config/ActorData/MC")->text;
  events.insert(events.find("<AniEventData"), R"x(<AniEventData Name="stun"><EventList>
    <AniEventSubData FramesCount="20" EventString="sendMsg(this,'atkCheck')"/>
    <AniEventSubData FramesCount="60" DataName="AnimEnd"/></EventList></AniEventData>)x");
  m_Game.Write("Config/ActorData/MC.xml", events);
  Begin();
  // The check opens at frame 20 of a clip of 60. Let go after 5 frames, she is still charging 40
  // frames later. Let go after 30, she goes over to W1_atkB within 2 frames.
  for (const auto& [held, then] : {std::pair(5, "stun"), {30, "W1_atkB"}}) {
    Input::Press(Key::K);
    // The held frames count from the moment the charge shows, however long the key takes to get
    // there.
    for (int frame = 0; frame < 120 && Clip() != "stun"; ++frame) m_Game.Frames(1);
    m_Game.Frames(held);
    Input::Release(Key::K);
    m_Game.Frames(held == 5 ? 40 : 2);
    EXPECT_EQ(Clip(), then);
    EXPECT_TRUE(ComesToRest());
  }
}

TEST_F(Rest, AfterAPlungeThatHadToWaitUntilSheHadLanded) {
  // Twenty different waits shift the attack frame by frame along the jump, so the exact moment of
  // landing need not be known.
  for (int wait = 20; wait < 40; ++wait) {
    She().Jump();
    m_Game.Frames(wait);
    She().PlayerAttack(AttackType::L, PlayerAttackFormsData::Trigger::down);
    m_Game.Frames(4);
    She().PlayerAttack(AttackType::K, PlayerAttackFormsData::Trigger::down);
    ASSERT_TRUE(ComesToRest()) << wait;
  }
}

TEST_F(Rest, AfterAFormWhoseClipIsMissing) {
  AddForms(R"(9001,LongBow,,WL,,None,W3_nothing,true,down,0,0,0,0,0,true,stand,true,Atk
9002,LongBow,,WL,,None,W3_nothing,true,down,0,0,0,0,9001,true,jump,true,Atk
)");
  Begin();
  for (const bool inAir : {false, true}) {
    if (inAir) She().Jump();
    m_Game.Frames(10);
    // This stands for W, as Vertical(false) does for S in the next test, so that L asks for the
    // added WL rows.
    She().Vertical(true);
    She().PlayerAttack(AttackType::L, PlayerAttackFormsData::Trigger::down);
    EXPECT_TRUE(m_Game.Logged("needs the clip W3_nothing"));
    EXPECT_TRUE(ComesToRest());
  }
}

TEST_F(Rest, WithoutTheGuardOrArmourOfAMoveThatWasCutShort) {
  for (const auto& [directions, frames] : {std::pair("S", 10), {"ADS", 20}}) {
    for (const char letter : std::string_view(directions))
      letter == 'S' ? She().Vertical(false) : She().Horizontal(letter == 'D');
    She().PlayerAttack(AttackType::K, PlayerAttackFormsData::Trigger::down);
    m_Game.Frames(frames);
    // There must be a guard or armour to lose, or the rest below would say nothing about it.
    ASSERT_TRUE(She().ActorParm()._state == ActorState::Rebound || She().m_bSuperArmor);
    // Control is taken and given back with no frame between, which cuts the move off before its
    // clip can end it.
    She().HandleControler(false);
    She().HandleControler(true);
    EXPECT_TRUE(ComesToRest()) << directions;
  }
}

TEST_F(Rest, AfterClipsThatNeverSayThatTheyEnd) {
  std::string events = Assets::Load<TextAsset>("Config/ActorData/MC")->text;
  // Neither entry has an AnimEnd: the first has no events at all, the second only a script command
  // that is not registered.
  events.insert(events.find("<AniEventData"), R"x(<AniEventData Name="jumped"/><AniEventData Name="W1_atkA"><EventList>
      <AniEventSubData FramesCount="2" EventString="parabolik(this,0,2)"/></EventList></AniEventData>)x");
  m_Game.Write("Config/ActorData/MC.xml", events);
  Begin();
  for (const char* clip : {"jumped", "W1_atkA"})
    EXPECT_THAT(m_Game.m_Log,
                Contains(fmt::format("Config/ActorData/MC.xml: {}: a clip that ends needs an AnimEnd", clip)));
  She().Jump();
  EXPECT_TRUE(ComesToRest());
  She().PlayerAttack(AttackType::J, PlayerAttackFormsData::Trigger::down);
  EXPECT_TRUE(ComesToRest());
  EXPECT_THAT(m_Game.m_Errors,
              Contains(testing::StartsWith("Not Register parabolik(this,0,2) in Config/ActorData/MC:")));
}
