#pragma once
#include <optional>

#include "game/progression/pages/TabPage.h"
#include "game/progression/pages/previews/PlayAniBySpine.h"

class ScrollHandle;
class SelectControl;

/// The bestiary: the choice between common enemies and bosses, the list of those that she knows with the chosen one's
/// figure and numbers, and what that one can do.
class MonsterReadPage : public TabPage {
 public:
  enum class EPanelType { Title, monster, skill };

  /// Back to the first tab.
  void Refresh();
  void RefreshLanguage() override;

  void DoUpdate() override;
  void DoDestroy() override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void CloseInput() override;
  void ShowPanel(EPanelType panel);
  void EndPreviews();

  // --- keys and fingers
  void onUpPressedEvent() { Step(true); }
  void onDownPressedEvent() { Step(false); }
  void Step(bool isUp);
  void onLeftPressedEvent();
  void onRightPressedEvent();
  void OnConfirmEvent();
  void onEnterSkillInfoEvent();
  void onCancelPressedEvent();
  void OnClickTab();
  void OnClickEntry(Ref<SelectControl> entry);

  // --- tabs
  bool IsBossTab() const;
  void ChangeSort() const;

  // --- the list; an entry is named after its monster's id
  void InitMonsterPanel();
  void InitAllMonster(bool isBoss);
  /// 0 in an empty list.
  int ChosenID() const;
  void InitMonster(int id);
  void InitData(bool isMonster, int id) const;
  void InitSkillList(int id) const;

  Ref<HandleSelect> m_TableSelect, m_MonsterSelect;
  Ref<ScrollHandle> m_ScrollHandle;
  EPanelType m_PanelType = EPanelType::Title;
  int m_CurIndex = 0;  // the entry at which the list begins when it is built
  // Of the list and of the skills. Their stages stand at one place, and only while the page is shown.
  std::optional<PlayAniBySpine> m_PlayAniBySpine_M, m_PlayAniBySpine_S;
};
