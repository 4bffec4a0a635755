/*
 * Builds small quest tables as text, starts a game on them and checks how quest states, counters
 * and save slots behave. A test calls Begin with the tables it wants, changes quests by script
 * line or directly through the manager, sends events by hand, and then reads back the states.
 * Scripts in the tables report through one shared list, s_Said, so their order and number can be
 * compared. Begin has to come first, as it writes the tables and starts the slot. An error in the
 * log fails the test unless the test asks for it with Complained.
 */
#include <gmock/gmock.h>

#include "engine/scene/files/Files.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "tests/support/TestGame.h"

namespace {

using enum EMissionState;
using testing::ElementsAre;
using testing::IsEmpty;

// Filled by the script command below and emptied in Begin, not in FreshRun, so that it also holds
// what was said before a restart within one test.
std::vector<std::string> s_Said;
void Say(const ScriptParams& param) { s_Said.push_back(param.Text(0)); }
// Registration is a side effect of initializing this constant, so the command is known before the
// first test starts a game.
const bool questTestRegistered = ScriptMgr::Register({{"questSays", Now<Say>}});

// 9004 speaks only after a second's wait, which leaves time to interrupt it. 9005 changes quest 1
// from within a script.
constexpr char Scripts[] = R"x(<scripts>
  <cutscene ID="9001"><scene_parallel><a cmd="questSays(one)"/></scene_parallel></cutscene>
  <cutscene ID="9002"><scene_parallel><a cmd="questSays(two)"/></scene_parallel></cutscene>
  <cutscene ID="9003"><scene_parallel><a cmd="questSays(bye)"/></scene_parallel></cutscene>
  <cutscene ID="9004"><scene_sequence><a cmd="wait(1)"/><a cmd="questSays(late)"/></scene_sequence></cutscene>
  <cutscene ID="9005"><scene_parallel><a cmd="setQuestState(1,failed)"/></scene_parallel></cutscene>
</scripts>)x";

// Two talks to be played in turn and a third script for the end. 7 is the object that may be
// talked to; the tests use 8 as a wrong one.
constexpr char SmallTalk[] = R"(<smallTalk><talkObjList><talkObj talkObjectID="7" level="1" part="1"/></talkObjList>
  <smallTalkScript><smallTalkScript scriptID="9001"/><smallTalkScript scriptID="9002"/></smallTalkScript>
  <smallTalkFinishedScript scriptID="9003"/></smallTalk>)";

// The kind is used for the opening and the closing tag alike. What is inside comes before an empty
// script element, and a next of 0 means that no quest follows.
std::string Quest(int id, std::string_view inside = "", int next = 0, std::string_view kind = "baseQuest") {
  return fmt::format(R"(<{0} id="{1}" preID="0" nextID="{2}">{3}<script/></{0}>)", kind, id, next, inside);
}
// The two bounds name the roots that must be dealt with before this one can be accepted; with 0
// and 0 it is open from the start.
std::string Root(int id, const std::string& quests, int min = 0, int max = 0) {
  return fmt::format(R"(<mainQuest ID="{}" preMQminID="{}" preMQmaxID="{}">{}</mainQuest>)", id, min, max, quests);
}
// A quest that is put into the first state goes on to the second at once.
std::string Switch(std::string_view from, std::string_view to) {
  return fmt::format(R"(<stateSwitch original="{}" switch="{}"/>)", from, to);
}
// Marks a quest as one of a group in which finishing some is enough; the number says how many.
std::string Single(int enough) { return fmt::format(R"(<isSingle isSingle="true" parallelNum="{}"/>)", enough); }

class Quests : public testing::Test {
 protected:
  /// A game that has only these quests.
  void Begin(const std::string& roots) {
    s_Said.clear();
    m_Game.Write("Config/MissionScript.xml", Scripts);
    m_Game.Write("Config/MainMission.xml", "<missions>\n" + roots + "</missions>");
    // The other two tables are written empty, so that no quests but the given ones exist.
    for (const char* table : {"BranchMission", "RandomMission"})
      m_Game.Write(fmt::format("Config/{}.xml", table), "<missions/>");
    // The tables are in place before the restart, and the save is begun in the game that has been
    // restarted with them.
    FreshRun();
    GameSaveMgr::Instance().StartNewSave(0);
  }
  // Restarts the game but leaves files and s_Said alone, so a test can save, call this and load as
  // a new run would.
  void FreshRun() {
    m_Game.Restart(EGameState_LogIn);
    m_Game.Frames(2);
    ScriptMgr::Instance().SetPause(false);
  }
  // This makes each test also a check that nothing unexpected was logged.
  void TearDown() override { EXPECT_THAT(m_Game.m_Errors, IsEmpty()); }
  // Clears all errors gathered so far, not just the one asked for, so it belongs right after the
  // step that is meant to complain.
  bool Complained(std::string_view text) {
    m_Game.m_Errors.clear();
    return m_Game.Logged(text);
  }

  static MissionMgr& Mgr() { return MissionMgr::Instance(); }
  // Gives back the result of the line, so that a condition such as isQuestInState can be expected
  // directly.
  static bool Do(std::string_view line) { return ScriptMgr::Instance().RunScript(line); }
  // Goes straight to the manager and so isn't held back by the conditions that acceptQuest checks.
  static void Set(int id, EMissionState state) { Mgr().ChangeMissionStateById(id, state); }
  // The quest must exist, as the pointer is used unchecked; tests for missing quests ask the
  // manager themselves.
  static EMissionState State(int id) { return Mgr().GetBaseMissionById(id)->State(); }
  static std::vector<int> Roots(EMissionState state) {
    std::vector<int> ids;
    for (const RootMission* root : Mgr().GetRootMissionByState(state)) ids.push_back(root->RootId);
    return ids;
  }
  // The kind is what a typeTarget compares and the id what an idTarget compares. With the default
  // id of 0 a kill counts by its kind alone.
  static void Kill(int kind, int64_t id = 0) { Mgr().SendMessage(MonsterEventData(id, kind, 1, 0, 0)); }
  // Sets the place without loading a level, which is enough for targets and talks that depend on
  // where she is.
  static void StandIn(int level, int part) {
    LevelMgr::Instance().m_Level = level;
    LevelMgr::Instance().m_Part = part;
  }

  TestGame m_Game{EGameState_Exit};
};

using QuestSlots = Quests;

}

// --- steps

TEST_F(Quests, AChainGoesOnAndItsRootEndsWithIt) {
  // Finishing 1 begins 2, whose switch turns nowDoing into finished, and that in turn begins 3.
  // One call therefore moves three quests.
  Begin(Root(1, Quest(1, "", 2) + Quest(2, Switch("nowDoing", "finished"), 3) + Quest(3)));
  Do("acceptQuest(1)");
  EXPECT_THAT(Roots(nowDoing), ElementsAre(1));
  Do("setQuestState(1,finished)");
  EXPECT_TRUE(Do("isQuestInState(2,finished)") && Do("isQuestInState(3,nowDoing)"));
  // A state can also be given by its number; 3 is finished, as the root shows.
  Do("setQuestState(3,3)");
  EXPECT_THAT(Roots(finished), ElementsAre(1));
  // Doing a quest again also reopens its root, which had been finished.
  Set(3, nowDoing);
  EXPECT_THAT(Roots(nowDoing), ElementsAre(1));
  Set(1, finished);
  EXPECT_EQ(State(2), finished) << "the same state again begins nothing";
}

TEST_F(Quests, AGroupPassesItsOtherQuestsWhenEnoughAreFinished) {
  for (const int enough : {0, 1, 2}) {
    // Quests 1 and 2 ask for 9, but the number of quest 3 decides. With 0 or 1 the first finish
    // passes the others; with 2 it takes quest 2 as well. Quest 4 has no group and is left as it
    // was.
    Begin(Root(1, Quest(1, Single(9)) + Quest(2, Single(9)) + Quest(3, Single(enough)) + Quest(4)));
    Set(1, finished);
    EXPECT_EQ(State(2), enough < 2 ? passed : original) << "the last one's number counts";
    if (enough == 2) Set(2, finished);
    EXPECT_EQ(State(3), passed);
    EXPECT_EQ(State(4), original);
    // The root is finished although quest 4 was never begun.
    EXPECT_THAT(Roots(finished), ElementsAre(1));
  }
}

TEST_F(Quests, TheyAreAcceptedWithinTheirWindowAndWhatIsDoneStaysDone) {
  // Root 2 carries the window 1 to 2, so its quest 3 can't be accepted while nothing of root 1 is
  // finished.
  Begin(Root(1, Quest(1) + Quest(2)) + Root(2, Quest(3) + Quest(4) + Quest(5), 1, 2));
  Do("acceptQuest(3)");
  EXPECT_EQ(State(3), original);
  Set(1, finished);
  Do("acceptQuest(3)");
  Set(3, failed);
  Do("acceptQuest(3)");
  EXPECT_EQ(State(3), nowDoing) << "what has failed can be tried again";
  // Unlike a failed quest, a finished one isn't reopened by accepting it.
  Do("acceptQuest(1)");
  EXPECT_EQ(State(1), finished);
  // With quest 2 of root 1 under way again, quest 4 can't be accepted, though it was never begun.
  Set(2, nowDoing);
  EXPECT_FALSE(Mgr().IsCanAccept(4));
}

TEST_F(Quests, TheScriptsOfStatesQueueAndANewOneEndsTheFormer) {
  Begin(
      Root(1, Quest(1, R"x(<script><script state="nowDoing" scriptID="9004"/><script state="finished" scriptID="9005"/>
                                    <script state="passed" script="questSays(passed)"/></script>)x",
                    3) +
                  Quest(2, R"x(<script><script state="nowDoing" script="questSays(second)"/></script>)x") + Quest(3)));
  // 9004 is waiting its second when quest 2 queues its own line, so after half a second nothing
  // has been said.
  Set(1, nowDoing);
  Set(2, nowDoing);
  m_Game.Run(0.5f);
  EXPECT_THAT(s_Said, IsEmpty());
  EXPECT_EQ(Mgr().GetBaseMissionById(1)->ScriptState(9004), BaseMission::EScriptState::nowDoing);
  // The new state of quest 1 ends 9004 before it can say "late". The queue then moves on to
  // "second", which was there before "passed".
  Set(1, passed);
  m_Game.Run(2);
  EXPECT_THAT(s_Said, ElementsAre("second", "passed"));
  EXPECT_EQ(Mgr().GetBaseMissionById(1)->ScriptState(9004), BaseMission::EScriptState::finished);
  // 9005 sets the quest to failed while the change to finished is still being handled. The chain
  // has to look at the state again afterwards, or quest 3 would begin.
  Set(1, finished);
  EXPECT_EQ(State(3), original) << "its script has made it fail after all";
}

TEST_F(Quests, SmallTalkIsPlayedInTurnAndClosedOnce) {
  Begin(Root(1, Quest(1, SmallTalk)));
  StandIn(2, 3);
  // The first talk comes before the talk is active and the third line names the wrong object, so
  // neither says anything. Then come "one" and "two", a further talk adds nothing, and the second
  // finish doesn't say "bye" again.
  for (const char* line : {"smallTalk(1,7)", "smallTalkActive(1)", "smallTalk(1,8)", "smallTalk(1,7)", "smallTalk(1,7)",
                           "smallTalk(1,7)", "setSmallTalkFinish(1)", "smallTalkActive(1)", "setSmallTalkFinish(1)"})
    Do(line);
  EXPECT_THAT(s_Said, ElementsAre("one", "two", "bye"));
  EXPECT_TRUE(Do("isSmallTalkActive(1)") && Do("isSmallTalkFinish(1)"));
  const BaseMission& quest = *Mgr().GetBaseMissionById(1);
  // The object has been used up in this part, but in part 4 it can still be talked to.
  EXPECT_FALSE(quest.CheckSmallTalkNPC(7));
  StandIn(2, 4);
  EXPECT_TRUE(quest.CheckSmallTalkNPC(7));
  Do("backToTitle()");
  StandIn(2, 3);
  EXPECT_TRUE(quest.CheckSmallTalkNPC(7)) << "the next game knows of no talk";
}

// --- counters

TEST_F(Quests, EachKindCountsItsOwnEventsUntilAGroupIsComplete) {
  // What differs between the three kinds of counting quest; the cases below run unchanged over all
  // of them.
  struct Kind {
    const char *element, *group, *target;  // the target: its type, its number
    void (*send)(int type);
  };
  const Kind kinds[] = {
      {"monsterQuest", "target", R"(<typeTarget typeID="{0}" num="{1}"/>)", [](int type) { Kill(type); }},
      {"itemQuest", "itemMgr", R"(<item typeID="{0}" num="{1}" carriedType="7" information=""/>)",
       [](int type) {
         // The first event has the wrong carrier and must not count. If it did, one call would
         // count as two and the case of two events of type 1 would finish too early.
         for (const int carrier : {8, 7}) Mgr().SendMessage(ItemEventData(type, 1, carrier));
       }},
      {"itemGiveQuest", "itemMgr",
       R"(<itemGive typeID="{0}" num="{1}" receivedID="7" information="" mission="1" part="1"/>)", [](int type) {
         for (const int receiver : {8, 7}) Mgr().SendMessage(ItemGiveEventData(type, 1, receiver));
       }}};
  struct Case {
    int enough;
    std::vector<int> events;  // the last one finishes it
  };
  // One group wants two of type 1 and one of type 2, the other three of type 3.
  const Case cases[] = {{0, {1, 1, 1, 9, 2}}, {1, {1, 2}}, {1, {1, 1}}, {0, {1, 3, 3, 2, 3}}};
  // Ids are handed out in the order of the loops, kinds outside and cases inside. The loops
  // further down must keep that order to find the right quest.
  std::string quests;
  int id = 0;
  for (const Kind& kind : kinds)
    for (const Case& one : cases)
      quests += Quest(
          ++id,
          fmt::format(R"(<{0} parallelNum="{1}">{2}{3}</{0}><{0}>{4}</{0}>)", kind.group, one.enough,
                      Fill(kind.target, {"1", "2"}), Fill(kind.target, {"2", "1"}), Fill(kind.target, {"3", "3"})),
          0, kind.element);
  Begin(Root(1, quests));
  id = 0;
  for (const Kind& kind : kinds)
    for (const Case& one : cases) {
      Set(++id, nowDoing);
      // Three events of type 3 would complete the second group, so a quest that listened to
      // another kind's events would be finished before its own began.
      for (const Kind& other : kinds)
        for (int i = 0; i < 3 && &other != &kind; ++i) other.send(3);
      // The state is checked before each event, so finishing too early is caught as well as not
      // finishing at all.
      for (const int type : one.events) {
        EXPECT_EQ(State(id), nowDoing) << id;
        kind.send(type);
      }
      EXPECT_EQ(State(id), finished) << id;
    }
}

TEST_F(Quests, ASingleMonsterCountsInItsPlaceAndNotForTheQuestThatItBegins) {
  const auto kill = [](int id, std::string_view group, int next = 0) { return Quest(id, group, next, "monsterQuest"); };
  constexpr char Boss[] = R"(<target><idTarget MonsterName="Boss" objectID="71" mission="2" part="3"/></target>)";
  Begin(Root(1, kill(1, Boss, 2) + kill(2, Boss) + kill(3, R"(<target parallelNum="-1"/>)") + kill(4, "<target/>")));
  for (const int id : {1, 3, 4}) Set(id, nowDoing);
  StandIn(2, 2);
  // The right monster in the wrong part: the boss doesn't count, but the empty group of quest 4 is
  // complete at the first kill.
  Kill(5, 71);
  StandIn(2, 3);
  // Cut to 32 bits this id would be 71 again, so it shows that ids are compared in full.
  Kill(5, 71 + (int64_t(1) << 32));
  EXPECT_THAT((std::vector{State(1), State(3), State(4)}), ElementsAre(nowDoing, nowDoing, finished));
  // This kill finishes quest 1, which begins quest 2 with the same target. The event that began it
  // must not count for it too.
  Kill(5, 71);
  EXPECT_THAT((std::vector{State(1), State(2)}), ElementsAre(finished, nowDoing));
}

TEST_F(Quests, AGroupOfItemsNeverNeedsMoreThanAllOfItsTargets) {
  constexpr char Item[] = R"(<item typeID="5" num="2" carriedType="7" information=""/>)";
  const auto collect = [](int id, const std::string& groups) { return Quest(id, groups, 0, "itemQuest"); };
  // There is one target in the group, so both -1 and 3 come down to needing that one. Quest 3 has
  // an empty group and quest 4 none at all.
  Begin(Root(1, collect(1, fmt::format(R"(<itemMgr parallelNum="-1">{}</itemMgr>)", Item)) +
                    collect(2, fmt::format(R"(<itemMgr parallelNum="3">{}</itemMgr>)", Item)) +
                    collect(3, "<itemMgr/>") + collect(4, "")));
  for (const int id : {1, 2, 3, 4}) Set(id, nowDoing);
  // An item nobody wants still completes the empty group, while a quest without a group stays open
  // even after the next event.
  Mgr().SendMessage(ItemEventData(6, 1, 7));
  EXPECT_THAT((std::vector{State(1), State(2), State(3)}), ElementsAre(nowDoing, nowDoing, finished));
  Mgr().SendMessage(ItemEventData(5, 9, 7));
  EXPECT_THAT((std::vector{State(1), State(2), State(4)}), ElementsAre(finished, finished, nowDoing));
}

// --- bad input

TEST_F(Quests, ABrokenTableEndsWhereItBreaks) {
  for (const char* broken :
       {R"(<baseQuest id="3" preID="0" nextID="0"/>)", R"(<baseQuest id="x"/>)",
        R"(<monsterQuest id="3" preID="0" nextID="0"><script/><target><typeTarget/></target></monsterQuest>)"}) {
    Begin(Root(1, Quest(1)) + "\n" + Root(2, Quest(2) + broken) + Root(3, Quest(4)));
    EXPECT_TRUE(Complained("MainMission.xml:3")) << broken;
    EXPECT_THAT(Roots(original), ElementsAre(1));
    EXPECT_FALSE(Mgr().GetBaseMissionById(3) || Mgr().GetBaseMissionById(4));
    // Quest 2 was read before the break but its root was not kept, so changing its state has to
    // work without one.
    Do("acceptQuest(2)");
    Set(2, finished);
    EXPECT_EQ(State(2), finished) << "without its root";
  }
}

TEST_F(Quests, WhatNamesNothingIsLoggedAndSkipped) {
  // Quest 1 switches between two states in a circle, which has to be noticed and ended. The others
  // name a state, a script or a quest that doesn't exist.
  Begin(Root(1, Quest(1, Switch("failed", "locked") + Switch("locked", "failed")) + Quest(2, Switch("failed", "lost")) +
                    Quest(3, R"(<script><script state="finished" scriptID="9999"/></script>)", 2) + Quest(4, "", 99)));
  for (const auto& [line, complaint] : {std::pair("setQuestState(1,failed)", "without end"),
                                        {"setQuestState(2,failed)", "no state lost"},
                                        {"setQuestState(2,8)", "no state 8"},
                                        {"setQuestState(3,finished)", "no script 9999"},
                                        {"setQuestState(4,finished)", "no quest 99"},
                                        {"acceptQuest(98)", "no quest 98"},
                                        {"isQuestInState(97,original)", "no quest 97"}}) {
    Do(line);
    EXPECT_TRUE(Complained(complaint)) << line;
  }
  // A quest that doesn't exist counts as one whose talk is over, but it is still logged.
  EXPECT_TRUE(Do("isSmallTalkFinish(96)"));
  EXPECT_TRUE(Complained("no quest 96"));
}

// --- slots

namespace {

// One quest of each kind, with counts of three so that progress can be split over a save. In quest
// 2 the first group needs type 1 three times and the single object 9 once; the second needs a type
// 2 that never comes.
const std::string AllKinds = Root(
    1,
    Quest(1, SmallTalk) + Quest(5, "", 6) + Quest(6) +
        Quest(
            2,
            R"(<target><typeTarget typeID="1" num="3"/><idTarget MonsterName="" objectID="9" mission="1" part="1"/></target>
                    <target><typeTarget typeID="2" num="1"/><idTarget MonsterName="" objectID="9" mission="1" part="1"/></target>)",
            0, "monsterQuest") +
        Quest(3, R"(<itemMgr><item typeID="5" num="3" carriedType="7" information=""/></itemMgr>)", 0, "itemQuest") +
        Quest(4,
              R"(<itemMgr><itemGive typeID="5" num="3" receivedID="7" information="" mission="1" part="1"/></itemMgr>)",
              0, "itemGiveQuest"));

// One step for each of the three counting quests. The monster is number 9 of type 1, so it can
// count for both targets of the first group.
void CountOnce() {
  auto& missions = MissionMgr::Instance();
  missions.SendMessage(MonsterEventData(9, 1, 1, 0, 0));
  missions.SendMessage(ItemEventData(5, 1, 7));
  missions.SendMessage(ItemGiveEventData(5, 1, 7));
}

}

TEST_F(QuestSlots, AllKindsGoOnCountingInAFreshRun) {
  Begin(AllKinds);
  StandIn(1, 1);
  for (const int id : {1, 2, 3, 4}) Set(id, nowDoing);
  // Finishing 5 begins 6, which is then made to fail. Loading must restore the two as they are and
  // not run the chain again.
  Set(5, finished);
  Set(6, failed);
  Do("smallTalkActive(1)");
  Do("smallTalk(1,7)");
  CountOnce();
  GameSaveMgr::Instance().SaveAll();
  GameSaveMgr::Instance().Finish();
  EXPECT_THAT(*Files::Read(Files::UserFolder() / "Save/testSave_0.xml"),
              testing::HasSubstr("<monsterQuestInfo><id>2</id><isSmallTalkFinished>false</isSmallTalkFinished>"));
  EXPECT_THAT(
      *Files::Read(Files::UserFolder() / "Save/testSave_0.xml"),
      testing::ContainsRegex("<itemQuestInfo>.*<itemItemStr><typeId>5</typeId><getNum>1<.*<itemGiveQuestInfo>"));

  FreshRun();
  GameSaveMgr::Instance().LoadAll(0);
  // Loading twice must not count or listen twice. Otherwise the first event after it would bring
  // the saved 1 to 3 and finish the quests a step early.
  GameSaveMgr::Instance().LoadAll(0);
  EXPECT_THAT((std::vector{State(5), State(6)}), ElementsAre(finished, failed));
  Do("acceptQuest(1)");
  EXPECT_EQ(State(6), failed) << "only who asks for it tries it again";
  EXPECT_THAT(Roots(nowDoing), ElementsAre(1));
  Do("smallTalk(1,7)");
  // "one" was said before the restart, so the talk has gone on from its saved position.
  EXPECT_THAT(s_Said, ElementsAre("one", "two"));
  StandIn(3, 3);  // where the single one doesn't count again
  // The saved count of 1 becomes 2, which isn't enough, and then 3, which is.
  for (const EMissionState state : {nowDoing, finished}) {
    CountOnce();
    EXPECT_THAT((std::vector{State(2), State(3), State(4)}), testing::Each(state));
  }
}

TEST_F(QuestSlots, NoQuestOfAFormerGameHearsAnything) {
  for (const bool loads : {false, true}) {
    Begin(AllKinds);
    GameSaveMgr::Instance().SaveAll();
    for (const int id : {2, 3, 4}) Set(id, nowDoing);
    CountOnce();
    Set(3, original);  // which goes on listening
    // Slot 0 was saved before the quests were begun, so loading it has to forget the counts just
    // as a new save does.
    loads ? GameSaveMgr::Instance().LoadAll(0) : GameSaveMgr::Instance().StartNewSave(1);
    StandIn(1, 1);
    for (int i = 0; i < 3; ++i) CountOnce();
    EXPECT_THAT((std::vector{State(2), State(3), State(4)}), testing::Each(original));
    for (const int id : {2, 3, 4}) Set(id, nowDoing);
    // Two events after a new start stay below three; a single count left over from the former game
    // would finish the quests.
    for (int i = 0; i < 2; ++i) CountOnce();
    EXPECT_THAT((std::vector{State(2), State(3), State(4)}), testing::Each(nowDoing)) << "they begin at nought";
  }
}

TEST_F(QuestSlots, WhatTheTablesDontKnowIsPassedOver) {
  Begin(AllKinds);
  // Quests 77 and 78 don't exist, the talk position is negative, quest 6 stands in the list of
  // another kind and the number list is shorter than its type list. The count is the largest
  // 32-bit int, so one more kill must not wrap it round to a negative number.
  Files::Write(Files::UserFolder() / "Save/testSave_1.xml", R"(<Config><Mission><MissionSaveStr>
    <baseQuestList><i><id>77</id></i><i><id>1</id><tag>-5</tag></i></baseQuestList>
    <itemQuestList><i><id>6</id><itemList><i><typeId>5</typeId><getNum>1</getNum></i></itemList></i></itemQuestList>
    <monsterQuestList><i><id>2</id><monsterList><i>
      <objIDList>8,9</objIDList><objTypeIdList>1,2</objTypeIdList><objTypeNumList>2147483647</objTypeNumList>
    </i></monsterList></i></monsterQuestList>
    <finishIDList>78,5</finishIDList>
  </MissionSaveStr></Mission></Config>)");
  GameSaveMgr::Instance().LoadAll(1);
  Do("smallTalk(1,7)");
  Kill(1);
  // The negative position is taken as the beginning, so the first talk is played.
  EXPECT_THAT(s_Said, ElementsAre("one"));
  EXPECT_THAT((std::vector{State(2), State(5), State(6)}), ElementsAre(finished, finished, nowDoing));
}
