#pragma once
#include "engine/base/Ref.h"
#include "game/core/Manager.h"

class GameMain;

/// All managers of the game, in the one order in which they are made and called.
class GameMgrDriver : public BaseManagerDriver<GameMgrDriver, IGameMgr> {
 public:
  bool Init(::GameMain& gameMain);
  /// The main component, which lives as long as the game.
  ::GameMain* GameMain() const;

  void OnFixedStep() { Each(&IGameMgr::OnFixedStep); }
  void OnLate() { Each(&IGameMgr::OnLate); }
  void OnKey(Key key) { Each(&IGameMgr::OnKey, key); }
  void OnFocus(bool focus) { Each(&IGameMgr::OnFocus, focus); }

 protected:
  bool RegManager() override;

 private:
  template <class... Mgrs>
  bool RegAll() {
    bool all = true;
    ((all &= BaseManagerDriver::RegManager(&Mgrs::Instance())), ...);
    return all;
  }

  Ref<::GameMain> m_GameMain;
};
