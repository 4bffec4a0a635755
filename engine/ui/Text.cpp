/*
 * Breaks a text into lines, places them in the widget's rectangle and draws the letters. Layout
 * keeps the lines and Draw the finished quads, and each is redone only when something it depends
 * on has changed. A new layout empties the quads, so Draw calls Layout before it checks them.
 * Drawing, PlaceOf and Boxes share ForEachLine and so agree on where a line stands.
 */
#include "engine/ui/Text.h"

#include "engine/render/text/Font.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Painter.h"

COMPONENT(Text);

namespace {

constexpr float Tolerance = 0.01f;

/// Pixels of one unit for which the letters are drawn: those that it takes on the screen or, for a scaled text, the
/// next of a few steps. A text that grows thus needs a handful of sizes, not one in each picture.
float LetterScale(const Painter& painter) {
  const float own = painter.Scale() / painter.CanvasScale();
  if (std::abs(own - 1) < 0.001f || own <= 0) return painter.CanvasScale();
  // Four steps to each doubling, rounded up: 1.1 becomes 2^(1/4), about 1.19. The 0.01 keeps a
  // value just above a step from taking the next one.
  return painter.CanvasScale() * std::exp2(std::ceil(std::log2(own) * 4 - 0.01f) / 4);
}

}

void Text::SetText(std::string_view text) {
  if (m_Text == text) return;
  m_Text = text;
  ++Object::s_WidgetChanges;
}
void Text::SetFontSize(float size) { Change(m_FontSize, size); }
void Text::SetAlign(Align align) { Change(m_Align, align); }
void Text::ShowFirst(int characters) { Change(m_First, characters); }

const TextLayout& Text::Layout() const {
  const bool sameText = m_Set.text == m_Text && m_Set.fontSize == m_FontSize;
  // Zero stands for no wrapping, so a text that wraps gets at least 1.
  const float width = Wraps() ? std::max(Self().Size().x, 1.0f) : 0;
  if (sameText && m_Set.width == width && m_Set.lineSpacing == m_LineSpacing) return m_Layout;
  // Another width or line spacing needs only new breaks.
  if (!sameText) m_Layout.SetText(m_Text, m_FontSize);
  m_Layout.Break(width, m_LineSpacing);
  m_Letters.parts.clear();
  m_Set = {m_Text, m_FontSize, width, m_LineSpacing};
  return m_Layout;
}

int Text::CharacterCount() const { return int(Layout().Letters().size()); }

Vector2 Text::PreferredSize() const { return {Layout().FullWidth(), Layout().Size().y}; }

template <class F>
void Text::ForEachLine(F call) const {
  const auto& lines = Layout().Lines();
  const Bounds rect = Self().LocalBounds();
  // A cut text drops lines from its end until the rest fits. Bottoms are negative, as they count
  // down from the top of the text.
  size_t count = lines.size();
  while (m_Cut && count > 0 && -lines[count - 1].bottom > rect.Size().y + Tolerance) --count;
  if (count == 0) return;
  // Alignments count row by row, three to a row: 5 gives right = 1 and down = 0.5. In a height of
  // 100 with the last bottom at −40, the text then begins 30 below the top.
  const float right = float(int(m_Align) % 3) / 2, down = float(int(m_Align) / 3) / 2;
  const float top = rect.max.y - down * (rect.Size().y + lines[count - 1].bottom);
  for (size_t i = 0; i < count; ++i)
    call(lines[i], Vector2(rect.min.x + right * (rect.Size().x - lines[i].width), top + lines[i].base));
}

Vector2 Text::PlaceOf(int character) const {
  Vector2 place{0, 0};
  ForEachLine([&](const TextLayout::Line& line, Vector2 begin) {
    // Later lines overwrite the place, so the last one that begins at or before the character
    // counts. Past the end, it is the end of the last line shown.
    if (character < int(line.begin)) return;
    place = begin;
    for (size_t i = line.begin; i < std::min(line.end, size_t(character)); ++i) place.x += m_Layout.Letters()[i].width;
  });
  return place;
}

std::vector<Text::Box> Text::Boxes() const {
  std::vector<Box> boxes;
  ForEachLine([&](const TextLayout::Line& line, Vector2 begin) {
    for (size_t i = line.begin; i < line.end; ++i) {
      const auto& letter = m_Layout.Letters()[i];
      if (letter.box < 0) continue;
      const auto& [name, size] = m_Layout.Boxes()[size_t(letter.box)];
      boxes.push_back({name, size, begin + Vector2(letter.x, Font::Middle * m_FontSize - size / 2)});
    }
  });
  return boxes;
}

void Text::Draw(Painter& painter) const {
  painter.KeepToPixels();
  Layout();
  // What the quads depend on besides the layout. The position is not among it, as they are in the
  // text's own units, so a text that only moves keeps them.
  const Look look{Self().Size(), LetterScale(painter), Font::Age(), m_First, Color(), m_Align, m_Cut};
  if (m_Letters.parts.empty() || look != m_Look) {
    m_Look = look;
    m_Letters.parts.clear();
    const size_t end = m_First < 0 ? SIZE_MAX : size_t(m_First);
    ForEachLine([&](const TextLayout::Line& line, Vector2 begin) {
      m_Letters.Add(m_Layout, line.begin, std::min(line.end, end), begin, look.letterScale, Color());
    });
  }
  for (const auto& [texture, corners] : m_Letters.parts) painter.Quads(texture, corners);
}
