#pragma once
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// The sounds of hits, by weapon and material.
class BeHitFormData : public BaseData {
 public:
  void SetBaseData(const std::string&) override { NotBuilt(); }
};
