/*
 * Measures the most draw calls a frame needs in two heavy situations, a crowded fight under screen
 * effects and the pages of the menu, and holds both to one limit. A test first brings the game
 * into a level, then opens a window without a screen, and then runs frames while keeping the
 * highest count that Drawing reports. BeginIn() resets the list of fighters, so it has to come
 * before CallTwoOfEachKind().
 */
#include <epoxy/gl.h>

#include "engine/render/Drawing.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/Monster.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/MenuPage.h"
#include "tests/support/PlayerTest.h"

namespace {

constexpr int MostCalls = 30;  // to the graphics card in a frame

class DrawCalls : public PlayerTest {
 protected:
  ~DrawCalls() override { Window::Close(); }

  void BeginIn(std::string_view place) {
    game.Restart(EGameState_CG, {fmt::format("--level={}", place)});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(3);
    game.LeaveOutTheStory();
    game.Run(1);
    m_Fighters = {MyPlayer::Instance()};
  }
  /// All but the pixels.
  static void BeginToDraw() {
    ASSERT_TRUE(Window::Open({.title = "test", .offscreen = true}));
    // Needs the context of the window just opened. Calls are still issued and counted, but OpenGL
    // drops their primitives before any pixel is filled.
    glEnable(GL_RASTERIZER_DISCARD);
  }
  // Twelve monsters with the IDs 901 to 912, two of each of the six kinds, at 1.5 and 2.5 to her
  // right.
  void CallTwoOfEachKind() {
    int id = 900;
    for (const char* kind : {"QJSwordman", "QJShieldMan", "QJCrossbowMan", "QJBigSwordman", "SummonSoul", "HealSoul"})
      for (const float away : {1.5f, 2.5f}) {
        const Vector3 place = MyPlayer::Instance()->Postion() + Vector3(away, 0.5f, 0);
        const auto* data = BaseDataMananger::Instance().GetCharacterData(kind);
        m_Fighters.push_back(Monster::CreateMonsterTemp(++id, data, place, false));
      }
    game.Frames(2);
  }

  /// Nobody dies meanwhile.
  int MostWithin(int frames) {
    int most = 0;
    for (int frame = 0; frame < frames; ++frame) {
      // Refilled before each frame, since a death would thin out the crowd and lower the count.
      for (const auto& fighter : m_Fighters) fighter->Property()->addCurHPToMax();
      game.Frames(1);
      most = std::max(most, Drawing::Counts().calls);
    }
    return most;
  }
  int MostInAFight() {
    int most = 0;
    // Three attacks of four blows, each 4 frames held and 16 released, make 240 frames. The
    // release lets the next blow count as a new press.
    for (const Action attack : {Action::Attack, Action::SpeacilAttack, Action::BowAttack})
      for (int blow = 0; blow < 4; ++blow) {
        CheckKeyboardInput::Instance().MobileKeyDownTrigger(attack);
        most = std::max(most, MostWithin(4));
        CheckKeyboardInput::Instance().MobileKeyUpTrigger(attack);
        most = std::max(most, MostWithin(16));
      }
    return most;
  }

  std::vector<Ref<Character>> m_Fighters;
};

}

/// Worse than anything on her way: in the rain, and with the touch controls.
TEST_F(DrawCalls, AreFewInACrowdUnderScreenEffects) {
  BeginIn("1,3");
  CallTwoOfEachKind();
  BeginToDraw();
  TakeUp(Hand::Touch);
  const int calm = MostWithin(1);
  ImageEffectMgr::Instance().PlayBloom(1, 0, 60, 0, false);
  ImageEffectMgr::Instance().PlayRadialBlur(0.5f, 0.5f, 0.1f, 1, 1, 0, 60, 0, false);
  const int most = MostInAFight();
  // Shows that the effects and the fight were really drawn; without it the limit could be kept by
  // drawing nothing more.
  EXPECT_GT(most, calm);
  EXPECT_LE(most, MostCalls);
}

TEST_F(DrawCalls, AreFewOnEveryTabOfTheMenu) {
  BeginIn("1,2");
  // Every tab is opened first, so that pressing Tab can reach them all.
  for (int tab = 0; tab < int(MenuFunction::Max); ++tab) MyPlayer::Instance()->SetMenuFuntion(tab, true);
  Do(Action::Property);
  BeginToDraw();
  for (int page = 0; page <= int(MenuFunction::Max); ++page) {  // that of runes has two
    Do(Action::Tab);
    const std::string name = Page<MenuPage>(UIPage::MenuPage).CurTab();
    EXPECT_LE(MostWithin(5), MostCalls) << name;
  }
}
