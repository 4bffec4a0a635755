#pragma once
#include "engine/scene/Component.h"

/// W, A, S and D move the main camera, one of them at a time.
class SceneCameraCtrl : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;

  float SpeedH = 8, SpeedV = 1;  // units a second

  void Fields(auto& f) {
    f("SpeedH", SpeedH);
    f("SpeedV", SpeedV);
  }

 private:
  Ref<Object> _cameraTrans;
};

/// The End key takes the camera off the heroine, and the keys with it; End again, or another scene, gives both back.
class FreeCameraKey : public Component {
 public:
  void OnFrame() override;

 private:
  Ref<SceneCameraCtrl> m_Flight;
};
