#pragma once
#include "engine/scene/Object.h"

class Image;

/// Drains the round image beside it as time runs out. What happens then is its owner's business.
class TextTimeShow : public Component {
 public:
  float AllTime = 0;  // without any the ring hides

  void Pause(bool val) { m_isPause = val; }

  void OnWake() override;
  void OnFrame() override;

  void Fields(auto& f) { f("AllTime", AllTime); }

 private:
  float m_curTime = 0;
  Ref<Image> m_TimeIcon;
  bool m_isPause = false;
};
