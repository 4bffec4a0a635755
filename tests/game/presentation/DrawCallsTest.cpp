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

/// Worse than anything on her way: in the rain, with the touch controls, among two monsters of each kind.
class DrawCalls : public PlayerTest {
 protected:
  void SetUp() override {
    game.Restart(EGameState_CG, {"--level=1,3"});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(3);
    game.LeaveOutTheStory();
    int id = 900;
    for (const char* kind : {"QJSwordman", "QJShieldMan", "QJCrossbowMan", "QJBigSwordman", "SummonSoul", "HealSoul"})
      for (const float away : {1.5f, 2.5f})
        m_Fighters.push_back(Monster::CreateMonsterTemp(++id, BaseDataMananger::Instance().GetCharacterData(kind),
                                                        MyPlayer::Instance()->Postion() + Vector3(away, 0.5f, 0), false));
    m_Fighters.push_back(MyPlayer::Instance());
    game.Frames(2);
    ASSERT_TRUE(Window::Open({.title = "test", .offscreen = true}));
    glEnable(GL_RASTERIZER_DISCARD);  // all but the pixels
    TakeUp(Hand::Touch);
  }
  ~DrawCalls() override { Window::Close(); }

  /// Nobody dies meanwhile.
  int MostWithin(int frames) {
    int most = 0;
    for (int frame = 0; frame < frames; ++frame) {
      for (const auto& fighter : m_Fighters) fighter->Property()->addCurHPToMax();
      game.Frames(1);
      most = std::max(most, Drawing::Counts().calls);
    }
    return most;
  }
  int MostInAFight() {
    int most = 0;
    for (const Key attack : {Key::J, Key::K, Key::L})
      for (int blow = 0; blow < 5; ++blow) {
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

TEST_F(DrawCalls, AreFewInACrowdUnderScreenEffects) {
  const int calm = MostWithin(1);
  ImageEffectMgr::Instance().PlayBloom(1, 0, 60, 0, false);
  ImageEffectMgr::Instance().PlayRadialBlur(0.5f, 0.5f, 0.1f, 1, 1, 0, 60, 0, false);
  const int most = MostInAFight();
  fmt::print("fight {} {}\n", calm, most);
  EXPECT_GT(most, calm);
  EXPECT_LE(most, MostCalls);
}

TEST_F(DrawCalls, AreFewOnEveryTabOfTheMenu) {
  for (int tab = 0; tab < int(MenuFunction::Max); ++tab) MyPlayer::Instance()->SetMenuFuntion(tab, true);
  Tap("MainPage/Container/PlayerInfo/propertyButton");
  for (const std::string tab : {"Blood", "Skill", "Map", "Achieve", "Monster", "Literature", "Property"}) {
    Tap("MenuPage/menuButton/" + tab);
    ASSERT_EQ(Page<MenuPage>(UIPage::MenuPage).CurTab(), tab);
    fmt::print("{} {}\n", tab, MostWithin(5));
    EXPECT_LE(MostWithin(5), MostCalls) << tab;
  }
}
