#pragma once
#include <string>

#include "tests/support/wear/Chance.h"

/// A file after something has happened to it: a bad disk, half a download, a careless or a wicked hand.
struct SpoiledFile {
  std::string path;  // below the folder of the content or of the player, with its ending
  std::string text;
  std::string how;
  size_t at = 0;  // where it happened
  int games = 0;  // that were begun over it

  static SpoiledFile Of(std::string path, std::string text, Chance& chance);

  /// As it is asked for: without the ending.
  std::string Asset() const { return path.substr(0, path.rfind('.')); }
  /// Without the folders too.
  std::string Name() const { return Asset().substr(path.rfind('/') + 1); }
  /// The word after the last such mark before the damage: what the spoiled entry is called.
  std::string Entry(std::string_view mark) const;
};
