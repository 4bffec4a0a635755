#pragma once
#include <vector>

#include "engine/render/pictures/Picture.h"
#include "engine/scene/Component.h"

/// Pictures to choose from by the last piece of their paths.
class SpriteArrayCash : public Component {
 public:
  /// The first of this name, letter for letter, or none.
  virtual std::shared_ptr<Picture> GetByName(std::string_view name) const;

  void Fields(auto& f) { f("Arrays", Arrays); }

  std::vector<std::shared_ptr<Picture>> Arrays;
};
