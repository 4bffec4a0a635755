#pragma once
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIPageBase.h"

class SettingPanel;

/// The settings in the middle of the play, which stands still meanwhile.
class SettingPage : public UIPageBase {
 public:
  void RefreshLanguage() override;
  void DoUpdate() override;

 private:
  void RegisterControl() override;
  void ViewPanel() override;
  void CloseInput() override;
  void PanelOver();
  void QuitPage();

  Ref<SettingPanel> m_SettingPanel;
  CheckKeyboardInput::DeviesType m_CurDeviesType = CheckKeyboardInput::DeviesType::PC;
};
