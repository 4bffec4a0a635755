#pragma once
#include <span>

#include "game/actors/heroine/PlayerAttackFormsData.h"

/// A move as the skill page tells of it. Its texts are keys of the language tables.
struct SkillInfo {
  const char* clip;  // its film, in "SkillAni"
  const char* condition;
  const char* detial;
};

/// The moves of a weapon, in the order of its list.
std::span<const SkillInfo> SkillsOf(WeaponType weapon);
