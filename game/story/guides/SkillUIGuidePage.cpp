/*
 * Runs the guide that leads the player from the HUD to the tab of her moves. Its first panel
 * slides in, and when that has ended the HUD is told to await the menu key; OpenProperty and
 * OpenSkillPage then swap in the later panels. The flag m_In tells AnimationEnd whether a panel
 * has come or gone, so it has to be set before a tween is played.
 */
#include "game/story/guides/SkillUIGuidePage.h"

#include "engine/scene/Classes.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/MenuPage.h"
#include "game/ui/widgets/TweenAnimation.h"

COMPONENT(SkillUIGuidePage)
    .Message("AnimationEnd", &SkillUIGuidePage::AnimationEnd)
    .Message("ReadyToClose", &SkillUIGuidePage::ReadyToClose)
    .Message("OpenSkillPage", &SkillUIGuidePage::OpenSkillPage)
    .Message("CheckDeviesType", &SkillUIGuidePage::CheckDeviesType);

void SkillUIGuidePage::ViewPanel() {
  m_In = true;
  ShowPanel("SkillUI");
  Child<TweenAnimation>("SkillUI/Down").Play(true);
}

void SkillUIGuidePage::AnimationEnd() {
  // After ReadyToClose the same message means that the panel is gone, and only then does the page
  // close.
  if (!m_In) return UIManager::Instance().Close(ThisPage);
  Child("SkillUI/C").SetActive(true);
  if (MainPage* hud = Hud()) hud->AwaitMenuKey();
}

void SkillUIGuidePage::OpenProperty() {
  ShowPanel("SkillUI_ChangeTo");
  CheckDeviesType();
  if (const auto* menu = UIManager::Instance().GetUIPage<MenuPage>(UIPage::MenuPage))
    MenuPage::PutBelow(menu->GetSkillBtn(), Child("SkillUI_ChangeTo/back"));
}

void SkillUIGuidePage::OpenSkillPage() { ShowPanel("SkillUI_CheckIn"); }

void SkillUIGuidePage::CheckDeviesType() {
  using enum CheckKeyboardInput::DeviesType;
  const auto device = CheckKeyboardInput::Instance().DeviesInHand();
  // PS and Other share the PS4 pointer; what is neither of these nor PC gets Xbox.
  const std::string_view shown = device == PC ? "PC" : device == PS || device == Other ? "PS4" : "Xbox";
  for (const char* variant : {"PC", "PS4", "Xbox"})
    if (Object* found = Child("SkillUI_ChangeTo").TryChild(variant)) found->SetActive(variant == shown);
}

void SkillUIGuidePage::ReadyToClose() {
  m_In = false;
  if (auto* down = Child("SkillUI/Down").TryGet<TweenAnimation>()) down->Play(false);
}

void SkillUIGuidePage::HidePage() {
  UIPageBase::HidePage();
  m_In = false;
  GameGuideMgr::Instance().Stop(EGuideType::SkillUI);
  if (MainPage* hud = Hud()) hud->EndGuide();
}
