#pragma once
#include "game/core/Holds.h"
#include "game/script/ScriptCommand.h"

class ScriptList;

/// Something that scripts take from the player with one line and give back with another, as lockMC(true) and
/// lockMC(false). Each list has a lock of its own, and the thing is free when none is left:
///
///   ScriptLock s_Menu([](bool on) { Scripts().LockUI = on; });
///   const bool registered = ScriptMgr::Register({{"lockUI", Locks<s_Menu>}});
///
/// A lock that a list leaves on as it runs to its end belongs to all scripts from then on, and the next one that opens
/// it does. A list that is removed takes its locks along.
class ScriptLock {
 public:
  /// Locks the thing, or frees it.
  explicit ScriptLock(void (*apply)(bool on));
  ScriptLock(const ScriptLock&) = delete;

  /// By the line that runs now. Who opens it without a lock of his own means everybody's.
  void Set(bool on);

  /// The thing has come to its own end, and nobody locks it any more.
  void End() { m_Holds.Clear(); }

  // --- for ScriptMgr
  static void RunsToItsEnd(const ScriptList& list);
  static void IsRemoved(const ScriptList& list);
  static void AllAreRemoved();

 private:
  void (*m_Apply)(bool on);
  Holds m_Holds;
};

/// The command whose first argument locks the thing, or opens it.
template <ScriptLock& lock>
bool Locks(const ScriptCaller&, const ScriptParams& param) {
  lock.Set(param.Bool(0));
  return true;
}
