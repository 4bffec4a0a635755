/*
 * Exercises the shared helpers of the game core inside a running test game: events, logging,
 * single instances, pools, background loading, script lists, stored records, saves, tables, text
 * sums and camera capture. The tests share the Kit fixture, which starts its own game in
 * EGameState_Exit. A test writes the assets it needs into that game first, then calls the helper
 * and steps frames by hand where the result arrives later. Much of the state sits in singletons
 * and user files rather than in the fixture, so the order of calls within a test matters.
 */
#include <gmock/gmock.h>

#include "engine/render/Camera.h"
#include "engine/scene/files/Template.h"
#include "engine/window/Window.h"
#include "game/core/CSVReader.h"
#include "game/core/ResourceMgr.h"
#include "game/core/kit/LogManager.h"
#include "game/core/kit/PoolMgr.h"
#include "game/core/kit/SingletonMono.h"
#include "game/core/kit/ToolBoxEx.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptList.h"
#include "tests/support/TestGame.h"

using testing::ElementsAre;

namespace {

struct Sexton : SingletonMono<Sexton> {};
COMPONENT(Sexton);

// The default values double as the answer for a missing record: loading an unknown key gives
// "nobody" with 0 points.
struct Score {
  std::string who = "nobody";
  int points = 0;
  void Fields(auto& f) {
    f("who", who);
    f("points", points);
  }
};

struct Kit : testing::Test {
  TestGame game{EGameState_Exit};
};

TEST_F(Kit, AHandlerIsTheSameThroughAnyPointerToItsObject) {
  struct Bell {
    void Ring() { ++rung; }
    int rung = 0;
  };
  struct Handbell : Bell {
  } bell;
  Event<> event;
  event.Add(&bell, &Bell::Ring);
  // Added through a Handbell pointer and removed through a Bell pointer. If the two didn't count
  // as the same handler, the removal would miss and rung would be 1.
  event.Remove(static_cast<Bell*>(&bell), &Bell::Ring);
  event();
  EXPECT_EQ(bell.rung, 0);
}

TEST_F(Kit, LinesThatWereHeldBackFollowOneAFrame) {
  game.m_Log.clear();
  LogManager::Instance().Init();
  Log::Info("a");
  Log::Warning("b");
  Log::Error("c");
  game.Frames(2);
  EXPECT_THAT(game.m_Log, ElementsAre("c"));
  LogManager::Instance().SetEnable(true);
  Log::Info("d");
  game.Frames(2);
  // Held a comes before the new d, but held b only after it, so SetEnable can't have released both
  // at once.
  EXPECT_THAT(game.m_Log, ElementsAre("c", "a", "d", "b"));
  LogManager::DestroyInstance();
  Log::Info("e");
  EXPECT_EQ(game.m_Log.back(), "e");
}

TEST_F(Kit, ASingleComponentIsMadeOnce) {
  const Sexton& first = Sexton::Instance();
  EXPECT_EQ(&first, &Sexton::Instance());
  EXPECT_THAT(first.Self().Path(), testing::MatchesRegex("SingletonMono/_.*Sexton"));
}

TEST_F(Kit, APoolHandsOutWhatWaitsBeforeItMakesMore) {
  game.Write("Leaf.xml", "<object name='Leaf'/>");
  const auto leaf = Assets::Load<Template>("Leaf");
  auto& pools = PoolMgr::Instance();
  // Fill leaves one leaf waiting, which the first Spawn takes, so the second has to make another.
  // Switching the first off makes it available again, and the third Spawn returns it. That is why
  // the pool ends with 2 children and not 3.
  pools.Fill(*leaf, 1, "Leaves");
  const Ref<Object> first = &pools.Spawn(*leaf, "Leaves");
  EXPECT_NE(&pools.Spawn(*leaf, "Leaves"), first.Get());
  first->SetActive(false);
  EXPECT_EQ(&pools.Spawn(*leaf, "Leaves"), first.Get());
  EXPECT_EQ(pools.CreatePool("Leaves").Children().size(), 2u);
  pools.DestroyPool("Leaves");
  EXPECT_FALSE(first);
}

TEST_F(Kit, ALoadInTheBackgroundFallsBackOnItsTemplate) {
  game.Write("Actor/Spare.xml", "<object name='Spare'/>");
  std::string name;
  ResourceMgr::Instance().LoadAsyn<Template>(ResourceType::Actor, "Missing", "Spare",
                                             {this, [&](std::shared_ptr<Template> got) { name = got->Root().Name(); }});
  // The callback writes to name only in a later frame, so name has to outlive these frames.
  game.Frames(3);
  EXPECT_EQ(name, "Spare");
}

TEST_F(Kit, AScriptGoesOnWhereItsDialogueCloses) {
  ScriptList list;
  list.AddText("playDialog(a)->playDialog(b)->closeDialog()->wait(1)");
  list.DialogClose();
  // Positions count from 0, so 2 is closeDialog() and the second close ends at 3, wait(1).
  EXPECT_EQ(list.Pos(), 2);
  list.DialogItemEnd();
  list.DialogClose();
  EXPECT_EQ(list.Pos(), 3);
}

TEST_F(Kit, RecordsAreKeptUnderAnyKey) {
  ToolBoxEx::SaveData("../best", Score{"阿萤", 12});
  EXPECT_EQ(ToolBoxEx::LoadData<Score>("../best").who, "阿萤");
  EXPECT_EQ(ToolBoxEx::LoadData<Score>("best").who, "nobody");
  ToolBoxEx::ClearData("../best");
  EXPECT_EQ(ToolBoxEx::LoadData<Score>("../best").points, 0);
}

TEST_F(Kit, SavesThatComeWithTheGameNeverReplaceThePlayers) {
  const auto slot = Files::UserFolder() / "Save/testSave_1.xml";
  game.Write("Save/testSave_1.xml", "<Config/>");
  // Clears the player's saves, so that the first Save3 finds the slot empty and fills it from the
  // game's copy.
  GameSaveMgr::Instance().RemoveAll();
  GameSaveMgr::Save3();
  EXPECT_EQ(Files::Read(slot), "<Config/>");
  ASSERT_TRUE(ToolBoxEx::CreateFile(slot, "hers"));
  GameSaveMgr::Save3();
  // CreateFile ends the text with a newline, hence "hers\n".
  EXPECT_EQ(Files::Read(slot), "hers\n");
}

TEST_F(Kit, RowsAreFoundByTheirFirstCell) {
  const CSVReader csv("a,b,c\nlamp,1\n,\nboat,2,3\n");
  EXPECT_EQ(csv.MaxCol(), 3);
  // The row holding only a comma still counts: a is 0, lamp 1, the blank row 2 and boat 3. "2"
  // stands in a second cell, so it isn't found.
  EXPECT_EQ(csv.GetRowIndex("boat"), 3);
  EXPECT_EQ(csv.GetRowIndex("2"), -1);
}

TEST_F(Kit, TextsAreSummedAndQuoted) {
  EXPECT_EQ(ToolBoxEx::MD32("abc"), "900150983cd24fb0d6963f7d28e17f72");
  // The short form is characters 8 to 23 of the long one.
  EXPECT_EQ(ToolBoxEx::MD16("abc"), "3cd24fb0d6963f7d");
  EXPECT_EQ(ToolBoxEx::HashtableToJson({{"a", "say \"灯\"\n"}, {"b", ""}}),
            R"({"a":"say \u0022灯\u0022\u000a","b":""})");
}

TEST_F(Kit, ACameraIsCapturedAndDrawsToTheScreenAgain) {
  ASSERT_TRUE(Window::Open({.title = "capture", .size = {32, 18}, .offscreen = true}));
  Camera* camera = Object::Create("camera")->Add<Camera>();
  ToolBoxEx::CaptureCamera(camera);
  game.Frames(3);
  Window::Close();
  // A missing file becomes an empty string here, which fails the comparison instead of breaking
  // the test.
  EXPECT_THAT(Files::Read(Files::UserFolder() / "0.png").value_or(""), testing::StartsWith("\x89PNG"));
  EXPECT_FALSE(camera->m_Target);
}

}
