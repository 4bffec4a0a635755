#pragma once
#include <string>

#include "engine/base/Math.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

class Actor;
class Object;
class SpineAnimation;

/// Short-lived effects: particles, skeletons, damage numbers.
class EffectManager : public GameMgrBase<EffectManager> {
 public:
  void CreateEffect(const std::string&, Vector3) { NotBuilt(); }
  void CreateHPChangeEff(const std::string&, Vector3, int) { NotBuilt(); }
  void Pause(bool) { NotBuilt(); }
  void PauseByPose(float) { NotBuilt(); }
  void Fast(float, float, float) { NotBuilt(); }

  /// Nothing is loaded in advance, so that is over at once.
  bool IsPreLoadOver() const { return true; }
};
