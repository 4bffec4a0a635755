#pragma once
#include <cstdint>

#include "engine/base/Math.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// What has become of the things in each part of the world.
class InteractMgr : public GameMgrBase<InteractMgr> {
 public:
  struct InteractActiveData {
    std::string Tag;
    int64_t ID = 0;
    int ShowTimes = 0;
    Vector3 Pos{0, 0, 0};
    int State = 0;
  };

  void Record(int64_t, int, Vector3, int, int, int) { NotBuilt(); }
  /// What is known of a thing of this level and part, or none.
  const InteractActiveData* GetData(int, int, int64_t) const { return nullptr; }

  /// Gives the things of a part that was entered the states they had.
  void CheckByInitLevel(int, int) { NotBuilt(); }

  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
