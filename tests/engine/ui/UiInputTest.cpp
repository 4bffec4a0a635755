/*
 * Tests the two controls that hold on to the player's input, a line of text and a thumb stick.
 * Each test loads a page from markup, sends keys, text or pointer events through the input system,
 * and checks the control's state and what its listeners heard. Text reaches a field once a click
 * has given it the focus, and a stick belongs to one press until that is released, cancelled or
 * switched off.
 */
#include "engine/input/Keys.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Joystick.h"
#include "tests/support/Page.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class UiInputTest : public PageTest {
 protected:
  // The parameter needs ::Key because this method hides the type of the same name. Key::Home still
  // works in the tests, as a name before :: is looked up among types and not functions.
  void Key(::Key key) {
    Input::Press(key);
    Input::Release(key);
    engine.Frames(1);
  }
  void Type(std::string_view text) {
    Input::Type(text);
    engine.Frames(1);
  }
};

}

TEST_F(UiInputTest, APlayerWritesALine) {
  Load(R"(
<object name="page" rect="fill">
  <object name="line" rect="left bottom 0,0 200x40"><Image/><InputField text="text" caret="caret"/>
    <object name="text" rect="fill"><Text size="20" align="Left" wrap="false"/></object>
    <object name="caret" rect="2x30"><Image picture="white"/></object>
  </object>
</object>)");
  auto& field = Get<InputField>("line");
  Type("nobody hears this");
  EXPECT_EQ(field.GetText(), "");
  EXPECT_FALSE(Get<Image>("line/caret").Enabled());

  Click({100, 20});
  // Backspace takes the c, Delete at the start takes 走, and one step to the right puts the caret
  // behind the a. The caret counts letters and not bytes: after 到 it stands at 2.
  Type("走abc");
  Key(Key::Backspace);
  Key(Key::Home);
  Key(Key::Delete);
  Key(Key::RightArrow);
  Type("到");
  EXPECT_EQ(field.GetText(), "a到b");
  EXPECT_EQ(field.Caret(), 2);
  EXPECT_EQ(Get<Text>("line/text").GetText(), "a到b");
  EXPECT_TRUE(Get<Image>("line/caret").Enabled());

  field.SetText("一二三");
  engine.Frames(1);
  // Letters of this size are 20 wide, so x = 22 is nearest to the gap behind the first one.
  Click({22, 20});
  EXPECT_EQ(field.Caret(), 1);
  EXPECT_FLOAT_EQ(At("line/caret").Position().x, 20);

  // Fifteen letters need 300 units in a field of 200. The caret goes to the end, and the text has
  // to shift so that it stays visible at the right edge.
  field.SetText("一二三四五六七八九十一二三四五");
  engine.Frames(1);
  EXPECT_FLOAT_EQ(At("line/caret").Position().x, 200) << "the end is in sight";

  // A click elsewhere takes the focus away, so the x is lost and the caret stays behind the
  // fifteenth letter.
  Click({500, 500});
  Type("x");
  EXPECT_FALSE(field.Focused());
  EXPECT_EQ(field.Caret(), 15);
}

TEST_F(UiInputTest, AStickFollowsTheThumb) {
  Load(R"(
<object name="page" rect="fill">
  <object name="stick" rect="left bottom 0,0 600x600"><Image/><Joystick base="base" knob="base/knob" floating="true"/>
    <object name="base" rect="200x200"><object name="knob" rect="50x50"/></object>
  </object>
</object>)");
  struct Witness {
    std::vector<std::string> heard;
    Object* taken = nullptr;  // by a page that this direction opens
    void Moved(Vector2 to) { heard.push_back(fmt::format("{:.1f},{:.1f}", to.x, to.y)); }
    void Released() { heard.push_back("released"); }
    void Up() {
      heard.push_back("up");
      if (taken) taken->SetActive(false);
    }
    void Right() { heard.push_back("right"); }
    // Hands over the list and empties it, so each check sees just what came since the last one.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }
  } witness;
  auto& stick = Get<Joystick>("stick");
  stick.m_Moved.Add(&witness, &Witness::Moved);
  stick.m_Released.Add(&witness, &Witness::Released);
  stick.m_Up.Add(&witness, &Witness::Up);
  stick.m_Right.Add(&witness, &Witness::Right);

  EXPECT_FALSE(stick.Visible());
  Point(Kind::Down, {150, 150});
  EXPECT_TRUE(stick.Visible());
  EXPECT_EQ(Vector2(At("stick/base").Position()), Vector2(150, 150));
  EXPECT_THAT(witness.Heard(), IsEmpty());
  Point(Kind::Move, {150, 200});
  // The same place again must not be reported twice.
  Point(Kind::Move, {150, 200});
  EXPECT_THAT(witness.Heard(), ElementsAre("up", "0.0,0.5"));
  // The knob reaches 100 units, half the width of the base, so 30 units are 0.3. The direction is
  // still up and isn't announced again.
  Point(Kind::Move, {180, 180});
  EXPECT_THAT(witness.Heard(), ElementsAre("0.3,0.3"));
  // A pull of 800 units is cut to the full reach, 1.0, and the knob stops at 100.
  Point(Kind::Move, {950, 150});
  EXPECT_THAT(witness.Heard(), ElementsAre("right", "1.0,0.0"));
  EXPECT_EQ(At("stick/base/knob").LocalPosition(), Vector3(100, 0, 0));

  // Switched off under the finger, it lets go at once and only once.
  At("stick").SetActive(false);
  EXPECT_THAT(witness.Heard(), ElementsAre("released"));
  Point(Kind::Up, {950, 150});
  EXPECT_THAT(witness.Heard(), IsEmpty());

  // The mouse may be lifted over another window, where nobody hears it.
  At("stick").SetActive(true);
  Point(Kind::Down, {150, 150}, 0);
  Engine::SetFocus(false);
  engine.Frames(1);
  EXPECT_THAT(witness.Heard(), ElementsAre("released"));
  Engine::SetFocus(true);
  Point(Kind::Move, {150, 200}, 0);
  EXPECT_THAT(witness.Heard(), IsEmpty());

  // Who is taken away by a direction isn't pushed any more.
  witness.taken = &At("stick");
  Point(Kind::Down, {150, 150});
  Point(Kind::Move, {150, 200});
  EXPECT_THAT(witness.Heard(), ElementsAre("up", "released"));
}
