#pragma once
#include "game/ui/UIPageBase.h"

class SpriteArrayCash;

/// Her death: the colours drain, the picture goes black, and after a count of three the last save is loaded.
class DeadPage : public UIPageBase {
 private:
  void ViewPanel() override;
  Task ShowAni();
  Task OnlyWait();
  void LoadLastSave();
  void Leave();

  Ref<Image> m_BlackBG, m_Time;
  Ref<SpriteArrayCash> m_TimeIcon;
  Task m_Sequence;
};
