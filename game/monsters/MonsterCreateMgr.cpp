/*
 * Brings monsters into a place one after another by running the script command createMonsterList.
 * A death passed to CheckMonsterID moves a chain on to its next id and starts a countdown, which
 * Update runs down. Update also tries again the ids that ComesLater has put off; neither goes on
 * while EnemyMgr pauses.
 */
#include "game/monsters/MonsterCreateMgr.h"

#include "engine/scene/Time.h"
#include "game/core/SingletonMaking.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/script/ScriptMgr.h"

SINGLETON(MonsterCreateMgr);

void MonsterCreateMgr::CreateMonsterCreateSequenceList(const ScriptParams& param) {
  MonsterCreateSequence chain;
  chain.WaitTime = param.Float(0);
  for (size_t i = 1; i < param.Count(); ++i) chain.MIdList.push_back(param.Int(i));
  // A chain without ids is dropped, for CheckMonsterID reads MIdList[Index] unchecked.
  if (!chain.MIdList.empty()) m_PointCreateData.push_back(std::move(chain));
}

void MonsterCreateMgr::CheckMonsterID(int64_t id) {
  const auto chain = std::ranges::find_if(m_PointCreateData, [id](auto& one) { return one.MIdList[one.Index] == id; });
  // Nobody follows the last id. With ids 4 and 5, the death of 4 sets Index to 1, and 5 comes
  // WaitTime later.
  if (chain == m_PointCreateData.end() || chain->Index + 1 == chain->MIdList.size()) return;
  ++chain->Index;
  chain->IsWait = true;
  chain->CurTime = 0;
}

static bool LiesDead(int id) {
  const Monster* monster = Monster::Find(id);
  return monster && monster->IsReady() && monster->ActionStateSystem().IsDying();
}

bool MonsterCreateMgr::ComesLater(int id) {
  if (!LiesDead(id)) return false;
  if (std::ranges::count(m_Later, id) == 0) m_Later.push_back(id);
  return true;
}

void MonsterCreateMgr::CleanUp() {
  m_PointCreateData.clear();
  m_Later.clear();
}

void MonsterCreateMgr::Update() {
  if (EnemyMgr::Instance().IsPause()) return;
  // The list is emptied first, as ComesLater puts back whoever still lies dead.
  for (const int id : std::exchange(m_Later, {}))
    if (!ComesLater(id)) ScriptMgr::Instance().RunScript(fmt::format("createMonsterList({})", id));
  for (MonsterCreateSequence& chain : m_PointCreateData) {
    if (!chain.IsWait || (chain.CurTime += Time::Delta()) < chain.WaitTime) continue;
    chain.IsWait = false;
    ScriptMgr::Instance().RunScript(fmt::format("createMonsterList({})", chain.MIdList[chain.Index]));
  }
}
