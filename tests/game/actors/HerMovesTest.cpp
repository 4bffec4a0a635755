/*
 * Plays strings of the heroine's keys against monsters that stay passive and checks which of her
 * attack clips cost them HP. The fixture swaps their behaviour trees before the game begins, Foe
 * sets up a monster with a known amount of HP, and Play feeds the keys frame by frame. Play leaves
 * its findings in m_Attacks, m_Hitting and m_Top, which the next call clears, so tests read them
 * in between. Numbers in a key string are pauses in frames. Armour is used where a foe must not be
 * thrown or interrupted.
 */
#include <gmock/gmock.h>

#include "engine/physics/Body.h"
#include "engine/scene/files/Assets.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/bullets/Bullet.h"
#include "game/devtools/MoveDemo.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/Yard.h"

// Her moves from the player's keys to what they do to watchmen who hold still, on the game's own tables.

namespace {

using testing::Contains, testing::ElementsAre;

constexpr float Plenty = 5000;  // of HP

class HerMoves : public Yard {
 protected:
  HerMoves() {
    const std::string idle = Assets::Load<TextAsset>("BehaviorTree/MyPlayer")->text;  // it does nothing
    for (const char* who : {"QJSwordman", "JianLi", "ZhaoWei", "ZhongLiNan"})
      m_Game.Write(fmt::format("BehaviorTree/{}.xml", who), idle);
    // Comes after the trees are written, so that the monsters created later find the idle ones.
    Begin();
  }

  /// It looks at her. One above the ground hangs there until it is hit.
  Ref<Monster> Foe(int id, Vector2 place, const std::string& kind = "QJSwordman") {
    // Loops ask for the same ID again and again; the monster of the previous pass has to go first.
    if (Monster::Find(id)) ActorObjectMgr::Instance().Destroy(id);
    // The last argument turns it towards x 0, where she is put: one at a negative x looks right.
    const Ref<Monster> foe = Monster::CreateMonsterTemp(id, BaseDataMananger::Instance().GetCharacterData(kind),
                                                        {place.x, place.y + 0.1f, 0}, place.x < 0);
    m_Game.Frames(2);
    // Whatever condition it was created with, it can be struck from here on.
    foe->ActorParm()._state = ActorState::Normal;
    // The maximum is raised before HP is filled up to it. Lost counts down from this same number.
    foe->Property()->getProperty().setValue(EActorProperty::HP, Plenty);
    foe->Property()->addAllToMax();
    if (place.y > 0) {
      foe->ActionPhysicsEx()->EnableGravity(false);
      // Gravity has already pulled for two frames; without this it would go on sinking at the
      // speed it gained.
      foe->Self().Get<Body>().SetVelocity({0, 0});
    }
    m_Game.Frames(8);
    return foe;
  }
  // Meaningful for a monster made by Foe, which starts with exactly this much.
  static float Lost(const Ref<Monster>& foe) { return Plenty - foe->Property()->getCurHP(); }

  /// Plays the keys until she has stood for a moment. Notes her attacks, and those during which the foe lost HP.
  void Play(std::string_view keys, bool toRight, const Ref<Monster>& foe, int struckAt = 0) {
    m_Attacks.clear();
    m_Hitting.clear();
    m_Top = 0;
    KeyPlayer player(keys, toRight);
    // Ends once the keys are used up and she has stood for 15 frames, or after 900 frames if she
    // never comes to rest.
    for (int frame = 0, rested = 0; rested < 15 && frame < 900; ++frame) {
      // Noted before the frame, so that the comparison below finds the HP lost in this very one.
      const float lost = Lost(foe);
      player.Step();
      // Frames count from 0 and 0 means no strike, so the earliest is the second frame.
      if (struckAt > 0 && frame == struckAt) foe->AttackByName("W1_attack_1_1", false);
      m_Game.Frames(1);
      const EActionState state = She().CurActionState();
      // A roll by itself shows no clip ending in roll_2; that one is her counter out of a roll and
      // counts as an attack.
      const bool attacks =
          state == EActionState::playerAttack || state == EActionState::grap || Clip().ends_with("roll_2");
      // Consecutive frames of one clip make one entry, but a clip that returns after another is
      // noted again.
      if (attacks && (m_Attacks.empty() || m_Attacks.back() != Clip())) m_Attacks.push_back(Clip());
      // The loss is credited to the latest attack noted, even if its clip is over, as when an
      // arrow arrives late. An attack must have been noted before the foe first loses HP.
      if (Lost(foe) > lost && (m_Hitting.empty() || m_Hitting.back() != m_Attacks.back()))
        m_Hitting.push_back(m_Attacks.back());
      m_Top = std::max(m_Top, foe->Postion().y);
      rested = player.IsOver() && state == EActionState::stand ? rested + 1 : 0;
    }
  }

  void EveryMove(bool toRight) {
    const float side = toRight ? 1 : -1;
    const auto demos = MoveDemo::All();
    // An empty list would let the loop below pass without testing anything.
    ASSERT_FALSE(demos.empty());
    for (const MoveDemo& demo : demos) {
      SCOPED_TRACE(demo.Name);
      Put({0, 0}, toRight);
      const auto ahead = Foe(1, {side * demo.TargetX, demo.TargetY}), behind = Foe(2, {side * -1.4f, demo.TargetY});
      const float hp = She().Property()->getCurHP();
      Play(demo.Keys, toRight, ahead, demo.StruckAt);

      const auto names = Split(demo.Clips, ' ');
      std::vector<std::string> clips(names.begin(), names.end());
      // The attacks must match the demo exactly, while further down the hits need only include the
      // expected ones.
      EXPECT_EQ(m_Attacks, clips);
      // these only lead up to the next one
      std::erase_if(clips,
                    [](const auto& clip) { return clip == "W2_guard" || clip == "W2_skyA" || clip == "W3_mark"; });
      EXPECT_THAT(m_Hitting, testing::IsSupersetOf(clips));
      // Moves marked as striking around her may reach the foe behind; the others must leave it
      // unhurt.
      if (!demo.Around) {
        EXPECT_EQ(Lost(behind), 0);
      }
      EXPECT_GE(She().Property()->getCurHP(), hp);
    }
    EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
  }

  std::vector<std::string> m_Attacks, m_Hitting;
  float m_Top = 0;  // of the foe
};

using HerMovesTogether = HerMoves;

}

TEST_F(HerMoves, AllHitAheadAndNotBehindToTheRight) { EveryMove(true); }

TEST_F(HerMoves, AllHitAheadAndNotBehindToTheLeft) { EveryMove(false); }

TEST_F(HerMoves, HitTheWayTheyAreSeenWhenThePlayerTurnsMeanwhile) {
  const auto ahead = Foe(1, {2, 0}), behind = Foe(2, {-2, 0});
  // A comes while the blow is under way; the blow must still land on the side it was aimed at.
  Play("K A", true, ahead);
  EXPECT_GT(Lost(ahead), 0);
  EXPECT_EQ(Lost(behind), 0);
}

TEST_F(HerMoves, TheCounterOutOfARollReachesWhomSheEvaded) {
  for (const char* keys : {"26 D I", "26 A I", "31 I"})
    for (const float x : {1.0f, 1.8f}) {
      Put({0, 0});
      const auto foe = Foe(1, {x, 0});
      const float hp = She().Property()->getCurHP();
      Play(keys, true, foe, 1);
      EXPECT_GT(Lost(foe), 0) << keys << " at " << x;
      // The roll may carry her past him, so the side is worked out from where both are at the end.
      EXPECT_EQ(She().FaceRight(), foe->Postion().x > She().Postion().x) << keys << " at " << x;
      EXPECT_EQ(She().Property()->getCurHP(), hp);
    }
}

/// Whoever stands there like a rock, however near he was when she began.
TEST_F(HerMoves, EachOfAChainReachesHimAndLeavesHimBeforeHer) {
  const std::pair<std::string, std::vector<std::string>> chains[] = {
      {"D D J 10 J", {"W1_dash", "W1_atkA"}},
      {"A A J 10 J", {"W1_dash", "W1_atkA"}},
      {"J 5 J 10 J 15 J 15 J 30 J", {"W1_atkA", "W1_atkB", "W1_atkC", "W1_atkD", "W1_atkE", "W1_atkA"}},
      {"K 15 K 25 K 25 K 25 K 45 K", {"W2_atkA", "W2_atkB", "W2_atkC", "W2_atkD", "W2_atkE", "W2_atkA"}},
      {"S D J 60 K", {"W1_tide", "W2_atkA"}},
      {"S D K 60 J", {"W2_cleave", "W1_atkA"}},
      {"A D S K 75 J", {"W2_storm", "W1_atkA"}},
      {"W K 40 J", {"W2_launch", "W1_atkA"}}};
  for (const auto& [keys, clips] : chains)
    for (const float x : {0.4f, 1.0f, 1.6f, 2.2f}) {
      SCOPED_TRACE(fmt::format("{} at {}", keys, x));
      const bool right = !keys.starts_with("A A");
      Put({0, 0}, right);
      const auto foe = Foe(1, {right ? x : -x, 0}, "JianLi");
      // Armour keeps him where he is, so distance is decided by her own movement.
      foe->isArmor = true;
      Play(keys, true, foe);
      EXPECT_EQ(m_Hitting, clips);
      // She may close in on him but not end up on his other side, from where the next blow would
      // miss.
      EXPECT_EQ(foe->Postion().x > She().Postion().x, right);
    }
}

TEST_F(HerMoves, AnArrowHitsWhoStandsNearerThanWhereItBegins) {
  for (const bool right : {true, false})
    for (const char* keys : {"L", "L 20 L 20 L"})
      for (const float x : {0.0f, 0.3f, 0.6f}) {
        SCOPED_TRACE(fmt::format("{} at {}, {}", keys, x, right ? "right" : "left"));
        Put({0, 0}, right);
        const auto foe = Foe(1, {right ? x : -x, 0}, "JianLi"), behind = Foe(2, {right ? -1.4f : 1.4f, 0});
        foe->isArmor = true;
        Play(keys, true, foe);
        EXPECT_EQ(m_Hitting, m_Attacks);
        EXPECT_EQ(Lost(behind), 0);
      }
}

/// She isn't struck while her answer still holds her.
TEST_F(HerMoves, WhatSheRollsThroughInTimeIsOver) {
  // The last number is the frame of his clip at which the flurry strikes.
  const std::tuple<const char*, const char*, int> flurries[] = {{"ZhaoWei", "W1_attack_1_2", 44},
                                                                {"ZhongLiNan", "W1_sweep", 48}};
  for (const auto& [who, clip, strikes] : flurries)
    for (const char* way : {"", "D ", "A "}) {
      SCOPED_TRACE(fmt::format("{}, {}", who, way));
      Put({0, 0});
      const auto foe = Foe(1, {1.2f, 0}, who);
      foe->isArmor = true;
      foe->AttackByName(clip, false);
      const float hp = She().Property()->getCurHP();
      // The roll starts 5 frames before the strike, or 10 with a direction key in front: for 44
      // the keys are "39 I" or "34 D I".
      Play(fmt::format("{} {}I", strikes - (*way ? 10 : 5), way), true, foe);
      EXPECT_THAT(m_Attacks, Contains(testing::EndsWith("roll_2")));
      // The rest of the flurry passes in these two seconds, so a late hit on her is caught as
      // well.
      m_Game.Run(2);
      EXPECT_EQ(She().Property()->getCurHP(), hp);
    }
}

TEST_F(HerMoves, ThatKnockBackOrThrowUpDoSo) {
  for (const char* keys : {"W K", "S D J 30 J 25 J", "Space 12 K"}) {
    Put({0, 0});
    Play(keys, true, Foe(1, {1.8f, 0}));
    // He starts about 0.1 above the ground, so 1.2 can't come from merely being pushed.
    EXPECT_GT(m_Top, 1.2) << keys;
  }
  Put({0, 0});
  const auto foe = Foe(1, {3, 0});
  Play("D D K", true, foe);
  EXPECT_GT(foe->Postion().x, 6);
  // She rushes forward too; he must end up well ahead of her, not just far from where he stood.
  EXPECT_GT(foe->Postion().x, She().Postion().x + 1.5f);
}

TEST_F(HerMovesTogether, AnyWeaponFollowsAnyOther) {
  const std::map<std::string, std::string> first = {{"J", "W1_atkA"}, {"K", "W2_atkA"}, {"L", "W3_atkA"}};
  for (const auto& [one, itsClip] : first)
    for (const auto& [other, otherClip] : first) {
      if (one == other) continue;
      Put({0, 0});
      Play(one + " " + other, true, Foe(1, {1.8f, 0}));
      EXPECT_THAT(m_Hitting, ElementsAre(itsClip, otherClip));
    }
}

TEST_F(HerMovesTogether, SheLaunchesFollowsAndPlunges) {
  for (const int pause : {0, 12, 24}) {  // players are no clocks
    SCOPED_TRACE(pause);
    Put({0, 0});
    const auto foe = Foe(1, {1.6f, 0});
    // The later she follows him up, the shorter the next wait: pauses of 0, 12 and 24 give 42, 36
    // and 30 frames.
    Play(fmt::format("W K {} W J {} J 10 J 12 J 12 J 16 K", pause, 42 - pause / 2), true, foe);
    EXPECT_THAT(m_Hitting, ElementsAre("W2_launch", "W1_rise", "W1_skyA", "W1_skyB", "W1_skyC", "W1_skyD", "W2_skyA",
                                       "W2_skyLand"));
    EXPECT_GT(m_Top, 3);
  }
}

TEST_F(HerMovesTogether, SheComesDownHoweverLongSheCutsInTheAir) {
  Put({0, 0});
  std::string keys = "Space 14";
  for (int cut = 0; cut < 50; ++cut) keys += " J 10";
  KeyPlayer player(keys, true);
  int inTheAir = 0, longest = 0;
  for (int frame = 0; frame < 500; ++frame) {
    player.Step();
    m_Game.Frames(1);
    // Starts again from 0 on each landing, so longest holds one unbroken stay in the air.
    inTheAir = She().ActionPhysicsEx()->_IsGrounded ? 0 : inTheAir + 1;
    longest = std::max(longest, inTheAir);
  }
  // The lower bound shows that the cuts do keep her up; the upper one, four seconds, that they
  // can't do so for ever.
  EXPECT_GT(longest, 60);
  EXPECT_LT(longest, 240);
}

TEST_F(HerMovesTogether, SheBlocksHoweverLongSheHasSatWaiting) {
  // Shortly after she crouches, and after a full second.
  for (const int waits : {4, 60}) {
    Put({0, 0});
    Input::Press(Key::S);
    m_Game.Frames(waits);
    Input::Press(Key::K);
    m_Game.Frames(4);
    EXPECT_EQ(She().Animation()->CurAniName(), "W2_guard") << waits;
    for (const Key key : {Key::K, Key::S}) Input::Release(key);
    m_Game.Frames(90);
  }
}

TEST_F(HerMovesTogether, AnyArrowSetsOffTheMarkUntilItIsGone) {
  // The first two set off the mark with an arrow, the second from the air. A blade doesn't, and
  // after 420 frames, seven seconds, the mark is gone.
  for (const auto& [keys, x, stuns] : {std::tuple("S D L 30 L", 4.0f, true),
                                       {"S D L 50 Space 12 L", 4.6f, true},
                                       {"S D L 30 J", 1.8f, false},
                                       {"S D L 420 L", 4.0f, false}}) {
    Put({0, 0});
    const auto foe = Foe(1, {x, 0});
    Play(keys, true, foe);
    EXPECT_GT(Lost(foe), 0) << keys;
    // Read after Play has waited for her to rest, so the stun must last at least that long.
    EXPECT_EQ(foe->CurActionState() == EActionState::stun, stuns) << keys;
  }
}

TEST_F(HerMovesTogether, SheGrabsTheFallenAndLetsGoInTheEnd) {
  const auto foe = Foe(1, {1.2f, 0});
  Play("S J", true, foe);
  // The reach finds him standing, so a cut follows instead of a grab.
  EXPECT_THAT(m_Attacks, ElementsAre("W1_reach", "W1_atkA")) << "not who stands";
  // The launch brings him down, and the 76 frames let her reach him while he lies there.
  Play("W K 76 S J 20 J 30 K", true, foe);
  EXPECT_THAT(m_Hitting, ElementsAre("W2_launch", "W1_grabAttack", "W1_grabThrough"));

  // The dazed, too, but no boss.
  for (const auto& [kind, follows] : {std::pair("QJSwordman", "W1_grab"), {"JianLi", "W1_atkA"}}) {
    Put({0, 0});
    const auto dazed = Foe(1, {1.2f, 0}, kind);
    dazed->Buff()->addBuff(BuffID::Stun);
    m_Game.Frames(20);
    Play("S J", true, dazed);
    // The second attack is read next, so a single one has to stop the test first.
    ASSERT_GE(m_Attacks.size(), 2);
    EXPECT_EQ(m_Attacks[1], follows) << kind;
  }

  Put({0, 0});
  // No key follows the grab, so it must end by itself, with the throw.
  Play("W K 76 S J", true, Foe(1, {1.2f, 0}));
  EXPECT_THAT(m_Attacks, ElementsAre("W2_launch", "W1_reach", "W1_grab", "W1_grabIdle", "W1_grabThrough"));
}

TEST_F(HerMovesTogether, LeaveNothingBehind) {
  const auto objects = [&] {
    // Gives arrows and effects time to vanish before anything is counted.
    m_Game.Run(3);
    size_t count = 0;
    for (const Object* root : Object::Roots()) count += root->GetAllBelow<Component>().size();
    return count;
  };
  // Created before the first count, so the foe is in both and cancels out.
  const auto foe = Foe(1, {2, 0});
  const size_t before = objects();
  Play("J 5 J 10 K 30 L 10 L 12 L 40 S L 60 S D K", true, foe);
  // Guards against a sequence that did next to nothing, which would leave nothing behind either.
  EXPECT_GT(m_Hitting.size(), 5);
  EXPECT_EQ(objects(), before);
  EXPECT_THAT(ActorObjectMgr::Instance().Get<Bullet>(), testing::IsEmpty());
}
