#pragma once
#include "engine/skeleton/Skeleton.h"

/// For an opening whose notice is long: begins the title's music while that still runs.
class CGMusicControl : public Component {
 public:
  void OnWake() override;
  void OnFrame() override;

  void PlayBgm();
  void StopCGBgm();

 private:
  Ref<Skeleton> mSkAni;  // the notice
  bool bIsPlayBg = false;
};
