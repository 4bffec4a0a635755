/*
 * Dresses the loading screen for the level and part that LevelMgr names, and clears the map's
 * animations when it is hidden. The picture with its tip is shown on the way from the title, plain
 * black otherwise.
 */
#include "game/ui/pages/LoadingPage.h"

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/levels/LevelMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(LoadingPage);

void LoadingPage::ViewPanel() {
  const auto& tables = BaseDataMananger::Instance();
  // Level 1, part 2 is looked up as "1_2".
  const auto& place = tables.GetSaveUI(fmt::format("{}_{}", LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part));
  Child<Image>("Container/back").SetPicture(Child<SpriteArrayCash>("Container").GetByName(place.loadingIcon));
  Child<Text>("Container/Text").SetText(GetText(tables.GetLoadTips()));
  Child<Text>("Container/Text1").SetText(GetText("SaveLoad"));
}

void LoadingPage::SetLastPage(UIPage lastPage) {
  UIPageBase::SetLastPage(lastPage);
  Child("Container").SetActive(lastPage == UIPage::BeginPage);
  Child("black").SetActive(lastPage != UIPage::BeginPage);
}

void LoadingPage::HidePage(bool fadeOut) {
  UIPageBase::HidePage(fadeOut);
  // The root may be absent, and then there is nothing to clear.
  if (const Object* animations = Object::Find("SpineMapRoot")) DestroyAllChild(*animations);
}
