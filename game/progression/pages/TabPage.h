#pragma once
#include <string>

#include "game/ui/UIPageBase.h"

class AdjustOperateMgr;

/// Base of the pages behind the menu's tabs.
class TabPage : public UIPageBase {
 public:
  /// On to the next of its own pages, or back to the one before; false when there is none.
  virtual bool StepInside(int) { return false; }

 protected:
  /// Closes the page and the menu, and brings the HUD back.
  void LeaveMenu();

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
  /// An entry of a bar of key prompts, its key, and the text that says what that does.
  struct KeyOffer {
    std::string_view entry;
    Action key;
    std::string words;  // none: the key would do nothing now, and doesn't show
  };
  /// In the order of the bar.
  void OfferKeys(std::string_view bar, std::initializer_list<KeyOffer> offers) const;
  /// The bar of key prompts at this path.
  AdjustOperateMgr& Prompts(std::string_view path) const;
  /// A copy of "UI/Page/Item/…" as the last child of the list; none, with a line in the log, without that template.
  static Object* AddItem(const std::string& kind, Object* list);

 private:
  void LetGo() { RecoverFirst(); }
};
