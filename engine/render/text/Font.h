#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

class Texture;

/// The letters of all texts, Latin and Chinese. Each one is drawn when it is first needed, in the size in which it will
/// be seen, into textures that all texts share.
class Font {
 public:
  /// Parts of the font's size, up from the line on which letters stand.
  static constexpr float Top = 0.94f, Bottom = -0.24f;
  static constexpr float Middle = (Top + Bottom) / 2;

  /// How far a letter moves the next one, in parts of the font's size.
  static float Advance(char32_t letter);

  struct Glyph {
    const Texture* texture = nullptr;  // none for a blank
    Bounds uv;
    Bounds rect;  // in pixels, from the place on the line where the letter begins
  };
  /// The letter as it looks this many pixels high.
  static const Glyph& Get(char32_t letter, int pixels);

  /// The same for who draws it into a picture of his own: how much it covers of each pixel, in rows from below.
  struct Shape {
    int width = 0, height = 0;
    int left = 0, bottom = 0;  // from the place on the line where the letter begins
    std::vector<uint8_t> cover;
  };
  static Shape ShapeOf(char32_t letter, int pixels);

  /// Empties the textures when they have become many. Glyphs of an earlier age hold no longer.
  static void Tidy();
  static int Age();
};
