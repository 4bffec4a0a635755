/*
 * Runs two weapon drills as guides: opens the drill's page, subscribes, and plays the scripts that
 * bring monsters in and clear up afterwards. The pages report the end of a step as an EGuideMsg;
 * CheckMassage answers it with the next script and has the page show success. PageOf takes the
 * page for granted, so it is for use once SetStart has opened it.
 */
#include "game/story/guides/drills/WeaponDrills.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/combat/bullets/Bullet.h"
#include "game/monsters/EnemyMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/drills/DualBladeGuidePage.h"
#include "game/story/guides/drills/GreatSwordGuidePage.h"
#include "game/ui/UIManager.h"

namespace {

// Who is sent to a mark gives up after a while: a box may stand on it. The bars of a scene tell why she obeys no key.
constexpr char BladesBegin[] = "wait(0.5)->createMonsterList(900)->wait(1)->changeAI(900,DSGuide,true)";
// Her lock goes before 900 changes its AI, with half a second between: the other way round he
// could attack while she can't move.
constexpr char BladesEnd[] =
    "questScene(true)->lockMC(true)->wait(0.5)->objMoveTo(MC,3001,false,1.4)->objMoveTo(900,3002,false,1.4)->"
    "wait(1.5)->faceEachOther(MC,900)->questScene(false)->lockMC(false)->wait(0.5)->changeAI(900,QJSwordman,true)";

constexpr char GuardBegins[] = "wait(0.5)->createMonsterList(900)->wait(1)->changeAI(900,GSGuide_Def,true)";
// 900 is removed before 901 is created, and 901 gets its drill AI last, when the scene is over.
constexpr char ShieldBegins[] =
    "questScene(true)->wait(1)->killCharacter(900)->objMoveTo(MC,3001,false,1.4)->wait(1)->removeMonster(900)->"
    "createMonsterList(901)->wait(0.5)->setFaceRight(MC,true)->wait(0.5)->questScene(false)->"
    "changeAI(901,GSGuide_Shield,true)";
constexpr char SwordEnds[] =
    "questScene(true)->lockMC(true)->wait(0.5)->objMoveTo(MC,3001,false,1.4)->wait(1.5)->faceEachOther(MC,901)->"
    "questScene(false)->lockMC(false)";

MyPlayer& She() { return *MyPlayer::Instance(); }
UIManager& Pages() { return UIManager::Instance(); }
ScriptMgr& Scripts() { return ScriptMgr::Instance(); }

DrillPage& PageOf(UIPage id) { return *Ref<DrillPage>(Pages().GetUIPage<DrillPage>(id)); }

}

// --- the dual blades

void GameGuideDualBlade::SetStr(const std::string& s1, const std::string& s2, const std::string& s3) {
  guide_1 = s1;
  guide_2 = s2;
  guide_3 = s3;
}

void GameGuideDualBlade::SetStart() {
  // Without its page the drill couldn't be played, so it counts as finished at once: nothing is
  // subscribed and no monster is brought in.
  if (!Pages().Open<DualBladeGuidePage>(UIPage::DualBladeGuidePage, false)) return void(m_isFinish = true);
  She().SetActorFace(true);
  She().isTest = true;
  Subscribe();
  Scripts().RunScriptByJudgeString(BladesBegin);
  Scripts().RunScript(guide_1);
}

void GameGuideDualBlade::CheckMassage(EGuideMsg megs) {
  if (megs != EGuideMsg::DBSkill_1_End) return;
  Stop();
  PageOf(UIPage::DualBladeGuidePage).ShowSuccess(DrillPage::ESubState::page3);
  Scripts().RunScriptByJudgeString(BladesEnd);
}

// Also takes back what SetStart changed in her: isTest must not outlast the drill, or her hits
// would go on dealing 1.
void GameGuideDualBlade::Stop() {
  GameGuide::Stop();
  She().isTest = false;
  She().State<ActionStatePlayerAttack>(EActionState::playerAttack).SetTargetAtkId("", {});
  Bullet::SavePlayerBlt(false);
}

// --- the great sword

void GameGuideGreatSword::SetStart() {
  if (!Pages().Open<GreatSwordGuidePage>(UIPage::GreatSwordGuidePage, false)) return void(m_isFinish = true);
  She().SetActorFace(true);
  Subscribe();
  Scripts().RunScriptByJudgeString(GuardBegins);
}

void GameGuideGreatSword::CheckMassage(EGuideMsg megs) {
  DrillPage& page = PageOf(UIPage::GreatSwordGuidePage);
  // The first step's message counts only while the page awaits page1; a repeated one would
  // otherwise bring in 901 again.
  if (megs == EGuideMsg::GSSkill_1_End && page.Awaits(DrillPage::ESubState::page1)) {
    Scripts().RunScriptByJudgeString(ShieldBegins);
    page.ShowSuccess(DrillPage::ESubState::page1);
  } else if (megs == EGuideMsg::GSSkill_2_End) {
    Scripts().RunScript(guideStr);
    She().isTest = false;
    Scripts().RunScriptByJudgeString(SwordEnds);
    // Owned by the page, whose HidePage resumes the AI under the same owner.
    EnemyMgr::Instance().PauseAI(Owner(&page));
    Stop();
    page.ShowSuccess(DrillPage::ESubState::page3);
  }
}
