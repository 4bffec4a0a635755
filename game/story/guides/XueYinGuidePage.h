#pragma once
#include "game/story/guides/MenuGuidePage.h"

/// Lies over the menu while her first rune is activated and put on. Each state has a panel of its name, and lifts what
/// it explains out of the shade. The player goes on from explanations here; what he does on the pages below comes back
/// through the guide. From the tab of runes on he may leave it whenever he likes.
class XueYinGuidePage : public MenuGuidePage {
 public:
  enum class ESubState {
    Menu,
    ChangeToXueYin,
    Active_enter,
    Active_importInfo,
    Active_iconInfo,
    Active_special,
    Active_normal,
    Active_infoEnd,
    Active_end,
    Equip_enter,
    Equip_weapon,
    Equip_weaponInfo,
    Equip_weaponSpecial,
    Equip_weaponNormal,
    Equip_infoEnd,
    Equip_end
  };

  void ChangeState(ESubState state);
  ESubState State() const { return m_curState; }
  using UIPageBase::HidePage;
  void HidePage() override;

  /// For its template: the first panel has come.
  void AnimationEnd();

  void DoDestroy() override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  void RaiseWhatIsExplained();
  void Raise(Object& widget, bool canClick = false);
  void DropAll();
  void JudgeActiveInfoBack() const;

  void OpenInput() { CheckInputListener(true); }
  void onOKPressedEvent();
  void LetHerPick();
  void onCancelPressedEvent();
  void OnClick_PlayerBtn();
  void OnClick_Enter();
  void Leave();
  void End();

  ESubState m_curState = ESubState::Menu;
  std::vector<Ref<Object>> m_Raised;
  std::shared_ptr<InputListener> m_WayOut;  // its key works also while a page below has the others
};
ENUM_NAMES(XueYinGuidePage::ESubState, Menu, ChangeToXueYin, Active_enter, Active_importInfo, Active_iconInfo,
           Active_special, Active_normal, Active_infoEnd, Active_end, Equip_enter, Equip_weapon, Equip_weaponInfo,
           Equip_weaponSpecial, Equip_weaponNormal, Equip_infoEnd, Equip_end)
