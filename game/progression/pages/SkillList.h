#pragma once
#include <span>
#include <string>
#include <vector>

#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/input/InputMapData.h"

/// A move as the skill page tells of it. Its texts are keys of the language tables.
struct SkillInfo {
  std::string clip;  // its film, in "SkillAni"
  std::vector<InputMapData::EEventFunctionType> keys;
  std::string condition;
  std::string name;
  std::string Detial() const { return name + "_Text"; }  // what is told of it
};

/// The moves of a weapon, in the order of its list.
std::span<const SkillInfo> SkillsOf(WeaponType weapon);
