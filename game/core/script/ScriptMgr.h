#pragma once
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/core/script/ScriptCommand.h"
#include "game/input/InputListener.h"

/// Runs the level scripts: lines of the form name(argument,argument).
///
/// The commands are written where what they do is written. The file that has them names them here:
///
///   bool FaceToCenter(const ScriptCaller& caller, const ScriptParams& param) { … }
///   const bool registered = ScriptMgr::Register({{"faceToCenter", FaceToCenter}});
class ScriptMgr : public GameMgrBase<ScriptMgr> {
 public:
  bool Init() override;

  static bool Register(std::initializer_list<std::pair<const char*, ScriptParameter>> commands);
  /// The first command of a name stays.
  static void RegisterScript(const std::string& name, ScriptParameter command);
  /// Commands that scripts may use already: they say once that they are missing, and count as done.
  static bool NotBuilt(std::initializer_list<const char*> names);
  static std::vector<std::string> GetAllScriptName();

  /// Runs one line at once. False for what is no line, true for a command that nobody knows.
  bool RunScript(std::string_view script, const ScriptCaller& caller = {});

  void SetPause(bool) { ::NotBuilt(); }
  /// Drops every running list.
  void RemoveAll() { ::NotBuilt(); }
  /// Drops the lists that don't outlive a level part, and pauses the others.
  void RemoveByInitScene() { ::NotBuilt(); }
  void RunScriptByJudgeString(const std::string&) { ::NotBuilt(); }
  /// Ends the hit boxes that an attack of this actor keeps alive.
  void ClearAtkSBulletByActorID(int64_t) {}

  /// Its own keys, which skip scenes. They work while the heroine can't be steered.
  InputListener& InputListen() const { return *m_InputListener; }
  bool LockMC() const { return false; }
  bool LockUI = false;

 private:
  std::shared_ptr<InputListener> m_InputListener;

  static std::map<std::string, ScriptParameter, std::less<>>& Commands();
};
