#pragma once
#include <string>

#include "game/ui/UIPageBase.h"

class AdjustOperateMgr;

/// Base of the pages behind the menu's tabs.
class TabPage : public UIPageBase {
 protected:
  /// Closes the page and the menu, and brings the HUD back.
  void LeaveMenu();

  /// The menu's own keys rest while the player is deeper inside a page.
  static void SetMenuKeys(bool on);

  /// Binds an action together with its twin: the arrows for a direction, Enter for OK, ESC for Cancel.
  template <class Page>
  void AddKeys(Action action, Trigger trigger, void (Page::*method)()) {
    for (const Action key : {action, TwinOf(action)}) AddKey(key, trigger, method);
  }
  /// Up and down for as long as they are held; the methods ask CanKeepInput.
  template <class Page>
  void AddHeldKeys(void (Page::*up)(), void (Page::*down)()) {
    AddKeys(Action::Up, Trigger::Keeping, up);
    AddKeys(Action::Down, Trigger::Keeping, down);
    for (const Action key : {Action::Up, Action::Down}) AddKeys(key, Trigger::Up, &TabPage::LetGo);
  }
  static Action TwinOf(Action action);
  /// The sound of a step, or of one that isn't possible; answers which it was.
  static bool SoundStep(bool moved);

  /// Writes a text of the language tables into the widget at this path.
  void Say(std::string_view path, const std::string& key) const;
  /// The bar of key prompts at this path.
  AdjustOperateMgr& Prompts(std::string_view path) const;
  /// A copy of "UI/Page/Item/…" as the last child of the list; none, with a line in the log, without that template.
  static Object* AddItem(const std::string& kind, Object* list);

 private:
  void LetGo() { RecoverFirst(); }
};
