#pragma once
#include <array>
#include <optional>

#include "game/ui/UIPageBase.h"

class InputField;

/// The console, which Left Ctrl + Left Shift + ` opens over the running game. It runs one line of script, suggests
/// commands for what has been written, and lists her potions, crystals and runes.
///
/// It reads the keyboard itself. Enter takes a suggestion; Esc hides them, and then leaves the field; J, outside the
/// field, runs the line. F10 to F12 end the three lessons of the dual blades.
class TestPage : public UIPageBase {
 public:
  void DoUpdate() override;

 protected:
  void RegisterControl() override;
  void ViewPanel() override;

 private:
  static constexpr size_t Rows = 10;

  void OnClick();
  void Close();
  void Associate();
  void ChangeSelect();

  Ref<InputField> m_InputScript;
  std::vector<std::string> m_AllScriptName;
  std::optional<std::string> m_CurInput;  // what the suggestions are for
  std::vector<std::string> m_CurAssociateList;
  Ref<Object> m_AssociateBG;
  std::array<Ref<Text>, Rows> m_AssociateRec;
  Ref<HandleSelect> m_AssociateHandle;
};
