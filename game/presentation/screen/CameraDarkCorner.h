#pragma once
#include <memory>
#include <string>

#include "engine/base/Ref.h"

class CurvesControl;
class VignetteEffect;

/// Leads a camera's vignette from its resting settings to others and back, by the game's clock. A new run begins at
/// rest, wherever the last one stood.
class CameraDarkCorner {
 public:
  struct CornerData {
    float V = 0;   // darkness
    float BC = 0;  // blur
    float BD = 0;  // its spread
    float CA = 0;  // coloured fringes
  };

  /// What the effect has now is its rest. Without one, nothing that follows does anything.
  void Init(VignetteEffect* effect);
  /// During a run along a curve it keeps to that curve.
  void SetDarkCorner(CornerData target, float inTime, float keepTime, float outTime);
  void SetDarkCorner(CornerData target, float keepTime, const std::string& curveName);
  void Stop();
  void Update();

 private:
  void Begin(CornerData target, float keepTime);
  /// 0 is the rest, 1 the target.
  void Show(float part) const;

  Ref<VignetteEffect> DarkCorner;
  CornerData m_CurDarkCornerData, m_TargetDarkCornerData;
  std::shared_ptr<const CurvesControl> m_Curve;
  float m_inTime = 0, m_keepTime = 0, m_outTime = 0;
  float m_curTime = 0;
  bool ready = false;  // a run is on
};
