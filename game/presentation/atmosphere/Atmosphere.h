#pragma once
#include "engine/render/pictures/Picture.h"
#include "engine/scene/Object.h"
#include "engine/tween/Curve.h"

class CurvesEffect;
class FogOfWar;

// What a place asks of the cameras. It lasts as long as the component is on.

/// The mist that keeps its distance from the heroine.
class FogOfWarColor final : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void Fields(auto& f) {
    f("_fogOfWarColor", _fogOfWarColor);
    f("_IsShowFogOfWar", _IsShowFogOfWar);
  }

 private:
  Color _fogOfWarColor;
  bool _IsShowFogOfWar = false;
  Ref<FogOfWar> _fogcmt;
};

class SunControl final : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void Fields(auto& f) {
    f("_IsShowSun", _IsShowSun);
    f("_Sun", _Sun);
  }

 private:
  bool _IsShowSun = false;
  std::shared_ptr<Picture> _Sun;
  Ref<FogOfWar> _fogcmt;
};

/// The colours of the whole picture, in levels 1 and 2.
class PartColorCorrectionCures final : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  void Fields(auto& f) {
    f("saturation", saturation);
    f("redChannel", redChannel);
    f("greenChannel", greenChannel);
    f("blueChannel", blueChannel);
  }

 private:
  float saturation = 1;
  Curve redChannel = Curve::Line(), greenChannel = Curve::Line(), blueChannel = Curve::Line();
  Ref<CurvesEffect> _ColorCorrection;
};

/// Rain, snow or dust: its object goes with the camera, so that no more falls than can be seen. Music sources below it
/// sound as those of the place do.
class WeatherLayer final : public Component {
 public:
  void OnStart() override;
  void OnLate() override;
};
