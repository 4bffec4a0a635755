/*
 * Checks the life of effects made by EffectManager or by script lines: when they appear, what they
 * hang on, how fast they run and that nothing remains of them. A template is loaded on first use,
 * so the tests let some frames pass between asking for an effect and looking for it. Effects
 * without a bearer are found among the root objects, attached ones among the children of their
 * bearer. Counting the roots before and after is how leftovers are noticed.
 */
#include <gmock/gmock.h>

#include "engine/audio/AudioSource.h"
#include "engine/render/shapes/Particles.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/monsters/Monster.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/presentation/effects/Shadow.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/bars/HPNumbers.h"
#include "tests/support/Yard.h"

namespace {

EffectManager& Manager() { return EffectManager::Instance(); }

class Effects : public Yard {
 protected:
  /// A line as her clips run it; then the frames in which its template is loaded.
  void Run(std::string_view line) {
    ScriptMgr::Instance().RunScript(line, &She());
    m_Game.Frames(2);
  }
  // Looks at the roots alone, so an effect that hangs on her is not found here. Made from particle
  // and number templates, the objects carry "(Clone)" in their names.
  static std::vector<Object*> Named(std::string_view name) {
    std::vector<Object*> found = Object::Roots();
    std::erase_if(found, [&](const Object* object) { return object->Name() != name; });
    return found;
  }
};

}

TEST_F(Effects, OfEveryKindEndAndLeaveNothingBehind) {
  m_Game.Write("Effect/Step.xml",
               R"(<object name="Step"><Particles burst="3" duration="0.1" endsObject="true"/></object>)");
  const size_t objects = Object::Roots().size(), playing = Manager().Count();
  const auto makeAll = [] {
    Manager().CreateParticle("Effect/Scraps", nullptr, {0, 1, 0}, {1, 1, 1}, true);
    Manager().CreateSpine(&She(), "Effect/Flash", {0, 1, 0}, {1, 1, 1}, true, false, 2, "crit", nullptr);
    Manager().CreateHPChangeEff("Effect/HPChange", {0, 2, 0}, 120);
    Manager().CreateHPChangeEff("Effect/HPChangeN", {0, 2, 0}, 0);
  };
  // The first round merely starts the loading, so the number of roots must not change yet.
  makeAll();
  Manager().CreateEffect("Effect/Step", {0, 0, 0});
  EXPECT_EQ(Object::Roots().size(), objects) << "they have to be loaded first";
  m_Game.Frames(3);
  EXPECT_EQ(Manager().Count(), playing + 2);
  const size_t before = Object::Roots().size();
  // Now that the templates are loaded, the same four calls make four objects at once, without a
  // frame in between.
  makeAll();
  EXPECT_EQ(Object::Roots().size(), before + 4);
  m_Game.Run(2);
  EXPECT_EQ(Object::Roots().size(), objects);
  EXPECT_EQ(Manager().Count(), playing);
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}

TEST_F(Effects, AskedForTogetherAllShow) {
  // Both are asked for before the template is loaded. The second request must not be lost because
  // a loading is already under way.
  for (const float side : {-3.0f, 3.0f})
    Manager().CreateSpine(&She(), "Effect/Quake", {side, 0, 0}, {1, 1, 1}, true, false, 2, "slam", nullptr);
  m_Game.Frames(2);
  EXPECT_EQ(Named("Quake").size(), 2);
}

TEST_F(Effects, StandAheadOfHerAndTurnWithHerOnlyWhenTold) {
  Put({0, 0}, false);
  // Offsets are in hundredths: 150 is 1.5 units ahead, which is -1.5 while she looks left. The
  // last two numbers, 1,1 here and 0,0 below, make the difference between hanging on her with
  // order 2 and hanging below noChangeFace with order 0.
  Run("playSpineEffect(this,Effect/Flash,burst,150,100,0.5,1,0,1,1)");
  Run("playSpineEffect(this,Effect/Quake,wave,150,0,0.5,1,0,0,0)");
  const Object &turns = She().Self().Child("Flash"), &stays = She().Self().Child("noChangeFace/Quake");
  EXPECT_NEAR(turns.Position().x, -1.5, 0.01);
  EXPECT_EQ(turns.WorldScale().x, -1);
  EXPECT_EQ(turns.Get<Skeleton>().m_Order, 2);
  EXPECT_EQ(stays.Get<Skeleton>().m_Order, 0);
  // Turning her mirrors the first effect to 1.5 and leaves the other at -1.5.
  She().SetActorFace(true);
  EXPECT_NEAR(turns.Position().x, 1.5, 0.01);
  EXPECT_NEAR(stays.Position().x, -1.5, 0.01);
}

TEST_F(Effects, AtASlotAreWhereItIsDrawn) {
  Run("playSpineEffectOnSlot(this,Effect/Flash,burst,head,1,1)");
  const Skeleton& figure = *She().Animation()->Skeleton();
  // The expected height comes from the current pose of the skeleton, brought from its own space
  // into the world.
  const Vector3 head = figure.Self().ToWorld(Vector3(figure.PlaceOf(*figure.Slot("head")).position, 0));
  EXPECT_NEAR(She().Self().Child("Flash").Position().y, head.y, 0.01);
}

TEST_F(Effects, OfParticlesFollowHerWhenAttached) {
  // The third number after the name is 1 for the one that follows her and 0 for the one below that
  // stays. The first begins 1 ahead of her, so after her move by 5 it must be at 6.
  Run("playParticleEffect(Effect/ManyScraps,100,0,1,1,1,0)");
  Run("playParticleEffectOnSlot(Effect/Scraps,0,0,0,1,1,0,hip)");
  She().SetPostion(She().Postion() + Vector3(5, 0, 0));
  m_Game.Frames(14);
  EXPECT_NEAR(Named("ManyScraps(Clone)").at(0)->Position().x, 6, 0.01);
  EXPECT_NEAR(Named("Scraps(Clone)").at(0)->Position().x, 0, 0.1);
}

TEST_F(Effects, OfParticlesDoNotFlyOverToTheNextOfAKind) {
  const auto create = [](float x) -> Monster& {
    const auto* data = BaseDataMananger::Instance().GetCharacterData("QJSwordman");
    Monster& monster = *Monster::CreateMonsterTemp(1, data, {x, 0.1f, 0}, true);
    monster.StartNow();
    return monster;
  };
  ScriptMgr::Instance().RunScript("playParticleEffect(Effect/ManyScraps,0,0,1,1,1,0)", &create(10));
  m_Game.Frames(14);
  // The next monster is of the same kind and gets the same ID, 1. The particles of the first must
  // stay near 10 and not take the second, at 20, for their bearer.
  ActorObjectMgr::Instance().Destroy(1);
  create(20);
  m_Game.Frames(4);
  EXPECT_NEAR(Named("ManyScraps(Clone)").at(0)->Position().x, 10, 0.5);
}

TEST_F(Effects, RunTheirEventsForTheirCaller) {
  m_Game.Write("Effect/Gust.xml", R"(<object name="Gust"><Skeleton data="Effect/Quake"/></object>)");
  // The clip of the effect has events of its own: a move after 3 frames and its end after 12. In
  // the move, "this" must mean her, who had the effect played, and not the effect.
  m_Game.Write("Config/ActorData/Gust.xml", R"x(<ArrayOfAniEventData><AniEventData Name="step"><EventList>
    <AniEventSubData FramesCount="3" EventString="move(this,1,2,0.1)"/>
    <AniEventSubData FramesCount="12" DataName="AnimEnd"/></EventList></AniEventData></ArrayOfAniEventData>)x");
  Begin();
  Run("playSpineEffect(this,Effect/Gust,step,0,0,2,0,0,1,1)");
  m_Game.Frames(6);
  // With the two frames in Run(), the checks come after 8 and 18 frames: once while the events of
  // Gust are running, and once after their end, when CurRunScriptSpine must be empty again.
  EXPECT_EQ(Manager().CurRunScriptSpine->Self().Name(), "Gust");
  m_Game.Frames(10);
  EXPECT_GT(She().Postion().x, 1.5);
  EXPECT_FALSE(Manager().CurRunScriptSpine);
}

TEST_F(Effects, ThatLoopEndWithWhatTheyHangOn) {
  const size_t objects = Object::Roots().size();
  for (const int frames : {0, 5})  // before it is loaded, and after
    for (const bool destroyed : {true, false}) {
      const Ref<Object> bearer = Object::Create("bearer");
      // Each way of ending has its own template. With a shared one, the second round without
      // frames would find it already loaded and would not test the wait.
      Manager().CreateSpine(nullptr, destroyed ? "Effect/Mark" : "Effect/Star", {0, 0, 0}, {1, 1, 1}, true, true, 2,
                            "idle", bearer.Get());
      m_Game.Frames(frames);
      destroyed ? bearer->Destroy() : bearer->SetActive(false);
      m_Game.Frames(10);
      // The Ref is empty once its object is destroyed. A bearer that was just switched off still
      // exists, so it must have lost the effect, and it is removed here to make the count of roots
      // come out even.
      if (bearer) {
        EXPECT_THAT(bearer->Children(), testing::IsEmpty());
        bearer->Destroy();
      }
      EXPECT_EQ(Object::Roots().size(), objects);
    }
}

TEST_F(Effects, AreHeldAndHurriedTogether) {
  Run("playSpineEffect(this,Effect/Flash,burst,0,0,0.5,0,0,1,1)");
  Run("playParticleEffect(Effect/ManyScraps,0,0,0,1,1,0)");
  const Ref<Skeleton> flash = &Named("Flash").at(0)->Get<Skeleton>();
  const Ref<Particles> scraps = &Named("ManyScraps(Clone)").at(0)->Get<Particles>();
  const auto speeds = [&] { return std::pair(flash->m_TimeScale, scraps->m_SimulationSpeed); };
  // Still held after 1.9 of the 2 seconds. At 2.05 both have their own speeds back, 2 and 1, not a
  // common one.
  Manager().PauseByPose(2);
  m_Game.Run(1.9f);
  EXPECT_EQ(speeds(), std::pair(0.0f, 0.0f));
  m_Game.Run(0.15f);
  EXPECT_EQ(speeds(), std::pair(2.0f, 1.0f));
  // A speed of 0.25 for 0.2 seconds, after a delay of 0.05. Nothing changes at once, at 0.1 both
  // run at 0.25 whatever their own speed was, and at 0.3 they are back at 2 and 1.
  Manager().Fast(0.2f, 0.05f, 0.25f);
  EXPECT_EQ(speeds(), std::pair(2.0f, 1.0f));
  m_Game.Run(0.1f);
  EXPECT_EQ(speeds(), std::pair(0.25f, 0.25f));
  m_Game.Run(0.2f);
  EXPECT_EQ(speeds(), std::pair(2.0f, 1.0f));
}

TEST_F(Effects, ThatAreMisspeltAreNamedAndLeaveNothing) {
  const size_t objects = Object::Roots().size();
  // In turn a missing template, an unknown clip, an unknown slot and too few arguments, each with
  // the text that must appear in the log.
  for (const auto& [line, logged] : {std::pair("playParticleEffect(Effect/Nothing,0,0,0,1,1,0)", "Effect/Nothing"),
                                     {"playSpineEffect(this,Effect/Flash,nothing,0,0,2,0,0,1,1)", "no clip nothing"},
                                     {"playSpineEffectOnSlot(this,Effect/Flash,crit,tail,2,1)", "slot 'tail'"},
                                     {"playSpineEffect(this,Effect/Flash,crit,0,0)", "playSpineEffect"}}) {
    Run(line);
    EXPECT_TRUE(m_Game.Logged(logged)) << line;
    m_Game.Run(1);
    EXPECT_EQ(Object::Roots().size(), objects) << line;
  }
}

TEST_F(Effects, NumbersTakeTurnsAtThreePlaces) {
  std::vector<Vector2> places;
  for (int hit = 0; hit < 4; ++hit) {
    Manager().CreateHPChangeEff("Effect/HPChangeN", {10, 2, 0}, 7);
    m_Game.Frames(2);
    places.emplace_back(Named("HPChangeN(Clone)").back()->Position());
    m_Game.Run(1);
  }
  // Around the given place (10, 2) the numbers appear at -0.5 and +0.3, at 0 and +0.5, and at +0.5
  // and +0.7; the fourth is at the first place again.
  EXPECT_THAT(places, testing::ElementsAre(Vector2(9.5f, 2.3f), Vector2(10, 2.5f), Vector2(10.5f, 2.7f), places.at(0)));
}

TEST_F(Effects, NumbersNeverReadAsOne) {
  for (const int damage : {10, 30, 7, 130, 25, 40}) {
    Manager().CreateHPChangeEff("Effect/HPChangeN", {10, 2, 0}, damage);
    // Short enough for earlier numbers to be still there, so that each new one has to find room
    // beside them.
    m_Game.Run(0.1f);
    std::vector<std::pair<float, float>> spans;
    for (const Object* number : Named("HPChangeN(Clone)")) spans.push_back(number->Get<HPNumbers>().Span());
    std::ranges::sort(spans);
    // Sorted by their left ends, neighbours need a gap of more than 0.1: after a number from 9 to
    // 9.4 the next must begin beyond 9.5.
    for (size_t i = 1; i < spans.size(); ++i) EXPECT_GT(spans[i].first, spans[i - 1].second + 0.1f) << damage;
  }
}

TEST_F(Effects, ManyNumbersAtOnceStandInRows) {
  constexpr int Hits = 10;
  Manager().CreateHPChangeEff("Effect/HPChange", {10, 2, 0}, 10);
  m_Game.Run(2);  // now it is loaded
  // All ten are made without a frame in between, so they cannot rely on earlier ones having moved
  // away.
  for (int hit = 0; hit < Hits; ++hit) Manager().CreateHPChangeEff("Effect/HPChange", {10, 2, 0}, 10);
  const auto numbers = Named("HPChange(Clone)");
  ASSERT_EQ(numbers.size(), Hits);
  for (const Object* one : numbers)
    for (const Object* other : numbers)
      if (one != other && std::abs(one->Position().y - other->Position().y) < 1) {
        EXPECT_GT(std::abs(one->Position().x - other->Position().x), 1.1f);
      }
}

TEST_F(Effects, SoundsComeFromWhereTheirSourceIs) {
  const auto sounding = [](std::string_view clip) -> const AudioSource* {
    for (const Object* root : Object::Roots())
      for (const AudioSource* source : root->GetAllBelow<AudioSource>())
        if (source->IsPlaying() && source->m_Clip->Name() == clip) return source;
    return nullptr;
  };
  // The bars enclose a list, and one line plays all the clips in it.
  Run("playEffect(0,|slam,parry|)");
  ASSERT_TRUE(sounding("slam") && sounding("parry"));
  const float full = sounding("slam")->Volume();

  Object* far = Object::Create("far");
  far->SetPosition(She().Postion() - Vector3(600, 0, 0));
  // Run() would make her the caller; here the sound has to come from the far object. At 600 to her
  // left it is heard more from the left and at 0.559 of the full volume.
  ScriptMgr::Instance().RunScript("playEffectByTarget(0,ford)", far);
  m_Game.Frames(2);
  ASSERT_TRUE(sounding("ford"));
  EXPECT_NEAR(sounding("ford")->m_Pan, -0.417, 0.001);
  EXPECT_NEAR(sounding("ford")->Volume(), 0.559 * full, 0.001);
}

TEST_F(Effects, HerShadowStaysOnTheGroundAndFades) {
  Shadow::Create(She().Self());
  ASSERT_EQ(She().Self().GetAllBelow<Shadow>().size(), 1);
  const Object& shadow = She().Self().Child("Shadow(Clone)");
  She().Jump();
  m_Game.Frames(15);
  // Without gravity and jump she hangs at the heights set below and does not fall during the
  // frames before each check.
  She().ActionPhysicsEx()->EnableGravity(false);
  She().ActionPhysicsEx()->StopJump();
  // The size is 1 - height / 2 and not below 0: at 0.5 it is 0.75, at 1.3 it is 0.35. The alpha is
  // the same up to a height of 1, but at 1.3 it is already 0.
  for (const auto& [height, alpha, size] :
       {std::tuple(0.5f, 0.75f, 0.75f), {1, 0.5f, 0.5f}, {1.3f, 0, 0.35f}, {3, 0, 0}}) {
    She().SetPostion({3, height, 0});
    m_Game.Frames(3);
    EXPECT_NEAR(shadow.Position().y, 0, 0.01);
    EXPECT_NEAR(shadow.Get<Sprite>().m_Color.a, alpha, 0.01);
    EXPECT_NEAR(shadow.Scale().y, size, 0.01);
    EXPECT_NEAR(shadow.Scale().x, 0.6 * size, 0.02) << "she is 0.8 wide";
  }
}
