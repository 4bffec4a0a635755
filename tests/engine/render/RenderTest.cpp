/*
 * Draws into a tiny window and reads the pixels back, one letter each, so that a whole picture can
 * be compared as a string. Batch tests hand quads straight to a Batch with the Pixels matrix; the
 * others put sprites, cameras, shapes and particles into the scene and let TestEngine run frames.
 * Both ways one unit is one pixel, so positions in a test can be read off as columns of the
 * expected row. The window must be open before anything is drawn, which the fixture sees to.
 */
#include <epoxy/gl.h>
#include <gmock/gmock.h>
#include <stb_image_write.h>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Batch.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ScreenEffect.h"
#include "engine/render/pictures/DrawnTexture.h"
#include "engine/render/shapes/HasShape.h"
#include "engine/render/shapes/Lines.h"
#include "engine/render/shapes/Particles.h"
#include "engine/render/shapes/Sprite.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/Template.h"
#include "engine/window/Window.h"
#include "tests/support/TestEngine.h"

namespace {

// Draws a line one unit to each side of a pixel border, as the test of shapes expects columns 3
// and 4 for x = 4, and 11 and 12 for x = 12.
struct TwoPosts : Component, HasShape {
  void DrawShape() const override {
    for (const float x : {4.0f, 12.0f}) Lines::Line({x, -5}, {x, 15}, {0.3f, 1, 0.4f});
  }
};
COMPONENT(TwoPosts);

/// An engine with a window of 20 × 10 pixels that nobody sees.
class RenderTest : public testing::Test {
 protected:
  // The engine is a member, so it exists before the window opens and outlives its closing.
  RenderTest() {
    EXPECT_TRUE(Window::Open({.title = "test", .size = {20, 10}}));
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  ~RenderTest() { Window::Close(); }

  /// One letter a pixel, for red, green, blue and mixtures of them.
  std::string Row(int y) {
    std::string row;
    for (int x = 0; x < 20; ++x) {
      std::array<uint8_t, 4> c;
      glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, c.data());
      // The three sums make an index from 0 to 7: red and green give 1 + 2 = 3, which is the y for
      // yellow. Rows are counted from the bottom, as OpenGL does.
      row += "-rgybmcw"[(c[0] > 128) + 2 * (c[1] > 128) + 4 * (c[2] > 128)];
    }
    return row;
  }

  /// A sprite of one colour, as wide and high as this many units.
  Sprite* Put(Color color, Vector3 position, Vector2 size, int order = 0, std::string_view layer = "Default") {
    auto* sprite = Object::Create("sprite")->Add<Sprite>();
    sprite->m_Picture = std::make_shared<Picture>();
    // Sizes are given in units, while a picture is measured in pixels. It gets no texture here, so
    // the sprite shows its plain colour unless a test adds one.
    sprite->m_Picture->size = size * PixelsPerUnit;
    sprite->m_Color = color;
    sprite->m_Order = order;
    sprite->Self().SetPosition(position);
    sprite->Self().m_Layer = Layers::Number(layer);
    return sprite;
  }

  /// The first row is the uppermost.
  void WritePng(const std::string& path, int width, int height, std::span<const uint8_t> rgba) {
    std::string png;
    // stb hands over the file in pieces through a C function pointer, so the lambda captures
    // nothing and gets the string as its context.
    const auto append = [](void* text, void* data, int size) {
      static_cast<std::string*>(text)->append(static_cast<char*>(data), size_t(size));
    };
    // The flag is global to stb, so it is set before each writing.
    stbi_flip_vertically_on_write(false);
    stbi_write_png_to_func(append, &png, width, height, 4, rgba.data(), 0);
    engine.Write(path, png);
  }

  TestEngine engine;
};

/// A camera that sees a unit in each pixel of the window.
Camera* PutCamera(float depth = 0) {
  // The size is half the height: 5 units up and down from y = 5 fill the 10 pixels, and the width
  // follows with x from 0 to 20. It stands at z = -60 and looks towards greater z.
  auto* camera = Object::Create("camera")->Add<Camera>();
  camera->Self().SetPosition({10, 5, -60});
  camera->m_Size = 5;
  camera->m_Depth = depth;
  camera->m_Main = true;
  return camera;
}

const Shader s_Swap("Test/Swap", {}, "vec4 Paint() { return texture(picture, uv).gbra; }");

/// Green turns red, blue green, and red blue.
class SwapColors : public ScreenEffect {
 public:
  void Apply(ScreenPicture& picture) override { picture.Pass(Material(s_Swap)); }
};
COMPONENT(SwapColors);

// From 0,0 at the lower left to 20,10.
const Matrix Pixels = {{0.1f, 0, 0, 0}, {0, 0.2f, 0, 0}, {0, 0, 1, 0}, {-1, -1, 0, 1}};
constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

}

// Quads that share a texture and equal material values go out in one call, even if one has no
// material and another a default one, or one adds its light and the others do not.
TEST_F(RenderTest, BatchJoinsWhatBelongsTogether) {
  auto texture = std::make_shared<Texture>(2, 1);
  texture->Write(0, 0, 2, 1, std::array<uint8_t, 8>{255, 0, 0, 255, 0, 255, 0, 255}.data());
  const Picture left{"left", texture, {{0, 0}, {0.5f, 1}}, {1, 1}},
      right{"right", texture, {{0.5f, 0}, {1, 1}}, {1, 1}};

  Batch batch;
  batch.SetView(Pixels);
  batch.Quad(&left, nullptr, Matrix(1), {{0, 0}, {5, 10}}, {});
  batch.Quad(&right, nullptr, Matrix(1), {{5, 0}, {10, 10}}, {});
  // The last argument makes the colour add to what is there: red over the green at 8 and 9 gives
  // yellow.
  batch.Quad(&left, nullptr, Matrix(1), {{8, 0}, {10, 10}}, {}, 1);
  const Material same;
  batch.Quad(&right, &same, Matrix(1), {{12, 0}, {14, 10}}, {});
  batch.Flush();
  EXPECT_EQ(Batch::TakeCounts().calls, 1);
  EXPECT_EQ(Row(5), "rrrrrgggyy--gg------");

  Material lit;
  lit.Set("_AddColor", Blue);
  // A value the shader does not know is passed over and spoils nothing.
  lit.Set("_NoSuchThing", 3.0f);
  batch.Quad(&right, &lit, Matrix(1), {{0, 0}, {5, 10}}, {});
  // The clip ends at y = 5, so row 4 shows blue at 14 and 15 and row 5 does not.
  const Bounds clip{{14, 0}, {16, 5}};
  batch.SetClip(&clip);
  batch.Quad(nullptr, nullptr, Matrix(1), {{0, 0}, {20, 10}}, Blue);
  batch.SetClip(nullptr);
  batch.Flush();
  // One call for the material with its added colour and one for the clipped quad.
  EXPECT_EQ(Batch::TakeCounts().calls, 2);
  EXPECT_EQ(Row(4), "cccccgggyy--ggbb----");
  EXPECT_EQ(Row(5), "cccccgggyy--gg------");

  // A page may say anything about its sizes.
  constexpr float Huge = std::numeric_limits<float>::max(), None = std::numeric_limits<float>::quiet_NaN();
  for (const Bounds& odd : {Bounds{{-Huge, -Huge}, {Huge, Huge}}, {{None, None}, {Huge, Huge}}}) {
    batch.SetClip(&odd);
    batch.Quad(nullptr, nullptr, Matrix(1), {{0, 0}, {20, 10}}, Red);
    batch.Flush();
    EXPECT_EQ(Row(5), "rrrrrrrrrrrrrrrrrrrr");
  }
}

TEST_F(RenderTest, EveryShaderIsWellWritten) {
  Shader::Ordinary();
  for (const Shader* shader : Shader::All()) {
    // Using a shader is what brings its faults to light; they are looked for in the log, with the
    // shader's name added to a failure.
    shader->Use(Material(*shader).Values(), Matrix(1));
    EXPECT_THAT(engine.m_Log, testing::IsEmpty()) << shader->Name();
  }
}

// Red at the left wins by its order although green is nearer, and green covers blue by being
// nearer. At the right both have the same order and distance, and the younger blue lies on top.
// The last green has the highest order but stands at -70, behind the camera at -60.
TEST_F(RenderTest, OrderThenDistanceThenAge) {
  PutCamera();
  Put(Red, {3, 5, 0}, {6, 10}, 1);
  Put(Green, {5, 5, -1}, {6, 10});  // nearer
  Put(Blue, {7, 5, 0}, {6, 10});
  Put(Red, {13, 5, 0}, {6, 10});
  Put(Blue, {15, 5, 0}, {6, 10});  // younger
  Put(Green, {15, 5, -70}, {6, 10}, 9);
  engine.Frames(1);
  EXPECT_EQ(Row(5), "rrrrrrggbbrrbbbbbb--") << "what stands behind the camera is not seen";
}

// The far and near cameras see in perspective, and as much of the plane of play as the main one.
TEST_F(RenderTest, ThreeCamerasMakeOnePicture) {
  // Depth decides who draws first: the far camera with -2, then the main one with -1, then the
  // near one with 0.
  Camera* main = PutCamera(-1);
  main->m_Layers.bits = ~Layers::Mask({"Parallax"});
  for (const bool nearer : {true, false}) {
    Camera* other = PutCamera(nearer ? 0 : -2);
    other->m_Main = false;
    other->m_Orthographic = false;
    // The angle at which half the height is 5 at a distance of 60, so at z = 0 the perspective
    // matches the main camera's view. That plane also parts the two: the near camera ends there
    // and the far one begins.
    other->m_FieldOfView = 2 * Degrees(std::atan(5 / 60.0f));
    other->m_Layers.bits = Layers::Mask({"Parallax"});
    (nearer ? other->m_Far : other->m_Near) = 60;
    if (!nearer) other->m_Clears = true, other->m_Background = Blue;
    // The effect sits on the camera that draws last and so changes the colours of the whole
    // picture, also what the other two have drawn.
    if (nearer) other->Self().Add<SwapColors>();
  }
  Put(Red, {7.5f, 5, 0}, {7, 10});
  Put(Green, {10, 5, 60}, {16, 10}, 50, "Parallax");          // half as large, behind her
  Put(Green, {10 - 1.5f, 5, -30}, {1, 10}, -50, "Parallax");  // twice as large, before her
  // Before the swap there is blue all over, far green from 6 to 14, red from 4 to 11 above it and
  // near green at 6 and 7. The near one's offset of -1.5 doubles to -3, which puts its middle at
  // 7. The swap then makes blue green, green red and red blue.
  engine.Frames(1);
  EXPECT_EQ(Row(5), "ggggbbrrbbbrrrgggggg");
}

TEST_F(RenderTest, MirroredSpritesAndThoseOnTheWay) {
  PutCamera();
  auto texture = std::make_shared<Texture>(2, 1);
  texture->Write(0, 0, 2, 1, std::array<uint8_t, 8>{255, 0, 0, 255, 0, 255, 0, 255}.data());
  Sprite* sprite = Put({}, {4, 5, 0}, {4, 10});
  sprite->m_Picture->texture = texture;
  // A frame without time, so that nothing moves and no part of a step is left over for the
  // reckoning below.
  engine.Frames(1, 0);
  EXPECT_EQ(Row(5), "--rrgg--------------");

  Object* carrier = Object::Create("carrier");
  carrier->SetPosition({4, 5, 0});
  // Keeping the world position leaves the sprite where it is, at the carrier's own place. The
  // negative scale then mirrors it about x = 4, and the colours change sides.
  sprite->Self().SetParent(carrier, Object::Keep::World);
  carrier->SetScale({-1, 1, 1});
  engine.Frames(1, 0);
  EXPECT_EQ(Row(5), "--ggrr--------------");

  // One fixed step moves it by 8, then half of the next one's time passes.
  carrier->Add<Body>()->SetType(BodyType::Kinematic);
  carrier->Get<Body>().SetVelocity({400, 0});
  // At 400 units a second a step of 0.02 leads from 4 to 12. Of the next step 0.01 has passed, so
  // the sprite is drawn halfway, around 8, while Position already says 12.
  engine.Frames(1, 0.03f);
  EXPECT_EQ(Row(5), "------ggrr----------");
  EXPECT_FLOAT_EQ(carrier->Position().x, 12);
}

TEST_F(RenderTest, CameraIntoATexture) {
  Camera* stage = PutCamera();
  // The stage is drawn into the texture that the sprite at 110 wears, and the second camera looks
  // only at that sprite. Its 20 units shrink to the sprite's 10, so red and blue take five pixels
  // each.
  stage->m_Target = std::make_shared<DrawnTexture>(Vector2(20, 10));
  stage->m_Background = Blue;
  Put(Red, {5, 5, 0}, {10, 10});
  Sprite* shown = Put({}, {110, 5, 0}, {10, 10});
  shown->m_Picture->texture = stage->m_Target;
  PutCamera()->Self().SetPosition({110, 5, -60});
  engine.Frames(1);
  EXPECT_EQ(Row(5), "-----rrrrrbbbbb-----");

  // Opening a window again brings a new context, in which the drawn texture and all else must be
  // filled anew to give the same row.
  Window::Open({.title = "another context", .size = {20, 10}});
  engine.Frames(1);
  EXPECT_EQ(Row(5), "-----rrrrrbbbbb-----");
}

TEST_F(RenderTest, WorldToPixelsAndBack) {
  Camera* camera = PutCamera();
  EXPECT_EQ(Camera::Main(), camera);
  // Now 5 units high and 10 wide, the view spans x from 5 to 15 and y from 2.5 to 7.5. So 12.5
  // lies at 0.75 of the width, which is pixel 15 of 20. Depth plays no part here.
  camera->m_Size = 2.5f;
  EXPECT_EQ(camera->WorldToView({12.5f, 5, 30}), Vector2(0.75f, 0.5f));
  EXPECT_EQ(camera->WorldToPixels({12.5f, 2.5f, 0}), Vector2(15, 0));
  EXPECT_EQ(camera->PixelsToWorld({15, 0}), Vector2(12.5f, 2.5f));
  // With the window gone the camera must still answer, and then reckons with a much larger size.
  Window::Close();
  EXPECT_EQ(camera->WorldToPixels({12.5f, 2.5f, 0}), Vector2(1500, 0)) << "as on a full screen";
  camera->Self().SetActive(false);
  EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(RenderTest, ShapesShowWhileTheirLayerIsOn) {
  PutCamera();
  Object::Create("posts")->Add<TwoPosts>();
  // The shape's layer is off to begin with, so the first frame stays black.
  engine.Frames(1);
  EXPECT_EQ(Row(5), "--------------------");
  Lines::SetOn(true);
  engine.Frames(1);
  EXPECT_EQ(Row(5), "---gg------gg-------");
}

TEST_F(RenderTest, PicturesOfAnAtlas) {
  std::vector<uint8_t> rgba;  // left red above blue, right green
  // Four by four pixels, the first eight being the upper half. The four truths are red, green,
  // blue and alpha, of which exactly one colour holds in each pixel.
  for (int i = 0; i < 16; ++i) {
    const bool left = i % 4 < 2, upper = i < 8;
    for (const bool part : {left && upper, !left, left && !upper, true}) rgba.push_back(part ? 255 : 0);
  }
  WritePng("atlas.png", 4, 4, rgba);
  engine.Write("Pictures.xml", R"(<pictures>
    <picture name="ui/blue" texture="atlas" rect="0,0,1,1" border="0,1,0,1"/>
    <picture name="ui/lost" texture="nowhere" rect="0,0,1,1"/>
  </pictures>)");
  const auto blue = Assets::Load<Picture>("ui/blue");
  ASSERT_TRUE(blue);
  EXPECT_EQ(blue->name, "blue");
  EXPECT_EQ(blue->size, Vector2(1, 1));
  EXPECT_EQ(blue->border, Vector4(0, 1, 0, 1));
  Batch batch;
  batch.SetView(Pixels);
  // The rect counts from the lower left, where the atlas is blue. Loaded by its own name, the
  // texture serves as one whole picture, and its upper half shows red and green in row 9.
  batch.Quad(blue.get(), nullptr, Matrix(1), {{0, 0}, {5, 10}}, {});
  batch.Quad(Assets::Load<Picture>("atlas").get(), nullptr, Matrix(1), {{10, 0}, {20, 10}}, {});
  batch.Flush();
  EXPECT_EQ(Row(9), "bbbbb-----rrrrrggggg");

  EXPECT_FALSE(Assets::Load<Picture>("ui/lost"));
  EXPECT_TRUE(engine.Logged("ui/lost: there is no texture nowhere"));
  // An unknown name gives null without a word in the log, unlike a picture whose texture is
  // missing.
  EXPECT_FALSE(Assets::Load<Picture>("ui/none"));
  EXPECT_TRUE(engine.m_Log.empty());
}

TEST_F(RenderTest, ParticlesFlyAndEnd) {
  PutCamera();
  WritePng("dot.png", 1, 1, std::array<uint8_t, 4>{255, 255, 255, 255});
  engine.Write("Spark.xml", R"(<object name="Spark">
    <Particles picture="dot" burst="1" duration="0.2" life="0.55,0.55" speed="10,10" direction="0" size="200,200"
               endColor="1,1,1,1"/>
  </object>)");
  const auto file = Assets::Load<Template>("Spark");
  ASSERT_TRUE(file) << testing::PrintToString(engine.m_Log);
  Object* spark = file->Instantiate();
  spark->SetPosition({5, 5, 0});  // it begins where it is put after its creation
  auto* particles = spark->TryGet<Particles>();
  // Born in this frame, the particle still stands at 5 and covers the pixels 4 and 5.
  engine.Frames(1, 0.1f);
  EXPECT_EQ(Row(5), "----ww--------------");
  // A particle that has left does not follow its source: it flies on from 5 to 9, four frames of
  // 0.1 seconds at 10 units a second.
  spark->SetPosition({0, 0, 0});
  engine.Frames(4, 0.1f);
  EXPECT_EQ(Row(5), "--------ww----------");
  // Without simulation speed the particle does not age, so 0.9 seconds go by and it still lives.
  // The two frames after that take it past its life of 0.55.
  particles->m_SimulationSpeed = 0;
  engine.Frames(9, 0.1f);
  EXPECT_TRUE(particles->IsPlaying());
  particles->m_SimulationSpeed = 1;
  engine.Frames(2, 0.1f);
  EXPECT_FALSE(particles->IsPlaying());
  EXPECT_EQ(Row(5), "--------------------");
  particles->Play();
  engine.Frames(1, 0.1f);
  EXPECT_TRUE(particles->IsPlaying());

  engine.Write("Stream.xml", R"(<object name="Stream" position="3.5,5.5">
    <Particles picture="dot" loop="true" rate="40" duration="0.1" life="0.24,0.24" speed="40,40" direction="0"
               size="100,100" endColor="1,1,1,1"/>
  </object>)");
  // Four particles are born in each frame of 0.1 seconds. They must start at their own moments,
  // 0.025 seconds or one unit apart, or they would lie upon each other. With a life of 0.24 ten of
  // them are under way, from 3.5 to 12.5.
  Assets::Load<Template>("Stream")->Instantiate();
  engine.Frames(8, 0.1f);
  EXPECT_EQ(Row(5), "---wwwwwwwwww-------") << "long frames leave no gaps";
}
