/*
 * Plays a tiny film made in memory and reads its pictures back from the graphics card to see which
 * one is showing. The fixture writes the film, loads it as a clip and counts the Prepared calls;
 * the test opens the window itself before it prepares the player. Time passes only through
 * engine.Frames, so the picture due at each check is known.
 */
#include <epoxy/gl.h>
#include <gmock/gmock.h>

#include "engine/scene/Object.h"
#include "engine/scene/files/Assets.h"
#include "engine/video/VideoPlayer.h"
#include "engine/window/Window.h"
#include "tests/support/TestEngine.h"

namespace {

/// A film of grey pictures, ten a second, whose upper half is black.
class VideoTest : public testing::Test {
 protected:
  VideoTest() {
    // Each 16x16 picture has 256 bytes of brightness, half of them 16, which is black in video
    // range, and 2 * 256 bytes of colour at the neutral 128.
    std::string film = "YUV4MPEG2 W16 H16 F10:1 Ip C444\n";
    for (const int grey : {60, 120, 180})
      film += "FRAME\n" + std::string(128, char(16)) + std::string(128, char(grey)) + std::string(512, char(128));
    engine.Write("film.mp4", film);  // what is in a file counts, not its name
    m_Player = Object::Create("film")->Add<VideoPlayer>();
    m_Player->m_Clip = Assets::Load<VideoClip>("film");
    m_Player->Prepared.Add(this, &VideoTest::Note);
  }
  // This body runs before the members are destroyed, so the window closes while the engine still
  // lives.
  ~VideoTest() { Window::Close(); }
  void Note() { ++m_Prepared; }

  /// How bright the texture is now in its lower half.
  int Grey() {
    std::array<uint8_t, 16 * 16 * 4> pixels;
    m_Player->Picture()->Bind(0);
    unsigned frame;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    // Bind leaves the texture bound, so its handle can be asked from OpenGL and attached to a
    // framebuffer for reading.
    int handle;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &handle);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, unsigned(handle), 0);
    glReadPixels(0, 0, 16, 16, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glDeleteFramebuffers(1, &frame);
    // Row 0 is the lower edge of the picture and row 15 lies in the black upper half, so a flipped
    // picture fails here.
    EXPECT_LT(pixels[15 * 16 * 4], 10);
    EXPECT_EQ(pixels[3], 255);
    return pixels[0];
  }

  TestEngine engine;
  VideoPlayer* m_Player;
  int m_Prepared = 0;
};

}

TEST_F(VideoTest, PlaysIntoATexture) {
  ASSERT_TRUE(Window::Open({.title = "test", .size = {20, 10}}));
  m_Player->Prepare();
  EXPECT_EQ(m_Prepared, 0);
  EXPECT_FALSE(m_Player->IsPrepared());
  engine.Frames(10);
  EXPECT_EQ(m_Prepared, 1);
  ASSERT_TRUE(m_Player->IsPrepared());
  EXPECT_FALSE(m_Player->IsPlaying());
  // Video range 16 to 235 is stretched to 0 to 255: 60 becomes 51, 120 becomes 121 and 180 becomes
  // 190.
  const int first = (60 - 16) * 255 / 219, second = (120 - 16) * 255 / 219, third = (180 - 16) * 255 / 219;
  EXPECT_NEAR(Grey(), first, 2);

  m_Player->Play();
  // A picture lasts six frames. Three frames reach the middle of the first, and steps of six then
  // stay clear of the changes; after 19 frames the 18 of the film are over.
  engine.Frames(3);
  EXPECT_NEAR(Grey(), first, 2);
  engine.Frames(6);
  EXPECT_NEAR(Grey(), second, 2);
  engine.Frames(6);
  EXPECT_NEAR(Grey(), third, 2);
  EXPECT_TRUE(m_Player->IsPlaying());
  engine.Frames(4);
  EXPECT_FALSE(m_Player->IsPlaying());
  EXPECT_NEAR(Grey(), third, 2);

  m_Player->m_Loop = true;
  m_Player->Play();
  engine.Frames(18 + 3);
  EXPECT_TRUE(m_Player->IsPlaying());
  EXPECT_NEAR(Grey(), first, 2);
  m_Player->Self().SetActive(false);
  EXPECT_FALSE(m_Player->IsPlaying());
}

TEST_F(VideoTest, WhatIsNoFilmIsNamedAndNeverPlays) {
  engine.Write("text.mp4", "no film");
  m_Player->m_Clip = Assets::Load<VideoClip>("text");
  m_Player->Play();
  engine.Frames(2);
  EXPECT_TRUE(engine.Logged("text.mp4 is no film"));
  EXPECT_FALSE(m_Player->IsPlaying());
  EXPECT_EQ(m_Prepared, 0);
}
