#pragma once
#include "game/actors/heroine/MyPlayer.h"
#include "game/ui/UIPageBase.h"
#include "game/ui/widgets/selection/HandleSelect.h"

class AdjustOperateMgr;
class PromptUI;
class SettingPanel;

/// The title: its menu, the three slots (BeginPageSlots.cpp), the choice of difficulty and the settings, one at a time.
class BeginPage : public UIPageBase {
 public:
  /// Who shows, and has the keys.
  enum class EPanelType { Title, Setting, LoadGame, NewGame, ChooseLevel, Achieve };
  EPanelType PanelType() const { return m_PanelType; }

  void BackToBeginPage();
  /// The settings as a page of their own, for a control of the template.
  void EnterSetting() { OpenOver(UIPage::SettingPage, EPanelType::Setting); }

  void ShowPage(bool openInput, Callback<> callback) override;
  void RefreshLanguage() override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void ShowPanel(EPanelType panel);
  void OpenInput() { CheckInputListener(!IsClose); }
  void OpenOver(UIPage id, EPanelType panel);
  PromptUI* Ask();

  // --- keys
  void OKPressed();
  void OKReleased();
  void OKEvent();
  void Cancel();
  void ChangeUp() { MoveInList(HandleSelect::Dirction::Up); }
  void ChangeDown() { MoveInList(HandleSelect::Dirction::Down); }
  void MoveInList(HandleSelect::Dirction dirction);

  // --- the menu
  void ChooseMenu();
  void EnterTitleFunction();
  void AskToResetSaves();

  // --- the difficulty
  void ChooseLevel();
  void ChangeLeft() { MoveGameLevel(HandleSelect::Dirction::Left); }
  void ChangeRight() { MoveGameLevel(HandleSelect::Dirction::Right); }
  void MoveGameLevel(HandleSelect::Dirction dirction);
  void OnClick_ChooseLevelBtn();
  void ShowGameLevel();
  static bool IsLocked(GameLevel level);
  GameLevel ChosenLevel() const;
  void EnterLevelGame();

  // --- into the game
  void OpenNewSave(int pos, GameLevel level);
  void OpenSave(int pos);

  // --- the slots
  static constexpr float HoldToDelete = 2;  // seconds, which the ring around the key shows
  void OpenSlots(EPanelType purpose);
  bool InSlots() const { return m_PanelType == EPanelType::LoadGame || m_PanelType == EPanelType::NewGame; }
  int GetSavePos() const;
  void InitSaveData();
  void CheckSaveChoose();
  void CheckSaveOkEvent();
  void AskAboutSlot(const std::string& question, void (BeginPage::*confirmed)());
  void QuestionClosed();
  void onDeleteSave();
  void DeleteSave();
  void ShowHoldAni();
  void StopHoldAni();

  EPanelType m_PanelType = EPanelType::Title;
  EPanelType m_LastType = EPanelType::Title;  // from which the difficulty was reached
  bool m_OKIsDown = false;                    // and it was pressed on this page
  double m_ChoosesSince = 0;                  // among the difficulties

  Ref<HandleSelect> m_TitleSelect1, m_TitleSelect2;  // the menus without and with saves
  Ref<HandleSelect> m_TitleSelect;                   // the one of them in use
  Ref<HandleSelect> m_LoadSelect, m_ChooseLevelSelect;
  Ref<AdjustOperateMgr> m_AdjustOperateLoadMgr, m_AdjustOperateChooseLevelMgr;
  Ref<SettingPanel> m_SettingPanel;
};
