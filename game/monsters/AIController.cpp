/*
 * Loads a behaviour tree into the BehaviorTree component of its owner, fills in the variables, and
 * runs, pauses or changes it. Init and rebulidAI both fill in the variables before restartAI, so
 * the restarted tree finds them. While somebody holds the controller, m_GoesOn records whether the
 * tree is to run afterwards; restartAI, pauseAI and resumeAI then change only this wish, and Hold
 * carries it out when the last holder lets go.
 */
#include "game/monsters/AIController.h"

#include "engine/scene/Object.h"
#include "engine/tree/TreeAsset.h"
#include "game/core/Holds.h"
#include "game/core/ResourceMgr.h"
#include "game/monsters/Monster.h"
#include "game/tables/BaseDataMananger.h"

void AIController::Init(Character& owner) {
  // Asked before _behaviorTree is assigned: a controller without a component has no TreeName to
  // compare, and so loads its tree.
  const bool loaded = _behaviorTree && TreeName() == _btName;
  Owner = &owner;
  _behaviorTree = owner.Self().GetOrAdd<BehaviorTree>();
  if (!loaded) return rebulidAI(_btName, _btName != "MyPlayer", true, false, false);
  InitVariable(_monsterID);
  restartAI();
}

void AIController::rebulidAI(const std::string& file, bool isLoop, bool isStart, bool pauseWhenDisabled,
                             bool resetValuesOnRestart) {
  const auto& resources = ResourceMgr::Instance();
  auto tree = resources.Load<TreeAsset>(ResourceType::BehaviorTree, file);
  if (!tree) {
    Log::Error("{} can't have the tree {}", Owner->Self().Name(), file);
    tree = resources.Load<TreeAsset>(ResourceType::BehaviorTree, TempletBtName);
  }
  // Runs even if neither file has loaded, so a failed change leaves the component without a tree
  // and not with the old one.
  destoryBT();
  if (!tree) return;
  _behaviorTree->SetTree(tree, file);
  initBT(isLoop, isStart, pauseWhenDisabled, resetValuesOnRestart);
  InitVariable(_monsterID);
  restartAI();
}

void AIController::initBT(bool isLoop, bool isStart, bool pauseWhenDisabled, bool resetValuesOnRestart) {
  _behaviorTree->m_RestartWhenComplete = isLoop;
  _behaviorTree->m_StartWhenEnabled = isStart;
  _behaviorTree->m_PauseWhenDisabled = pauseWhenDisabled;
  _behaviorTree->m_ResetOnRestart = resetValuesOnRestart;
}

void AIController::InitVariable(int id) {
  const auto* param = Owner->ParmAs<MonsterParam>();
  if (!param) return;
  const MonsterInfo& row = BaseDataMananger::Instance().GetMonsterInfo(id);
  setGlobalVariable("MC", Target ? &Target->Self() : nullptr);
  setGlobalVariable("MyPlayer", Target);
  setVariable("SightRange", row.sightRange);
  setVariable("AttackRangeX", row.attackRangeX);
  setVariable("AttackRangeY", row.attackRangeY);
  setVariable("GuardRange", row.guardRange);
  setVariable("IntoFightName", param->_intoFightName.empty() ? "W1_inBattle_1" : param->_intoFightName);
  setVariable("IdleName", param->_idleName.empty() ? "W1_idle_1" : param->_idleName);
  if (param->_skillCD != 0) setVariable("SummonCD", param->_skillCD);
  if (row.defTime != 0) setVariable("DefTime", row.defTime);
}

void AIController::restartAI() {
  if (!_behaviorTree) return;
  if (!IsHeld()) return _behaviorTree->Restart();
  _behaviorTree->Disable(false);
  m_GoesOn = true;
}

void AIController::pauseAI(bool keepState) {
  if (_behaviorTree) _behaviorTree->Disable(keepState);
  m_GoesOn = false;
}

void AIController::resumeAI() {
  m_GoesOn = IsHeld();
  if (_behaviorTree && !IsHeld()) _behaviorTree->Enable();
}

void AIController::Hold(bool val, const ::Owner& who) {
  // Only the first hold asks the tree itself; later it is already disabled and would answer false.
  // With holders A and B on a running tree, A's hold sets m_GoesOn, B's keeps it, and the tree
  // goes on once both have given back.
  const bool goesOn = IsHeld() ? m_GoesOn : IsRunning();
  val ? m_Held.Take(who) : m_Held.GiveBack(who);
  if (IsHeld() && IsRunning()) _behaviorTree->Disable(true);
  m_GoesOn = goesOn;
  if (!IsHeld() && std::exchange(m_GoesOn, false)) resumeAI();
}

bool AIController::isTaskRunning(std::string_view taskName) const {
  return _behaviorTree && std::ranges::count(_behaviorTree->ActiveTasks(), taskName) > 0;
}

void AIController::recordLastBT() {
  if (TreeName().find("MoveTo") != std::string::npos) return;
  _lastBTName = TreeName();
  _lastBTIsLoop = _behaviorTree->m_RestartWhenComplete;
}

void AIController::destoryBT() {
  _behaviorTree->DropTree();
  Holds::EndAllOf(::Owner(_behaviorTree.Get()));
}
