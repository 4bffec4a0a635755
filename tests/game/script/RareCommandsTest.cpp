/*
 * Runs single script lines through ScriptMgr and checks what they change in the game: coins, the
 * locked UI, a monster, the heroine's head and sounds. Run drops nothing but the tests here ignore
 * its answer, so a command counts as working only by its effect. Commands that act on a fighter
 * get it as the caller.
 */
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/SmallPlace.h"

// Commands that the game's own scripts and clips have little or no use for, so that no playing would find them broken.

namespace {

class RareCommands : public SmallPlace {
 protected:
  static bool Run(const std::string& line, Component* caller = nullptr) {
    return ScriptMgr::Instance().RunScript(line, caller);
  }
  static AudioMananger& Audio() { return AudioMananger::Instance(); }
};

}

TEST_F(RareCommands, ATriggersLineRunsFromAfarWhileTheTriggerIsThere) {
  Begin({.triggers = Region(300, "20,0", R"x(EnterMsg="getItem(10001,5)")x")});
  const int coins = PackageMgr::Instance().Count(ItemID::Coins);
  // Only the first line may pay: 300 gives 5 coins, 301 names no trigger, and after the removal
  // 300 is gone as well. A second payment would make it 10.
  for (const char* line :
       {"runTriggerScript(300)", "runTriggerScript(301)", "removeSceneObject(300)", "runTriggerScript(300)"})
    Run(line);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins), coins + 5);
}

TEST_F(RareCommands, AConditionChoosesBetweenTwoEntries) {
  m_Game.Write("Config/SceneScript.xml", R"x(<scripts>
    <cutscene ID="7"><scene_parallel><a cmd="lockUI(true)"/></scene_parallel></cutscene>
    <cutscene ID="8"><scene_parallel><a cmd="lockUI(false)"/></scene_parallel></cutscene></scripts>)x");
  // The restart comes after the writing, so that the game starts with these two entries in place.
  m_Game.Restart(EGameState_Exit);
  Run("runScriptIDByResult(isTimeCountEnd(1),7,8)");
  EXPECT_TRUE(ScriptMgr::Instance().LockUI);
  // No fight is on, so the last number, 8, is chosen. The UI is still locked by entry 7, which
  // makes the unlocking visible.
  Run("runScriptIDByResult(isInFight(),7,8)");
  EXPECT_FALSE(ScriptMgr::Instance().LockUI);
}

TEST_F(RareCommands, AFighterIsTurnedAndMarked) {
  Begin({.monsters = R"(<object name="Far" position="-28,0.1"><MonsterObject Type="QJSwordman" ID="1"/></object>)"});
  Monster& monster = *Ref(Monster::Find(1));
  // Going on and then off shows that each command obeys its argument in both directions.
  for (const bool on : {true, false}) {
    Run(fmt::format("setSuperArmor(this,{})", on), &monster);
    Run(fmt::format("setCanBePush({})", on), &monster);
    Run(fmt::format("monsterATKChange({})", on), &monster);
    EXPECT_EQ(monster.m_bSuperArmor, on);
    EXPECT_EQ(monster.CanBePush, on);
    EXPECT_EQ(monster.AI()->getVariable<bool>("ATKChange"), on);
  }
  // Turned away from the right first, so that faceToMC has something to change.
  monster.SetActorFace(false);
  Run("faceToMC()", &monster);
  EXPECT_TRUE(monster.FaceRight());

  const Vector3 head = Ref(She().Head())->LocalPosition();
  Run("moveHead(MC,0.7)");
  EXPECT_EQ(She().Head()->LocalPosition(), Vector3(head.x, 0.7f, head.z));
}

TEST_F(RareCommands, SoundsTakeTheirArguments) {
  Begin({});
  // Sound IDs are expected to count up by one, so the next sound gets this one. Another sound
  // played in between would take it.
  const int id = Audio().Play({.Path = "ui_dying", .Type = AudioMananger::AudioType::SE}) + 1;
  Run("playEffectSingle(jump,0.5,-0.25,1)");
  m_Game.Frames(2);
  const AudioSource& sound = *Ref(Audio().GetAudioByID(id));
  EXPECT_EQ(sound.m_Pitch, 0.5f);
  EXPECT_EQ(sound.m_Pan, -0.25f);

  const auto* source = Object::Create("Band", Object::Find("Scene"))->Add<AudioSource>();
  Run("changeSceneMusic(Band,Auidio/SE/jump)");
  m_Game.Frames(2);
  EXPECT_EQ(source->m_Clip, sound.m_Clip);

  // Silence comes first; otherwise music that had simply never stopped would pass for music faded
  // in.
  for (const bool on : {false, true}) {
    Run(fmt::format("fadeInOrOutMusic({},3)", on));
    Wait(1.3f);
    EXPECT_EQ(Audio().Heard(AudioMananger::AudioType::BGM) > 0, on);
  }
}
