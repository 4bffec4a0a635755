/*
 * Tells whether a guide page darkens the screen: two pages do by being shown, NewGuidePage only
 * while its card says so.
 */
#include "game/ui/screen/Shade.h"

#include "game/story/guides/NewGuidePage.h"
#include "game/ui/UIManager.h"

bool ALessonShades() {
  const auto& pages = UIManager::Instance();
  if (pages.IsShown(UIPage::XueYinGuidePage) || pages.IsShown(UIPage::SkillUIGuidePage)) return true;
  const auto* card =
      pages.IsShown(UIPage::NewGuidePage) ? pages.GetUIPage<NewGuidePage>(UIPage::NewGuidePage) : nullptr;
  return card && card->Shades();
}
