/*
 * Runs the content checks over the game's own files and expects no complaint, then over files with
 * mistakes in them and expects these to be named with their place. Complaints are read from
 * m_Errors, or from the standard output where CheckContent runs as a whole. Where the game holds a
 * table in memory, a test writes the file first and restarts the game before it checks. Two more
 * tests sample the clips of the skeletons and watch the star in the slot glint.
 */
#include <gmock/gmock.h>

#include <pugixml.hpp>

#include "ContentFolders.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Files.h"
#include "engine/skeleton/SkeletonData.h"
#include "game/devtools/check/ContentCheck.h"
#include "tests/support/TestGame.h"

// What is written by hand and only shows when somebody plays it. "heroine --check" reads the same without the tests.

namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

/// A text of the game's content, with one thing changed in it.
std::string Changed(const std::string& path, const std::string& from, const std::string& to) {
  const std::string text = Files::Read(std::filesystem::path(ContentSources) / path).value();
  // If the content has changed and from is no longer in it, nothing would be replaced and the test
  // would wait for a fault that isn't there. An empty from is found in any text.
  EXPECT_NE(text.find(from), text.npos) << path << ": " << from;
  return Replaced(text, from, to);
}

// Each fault needs to be only a part of some message, and messages beyond these are let pass.
void ExpectNamed(const std::vector<std::string>& errors, std::initializer_list<const char*> faults) {
  for (const char* fault : faults) EXPECT_THAT(errors, Contains(HasSubstr(fault)));
}

}

TEST(Content, EverythingThatIsNamedIsThere) {
  TestGame game(EGameState_LogIn);
  CheckClips(ContentSources);
  CheckTrees();
  CheckCombat();
  CheckRows();
  CheckStory(ContentSources);
  CheckQuests(ContentSources);
  EXPECT_THAT(game.m_Errors, IsEmpty());
}

TEST(Content, EachPlaceStandsWholeAndItsExitsLeadSomewhere) {
  TestGame game(EGameState_LogIn);
  CheckPlaces(*game, ContentSources);
  EXPECT_THAT(game.m_Errors, IsEmpty());
}

/// Its colour tells whether she can guard, so it doesn't come back smaller or in another colour.
TEST(Content, ABlowIsAnnouncedByOneStar) {
  // Seen is the scale above which the star counts as visible. Step is in frames, and half a frame
  // also catches what happens between two whole ones.
  constexpr float Seen = 0.05f, Step = 0.5f;
  TestGame game(EGameState_LogIn);
  int stars = 0;
  for (const auto& file : AssetFiles(std::filesystem::path(ContentSources) / "Skeletons")) {
    if (file.extension() != ".skeleton") continue;
    const auto figure = Assets::Load<SkeletonData>("Skeletons/" + file.stem().string());
    const auto* star = figure->FindSlot("glint");
    if (!star) continue;
    for (const auto& clip : figure->clips) {
      std::vector<float> values = figure->rest;
      float green = -1;  // of the star that is seen, which is what gold and red differ in
      // Tells that a star was seen and has since shrunk, while its slot is still shown. With
      // scales of 0, 0.6, 0.02 and 0.6, green is set at the second, gone at the third, and the
      // fourth fails.
      bool gone = false;
      for (float frame = clip.Begin(); frame <= clip.length; frame += Step) {
        clip.Sample(frame, values);
        // A negative Shown means that the slot shows nothing.
        const bool shown = values[figure->At(SkeletonData::Shown, star->index)] >= 0;
        const bool seen = shown && values[figure->At(SkeletonData::ScaleX, star->bone)] > Seen;
        // Hiding the slot ends this star. The next one counts as new and may have a colour of its
        // own.
        if (!shown) gone = false, green = -1;
        if (!seen) {
          gone = green >= 0;
          continue;
        }
        const float now = values[figure->At(SkeletonData::Green, star->index)];
        // The first sight of a star sets the colour that its later frames are held to.
        if (green < 0) green = now, ++stars;
        EXPECT_FALSE(gone) << figure->name << " " << clip.name << " shows it again at " << frame;
        EXPECT_NEAR(now, green, 0.01f) << figure->name << " " << clip.name << " changes it at " << frame;
      }
    }
  }
  // Without a single star the expectations above would never have been tried, and the test would
  // pass for nothing.
  EXPECT_GT(stars, 0);
}

TEST(Content, AStarAnnouncesWhatIsThrownOrShotAtHer) {
  // Higher than the 0.05 of the test before: a star that has barely begun to grow is no
  // announcement.
  constexpr float Seen = 0.2f;
  TestGame game(EGameState_LogIn);
  int shots = 0;
  for (const auto& file : AssetFiles(std::filesystem::path(ContentSources) / "Config/ActorData")) {
    pugi::xml_document events;
    ASSERT_TRUE(events.load_file(file.c_str())) << file;
    // Finds the events by the command in their text, whichever clip they belong to.
    for (const auto& found : events.select_nodes("//AniEventSubData[contains(@EventString,'ToTarget(') or "
                                                 "contains(@EventString,'ToPos(')]")) {
      // The name of the clip stands two levels above the event, and the file is called like the
      // skeleton.
      const std::string name = file.stem().string(), thrown = found.node().parent().parent().attribute("Name").value();
      const auto figure = Assets::Load<SkeletonData>("Skeletons/" + name);
      const auto* star = figure->FindSlot("glint");
      const auto clip = std::ranges::find(figure->clips, thrown, &SkeletonData::Clip::name);
      // Both are used without a further look below, so a missing slot or clip has to end the test
      // here.
      ASSERT_TRUE(star && clip != figure->clips.end()) << name << " " << thrown;
      std::vector<float> values = figure->rest;
      bool announced = false;
      // Ends before the frame of the event, for the star must come first: with an event at frame
      // 10 and a clip that begins at 0, frames 0 to 9 are looked at.
      for (float frame = clip->Begin(); frame < found.node().attribute("FramesCount").as_float(); ++frame) {
        clip->Sample(frame, values);
        // One frame with the star is enough; it may be gone again by the time of the throw.
        announced |= values[figure->At(SkeletonData::Shown, star->index)] >= 0 &&
                     values[figure->At(SkeletonData::ScaleX, star->bone)] > Seen;
      }
      EXPECT_TRUE(announced) << name << " " << thrown;
      ++shots;
    }
  }
  EXPECT_GT(shots, 0);
}

TEST(Content, AMistakeIsNamedWithItsPlace) {
  struct Mistake {
    const char *path, *from, *to, *fault;
  };
  // Each row has a file, a piece of its text, what takes its place and a part of the message this
  // must bring. An empty from makes the last text the whole file, which is how the final two come
  // to be unreadable. The \n before a key ties it to the start of a row, so "\n2_2," can't match
  // within 12_2.
  constexpr Mistake mistakes[] = {
      {"ScenePart/2/Part_2.xml", "ControlID=\"209\"", "ControlID=\"208,209\"", "place 2-2: 208: it controls itself"},
      {"Config/SaveUIInfo.csv", "\n2_2,", "\n2_9,", "SaveUIInfo.csv: there is no row 2_2"},
      {"Config/ActorData/MC.xml", "Name=\"jumped\"", "Name=\"jump\"",
       "MC.xml: jumped: a clip that ends needs an AnimEnd"},
      {"Config/ActorData/ZhaoWei.xml", "parabolic(", "parabolik(", "there is no command parabolik"},
      {"Actor/QJBigSwordman.xml", "<object name=\"QJBigSwordman\" pos", "<object name=\"Ox\" pos",
       "Actor/QJBigSwordman: there is no Config/ActorData/Ox.xml"},
      {"BehaviorTree/QJShieldMan.xml", "<PlayAni ", "<PlayAnni ", "there is no task PlayAnni"},
      {"BehaviorTree/JianLi.xml", "\"W1_veil\"", "\"W1_veal\"", "JianLi has no clip W1_veal"},
      {"BehaviorTree/ZhongLiNan.xml", "$IntoFightName", "$IntoFihgt", "nobody else knows the variable IntoFihgt"},
      {"Config/Monster/MonsterForm_Hell.csv", "\n100103,", "\n100193,",
       "MonsterForm_Hell.csv: there is no row 100103 for QJCrossbowMan"},
      {"Config/Monster/MonsterForm_Easy.csv", "100103,QJCrossbowMan", "100103,QJCrosbowMan",
       "MonsterForm_Easy.csv: 100103: Resource can't be \"QJCrosbowMan\""},
      {"Config/CharacterParam.xml", "path=\"NPC\"", "path=\"NCP\"", "LT_NPC has no tree NCP"},
      {"Config/LanguageCharacter_US.csv", "\nBeast_Archer,", "\nBeast_Acher,",
       "MonsterReadForm.csv: 100103: there is no text Beast_Archer in US"},
      {"Config/ItemForm.csv", "\n60001,", "\n60001,No_Such_", "ItemForm.csv: 60001: there is no text No_Such_"},
      {"Config/MoveDemos.csv", "\nGreat_SDK,", "\nGreat_SKD,", "MoveDemos.csv: Great_SDK: the skill page has no film"},
      {"Config/LevelDetial.xml", "", "<levels>\n<Level></levels>", "LevelDetial.xml:2:"},
      {"Config/MissionResource.xml", "", "<Object", "This Config Is Error : MissionResource"}};
  // This first start is there for the folder to write into. What counts is the Restart, which
  // reads the changed files.
  TestGame game(EGameState_Exit);
  for (const auto& [path, from, to, fault] : mistakes) game.Write(path, *from ? Changed(path, from, to) : to);
  game.Restart(EGameState_LogIn);
  CheckClips(ContentSources);
  CheckTrees();
  CheckRows();
  // The changed ScenePart lies in the test's own content folder, so this check is given that one.
  CheckPlaces(*game, game.Folder() / "content");
  for (const auto& [path, from, to, fault] : mistakes) EXPECT_THAT(game.m_Errors, Contains(HasSubstr(fault)));
}

TEST(Content, ATableThatCantBeReadHidesNoOtherAndBlamesNone) {
  TestGame game(EGameState_Exit);
  constexpr const char* broken[] = {"Config/ActorData/PaperFigure.xml", "Config/BulletTemplate.xml",
                                    "Config/MissionScript.xml"};
  for (const std::string path : broken) {
    // Replacing nothing by nothing simply reads the file.
    const std::string text = Changed(path, "", "");
    // Cuts the text off before its last closing tag, so the outermost element stays open and the
    // file can't be parsed.
    game.Write(path, text.substr(0, text.rfind("</")));
  }
  // This table can be read, and its one wrong clip must still be found beside the broken files.
  game.Write("Config/AttackForms.csv", Changed("Config/AttackForms.csv", "W1_atkA,", "W1_atkQ,"));
  game.Restart(EGameState_LogIn);
  CheckClips(ContentSources);
  CheckCombat();
  CheckQuests(ContentSources);
  ExpectNamed(game.m_Errors,
              {"PaperFigure.xml:", "BulletTemplate.xml:", "MissionScript.xml:", "there is no clip W1_atkQ"});
  // With the tables of bullets and scripts unreadable, whatever refers to them would seem to lead
  // nowhere. These messages would blame the wrong file.
  for (const char* blame : {"no bullet", "no script"}) EXPECT_THAT(game.m_Errors, Not(Contains(HasSubstr(blame))));
}

/// Without her, or what the first scene is made of, nobody enters a place.
TEST(Content, AGameThatCantBeginIsStillCheckedToTheEnd) {
  const std::filesystem::path folder = TestEngine().Folder();  // which is gone, and free
  Engine::Options folders;
  // folder comes first, so that the broken file in it is taken ahead of the real one of the same
  // name.
  folders.content = {folder, ContentSources, ContentBuilt};
  for (const char* file : {"Actor/MC.xml", "Camera.xml"}) {
    Files::Write(folder / file, "<object");
    testing::internal::CaptureStdout();
    EXPECT_FALSE(CheckContent(folders));
    // The name shows that the broken file was noticed, and the line with the faults that the check
    // went on after it.
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::AllOf(HasSubstr(file), HasSubstr(" faults\n")));
    // Otherwise the broken MC.xml would still be there when Camera.xml has its turn.
    std::filesystem::remove_all(folder);
  }
}

TEST(Content, WhatWouldLockAFighterIsNamedWithItsPlace) {
  TestEngine engine;
  // Nearly each event of W1_atkA brings a fault of its own: a blank before 'atkCheck', the unknown
  // rolChange, and an atk_frame that asks for bullet 7 and box 9 at frame 900, long after the clip
  // is over. None of them is an AnimEnd, which is one fault more. W1_atkX is a clip that the
  // skeleton doesn't have.
  engine.Write("Config/ActorData/MC.xml", R"(<ArrayOfAniEventData>
    <AniEventData><Name>W1_atkA</Name><EventList>
      <AniEventSubData><EventString>sendMsg(this,'atkChange')</EventString><FramesCount>4</FramesCount></AniEventSubData>
      <AniEventSubData><EventString>sendMsg(this,'interrupt')</EventString><FramesCount>9</FramesCount></AniEventSubData>
      <AniEventSubData><EventString>sendMsg(this, 'atkCheck')</EventString><FramesCount>9</FramesCount></AniEventSubData>
      <AniEventSubData><EventString>sendMsg(this,'rolChange')</EventString><FramesCount>9</FramesCount></AniEventSubData>
      <AniEventSubData><EventString>atk_frame(this,7,9,4)</EventString><FramesCount>900</FramesCount></AniEventSubData>
    </EventList></AniEventData>
    <AniEventData><Name>W1_atkX</Name></AniEventData>
  </ArrayOfAniEventData>)");
  // Row 1 has 9 under touchGround, and there is no form 9. Row 2 misspells DualBlade and names a
  // clip that isn't there. Row 3 loops with 0 as its end, and its success leads to form 1, which
  // has None as its gap.
  engine.Write("Config/AttackForms.csv", R"(moves
id,weapon,info,gap,aniName,loop,trigger,success,defeat,end,touchGround,State,points
1,DualBlade,J,None,W1_atkA,false,down,0,0,0,9,stand,Atk
2,DualBlades,DDJ,None,W1_atkZ,false,down,0,0,0,0,run,Atk
3,GreatSword,K,Atk,W2_skyA,true,hold,1,0,0,0,stand,
)");
  CheckClips(ContentSources);
  // jumpre stands nowhere in the MC.xml above, so leaving a clip out can be a fault too.
  ExpectNamed(engine.m_Errors,
              {"MC.xml: W1_atkA: a clip that ends needs an AnimEnd", "MC.xml: W1_atkA: atkChange opens too early",
               "MC.xml: W1_atkA: a blank makes it something else", "MC.xml: W1_atkA: unknown window rolChange",
               "MC.xml: W1_atkA: there is no bullet 7", "MC.xml: W1_atkA: no BoundingBox_9",
               "MC.xml: W1_atkA: nothing happens after its end", "MC.xml: there is no clip W1_atkX",
               "MC.xml: jumpre: nothing lifts her", "AttackForms: 1: there is no form 9",
               "AttackForms: 1: a first move needs a row for run too", "AttackForms: 2: DualBlades is no such word",
               "AttackForms: 2: there is no clip W1_atkZ", "AttackForms: 2: with a direction it works only where",
               "AttackForms: 3: 1 follows by itself", "AttackForms: 3: nothing ends this loop",
               "AttackForms: 3: without a prefix it needs a twin"});
}

TEST(Content, MisspeltWordsOfCombatAreNamed) {
  TestGame game;
  // The first effect has two mistakes, in type and in targets. Both are expected, so an unknown
  // type mustn't end the check of its effect.
  game.Write("Config/BulletTemplate.xml", R"(<bullets><bullet id="1" weapon="Greatsword">
    <effect type="supress" damage="1" targets="bullet_withoutdead"/>
    <effect type="suppress" suppressType="flyFall" flyCurves="Throne"/>
    <effect type="addBuff" buffId="5"/><effect type="crash"/></bullet></bullets>)");
  game.Write("Config/Monster/SuppressRule/Rebel.csv",
             "-\nWeaponType,Original,SwitchState,ArmorState,Height,Distance\nLongBow,hurt,None,none,0,0\n"
             "LongBow,hurt,hurt,none,0,0\n");
  // CheckCombat looks at the tables the game has in memory, so they have to be read again first.
  game.Restart(EGameState_CG);
  CheckCombat();
  ExpectNamed(game.m_Errors, {"bullet 1: unknown word Greatsword", "supress", "bullet_withoutdead", "no curve Throne",
                              "no buff 5", "nothing comes of crash", "rules Rebel: unknown word None",
                              "only the first rule counts for LongBow hurt"});
}

TEST(Content, WhatAScriptNamesInVainIsFoundWhereverItStands) {
  TestEngine engine;
  // Both stands here twice, and Chinese has no counterpart in the other file.
  engine.Write("Config/LanguageStory_CN.csv", "Both,好\nChinese,好\nBoth,又\n");
  // The comma in "Well, then" begins a new cell, so the text of Both would end at Well. English is
  // missing on the Chinese side.
  engine.Write("Config/LanguageStory_US.csv", "Both,Well, then\nEnglish,Yes\n");
  // Copies and hidden files such as editors leave behind must not be read as content. A message
  // about one of them would be one too many for the exact match at the end.
  for (const char* leftover : {"Config/LanguageStory_CN.csv.orig", "Config/LanguageStory_CN.csv~",
                               "Config/.#LanguageStory_CN.csv", "ScenePart/94/.Part_1.xml"})
    engine.Write(leftover, "Both,好\n");
  engine.Write("Config/SaveUIInfo.csv", "Level,chaptersName,location\nplace,key,key\n94_1,Both,Place_94_1\n");
  // Quest 11 is there and may be named below; the 12 that should follow it isn't.
  engine.Write("Config/MainMission.xml", R"(<m><mainQuest ID="1"><baseQuest id="11" nextID="12"/></mainQuest></m>)");
  engine.Write("Config/IdeaForm.xml", R"(<i><Idea ID="1"><ideaSYS ideaKEY="Ask" scriptID="404"/></Idea></i>)");
  // Commands also stand inside others: openIdea(2) within waitFor, quest 13 and the text Lost
  // between the bars of runScriptByResult. They must be found there too. acceptQuest(11) and
  // openIdea(1) are right and must bring no message. In playDialog(Both, Both) the second name
  // keeps its blank, so " Both" is a text that doesn't exist, and the message has two blanks in a
  // row.
  engine.Write("Config/SceneScript.xml", R"x(<scripts><cutscene ID="7"><scene_sequence>
    <a cmd="skip(true)"/><a cmd="waitFor(openIdea(2))"/><a cmd="acceptQuest(11)"/><a cmd="openIdea(1)"/>
    <a cmd="runScriptByResult(|isQuestInState(13,finished)|,7,|dialogPaoNew(Lost,2,MC)|)"/>
    <a cmd="playDialog(Both, Both)"/><a cmd="wait(1)"/>
  </scene_sequence></cutscene><cutscene ID="9"><scene_sequence>
    <a cmd="dialogPaoWait(Both,MC)"/>
  </scene_sequence></cutscene></scripts>)x");
  // A message may be the number of a script, like the 8 here, or commands joined by ->, like those
  // in EnterMsg.
  engine.Write(
      "ScenePart/94/Part_1.xml",
      R"x(<object><SceneTrigger ExitMsg="8"><EnterMsg>wait(1)->autosave()</EnterMsg></SceneTrigger></object>)x");
  std::vector<testing::Matcher<std::string>> expected;
  for (const char* fault :
       {"Chinese is missing in US", "English is missing in CN", "already for Both", "cuts off the text of Both",
        "MainMission.xml:1: there is no quest 12", "no text Ask", "no script 404", "no idea 2", "no quest 13",
        "no text Lost", "no text  Both", "has no end in 7", "last words of 7", "Part_1.xml:1: there is no script 8",
        "no command autosave", "last words of 9", "SaveUIInfo.csv: there is no text Place_94_1"})
    expected.push_back(testing::HasSubstr(fault));
  CheckStory(engine.Folder() / "content");
  // Each pattern needs a message of its own and no message may be left over, so a false alarm
  // fails the test as well.
  EXPECT_THAT(engine.m_Errors, testing::UnorderedElementsAreArray(expected));
}

TEST(Content, WhatNamesNoQuestIsNamed) {
  TestGame game;
  // The file has a name of no importance: what is wrong is found by the commands and attributes in
  // it. The number after the name is the line, with four faults in the first and three in the
  // second.
  game.Write("Config/Odd.xml", R"x(<a cmd="setQuestState(9001,finishd)->openIdea(9002)->dialogPaoNew(Quest_None,1,MC)"/>
    <baseQuest nextID="9003"><script state="nowDoing" scriptID="9004"/><condition name="Idea_Move"/></baseQuest>)x");
  CheckQuests(game.Folder() / "content");
  // The messages are compared whole here, and there may be no others.
  EXPECT_THAT(game.m_Errors,
              testing::UnorderedElementsAre("Config/Odd.xml:1: no quest 9001", "Config/Odd.xml:1: no state finishd",
                                            "Config/Odd.xml:1: no idea 9002", "Config/Odd.xml:1: no text Quest_None",
                                            "Config/Odd.xml:2: no quest 9003", "Config/Odd.xml:2: no script 9004",
                                            "Config/Odd.xml:2: no option Idea_Move"));
}

TEST(Content, WhatIsWrongWithAPlaceIsNamed) {
  TestGame game(EGameState_LogIn);
  game.Write("Scenes/94.xml", R"(<scene><object name="Scene"/><object name="NewCamera" template="Camera"/></scene>)");
  // TriggerRoot and MonsterFactory are only names of objects here, without the components that
  // Part_1 has under the same names. So nothing comes of Arrival and Ox, which lie in them.
  game.Write("ScenePart/94/Part_2.xml", R"(<object name="Part_2">
    <object name="TriggerRoot"><object name="Arrival"><ScenePoint ID="401"/></object></object>
    <object name="MonsterFactory"><object name="Ox"><MonsterObject ID="1"/></object></object>
  </object>)");
  // A ControlID without a place means the same part, and 94-2:290 means part 2; neither 202 nor
  // 290 exists. Plate has the ID 203 and controls 203, which is itself. The exit sends her to
  // point 400 of 94-2, where there is only 401, and its EnterMsg leads to 94-3, which nobody
  // wrote.
  game.Write("ScenePart/94/Part_1.xml", R"x(<object name="Part_1">
    <object name="NewInteractFactory"><NewInteractFactory/>
      <object name="Lamp" template="Things/BoatLamp">
        <RotateInteractObject ID="201"/><RelatedObject ControlID="202,94-2:290"/>
      </object>
      <object name="Plate" template="Things/Plate"><InteractBaseObject ID="203"/><RelatedObject ControlID="203"/></object>
    </object>
    <object name="MonsterFactory"><MonsterFactory/>
      <object name="M"><MonsterObject ID="1" Type="Nobody"/></object>
    </object>
    <object name="TriggerRoot"><TriggerRoot/>
      <object name="Exit" template="Things/ExitRight">
        <SceneTrigger ID="301" StayMsg="sendMCtoTarget(400,true,94,2,false)" EnterMsg="initScene(94,3,true)"/>
      </object>
    </object>
  </object>)x");
  CheckPlaces(*game, game.Folder() / "content");
  ExpectNamed(game.m_Errors,
              {"94-1: 201: it names 202", "94-1: Lamp names 290", "leads to 400 of 94-2", "leads to 94-3",
               "94-1: 203: it controls itself", "94-1: 1: there is no kind of monster \"Nobody\"", "no row 94_1",
               "94-2: BornPoint", "94-2: nothing comes of Arrival, for it lies in no TriggerRoot",
               "nothing comes of Ox", "94-2: SceneRoot/Collider/Edge"});
}
