#pragma once
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/input/InputMapData.h"

class Object;

/// What one owner does when the player acts. It hears nothing until it is switched on.
///
///   m_Listener->AddDelegate(Action::Jump, Trigger::Down, -1, Handler<>(this, &HeroControl::Jump));
class InputListener {
 public:
  /// When a call comes, and what its time means against how long the key has been down.
  enum class TriggerType {
    Down,           // pressed
    Click,          // released within 0.2 s
    DelayDown,      // held for longer than the time: once
    Up,             // released
    Keeping,        // held for longer than the time: every frame
    TimeUp,         // released after more than the time
    TimeAuto,       // as DelayDown
    DownUpNoDown,   // pressed longer ago than the time, held or not, and not again since: once
    DownUpAndDown,  // pressed a second time within the time
    Max
  };

  struct DelegeteEvent {
    InputMapData::EEventFunctionType EventType;
    InputListener::TriggerType TriggerType;
    float Time;  // −1: no condition
    Handler<> Callback;
    friend bool operator==(const DelegeteEvent&, const DelegeteEvent&) = default;
  };

  /// For an object, or for nobody.
  explicit InputListener(const Object* owner = nullptr);

  /// The same one twice is one.
  void AddDelegate(const DelegeteEvent& dEvent);
  void AddDelegate(InputMapData::EEventFunctionType eventType, TriggerType triggerType, float time,
                   Handler<> callback) {
    AddDelegate({eventType, triggerType, time, callback});
  }
  void RemoveDelegate(const DelegeteEvent& dEvent);

  const Object* Owner() const { return m_Owner.Get(); }
  /// While its object shows, the widgets that lie behind that hear nothing, even if it is switched off itself.
  bool m_CoversOthers = false;

  bool LActive() const { return m_LActive; }
  void setLActive(bool value) { m_LActive = value; }

  /// It is switched on, and has a call for this action.
  bool Hears(InputMapData::EEventFunctionType eventType) const;

  /// Makes all calls that fit; true when there was one.
  bool TriggerKey(InputMapData::EEventFunctionType eventType, TriggerType tType, float heldTime) const;

 private:
  std::string m_Name;
  Ref<const Object> m_Owner;
  std::vector<DelegeteEvent> m_Delegates;
  bool m_LActive = false;
};
