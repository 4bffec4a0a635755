#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

/// A text with its tags, set in lines:
///
///   <color=#FF8800FF>…</color>     <size=40>…</size>     <quad name=winJ size=50 width=1 />
///
/// The last leaves room for a square picture. Any other "<" is a letter like all others.
class TextLayout {
 public:
  struct Letter {
    char32_t letter;
    float size;      // of its font
    int color = -1;  // among Colors(); −1 is the text's own
    int box = -1;    // among Boxes()
    float width = 0;
    float x = 0;  // from where its line begins

    bool IsBlank() const { return letter <= ' ' && box < 0; }
  };
  struct Line {
    size_t begin, end;        // among the letters
    float width;              // without blanks at its end
    float top, base, bottom;  // down from the top of the text, so below zero; its letters stand on the base
  };
  struct Box {
    std::string name;
    float size;
  };

  /// Takes the text apart.
  void SetText(std::string_view text, float fontSize);
  /// Sets it in lines that are at the most this wide; 0 breaks only where the text does. A line spacing of 1 is usual.
  void Break(float width, float lineSpacing);

  /// All characters but those of tags.
  const std::vector<Letter>& Letters() const { return m_Letters; }
  const std::vector<Color>& Colors() const { return m_Colors; }
  const std::vector<Box>& Boxes() const { return m_Boxes; }

  const std::vector<Line>& Lines() const { return m_Lines; }
  /// Of all lines.
  Vector2 Size() const { return m_Size; }
  /// How wide it is when nothing breaks it.
  float FullWidth() const { return m_FullWidth; }

 private:
  void AddLine(size_t begin, size_t end, float lineSpacing);

  float m_FontSize = 0;
  std::vector<Letter> m_Letters;
  std::vector<Color> m_Colors;
  std::vector<Box> m_Boxes;
  std::vector<Line> m_Lines;
  Vector2 m_Size{0, 0};
  float m_FullWidth = 0;
};
