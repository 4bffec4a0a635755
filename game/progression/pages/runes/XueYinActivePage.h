#pragma once
#include "game/progression/pages/runes/XueYinDetail.h"
#include "game/progression/pages/runes/XueYinSubPage.h"

/// All runes, and what the chosen one does and costs. Holding a key, or a click on its button, activates or upgrades
/// it. An activated one can be taken straight to where it is worn.
class XueYinActivePage : public XueYinSubPage {
 public:
  /// Whether she can pay for the chosen rune or its upgrade. A tip names the first thing that she lacks.
  bool CanActiveXueYin();
  /// Highlights the chosen rune.
  void ActivePage();

  void Refresh() override;
  void RefreshLanguage() override;
  void CheckInputListener(bool isActive) override;
  void DoUpdate() override { m_XueYinDetailPanel.Tick(); }

  /// In its guide it can't be left, and has keys only from CheckInputListener until a rune is activated.
  void EnterGuide(EGuideType type) override;
  /// Leaves it for the tab's titles.
  void EndGuide() override;
  Object& GetTitle1() const { return List().Child("title1"); }
  Object& GetGridBase() const { return List().Child("Container/GridBase"); }
  Object& GetTitle2() const { return List().Child("title2"); }
  Object& GetGrid() const { return List().Child("Container/Grid"); }
  /// What the chosen rune is, does and costs.
  std::vector<Object*> GetInfo() const {
    Object& panel = ActivePanel();
    return {&Child("bg1/waikuang/neikuang2/xueYin/Name"), &panel.Child("Info"), &panel.Child("BasePanel"),
            &panel.Child("NoramlUpPanel")};
  }
  Object& GetActiveBtn() const { return ActivePanel().Child("ActiveButton"); }
  Object& GetEquipBtn() const { return Child("bg1/Select/equip"); }

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  Object& List() const { return Child("bg1/waikuang/neikuang1/xueYinList"); }
  Object& ActivePanel() const { return Child("bg1/waikuang/neikuang2/xueYin/ActivePanel"); }

  // --- choosing
  void Move(Dirction dirction) override;
  void OnClick_XueyinBtn(Ref<SelectControl> item);
  void ShowXueYinInfo();
  SelectControl* Chosen() const;
  SelectControl* GetSCByID(int id) const;

  // --- activating
  void ShowHoldPrompt();
  void StartHoldAni();
  void EndHold() override;
  void HeldLongEnough();
  void onOKPressedEvent();
  void ActiveXueYin();

  // --- leaving
  void equipBtnOnClicked();
  bool CanWear() const;
  void TakeToWear();
  void onCancelPressedEvent();

  Ref<HandleSelect> m_CurSelect;
  XueYinDetail m_XueYinDetailPanel;
  Ref<AdjustOperateMgr> m_AdjustOperateActiveMgr;
  bool m_Holding = false;  // since a press on this page, with this rune chosen
  bool m_InGuide = false;
};
