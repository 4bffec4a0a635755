#pragma once
#include <epoxy/gl.h>

#include "engine/scene/files/Template.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/PlayerTest.h"

/// The heroine in a place, scripts to stage it with, and a small screen to look at.
class StageTest : public PlayerTest {
 protected:
  static constexpr int Width = 192, Height = 108;
  /// Rows from below; 0 to 255.
  struct Screen {
    std::vector<uint8_t> rgba = std::vector<uint8_t>(Width * Height * 4);
    glm::ivec3 At(int x, int y) const {
      const uint8_t* pixel = &rgba[size_t(y * Width + x) * 4];
      return {pixel[0], pixel[1], pixel[2]};
    }
    int Light(int x, int y) const { return At(x, y).r + At(x, y).g + At(x, y).b; }
  };

  ~StageTest() override { Window::Close(); }

  /// From the first look on, every frame is drawn.
  Screen Look() {
    if (!Window::IsOpen()) Window::Open({.title = "test", .size = {Width, Height}, .offscreen = true});
    game.Frames(1);
    Screen screen;
    glReadPixels(0, 0, Width, Height, GL_RGBA, GL_UNSIGNED_BYTE, screen.rgba.data());
    return screen;
  }

  void BeginIn(std::string_view levelAndPart) {
    game.Restart(EGameState_CG, {"--level=" + std::string(levelAndPart)});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(3);
  }
  /// Adds a template of this text to the scene.
  Object& Place(const std::string& text, Object* parent = nullptr);

  static bool Script(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }
  static void Scene(const std::string& lines) { ScriptMgr::Instance().RunScriptByJudgeString(lines); }
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static Object& Lens() { return *ImageEffectMgr::EffectCamera(); }
  /// Whether an error with this text was logged. All errors so far are forgiven.
  bool Complained(std::string_view text) {
    return std::ranges::any_of(std::exchange(game.m_Errors, {}),
                               [&](const std::string& line) { return line.find(text) != line.npos; });
  }

 private:
  int m_Placed = 0;
};

inline Object& StageTest::Place(const std::string& text, Object* parent) {
  const std::string path = fmt::format("Placed{}", ++m_Placed);
  game.Write(path + ".xml", text);
  const auto made = Assets::Load<Template>(path);
  if (!made) throw std::runtime_error(game.m_Errors.back());
  return *made->Instantiate(parent);
}
