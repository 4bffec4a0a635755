/*
 * Checks the menu's skill page, the preview in which a copy of the heroine performs a move, and
 * the writing and reading of films. MovesPage first puts the game into play; its tests then open
 * the "Skill" tab, work it by taps and actions, and judge it by what its widgets show. The last
 * test needs only a bare TestEngine and passes a film from VideoWriter to VideoReader through a
 * file.
 */
#include "game/progression/pages/SkillPage.h"

#include <regex>

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "engine/video/VideoWriter.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/devtools/MoveDemo.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/SkillList.h"
#include "game/progression/pages/previews/PlayAformBySpine.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/prompts/KeyPrompt.h"
#include "tests/support/MenuTabs.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MovesPage : public PlayerTest {
 protected:
  MovesPage() { BeginInPlay(); }
  static bool Lists(const std::string& weapon) { return Widget("SkillPage/infoPanel/SkillList/" + weapon).Active(); }

  /// By the names of their keys, as they come.
  static std::string ShownKeys(const std::string& weapon) {
    std::string keys;
    const InputMapData& map = BaseDataMananger::Instance().InputMapData();
    for (const KeyPrompt* key : Widget("SkillPage/infoPanel/Bottom/SkillIconList/" + weapon).GetAllBelow<KeyPrompt>())
      keys += ToText(std::get<Key>(map.GetKeyByFunType(key->Action(), false))) + " ";
    return keys;
  }
};

}

TEST_F(MovesPage, EveryMoveHasItsFilmItsKeysAndItsWordsInBothLanguages) {
  const auto demos = MoveDemo::All();
  // Each film is a single picture: 2 x 2 points in three full planes take the 12 bytes after
  // FRAME. They are written before the tab opens, so that each demo has a film to play.
  for (const MoveDemo& demo : demos)
    game.Write("SkillAni/" + demo.Name + ".mp4", "YUV4MPEG2 W2 H2 F10:1 C444\nFRAME\n123456789012");
  OpenTab(*this, "Skill");
  for (const auto language : {LocalSymbolData::Language::English, LocalSymbolData::Language::Chinese}) {
    UIManager::Instance().SetLanguage(language);
    size_t number = 0;
    for (const WeaponType weapon : {WeaponType::DualBlade, WeaponType::GreatSword, WeaponType::LongBow}) {
      Tap("SkillPage/mainTable/" + ToText(weapon));
      for (const SkillInfo& skill : SkillsOf(weapon)) {
        SCOPED_TRACE(skill.clip);
        const auto& player = Widget("SkillPage/infoPanel/animationVedio").Get<VideoPlayer>();
        ASSERT_TRUE(player.IsPlaying());
        ++number;
        const auto demo = std::ranges::find(demos, skill.clip, &MoveDemo::Name);
        ASSERT_NE(demo, demos.end());
        EXPECT_EQ(player.m_Clip->file.stem(), demo->Name);
        // The numbers are dropped, so "J 12 K 5" becomes "J K ". The added space lets the pattern
        // reach a number at the very end and closes the last key as ShownKeys does. The page may
        // show fewer keys than the demo has, but they must be its first ones.
        EXPECT_THAT(std::regex_replace(demo->Keys + " ", std::regex("[0-9]+ "), ""),
                    testing::StartsWith(ShownKeys(ToText(weapon))));
        EXPECT_EQ(Widget("SkillPage/infoPanel/animationVedio").Get<RawImage>().GetTexture(), player.Picture());
        const std::string detail = BaseDataMananger::Instance().LSData().GetText(skill.Detial());
        EXPECT_EQ(Says("SkillPage/infoPanel/detial"), detail);
        EXPECT_NE(detail, skill.Detial()) << "it has no text";
        EXPECT_THAT(BadTexts(), IsEmpty());
        // Steps to the next skill; the film checked above fits only if the page keeps the order of
        // SkillsOf.
        Do(Action::Down);
      }
    }
    // The search above finds a demo for each move; equal numbers show that no demo is left without
    // a move, as long as none is listed twice.
    EXPECT_EQ(number, demos.size());
  }
}

TEST_F(MovesPage, AWeaponThatSheLacksCannotBeChosen) {
  PackageMgr::Instance().ReduceAmount(ItemID::GreatSword, 1);
  OpenTab(*this, "Skill");
  EXPECT_TRUE(Widget("SkillPage/mainTable/GreatSword/lock").Active());
  Do(Action::Right);
  Tap("SkillPage/mainTable/GreatSword");
  Shot("MovesLocked");
  // The step and the tap leave DualBlade's list in place, and one more step reaches LongBow, so
  // the locked weapon is passed without showing its list.
  EXPECT_TRUE(Lists("DualBlade") && !Lists("GreatSword"));
  Do(Action::Right);
  EXPECT_TRUE(Lists("LongBow") && !Lists("DualBlade"));
}

TEST_F(MovesPage, ItsGuideTakesTheChoiceAwayAndGivesItBack) {
  OpenTab(*this, "Skill");
  auto& page = Page<SkillPage>(UIPage::SkillPage);
  page.EnterGuide(EGuideType::SkillUI);
  Do(Action::Right);
  EXPECT_TRUE(Lists("DualBlade"));
  EXPECT_FALSE(page.Hears(Action::ESC));
  page.EndGuide();
  page.EndGuide();
  // A single step must lead from DualBlade to GreatSword. Had the Right pressed during the guide
  // been saved up, LongBow would show instead.
  Do(Action::Right);
  EXPECT_TRUE(Lists("GreatSword"));
}

TEST_F(MovesPage, ACopyOfHerPerformsAMoveOverAndOverAndLeavesHerAlone) {
  WeaponMgr::Instance().ChangeWeapon(WeaponType::GreatSword);
  OpenTab(*this, "Skill");
  const MyPlayer* she = MyPlayer::Instance();
  const Vector3 place = she->Postion();
  auto preview = std::make_unique<PlayAformBySpine>(Widget("SkillPage"));
  // Returns the names of the clips that begin with "W", looking once a frame at 60 frames to the
  // second, so 7 seconds are 420 looks. A name equal to the last one kept is skipped, so one move
  // repeated many times gives one entry.
  const auto watch = [&](std::vector<int> forms, float seconds) {
    PlayerAttackFormsData::AttackUIData move;
    move.FormsID = std::move(forms);
    preview->Play(move);
    // The empty name lets back() be called before the first clip is found; it is erased at the
    // end.
    std::vector<std::string> clips{""};
    for (int frame = 0; frame < int(seconds * 60); ++frame) {
      game.Frames(1);
      const auto* clip = Object::Find("MCShow(Clone)")->GetBelow<Skeleton>().Clip();
      if (clip && clip->name.starts_with("W") && clip->name != clips.back()) clips.push_back(clip->name);
    }
    clips.erase(clips.begin());
    return clips;
  };
  EXPECT_THAT(watch({}, 5), IsEmpty());
  EXPECT_THAT(watch({1001, 1004}, 7), ElementsAre("W1_atkA", "W1_atkB", "W1_atkA", "W1_atkB"));
  preview->Close();
  EXPECT_THAT(watch({1005, 999999}, 4), ElementsAre("W1_atkC"));

  preview.reset();
  game.Run(4);
  EXPECT_FALSE(Object::Find("MCShow(Clone)"));
  EXPECT_EQ(MyPlayer::Instance(), she);
  EXPECT_EQ(she->Postion(), place);
  EXPECT_EQ(WeaponMgr::Instance().CurWeapon(), WeaponType::GreatSword);
  Do(Action::Cancel);
  EXPECT_TRUE(PlayGoesOn());
}

TEST(Films, WhatIsWrittenCanBePlayedAndAnUnfinishedOneLeavesNoFile) {
  TestEngine engine;
  const auto file = engine.Folder() / "film.mp4";
  const std::vector<uint8_t> picture(32 * 16 * 4, 200);
  // This writer is a temporary, destroyed at the end of the statement without Finish, so neither
  // the film nor its ".part" may remain.
  VideoWriter(file, {32, 16}, 30).Add(picture);
  EXPECT_FALSE(std::filesystem::exists(file) || std::filesystem::exists(file.string() + ".part"));
  EXPECT_THROW(VideoWriter(engine.Folder() / "nowhere/film.mp4", {32, 16}, 30), std::runtime_error);

  VideoWriter writer(file, {32, 16}, 30);
  for (int i = 0; i < 15; ++i) writer.Add(picture);
  writer.Finish();
  VideoReader reader(file);
  EXPECT_EQ(reader.Size(), Vector2(32, 16));
  // 15 pictures at 30 a second last 0.5 seconds. One picture is about 0.033, more than the
  // tolerance, so a lost one is noticed.
  EXPECT_NEAR(reader.Seconds(), 0.5, 0.02);
}
