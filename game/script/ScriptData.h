#pragma once
#include <map>
#include <string>

/// Script texts by name.
class ScriptData {
 public:
  void SetBaseData(const std::string& name, const std::string& text) { m_ScriptList[name] = text; }
  /// None for an unknown name.
  const std::string* getScriptData(const std::string& name) const {
    const auto found = m_ScriptList.find(name);
    return found == m_ScriptList.end() ? nullptr : &found->second;
  }

 private:
  std::map<std::string, std::string> m_ScriptList;
};
