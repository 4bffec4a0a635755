#pragma once
#include <map>

#include "engine/base/Event.h"
#include "game/core/Manager.h"
#include "game/core/SingletonMaking.h"

/// Lets parts of the game hear of an event without knowing who sends it. Handlers run inside the sender's call, in the
/// order in which they came; one that is registered again moves to the end.
template <class TMgr, class TEvent>
class EventManager : public GameMgrBase<TMgr> {
 public:
  template <class T, class U>
  void RegEvent(TEvent e, T* owner, void (U::*handle)()) {
    m_Handle[e].Add(owner, handle);
  }
  template <class T, class U>
  void UnRegEvent(TEvent e, T* owner, void (U::*handle)()) {
    m_Handle[e].Remove(owner, handle);
  }
  void SendEvent(TEvent e) { m_Handle[e](); }

  void CleanUp() override { m_Handle.clear(); }
  void Reset() override { CleanUp(); }

 private:
  std::map<TEvent, Event<>> m_Handle;
};

enum class GameEvent {
  sceneLoadBegin,  // the old scene is cleaned up, the new one not yet asked for
  sceneLoadEnd     // the new scene stands
};

class GameEventMgr : public EventManager<GameEventMgr, GameEvent> {};
