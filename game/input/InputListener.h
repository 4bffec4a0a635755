#pragma once
#include "engine/base/Event.h"
#include "game/core/NotBuilt.h"
#include "game/input/InputMapData.h"

/// What one owner does when the player acts. It hears nothing until it is switched on.
class InputListener {
 public:
  enum class TriggerType { Down, Click, DelayDown, Up, Keeping, TimeUp, TimeAuto, DownUpNoDown, DownUpAndDown, Max };

  struct DelegeteEvent {
    InputMapData::EEventFunctionType EventType;
    InputListener::TriggerType TriggerType;
    float Time;  // −1: no condition
    Handler<> Callback;
    friend bool operator==(const DelegeteEvent&, const DelegeteEvent&) = default;
  };

  void AddDelegate(const DelegeteEvent&) { NotBuilt(); }
  void RemoveDelegate(const DelegeteEvent&) { NotBuilt(); }

  bool LActive() const { return m_LActive; }
  void setLActive(bool value) { m_LActive = value; }

 private:
  bool m_LActive = false;
};
