#pragma once
#include <string>

#include "engine/base/Event.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"
#include "game/ui/UIPage.h"

class Object;

/// Opens, finds and closes pages.
class UIManager : public GameMgrBase<UIManager> {
 public:
  bool Init() override;

  /// The page, made when it isn't there yet; none when it can't be had.
  template <class T>
  T* Open(UIPage, bool, Callback<> = {}, Object* = nullptr) {
    return NotBuilt(), nullptr;
  }
  /// The page when it is there.
  template <class T>
  T* GetUIPage(UIPage) {
    return nullptr;
  }
  void Close(UIPage) { NotBuilt(); }
  void CloseAllUI() { NotBuilt(); }

  /// No page is loaded in advance, so that is over at once.
  bool IsPreLoadOver() const { return true; }
  bool IsCanOpenMCInput() const { return true; }

  bool IsBeginInGame = false;    // the title page has started this game
  bool IsClickBackMain = false;  // the player has just gone back to the title
};
