/*
 * Plays effects through script lines and reads single pixels of a small offscreen picture to see
 * what they did. The fixture lays flat colour cards before the camera, so an untouched pixel has
 * an exactly known colour. Several tests go the same way: play a line, check a few points, let its
 * time run out and ask for the ordinary picture again. Looking draws a frame, so time moves on
 * with each look. Where pixels would say too little, an effect's fields are read directly.
 */
#include "ContentFolders.h"
#include "engine/input/Keys.h"
#include "engine/render/Camera.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/looks/GhostTrail.h"
#include "game/core/MacroDetermine.h"
#include "game/presentation/atmosphere/FogOfWar.h"
#include "game/presentation/screen/Blurs.h"
#include "game/presentation/screen/ColorFades.h"
#include "game/ui/pages/MainPage.h"
#include "tests/game/presentation/StageTest.h"

namespace {

using glm::ivec3;
constexpr ivec3 Dark{32, 48, 96}, Bright{200, 120, 40}, Green{0, 200, 100};

/// The screen is dark on the left and bright on the right, with a dark stripe near its right edge, and a page over
/// its upper left corner.
class ScreenEffects : public StageTest {
 protected:
  // The vertical edge between the cards falls between columns 94 and 98, and the stripe covers 179
  // and 180 but not 176; the sample points of the tests depend on that.
  void SetUp() override {
    BeginInPlay();
    m_Card = &Place(R"(<object name="Card" position="0,0,1">
      <object name="Dark" scale="4000,4000"><Sprite picture="white" color="#203060" order="90"/></object>
      <object name="Bright" position="10,0" scale="2000,4000"><Sprite picture="white" color="#C87828" order="91"/></object>
      <object name="Stripe" position="8.4,0" scale="40,4000"><Sprite picture="white" color="#203060" order="92"/></object>
    </object>)",
                    &Camera::Main()->Self());
    Place(R"(<object name="Page" rect="-800,400 300x260"><Image picture="white" color="#00C864"/></object>)",
          UIManager::Instance().AttachPoint());
  }

  /// At its strongest.
  Screen With(std::string_view line) {
    EXPECT_TRUE(Script(line));
    // With the look this makes three frames, so a timed line is at full strength here only without
    // a fade-in and with more than about 0.05 seconds to stay.
    game.Frames(2);
    const Screen screen = Look();
    // Effects must stop short of the interface: the page over the corner keeps its exact colour
    // whatever is played.
    EXPECT_EQ(screen.At(16, 94), Green) << line;
    return screen;
  }
  void ExpectOrdinary() {
    const Screen screen = Look();
    EXPECT_EQ(screen.At(2, 2), Dark);
    EXPECT_EQ(screen.At(180, 30), Dark);
    EXPECT_EQ(screen.At(176, 30), Bright);
    for (const auto* effect : Lens().GetAll<ScreenEffect>()) EXPECT_FALSE(effect->IsOn()) << effect->Name();
  }
  // Red is 32 in the stripe and 200 beside it, so the limit of 62 is passed once about 18 percent
  // of the neighbour is mixed in.
  static bool StripeIsBlurred(const Screen& screen) { return screen.At(179, 30).r > Dark.r + 30; }

  Ref<Object> m_Card;
};

}

TEST(FadeFactor, RisesStaysAndFalls) {
  const struct {
    float in, keep, out, time, fade;
  } cases[] = {{0.5, 1, 0.5, 0.25, 0.5}, {0.5, 1, 0.5, 1, 1}, {0.5, 1, 0.5, 1.75, 0.5}, {0.5, 1, 0.5, 2, 0},
               {0, 2, 0, 1.99f, 1},      {0, 2, 0, 2, 0},     {0, 0, 0, 7, 1}};
  for (const auto& [in, keep, out, time, fade] : cases) {
    MyEffectFadeInOutCtrl control;
    // Set takes the times as in, out, keep, unlike the order of the table. With 0.5, 1 and 0.5 the
    // end comes at 2, so at 1.75 half of the fall is left; with three zeros the strength is still
    // full at 7.
    control.Set(in, out, keep, false);
    control.UpdateTime(time);
    EXPECT_FLOAT_EQ(control.GetFadePersent(), fade) << in << " " << keep << " " << out << " at " << time;
  }
  MyEffectFadeInOutCtrl pingPong;
  pingPong.UpdateTime(1);
  EXPECT_FLOAT_EQ(pingPong.GetTimePersent(), 0.4f);
  pingPong.UpdateTime(1.6f);
  EXPECT_EQ(pingPong.GetTimePersent(), 0);
}

TEST_F(ScreenEffects, ColoursChangeAndComeBack) {
  const auto gray = [](ivec3 c) { return c.r == c.g && c.g == c.b && c.r > 100 && c.r < 160; };
  // Where the result is plain arithmetic it is compared exactly: inverted Dark is 223, 207, 159,
  // and the exposure doubles Dark to 64, 96, 192. Of the doubled Bright only green is compared, as
  // red would be 400 and is cut off at 255.
  const std::pair<const char*, std::function<bool(ivec3 dark, ivec3 bright)>> cases[] = {
      {"grayscale(0,0.2)", [&](ivec3, ivec3 bright) { return gray(bright); }},
      {"saturation(0,0,0,0.2,0)", [&](ivec3, ivec3 bright) { return gray(bright); }},
      {"saturation(0,2,0,0.2,0)", [](ivec3, ivec3 bright) { return bright.r > 240 && bright.b < 10; }},
      {"invert(0,0.2)", [](ivec3 dark, ivec3 bright) { return dark == 255 - Dark && bright == 255 - Bright; }},
      {"contrast(0,0.5,0,0.2,0)", [](ivec3 dark, ivec3 bright) { return dark.r < 22 && bright.r > 240; }},
      {"exposure(0,0,0.2,0,0.5)", [](ivec3 dark, ivec3 bright) { return dark == 2 * Dark && bright.g == 240; }}};
  for (const auto& [line, holds] : cases) {
    SCOPED_TRACE(line);
    const Screen screen = With(line);
    EXPECT_TRUE(holds(screen.At(50, 30), screen.At(130, 30)));
    game.Run(0.2f);
    ExpectOrdinary();
  }
}

TEST_F(ScreenEffects, BloomGrowsWithTheSquareOfItsFadeAndSpillsOverEdges) {
  const auto& bloom = Lens().Get<BloomEffect>();
  Script("exposure(0,0.5,0,0.5,1)");
  game.Run(0.25f);
  // Half of the rise is over, and the full value is 2: 2 * 0.5 * 0.5 = 0.5, where a straight rise
  // would give 1.
  EXPECT_NEAR(bloom.m_Intensity, 0.5f, 0.01f);
  Script("exposure(0,0.5,0,0.5,1)");
  EXPECT_EQ(bloom.m_Intensity, 0) << "played again, it begins anew";
  game.Run(0.5f);
  EXPECT_NEAR(bloom.m_Intensity, 2, 0.01f);
  const Screen screen = Look();
  EXPECT_GT(screen.At(94, 30).r, screen.At(50, 30).r + 30);
}

TEST_F(ScreenEffects, BlursSpareTheirCentre) {
  for (const char* line : {"directionBlur(0,0,0,0.1,2,2,0,0.2,0)", "stunBlur(0,0,0,3,0,0.4,0)"}) {
    SCOPED_TRACE(line);
    const Screen screen = With(line);
    EXPECT_TRUE(StripeIsBlurred(screen));
    EXPECT_EQ(screen.At(98, 40), Bright);
    game.Run(0.4f);
    ExpectOrdinary();
  }
  Script("directionBlur(0,0,5,0,2,2,1,1,1)");
  Script("stunBlur(0,0,5,2,1,1,1)");
  EXPECT_GT(Lens().Get<MyRadialBlur>().SampleCenterY, 0.6f);
  // The two count height from opposite ends: 0.7 for the one is 0.3 for the other.
  EXPECT_FLOAT_EQ(Lens().Get<MyStunBlur>().SampleCenterY, 1 - Lens().Get<MyRadialBlur>().SampleCenterY);
}

TEST_F(ScreenEffects, MotionBlurLeavesATrailThatFadesWholly) {
  With("motionBlur(0,true,0.5)");
  m_Card->Child("Stripe").SetActive(false);
  EXPECT_NEAR(Look().At(180, 30).r, (Dark.r + Bright.r) / 2, 2);
  game.Frames(12);
  // The difference left by the stripe halves in each frame and is gone by now; the exact
  // comparison catches a trail that rounding would hold a step short of its goal.
  EXPECT_EQ(Look().At(180, 30), Bright);
  m_Card->Child("Stripe").SetActive(true);
  Script("motionBlur(0,false)");
  ExpectOrdinary();
}

TEST_F(ScreenEffects, WhatAScenePutsOnItsCamera) {
  auto& blur = *Lens().Add<MyRadialBlur2>();
  EXPECT_FALSE(StripeIsBlurred(Look()));
  blur.SampleDist = blur.SampleStrength = 2;
  blur.SampleCenterX = blur.SampleCenterY = 0.5f;
  EXPECT_TRUE(StripeIsBlurred(Look()));
  Lens().Add<FogOfWarColorMask>()->_alpha = 0.5f;
  EXPECT_EQ(Look().At(2, 2), Dark / 2);
  EXPECT_EQ(Look().At(102, 54), Bright);
}

TEST_F(ScreenEffects, DarkCornersSpareTheMiddle) {
  const Screen screen = With("darkCorner(0.8,1,4,2,0,0.2,0)");
  EXPECT_LT(screen.Light(2, 2), 50);
  EXPECT_EQ(screen.At(102, 54), Bright);
  game.Run(0.25f);
  ExpectOrdinary();
  EXPECT_TRUE(StripeIsBlurred(With("darkCorner(0,1,8,0,0,0.2,0)")));
  // Only green still comes from the stripe itself; red and blue are taken from the bright card
  // beside it, which gives 200, 48, 40.
  EXPECT_EQ(With("darkCorner(0,0,0,80,0,0.2,0)").At(180, 30), ivec3(Bright.r, Dark.g, Bright.b)) << "coloured fringes";
}

TEST_F(ScreenEffects, DarkCornersKeepTheirTimesOrTheirCurve) {
  const float& darkness = Lens().Get<VignetteEffect>().m_Intensity;
  Script("darkCorner(0.5,1,0.8,2,0.2,0.5,0.3)");
  // The waits add up to 0.1, 0.6, 0.9 and 1.05 seconds: rising, held, falling, and past the whole
  // second that 0.2, 0.5 and 0.3 make.
  for (const auto& [seconds, expected] : {std::pair(0.1f, 0.24f), {0.5f, 0.5f}, {0.3f, 0.21f}, {0.15f, 0}}) {
    game.Run(seconds);
    EXPECT_NEAR(darkness, expected, 0.01f);
  }
  Script("darkCorner(0.5,1,0.8,2,0.99,Pulse)");
  for (const auto& [seconds, expected] : {std::pair(0.15f, 0.5f), {0.25f, 0.175f}, {0.65f, 0}}) {
    game.Run(seconds);
    EXPECT_NEAR(darkness, expected, 0.01f);
  }
}

TEST_F(ScreenEffects, BadLinesLeaveThePictureAlone) {
  for (const auto& [line, complaint] : {std::pair("darkCorner(1,1,1,1,1,Nothing)", "no curve Nothing"),
                                        {"darkCorner(1,1,1,1,-1,1,1)", "less than no time"},
                                        {"invert(0,-1)", "less than no time"},
                                        {"exposure(0,1,-1,0,1)", "less than no time"},
                                        {"sceneBlackEffect(true,9,-1,1)", "less than no time"},
                                        {"cameraRotate(30,-1,9,1)", "less than no time"},
                                        {"cameraScale(-1,0.01)", "no zoom"},
                                        {"cameraShake(1,4,0,0)", "can't shake"},
                                        {"contrast(0,much,1,1,1)", "no number"}}) {
    Script(line);
    // Complained also empties the list of errors, so each line has to answer for itself and none
    // is left over to satisfy the next.
    EXPECT_TRUE(Complained(complaint)) << line;
  }
  Script("directionBlur(0,0,0,0,2,0,1,1,1)");
  game.Frames(1);
  ExpectOrdinary();
}

TEST_F(ScreenEffects, OneWithoutAnyTimeStaysUntilItIsPlayedAgain) {
  With("invert(0,0)");
  EXPECT_TRUE(game.Logged("without any time"));
  game.Frames(5, 0.1f);
  EXPECT_EQ(Look().At(2, 2), 255 - Dark);
  // Shorter than one frame, so playing it again serves as the way to end it.
  Script("invert(0,0.01)");
  ExpectOrdinary();
}

TEST_F(ScreenEffects, NothingFlashesMoreThanThreeTimesASecond) {
  constexpr int Second = 60, Step = 40;  // frames; of light, that is seen as a change
  const auto hurt = [] { Page<MainPage>(UIPage::MainPage).ShowHurtEffect(); };
  const auto flashesUnder = [&](const std::function<void()>& strike) {
    std::vector<int> flashes;  // their frames
    int turn = Look().Light(1, 1);
    bool lit = false;
    for (int frame = 0; frame < 2 * Second; ++frame) {
      if (frame % 6 == 0) strike();
      const int light = Look().Light(1, 1);
      // Follows the light to its extreme since the last change, so that a slow rise adds up to a
      // change as well. From 176 an inverted picture jumps to 589 and counts as one flash, while a
      // flicker of less than 40 around either counts for nothing.
      turn = lit ? std::max(turn, light) : std::min(turn, light);
      if (std::abs(light - turn) < Step) continue;
      turn = light;
      if ((lit = !lit)) flashes.push_back(frame);
    }
    // Four flashes in a row must span at least 60 frames from first to last. With three or fewer
    // the loop compares nothing.
    for (size_t i = 3; i < flashes.size(); ++i) EXPECT_GE(flashes[i] - flashes[i - 3], Second) << "flash " << i;
    return flashes.size();
  };
  EXPECT_GE(flashesUnder([] { Script("invert(0,0.04)"); }), 4);
  EXPECT_GE(flashesUnder([] { Script("exposure(0,0,0.04,0,1)"); }), 4);
  EXPECT_GE(flashesUnder(hurt), 4);
  Place(R"(<object name="Storm"><Light size="90,90" order="99"/><Lightning TargetLight="." Enabled="true"/></object>)");
  EXPECT_GE(flashesUnder([] {}), 3);
  EXPECT_GE(flashesUnder([] { Script("invert(0,0.04)"); }), 4) << "in the storm";
}

TEST_F(ScreenEffects, ABrokenOrMissingShaderLetsThePictureThrough) {
  game.Write("Shaders/Hidden/Grayscale Effect.glsl", "vec4 Paint() { nonsense }");
  // Three ways to be broken: this type doesn't exist, the shader above has a body that is no GLSL,
  // and the one below declares Paint without defining it.
  game.Write("Shaders/Hidden/MyStunBlur.glsl", "uniform banana _Ripe;");
  EXPECT_EQ(With("grayscale(0,9)").At(130, 30), Bright);
  EXPECT_TRUE(Complained("Grayscale Effect"));
  game.Write("Shaders/Hidden/Contrast Stretch Apply.glsl", "vec4 Paint();");
  EXPECT_EQ(With("contrast(0,1,0,9,0)").At(130, 30), Bright);
  EXPECT_TRUE(Complained("Contrast Stretch"));
  EXPECT_FALSE(StripeIsBlurred(With("stunBlur(0,0,0,3,0,9,0)")));
  EXPECT_TRUE(Complained("MyStunBlur.glsl:1"));
  EXPECT_TRUE(game.Logged("not find shader"));
}

TEST_F(ScreenEffects, EveryShaderOfTheContentCompiles) {
  // Opens the window, since compiling needs its OpenGL context.
  Look();
  const std::filesystem::path content = ContentSources;
  for (const auto& file : AssetFiles(content / "Shaders")) {
    const auto shader = Assets::Load<Shader>(relative(file, content).replace_extension().string());
    ASSERT_TRUE(shader) << file;
    shader->Use(Material(shader).Values(), Matrix(1));
  }
}

TEST_F(ScreenEffects, TheTestKeysWorkOnlyForDevelopers) {
  Press({Key::F4});
  ExpectOrdinary();
  // Static, so it outlives this test and has to be set back at the end.
  MacroDetermine::OpenTest = true;
  for (const Key key : {Key::F1, Key::F2}) Input::Press(key);
  game.Frames(1);
  EXPECT_TRUE(Lens().Get<MyRadialBlur>().IsOn());
  EXPECT_EQ(Lens().Get<MyRadialBlur>().FadeOutTime, 1.5f) << "it keeps its own times";
  EXPECT_FALSE(Lens().Get<BloomEffect>().IsOn());
  for (const bool on : {true, false}) {
    Press({Key::F11});
    EXPECT_EQ(She().Self().GetBelow<GhostTrail>().m_On, on);
  }
  for (const Key key : {Key::F4, Key::F6, Key::F8, Key::F12}) Press({key});
  MacroDetermine::OpenTest = false;
  ExpectOrdinary();
}
