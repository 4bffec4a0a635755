/*
 * Picks an entry by chance; the static empty text gives an empty list something lasting to refer
 * to.
 */
#include "game/actors/looks/FloorEffect.h"

#include "engine/scene/Classes.h"
#include "game/core/Util.h"

COMPONENT(FloorEffect);

const std::string& FloorEffect::Choose(const std::vector<std::string>& list) {
  static const std::string none;
  return list.empty() ? none : list[size_t(ToolMath::ran(0, int(list.size()) - 1))];
}
