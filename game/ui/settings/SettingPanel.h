#pragma once
#include <optional>

#include "game/flow/save/SystermMgr.h"
#include "game/ui/UIPageBase.h"
#include "game/ui/widgets/selection/HandleSelect.h"

class AdjustOperateMgr;
class PromptUI;
class SetKeyboardPanel;

/// The settings, as the title and the play both show them: a list of groups ("table"), and beside it the panel of one.
/// Sound and language are in SettingPanelValues.cpp, the screen's mode in SettingPanelDisplay.cpp. A template may
/// leave out the screen's group, which also goes where the game is the whole screen, and the buttons and toggles under
/// "Voice" that only repeat other entries.
class SettingPanel : public Component {
 public:
  /// Who has the keys. Confrim: a question, or the way back to the title.
  enum class EPanelType {
    Title,
    BulletinBoard,
    DisplaySettings,
    Voice,
    Language,
    Operation,
    OKPanel,
    QuitPanel,
    Confrim
  };
  EPanelType PanelType() const { return m_PanelType; }

  /// Finds its widgets, and adds its keys to those of the page that hosts it. They act while its object is active.
  void Init(UIPageBase& page, InputListener& keys);
  /// Begins at the first group.
  void ViewPanel();
  void RefreshLanuage();

  /// The player leaves it.
  Callback<> OverCallback;

  void OnFrame() override;

 private:
  using Dirction = HandleSelect::Dirction;

  void RegisterControl();
  void RegisterKeys(InputListener& keys);
  void Write(std::string_view path, const std::string& key) const;
  static std::string GetText(const std::string& key);
  static const std::string& RowOf(const HandleSelect& list) { return list.CurObject().Name(); }

  // --- the groups
  void BeforeShowTitle();
  void ShowTitleFunction();
  void RefreshGamepadInfo();
  void OnClick_setTitleBtn(int index);
  void EnterTitleFunction();
  void BackToTitle();
  void Leave();
  void AskToQuit(void (SettingPanel::*quit)());
  void QuitPromptClosed();
  void QuitToTitle();
  void OnClick_ExitBtn();
  void QuitByButton();

  // --- keys
  void OKPressed() { m_OKIsDown = IsOn(); }
  void OKReleased();
  void OKEvent();
  void Cancel();
  void ChangeUp() { ChangeRow(Dirction::Up); }
  void ChangeDown() { ChangeRow(Dirction::Down); }
  void ChangeRow(Dirction dirction);
  void ChangeLeft() { ItemPanelCheckRight(false); }
  void ChangeRight() { ItemPanelCheckRight(true); }
  void ItemPanelCheckRight(bool isRight);
  /// The rows of the group that has the keys, or none.
  HandleSelect* CurRows() const;
  void PlayArrow(bool isRight) const;
  void ShowPrompts();
  void OnClick_KeyRow();

  // --- sound and language
  void RegisterValues();
  void BindArrows(const HandleSelect& rows, EPanelType group);
  void OnClick_Arrow(EPanelType group, int index, bool isRight);
  void ShowVoice() const;
  void ChooseVoiceRow(std::string_view row);
  void SetVoiceBGM(float value);
  void SetVoiceBSE(float value);
  void OnClick_MuteBtn();
  void SetVoice(float delta, bool forced);
  void ChangeVoiceLeft() { KeepVoice(false); }
  void ChangeVoiceRight() { KeepVoice(true); }
  void KeepVoice(bool isRight);
  void OnJoystickToggle(bool on, int mode);
  void OnLanguageToggle(bool on, LocalSymbolData::Language language);

  // --- the screen's mode
  void LeaveOutDisplay();
  void EnterDisplay();
  void ShowDisplay();
  void ChangeDisplay(int step);
  void OnClick_Apply();
  void ApplyDisplay();
  void ShowScreenPrompt();
  void ChangeCountDown();
  void KeepScreenSet();
  void ScreenPromptClosed();
  void RecoverScreenSet();
  void DropDisplay();
  void RecoverScreen();
  bool DisplayChanged() const;

  Ref<UIPageBase> m_BasePage;
  EventBindings m_Bindings;
  EPanelType m_PanelType = EPanelType::Title;
  bool m_OKIsDown = false;  // and it was pressed here

  Ref<HandleSelect> m_TitleSelect, m_DisplaySetSelect, m_VoiceSetSelect, m_LanguageSelect;
  Ref<SetKeyboardPanel> m_SetKeyboardPanel;
  Ref<AdjustOperateMgr> m_AdjustOperateMgr;
  Ref<PageFadeInOrOut> m_LastedPanel;
  std::string m_ShownGroup;
  enum class Prompts { OnlyESC, NoOK, All };
  std::optional<Prompts> m_Prompts;  // at the foot

  float m_HoldTime = 0;  // for how long volumes have been stepped

  ESceneSizeType m_CashSizeType{};  // what a change that isn't confirmed goes back to
  ESceneSize m_CashESceneSize{};
  Vector2 m_CashWindow{0, 0};
  Ref<PromptUI> m_ScreenPrompt;  // while it counts down
  float m_CountdownTime = 0;
};
