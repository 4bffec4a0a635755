#include "game/ui/screen/Shade.h"

#include "game/ui/UIManager.h"

bool ALessonShades() {
  const auto& pages = UIManager::Instance();
  if (pages.IsShown(UIPage::XueYinGuidePage) || pages.IsShown(UIPage::SkillUIGuidePage)) return true;
  const auto* card = pages.IsShown(UIPage::NewGuidePage) ? pages.GetUIPage<UIPageBase>(UIPage::NewGuidePage) : nullptr;
  return card && card->Self().Child("Shade").Active();
}
