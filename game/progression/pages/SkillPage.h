#pragma once
#include <optional>

#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/progression/pages/TabPage.h"
#include "game/progression/pages/previews/PlayAformByVideo.h"

/// The heroine's moves by weapon: a film of the chosen one, its keys, and what it is good for. Each showing begins with
/// the first move of the dual blades.
class SkillPage : public TabPage {
 public:
  void RefreshLanguage() override;
  /// In the guide to this page nothing can be chosen.
  void EnterGuide(EGuideType type) override;
  void EndGuide() override;

  /// An entry for a list, with the name of this move of the table SkillUIForm; none for an unknown one.
  static Object* InitSkillScrollIcon(int id);
  /// A copy of a template among the page's icons, if there is such a template.
  void CreateIcon(const std::string& path, Vector3 scale) const;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void CloseInput() override;

  // --- weapons
  void RefreshTab(WeaponType weapon) const;
  void onTitleLeft();
  void onTitleRight();
  void OnClick_TitleBtn();
  void ShowHighlightedWeapon();
  void ShowWeapon(WeaponType weapon);

  // --- moves, counted from 1 like their widgets
  void AddSkill(WeaponType weapon, int index);
  void onUpPressedEvent() { StepSkill(-1); }
  void onDownPressedEvent() { StepSkill(1); }
  void StepSkill(int step);
  void OnSkillToggled(bool isOn, WeaponType weapon, int index);
  void ShowSkill(int index);
  void Describe() const;

  void onOkPressedEvent();
  void onCancelPressedEvent();

  Ref<HandleSelect> m_TableSelect;
  std::optional<PlayAformByVideo> m_PlayAformByVideo;
  WeaponType m_Weapon = WeaponType::DualBlade;
  int m_Skill = 1;
};
