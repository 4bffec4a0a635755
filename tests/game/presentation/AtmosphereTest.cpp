/*
 * Checks what surrounds the play: weather, fog, grading, light, mirrors, parallax cameras and
 * music. Some tests begin in a real place of the game; others begin in play and add objects
 * written as text with Place, often below the camera so that their spot on the screen is known.
 * Scripts or changes to the objects then set things going, and after some frames the components,
 * the sounding clips or single pixels from Look are compared. Those pictures and volumes depend on
 * how many frames have run before them.
 */
#include "engine/render/effects/ColorEffects.h"
#include "engine/render/shapes/Particles.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/CameraParallax.h"
#include "game/presentation/atmosphere/SkyLights.h"
#include "game/presentation/atmosphere/SpriteEffects.h"
#include "game/ui/widgets/TweenAnimation.h"
#include "tests/game/presentation/StageTest.h"

using Atmosphere = StageTest;

TEST_F(Atmosphere, RainGoesWithTheCameraFlashesAndEnds) {
  BeginIn("1,3");
  const Object& rain = LevelMgr::Instance().CurPartObj()->Child("Weather/Rain");
  const auto& light = rain.Get<Light>();
  // Only x and y are compared, as the rain may lie at another depth than the camera.
  EXPECT_EQ(Vector2(rain.Position()), Vector2(Camera::Main()->Self().Position()));
  EXPECT_TRUE(rain.Child("Patter").Get<AudioSource>().IsPlaying());
  Script("setWeather(Storm)");
  EXPECT_TRUE(Complained("no weather Storm"));

  // Lightning comes at its own time, so up to 1260 frames are let pass, which is 21 seconds at 60
  // a second. The loop stops in the flash itself, and the thunder must already sound then.
  for (int frames = 0; frames < 21 * 60 && light.m_Intensity < 0.3f; ++frames) game.Frames(1);
  EXPECT_NEAR(light.m_Intensity, 0.32f, 0.03f);
  EXPECT_TRUE(rain.Child("Thunder").Get<AudioSource>().IsPlaying());
  Shot("lightning");
  Script("setWeather(Sunny)");
  EXPECT_FALSE(rain.Active());
  // No frame has run since the script, so the light and the sound have to end at once, even in the
  // middle of a flash.
  EXPECT_EQ(light.m_Intensity, 0);
  EXPECT_FALSE(rain.Child("Patter").Get<AudioSource>().IsPlaying());
}

TEST_F(Atmosphere, FogAndGradingBelongToTheirPlace) {
  BeginIn("1,2");
  const Object& fog = Camera::Main()->Self().Child("fog");
  EXPECT_TRUE(fog.Active());
  EXPECT_NEAR(fog.Position().x, She().Postion().x, 0.01f);
  EXPECT_FLOAT_EQ(Lens().Get<CurvesEffect>().m_Saturation, 0.95f);
  Script("initScene(1,1,true)");
  game.Run(2);
  EXPECT_FALSE(fog.Active());
  EXPECT_TRUE(Lens().Get<CurvesEffect>().IsOn());
  EXPECT_GT(Lens().Get<CurvesEffect>().m_Saturation, 1);

  BeginIn("3,2");
  Place(R"(<object name="Mood"><PartColorCorrectionCures saturation="0"/></object>)");
  // A saturation of 0 leaves the grading off; it does not turn the picture grey.
  EXPECT_FALSE(Lens().Get<CurvesEffect>().IsOn());
}

TEST_F(Atmosphere, TheSunDimsByThePartOfItThatIsHidden) {
  BeginInPlay();
  const Object& sun = Place(R"(<object name="Sun" position="0,0,120">
    <Sprite/><PolygonCollider points="-4,-4 4,-4 4,4 -4,4"/><SunShield SunSprite="."/></object>)",
                            &Camera::Main()->Self());
  // Half way to the eye, the two points on the right pass at x 2.
  Object& tree = Place(R"(<object name="Tree" layer="Parallax" position="2,0,62"><BoxCollider size="1,40"/></object>)",
                       &Camera::Main()->Self());
  game.Run(2);
  // The tree is 1 wide and covers x from 1.5 to 2.5, so it hides two of the four points. Half the
  // sun hidden gives 0.6 here and not 0.5.
  EXPECT_NEAR(sun.Get<Sprite>().m_Color.a, 0.6f, 0.01f);
  tree.SetLocalPosition({2, 0, 130});
  game.Run(2);
  EXPECT_NEAR(sun.Get<Sprite>().m_Color.a, 1, 0.01f) << "what stands behind it hides nothing";
}

TEST_F(Atmosphere, TheOuterCamerasFollowAZoom) {
  BeginInPlay();
  const auto& cameras = Camera::Main()->Self().Get<CameraParallax>();
  EXPECT_NEAR(cameras.farCamera->m_FieldOfView, 10.29f, 0.01f);
  Script("cameraScale(3,0.05)");
  // Eight frames are more than the 0.05 seconds of the zoom, so it has ended. The outer cameras
  // must then show the same right edge as the main one at depth 0.
  game.Frames(8);
  for (const auto& outer : {cameras.farCamera, cameras.nearCamera})
    EXPECT_NEAR(outer->WorldBounds(0).max.x, cameras.mainCamera->WorldBounds(0).max.x, 0.01f);
}

TEST_F(Atmosphere, AMirrorShowsWhatStandsAboveItUpsideDown) {
  BeginInPlay();
  Object& pond = Place(R"(<object name="Pond" position="0,0,1">
    <object name="Bed" scale="4000,4000"><Sprite picture="white" color="#000000" order="-7"/></object>
    <object name="Mirror" template="Mood/Mirror"/>
    <object name="Low" position="4,0.75" scale="200,150"><Sprite picture="white" color="#FF0000"/></object>
    <object name="High" position="4,2.5" scale="200,200"><Sprite picture="white" color="#00FF00"/></object>
  </object>)",
                       &Camera::Main()->Self());
  Look();
  const Screen screen = Look();
  // Ten pixels make one unit, with 96 and 54 in the middle and y counted from below, so x 136 is
  // where both squares stand. Just under the water's edge comes the low red one and further down
  // the high green one, as in a reflection. At x 56 nothing stands, and it has to be dark.
  EXPECT_GT(screen.At(136, 51).r, 60);
  EXPECT_GT(screen.At(136, 42).g, 60);
  EXPECT_LT(screen.At(136, 42).r, 10);
  EXPECT_LT(screen.Light(56, 51), 10);
  pond.SetLocalPosition({40, 0, 1});
  game.Frames(1);
  // Forty units to the side the pond is out of view, and one frame is enough for its camera to be
  // switched off.
  EXPECT_FALSE(pond.GetBelow<Camera>().IsOn()) << "unseen, it costs nothing";
}

TEST_F(Atmosphere, LightsShineAndWaterFlows) {
  BeginInPlay();
  const Screen before = Look();
  const Object& lamp = Place(R"(<object name="Lamp" position="5,0,1"><Light color="#FF0000" size="2,2"/>
    <TweenAnimation AType="LightIntensity" LightIntensity="0.4" Duration="0.1" AutoPlay="true"/></object>)",
                             &Camera::Main()->Self());
  Place(R"(<object name="Falls" template="Mood/Falls" position="-5,2,1"><Sprite order="5"/></object>)",
        &Camera::Main()->Self());
  game.Run(0.3f);
  const Screen lit = Look();
  // The light rises to 0.4, and 0.4 of 255 is 102 more red. Green has to stay as it was, because
  // the lamp has none.
  EXPECT_NEAR(lit.At(146, 54).r, before.At(146, 54).r + 102, 2);
  EXPECT_EQ(lit.At(146, 54).g, before.At(146, 54).g);
  // Played backwards, the tween takes the light down again until the pixel is exactly what it was
  // without the lamp.
  lamp.Get<TweenAnimation>().Play(false);
  game.Run(0.5f);
  const Screen later = Look();
  EXPECT_EQ(later.At(146, 54), before.At(146, 54));
  int moved = 0;
  // Counts in how many of 24 columns the water has changed between two pictures half a second
  // apart.
  for (int x = 34; x < 58; ++x) moved += later.At(x, 70) != lit.At(x, 70);
  EXPECT_GT(moved, 3);
}

TEST_F(Atmosphere, ReedsLetHerBeSeenAndAFlipBookTurns) {
  BeginInPlay();
  Object& reeds = Place(R"(<object name="Reeds" template="Mood/FadingReeds" position="0,1"/>)");
  game.Run(0.6f);
  EXPECT_NEAR(reeds.Get<SpriteFade>().CurOpacity, 0.35f, 0.04f);
  She().SetPostion({10, 0.1f, 0});
  game.Run(0.6f);
  // Ten units away she no longer stands behind the reeds, so they become opaque again.
  EXPECT_NEAR(reeds.Get<SpriteFade>().CurOpacity, 1, 0.001f);

  const auto& bird = Place(R"(<object name="Bird" template="Mood/Bird"/>)").GetBelow<Sprite>();
  std::string flight;
  for (int i = 0; i < 5; ++i) {
    game.Frames(9);
    // The last character of the picture's name is its number. One is taken every 9 frames, and 2,
    // 3, 2, 1, 2 shows that the book turns forth and back instead of jumping from 3 to 1.
    flight += bird.m_Picture->name.back();
  }
  EXPECT_EQ(flight, "23212");
}

TEST_F(Atmosphere, BarsPadABackground) {
  BeginInPlay();
  const Object& wide = Place(R"(<object name="Wide" rect="0,0 2400x1080"><object name="Back" rect="0,0 1920x1080">
    <AdjustSceneBack/>
    <object name="left" rect="0,0 1x1"/><object name="right" rect="0,0 1x1"/>
    <object name="up" rect="0,0 1x1"/><object name="down" rect="0,0 1x1"/></object></object>)");
  game.Frames(1);
  // The background is 480 narrower than its parent, which leaves 240 for each side. The heights
  // are equal, so the upper bar keeps its size of 1 by 1.
  EXPECT_EQ(wide.Child("Back/right").Size(), Vector2(240, 1080));
  EXPECT_EQ(wide.Child("Back/up").Size(), Vector2(1, 1));
}

TEST_F(Atmosphere, TheBossesTuneTakesTheTrackOverAndLeavesIt) {
  BeginIn("3,3");
  // Goes through all objects of the game and takes a clip only if its source is both playing and
  // audible, so one that has been faded to silence does not count.
  const auto playing = [] {
    std::set<std::string> clips;
    for (const Object* root : Object::Roots())
      for (const AudioSource* source : root->GetAllBelow<AudioSource>())
        if (source->IsPlaying() && source->Volume() > 0) clips.insert(source->m_Clip->Name());
    return clips;
  };
  using testing::AllOf, testing::Contains, testing::Not;
  EXPECT_THAT(playing(), AllOf(Contains("Lanterns"), Contains("heights"), Not(Contains("Boss"))));
  const auto& track = Object::Find("Music Cash/BGM")->Get<AudioSource>();
  Script("playSceneMusic(MusicRoot/Boss,0,0.3,1)");
  // Read before any frame has run: the track has to be silent from the moment it is taken over.
  EXPECT_EQ(track.Volume(), 0) << "a scrap of it would come before the fade";
  game.Run(1.5f);
  EXPECT_THAT(playing(), AllOf(Contains("Boss"), Not(Contains("Lanterns"))));
  Script("fadeOutSceneMusic(MusicRoot/Boss,2)");
  game.Run(2);
  EXPECT_THAT(playing(), Not(Contains("Boss")));
  Script("playSceneMusic(MusicRoot/Music,0,0.5,1)");
  game.Run(1.5f);
  EXPECT_THAT(playing(), AllOf(Contains("Lanterns"), Not(Contains("Boss"))));
  EXPECT_TRUE(track.IsPlaying()) << "only from there it goes on in the next place";
  // The third number of the script is the volume, and after 1.5 seconds the fade has to have
  // arrived at it.
  EXPECT_FLOAT_EQ(track.Volume(), 0.5f);
  BeginIn("1,5");
  EXPECT_THAT(playing(), AllOf(Contains("Title"), Not(Contains("River")))) << "the story ends as it began";
}
