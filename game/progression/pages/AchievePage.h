#pragma once
#include "game/progression/pages/TabPage.h"

class Achievement;

/// The achievements that the player may know of, and how far each has come. It is both AchievePage, over the title,
/// and MenuAchievePage; who opens it says by SetLastPage where it leads back to.
class AchievePage : public TabPage {
 public:
  void RefreshLanguage() override;
  void SetLastPage(UIPage lastPage) override;

 private:
  void RegisterControl() override;
  void RegisterEvents() override;
  void ViewPanel() override;
  void InitAchieveData();
  void InitByLastInfo();
  void Fill(const Object& entry, Achievement& achievement) const;

  void onUpPressedEvent() { Scroll(-1); }
  void onDownPressedEvent() { Scroll(1); }
  void Scroll(float rows);
  void onOKPressedEvent() { PlayUIAudio(EUIAudioType::CursorError); }
  void onCancelPressedEvent();

  bool IsOverTitle() const { return LastPage() == UIPage::BeginPage; }

  Ref<Object> m_AchieveListGrid;
};
