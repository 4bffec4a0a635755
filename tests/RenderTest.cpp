/*
 * Draws quads through Batch into a small window and reads the pixels back, which checks both the
 * picture and the number of draw calls. Row turns a line of pixels into letters, and Pixels makes
 * a unit a pixel, so the corners of a quad can be found again in the string. The last test uses
 * each shader once and expects the log to stay empty.
 */
#include <epoxy/gl.h>
#include <gmock/gmock.h>

#include "engine/input/Window.h"
#include "engine/render/Batch.h"
#include "engine/render/Picture.h"
#include "engine/scene/Assets.h"
#include "tests/support/TestEngine.h"

namespace {

/// An engine with a window of 20 × 10 pixels that nobody sees.
class RenderTest : public testing::Test {
 protected:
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
      // Red counts 1, green 2 and blue 4: red with green gives 3, the y, and black gives 0, the
      // dash.
      row += "-rgybmcw"[(c[0] > 128) + 2 * (c[1] > 128) + 4 * (c[2] > 128)];
    }
    return row;
  }

  TestEngine engine;
};

// From 0,0 at the lower left to 20,10.
const Matrix Pixels = {{0.1f, 0, 0, 0}, {0, 0.2f, 0, 0}, {0, 0, 1, 0}, {-1, -1, 0, 1}};
constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

}

TEST_F(RenderTest, BatchJoinsWhatBelongsTogether) {
  auto texture = std::make_shared<Texture>(2, 1);
  texture->Write(0, 0, 2, 1, std::array<uint8_t, 8>{255, 0, 0, 255, 0, 255, 0, 255}.data());
  const Picture left{"left", texture, {{0, 0}, {0.5f, 1}}, {1, 1}},
      right{"right", texture, {{0.5f, 0}, {1, 1}}, {1, 1}};

  Batch batch;
  batch.SetView(Pixels);
  batch.Quad(&left, nullptr, Matrix(1), {{0, 0}, {5, 10}}, {});
  batch.Quad(&right, nullptr, Matrix(1), {{5, 0}, {10, 10}}, {});
  // The 1 at the end makes it add: red on the green already there gives the yy at pixels 8 and 9,
  // within the same call.
  batch.Quad(&left, nullptr, Matrix(1), {{8, 0}, {10, 10}}, {}, 1);
  // A material with nothing set must join the same call as no material.
  const Material same;
  batch.Quad(&right, &same, Matrix(1), {{12, 0}, {14, 10}}, {});
  batch.Flush();
  EXPECT_EQ(batch.TakeCounts().calls, 1);
  EXPECT_EQ(Row(5), "rrrrrgggyy--gg------");

  Material lit;
  // Blue added to the green picture gives the c at pixels 0 to 4. The unknown name after it must
  // change nothing.
  lit.Set("_AddColor", Blue);
  lit.Set("_NoSuchThing", 3.0f);
  batch.Quad(&right, &lit, Matrix(1), {{0, 0}, {5, 10}}, {});
  // The blue quad fills the window, but the clip leaves pixels 14 and 15 of rows 0 to 4, so row 4
  // shows bb and row 5 doesn't.
  const Bounds clip{{14, 0}, {16, 5}};
  batch.SetClip(&clip);
  batch.Quad(nullptr, nullptr, Matrix(1), {{0, 0}, {20, 10}}, Blue);
  batch.SetClip(nullptr);
  batch.Flush();
  // One call for lit, one for the clipped quad. Nothing was cleared, so the rest of the rows is
  // still from the first flush.
  EXPECT_EQ(batch.TakeCounts().calls, 2);
  EXPECT_EQ(Row(4), "cccccgggyy--ggbb----");
  EXPECT_EQ(Row(5), "cccccgggyy--gg------");
}

TEST_F(RenderTest, EveryShaderIsWellWritten) {
  Shader::Ordinary();
  for (const Shader* shader : Shader::All()) {
    shader->Use(Material(*shader).Values(), Matrix(1));
    EXPECT_THAT(engine.m_Log, testing::IsEmpty()) << shader->Name();
  }
}
