/*
 * Turns letters into places on shared textures with FreeType. Get finds a glyph by letter and size
 * or has it drawn: ShapeOf renders it, and a sheet makes room for it. The face, the caches and the
 * sheets live in one object that is made on first use. Tidy drops glyphs and sheets together and
 * raises the age, so what Get returned may be used only while Age stays the same.
 */
#include "engine/render/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/render/pictures/Texture.h"

namespace {

constexpr char FontFile[] = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr char FontPackage[] = "fonts-wqy-microhei";
constexpr int TextureSize = 1024;
constexpr size_t ManyTextures = 6;
constexpr char32_t Unknown = U'□';

/// A texture that is filled in rows.
struct Sheet {
  Texture texture{TextureSize, TextureSize};
  // One pixel stays free around each glyph, so linear filtering doesn't mix in its neighbour.
  int x = 1, y = 1, rowHeight = 0;

  bool Place(int width, int height, int& left, int& low) {
    // A full row is closed and the next begins above its tallest glyph: at x = 1000 a glyph 30
    // wide needs 1031 of 1024 pixels and moves on to x = 1.
    if (x + width + 1 > TextureSize) {
      x = 1;
      y += rowHeight + 1;
      rowHeight = 0;
    }
    if (y + height + 1 > TextureSize) return false;
    left = x;
    low = y;
    x += width + 1;
    rowHeight = std::max(rowHeight, height);
    return true;
  }
};

struct Letters {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  int pixels = 0;  // the size that the face is set to
  std::unordered_map<char32_t, float> advances;
  std::unordered_map<uint64_t, Font::Glyph> glyphs;
  std::vector<std::unique_ptr<Sheet>> sheets;
  int age = 1;

  Letters() {
    // FreeType's functions return 0 when they succeed.
    if (!FT_Init_FreeType(&library) && !FT_New_Face(library, FontFile, 0, &face)) return;
    const bool on = Log::On();
    Log::SetOn(true);  // for nothing in the window can tell the player
    Log::Error("texts stay invisible: there is no font {}, which is in the package {}", FontFile, FontPackage);
    Log::SetOn(on);
  }
};

Letters& All() {
  static Letters letters;
  return letters;
}

FT_UInt Index(char32_t letter) {
  const FT_UInt index = FT_Get_Char_Index(All().face, letter);
  // Index 0 means that the font lacks the letter, and the box is taken instead.
  return index ? index : FT_Get_Char_Index(All().face, Unknown);
}

Font::Glyph Draw(char32_t letter, int pixels) {
  auto& all = All();
  const Font::Shape shape = Font::ShapeOf(letter, pixels);
  const int width = shape.width, height = shape.height;
  // A space has nothing to draw. The largest side allowed is 1022, which with a free pixel at both
  // ends fills a sheet exactly.
  if (width == 0 || height == 0 || std::max(width, height) > TextureSize - 2) return {};
  std::vector<uint8_t> rgba;
  // The same value in all four channels is white, already multiplied by its alpha.
  for (const uint8_t cover : shape.cover) rgba.insert(rgba.end(), 4, cover);

  int left = 0, low = 0;
  // Only the newest sheet is tried. An empty one has room for whatever passed the size check, so
  // the second Place succeeds.
  if (all.sheets.empty() || !all.sheets.back()->Place(width, height, left, low)) {
    all.sheets.push_back(std::make_unique<Sheet>());
    all.sheets.back()->Place(width, height, left, low);
  }
  Texture& texture = all.sheets.back()->texture;
  texture.Write(left, low, width, height, rgba.data());
  const Vector2 corner(left, low), size(width, height), from(shape.left, shape.bottom);
  return {&texture, {corner / float(TextureSize), (corner + size) / float(TextureSize)}, {from, from + size}};
}

}

float Font::Advance(char32_t letter) {
  // A failure stays in the map as 0, so the font is asked only once for each letter.
  const auto [found, fresh] = All().advances.try_emplace(letter, 0.0f);
  // Measured in the font's own units and divided by its em, the advance fits every size: 1024 of
  // 2048 is 0.5.
  if (fresh && All().face && !FT_Load_Glyph(All().face, Index(letter), FT_LOAD_NO_SCALE))
    found->second = float(All().face->glyph->metrics.horiAdvance) / All().face->units_per_EM;
  return found->second;
}

Font::Shape Font::ShapeOf(char32_t letter, int pixels) {
  auto& all = All();
  if (!all.face) return {};
  if (all.pixels != pixels) FT_Set_Pixel_Sizes(all.face, 0, FT_UInt(pixels));
  all.pixels = pixels;
  if (FT_Load_Glyph(all.face, Index(letter), FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT)) return {};

  const FT_GlyphSlot slot = all.face->glyph;
  const int width = int(slot->bitmap.width), height = int(slot->bitmap.rows);
  // bitmap_top counts up from the baseline to the upper edge, so a top of 12 and a height of 15
  // put the lower edge at -3.
  Shape shape{width, height, slot->bitmap_left, slot->bitmap_top - height, {}};
  // The last row goes first, because textures begin at the bottom. Rows are copied one by one,
  // since the pitch may be wider than the glyph.
  for (int y = height - 1; y >= 0; --y) {
    const uint8_t* row = slot->bitmap.buffer + y * slot->bitmap.pitch;
    shape.cover.insert(shape.cover.end(), row, row + width);
  }
  return shape;
}

const Font::Glyph& Font::Get(char32_t letter, int pixels) {
  // The size fills the upper 32 bits of the key and the letter the lower. Growing the map doesn't
  // move its elements, so the reference holds until Tidy.
  const auto [found, fresh] = All().glyphs.try_emplace(uint64_t(pixels) << 32 | letter);
  if (fresh) found->second = Draw(letter, pixels);
  return found->second;
}

void Font::Tidy() {
  if (All().sheets.size() <= ManyTextures) return;
  // Glyphs point into the sheets' textures, so neither may outlive the other.
  All().glyphs.clear();
  All().sheets.clear();
  ++All().age;
}

int Font::Age() { return All().age; }
