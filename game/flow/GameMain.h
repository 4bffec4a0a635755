#pragma once
#include <optional>

#include "engine/scene/Task.h"
#include "game/flow/GameStateMgr.h"
#include "game/input/InputEvent.h"

/// The main component. It brings the managers into being one frame after its start, hands every moment of a frame on to
/// them and is the host of their tasks, for the whole run.
class GameMain : public Component {
 public:
  void OnWake() override;
  void OnStart() override;
  void OnFrame() override;
  void OnLate() override;
  void OnFixedStep() override;
  void OnKey(Key key) override;
  void OnFocus(bool focus) override;
  void OnQuit() override;

  void Fields(auto& f) { f("InitState", InitState); }

  /// It has ended the game at once, since the heroine, the title or the HUD can't be made. The log says why, even if it
  /// was off.
  static bool GaveUp();

  EGameState InitState = EGameState_CG;

 private:
  Task Begin();
  void Init();

  std::optional<InputEvent> m_InputEvent;
};
