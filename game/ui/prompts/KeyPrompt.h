#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "game/input/InputMapData.h"

/// Has the image or the sprite beside it show the key of an action, whatever that is bound to and whichever device the
/// player takes up.
///
///   <Sprite order="20"/><KeyPrompt action="Interaction"/>
class KeyPrompt : public Component {
 public:
  void SetAction(InputMapData::EEventFunctionType action);
  InputMapData::EEventFunctionType Action() const { return m_Action; }
  /// Those that show on sprites, over heads and things.
  static const std::vector<KeyPrompt*>& InTheWorld() { return s_InTheWorld; }

  void OnEnable() override;
  void OnDisable() override;

  void Fields(auto& f) {
    f("action", m_Action);
    f("forTouch", m_ForTouch);
  }

 private:
  void Refresh();

  static inline std::vector<KeyPrompt*> s_InTheWorld;

  InputMapData::EEventFunctionType m_Action = InputMapData::EEventFunctionType::Interaction;
  bool m_ForTouch = true;  // off where a finger would press the thing itself
};
