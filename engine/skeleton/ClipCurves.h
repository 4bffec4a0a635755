#pragma once
#include "engine/skeleton/SkeletonData.h"

/// How a key is reached.
enum class Way { Smooth, Steady, Speeding, Braking, Sudden };

/// What a clip's author says of one moment.
struct PoseKey {
  float frame = 0;
  Way way = Way::Smooth;
  std::vector<float> values;
  std::vector<bool> named;  // which of them it speaks of; the first key of a clip speaks of all
};

/// Lays a curve through the keys of each value. From the first step on, values jump.
void DrawCurves(SkeletonData::Clip& clip, const std::vector<PoseKey>& keys, size_t firstStep);
