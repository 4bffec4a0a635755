#include "game/script/ScriptLock.h"

#include "game/script/ScriptMgr.h"

namespace {

std::vector<ScriptLock*>& All() {
  static std::vector<ScriptLock*> all;
  return all;
}

Owner Everybody() { return Owner(&ScriptMgr::Instance().m_Everybody); }

}

ScriptLock::ScriptLock(void (*apply)(bool on)) : m_Apply(apply) { All().push_back(this); }

void ScriptLock::Set(bool on) {
  const ScriptList* list = ScriptMgr::Instance().RunningList();
  const Owner who = list ? Owner(list) : Everybody();
  if (on) {
    m_Holds.Take(who);
    return m_Apply(true);
  }
  const bool isItsOwn = m_Holds.Has(who);
  m_Holds.GiveBack(who);
  m_Holds.GiveBack(Everybody());
  if (!isItsOwn) m_Holds.Clear();
  if (m_Holds.Free()) m_Apply(false);
}

void ScriptLock::RunsToItsEnd(const ScriptList& list) {
  for (ScriptLock* lock : All()) {
    if (!lock->m_Holds.Has(Owner(&list))) continue;
    lock->m_Holds.GiveBack(Owner(&list));
    lock->m_Holds.Take(Everybody());
  }
}

void ScriptLock::IsRemoved(const ScriptList& list) {
  for (ScriptLock* lock : All()) {
    if (!lock->m_Holds.Has(Owner(&list))) continue;
    lock->m_Holds.GiveBack(Owner(&list));
    if (lock->m_Holds.Free()) lock->m_Apply(false);
  }
}

void ScriptLock::AllAreRemoved() {
  for (ScriptLock* lock : All()) {
    if (lock->m_Holds.Free()) continue;
    lock->m_Holds.Clear();
    lock->m_Apply(false);
  }
}
