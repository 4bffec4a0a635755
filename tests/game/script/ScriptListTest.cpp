/*
 * Runs script texts through the script manager pass by pass and compares what they did with an
 * expected trace. Commands registered here write to one shared string, tagged with the number of
 * the current pass, so a single comparison shows what ran, when and in which order. The fixture
 * clears that string and the counter, sets up the manager and then steps frames; pass 0 marks work
 * done inside the starting call itself. Further tests cover how text is cut into steps, how lists
 * nest in the tables, and texts damaged at random.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/scene/files/Assets.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptData.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::string s_Trace;  // "1:a 2:b": what was noted in which pass
int s_Pass = 0;

void Trace(const std::string& what) { s_Trace += fmt::format("{}{}:{}", s_Trace.empty() ? "" : " ", s_Pass, what); }

// With a calling object its name comes first, as in "0:Gate a"; without one the text stands alone.
// Returning true lets the list go on.
bool Note(const ScriptCaller& caller, const ScriptParams& param) {
  const auto* object = caller.As<Object>();
  Trace(object ? object->Name() + " " + param.Text(0) : param.Text(0));
  return true;
}
/// Holds from this pass on.
bool From(const ScriptCaller&, const ScriptParams& param) {
  // Noted on each call, so the trace also shows how often a condition was asked.
  Trace("?");
  return s_Pass >= param.Int(0);
}

/// Starts a parallel list that holds this very line twice.
bool Again(const ScriptCaller&, const ScriptParams&) {
  const auto list = ScriptMgr::Instance().CreateScriptList(nullptr);
  // A parallel list runs its steps inside Start(), so again() is entered once more before the
  // first call has returned.
  list->AddText("again()->again()");
  list->SetSequence(false);
  list->Start();
  return true;
}

const bool scriptListTestRegistered = ScriptMgr::Register({{"note", Note}, {"from", From}, {"again", Again}});

/// The scripts of a game without anything else.
class Scripts : public testing::Test {
 protected:
  Scripts() {
    // Both are globals and outlive a test, so what an earlier one noted has to go.
    s_Trace.clear();
    s_Pass = 0;
    Mgr().Init();
  }
  static ScriptMgr& Mgr() { return ScriptMgr::Instance(); }

  void Frames(int count) {
    for (; count > 0; --count) {
      m_Engine.Frames(1);
      // Counted before Update(), so the first update is pass 1 and whatever ran in the starting
      // call keeps pass 0.
      ++s_Pass;
      Mgr().Update();
    }
  }
  std::shared_ptr<ScriptList> Start(std::string_view text) {
    auto list = Mgr().CreateScriptList(nullptr);
    list->AddText(text);
    // Set before Start(), so that no end can come while nobody notes it.
    list->CloseCallback = {this, [] { Trace("end"); }};
    list->Start();
    return list;
  }
  std::shared_ptr<ScriptList> StartMission(std::string_view text, int id, bool cutScene = false) {
    auto list = Mgr().CreateMissionScriptList(text, {id, 0}, cutScene);
    list->CloseCallback = {this, [id] { Trace(fmt::format("end{}", id)); }};
    list->Start();
    return list;
  }
  /// What a list of this text does in its first frames.
  std::string TraceOf(std::string_view text, int frames = 10) {
    // Passes count from 1 again for each text. The texts used here end by pass 6, so ten frames
    // leave no list behind to write into the next trace.
    s_Trace.clear();
    s_Pass = 0;
    Start(text);
    Frames(frames);
    return s_Trace;
  }

  // As a member it is built before the constructor's body, so the engine stands when Init() is
  // called.
  TestEngine m_Engine;
};

std::vector<std::string> Steps(std::string_view text) {
  // This list is never started, just parsed. The number in front of a step is its type: 0 for a
  // plain command, 1 for a wait for time, 2 for a wait for a condition, 7 for a skip switch.
  ScriptList list;
  list.AddText(text);
  std::vector<std::string> steps;
  for (const auto& step : list.AllScript()) steps.push_back(fmt::format("{} {}", int(step.Type), step.Script));
  return steps;
}

}

TEST_F(Scripts, OneThatStartsItselfIsStopped) {
  Mgr().RunScript("again()");
  // One error, although the list holds the line twice. The next command must still run, so the
  // guard may not stay set.
  EXPECT_THAT(m_Engine.m_Errors, ElementsAre(testing::HasSubstr("again() starts itself")));
  Mgr().RunScript("note(a)");
  EXPECT_EQ(s_Trace, "0:a");
}

TEST_F(Scripts, ATextBecomesSteps) {
  // A wait for time keeps its seconds in Time, and its Script is a fixed word instead of the text.
  EXPECT_THAT(Steps("a()->wait(1)->b()"), ElementsAre("0 a()", "1 waitTime", "0 b()"));
  EXPECT_THAT(Steps("a() -> b()"), ElementsAre("0 a() ", "0  b()"));
  EXPECT_THAT(Steps("a()\nb()"), ElementsAre("0 a()", "0 b()"));
  // A line break parts two steps only outside brackets; the one within b(1) stays in its argument.
  EXPECT_THAT(Steps("a()\r\n\r\nb(1\n)"), ElementsAre("0 a()", "0 b(1\n)"));
  EXPECT_THAT(Steps("-- note\na()\nnothing"), ElementsAre("0 a()"));
  EXPECT_THAT(Steps(""), IsEmpty());
  EXPECT_THAT(Steps("waitFor(isHaveItem(1,2))->skip(true)->closeskip(1)"),
              ElementsAre("2 isHaveItem(1,2)", "7 skip(true)", "7 closeskip(1)"));
  // Names are matched whole: playDialogMove begins like playDialog but is a plain command.
  EXPECT_THAT(Steps("playDialog(a,b)->showCaptionsDialog(a,b)->dialogPaoWait(1,a)->playDialogMove(a,b,MC)"),
              ElementsAre("3 playDialog(a,b)", "5 showCaptionsDialog(a,b)", "6 dialogPaoWait(1,a)",
                          "0 playDialogMove(a,b,MC)"));

  ScriptList list;
  list.AddText("playComic('Ford',in)->playComic(Ford)->wait( 0.5 )->wait(long)->wait(");
  EXPECT_EQ(list.AllScript()[0].SpineName, "Ford");
  EXPECT_EQ(list.AllScript()[1].SpineName, "Ford");
  EXPECT_EQ(list.AllScript()[2].Time, 0.5f);
  // A time that is no number counts as 0 and is logged.
  EXPECT_EQ(list.AllScript()[3].Time, 0);
  EXPECT_TRUE(m_Engine.Logged("wait(long)"));
}

TEST_F(Scripts, StepsComeOneAFrameAndWaitsTakeTheirTime) {
  EXPECT_EQ(TraceOf("note(a)->note(b)"), "1:a 2:end 2:b");  // it has ended when its last step begins
  EXPECT_EQ(TraceOf("note(a)"), "1:end 1:a");
  EXPECT_EQ(TraceOf(""), "1:end");
  // A wait of 0 still costs a pass: it begins in pass 1, is over in pass 2, and a follows in pass
  // 3.
  EXPECT_EQ(TraceOf("wait(0)->note(a)->note(b)"), "3:a 4:end 4:b");
  // Two passes more than wait(0). The last wait isn't waited out, because the list ends as its
  // last step begins.
  EXPECT_EQ(TraceOf("wait(0.04)->note(a)->wait(1)"), "5:a 6:end");
  // The wait begins in pass 2 and is asked in 3 and 4; b follows one pass after the condition
  // held.
  EXPECT_EQ(TraceOf("note(a)->waitFor(from(4))->note(b)->note(c)"), "1:a 3:? 4:? 5:b 6:end 6:c");
  // As the last step a condition is never asked, so there is no question mark in the trace.
  EXPECT_EQ(TraceOf("waitFor(from(0))"), "1:end");
  // An unknown command still uses up its pass, and a missing argument reads as empty text.
  EXPECT_EQ(TraceOf("nonsense()->note(a,)->note()->note(b)"), "2:a 3: 4:end 4:b");
}

TEST_F(Scripts, AParallelListRunsAtOnceAndEndsInTheNextFrame) {
  Object* gate = Object::Create("Gate");
  const auto list = Mgr().CreateScriptList(gate);
  list->AddText("note(a)->wait(5)->waitFor(from(9))->note(b)");
  list->CloseCallback = {this, [] { Trace("end"); }};
  list->SetSequence(false);
  list->Start();
  Frames(3);
  // All within Start(): the wait holds nothing up, and the condition is asked once, with b running
  // although it was false. Just the end waits for a pass.
  EXPECT_EQ(s_Trace, "0:Gate a 0:? 0:Gate b 1:end");
}

TEST_F(Scripts, AListCanBePausedAndAllOfThemTogether) {
  const auto list = Start("note(a)->wait(0.04)->note(b)->note(c)");
  Frames(2);
  list->setPause(true);
  Frames(10);
  list->setPause(false);
  Mgr().SetPause(true);
  Frames(10);
  Mgr().Skip();
  Mgr().SetPause(false);
  Frames(5);
  // Without pauses b would come in pass 6. The two pauses take ten passes each, which makes 26;
  // the time waited before them isn't lost.
  EXPECT_EQ(s_Trace, "1:a 26:b 27:end 27:c");
}

TEST_F(Scripts, APartOfASceneCanBeSkipped) {
  const char* const scene =
      "note(a)->skip(true)->playComic(Ford,in)->wait(1)->note(b)->skip(false)->wait(0.04)->note(c)->wait(0)";
  const auto list = Start(scene);
  Frames(1);
  // In pass 1 skip(true) hasn't been reached yet.
  EXPECT_FALSE(list->Skip());
  Frames(4);  // within the long wait
  Mgr().Skip();
  // Step 5 is skip(false), counted from 0. The list jumps there from the long wait, so b is never
  // noted.
  EXPECT_EQ(list->Pos(), 5);
  Frames(1);
  EXPECT_FALSE(list->Skip());
  Frames(9);
  // The wait of 0.04 begins in pass 7 and takes four passes until c, as it would without a skip;
  // nothing left of the long wait shortens it.
  EXPECT_EQ(s_Trace, "1:a 11:c 12:end");  // the short wait is a whole one
}

TEST_F(Scripts, WhatHasBeenSeenOnceCanBeSkipped) {
  const char* const scene = "skip(seen,{})->note({})->wait(1)->skip(false)->wait(0)";
  // What was seen is remembered by name and outlasts both its list and RemoveAll(), so the second
  // Heron can be skipped while Bear can't.
  for (const auto& [name, skips] : {std::pair("Heron", false), {"Bear", false}, {"Heron", true}}) {
    const auto list = Start(fmt::format(fmt::runtime(scene), name, name));
    Frames(3);
    EXPECT_EQ(list->Skip(), skips) << name;
    Mgr().RemoveAll();
  }
}

// --- lists and what clears them

TEST_F(Scripts, OfTheMissionsOnlyTheFirstRuns) {
  StartMission("note(a1)->note(a2)->note(a3)", 1);
  const auto second = StartMission("note(b1)", 2);
  StartMission("note(c1)->note(c2)", 3);
  Start("note(x)->note(y)");
  Frames(1);
  Mgr().DestroyScriptList(second->ID());  // its mission has gone on without it
  Mgr().DestroyScriptList(second->ID());
  Frames(5);
  // The second mission is destroyed while it waits: b1 never runs, yet its callback does, and just
  // once for two calls. Mission 3 starts in pass 4, after the first ended in 3. The plain list
  // runs beside them all along.
  EXPECT_EQ(s_Trace, "1:x 1:a1 1:end2 2:end 2:y 2:a2 3:end1 3:a3 4:c1 5:end3 5:c2");
}

TEST_F(Scripts, ClearingTheOthersLeavesMissionsAndWhoCleared) {
  StartMission("note(m1)->note(m2)->note(m3)", 1);
  StartMission("note(n)->note(o)", 2);
  // The leading wait keeps x back in pass 1, when the list below clears this one. Neither x nor an
  // end for it is noted, unlike after DestroyScriptList().
  Start("wait(0)->note(x)->note(y)");
  Start("clearAllScript()->note(a)->note(b)");
  Frames(8);
  EXPECT_EQ(s_Trace, "1:m1 2:a 2:m2 3:end 3:b 3:end1 3:m3 4:n 5:end2 5:o");
}

TEST_F(Scripts, AChangeOfSceneLeavesOnlyCutScenesAndTheyWait) {
  Start("note(x)->note(y)->note(z)");
  const auto scene = Start("note(a)->note(b)->note(c)");
  // Early enough, since a sequence runs nothing before the next pass.
  scene->IsCutScene = true;
  StartMission("note(m)->note(n)", 1);
  Frames(1);
  Mgr().RemoveByInitScene();
  Frames(5);
  EXPECT_TRUE(Mgr().CheckLockMC());
  Mgr().SetPause(false);
  Frames(3);
  // Passes 2 to 6 bring nothing: the cut scene is paused, the plain list and the mission are gone
  // without an end. SetPause(false) lets b follow in pass 7.
  EXPECT_EQ(s_Trace, "1:x 1:a 1:m 7:b 8:end 8:c");
  EXPECT_FALSE(Mgr().CheckLockMC());
}

TEST_F(Scripts, ALineMayForgetAllLists) {
  // A static, so the command is registered once even when the test is repeated.
  static const bool forget = ScriptMgr::Register({{"forget", [](const ScriptCaller&, const ScriptParams&) {
                                                     ScriptMgr::Instance().RemoveAll();
                                                     return true;
                                                   }}});
  ASSERT_TRUE(forget);
  Mgr().SetLockMC(true);
  Mgr().LockUI = true;
  // The list is removed while one of its own steps runs, and the argument belongs to that step.
  // Both must live until the command returns.
  Start("note(a)->forget(a long text that lives in the step)->note(b)->note(c)");
  Start("note(x)->note(y)->note(z)");
  StartMission("note(m)->note(n)->note(o)", 1);
  Frames(5);
  EXPECT_EQ(s_Trace, "1:a 1:x 1:m");
  EXPECT_FALSE(Mgr().LockMC());
  EXPECT_FALSE(Mgr().LockUI);
}

// --- the tables

namespace {

// Inner lists are numbered from 1 as they are met, going down first: in entry 7 the sequence is 1,
// the one nested in it 2, the parallel one 3. The bars keep a condition together as one argument.
constexpr char Table[] = R"xml(<root>
  <cutscene ID="7" intoCutscene="TRUE">
    <scene_sequence>
      <a cmd="note(a)"/>
      <!-- the others come meanwhile -->
      <sequence><a cmd="note(b)"/><other><a cmd="note(d)"/></other></sequence>
      <parallel><a cmd="note(c)"/><a cmd="wait(3)"/><a cmd="note(e)"/></parallel>
      <a cmd="note(f)"/>
    </scene_sequence>
  </cutscene>
  <cutscene ID="8"><scene_parallel><a cmd="note(p)"/><a cmd="runScriptByResult(|from(1)|,7,note(q))"/></scene_parallel></cutscene>
  <cutscene ID="9"/>
  <cutscene ID="10"><scene_sequence/></cutscene>
</root>)xml";

}

TEST_F(Scripts, TheTablesHoldListsWithinLists) {
  auto& tables = BaseDataMananger::Instance();
  tables.LoadBaseData("MissionScript", Table);
  EXPECT_TRUE(m_Engine.Logged("This Config Is Error : MissionScript"));  // entry 9 has no steps
  EXPECT_EQ(tables.GetMissionScriptData(10), nullptr);
  const auto* entry = tables.GetMissionScriptData(7);
  ASSERT_TRUE(entry);
  EXPECT_TRUE(entry->m_IsCutScene && entry->m_IsSequence);
  EXPECT_THAT(entry->m_ScriptList,
              ElementsAre("note(a)", "playMissionSequence(7,1)", "playMissionParallel(7,3)", "note(f)"));
  EXPECT_THAT(*entry->InnerScript(1), ElementsAre("note(b)", "playMissionParallel(7,2)"));
  EXPECT_THAT(*entry->InnerScript(2), ElementsAre("note(d)"));
  EXPECT_EQ(entry->InnerScript(4), nullptr);

  // A list made during a pass waits for the next one; a parallel list runs inside the step that starts it.
  Mgr().RunScriptListById(7);
  Frames(8);
  // In pass 2 the outer list starts inner list 1, which first runs in pass 3. There the outer one
  // comes first and runs c and e at once, then b follows. In pass 4 f comes before d for the same
  // reason.
  EXPECT_EQ(s_Trace, "1:a 3:c 3:e 3:b 4:f 4:d");

  s_Trace.clear();
  s_Pass = 0;
  // A bare number, spaces aside, is looked up as an entry. Entry 8 is parallel, so it runs in pass
  // 0, where from(1) is false and the last argument is chosen.
  Mgr().RunScriptByJudgeString(" 8 ");
  EXPECT_EQ(s_Trace, "0:p 0:? 0:q");
  s_Trace.clear();
  Mgr().RunScriptByJudgeString("note(r)->note(s)");
  Mgr().RunScriptByJudgeString("");
  Frames(2);
  EXPECT_EQ(s_Trace, "1:r 2:s");

  m_Engine.m_Log.clear();
  // An unknown number gives a list that ends in the next pass, not null, so whoever waits for its
  // end goes on.
  const auto missing = Mgr().RunScriptListById(77);
  missing->CloseCallback = {this, [] { Trace("end"); }};
  Frames(1);
  EXPECT_TRUE(m_Engine.Logged("there is no script 77"));
  EXPECT_TRUE(s_Trace.ends_with("3:end"));
}

TEST_F(Scripts, TextsCanBeKeptByName) {
  BaseDataMananger::Instance().Script().SetBaseData("Ford", "note(a)->note(b)");
  Mgr().RunScript("playCG(Ford)");
  // A name without a text is passed over.
  Mgr().RunScript("playCG(Sea)");
  Frames(3);
  EXPECT_EQ(s_Trace, "1:a 2:b");
}

// --- the game's own scripts

TEST(GameScripts, NameCommandsThatExist) {
  TestEngine engine;
  BaseDataMananger::Instance().Init();
  const auto known = ScriptMgr::GetAllScriptName();
  ScriptList steps;
  for (const char* table : {"MissionScript", "SceneScript"}) {
    const XmlFile file(table, Assets::Load<TextAsset>(fmt::format("Config/{}", table))->text);
    for (const auto& step : file.Root().select_nodes("//@cmd")) steps.AddRawScript(step.attribute().value());
  }
  for (const auto& clips : Assets::Texts("Config/ActorData")) {
    const XmlFile file(clips->name, clips->text);
    for (const auto& event : file.Root().select_nodes("//EventString[../DataName='Script']"))
      steps.AddRawScript(event.node().text().get());
  }
  // Without this the loop below would pass unnoticed if no table had been read.
  EXPECT_GT(steps.AllScript().size(), 20u);
  for (const auto& step : steps.AllScript()) {
    // Its Script holds the fixed word and no command name. A waitFor isn't left out, as its Script
    // is the condition, which must exist too.
    if (step.Type == ScriptItem::EType::waitForTime) continue;
    EXPECT_THAT(known, testing::Contains(step.Script.substr(0, step.Script.find('(')))) << step.Script;
  }
}

/// Random characters, and real scripts with pieces cut out and doubled.
TEST_F(Scripts, NoTextCanHurt) {
  std::vector<std::string> real = {Table, "a,|x,y|,c->f(|g(1,2)|,'1',2)->|x|,->a,|x"};
  for (const auto& asset : Assets::Texts("Config")) real.push_back(asset->text);
  auto below = [](size_t count) { return size_t(Random::Int(0, int(count))); };
  for (int i = 0; i < 10000; ++i) {
    std::string text = real[below(real.size())].substr(0, 3000);
    // One text in four keeps just its length and is filled with the characters that mean something
    // to the parser.
    if (i % 4 == 0)
      for (char& character : text) character = "(|,')->\n\r 1a"[below(13)];
    for (size_t cuts = below(5); cuts > 0; --cuts) {
      // erase() and substr() throw when the start lies beyond the end, while a length that is too
      // long is clipped.
      const size_t from = below(text.size()), length = below(30);
      if (cuts % 2)
        text.erase(from, length);
      else
        text.insert(below(text.size()), text.substr(from, length));
    }
    ScriptList list;
    list.AddText(text);
    for (const auto& step : list.AllScript()) {
      const ScriptParams param(step.Script);
      // An argument longer than its step would have been read from beyond the text.
      for (size_t k = 0; k < param.Count(); ++k) EXPECT_LE(param.Text(k).size(), step.Script.size());
    }
    m_Engine.m_Log.clear();
  }
}
