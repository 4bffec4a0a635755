/*
 * Checks that writings lying in the levels can be taken and read, and that a fight keeps them
 * shut. The first test lays out one scroll of its own and switches the fight on and off around the
 * key H. The second starts the real levels one after another, sets the heroine down at each
 * writing and follows it from the ground to LiteratureMgr and the menu.
 */
#include "engine/scene/files/Template.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "tests/support/MenuTabs.h"
#include "tests/support/bot/Bot.h"

using WritingsInTheWorld = PlayerTest;

TEST_F(WritingsInTheWorld, WaitForTheEndOfAFight) {
  BeginInPlay(R"xml(<object name="NewInteractFactory"><NewInteractFactory/>
    <object name="Letter" template="Things/Scroll"><PackageBoxInteractObject ID="280" Script="showReadText(Lit_1,Lit_1_Text)"/></object>
  </object>)xml");
  const auto isBubbleSeen = [] { return Object::Find("Bubble") != nullptr; };
  EXPECT_TRUE(isBubbleSeen());
  EnemyMgr::Instance().SetInFight(true);
  Press({Key::H});
  EXPECT_FALSE(isBubbleSeen());
  EXPECT_FALSE(Shown(UIPage::ReadLiterature));
  EXPECT_TRUE(Shown(UIPage::ShowTipsPage));

  EnemyMgr::Instance().SetInFight(false);
  Press({Key::H});
  EXPECT_TRUE(Shown(UIPage::ReadLiterature));
  // Nothing is pressed after this, so the start of the fight itself must close the page.
  EnemyMgr::Instance().SetInFight(true);  // somebody finds her as she reads
  EXPECT_FALSE(Shown(UIPage::ReadLiterature));
  EnemyMgr::Instance().SetInFight(false);
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(WritingsInTheWorld, EachLiesOnTheGroundAndCanBeReadOnceItIsTaken) {
  struct Find {
    const char *place, *object;
    int text;
  };
  for (const auto& [place, object, text] : {Find{"--level=1,1", "FirstLetter", 1},
                                            {"--level=1,2", "Essay", 4},
                                            {"--level=1,3", "Primer", 7},
                                            {"--level=2,1", "Tale", 5},
                                            {"--level=2,2", "Secret", 6},
                                            {"--level=2,3", "SecondLetter", 2},
                                            {"--level=3,2", "LastLetter", 3}}) {
    SCOPED_TRACE(object);
    game.Restart(EGameState_CG, {place});
    // An ASSERT leaves the whole test, so the places after a level that fails to start are not
    // tried.
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    Bot bot(game);
    bot.Arrive();
    const auto& level = LevelMgr::Instance();
    // The spot is read from the level's template, not from the running scene, so it does not
    // depend on what has happened there since the start. It is a local position used as a place in
    // the scene, which fits only while the parents add no offset.
    const Vector3 spot = Assets::Load<Template>(fmt::format("ScenePart/{}/Part_{}", level.m_Level, level.m_Part))
                             ->Root()
                             .Child("NewInteractFactory")
                             .Child(object)
                             .LocalPosition();
    // She is let go 0.3 above the spot and must end within 0.2 of it, so she has to fall, and the
    // ground has to be close to where the writing lies.
    MyPlayer::Instance()->SetPostion(spot + Vector3(0, 0.3f, 0));
    bot.Wait(0.5f);
    EXPECT_NEAR(Bot::She().y, spot.y, 0.2);
    Press({Key::H});
    Shot(object);
    EXPECT_TRUE(LiteratureMgr::Instance().GetLiteratureInfo(text)->m_isGet);
    EXPECT_TRUE(Shown(UIPage::ReadLiterature));
    EXPECT_TRUE(LiteratureMgr::Instance().GetLiteratureInfo(text)->m_isRead);
    EXPECT_TRUE(MyPlayer::Instance()->MenuFunctions()[size_t(MenuFunction::Literacture)])
        << "the menu has a page for it";
  }
}
