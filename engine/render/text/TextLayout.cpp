/*
 * Turns a tagged string into measured letters and sets these in lines. SetText fills the letters,
 * colours and boxes and gives the letters their widths; Break then walks them, writes their x and
 * hands each finished range to AddLine, which places it under the line before. Widths stay as they
 * are, so Break can run again for another width without a new SetText.
 */
#include "engine/render/text/TextLayout.h"

#include "engine/base/Text.h"
#include "engine/render/text/Font.h"

namespace {

constexpr float Tolerance = 0.01f;  // a text must fit into the width that was measured for it

/// What must not begin a line, and what must not end one.
constexpr std::u32string_view Closing = U",.;:!?)]}%，。、；：！？）》」』】〕〉”’…—·～";
constexpr std::u32string_view Opening = U"([{（《「『【〔〈“‘";

/// Whether a line may end between these two. Letters of the East stand for themselves unless one is doubled, as in
/// 天天; others make words.
bool MayBreak(const TextLayout::Letter& before, const TextLayout::Letter& after) {
  if (after.IsBlank()) return false;
  if (before.IsBlank()) return true;
  // Two pictures side by side both carry a blank as their letter; the box test keeps them from
  // counting as a doubled one.
  if (before.letter == after.letter && after.box < 0) return false;
  const auto alone = [](const auto& letter) { return letter.letter >= 0x2E80 || letter.box >= 0; };
  return (alone(before) || alone(after)) && Opening.find(before.letter) == Opening.npos &&
         Closing.find(after.letter) == Closing.npos;
}

/// Reads the values of the tags that are open.
class TagReader {
 public:
  // The lowest entries are the text's own size and colour. Close leaves them in place, so back()
  // has a value however many closing tags come.
  TagReader(float fontSize, std::vector<Color>& colors, std::vector<TextLayout::Box>& boxes)
      : m_Sizes{fontSize}, m_ColorsOpen{-1}, m_Colors(colors), m_Boxes(boxes) {}

  float Size() const { return m_Sizes.back(); }
  int Color() const { return m_ColorsOpen.back(); }

  /// False when it is no tag. A closing one without its beginning does nothing.
  bool Read(std::string_view tag) {
    if (tag == "/size") return Close(m_Sizes);
    if (tag == "/color") return Close(m_ColorsOpen);
    if (tag.starts_with("size=")) {
      float size = 0;
      if (!FromText(tag.substr(5), size)) return false;
      m_Sizes.push_back(size);
      return true;
    }
    if (tag.starts_with("color=")) {
      ::Color color;
      if (!FromText(tag.substr(6), color)) return false;
      m_ColorsOpen.push_back(int(m_Colors.size()));
      m_Colors.push_back(color);
      return true;
    }
    if (!tag.starts_with("quad ")) return false;
    TextLayout::Box box{"", Size()};
    for (const auto part : Split(tag, ' ')) {
      if (part.starts_with("name=")) box.name = part.substr(5);
      if (part.starts_with("size=")) FromText(part.substr(5), box.size);
    }
    m_Boxes.push_back(box);
    return true;
  }

 private:
  template <class T>
  static bool Close(std::vector<T>& open) {
    if (open.size() > 1) open.pop_back();
    return true;
  }

  std::vector<float> m_Sizes;
  std::vector<int> m_ColorsOpen;
  std::vector<::Color>& m_Colors;
  std::vector<TextLayout::Box>& m_Boxes;
};

}

// The old lines stay until Break runs, and their indices do not fit the new letters.
void TextLayout::SetText(std::string_view text, float fontSize) {
  m_FontSize = fontSize;
  m_Letters.clear();
  m_Colors.clear();
  m_Boxes.clear();
  TagReader tags(fontSize, m_Colors, m_Boxes);
  while (!text.empty()) {
    // When Read refuses what stands between the brackets, the opening one becomes a plain letter
    // and reading goes on right behind it.
    if (const size_t end = text[0] == '<' ? text.find('>') : text.npos; end != text.npos) {
      const size_t boxes = m_Boxes.size();
      if (tags.Read(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
        if (boxes < m_Boxes.size())
          m_Letters.push_back({U' ', m_Boxes.back().size, -1, int(boxes), m_Boxes.back().size});
        continue;
      }
    }
    const char32_t letter = NextCharacter(text);
    const float width = letter < ' ' ? 0 : Font::Advance(letter) * tags.Size();
    m_Letters.push_back({letter, tags.Size(), tags.Color(), -1, width});
  }

  m_FullWidth = 0;
  float x = 0;
  for (const Letter& letter : m_Letters) {
    x = letter.letter == '\n' ? 0 : x + letter.width;
    if (!letter.IsBlank()) m_FullWidth = std::max(m_FullWidth, x);
  }
}

void TextLayout::Break(float width, float lineSpacing) {
  m_Lines.clear();
  m_Size = {0, 0};
  size_t begin = 0, mayBreak = 0;
  float x = 0;
  for (size_t i = 0; i < m_Letters.size(); ++i) {
    Letter& letter = m_Letters[i];
    if (letter.letter == '\n') {
      AddLine(begin, i, lineSpacing);
      begin = i + 1;
      x = 0;
      continue;
    }
    if (i > begin && MayBreak(m_Letters[i - 1], letter)) mayBreak = i;
    // Blanks may hang over the edge. The first letter of a line stays even if it is too wide, so a
    // line broken here holds at least one and the loop ends.
    if (width > 0 && !letter.IsBlank() && i > begin && x + letter.width > width + Tolerance) {
      // Without a place to break since begin, the word is cut before this letter. With width 30
      // and letters 10 wide, "ab cd" overflows at c, so the line ends at index 3 and c is set
      // again with x 0. A mayBreak from an earlier line is never above begin and needs no reset.
      const size_t end = mayBreak > begin ? mayBreak : i;
      AddLine(begin, end, lineSpacing);
      begin = end;
      x = 0;
      i = end - 1;
      continue;
    }
    letter.x = x;
    x += letter.width;
  }
  AddLine(begin, m_Letters.size(), lineSpacing);
}

void TextLayout::AddLine(size_t begin, size_t end, float lineSpacing) {
  Line line{begin, end, 0, 0, 0, 0};
  float up = 0, down = 0;
  for (size_t i = begin; i < end; ++i) {
    const Letter& letter = m_Letters[i];
    if (letter.box >= 0) {
      // A picture is centred on the middle of the text's own font, whatever size tag is open: at
      // font size 20 the middle is 7, so a box of 50 reaches from 32 down to -18.
      up = std::max(up, Font::Middle * m_FontSize + letter.size / 2);
      down = std::min(down, Font::Middle * m_FontSize - letter.size / 2);
    } else {
      up = std::max(up, Font::Top * letter.size);
      down = std::min(down, Font::Bottom * letter.size);
    }
    if (!letter.IsBlank()) line.width = letter.x + letter.width;
  }
  // A line without letters still takes the height of the text's font.
  if (up == 0) up = Font::Top * m_FontSize, down = Font::Bottom * m_FontSize;
  if (!m_Lines.empty()) {
    const Line& last = m_Lines.back();
    // The extra gap is measured by the new line's height: 94 up and 24 down at spacing 1.5 leave
    // 59.
    line.top = last.bottom - (lineSpacing - 1) * (up - down);
  }
  line.base = line.top - up;
  line.bottom = line.base + down;
  m_Lines.push_back(line);
  m_Size = {std::max(m_Size.x, line.width), -line.bottom};
}
