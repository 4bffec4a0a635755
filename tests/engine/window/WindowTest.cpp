/*
 * Checks the window through what reaches the screen: the picture kept at the end of a game, the
 * margins of a narrow window, the kind of OpenGL, and the change to a new context. The fixture
 * opens a window of 320x200 for each test and closes it afterwards. Events are pushed into SDL's
 * queue and take effect when engine.Frames runs.
 */
#include "engine/window/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <gmock/gmock.h>
#include <stb_image.h>

#include "engine/input/Input.h"
#include "engine/render/pictures/DrawnTexture.h"
#include "tests/support/TestEngine.h"

namespace {

struct WindowTest : testing::Test {
  TestEngine engine;
  WindowTest() { EXPECT_TRUE(Window::Open({.title = "test", .size = {320, 200}})); }
  ~WindowTest() { Window::Close(); }
};

}

TEST_F(WindowTest, LastPictureOfAGameIsKept) {
  Window::SetSize({400, 300});
  engine.Frames(1);
  EXPECT_EQ(Window::Size(), Vector2(400, 300));
  EXPECT_FALSE(Window::SaveLastPicture(engine.Folder() / "early.png")) << "the game goes on";

  glClearColor(1, 0.5f, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  glEnable(GL_SCISSOR_TEST);
  // OpenGL counts rows from below, so this strip is the lowest ten rows, which come last in the
  // saved file.
  glScissor(0, 0, 400, 10);
  glClearColor(0, 0, 1, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
  // The game must be quitting when Show runs; the same save was refused above while it went on.
  Engine::Quit();
  Window::Show();
  const auto file = engine.Folder() / "shots" / "last.png";
  ASSERT_TRUE(Window::SaveLastPicture(file));

  int width = 0, height = 0, channels = 0;
  stbi_set_flip_vertically_on_load(false);  // textures are read the other way round
  stbi_uc* pixels = stbi_load(file.c_str(), &width, &height, &channels, 4);
  ASSERT_TRUE(pixels);
  EXPECT_EQ(Vector2(width, height), Vector2(400, 300));
  // Four channels were asked for, so a pixel takes four bytes whatever the file holds, and rows
  // run from the top.
  auto pixel = [&](int x, int y) {
    return Vector3(pixels[4 * (y * width + x)], pixels[4 * (y * width + x) + 1], pixels[4 * (y * width + x) + 2]);
  };
  EXPECT_EQ(pixel(399, 0), Vector3(255, 128, 0));
  EXPECT_EQ(pixel(399, 299), Vector3(0, 0, 255)) << "the lower edge stands last";
  EXPECT_EQ(pixels[3], 255) << "a picture of the screen has no holes";
  stbi_image_free(pixels);
}

TEST_F(WindowTest, ANarrowWindowShowsItsPictureInTheMiddleAndNothingAboveAndBelow) {
  Window::SetSize({80, 100});
  // A picture 60 high in a window 100 high leaves (100 - 60) / 2 = 20 rows above and below, so the
  // mouse at y 50 is at 30 on the picture.
  EXPECT_EQ(Window::Size(), Vector2(80, 60));
  EXPECT_EQ(Window::WholeSize(), Vector2(80, 100));
  // Puts the pointer elsewhere first, so that the position checked below can only come from the
  // SDL event.
  Input::Point({PointerEvent::Kind::Move, 0, {0, 0}});
  engine.Frames(1);
  SDL_Event mouse{};
  mouse.type = SDL_MOUSEMOTION;
  mouse.motion.x = 40;
  mouse.motion.y = 50;
  SDL_PushEvent(&mouse);
  engine.Frames(1);
  EXPECT_EQ(Input::Pointers().back().position, Vector2(40, 30)) << "on the picture";

  DrawnTexture::BeginWindow();
  DrawnTexture::Clear({1, 0, 0, 1});
  Engine::Quit();
  Window::Show();
  // The red byte in the middle column of a row of the whole window; rows 20 to 79 hold the
  // picture.
  const auto red = [](int y) { return int(Window::LastPixels()[size_t(4 * (80 * y + 40))]); };
  EXPECT_THAT((std::array{red(0), red(19), red(20), red(79), red(80), red(99)}),
              testing::ElementsAre(0, 0, 255, 255, 0, 0));
}

TEST_F(WindowTest, DrawsWithOpenGLES) { EXPECT_FALSE(epoxy_is_desktop_gl()); }

TEST_F(WindowTest, GameGoesOnWithANewContextWhenItLosesTheOld) {
  const int before = Window::Context();
  SDL_Event event{};
  // Stands in for a real loss of the context. The version can be read only with a context current,
  // so it shows that the new one is in use.
  event.type = SDL_RENDER_DEVICE_RESET;
  SDL_PushEvent(&event);
  engine.Frames(2);
  EXPECT_GT(Window::Context(), before);
  EXPECT_TRUE(glGetString(GL_VERSION));
  EXPECT_FALSE(Engine::Quitting());
}
