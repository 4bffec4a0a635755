/*
 * Turns laid-out letters into textured quads, fetching each glyph at the size it will have on the
 * screen and collecting the corners by texture.
 */
#include "engine/render/text/TextQuads.h"

#include "engine/render/text/Font.h"

namespace {

constexpr int LargestLetter = 400;  // in pixels; larger ones are stretched

}

void TextQuads::Add(const TextLayout& layout, size_t begin, size_t end, Vector2 place, float pixelsPerUnit,
                    Color color) {
  for (size_t i = begin; i < end; ++i) {
    const auto& letter = layout.Letters()[i];
    if (letter.IsBlank() || letter.box >= 0) continue;
    const int pixels = std::clamp(int(std::round(letter.size * pixelsPerUnit)), 1, LargestLetter);
    const Font::Glyph& glyph = Font::Get(letter.letter, pixels);
    if (!glyph.texture) continue;
    Color own = letter.color < 0 ? color : layout.Colors()[size_t(letter.color)];
    // Transparencies multiply: a tag's 0.5 in a text of 0.5 gives 0.25.
    if (letter.color >= 0) own.a *= color.a;

    // Leads from glyph pixels back to layout units: size 600 at one pixel per unit is drawn at 400
    // and stretched by 1.5.
    const float unit = letter.size / float(pixels);
    // The pen snaps to whole screen pixels: 10.3 at two pixels per unit becomes 10.5.
    const Vector2 pen = glm::round((place + Vector2(letter.x, 0)) * pixelsPerUnit) / pixelsPerUnit;
    const auto quad = Corners({pen + glyph.rect.min * unit, pen + glyph.rect.max * unit}, glyph.uv, own);
    auto part = std::ranges::find(parts, glyph.texture, [](const auto& entry) { return entry.first; });
    if (part == parts.end()) part = parts.insert(part, {glyph.texture, {}});
    part->second.insert(part->second.end(), quad.begin(), quad.end());
  }
}
