#pragma once
#include <optional>

#include "game/progression/pages/runes/XueYinSubPage.h"
#include "game/progression/pages/runes/widgets/RuneFigures.h"
#include "game/progression/pages/runes/widgets/WPXueyin.h"

class HoldButton;

/// Where activated runes are put on: the player chooses a weapon, one of its slots and then a rune, and the figures
/// foretell what would come out. A slot takes only what acts in it. A short press of a key, or of its button, empties
/// the chosen slot, a long one all four, if the player is sure.
class XueYinEquipPage : public XueYinSubPage {
 public:
  /// What is being chosen.
  enum class EPanelType { SelectWP, SelectXueyin, SelectList };
  EPanelType PanelType() const { return m_PanelType; }

  /// Chooses this rune, and the slot that it sits in or could go into.
  void Offer(const XueYin& rune);

  void Refresh() override;
  void RefreshLanguage() override;

  /// In its guide it stands at her body's slot, can't be left, and has keys only from CheckInputListener on.
  void EnterGuide(EGuideType type) override;
  void EndGuide() override { isGuide = false; }
  Object& GetWeaponList() const { return Child("bg1/waikuang/weaponList"); }
  Object& GetWeaponPanel() const { return Child("bg1/waikuang/neikuang2/SelectWeaponPanel"); }
  Object& GetDBList() const { return m_xySelectArray.front()->Self(); }
  /// The runes for her body, and all of them.
  Object& GetListBasePanel() const { return GetListPanel().Child("Container/GridBase"); }
  Object& GetListPanel() const { return Child("SelectXueyinPanel/xueYinList"); }

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;

  // --- from weapon to slot to rune
  void SetPanelType(EPanelType type);
  void OpenSelectWPPanel();
  void OpenSelectXueyinPanel();
  void OpenListPanel();
  void ChooseWeapon();
  void CoverOtherRunes();
  int ChosenSlot() const;
  /// The rune of this entry of the list belongs into the chosen slot.
  bool FitsSlot(const SelectControl* item) const;
  HandleSelect& Slots() const { return *m_xySelectArray[size_t(m_CurWeapon)]; }

  // --- keys and clicks
  void Move(Dirction dirction) override;
  void onOKPressedEvent();
  void onCancelPressedEvent();
  void OnClick(EPanelType level, Ref<HandleSelect> list, Ref<SelectControl> item);
  void activeBtnOnClicked();
  void QuitPage();

  // --- putting on
  bool EquipedXueYin();
  void RefreshEquipXueYin();
  void ShowEffect() const;
  void SetXueYinAddInfo();

  // --- taking off
  /// On her body, or on the chosen weapon.
  bool WearsAny() const;
  void ShowAllXueYinDeleteTex();
  void InvokeToShow();
  void RestXueyinSingle();
  void AskToRestAll();
  void RestXueyinAll();
  void EndHold() override;

  EPanelType m_PanelType = EPanelType::SelectWP;
  WeaponType m_CurWeapon = WeaponType::DualBlade;
  Ref<HandleSelect> m_wpSelect, m_ListXueyinSelect;
  std::vector<Ref<HandleSelect>> m_xySelectArray;  // by weapon, as are the next
  std::vector<WPXueyin> m_WPXueyins;
  std::optional<RuneFigures> m_Figures;

  enum class Press { None, Short, Long };
  Press m_Press = Press::None;  // of the key that takes runes off, or of its button
  Ref<AdjustOperateMgr> m_AdjustOperateWeaponMgr;
  Ref<HoldButton> m_RemoveButton;
  bool isGuide = false;
};
