/*
 * Plays out fights frame by frame and judges them by the harm she takes, the clips a monster shows
 * and the states they are in. Apart from two frames in Call(), time runs through Watch(), which
 * WatchUntil(), Hold() and PressOn() use as well; it adds to m_Suffered and m_Clips and then heals
 * her. Both records grow until a test clears them, so clearing marks where a new observation
 * begins. Clips are taken only from the monster numbered Id; companions get higher numbers and are
 * followed by reference. EachKind runs its tests once for each row of Kinds.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/combat/BuffSystem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/Yard.h"

// The game's own monsters, with their own trees, rows and clips, against the heroine.

namespace {

using testing::Contains;
using testing::IsEmpty;

constexpr int Second = 60;  // frames
constexpr int Id = 9001;

class Duel : public Yard {
 protected:
  Duel() { Random::Seed(1); }
  // Runs before the base class is torn down, so m_Game can still be asked for the errors of the
  // whole test.
  ~Duel() override { EXPECT_THAT(m_Game.m_Errors, IsEmpty()); }

  Monster& Call(const char* kind, float x, int id = Id) {
    Monster::CreateMonsterTemp(id, BaseDataMananger::Instance().GetCharacterData(kind), {x, 0.1f, 0}, x < 0);
    // These two frames pass outside Watch() and leave no trace in its records.
    m_Game.Frames(2);
    return *Monster::Find(id);
  }

  /// Time goes by, and she is healed of whatever she suffers.
  void Watch(int frames) {
    for (; frames > 0; --frames) {
      // She is healed after the loss is read, so a frame's difference is that frame's harm alone,
      // and only a frame that takes all her health at once can kill her. If she starts below full
      // health, the first frame counts that as well.
      m_Game.Frames(1);
      m_Suffered += She().Property()->getMaxHP() - She().Property()->getCurHP();
      She().Property()->addCurHPToMax();
      if (Monster* monster = Monster::Find(Id)) m_Clips.insert(monster->Animation()->CurAniName());
    }
  }
  bool WatchUntil(auto&& holds, int seconds) {
    // Asks before the first frame, so what already holds costs no time, and once more at the end,
    // so holds must bear being asked twice in a frame.
    for (int frame = 0; frame < seconds * Second && !holds(); ++frame) Watch(1);
    return holds();
  }

  void Hold(Key key, int frames) {
    Input::Press(key);
    Watch(frames);
    Input::Release(key);
    Watch(1);
  }
  /// Runs up to the monster, or strikes when she is there.
  void PressOn(Monster& monster, Key weapon) {
    const float way = monster.Postion().x - She().Postion().x;
    // A call lasts 7 frames on the way and 11 for a strike. With the monster at 5 and her at 0 she
    // holds D; if it is 1 to her left while she faces right, it is near enough, but A turns her
    // first.
    if (std::abs(way) > 1.8f || (way > 0) != She().FaceRight()) return Hold(way > 0 ? Key::D : Key::A, 6);
    Hold(weapon, 2);
    Watch(8);
  }

  float m_Suffered = 0;
  std::set<std::string> m_Clips;
};

struct Kind {
  const char* name;
  Key weapon;  // with which she kills it
  std::vector<std::string> shows;
};
const Kind Kinds[] = {{"QJSwordman", Key::J, {"W1_attack_1_1"}},
                      {"QJShieldMan", Key::K, {"W1_walk", "W1_attack_1_1"}},
                      {"QJCrossbowMan", Key::J, {"W1_attack_1_2"}},
                      {"QJBigSwordman", Key::K, {"W1_rush", "W1_attack_1_1", "W1_attack_1_2"}},
                      {"SummonSoul", Key::J, {"W1_run", "W1_attack_1_1", "W1_vanish"}},
                      {"HealSoul", Key::J, {"W1_attack_1_1"}}};

class EachKind : public Duel, public testing::WithParamInterface<Kind> {};
// googletest finds this through the namespace of Kind, and PrintToStringParamName makes the test's
// name of it, so the names must differ and hold only letters, digits and underscores.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

}

TEST_P(EachKind, EntersTheFightAndHurtsHerWhoStandsStill) {
  const Kind& kind = GetParam();
  Monster& monster = Call(kind.name, 7);
  Watch(30 * Second);
  m_Suffered = 0;  // it is still at it in the second half of the minute
  Watch(30 * Second);
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 1);
  // Says two things: the others must hurt her in this half minute, while HealSoul must not do so
  // at all. The string_view makes it compare text and not addresses.
  EXPECT_EQ(m_Suffered > 0, kind.name != std::string_view("HealSoul"));
  EXPECT_LT(std::abs(monster.Postion().y), 2);
  EXPECT_FALSE(m_Clips.contains("W1_jump_3")) << "nothing falls on flat ground";
  for (const auto& clip : kind.shows) EXPECT_THAT(m_Clips, Contains(clip));
}

TEST_P(EachKind, DiesOnceOfHerBlowsAndSoDoesItsNextLife) {
  const auto souls = [] { return PackageMgr::Instance().Count(ItemID::Souls); };  // each death leaves her one
  for (const GameLevel level : {GameLevel::Normal, GameLevel::Hell}) {
    She().setGameLevel(level);
    Put({0, 0});
    Monster& monster = Call(GetParam().name, 5);
    EXPECT_EQ(monster.Property()->getCurHPPercent(), 1);
    const auto before = souls();
    for (int press = 0; press < 1000 && souls() == before; ++press) PressOn(monster, GetParam().weapon);
    // Waits until it is gone before counting, so that a second soul left on the way out would be
    // noticed.
    EXPECT_TRUE(WatchUntil([] { return !Monster::Find(Id); }, 5));
    EXPECT_EQ(souls(), before + 1);
    EXPECT_EQ(EnemyMgr::Instance().getAmount(), 0);
  }
}

INSTANTIATE_TEST_SUITE_P(Cast, EachKind, testing::ValuesIn(Kinds), testing::PrintToStringParamName());

TEST_F(Duel, TheFanIsTornByTheGreatSwordAndPastedAnew) {
  Monster& bearer = Call("QJShieldMan", 3);
  const float speed = bearer.Property()->getProperty().getValue(EActorProperty::MovingSpeed);
  for (int press = 0; press < 60 && bearer.Property()->hasShield(); ++press) {
    EXPECT_EQ(bearer.Property()->getCurHPPercent(), 1);
    PressOn(bearer, Key::K);
  }
  ASSERT_FALSE(bearer.Property()->hasShield());
  EXPECT_TRUE(WatchUntil([&] { return bearer.Property()->hasShield(); }, 30));
  EXPECT_THAT(m_Clips, testing::IsSupersetOf({"W2_stun", "W2_attack_1_1", "W2_rearm"}));
  // Cleared so that W1_attack_1_1 has to come after the new fan, not from before the old one was
  // torn.
  m_Clips.clear();
  Watch(6 * Second);
  EXPECT_THAT(m_Clips, Contains("W1_attack_1_1"));
  EXPECT_NEAR(bearer.Property()->getProperty().getValue(EActorProperty::MovingSpeed), speed, 1e-4);
}

TEST_F(Duel, TheBladesTearTheFanIfSheRollsBehindIt) {
  Monster& bearer = Call("QJShieldMan", 4);
  for (int blow = 0; blow < 6 && bearer.Property()->hasShield(); ++blow) {
    ASSERT_TRUE(WatchUntil([&] { return bearer.CurActionState() == EActionState::attack; }, 10));
    Watch(24);
    // He faces her, so if he looks right she stands at his right and A leads to him. After the
    // roll she is at his left and D turns her round to him.
    const Key toward = bearer.FaceRight() ? Key::A : Key::D, back = bearer.FaceRight() ? Key::D : Key::A;
    Hold(toward, 1);
    Hold(Key::I, 2);
    WatchUntil([] { return She().CurActionState() != EActionState::PlayerRoll; }, 2);
    ASSERT_EQ(She().Postion().x < bearer.Postion().x, bearer.FaceRight()) << "she is at his back";
    Hold(back, 2);
    const float fan = bearer.Property()->getCurShieldValue();
    for (int press = 0; press < 14 && bearer.Property()->getCurShieldValue() == fan; ++press) PressOn(bearer, Key::J);
  }
  EXPECT_FALSE(bearer.Property()->hasShield());
  EXPECT_EQ(m_Suffered, 0);
}

TEST_F(Duel, BladesOnTheFrontOfTheFanAreAnsweredByThePike) {
  Monster& bearer = Call("QJShieldMan", 3);
  for (int press = 0; press < 40 && !m_Clips.contains("W1_attack_1_2"); ++press) PressOn(bearer, Key::J);
  EXPECT_THAT(m_Clips, Contains("W1_attack_1_2"));
  EXPECT_EQ(bearer.Property()->getCurHPPercent(), 1);
}

TEST_F(Duel, AFanThatIsTornWhileHeReelsIsMissedAllTheSame) {
  Monster& bearer = Call("QJShieldMan", 3);
  Watch(Second);
  bearer.Buff()->addBuff(BuffID::Stun);
  Watch(10);
  // Taken from him directly in the middle of the stun, with no blow of hers, and he still has to
  // go over to the W2 clips.
  bearer.Property()->reduceCurShieldValue(99);
  m_Clips.clear();
  EXPECT_TRUE(WatchUntil([&] { return m_Clips.contains("W2_attack_1_1"); }, 6));
  EXPECT_EQ(bearer._suppressMonsterType, bearer.Param()._breakType) << "without it her blades move him";
  EXPECT_TRUE(WatchUntil([&] { return bearer.Property()->hasShield(); }, 30));
}

TEST_F(Duel, TheFanCoversAnArcherWhoDraws) {
  Call("QJShieldMan", 5);
  Call("QJCrossbowMan", 8, Id + 1);
  // m_Clips follows only Id, so the clip is the bearer's own.
  EXPECT_TRUE(WatchUntil([&] { return m_Clips.contains("W1_cover"); }, 30));
}

TEST_F(Duel, EveryChargeOfTheOxIsAsLongAsHisFirst) {
  Monster& ox = Call("QJBigSwordman", 7);
  for (int charge = 0; charge < 5; ++charge) {
    ox.AI()->setVariable("CanCharge", true);
    ASSERT_TRUE(WatchUntil([&] { return ox.Animation()->CurAniName() == "W1_rush"; }, 10));
    ASSERT_TRUE(WatchUntil([&] { return ox.Animation()->CurAniName() != "W1_rush"; }, 2));
    // WatchUntil() stops in the frame in which the rush has ended, so this is the very next clip:
    // jumping back means he has met her.
    ASSERT_EQ(ox.Animation()->CurAniName(), "W1_jumpBack_1") << "charge " << charge << " has not reached her";
    ox.AI()->setVariable("CanCharge", false);
    WatchUntil([] { return She().CurActionState() == EActionState::stand; }, 4);
    // Both go back to the first distance of 7 while CanCharge is off, or the next charge would
    // start from elsewhere.
    Put({0, 0});
    ox.SetPostion({7, ox.Postion().y, 0});
  }
}

TEST_F(Duel, OnHardOnlyAWallStunsTheOxAndAtHalfOfHisLifeHeRoars) {
  She().setGameLevel(GameLevel::Hard);
  She().EnterInvincible();
  // He starts at 7 or at -31 and charges to the left, in the second case towards the wall. Where
  // no stun is expected the wait runs its full 3 seconds.
  for (const auto& [x, stunned] : {std::pair(0.0f, false), std::pair(-38.0f, true)}) {
    Put({x, 0});
    m_Clips.clear();
    Monster& ox = Call("QJBigSwordman", x + 7);
    ASSERT_TRUE(WatchUntil([&] { return m_Clips.contains("W1_rush"); }, 10));
    EXPECT_EQ(WatchUntil([&] { return ox.CurActionState() == EActionState::stun; }, 3), stunned);
    ox.Property()->setCurHPPercent(0.4f);
    EXPECT_TRUE(WatchUntil([&] { return m_Clips.contains("W1_roar_1"); }, 10));
    EXPECT_GT(ox.Property()->getDamageScale() * ox.Property()->getProperty().getValue(EActorProperty::Damage),
              BaseDataMananger::Instance().GetMonsterInfo(ox.Param().AssetID).damage);
    ScriptMgr::Instance().RunScript(fmt::format("removeMonster({})", Id));
  }
}

TEST_F(Duel, TheOxIsStunnedByAChargeThatSheRollsThrough) {
  Monster& ox = Call("QJBigSwordman", 7);
  // The clip alone only says that a rush has begun at some time; his place tells that he is close
  // enough for the roll.
  ASSERT_TRUE(WatchUntil([&] { return m_Clips.contains("W1_rush") && ox.Postion().x < 3; }, 10));
  Hold(Key::I, 2);
  EXPECT_TRUE(WatchUntil([&] { return ox.CurActionState() == EActionState::stun; }, 2));
  EXPECT_EQ(m_Suffered, 0);
  EXPECT_TRUE(WatchUntil([&] { return m_Suffered > 0; }, 15));
}

TEST_F(Duel, TheArcherHoldsAHeightAndShootsDownFromIt) {
  Put({42.5f, 0});
  Monster& archer = Call("QJCrossbowMan", 30);
  // Call() sets monsters down at 0.1, so he is lifted afterwards, 5 to her right and 3.4 up.
  archer.SetPostion({47.5f, 3.4f, 0});
  EXPECT_TRUE(WatchUntil([&] { return m_Suffered > 0; }, 10));
  EXPECT_THAT(m_Clips, Contains("W1_attack_1_3"));
  EXPECT_GT(archer.Postion().y, 3.2f);
}

TEST_F(Duel, ArchersShootTogetherAndKickWhoComesNear) {
  She().EnterInvincible();
  Monster &first = Call("QJCrossbowMan", 6), &second = Call("QJCrossbowMan", -6, Id + 1);
  const auto draws = [&] { return first.CurActionState() == EActionState::attack; };
  // The first two rounds show that he is not drawing 3 seconds after a draw. In the third the
  // script calls him after 2, so the draw that follows at once cannot be his usual turn.
  for (const int calledAfter : {0, 0, 2}) {
    ASSERT_TRUE(WatchUntil(draws, 4));
    EXPECT_EQ(second.CurActionState(), EActionState::attack);
    Watch(calledAfter ? calledAfter * Second : 3 * Second);
    EXPECT_FALSE(draws());
  }
  ScriptMgr::Instance().RunScript("restartBowAtk()");
  Watch(2);
  EXPECT_TRUE(draws());

  Put({5, 0});
  EXPECT_TRUE(WatchUntil([&] { return m_Clips.contains("W1_kick"); }, 3));
  EXPECT_TRUE(WatchUntil([&] { return first.Animation()->CurAniName() == "W1_backAway"; }, 4))
      << "then he gives ground";
}

TEST_F(Duel, TheMothsDustGoesOnHurtingWhileItHidesFromHerBlows) {
  Monster& moth = Call("SummonSoul", 4);
  const auto seen = [&] { return moth.Self().GetBelow<Skeleton>().Enabled(); };
  ASSERT_TRUE(WatchUntil([&] { return m_Suffered > 0; }, 10));
  // Drops the first harm, so that what is found below came after it and up to the moment of
  // hiding.
  m_Suffered = 0;
  ASSERT_TRUE(WatchUntil([&] { return !seen(); }, 4));
  EXPECT_GT(m_Suffered, 0);
  EXPECT_EQ(moth.ActorParm()._state, ActorState::Invincible);
  EXPECT_FALSE(moth.Self().Child("HPBar").Active());
  EXPECT_TRUE(WatchUntil([&] { return seen() && moth.ActorParm()._state == ActorState::Normal; }, 4));
}

TEST_P(EachKind, AnnouncesEveryBlowForHalfASecond) {
  Monster& monster = Call(GetParam().name, 7);
  for (int frame = 0, announced = 0; frame < 25 * Second; ++frame) {
    She().Buff()->removeAll();  // poison is no blow
    m_Suffered = 0;
    Watch(1);
    // Here announced holds the unbroken attack frames before this one. If the attack begins in
    // frame 100, harm in frame 130 finds 30 and passes, in 129 it finds 29 and fails; harm after
    // the attack has ended finds 0.
    if (m_Suffered > 0) {
      ASSERT_GE(announced, Second / 2) << monster.Animation()->CurAniName();
    }
    announced = monster.CurActionState() == EActionState::attack ? announced + 1 : 0;
  }
}

TEST_F(Duel, InAMixedCrowdAllHaveTheirTurnAndNoneStandsInAnother) {
  constexpr const char* crowd[] = {"QJSwordman",    "QJShieldMan",   "QJSwordman",   "QJShieldMan",
                                   "QJBigSwordman", "QJCrossbowMan", "QJCrossbowMan"};
  std::vector<Monster*> all;
  for (const char* kind : crowd) all.push_back(&Call(kind, 4 + 1.5f * float(all.size()), Id + int(all.size())));
  std::set<Monster*> attacked;
  std::map<std::string, int> stacked;  // for how many frames two have been at one place
  for (int frame = 0; frame < 120 * Second; ++frame) {
    She().m_bSuperArmor = true;  // or she is driven away from the rear ranks
    Watch(1);
    for (size_t i = 0; i < all.size(); ++i) {
      if (all[i]->CurActionState() == EActionState::attack) attacked.insert(all[i]);
      // Takes each of the 21 pairs once; the count starts over as soon as the two are 0.3 or more
      // apart, so only an unbroken stay counts.
      for (size_t j = 0; j < i; ++j) {
        const std::string pair = all[i]->Self().Name() + " " + all[j]->Self().Name();
        stacked[pair] = std::abs(all[i]->Postion().x - all[j]->Postion().x) < 0.3f ? stacked[pair] + 1 : 0;
        ASSERT_LT(stacked[pair], 2 * Second) << pair;
      }
    }
  }
  for (Monster* one : all) EXPECT_TRUE(attacked.contains(one)) << one->Self().Name();
}

TEST_F(Duel, AMothPlacedInTheAirWaitsThereAndThenComesDownToHer) {
  Monster& moth = Call("SummonSoul", 20);
  moth.SetPostion({20, 4, 0});
  Watch(2 * Second);
  EXPECT_NEAR(moth.Postion().y, 4, 0.1);
  // While it waits it is not yet counted as an enemy; Put() then brings her within 6 of it.
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 0);
  Put({14, 0});
  EXPECT_TRUE(WatchUntil([&] { return m_Suffered > 0; }, 15));
}

TEST_F(Duel, ThePeopleOfTheValleyStayOutOfAFight) {
  std::vector<Monster*> people;
  // They all stand at 1.5, inside the 1.8 from which PressOn() strikes, and take the numbers above
  // Id, which is left for the ox.
  for (const char* name : {"LT_NPC", "DianXiaoEr_NPC", "ZhangGui_NPC", "LW_NPC", "YC_NPC"})
    people.push_back(&Call(name, 1.5f, Id + 1 + int(people.size())));
  Call("QJBigSwordman", 3);
  for (int press = 0; press < 5; ++press) Hold(Key::K, 20);
  EXPECT_EQ(EnemyMgr::Instance().getAmount(), 1);
  for (Monster* one : people) {
    EXPECT_EQ(one->Property()->getCurHPPercent(), 1) << one->Self().Name();
    EXPECT_EQ(one->Animation()->CurAniName(), "W1_idle_1") << one->Self().Name();
  }
}

TEST_F(Duel, OnHardTheArcherShootsTwiceInAVolley) {
  for (const auto& [level, arrows] : {std::pair{GameLevel::Normal, 1}, std::pair{GameLevel::Hard, 2}}) {
    She().setGameLevel(level);
    Put({0, 0});
    Monster& archer = Call("QJCrossbowMan", 6);
    ASSERT_TRUE(WatchUntil([&] { return archer.CurActionState() == EActionState::attack; }, 6));
    int hits = 0;
    for (int frame = 0; frame < 3 * Second; ++frame) {
      m_Suffered = 0;
      Watch(1);
      // One frame's harm above 5 is one arrow, so the two of a volley must land in different
      // frames to count as two.
      hits += m_Suffered > 5;  // more than her bleeding takes
    }
    EXPECT_EQ(hits, arrows) << ToText(level);
    archer.BeHit(1000, false);
    Watch(3 * Second);
  }
}
