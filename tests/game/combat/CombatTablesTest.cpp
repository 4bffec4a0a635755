/*
 * Feeds small tables to the data manager as text, both sound and broken, and checks what can be
 * looked up afterwards. The tests share two rules: a broken or repeated row is logged and ends the
 * reading of its table, and the rows read before it stay usable. Templates go in through Define or
 * LoadBaseData and come back as parsed data, and some are struck with to see what a live bullet
 * makes of them. The last test follows table rows all the way to the effects and sounds of a hit.
 */
#include "game/combat/BeHitFormData.h"
#include "game/combat/SuppressRule.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/presentation/audio/AudioMananger.h"
#include "tests/game/combat/Arena.h"

// What the tables of combat say, and what is left of them when they are broken.

namespace {

using CombatTables = Arena;

BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }

}

TEST_F(CombatTables, ATemplateIsReadWithItsDefaults) {
  // Some values here are odd on purpose. The fifth number has no partner, so the points are (1,2)
  // and (3,4); a static body gets speed 0 despite its 9; an unknown weapon falls back to
  // DualBlade, and an unknown target group to none.
  const BulletBaseData& data = *Tables().GetBulletData(Define(
      R"(<physics shape="polygon" points="1,2,3,4,5" rigid="static" speed="9"/>
         <effect type="suppress" suppressType="hit_fall" speed="1" ySpeed="2" shakeH="a" flyCurves="b"/>
         <effect type="breakDefence"/>
         <effect type="cameraShake" targets="nobody" amplitude="0.30" times="4" time="0.2" reduction="1"/>)",
      "attach='True' follow='2' weapon='Spear'"));
  EXPECT_TRUE(data.Attach() && data.Follow() && data.Rebound());
  EXPECT_EQ(data.WeaponType(), WeaponType::DualBlade);
  EXPECT_EQ(data.mPhysicalData().Points, std::vector<Vector2>({{1, 2}, {3, 4}}));
  EXPECT_EQ(data.mPhysicalData().Speed, 0);
  const auto& effects = data.EffectParamList();
  // Where two attributes feed one field, ySpeed wins over speed and flyCurves over shakeH, so the
  // result is 2 and b.
  EXPECT_EQ(std::tuple(EHurt(effects[0].SubType), effects[0].Speed, effects[0].Str),
            std::tuple(EHurt::hit_fall, 2.0f, "b"));
  // The template gives breakDefence no values, so these three are the defaults.
  EXPECT_EQ(std::tuple(effects[1].Value, effects[1].P[0], effects[1].P[1]), std::tuple(5.0f, 50.0f, 0.5f));
  // The four shake attributes are joined as text, not as numbers, which is why 0.30 keeps its last
  // zero.
  EXPECT_EQ(effects[2].Str, "(0.30,4,0.2,1)");
  EXPECT_EQ(effects[2].CollideGroup, EBulletCollideGroup::none);

  Strike(She(), data.ID(), 0);
  // The template lists three effects but the live bullet holds two: the parsed list and what a
  // bullet carries are not the same.
  EXPECT_EQ(Bullets().at(0)->BtParam()._dicEffects.size(), 2u);
  // Make yields nothing for some of the named types. The number has to be changed whenever a type
  // gains or loses an effect of its own.
  EXPECT_EQ(std::ranges::count_if(NamesOf(EBulletEffect()),
                                  [](auto& type) { return bool(BulletEffectBase::Make({.Type = type.value})); }),
            20);
}

TEST_F(CombatTables, ATemplateMayBeLikeOneAbove) {
  // Both numbers are taken by hand, because the second bullet has to name the first inside the
  // same text.
  const int model = ++m_LastID, other = ++m_LastID;
  Tables().LoadBaseData("BulletTemplate", fmt::format(R"(<bullets>
    <bullet id="{0}" weapon="LongBow" attach="true" noRebound="true" follow="1">
      <effect type="normalDamage" targets="bullet_hitall" damage="2" decline="0.5"/>
      <effect type="suppress" suppressType="flyFall" distance="3" flyChange="true"/>
      <effect type="suppress" suppressType="retreat" distance="1"/>
      <effect type="cameraShake" amplitude="0.3" times="4" time="0.2" reduction="1"/>
      <effect type="destroyShield" value="3"/>
    </bullet>
    <bullet id="{1}" like="{0}" attach="false">
      <effect type="normalDamage" damage="4"/>
      <effect type="addBuff" buffId="7"/>
      <effect type="suppress" distance="2"/>
      <effect type="cameraShake" time="0.5"/>
      <effect type="destroyShield"/>
    </bullet>
    <bullet id="9" like="8"/></bullets>)",
                                                      model, other));
  EXPECT_TRUE(m_Game.Logged("it is like 8, but no bullet above"));
  const BulletBaseData& data = *Tables().GetBulletData(other);
  EXPECT_TRUE(!data.Attach() && data.Follow() && !data.Rebound() && data.WeaponType() == WeaponType::LongBow);
  const auto& effects = data.EffectParamList();
  // Five effects come from the model, and addBuff, which it lacks, is a sixth. It lands between
  // the damage and the first suppress, following the order in the heir, so the later indexes shift
  // by one.
  ASSERT_EQ(effects.size(), 6u);
  // Only the damage is replaced; the decline and the target group are still those of the model.
  EXPECT_EQ(std::tuple(effects[0].Damage, effects[0].Decline, effects[0].CollideGroup),
            std::tuple(4.0f, 0.5f, EBulletCollideGroup::bullet_hitall));
  EXPECT_EQ(effects[1].BuffId, 7);
  // The model has two suppress effects and the heir changes one. The flyFall keeps its 3, and the
  // retreat goes from 1 to 2.
  EXPECT_EQ(std::pair(effects[2].Distance, effects[3].Distance), std::pair(3.0f, 2.0f));
  EXPECT_EQ(effects[3].SubType, int(EHurt::retreat));
  // A single changed part is merged into the joined text: the time turns from 0.2 to 0.5 and the
  // other three stay.
  EXPECT_EQ(effects[4].Str, "(0.3,4,0.5,1)");
  EXPECT_EQ(effects[5].Value, 3);
  // The heir works on a copy: the model must not gain the added effect.
  EXPECT_EQ(Tables().GetBulletData(model)->EffectParamList().size(), 5u);
}

TEST_F(CombatTables, ABrokenTemplateEndsTheTableAndKeepsThoseBefore) {
  // One fault each: no number, a flag that is not true or false, an endless time, an unknown
  // effect, a number already in use, and a tow with nothing but a speed.
  for (const char* broken : {"<bullet/>", "<bullet id='9' attach='1'/>", "<bullet id='9' disappearTime='inf'/>",
                             "<bullet id='9'><effect type='misspelt'/></bullet>", "<bullet id='1001001'/>",
                             "<bullet id='9'><effect type='tow' speed='1'/></bullet>"}) {
    // The good rows stand on both sides of the broken one. The first must be found afterwards and
    // the second not, since reading stops in between.
    const int before = ++m_LastID, after = ++m_LastID;
    Tables().LoadBaseData("BulletTemplate", fmt::format("<bullets><bullet id='{}'/>{}<bullet id='{}'/></bullets>",
                                                        before, broken, after));
    EXPECT_TRUE(m_Game.Logged("This Config Is Error : BulletTemplate")) << broken;
    EXPECT_TRUE(Tables().GetBulletData(before) && !Tables().GetBulletData(9) && !Tables().GetBulletData(after))
        << broken;
  }
}

TEST_F(CombatTables, ARepeatedRowEndsItsTable) {
  // Sword, material and crit together form the key, so the second row is a new one. TRUE reads the
  // same as true, which makes the third a repeat of the first, and the first keeps its audio.
  Tables().LoadBaseData("BeHitForm",
                        "-\nswordType,material,crit,audio\nbow,Wood,true,a\nbow,Wood,false,b\nbow,Wood,TRUE,c\n");
  EXPECT_TRUE(m_Game.Logged("This Config Is Error : BeHitForm"));
  EXPECT_EQ(*Tables().BeHitForm().GetAudioData("bow", "Wood", true), "a");
  EXPECT_FALSE(Tables().BeHitForm().GetAudioData("bow", "Metal", true));

  Tables().LoadBaseData("MaterialAudioData", "-\nID,Flesh,Metal,Wood,Crit\n1,a;b|c,,,\n1,d,,,\n2,e,,,\n");
  EXPECT_TRUE(m_Game.Logged("This Config Is Error : MaterialAudioData"));
  // A cell is split at semicolons only, so b|c stays one entry. Row 2 stands after the repeat and
  // is never read, yet asking for it gives an empty list that can be used.
  EXPECT_THAT(Tables().GetMaterialAudio(1).Flesh, testing::ElementsAre("a", "b|c"));
  EXPECT_THAT(Tables().GetMaterialAudio(2).Flesh, testing::IsEmpty());
}

TEST_F(CombatTables, AHitLooksAndSoundsLikeWhatItStrikes) {
  // The object in each file bears a name of its own, so the search below can tell by name which
  // effect was shown.
  for (const char* name : {"Cut", "Spark", "Star", "Never"})
    m_Game.Write(fmt::format("Effect/Test{}.xml", name),
                 fmt::format("<object name='{}'><Skeleton data='Skeletons/Arrow'/></object>", name));
  Tables().LoadBaseData(
      "MaterialEffectData",
      "-\nID,Slot,Follow,IsSpine,Flesh,AniNameFlesh,Metal,AniNameMetal,Wood,AniNameWood,Crit,AniNameCrit\n"
      "1,,true,true,Effect/TestCut;;Effect/TestNever,idle;;idle,Effect/TestSpark,idle,,,Effect/TestStar,idle\n");
  Tables().LoadBaseData("MaterialAudioData",
                        "-\nID,Flesh,Metal,Wood,Crit\n1,Auidio/SE/jump,Auidio/SE/land,,Auidio/SE/drink\n");
  // Row 7 does not exist. It must be logged and passed over, and row 1 after it must still be
  // shown.
  const int id = Define(std::string(Damage) + R"(<effect type="playSpineEffect" targets="bullet_grenade" Id="7;1"/>
                                                 <effect type="playAudioEffect" targets="bullet_grenade" Id="1"/>)");
  // On a critical hit the Star replaces the material's effect, while the critical sound is added
  // to the material's. Wood has empty cells and gives nothing; Cloud has no column, so only the
  // critical pair remains.
  const struct {
    const char* material;
    float critRate;
    std::set<std::string> seenAndHeard;
  } cases[] = {{"Flesh", 0, {"Cut", "Auidio/SE/jump"}},
               {"Metal", 0, {"Spark", "Auidio/SE/land"}},
               {"Wood", 0, {}},
               {"Metal", 2, {"Star", "Auidio/SE/land", "Auidio/SE/drink"}},
               {"Cloud", 2, {"Star", "Auidio/SE/drink"}}};
  for (const auto& c : cases) {
    Monster& foe = Foe(2);
    foe.Param()._materialType = c.material;
    Values(She()).setValue(EActorProperty::CritRate, c.critRate);
    // The search below takes in all sounds that are playing, so those of the case before need time
    // to end.
    m_Game.Run(2);
    Strike(She(), id, 4);
    std::set<std::string> found;
    for (const char* name : {"Cut", "Spark", "Star", "Never"})
      if (foe.Self().TryChild(name)) found.insert(name);
    // The effects are looked for directly under the monster, but a sound may belong to any object,
    // so every tree is searched. The name prefix leaves out other audio.
    for (const Object* root : Object::Roots())
      for (const AudioSource* source : root->GetAllBelow<AudioSource>())
        if (source->IsPlaying() && source->Self().Name().starts_with("Auidio/SE")) found.insert(source->Self().Name());
    EXPECT_EQ(found, c.seenAndHeard) << c.material << c.critRate;
    EXPECT_TRUE(m_Game.Logged("MaterialEffectData has no row 7"));
    Remove(foe);
  }
}
