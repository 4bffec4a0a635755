#pragma once
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// The sounds of clips.
class AnimationAudioData : public BaseData {
 public:
  void SetBaseData(const std::string&) override { NotBuilt(); }
};
