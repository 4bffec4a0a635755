/*
 * Defines commands that scripts call by name to run other scripts, change places, keep time, give
 * items, count achievements, lock controls and save. Each gets its caller and its arguments, acts
 * on the managers and the heroine, and returns a bool. That result matters, because the commands
 * that choose between scripts run one as their condition. Apart from the three locks, nothing is
 * kept here between calls. The table at the end ties the names to the functions while the statics
 * are initialised.
 */
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/Victory.h"
#include "game/flow/GameStateMgr.h"
#include "game/flow/GameTimeMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/Trigger.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/Amounts.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/pages/ReadLiterature.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptLock.h"
#include "game/script/ScriptMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/ShowTipsPage.h"

// What steers the scripts themselves, and the game around them.

namespace {

// OpenMenuFunciton compares with this number to reach AchieveShopMgr; other numbers go to the
// heroine.
constexpr int PointsShop = 100;  // among the functions of the menu

ScriptMgr& Scripts() { return ScriptMgr::Instance(); }
MyPlayer& She() { return *Ref<MyPlayer>(MyPlayer::Instance()); }  // an error while there is none
// Can be null, so look before using it, as the lock of the skip prompt does.
MainPage* HUD() { return UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage); }

// --- other scripts

/// A list within an entry of the tables.
bool PlayInner(const ScriptCaller& caller, const ScriptParams& param, bool sequence) {
  // The first argument is the id of the entry, the second the number of the list in it. If either
  // isn't there, steps is null and the error names both.
  const auto* entry = BaseDataMananger::Instance().GetMissionScriptData(param.Int(0));
  const auto* steps = entry ? entry->InnerScript(param.Int(1)) : nullptr;
  if (!steps) throw std::runtime_error(fmt::format("script {} has no list {}", param.Text(0), param.Text(1)));
  const auto list = Scripts().CreateScriptList(caller.As<Object>());
  list->AddScriptList(*steps);
  // The steps and their mode have to be set before Start. True is for playMissionSequence, false
  // for playMissionParallel.
  list->SetSequence(sequence);
  list->Start();
  return true;
}
bool PlayMissionSequence(const ScriptCaller& caller, const ScriptParams& param) {
  return PlayInner(caller, param, true);
}
bool PlayMissionParallel(const ScriptCaller& caller, const ScriptParams& param) {
  return PlayInner(caller, param, false);
}

// Hands its own caller on, so that the inner script runs on behalf of the same one. The result is
// true whatever the inner script returned.
bool SendMsg(const ScriptCaller& caller, const ScriptParams& param) {
  Scripts().RunScript(param.Text(0), caller);
  return true;
}

// The list gets no object as its caller, unlike those of PlayInner, and the command returns as
// soon as it is started.
bool PlayCG(const ScriptCaller&, const ScriptParams& param) {
  Scripts().CreateScriptList(nullptr, param.Text(0))->Start();
  return true;
}

/// The second argument if the first one holds, else the third.
std::string Chosen(const ScriptParams& param) { return param.Text(Scripts().RunScript(param.Text(0)) ? 1 : 2); }

// The chosen argument may be an id or a script. With
// runScriptByResult(checkGameLevelH(),12,lockMC(true)) list 12 starts at the difficulties Hard and
// Hell, and at the others the heroine is locked.
bool RunScriptByResult(const ScriptCaller&, const ScriptParams& param) {
  // Kept in a variable because Chosen runs the condition, and a second call would run it again.
  const std::string chosen = Chosen(param);
  int id = 0;
  if (FromText(chosen, id))
    Scripts().RunScriptListById(id);
  else
    Scripts().RunScript(chosen);
  return true;
}

// Chooses like RunScriptByResult, but leaves it to RunScriptByJudgeString to read what was chosen.
bool RunScriptListByResult(const ScriptCaller&, const ScriptParams& param) {
  Scripts().RunScriptByJudgeString(Chosen(param));
  return true;
}

bool RunScriptIDByResult(const ScriptCaller&, const ScriptParams& param) {
  // The order is turned round because the result of the condition is the index: false is 0 and
  // takes the third argument, true is 1 and takes the second.
  const int ids[] = {param.Int(2), param.Int(1)};
  Scripts().RunScriptListById(ids[Scripts().RunScript(param.Text(0))]);
  return true;
}

// The argument is the end of the object's name: 3 stands for Trigger_0_3. If there is no such
// object, or it has no Trigger, nothing runs. The result is false in either case, so it doesn't
// tell whether a script ran.
bool RunTriggerScript(const ScriptCaller&, const ScriptParams& param) {
  const Object* object = Object::Find("Trigger_0_" + param.Text(0));
  if (const auto* trigger = object ? object->TryGet<Trigger>() : nullptr) Scripts().RunScript(trigger->EnterMsg);
  return false;
}

bool ClearAllScript(const ScriptCaller&, const ScriptParams&) {
  Scripts().RmoveAllOther();
  return true;
}

// --- places

/// initScene(): on to the next part, when no monster is left. initScene(level,part,force) and (…,faceRight): there.
bool InitScene(const ScriptCaller&, const ScriptParams& param) {
  const bool next = param.Count() < 2;
  // Level 0 with part 0 means the next part as well, so initScene(0,0,true) goes on to it even if
  // monsters are left.
  const int level = next ? 0 : param.Int(0), part = next ? 0 : param.Int(1);
  const bool force = !next && param.Bool(2), faceRight = param.Count() < 4 || param.Bool(3);
  // Both refusals come before anything is changed, so the command can simply be called again. An
  // attack holds it up even when force is set.
  if (She().CurActionState() == EActionState::playerAttack) return false;
  if (!force && AnEnemyIsLeft()) return false;
  if (level != 0 || part != 0)
    LevelMgr::Instance().Load(level, part, 0, UIPage::MainPage);
  else
    LevelMgr::Instance().Next();
  She().SetActorFace(faceRight);
  return true;
}

/// To a place in another part, or with level and part 0 to an actor of this one.
bool SendMC(const ScriptParams& param, bool force) {
  // The arguments are the target, the facing, the level, the part and, for sendMCtoTarget, the
  // force. The target has two meanings: it is handed to Load when a level or part is given, and is
  // otherwise the id of an actor.
  const int level = param.Int(2), part = param.Int(3);
  const bool faceRight = param.Bool(1);
  const EActionState state = She().CurActionState();
  if (state == EActionState::dead || state == EActionState::playerAttack) return false;
  if (!force && AnEnemyIsLeft()) return false;
  if (level != 0 || part != 0) {
    She().SetActorFace(faceRight);
    LevelMgr::Instance().Load(level, part, param.Int(0), UIPage::MainPage);
    return true;
  }
  const Actor* target = ActorObjectMgr::Instance().Get<Actor>(param.Long(0));
  // Without the actor she stays where she is and keeps her facing, and the result is false.
  if (!target) return false;
  She().SetPostion(target->Postion());
  She().SetActorFace(faceRight);
  return true;
}
bool SendMCtoTarget(const ScriptCaller&, const ScriptParams& param) { return SendMC(param, param.Bool(4)); }

/// What an exit asks, again and again: she leaves by her own will, so neither in a scene nor before a fight is told to
/// its end. Who stands there, or has only rolled there from a blow, doesn't want to leave.
bool LeaveFor(const ScriptCaller&, const ScriptParams& param) {
  constexpr float ReasonTime = 2.5f;
  const auto& steered = She()._behaviorData;
  // The second argument is the side that the exit lies on. SendMC reads the same one as her
  // facing, so she arrives looking the way she walked.
  const bool walksOut = steered.MoveSpeed > 0 && steered.FaceRight == param.Bool(1);
  if (!walksOut) return false;
  // The reminder decides nothing; whether she may leave is worked out below.
  if (EnemiesAreOutOfSight() && She().CurActionState() == EActionState::playerMove)
    ShowTipsPage::Remind("Tip_NoLeaving", ReasonTime,
                         [] { return !AnEnemyIsLeft() || She().ActionStateSystem().IsDying(); });
  // SendMC isn't even called while one of these holds. As it is called without force, it also
  // refuses during an attack or while an enemy is left.
  const bool stays = She().IsLock() || She().ActionStateSystem().IsDying() || !TheFightIsOver();
  return !stays && SendMC(param, false);
}

bool IsFirstInPart(const ScriptCaller&, const ScriptParams& param) {
  return LevelMgr::Instance().IsFirstIn(param.Int(0), param.Int(1));
}

/// Nothing of this game may go on at the title, or reach into the next one.
bool BackToTitle(const ScriptCaller&, const ScriptParams&) {
  // The scripts go first, so that no list is still under way when the managers that it acts on are
  // cleared.
  Scripts().RemoveAll();
  GameSaveMgr::Instance().ForgetOwed();
  GameTimeMgr::Instance().Clear();
  MissionMgr::Instance().ClearTalkList();
  LevelMgr::Instance().ClearCurPart();
  She().readConfig();  // or she might bleed to death there
  She().Show(false);
  UIManager::Instance().CloseAllUI();
  EnemyMgr::Instance().clear();
  Scripts().SetPause(true);  // only now: a menu that closes ends the pause
  // Comes after all the clearing, so that the new state begins with the pages closed and the
  // monsters gone.
  GameStateMgr::Instance().ChangeState(EGameState_CG);
  return true;
}

// --- time

bool SetDate(const ScriptCaller&, const ScriptParams& param) {
  GameTimeMgr::Instance().setTime(param.Int(0), param.Int(1), param.Int(2));
  return true;
}
// The first argument names the countdown. endTimeCount, isTimeCountEnd and the timed form of
// addStatistic have to use the same number to reach it.
bool AddTimeCount(const ScriptCaller&, const ScriptParams& param) {
  GameTimeMgr::Instance().AddTimeCount(param.Int(0));
  return true;
}
bool EndTimeCount(const ScriptCaller&, const ScriptParams& param) {
  GameTimeMgr::Instance().EndTimeCount(param.Int(0));
  return true;
}
bool IsTimeCountEnd(const ScriptCaller&, const ScriptParams& param) {
  return GameTimeMgr::Instance().IsTimeCountEnd(param.Int(0));
}

// --- what she has

void Gain(int id, int amount, int insteadOf = 0) {
  PackageMgr::Instance().AddItem(id, amount, true, insteadOf);
  // Souls are also counted in the statistics, with the amount that was asked for. Adding them to
  // the package directly would leave the count behind.
  if (id == ItemID::Souls) StatisticMgr::Instance().SendMsg(EStatisticsType::soul_number, amount);
}

/// getItem(text): a text that can be read. getItem(item,amount): a negative amount takes the item away.
/// getItem(item,amount,other,worth): for each that she can't carry she gets so many of the other.
bool GetItem(const ScriptCaller&, const ScriptParams& param) {
  // Every path returns false, so the result can't serve as a condition; isHaveItem is there for
  // that.
  const int id = param.Int(0);
  if (param.Count() == 1) {
    LiteratureMgr::Instance().GetLiterature(id);
    return false;
  }
  const int amount = param.Int(1);
  if (amount < 0) {
    // Negated in 64 bits, because the lowest int has no positive counterpart in 32.
    PackageMgr::Instance().ReduceAmount(id, AsCount(-int64_t(amount)));
    return false;
  }
  // How many are too many. For 5 items with room for 3 it is 2, and with a worth of 10 she gets 20
  // of the other. With room for 8 it is -3, and nothing is paid.
  const int left = amount - PackageMgr::Instance().RoomFor(id);
  const bool isPaid = param.Count() > 3 && left > 0;
  // The item itself is left out only if it is paid for and not a single one fits: with no room,
  // left equals amount. Without the two further arguments it is added whatever the room.
  if (!isPaid || left < amount) Gain(id, amount);
  if (isPaid) Gain(param.Int(2), AsCount(int64_t(left) * param.Int(3)), id);
  return false;
}

bool IsHaveItem(const ScriptCaller&, const ScriptParams& param) {
  const BaseItem* item = PackageMgr::Instance().GetItem(param.Int(0));
  // An item that isn't in the package gives false, even if the number asked for is 0.
  return item && item->Number() >= param.Int(1);
}

/// What she would have found by then, for a game that begins at a later chapter.
bool GetXueYin(const ScriptCaller&, const ScriptParams& param) {
  struct Item {
    int id, amount = 1;
  };
  static constexpr Item chapter4[] = {{41004}, {41002, 13}, {50001}, {50013}, {50021}, {20002}};
  // Each chapter takes this list from the start up to the end of its own row, so the order of the
  // rows matters. An id may come up again, and its amounts are then added one after the other:
  // chapter 5 gets 41002 twice, with 19 and with 13.
  static constexpr Item later[] = {{41004},     {41002, 19}, {50001}, {50013},     {20002}, {41001, 5},
                                   {41002, 13}, {50005},     {50009}, {50022},     {50021}, {50004},  // chapter 5
                                   {50017},     {50014},     {50002}, {41002, 14}, {50024}, {20003},  // chapter 6
                                   {50010},     {41002, 22}, {50006}, {50012}};                       // chapter 7
  const int chapter = param.Int(0);
  // Keeps chapter - 4 within the four entries of counts. For other chapters nothing is given, and
  // the result is still true.
  if (chapter < 4 || chapter > 7) return true;
  // How many entries count for chapters 4 to 7. The 12 and 18 are the ends of the rows for
  // chapters 5 and 6, and must be changed together with them; the other two follow the size of
  // their lists.
  constexpr size_t counts[] = {std::size(chapter4), 12, 18, std::size(later)};
  const Item* items = chapter == 4 ? chapter4 : later;
  for (size_t i = 0; i < counts[chapter - 4]; ++i) PackageMgr::Instance().AddItem(items[i].id, items[i].amount, true);
  She().SetMenuFuntion(int(MenuFunction::Blood), true);
  return true;
}

bool OpenMenuFunciton(const ScriptCaller&, const ScriptParams& param) {
  const int function = param.Int(0);
  if (function == PointsShop)
    AchieveShopMgr::Instance().Open = param.Bool(1);
  else
    She().SetMenuFuntion(function, param.Bool(1));
  return true;
}

bool ShowReadText(const ScriptCaller&, const ScriptParams& param) {
  const std::string title = param.Text(0);
  auto* page = UIManager::Instance().Open<ReadLiterature>(UIPage::ReadLiterature, true);
  // If the page doesn't open, the text isn't marked as read, but the script gets true all the
  // same.
  if (!page) return true;
  page->InitDetial(title, param.Text(1));
  LiteratureMgr::Instance().HasRead(title);
  return true;
}

// --- what she has done

/// addStatistic(name), or addStatistic(countdown,name), which counts only while the countdown runs.
bool AddStatistic(const ScriptCaller&, const ScriptParams& param) {
  const bool timed = param.Count() > 1;
  // timed serves as the index too: false reads argument 0, true reads argument 1, where the name
  // stands behind the countdown.
  const auto type = ToolBox::GetEnumByValue<EStatisticsType>(param.Text(timed));
  // si_wang_drop counts only in the timed form; without a countdown it is passed over. The result
  // is true even if nothing was counted.
  if (timed ? !GameTimeMgr::Instance().IsTimeCountEnd(param.Int(0)) : type != EStatisticsType::si_wang_drop)
    StatisticMgr::Instance().SendMsg(type);
  return true;
}

/// The achievement, if there is one of this id that counts at this difficulty.
Achievement* CountingAchievement(int id) {
  // Null has two reasons: an unknown id, which is logged, and a difficulty at which the
  // achievement doesn't count, which isn't. The callers return false for both.
  Achievement* achievement = AchievementMgr::Instance().getAchievementByID(id);
  if (!achievement) Log::Error("there is no achievement {}", id);
  return achievement && achievement->CountsAt(She().getGameLevel()) ? achievement : nullptr;
}

bool CheckAchievement(const ScriptCaller&, const ScriptParams& param) {
  Achievement* achievement = CountingAchievement(param.Int(0));
  if (!achievement) return false;
  AchievementMgr::Instance().checkStatisticsFinish(achievement->Info().Statistics.Type, 0, param.Int(0));
  using State = Achievement::EAchievementState;
  // The state is read only after the check above. One that is done stays so, and any other goes
  // back to original.
  if (achievement->State() != State::done) achievement->SetState(State::original);
  return true;
}

bool AchievementState(const ScriptCaller&, const ScriptParams& param) {
  const bool open = param.Bool(1);
  Achievement* achievement = CountingAchievement(param.Int(0));
  if (!achievement) return false;
  if (open)
    achievement->OpenAchievement();
  else
    achievement->CloseAchievement();
  // Saved at once, whether it was opened or closed.
  AchievementMgr::Instance().Save();
  return true;
}

bool CheckGameLevel(const ScriptCaller&, const ScriptParams& param) {
  return int(She().getGameLevel()) == param.Int(0);
}
bool CheckGameLevelH(const ScriptCaller&, const ScriptParams&) {
  return She().getGameLevel() == GameLevel::Hard || She().getGameLevel() == GameLevel::Hell;
}

// --- the player's control, the display and the files

ScriptLock s_Heroine([](bool on) { Scripts().SetLockMC(on); });
// The locks need static storage, since the table below takes them as template arguments of Locks.
ScriptLock s_Menu([](bool on) { Scripts().LockUI = on; });
// Without a main page the change has no effect on the display.
ScriptLock s_SkipPrompt([](bool on) {
  if (MainPage* page = HUD()) page->ShowSkipPanel(on);
});

/// autoSave(): she will go on from here. autoSave(level,part,x,y): from there.
bool AutoSave(const ScriptCaller&, const ScriptParams& param) {
  auto& saves = GameSaveMgr::Instance();
  // A place needs all four numbers, as the branch below reads them without counting again; its z
  // is 0.
  if (param.Count() < 2)
    saves.SaveWhenSafe();
  else
    saves.SaveWhenSafe({param.Int(0), param.Int(1), {param.Float(2), param.Float(3), 0}});
  return false;
}
bool FinishGame(const ScriptCaller&, const ScriptParams& param) {
  SystermMgr::Instance().m_IsFinishGame = param.Bool(0);
  SystermMgr::Instance().Save();
  return true;
}

// The variable exists so that Register runs during static initialisation. The names are those that
// scripts use, and some differ from the functions: timeCount is AddTimeCount. Whoever renames a
// command or changes the order of its arguments has to change the table Arguments in
// StoryCheck.cpp as well, which goes by both.
const bool flowCommandsRegistered = ScriptMgr::Register({{"playMissionSequence", PlayMissionSequence},
                                                         {"playMissionParallel", PlayMissionParallel},
                                                         {"sendMsg", SendMsg},
                                                         {"playCG", PlayCG},
                                                         {"runScriptByResult", RunScriptByResult},
                                                         {"runScriptListByResult", RunScriptListByResult},
                                                         {"runScriptIDByResult", RunScriptIDByResult},
                                                         {"runTriggerScript", RunTriggerScript},
                                                         {"clearAllScript", ClearAllScript},
                                                         {"initScene", InitScene},
                                                         {"sendMCtoTarget", SendMCtoTarget},
                                                         {"leaveFor", LeaveFor},
                                                         {"isFirstInPart", IsFirstInPart},
                                                         {"backToTitle", BackToTitle},
                                                         {"setDate", SetDate},
                                                         {"timeCount", AddTimeCount},
                                                         {"endTimeCount", EndTimeCount},
                                                         {"isTimeCountEnd", IsTimeCountEnd},
                                                         {"getItem", GetItem},
                                                         {"isHaveItem", IsHaveItem},
                                                         {"getXueYin", GetXueYin},
                                                         {"openMenuFunction", OpenMenuFunciton},
                                                         {"showReadText", ShowReadText},
                                                         {"addStatistic", AddStatistic},
                                                         {"checkAchievement", CheckAchievement},
                                                         {"achievementState", AchievementState},
                                                         {"checkGameLevel", CheckGameLevel},
                                                         {"checkGameLevelH", CheckGameLevelH},
                                                         {"lockMC", Locks<s_Heroine>},
                                                         {"lockUI", Locks<s_Menu>},
                                                         {"skip", Locks<s_SkipPrompt>},
                                                         {"autoSave", AutoSave},
                                                         {"finishGame", FinishGame}});

}
