/*
 * Tests what really appears on the screen by drawing pages into a small window and reading pixels
 * back. Seen turns the screen into rows of colour letters, and Paint goes the other way and makes
 * a picture out of such rows, so expectations can be written as little drawings. A counting
 * graphic checks the opposite, that nothing is drawn while nothing changes. Reading pixels needs
 * the window that the fixture opens before each test and closes after it.
 */
#include <epoxy/gl.h>

#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/window/Window.h"
#include "tests/support/Page.h"

using testing::ElementsAre;

namespace {

// The index of a letter holds its channels as bits: 1 for red, 2 for green, 4 for blue. Yellow is
// 1 + 2 = 3 and white is 7.
constexpr char Colors[] = "-rgybmcw";  // mixtures of red, green and blue

/// Pages on a small screen that nobody sees, read as 16 × 9 letters. Each of them is 120 units of the canvas.
class UiPictureTest : public PageTest {
 protected:
  // The screen is a tenth of the canvas's 1920x1080, so 120 units are 12 pixels. ASSERT_TRUE can't
  // be used in a constructor, hence the weaker check.
  UiPictureTest() { EXPECT_TRUE(Window::Open({.title = "test", .size = {192, 108}})); }
  ~UiPictureTest() { Window::Close(); }

  /// The upper left corner, as the middle of each part shows it.
  std::vector<std::string> Seen(int width, int height) {
    engine.Frames(1);
    std::vector<std::string> rows;
    // OpenGL counts rows from the bottom, so the topmost of the nine is row 8.
    for (int y = 8; y > 8 - height; --y) {
      std::string& row = rows.emplace_back();
      for (int x = 0; x < width; ++x) {
        std::array<uint8_t, 4> c;
        glReadPixels(x * 12 + 6, y * 12 + 6, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, c.data());
        row += Colors[(c[0] > 128) + 2 * (c[1] > 128) + 4 * (c[2] > 128)];
      }
    }
    return rows;
  }

  /// Each letter becomes 120 pixels wide and high.
  static std::shared_ptr<Picture> Paint(const std::vector<std::string>& rows) {
    const int width = int(rows[0].size()), height = int(rows.size());
    auto picture = std::make_shared<Picture>();
    picture->texture = std::make_shared<Texture>(width, height);
    picture->size = 120.0f * Vector2(width, height);
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) {
        // Rows are given from the top but written from the bottom, so the last one goes to y = 0.
        // The index found is the mix of channels itself.
        const int mix = int(std::string_view(Colors).find(rows[size_t(height - 1 - y)][size_t(x)]));
        const uint8_t pixel[] = {uint8_t(mix & 1 ? 255 : 0), uint8_t(mix & 2 ? 255 : 0), uint8_t(mix & 4 ? 255 : 0),
                                 255};
        picture->texture->Write(x, y, 1, 1, pixel);
      }
    return picture;
  }
};

/// Counts how often it is asked what it looks like.
class DrawCounter : public Graphic {
 public:
  // Draw is const, which is why the count has to be mutable.
  void Draw(Painter&) const override { ++m_Count; }
  mutable int m_Count = 0;
};
// Registered so that a page's markup can name it.
COMPONENT(DrawCounter);

}

TEST_F(UiPictureTest, ImagesAreStretchedSlicedAndFilled) {
  Load(R"(<object name="page" rect="left top 0,0 600x480"><Image/></object>)");
  auto& image = m_Page->Get<Image>();
  EXPECT_THAT(Seen(2, 1), ElementsAre("--")) << "without a picture";

  const auto picture = Paint({"rgr", "bwb", "ymc"});
  picture->border = {120, 120, 120, 120};
  image.SetPicture(picture);
  image.SetType(Image::Type::Sliced);
  // Corners keep their 120 units while the middle stretches. One column and one row more than the
  // page has are read, to see where it ends.
  EXPECT_THAT(Seen(6, 5), ElementsAre("rgggr-", "bwwwb-", "bwwwb-", "ymmmc-", "------"));
  // Across, the two borders just fill the 240 units. Downwards they have to share 120, so each
  // gets 60, and the pixel that is read lies just above the seam, in the upper row of the picture.
  m_Page->SetSize({240, 120});
  EXPECT_THAT(Seen(3, 2), ElementsAre("rr-", "---")) << "half as high as its borders";

  image.SetPicture(Assets::Load<Picture>("white"));
  image.SetColor({1, 0, 0});
  m_Page->SetSize({480, 480});
  image.SetFillAmount(0.5f);
  image.SetType(Image::Type::FillLeft);
  EXPECT_THAT(Seen(4, 1), ElementsAre("rr--"));
  image.SetType(Image::Type::FillRight);
  EXPECT_THAT(Seen(4, 1), ElementsAre("--rr"));
  image.SetType(Image::Type::FillRound);
  EXPECT_THAT(Seen(4, 4), ElementsAre("--rr", "--rr", "--rr", "--rr"));
  // The filling runs clockwise from the top. 0.7 is 252 degrees: the right half and 72 degrees
  // beyond the bottom, which leaves the upper left empty.
  image.SetFillAmount(0.7f);
  EXPECT_THAT(Seen(4, 4), ElementsAre("--rr", "--rr", "-rrr", "rrrr"));
}

TEST_F(UiPictureTest, LaterOnesLieOnTopAndMasksCutThemOff) {
  Load(R"(
<object name="page" rect="left top 0,0 720x360">
  <object name="red" rect="left top 0,0 360x360"><Image picture="white" color="#FF0000"/></object>
  <object name="text" rect="left top 0,0 120x120"><Text text="█" size="199"/></object>
  <object name="green" rect="left top 120,0 360x360"><Image picture="white" color="#00FF00"/>
    <object name="mask" rect="left top 0,-120 240x240"><Mask/>
      <object name="blue" rect="left top 120,0 600x120"><Image picture="white" color="#0000FF"/></object>
    </object>
  </object>
</object>)");
  // The mask covers two letters in the second and third row. Blue starts at its second letter and
  // would run on to the right, but is cut off after one.
  EXPECT_THAT(Seen(6, 3), ElementsAre("wggg--", "rgbg--", "rggg--"));
  // As the last of its siblings red covers the text and also everything inside green.
  At("red").SetIndex(2);
  EXPECT_THAT(Seen(6, 3), ElementsAre("rrrg--", "rrrg--", "rrrg--"));
  // At 0.2 green falls below the threshold of Seen and reads as black. The text comes back above
  // red by its override, without a change of the order.
  At("green").Add<CanvasGroup>()->SetAlpha(0.2f);
  At("text").Add<OrderOverride>();
  EXPECT_THAT(Seen(6, 3), ElementsAre("wrr---", "rrr---", "rrr---"));
}

TEST_F(UiPictureTest, AWrappedTextAppearsWhereItWillStand) {
  // A block of this size is one letter wide and two high.
  Load(R"(<object name="page" rect="left top 0,0 360x720"><Text size="199" align="UpperLeft"/></object>)");
  auto& text = m_Page->Get<Text>();
  text.SetText("██<color=#FF0000FF>██</color>█");
  // Three letters fit into a line, so the fourth and fifth go to the next, and the colour carries
  // on across the break.
  EXPECT_THAT(Seen(4, 5), ElementsAre("wwr-", "wwr-", "rw--", "rw--", "----"));
  // Tags aren't counted: the three are two white letters and a red one.
  text.ShowFirst(3);
  EXPECT_THAT(Seen(4, 4), ElementsAre("wwr-", "wwr-", "----", "----"));
  text.ShowFirst(0);
  EXPECT_THAT(Seen(4, 1), ElementsAre("----"));
  // A negative number shows the whole text again.
  text.ShowFirst(-1);
  text.SetAlign(Text::Align::LowerRight);
  text.SetColor({0, 0, 1});
  // The text's own colour replaces white but not the red set by the tag. Two lines fill four of
  // the page's six rows, so the upper two stay empty.
  EXPECT_THAT(Seen(4, 6), ElementsAre("----", "----", "bbr-", "bbr-", "-rb-", "-rb-"));
}

TEST_F(UiPictureTest, APageAtRestIsNotDrawnAnew) {
  Load(R"(
<object name="page" rect="fill"><DrawCounter/>
  <object name="other"><Image/><object name="inner"><Text/></object></object>
</object>)");
  // Three frames give a change time to be drawn and then show whether the page comes to rest. The
  // counter sits on the page itself, so it also notices changes further down.
  const auto drawn = [&] {
    engine.Frames(3);
    return std::exchange(m_Page->Get<DrawCounter>().m_Count, 0);
  };
  // Throws away the drawing that loading caused.
  drawn();
  EXPECT_EQ(drawn(), 0);

  // The order matters: "end" destroys the text that earlier entries need, and "active" switches
  // off its parent. Each change must cost one drawing within three frames, neither none nor one
  // per frame.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"text", [&] { Get<Text>("other/inner").SetText("x"); }},
      {"colour",
       [&] {
         Get<Image>("other").SetColor({1, 0, 0});
       }},
      {"place",
       [&] {
         At("other").SetLocalPosition({1, 2, 0});
       }},
      {"enabled", [&] { Get<Text>("other/inner").SetEnabled(false); }},
      {"end", [&] { At("other/inner").Destroy(); }},
      {"active", [&] { At("other").SetActive(false); }},
      {"group", [&] { m_Page->Add<CanvasGroup>()->SetAlpha(0.5f); }},
      {"screen",
       [&] {
         Window::SetSize({160, 90});
       }},
  };
  for (const auto& [what, change] : changes) {
    change();
    EXPECT_EQ(drawn(), 1) << what;
  }
}
