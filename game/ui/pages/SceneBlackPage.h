#pragma once
#include "game/ui/UIPageBase.h"

/// Covers a cut with black or white: fades in, stays, fades out and closes itself.
class SceneBlackPage : public UIPageBase {
 public:
  /// Right after it was opened; all three are seconds.
  void InitDetial(bool isBlack, float time, float intime, float outtime);

  void DoUpdate() override;

 private:
  void RegisterControl() override;

  Ref<Image> m_Back;
  float m_DelayTime = 0, m_InTime = 0, m_OutTime = 0;
  float m_CurTime = 0;
};
