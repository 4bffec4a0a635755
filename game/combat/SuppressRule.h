#pragma once
#include "engine/base/Enum.h"
#include "game/core/data/BaseData.h"

/// How monsters take a heavy hit.
enum class ESuppressMonsterType {
  Unknown,
  FullSup,
  GSFullSupFlu,
  GSFullSupNoFlu,
  GuAoJiBing,
  GSHalfSup,
  NoneSup,
  ZhaoWei,
  Rebel,
  JianLi,
  BaiFuZhang,
  StunFlu,
  ZhongLiNan,
  Shieldman
};
ENUM_NAMES(ESuppressMonsterType, Unknown, FullSup, GSFullSupFlu, GSFullSupNoFlu, GuAoJiBing, GSHalfSup, NoneSup,
           ZhaoWei, Rebel, JianLi, BaiFuZhang, StunFlu, ZhongLiNan, Shieldman)

struct SuppressRuleInfo {};

class SuppressRule : public BaseData {
 public:
  void load() {}
  /// None for a type without a table.
  const SuppressRuleInfo* getInfo(ESuppressMonsterType) const { return nullptr; }
};
