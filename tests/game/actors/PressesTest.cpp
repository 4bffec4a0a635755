/*
 * Presses keys while the heroine is busy and checks which clip comes of it, and after how many
 * frames. The usual course is Ready, something that occupies her, a press, then Comes or What to
 * watch the clips, and Rest so that the next round starts from standing. Comes looks for one clip
 * by part of its name, whereas What collects all that begin. A random test at the end of the first
 * half holds mixed presses to the same rules at several frame rates.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/combat/HitStop.h"
#include "game/levels/LevelMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "tests/support/Seeds.h"
#include "tests/support/Yard.h"

// A press is answered at once, soon, or not at all: what comes is what was asked for last, and nothing comes late.

namespace {

// At 60 frames a second these are slightly more than 0.25 s and 1 s, the limits that the random
// rounds state in seconds.
constexpr int Soon = 16, Thirst = 61;  // frames

struct Act {
  Key key;
  const char* clip;  // a part of the name of what comes
};
constexpr Act Acts[] = {{Key::J, "W1_atk"},     {Key::K, "W2_atk"}, {Key::L, "W3_atk"},
                        {Key::Space, "jumpre"}, {Key::I, "roll_1"}, {Key::U, "healUp"}};

/// The key that a clip begins by, if it doesn't follow from another.
Key AskedBy(std::string_view clip) {
  // These clips continue a move that is already under way, so no press stands behind them. They
  // have to be sorted out first, since the tests below would match them too.
  if (clip == "W2_skyLand" || clip.ends_with("roll_3") || clip.ends_with("roll_4")) return Key::None;
  // Has to precede the prefixes: W1_roll_1 also starts with W1_ and would otherwise pass for a cut
  // with J.
  if (clip.find("_roll") != clip.npos) return Key::I;
  for (const auto& [start, key] : {std::pair("W1_", Key::J), {"W2_", Key::K}, {"W3_", Key::L}, {"healUp", Key::U}})
    if (clip.starts_with(start)) return key;
  // This takes in jumpre2, the jump in the air. Clips such as jumping, jumped or idle belong to no
  // key.
  return clip.starts_with("jumpre") ? Key::Space : Key::None;
}

class Presses : public Yard {
 protected:
  // Brings her to the same start each time: standing place, 10 HP and exactly the number of
  // potions asked for. Surplus ones are used up and missing ones added.
  void Ready(int potions = 1) {
    Put({0, 0});
    She().Property()->setCurHP(10);
    auto& package = PackageMgr::Instance();
    while (package.Count(ItemID::Potion) > potions) package.UseEquipPition();
    package.AddItem(ItemID::Potion, potions - package.Count(ItemID::Potion), false);
    // Set again, since using up potions may have changed it. Low HP lets a later drink show as a
    // gain.
    She().Property()->setCurHP(10);
  }
  // Puts her into the hurt state directly, so no opponent is needed.
  static void Strike() { She().ActionStateSystem().ChangeState(EActionState::hurt); }
  static void PushBack() {
    Strike();
    // Retreat and HitFall turn a flinch that has already begun into another kind, which is why
    // Strike comes first.
    She().State<ActionStateHurt>(EActionState::hurt).Retreat();
  }
  static void KnockDown() {
    Strike();
    She().State<ActionStateHurt>(EActionState::hurt).HitFall();
  }
  void Rest() {
    // Five standing frames in a row are required, because a single one may lie between two
    // actions. The limit of 300 keeps a test from hanging if she doesn't get there.
    for (int frame = 0, still = 0; frame < 300 && still < 5; ++frame) {
      m_Game.Frames(1);
      still = She().CurActionState() == EActionState::stand ? still + 1 : 0;
    }
  }
  /// After how many frames a clip with this in its name begins; −1 if none does.
  int Comes(std::string_view clip, int frames = 90) {
    std::string before = Clip();
    for (int frame = 0; frame < frames; ++frame) {
      m_Game.Frames(1);
      // Only a change of clip counts, so one that was already running isn't taken for an answer.
      // The result starts at 0, for a clip that begins in the first frame.
      if (Clip() != before && Clip().find(clip) != std::string::npos) return frame;
      before = Clip();
    }
    return -1;
  }
  /// All that begins until she stands again.
  std::string What() {
    // The clip running at the call is not listed, and each later one is followed by a space, so
    // expected texts end in one.
    std::string clips, before = Clip();
    for (int frame = 0, still = 0; frame < 300 && still < 20; ++frame) {
      m_Game.Frames(1);
      if (Clip() != before) clips += Clip() + " ";
      before = Clip();
      still = She().CurActionState() == EActionState::stand ? still + 1 : 0;
    }
    return clips;
  }
};

}

TEST_F(Presses, AreAnsweredAtOnceOrSoonOrNotAtAll) {
  const struct {
    const char* name;
    int frames;
    // Called anew for each moment that is tried, so that each press meets a fresh start of the
    // action.
    std::function<void()> begin;
    bool isChain = false;  // it has places for what follows
  } cases[] = {{"a roll", 40, [this] { Tap(Key::I); }},
               {"a flinch", 20, Strike},
               {"a step back", 26, PushBack},
               {"getting up", 56, KnockDown},
               {"a swing", 44, [this] { Tap(Key::K); }, true},
               {"a drink", 52, [this] { Tap(Key::U); }}};
  for (const auto& [name, frames, begin, isChain] : cases)
    for (const Act& act : Acts) {
      if (act.key == Key::U && name == std::string_view("a drink")) continue;
      int longest = 0;
      bool answered = false;
      // Tries the action from its first frame on in steps of 3, for a flinch at 1, 4, 7 and so on
      // up to 19.
      for (int frame = 1; frame < frames; frame += 3) {
        SCOPED_TRACE(fmt::format("{}, {} frames into {}", ToText(act.key), frame, name));
        // Two potions, one for the drink that may be under way and one for the press.
        Ready(2);
        begin();
        m_Game.Frames(frame);
        Input::Press(act.key);
        // Looks 10 frames beyond the longest wait allowed, so that an answer that comes too late
        // is found and fails below.
        const int wait = Comes(act.clip, Thirst + 10);
        Input::Release(act.key);
        Rest();
        // Once a press at some moment is answered, those at all later moments tried must be as
        // well. A gap would mean that pressing later is worse than pressing early.
        EXPECT_TRUE(wait >= 0 || !answered) << "an earlier one was answered";
        answered |= wait >= 0;
        longest = std::max(longest, wait);
      }
      EXPECT_TRUE(answered);
      // A chain of blows and a drink may keep a press waiting for up to Thirst, everything else
      // has to answer within Soon.
      EXPECT_LE(longest, isChain || act.key == Key::U ? Thirst : Soon) << ToText(act.key) << " in " << name;
    }
}

TEST_F(Presses, RightAfterAJumpAreForTheAir) {
  for (const auto& [key, clip] : {std::pair(Key::J, "W1_skyA"), {Key::K, "W2_skyA"}, {Key::I, "W1_rollAir"}})
    for (int later = 0; later < 5; ++later) {
      Ready();
      Tap(Key::J);  // takes the blades
      Rest();
      Input::Press(Key::Space);
      // With 0 no frame passes, so both keys go down in the same one.
      m_Game.Frames(later);
      Input::Press(key);
      EXPECT_THAT(What(), testing::HasSubstr(clip)) << later;
      Input::Release(Key::Space);
      Input::Release(key);
    }
}

TEST_F(Presses, OfAJumpCountInEachFrameOfALanding) {
  for (const int flight : {4, 16, 28}) {
    bool answered = false;
    for (int frame = 20; frame < 40; ++frame) {
      Ready();
      Tap(Key::Space);
      m_Game.Frames(flight);
      Tap(Key::L);  // she leaps backwards
      m_Game.Frames(frame);
      Input::Press(Key::Space);
      // The clip jumping follows jumpre, so finding it shows that the jump got under way.
      const bool comes = Comes("jumping", 30) >= 0;
      Input::Release(Key::Space);
      Rest();
      EXPECT_TRUE(comes || !answered) << frame << " frames after a leap, " << flight << " frames into a jump";
      answered |= comes;
    }
    EXPECT_TRUE(answered);
  }
}

TEST_F(Presses, JustAboveTheGroundAreAnsweredOnIt) {
  Ready();
  Tap(Key::Space, 10);
  int flight = 10;
  // Measures the length of a jump in frames. It starts from the 10 that have already passed, by
  // which time she must have left the ground, or the loop would end at once.
  for (; !She().ActionPhysicsEx()->_IsGrounded; ++flight) m_Game.Frames(1);
  Rest();
  // Goes from 4 frames after the jump towards the landing in steps of 3.
  for (int early = flight - 4; early >= 0; early -= 3) {
    SCOPED_TRACE(fmt::format("{} of {} frames before the landing", early, flight));
    Ready();
    Tap(Key::Space, flight - early);
    Tap(Key::U);
    Rest();
    EXPECT_GT(She().Property()->getCurHP(), 10);
    // The part below is about a roll pressed within the last 8 frames of the flight.
    if (early > 8) continue;
    Tap(Key::Space, flight - early);
    Tap(Key::I);
    int safe = 1;
    for (; She().ActorParm()._state == ActorState::Invincible; ++safe) m_Game.Frames(1);
    // The ground arrives during the roll, and she must still stay Invincible for more than 14
    // frames.
    EXPECT_GT(safe, 14);
    Rest();
  }
}

TEST_F(Presses, DownAndAJumpDropHerThroughAPlankFromTheSameFrameOn) {
  for (const int apart : {0, 1, 20}) {
    Put({55.2f, 4});
    Input::Press(Key::S);
    // 0 puts both keys into one frame, 20 makes down a key held for long.
    m_Game.Frames(apart);
    Tap(Key::Space, 60);
    Input::Release(Key::S);
    EXPECT_LT(She().Postion().y, 3) << apart << " frames apart";
    Rest();
  }
}

TEST_F(Presses, OfABlowAreAGuardForWhoHoldsDownUntilSheCanMoveAgain) {
  for (const bool rolls : {false, true}) {
    Put({0, 0});
    Input::Press(Key::S);
    // After 40 frames the press of down is long past, so what makes the guard is that the key is
    // still held.
    m_Game.Frames(40);
    rolls ? Tap(Key::I) : Strike();
    m_Game.Frames(rolls ? 24 : 10);
    Tap(Key::K);
    // Stops at the first clip of this weapon, whichever it is, so that a plain W2_atkA would be
    // caught by the check.
    for (int frame = 0; frame < 40 && !Clip().starts_with("W2"); ++frame) m_Game.Frames(1);
    EXPECT_EQ(Clip(), "W2_guard");
    Input::Release(Key::S);
    Rest();
  }
}

TEST_F(Presses, OfABlowAreNoGuardWhereDownOnlyLetHerFall) {
  Put({55.2f, 4});
  Input::Press(Key::S);
  m_Game.Frames(20);
  Tap(Key::Space, 20);
  EXPECT_TRUE(She().ActionPhysicsEx()->_IsGrounded);
  // Down is still held, but it has served for the drop through the plank, so the blow is the plain
  // one and not the guard of the test above.
  Tap(Key::K, 5);
  EXPECT_EQ(Clip(), "W2_atkA");
  Input::Release(Key::S);
  Rest();
}

TEST_F(Presses, InRandomRoundsComeOnceAndSoon) {
  constexpr Key keys[] = {Key::J, Key::J, Key::K,     Key::L,     Key::I,     Key::I, Key::U,
                          Key::S, Key::D, Key::Space, Key::Space, Key::Space, Key::A, Key::W};
  for (int round = 0; round < Seeds(45); ++round) {
    // Round 0 runs at 60 frames a second, round 1 at 30, round 2 at 20, and so on in turn.
    const float frame = 1 / std::array{60.0f, 30.0f, 20.0f}[size_t(round % 3)];
    // The round is the seed, so the number in a failure message is enough to repeat it.
    Random::Seed(uint64_t(round));
    Ready(3);
    std::string story, answer;  // all that happened, and what the newest press has brought
    const Act* newest = nullptr;
    float waited = 0;  // but for blows of her own, which let nothing else through
    int plays = She().Animation()->Plays();
    for (float now = 0, next = 0; now < 3.5f; now += frame) {
      // Presses stop after 2 s, while the round goes on to 3.5 s, so that the last one has time to
      // be answered or dropped.
      if (now >= next && now < 2) {
        const Key key = keys[Random::Int(0, int(std::size(keys)))];
        Input::Press(key);
        Input::Release(key);
        story += fmt::format("[{}] ", ToText(key));
        next = now + Random::Float(0.02f, 0.4f);
        // Directions enter the story but expect no clip of their own, so they leave the newest
        // press and its wait as they are.
        if (const Act* act = std::ranges::find(Acts, key, &Act::key); act != std::end(Acts)) {
          newest = act;
          answer.clear();
          waited = 0;
        }
      }
      m_Game.Frames(1, frame);
      if (She().CurActionState() != EActionState::playerAttack) waited += frame;
      // The counter also notices a clip that starts again under the same name, which comparing
      // names would miss.
      if (plays == She().Animation()->Plays()) continue;
      plays = She().Animation()->Plays();
      story += Clip() + " ";
      const Key asked = AskedBy(Clip());
      // These clips look like answers to a key but continue the one before, so they must not count
      // as a second answer.
      const bool goesOn = (answer == "W1_reach" && Clip().starts_with("W1_")) ||
                          (answer == "jumpre2" && Clip() == "jumpre") ||
                          (answer == "W1_rollAir" && Clip() == "W1_roll_1");
      if (asked == Key::None || goesOn) continue;
      // Fails if a clip comes without a press, for a press that is no longer the newest, or for
      // one that has already had its answer.
      ASSERT_TRUE(newest && newest->key == asked && answer.empty()) << "round " << round << ": " << story;
      // The 2.5 frames allow for coarse steps: at 20 frames a second a roll may take 0.25 + 0.125
      // = 0.375 s.
      ASSERT_LT(waited, (asked == Key::U ? 1.0f : 0.25f) + 2.5f * frame) << "round " << round << ": " << story;
      answer = Clip();
    }
    Rest();
  }
}

TEST_F(Presses, EndWithABlowAHoldAndAnotherPlace) {
  const std::pair<const char*, std::function<void()>> ends[] = {{"a blow", Strike},
                                                                {"a talk",
                                                                 [this] {
                                                                   She().HandleControler(false);
                                                                   m_Game.Frames(3);
                                                                   // Control is back after 3 frames, soon enough for a
                                                                   // press that had been kept to show itself.
                                                                   She().HandleControler(true);
                                                                 }},
                                                                {"a page",
                                                                 [this] {
                                                                   // The fixture is passed as the owner, and the same
                                                                   // one has to be given to lift the block again.
                                                                   She().SetPlayerListenerActive(false, this);
                                                                   m_Game.Frames(3);
                                                                   She().SetPlayerListenerActive(true, this);
                                                                 }},
                                                                {"another place", [this] {
                                                                   LevelMgr::Instance().Load(93, 1, 0,
                                                                                             UIPage::MainPage);
                                                                   m_Game.Frames(3);
                                                                 }}};
  for (const auto& [name, end] : ends)
    for (const Act& act : Acts)
      for (const bool swings : {false, true}) {
        SCOPED_TRACE(fmt::format("{} before {}{}", ToText(act.key), name, swings ? ", in a swing" : ""));
        Ready();
        // Either way she is busy, so the press made 6 frames later has to wait and is still open
        // when the end comes.
        swings ? Tap(Key::K) : Strike();
        m_Game.Frames(6);
        Tap(act.key, 2);
        end();
        EXPECT_EQ(Comes(act.clip), -1);
        // A change of place can keep her locked for a while, and Rest alone might run out before
        // she is free.
        for (int frame = 0; frame < 600 && She().IsLock(); ++frame) m_Game.Frames(1);
        Rest();
      }
}

TEST_F(Presses, TheNewestTakesThePlaceOfAllBefore) {
  for (const Act& first : Acts)
    for (const Act& last : Acts)
      for (const bool swings : {false, true}) {
        if (first.key == last.key) continue;
        SCOPED_TRACE(fmt::format("{}, then {}{}", ToText(first.key), ToText(last.key), swings ? ", in a swing" : ""));
        Ready();
        swings ? Tap(Key::K, 6) : Strike();
        m_Game.Frames(4);
        Tap(first.key, 3);
        Tap(last.key);
        const std::string clips = What();
        EXPECT_NE(clips.find(last.clip), std::string::npos) << clips;
        // The first press must leave no trace, neither before the last one's clip nor after it.
        EXPECT_EQ(clips.find(first.clip), std::string::npos) << clips;
      }
}

TEST_F(Presses, RightAfterAGrabThatFindsNobodyCount) {
  for (const Act& act : Acts)
    for (int frames = 1; frames < 5; ++frames) {
      if (act.key == Key::J) continue;
      Ready();
      Tap(Key::S, 2);
      Tap(Key::J, frames);
      Tap(act.key);
      // The answer may begin during the tap itself. What doesn't list a clip that is already
      // running, so this one is put in front.
      const std::string first = Clip();
      EXPECT_NE((first + What()).find(act.clip), std::string::npos) << ToText(act.key) << " after " << frames;
    }
}

TEST_F(Presses, AreNotTakenAwayByAHandThatFindsNothing) {
  Strike();  // the first flinch of all lets her strike at once
  Rest();
  for (const Act& act : Acts) {
    Ready();
    Strike();
    m_Game.Frames(3);
    Tap(act.key, 2);
    // This key comes after the one being tested, yet as it leads to nothing it must not take that
    // one's place.
    Tap(Key::H, 1);
    EXPECT_GE(Comes(act.clip), 0) << ToText(act.key);
    Rest();
  }
}

TEST_F(Presses, MeanWhatTheyMeantWhenTheyCame) {
  const auto inARoll = [this](std::initializer_list<Key> keys) {
    Ready();
    // The keys are tapped in the midst of the roll, 3 frames apart, and have to wait for its end.
    Tap(Key::I, 17);
    for (const Key key : keys) Tap(key, 3);
    return What();
  };
  // Down is no longer pressed when the roll ends. The guard comes because the blow was read
  // together with its direction at the time of the press.
  EXPECT_EQ(inARoll({Key::S, Key::K}), "W1_roll_4 W2_guard idle ");
  EXPECT_EQ(inARoll({Key::D, Key::D, Key::J}), "W1_roll_4 W1_dash idle ");
  // Two presses that wait give one jump, not a second one in the air.
  EXPECT_EQ(inARoll({Key::Space, Key::Space}), "W1_roll_4 jumpre jumping jumploop jumped idle ");
  EXPECT_EQ(inARoll({Key::J, Key::K, Key::I}), "W1_roll_4 W1_roll_1 W1_roll_3 W1_roll_4 idle ");

  // A hit-stop doesn't use up her patience.
  Ready();
  Strike();
  m_Game.Frames(3);
  HitStop(0.4f);
  Tap(Key::I);
  // 0.4 s are 24 frames at 60 a second, more than Soon. The press outlives them because the wait
  // stands still during the hit-stop.
  EXPECT_GE(Comes("roll_1"), 24);
  Rest();

  // Without tea there is nothing to wait for.
  Ready(0);
  Tap(Key::U, 3);
  She().Property()->setCurHP(10);
  // The potion arrives 3 frames after the press, which was dropped for want of one and must not be
  // revived by it.
  PackageMgr::Instance().AddItem(ItemID::Potion, 1, false);
  EXPECT_EQ(Comes("healUp"), -1);
}

TEST_F(Presses, ASecondRollInOneFlightKeepsHerFromNothing) {
  for (const Act& act : {Act{Key::J, "W1_sky"}, {Key::Space, "jumpre2"}}) {
    Ready();
    Tap(Key::Space, 15);
    Tap(Key::I, 24);
    // The second roll of the flight isn't granted, and as an open request it could hold up the key
    // that follows.
    Tap(Key::I, 2);
    Tap(act.key);
    EXPECT_EQ(Clip().substr(0, std::string_view(act.clip).size()), act.clip);
    Rest();
  }
}

TEST_F(Presses, AJumpThatWaitedDoesNotLetGoOfWhatSheHasGrasped) {
  const std::pair<EActionState, void (*)()> holds[] = {{EActionState::swing, [] { She().Swing(); }},
                                                       {EActionState::climbingWall, [] { She().ClimbingWall(); }},
                                                       {EActionState::climbing, [] { She().Climbing(true); }}};
  for (const auto& [state, grasp] : holds) {
    Ready();
    for (const int frames : {14, 14, 2}) Tap(Key::Space, frames);  // the third is one too many
    // Grasps while the surplus jump is still waiting. If that press were kept, it would throw her
    // off within the next frames.
    grasp();
    m_Game.Frames(8);
    EXPECT_EQ(She().CurActionState(), state);
    // A fresh press takes her out of the hold, since Rest waits for her to stand.
    Tap(Key::Space);
    Rest();
  }
}

TEST_F(Presses, ThatWaitInAChainOfCutsEndWithIt) {
  for (const Key swing : {Key::K, Key::L})
    for (const Act& act : Acts)
      for (const Key next : {Key::J, Key::K}) {  // one press is one cut
        SCOPED_TRACE(fmt::format("{} in a swing of {}, then {}", ToText(act.key), ToText(swing), ToText(next)));
        Ready();
        Tap(swing, 5);
        Tap(act.key, 2);
        // The blow ends the chain, and the press waiting in it has to go too. Otherwise it would
        // add a cut to the new chain below.
        Strike();
        Rest();
        Tap(Key::J, 5);
        Tap(next);
        // W1_atkA is already running when What begins, so the list holds just the one cut that the
        // second press brings.
        EXPECT_EQ(What(), next == Key::J ? "W1_atkB idle " : "W2_atkA idle ");
      }
}

TEST_F(Presses, ABlowSpillsHerTeaAndTheNextOneIsHers) {
  Ready();
  Tap(Key::U, 15);
  Strike();
  m_Game.Frames(4);
  Tap(Key::I);
  EXPECT_EQ(What(), "W1_roll_1 W1_roll_3 W1_roll_4 idle ");
  // Ready gave her one potion and it is still there, so a drink that is broken off this early
  // costs nothing.
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Potion), 1);
}
