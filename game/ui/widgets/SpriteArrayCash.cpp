/*
 * Searches the pictures in order by exact name and passes over empty entries.
 */
#include "game/ui/widgets/SpriteArrayCash.h"

#include "engine/scene/Classes.h"

COMPONENT(SpriteArrayCash);

std::shared_ptr<Picture> SpriteArrayCash::GetByName(std::string_view name) const {
  for (const auto& picture : Arrays)
    if (picture && picture->name == name) return picture;
  return nullptr;
}
