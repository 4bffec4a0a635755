#include "engine/render/text/TextLayout.h"

#include "engine/base/Text.h"
#include "engine/render/text/Font.h"

namespace {

constexpr float Tolerance = 0.01f;  // a text must fit into the width that was measured for it

/// What must not begin a line, and what must not end one.
constexpr std::u32string_view Closing = U",.;:!?)]}%，。、；：！？）》」』】〕〉”’…—·～";
constexpr std::u32string_view Opening = U"([{（《「『【〔〈“‘";

bool IsBlank(char32_t letter) { return letter <= ' '; }
bool IsEastern(char32_t letter) { return letter >= 0x2E80; }

/// Whether a line may end between these two.
bool MayBreak(char32_t before, char32_t after) {
  if (IsBlank(after)) return false;
  if (IsBlank(before)) return true;
  if (!IsEastern(before) && !IsEastern(after)) return false;
  return Opening.find(before) == Opening.npos && Closing.find(after) == Closing.npos;
}

/// Reads the values of the tags that are open.
class TagReader {
 public:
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

void TextLayout::SetText(std::string_view text, float fontSize) {
  m_FontSize = fontSize;
  m_Letters.clear();
  m_Colors.clear();
  m_Boxes.clear();
  TagReader tags(fontSize, m_Colors, m_Boxes);
  while (!text.empty()) {
    if (const size_t end = text[0] == '<' ? text.find('>') : text.npos; end != text.npos) {
      const size_t boxes = m_Boxes.size();
      if (tags.Read(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
        if (boxes < m_Boxes.size()) m_Letters.push_back({U' ', m_Boxes.back().size, 0, -1, int(boxes)});
        continue;
      }
    }
    m_Letters.push_back({NextCharacter(text), tags.Size(), 0, tags.Color()});
  }

  m_FullWidth = 0;
  float width = 0, blanks = 0;
  for (const Letter& letter : m_Letters) {
    if (letter.letter == '\n') width = blanks = 0;
    blanks += Advance(letter);
    if (!IsBlank(letter.letter) || letter.box >= 0) width = blanks;
    m_FullWidth = std::max(m_FullWidth, width);
  }
}

float TextLayout::Advance(const Letter& letter) const {
  if (letter.box >= 0) return letter.size;
  return letter.letter < ' ' ? 0 : Font::Advance(letter.letter) * letter.size;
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
    const bool solid = !IsBlank(letter.letter) || letter.box >= 0;
    if (i > begin && (letter.box >= 0 || m_Letters[i - 1].box >= 0 || MayBreak(m_Letters[i - 1].letter, letter.letter)))
      mayBreak = i;
    const float advance = Advance(letter);
    if (width > 0 && solid && i > begin && x + advance > width + Tolerance) {
      const size_t end = mayBreak > begin ? mayBreak : i;
      AddLine(begin, end, lineSpacing);
      begin = end;
      x = 0;
      i = end - 1;
      continue;
    }
    letter.x = x;
    x += advance;
  }
  AddLine(begin, m_Letters.size(), lineSpacing);
}

void TextLayout::AddLine(size_t begin, size_t end, float lineSpacing) {
  Line line{begin, end, 0, 0, 0, 0};
  float up = 0, down = 0;
  for (size_t i = begin; i < end; ++i) {
    const Letter& letter = m_Letters[i];
    if (letter.box >= 0) {
      up = std::max(up, Font::Middle * m_FontSize + letter.size / 2);
      down = std::min(down, Font::Middle * m_FontSize - letter.size / 2);
    } else {
      up = std::max(up, Font::Top * letter.size);
      down = std::min(down, Font::Bottom * letter.size);
    }
    if (letter.box >= 0 || !IsBlank(letter.letter)) line.width = letter.x + Advance(letter);
  }
  if (up == 0) up = Font::Top * m_FontSize, down = Font::Bottom * m_FontSize;
  if (!m_Lines.empty()) {
    const Line& last = m_Lines.back();
    line.top = last.bottom - (lineSpacing - 1) * (up - down);
  }
  line.base = line.top - up;
  line.bottom = line.base + down;
  m_Lines.push_back(line);
  m_Size = {std::max(m_Size.x, line.width), -line.bottom};
}
