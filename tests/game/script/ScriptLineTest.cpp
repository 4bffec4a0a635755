/*
 * Pins down how a script line is split into arguments, what RunScript answers, and which command
 * names exist. Two commands are registered for this: "hear" copies its arguments into s_Heard,
 * where the tests read them, and "isBig" answers by a number. The messages in the engine's log
 * tell an unknown command or a bad argument from a plain answer.
 */
#include <gmock/gmock.h>

#include "game/script/ScriptMgr.h"
#include "tests/support/TestEngine.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> s_Heard;  // the arguments of the last "hear"

bool Hear(const ScriptCaller&, const ScriptParams& param) {
  s_Heard.clear();
  for (size_t i = 0; i < param.Count(); ++i) s_Heard.push_back(param.Text(i));
  return true;
}
// Arguments count from 0, so this reads the second one: 3.5 in "isBig(this, 3.5 )".
bool IsBig(const ScriptCaller&, const ScriptParams& param) { return param.Float(1) > 3; }

// The variable exists so that Register runs while the program's globals are set up, before a test
// can use the names.
const bool scriptLineTestRegistered = ScriptMgr::Register({{"hear", Hear}, {"isBig", IsBig}});

/// What "hear" gets of this text in brackets.
std::vector<std::string> Heard(const std::string& arguments) {
  // If "hear" did not run, s_Heard would still hold the arguments of an earlier line, so the
  // answer is checked before they are returned.
  EXPECT_TRUE(ScriptMgr::Instance().RunScript("hear(" + arguments + ")"));
  return s_Heard;
}

}

TEST(ScriptLine, SplitsItsArguments) {
  TestEngine engine;
  // Empty brackets give one empty argument, not none.
  EXPECT_THAT(Heard(""), ElementsAre(""));
  // The quotes go, but the blank after the comma stays in the argument.
  EXPECT_THAT(Heard("'a', 'b'"), ElementsAre("a", " b"));
  EXPECT_THAT(Heard("a,,b"), ElementsAre("a", "", "b"));
  EXPECT_THAT(Heard("g(),1,2"), ElementsAre("g()", "1", "2"));
  // Bars keep the commas between them from splitting: this gives three arguments, where the text
  // has three commas and would otherwise give four.
  EXPECT_THAT(Heard("|g(1,2)|,1,2"), ElementsAre("g(1,2)", "1", "2"));
  EXPECT_THAT(Heard("a,|x,y|,c"), ElementsAre("a", "x,y", "c"));
  EXPECT_THAT(Heard("a,|x|"), ElementsAre("a", "x"));
  EXPECT_THAT(Heard("|x|,"), ElementsAre("x", ""));
  // With no comma in the text the bars are kept, unlike in "|x|," just above.
  EXPECT_THAT(Heard("|x|"), ElementsAre("|x|"));
  EXPECT_THAT(Heard("a,|x,y|"), ElementsAre("a", "x,y"));
  EXPECT_THAT(Heard("a,|x,y"), ElementsAre("a", "x,y"));  // a bar that is never closed
  EXPECT_THAT(Heard("a,|x"), ElementsAre("a", "x"));
  EXPECT_THAT(Heard("a,|"), ElementsAre("a", ""));
  // 500 commas separate 501 empty arguments, so a long list must not be cut short.
  const std::string many(500, ',');
  EXPECT_EQ(Heard(many).size(), 501u);
}

TEST(ScriptLine, AnswersWhatItsCommandSays) {
  TestEngine engine;
  auto run = [](const char* line) { return ScriptMgr::Instance().RunScript(line); };
  // A text without an opening bracket and a closing one after it is no command. It answers false
  // and, as the empty log shows further down, without a message.
  for (const char* noLine : {"", "hear", "hear(", "hear)(", "("}) EXPECT_FALSE(run(noLine)) << noLine;
  EXPECT_TRUE(run("isBig(this, 3.5 )"));
  // The comparison is strict, so 3 itself is not big.
  EXPECT_FALSE(run("isBig(this,3)"));
  EXPECT_TRUE(engine.m_Log.empty());

  // An unknown name answers true, so only the log tells that nothing was run.
  EXPECT_TRUE(run("hearr(1)"));
  EXPECT_TRUE(engine.Logged("Not Register hearr(1)"));
  // A leading blank belongs to the name, so " hear" is unknown. The message then has two blanks in
  // a row, its own and that of the line.
  EXPECT_TRUE(run(" hear(1)"));
  EXPECT_TRUE(engine.Logged("Not Register  hear(1)"));

  // An argument that is missing or makes no sense ends the command, which says so.
  EXPECT_FALSE(run("isBig(this)"));
  // "this" is argument 0, so the missing one is number 1. The false here is the same answer as for
  // a number that is too small; the message makes the difference.
  EXPECT_TRUE(engine.Logged("isBig: (this) has no argument 1"));
  EXPECT_FALSE(run("isBig(this,big)"));
  EXPECT_TRUE(engine.Logged("isBig: argument 1 of (this,big) is no number"));
}

/// The whole language. Scripts rely on these names.
constexpr char Language[] = R"(
playMissionSequence playMissionParallel sendMsg playCG runScriptByResult runScriptListByResult
runScriptIDByResult setDate initScene sendMCtoTarget isFirstInPart getItem isHaveItem autoSave openMenuFunction
lockMC addStatistic checkAchievement achievementState runTriggerScript getXueYin checkGameLevel checkGameLevelH
skip timeCount endTimeCount isTimeCountEnd showReadText lockUI backToTitle clearAllScript finishGame
atkBulletBox atkBulletFlyBox atkBulletFlyBox_Trap atkBulletFlyBoxToTarget atkBulletFlyBoxToPos
atkBulletCurveToTarget atkBulletFlyCircle appointBullet faceToMC faceToCenter move changeMCState moveHead
atk_frame atkEffect_frame atk_S atk_S_Effect atk_E pickOn jumpByCurve specialMove attackMove perfectBlock
parabolic duration slowlyFall angleMove invincible pushByCollider tryGrab setSuperArmor playStepParticle
playActorColorChange controlBullet catchMonster pose slowMotion setAtkTarget createMonsterList
createMonsterForOnce createMonsterSequence createMonsterRemain createMonster removeMonster removeSceneObject
repeatCreateMonster ifMCHPState ifObjHPState ifMCDistanceState isInFight isEnemyDead isEnemyNumberLess
enemyRemain isMCCloseRAOrB SetCanStandOnStep isInteractiveEnd attackEnemyDown createSceneObjList killCharacter
setHPPercent addBuff removeAllBuff sendAIMsg restartBowAtk setTokenOwner mcFightState monsterRearmed changeAI
objMoveTo objSpecialMoveTo monsterATKChange outputBulletLog setFaceRight playStepSound setCanBePush
closeDeadWoodFloor lockDyingEff cameraShake actorShake cameraShakeBySwing cameraMove cameraSmooth cameraRotate
cameraScaleHold cameraScale cameraRecoverScale cameraRecover cameraLock setRestrictRect cameraMoveToTarget
cameraFollowMC playSpineEffect playSpineEffectOnSlot playParticleEffect playParticleEffectOnSlot joystickShake
joystickShakeKeep removeJoystickShake setWeather directionBlur stunBlur exposure grayscale contrast saturation
invert motionBlur setGhostEffect showUIIcon showSceneTips showEndTips sceneBlackEffect enemyWarning showShadow
setBossHPActive yinShen playSpine playComic isAnimationEnd playSpineByLoop closeSpineByID closeSpineByName
fadeMCUI darkCorner fadeObject fadeSceneSprite sceneObjEnable hideObj recoverAllHideObj showNameCard
showSceneTitle playEffectByTarget playEffect playEffectSingle playAudio playBGM playSceneMusic fadeOutSceneMusic
changeSceneMusic fadeInOrOutMusic setQuestState acceptQuest isQuestInState smallTalk smallTalkActive
isSmallTalkFinish setSmallTalkFinish isSmallTalkActive playDialog playDialogMove closeDialog openIdea closeIdea
setIdeaState wakeUPIdea startGuide isGuideEnd questScene showCaptions showCaptionsDialog closeCaptions
dialogPaoNew dialogPaoWait dialogPaoWaitAndMove closeDialogPao
)";

TEST(ScriptLine, EveryCommandOfTheLanguageIsKnown) {
  const auto known = ScriptMgr::GetAllScriptName();
  std::istringstream names(Language);
  int count = 0;
  // Looks in one direction only: commands missing from Language, such as "hear" and "isBig", may
  // be known as well.
  for (std::string name; names >> name; ++count) EXPECT_THAT(known, testing::Contains(name));
  // Guards the list itself: a name lost from Language would otherwise go unnoticed, since only
  // listed names are looked up. Whoever adds or removes a name must change this number too.
  EXPECT_EQ(count, 197);
}
