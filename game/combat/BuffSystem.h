#pragma once
#include <string>
#include <vector>

#include "game/core/NotBuilt.h"

class Character;

/// Something that lasts on a character for a while.
class BaseBuff {};

/// The buffs of a character.
class BuffSystem {
 public:
  explicit BuffSystem(Character*) {}
  /// Drops everything without its parting effects.
  void reset(Character*) {}

  void onUpdate() {}
  void addBuff(int, const std::vector<std::string>& = {}) { NotBuilt(); }
  BaseBuff* findBuffById(int) const { return nullptr; }
  void removeBuff(BaseBuff*) {}
  void removeAll() {}
};
