/*
 * Describes an object to a hit by a set of bits in Host and a material. One test for containment
 * decides whether adding or removing a tag does anything.
 */
#pragma once
#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

// Each tag has a bit of its own, so that they can be combined: Floor | Dead is 16 + 256 = 272.
enum class EObjStateTag : int {
  unknown = 1,
  Monster = 2,
  Player = 4,
  NPC = 8,
  Floor = 16,
  Platform = 32,
  Build = 64,
  Trap = 128,
  Dead = 256,
  Alive = 512,
  WeaponDestory = 1024,
  Neutral = 2048,
  Organic = 4096,
  Enemy = 8192,
  Ally = 16384,
  Others = 32768,
  Self = 65536,
  Special = 131072
};
ENUM_NAMES(EObjStateTag, unknown, Monster, Player, NPC, Floor, Platform, Build, Trap, Dead, Alive, WeaponDestory,
           Neutral, Organic, Enemy, Ally, Others, Self, Special)
constexpr EObjStateTag operator|(EObjStateTag a, EObjStateTag b) { return EObjStateTag(int(a) | int(b)); }

enum class EMaterial { None, Flesh, Metal, Wood };
ENUM_NAMES(EMaterial, None, Flesh, Metal, Wood)

/// What an object is to a hit: floor, monster, dead, alive, … Several at once.
class ObjStateTags : public Component {
 public:
  void OnWake() override;

  /// False when nothing changes. A tag may be several.
  bool AddTag(EObjStateTag tag);
  // Takes away all the given bits or none: with Floor alone set, removing Floor | Dead changes
  // nothing.
  bool RemoveTag(EObjStateTag tag);
  bool ContainedTag(EObjStateTag tag) const { return (Host & int(tag)) == int(tag); }

  void Fields(auto& f) {
    f("Host", Host);
    f("CurMaterial", CurMaterial);
  }

  int Host = int(EObjStateTag::Floor);
  EMaterial CurMaterial = EMaterial::None;
};
