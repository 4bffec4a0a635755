/*
 * Strikes fighters with bullets that carry a single reaction and checks clip, state, height and
 * final place. Effect wraps the attributes into a bullet, Strike or a box delivers it, and Settle
 * runs the game until the victim stands again. The fixture writes a rule table first and restarts
 * the game so that the table is read. Foes are removed after most cases, because the next case
 * puts a new one nearly in the same place and a later test relies on their being used again.
 */
#include "game/actors/animation/SpineAnimation.h"
#include "tests/game/combat/Arena.h"

// How hits move their victims.

namespace {

class Reactions : public Arena {
 protected:
  // The first GreatSword row must win over the second, which has the same key. The LongBow row has
  // a word for its height and is dropped with a message. Empty cells are accepted, so the
  // DualBlade row still counts.
  Reactions() {
    m_Game.Write("Config/Monster/SuppressRule/FullSup.csv",
                 "rules\nWeaponType,Original,SwitchState,ArmorState,Height,Distance\n"
                 "GreatSword,hurt,retreat,hurt,0,3\nGreatSword,hurt,none,none,0,0\n"
                 "LongBow,hurt,hurt,none,high,0\nDualBlade,hurt,hurt,none,,\n");
    m_Game.Restart(EGameState_LogIn);
    m_SawBrokenRow = m_Game.Logged("This Config Is Error : FullSup");
  }

  // Defines a bullet with one effect and a short life, and returns its id. Flags belong to the
  // bullet, attributes to the effect.
  int Effect(const char* type, std::string_view attributes, std::string_view flags = "") {
    return Define(fmt::format("<effect type='{}' targets='bullet_grenade' {}/>", type, attributes),
                  fmt::format("disappearTime='0.05' {}", flags));
  }
  static const std::string& Clip(const Character& who) { return who.Animation()->CurAniName(); }

  /// How high it gets until it stands again.
  float Settle(Character& who) {
    float top = 0;
    // Standing counts only after 40 frames, so a victim that has not yet begun to react is not
    // taken for one that has finished. 400 frames are the limit, and the check below reports
    // whoever is still not standing.
    for (int frame = 0; frame < 400 && (frame < 40 || who.CurActionState() != EActionState::stand); ++frame) {
      m_Game.Frames(1);
      top = std::max(top, who.Postion().y - Floating);
    }
    EXPECT_EQ(who.CurActionState(), EActionState::stand);
    return top;
  }

  bool m_SawBrokenRow;
};

}

TEST_F(Reactions, HerBlowsGoByTheMonstersClassAndArmour) {
  EXPECT_TRUE(m_SawBrokenRow);
  // GreatSword turns hurt into retreat, or leaves it hurt against armour, and sets the distance to
  // 3. DualBlade gives no distance, so the effect's own 1 holds, and its none makes armour stop
  // the blow. LongBow has lost its row, so the effect applies as written even to armour.
  const struct {
    const char* weapon;
    bool armoured;
    const char* clip;
    float distance;
  } cases[] = {{"GreatSword", false, "W1_retreat_1", 3},
               {"GreatSword", true, "W1_hurt_1", 3},
               {"DualBlade", false, "W1_hurt_1", 1},
               {"DualBlade", true, "", 0},
               {"LongBow", true, "W1_hurt_1", 1}};
  for (const auto& c : cases) {
    Monster& foe = Foe(2);
    foe._suppressMonsterType = ESuppressMonsterType::FullSup;
    foe.isArmor = c.armoured;
    foe.m_bSuperArmor = true;  // no help against her
    Strike(She(),
           Effect("suppress", "suppressType='hurt' distance='1' time='0.25'", fmt::format("weapon='{}'", c.weapon)));
    // An empty clip stands for a foe that was not thrown into the hurt state.
    EXPECT_EQ(foe.CurActionState() == EActionState::hurt ? Clip(foe) : "", c.clip) << c.weapon << c.armoured;
    Settle(foe);
    // Allows a third of the distance, and 0.01 where no movement is expected at all.
    EXPECT_NEAR(foe.Postion().x - 2, c.distance, c.distance * 0.33f + 0.01f) << c.weapon << c.armoured;
    Remove(foe);
  }
}

TEST_F(Reactions, SuperArmourHoldsUnlessTheBlowIgnoresIt) {
  Monster& foe = Foe(2);
  She().m_bSuperArmor = true;
  Strike(foe, Effect("suppress", "suppressType='hurt'"));
  EXPECT_EQ(She().CurActionState(), EActionState::stand);
  // The same blow with one more flag, so the flag alone makes the difference.
  Strike(foe, Effect("suppress", "suppressType='hurt'", "ignoreSuperArmor='true'"));
  EXPECT_EQ(She().CurActionState(), EActionState::hurt);
}

// Follows one foe through launch, smash and a hit on the ground. Without flyChange a reaction
// leaves the falling clip as it is, and with it the clip changes; on a foe that stands, such an
// effect does nothing.
TEST_F(Reactions, ALaunchLiftsAndThenOnlyRecordsForTheAirAct) {
  const int ground = Effect("suppress", "suppressType='retreat' distance='1' time='0.1'");
  const int launch = Effect(
      "suppress", "suppressType='fluFalling' distance='0.2' time='0.2' speed='9' flyTime='0.4' flyCurves='Thrown'");
  const int smash = Effect("suppress", "suppressType='hit_fall' angle='-80' speed='20' flyChange='true'");
  Monster& foe = Foe(2);
  Strike(She(), smash);
  EXPECT_EQ(foe.CurActionState(), EActionState::stand);
  Strike(She(), launch, 10);
  EXPECT_GT(foe.Postion().y, 0.5f);
  Strike(She(), ground, 2);
  EXPECT_EQ(Clip(foe), "W1_fluFalling_1");
  Strike(She(), smash, 20);
  EXPECT_EQ(Clip(foe), "W1_hitGroundH_1");

  Strike(She(), Effect("suppress", "suppressType='hurt' flyChange='true'", "hitGround='true'"), 3);
  EXPECT_EQ(Clip(foe), "W1_hitGroundHurt_1");
  Settle(foe);
}

TEST_F(Reactions, WhoIsThrownCanBeStruckOnTheWayDownUnlessItIsHer) {
  const int launch = Define(std::string(Damage) +
                            "<effect type='suppress' targets='bullet_grenade' suppressType='fluFalling' distance='0.2' "
                            "time='0.2' speed='9' flyTime='0.4' flyCurves='Thrown'/>");
  const int blow = Define(Damage);
  Monster& foe = Foe(2);
  for (Character* victim : std::initializer_list<Character*>{&She(), &foe}) {
    // The cast is needed because the two branches have different classes and a conditional needs
    // one common type.
    Character& attacker = victim == &foe ? static_cast<Character&>(She()) : foe;
    Strike(attacker, launch, 10);
    ASSERT_EQ(victim->CurActionState(), EActionState::hurt);
    Strike(attacker, blow);
    // The launch itself costs one blow. The second, struck in the air, counts against the foe but
    // not against her.
    EXPECT_EQ(Lost(*victim), victim == &foe ? 2 * Blow : Blow);
    Settle(*victim);
    // Read after landing, so the last check asks for exactly one more blow from either victim.
    const float lost = Lost(*victim);
    Strike(attacker, blow);
    EXPECT_EQ(Lost(*victim), lost + Blow) << "it stands again";
  }
}

TEST_F(Reactions, VictimsGoTheRightWay) {
  // Both places are measured along her line of sight, so negative ones lie behind her. The first
  // attract shows the sum: 0.4 at speed 5 is 2, and 3.5 - 2 = 1.5. The second could go 3 but stops
  // at its point after 1.5. A plain hurt pushes away from her, while moveToFaceDirection pushes
  // the way she looks.
  const struct {
    const char *type, *attributes;
    float from, to;  // ahead of her
  } cases[] = {
      {"suppress", "suppressType='retreat' distance='1' time='0.2'", 2, 3},
      {"suppress", "suppressType='hurt' distance='1' time='0.2'", -2, -3},
      {"suppress", "suppressType='hurt' distance='1' time='0.2' moveToFaceDirection='true'", -3, -2},
      {"suppress", "suppressType='hurtTowing' distance='1'", 2, 3},
      {"suppress", "suppressType='retreatTowing' distance='2'", 3.5f, 2},
      {"attract", "time='0.4' speed='5'", 3.5f, 1.5f},
      {"attract", "time='0.6' speed='5' slot='root' pointX='3'", 1.5f, 3},
      {"attract", "time='0.3' slot='root' pointX='1.5'", 3.5f, 1.5f},
      {"magnet", "time='0.3' slot='root' pointX='0'", -3, 0},
      {"tow", "time='0.3' slot='root' pointX='1.5' pointY='3'", 3.5f, 1.5f},
  };
  for (const float side : {1.0f, -1.0f})
    for (const auto& c : cases) {
      She().SetActorFace(side > 0);
      Monster& foe = Foe(c.from * side);
      // Reaches 4 both ahead and behind, since some cases begin at her back.
      Run(fmt::format("atkBulletBox(this,0.5,2,-4,4,{})", Effect(c.type, c.attributes)), &She());
      // Holds for the tow with pointY 3 as well: the pull doesn't lift its victim.
      EXPECT_LT(Settle(foe), 0.1f) << c.attributes;
      EXPECT_NEAR(foe.Postion().x * side, c.to, 0.5f) << c.type << " " << c.attributes << " to " << side;
      Remove(foe);
    }
}

TEST_F(Reactions, WithoutTimeNothingMovesButTheVictimStillFlinches) {
  // Returns the state two frames after the blow, before Settle lets it pass, and checks that the
  // foe has neither risen nor moved.
  const auto strike = [&](const char* type, const std::string& attributes) {
    Monster& foe = Foe(2);
    Strike(She(), Effect(type, attributes), 2);
    const EActionState state = foe.CurActionState();
    EXPECT_LT(Settle(foe), 0.1f) << attributes;
    EXPECT_NEAR(foe.Postion().x, 2, 0.01f) << attributes;
    Remove(foe);
    return state;
  };
  for (const char* reaction : {"hurt", "retreat", "flyFall", "fluFalling", "hit_fall", "stun"})
    EXPECT_EQ(strike("suppress", fmt::format("suppressType='{}' distance='2' h='1' flyCurves='Thrown'", reaction)),
              EActionState::hurt);
  // The quotient 3e38 / 1e-30 is beyond the range of a float, so an unchecked speed would be
  // infinite. The foe must still stay where it was.
  strike("suppress", "suppressType='hurt' distance='3e38' h='3e38' time='1e-30'");
  for (const char* pull : {"tow", "attract", "magnet"}) strike(pull, "time='0' slot='root' speed='4'");
  // Must come before the next strike, which names a slot that doesn't exist and is meant to be
  // logged.
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
  strike("attract", "time='0' slot='tail'");
  EXPECT_TRUE(m_Game.Logged("tail"));
}

TEST_F(Reactions, WhoIsPutAwayInTheMiddleOfAPullOrAFlightComesBackAtRest) {
  // Both effects last long enough to be still at work when the foe is removed straight after the
  // strike.
  for (const int id :
       {Effect("tow", "time='3' speed='1'"),
        Effect("suppress",
               "suppressType='flyFall' distance='3' time='1' speed='9' flyTime='0.5' flyCurves='Thrown'")}) {
    Monster& foe = Foe(2);
    Strike(She(), id);
    Remove(foe);
    // Set down at another place, so anything left of the pull or flight would show as a rise or as
    // a drift from 5.
    Monster& next = Foe(5);
    EXPECT_LT(Settle(next), 0.1f);
    EXPECT_NEAR(next.Postion().x, 5, 0.01f);
    Remove(next);
  }
}
