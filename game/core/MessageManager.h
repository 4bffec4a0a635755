#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/SingletonMaking.h"

using MsgParam = std::vector<std::variant<bool, int, float, std::string>>;

/// News by name, from fighters and runes to the pages that show them:
///
///   "HPChange"        float: the heroine's HP as a part of the whole
///   "Bleed"           bool: bleeding begins or ends
///   "MenuDataChange"  nothing
///   "ManualChange"    nothing
///
/// Handlers run inside the sender's call, in the order in which they came; one that is registered again moves to the
/// end.
class MessageManager : public Singleton<MessageManager> {
 public:
  template <class T, class U>
  void RegMsg(const std::string& strMsg, T* owner, void (U::*handle)(const MsgParam&)) {
    m_HandleMap[strMsg].Add(owner, handle);
  }
  template <class T, class U>
  void UnRegMsg(const std::string& strMsg, T* owner, void (U::*handle)(const MsgParam&)) {
    m_HandleMap[strMsg].Remove(owner, handle);
  }
  void SendMsg(const std::string& strMsg, const MsgParam& param = {}) {
    const auto found = m_HandleMap.find(strMsg);
    if (found != m_HandleMap.end()) found->second(param);
  }
  void CleanUp() { m_HandleMap.clear(); }

 private:
  std::map<std::string, Event<const MsgParam&>> m_HandleMap;
};
