/*
 * Keeps one table from command names to functions and runs script lines against it. Other files
 * fill the table while statics are initialised; RunScript later splits a line into name and
 * arguments and looks the name up. A name can be in the table without a function, which is
 * different from being unknown.
 */
#include "game/core/script/ScriptMgr.h"

#include "engine/scene/Time.h"
#include "game/input/CheckKeyboardInput.h"

// --- commands

std::map<std::string, ScriptParameter, std::less<>>& ScriptMgr::Commands() {
  // Being local, the map is made on first use, so registrations from other files work in whatever
  // order their statics are initialised.
  static std::map<std::string, ScriptParameter, std::less<>> commands;  // none: not built
  return commands;
}

bool ScriptMgr::Register(std::initializer_list<std::pair<const char*, ScriptParameter>> commands) {
  for (const auto& [name, command] : commands) RegisterScript(name, command);
  return true;
}

void ScriptMgr::RegisterScript(const std::string& name, ScriptParameter command) {
  auto& place = Commands()[name];
  // An empty entry counts as free: a real command fills it, while a null never displaces a
  // command.
  if (!place) place = command;
}

bool ScriptMgr::NotBuilt(std::initializer_list<const char*> names) {
  for (const char* name : names) RegisterScript(name, nullptr);
  return true;
}

std::vector<std::string> ScriptMgr::GetAllScriptName() {
  std::vector<std::string> names;
  for (const auto& [name, command] : Commands()) names.push_back(name);
  return names;
}

bool ScriptMgr::Init() {
  // InputListen dereferences this listener, so Init has to come before it.
  m_InputListener = CheckKeyboardInput::Instance().AddInputListener(nullptr);
  return true;
}

// --- lines

bool ScriptMgr::RunScript(std::string_view script, const ScriptCaller& caller) {
  if (UtilLog::IsDebug) Log::Info("[{}]{}\n RunScript:{}", Time::Frame(), caller.Name(), script);
  // The last closing parenthesis counts, so arguments may contain some themselves. In
  // "faceToCenter(1,2)" open is 12 and close is 16, which gives the name of 12 letters and the 3
  // characters "1,2".
  const size_t open = script.find('('), close = script.rfind(')');
  if (open == script.npos || close == script.npos || close < open) return false;
  const auto command = Commands().find(script.substr(0, open));
  if (command == Commands().end()) {
    Log::Error("Not Register {}", script);
    return true;
  }
  if (!command->second) {
    ::NotBuilt("the script command " + command->first);
    return true;
  }
  // Stays false when the command is broken off before it returns a result.
  bool done = false;
  Guard(command->first,
        [&] { done = command->second(caller, ScriptParams(script.substr(open + 1, close - open - 1))); });
  return done;
}
