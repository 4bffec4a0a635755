#pragma once
#include <string>
#include <string_view>

#include "engine/render/text/TextQuads.h"
#include "engine/ui/Widget.h"

/// Shows letters, Latin and Chinese, inside its rectangle. Tags colour and size parts of it and leave room for
/// pictures; TextLayout.h lists them.
///
///   <Text text="Continue" size="36" align="Left"/>
class Text : public Graphic {
 public:
  enum class Align { UpperLeft, Upper, UpperRight, Left, Center, Right, LowerLeft, Lower, LowerRight };

  Text() { m_CatchesPointer = false; }

  const std::string& GetText() const { return m_Text; }
  void SetText(std::string_view text);
  float FontSize() const { return m_FontSize; }
  void SetFontSize(float size);
  void SetAlign(Align align);

  /// Shows only this many characters, each where it stands in the whole text; tags don't count. −1 shows all.
  void ShowFirst(int characters);
  int CharacterCount() const;
  int ShownCount() const { return m_First < 0 ? CharacterCount() : std::min(m_First, CharacterCount()); }

  /// Where this character begins on its line, from the pivot; the place after the last one for numbers beyond.
  Vector2 PlaceOf(int character) const;

  /// The size that its rectangle would need, known at once and on inactive objects too.
  Vector2 PreferredSize() const;

  /// The rooms of <quad name=… size=… width=1 /> tags, but those that were cut off.
  struct Box {
    std::string name;
    float size;
    Vector2 corner;  // the lower left one, from the pivot
  };
  std::vector<Box> Boxes() const;

  void Arrange() override { FitSize(Self(), m_Fit, PreferredSize()); }
  void Draw(Painter& painter) const override;

  void Fields(auto& f) {
    Graphic::Fields(f);
    f("text", m_Text);
    f("size", m_FontSize);
    f("align", m_Align);
    f("lineSpacing", m_LineSpacing);
    f("wrap", m_Wrap);
    f("cut", m_Cut);
    f("fit", m_Fit);
  }

 private:
  const TextLayout& Layout() const;
  bool Wraps() const { return m_Wrap && m_Fit != Fit::Width && m_Fit != Fit::Both; }
  /// Calls back for each line that shows, with the place where its base begins.
  template <class F>
  void ForEachLine(F call) const;

  std::string m_Text;
  float m_FontSize = 32;
  Align m_Align = Align::Center;
  float m_LineSpacing = 1;
  bool m_Wrap = true;  // at its rectangle's width
  bool m_Cut = false;  // lines that don't fit into its height
  Fit m_Fit = Fit::None;
  int m_First = -1;

  // What was made of the fields as they were then.
  struct Setting {
    std::string text;
    float fontSize = -1, width = -1, lineSpacing = 1;
  };
  mutable TextLayout m_Layout;
  mutable Setting m_Set;

  struct Look {
    Vector2 size{0, 0};
    float letterScale = 0;
    int fontAge = 0, first = 0;
    ::Color color;
    Align align = Align::Center;
    bool cut = false;
    friend bool operator==(const Look&, const Look&) = default;
  };
  mutable TextQuads m_Letters;
  mutable Look m_Look;
};
ENUM_NAMES(Text::Align, UpperLeft, Upper, UpperRight, Left, Center, Right, LowerLeft, Lower, LowerRight)
