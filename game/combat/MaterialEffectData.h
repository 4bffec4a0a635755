#pragma once
#include "game/core/NotBuilt.h"
#include "game/core/data/BaseData.h"

/// What a hit shows on flesh, metal or wood.
class MaterialEffectData : public BaseData {
 public:
  struct Data {
    int ID = 0;
  };

  void SetBaseData(const std::string&) override { NotBuilt(); }
  /// Empty for an unknown id.
  const Data& GetDataByID(int) const { return m_None; }

 private:
  Data m_None;
};
