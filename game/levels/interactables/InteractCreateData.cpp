/*
 * Parses into a local item and copies it out at the end, so text that fails leaves the caller's
 * item untouched; without a place, Level and Part stay 0.
 */
#include "game/levels/interactables/InteractCreateData.h"

#include "engine/base/Text.h"

bool FromText(std::string_view text, SRelateItemData& item) {
  const auto halves = Split(text, ':');
  SRelateItemData read;
  if (halves.empty() || halves.size() > 2 || !FromText(halves.back(), read.ID)) return false;
  if (halves.size() == 2) {
    const auto place = Split(halves.front(), '-');
    if (place.size() != 2 || !FromText(place[0], read.Level) || !FromText(place[1], read.Part)) return false;
  }
  item = read;
  return true;
}
