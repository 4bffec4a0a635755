#pragma once
#include "engine/render/Sprite.h"
#include "game/input/CheckKeyboardInput.h"

/// Shows in the world which key does an action, on the device that the player has in hand. It is out of the way while
/// the heroine holds on to something.
class KeyPrompt : public Component {
 public:
  /// What the names of prompts for the device in hand end with: nothing, "_Xbox" or "_PS4".
  static const char* DeviceSuffix();

  void OnEnable() override;
  void OnLate() override;

  void Fields(auto& f) {
    f("m_Action", m_Action);
    f("m_Key", m_Key);
    f("m_AtHerHead", m_AtHerHead);
  }

 private:
  void ShowKey();

  InputMapData::EEventFunctionType m_Action = InputMapData::EEventFunctionType::Interaction;
  Ref<Sprite> m_Key;
  bool m_AtHerHead = false;  // for tall things: it goes up and down with her
  CheckKeyboardInput::DeviesType m_Device{};
};
