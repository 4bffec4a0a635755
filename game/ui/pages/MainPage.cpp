#include "game/ui/pages/MainPage.h"

#include "game/ui/UIManager.h"

COMPONENT(MainPage);

void MainPage::InitSelf() {
  UIPageBase::InitSelf();
  UIManager::Instance().AddDonotDestoryPage(UIPage::MainPage);
}
