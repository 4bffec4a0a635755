/*
 * Checks how text is broken into lines, how colour and size tags act on letters without being
 * shown, and where pictures inside a text end up. The layout tests use TextLayout alone: SetText
 * reads the tags, Break makes the lines, and only then are lines, positions and size read. The
 * picture test loads a page and asks its Text for the boxes.
 */
#include <gmock/gmock.h>

#include "engine/render/text/Font.h"
#include "engine/render/text/TextLayout.h"
#include "engine/ui/Text.h"
#include "tests/support/Page.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {

constexpr float Size = 10;

/// The lines of a text whose Chinese letters are ten wide.
std::vector<std::string> Lines(std::string_view text, float width) {
  TextLayout layout;
  layout.SetText(text, Size);
  layout.Break(width, 1);
  std::vector<std::string> lines;
  for (const auto& line : layout.Lines()) {
    std::string& shown = lines.emplace_back();
    // A line is a range of indices into Letters, with its end excluded. A letter with a box stands
    // for a picture and is shown as @.
    for (size_t i = line.begin; i < line.end; ++i) {
      const char32_t letter = layout.Letters()[i].letter;
      if (layout.Letters()[i].box >= 0)
        shown += "@";
      else if (letter < 0x80)
        shown += char(letter);
      else
        for (const int shift : {12, 6, 0}) shown += char((shift == 12 ? 0xE0 : 0x80) | (letter >> shift & 0x3F));
    }
  }
  return lines;
}

struct UiTextTest : PageTest {};

}

TEST(TextLayout, LinesBreakWhereReadersExpectIt) {
  EXPECT_THAT(Lines("一二三四五", 30), ElementsAre("一二三", "四五"));
  EXPECT_THAT(Lines("一二三。四", 30), ElementsAre("一二", "三。四")) << "no line begins with a full stop";
  EXPECT_THAT(Lines("一二《三》", 30), ElementsAre("一二", "《三》"));
  EXPECT_THAT(Lines("他就天天望着", 30), ElementsAre("他就", "天天望", "着")) << "a doubled letter is one word";
  EXPECT_THAT(Lines("one two three", 40), ElementsAre("one two ", "three"));
  EXPECT_THAT(Lines("到 home", 30), ElementsAre("到 ", "home"));
  EXPECT_THAT(Lines("到home", 30), ElementsAre("到", "home"));
  EXPECT_THAT(Lines("WWWWWWWWW", 40), ElementsAre("WWWW", "WWWW", "W")) << "a word without end";
  // The line feed belongs to no line, but an empty line between two of them stays. At 15 only one
  // letter of ten fits.
  EXPECT_THAT(Lines("一\n\n二三", 15), ElementsAre("一", "", "二", "三"));
  // Width 0 means no limit, while a width below one letter still puts one letter on each line.
  EXPECT_THAT(Lines("一二三四五", 0), ElementsAre("一二三四五"));
  EXPECT_THAT(Lines("", 30), ElementsAre(""));
  EXPECT_THAT(Lines("一二三", 1), ElementsAre("一", "二", "三"));
}

TEST(TextLayout, TagsAreNotShown) {
  // The tags overlap instead of nesting, so each closing tag must end its own kind and not the one
  // opened last.
  EXPECT_THAT(Lines("a<color=#FF0000FF>b<size=20>c</color>d</size>e", 0), ElementsAre("abcde"));
  EXPECT_THAT(Lines("</size>a</color><b>1 < 2 > 0 <color=red>", 0), ElementsAre("a<b>1 < 2 > 0 <color=red>"));
  EXPECT_THAT(Lines("<", 0), ElementsAre("<"));

  TextLayout layout;
  layout.SetText("一<color=#FF000080>二<size=20>三</color>四</size>五", Size);
  layout.Break(0, 1);
  const auto& letters = layout.Letters();
  EXPECT_EQ(layout.Colors().at(0), (Color{1, 0, 0, 128 / 255.0f}));
  // Pairs of colour index and size; -1 is a letter without a colour of its own. The widths 10 + 10
  // + 20 + 20 + 10 make 70, so the last letter begins at 60.
  const std::pair<int, float> expected[] = {{-1, 10}, {0, 10}, {0, 20}, {-1, 20}, {-1, 10}};
  for (size_t i = 0; i < std::size(expected); ++i) {
    EXPECT_EQ(letters[i].color, expected[i].first) << i;
    EXPECT_EQ(letters[i].size, expected[i].second) << i;
  }
  EXPECT_EQ(layout.Size().x, 70);
  EXPECT_EQ(letters[4].x, 60);
}

TEST_F(UiTextTest, PicturesFindTheirRoomInTheText) {
  Load(R"(
<object name="page" rect="left bottom 0,0 100x100">
  <Text size="10" align="UpperLeft" cut="true"/>
</object>)");
  auto& text = m_Page->Get<Text>();
  // The corner is a picture's lower left. The first line is as high as its picture, 100 - 30 = 70,
  // and the second ends at 70 - 20 = 50. Both need a height of 50, so at 40 only the first is
  // left.
  text.SetText("一<quad name=winJ size=30 width=1 />二\n<quad name=winK size=20 width=1 />");
  const auto boxes = text.Boxes();
  ASSERT_EQ(boxes.size(), 2);
  EXPECT_EQ(boxes[0].name, "winJ");
  EXPECT_EQ(boxes[0].size, 30);
  EXPECT_THAT(boxes[0].corner.x, FloatNear(10, 0.01f));
  EXPECT_THAT(boxes[0].corner.y, FloatNear(70, 0.01f));
  EXPECT_THAT(boxes[1].corner.y, FloatNear(50, 0.01f));
  m_Page->SetSize({100, 40});
  EXPECT_EQ(text.Boxes().size(), 1) << "the second line is cut off";
}
