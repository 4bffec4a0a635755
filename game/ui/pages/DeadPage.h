#pragma once
#include "game/ui/UIPageBase.h"

/// Her death: the colours drain, the picture goes black, and after a count of three the last save is loaded.
class DeadPage : public UIPageBase {
 private:
  void ViewPanel() override;
  Task ShowAni();
  void LoadLastSave();

  Task m_Sequence;
};
