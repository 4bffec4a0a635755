/*
 * Tests which object a pointer reaches and what it is told. Witness components write each event
 * into one shared list, under the name of their object, and the tests send pointer events and
 * compare that list in its exact order. An event first finds the topmost graphic under the pixel,
 * then goes up from there to the nearest parent that hears it. Pointer 0 is the mouse and other
 * numbers are fingers, which are treated differently at edges. Heard empties the list, so it has
 * to be called before a part whose earlier events don't matter.
 */
#include "engine/scene/Classes.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "tests/support/Page.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> s_Heard;
// Takes the list and leaves it empty, so the next check starts afresh.
std::vector<std::string> Heard() { return std::exchange(s_Heard, {}); }

/// Writes down what it hears.
class PointerWitness : public Touchable {
 public:
  void OnPointerEnter(const Pointer&) override { Say("enter"); }
  void OnPointerExit(const Pointer&) override { Say("exit"); }
  void OnPointerDown(const Pointer&) override { Say("down"); }
  void OnPointerUp(const Pointer&) override { Say("up"); }
  void OnPointerClick(const Pointer&) override { Say("click"); }
  void Clicked() { Say("clicked"); }
  void Switched(bool on) { Say(on ? "on" : "off"); }
  void Message() { Say("message"); }
  void Say(const char* what) { s_Heard.push_back(Self().Name() + " " + what); }
};
// The named message is what a button with click="Message" sends; the method alone couldn't be
// found from markup.
COMPONENT(PointerWitness).Message("Message", &PointerWitness::Message);

class DragWitness : public Touchable {
 public:
  void OnDragBegin(const Pointer&) override { s_Heard.push_back("drag"); }
  // Tells the distance, so that a test can see whether the movement before the drag began is
  // included.
  void OnDrag(const Pointer& pointer) override { s_Heard.push_back(fmt::format("by {}", pointer.moved.x)); }
  void OnDragEnd(const Pointer&) override { s_Heard.push_back("dropped"); }
};
COMPONENT(DragWitness);

// The two sides meet at x = 100, without a gap, for tests that cross from one to the other.
constexpr char TwoSides[] = R"(
<object name="page" rect="fill">
  <object name="left" rect="left bottom 0,0 100x100"><Image/><PointerWitness/></object>
  <object name="right" rect="left bottom 100,0 100x100"><Image/><PointerWitness/></object>
</object>)";

class UiPointerTest : public PageTest {};

}

TEST_F(UiPointerTest, TheTopmostGraphicCatches) {
  Load(R"(
<object name="page" rect="fill">
  <object name="low" rect="left bottom 0,0 500x500"><Image/>
    <object name="inner" rect="left bottom 0,0 100x100"><Image/></object>
    <object name="text" rect="left bottom 100,0 100x100"><Text text="x"/></object>
    <object name="mirrored" rect="left bottom 200,0 100x100" scale="-1,1"><Image/></object>
  </object>
  <object name="disabled" rect="left bottom 0,100 100x100"><Image enabled="false"/></object>
  <object name="hidden" active="false" rect="left bottom 0,100 100x100"><Image/></object>
  <object name="through" rect="left bottom 0,100 100x100"><Image catchesPointer="false"/></object>
  <object name="group" rect="left bottom 100,100 300x100"><CanvasGroup catchesPointer="false"/>
    <object name="in" rect="fill"><Image/></object>
  </object>
  <object name="clear" rect="left bottom 400,100 100x100"><CanvasGroup alpha="0" interactable="false"/><Image/></object>
  <object name="mask" rect="left bottom 600,0 100x100"><Mask/>
    <object name="cut" rect="400x50"><Image/></object>
  </object>
  <object name="lifted" rect="left bottom 0,300 100x100"><OrderOverride/><Image/></object>
  <object name="over" rect="left bottom 0,300 200x100"><Image/></object>
  <object name="shown" rect="left bottom 100,300 100x100"><OrderOverride order="2" catchesPointer="false"/><Image/></object>
</object>)");

  // Mirrored around its left edge at 200, "mirrored" covers 100 to 200, above the text. Disabled,
  // hidden or not catching graphics let the pointer through to "low", but an invisible group still
  // catches. "cut" is wider than its mask and is caught just inside it; at y = 90 there is a mask
  // but no graphic. "lifted" wins over its later sibling by its override, while "shown" lies
  // higher still and catches nothing.
  const std::pair<Vector2, const char*> cases[] = {
      {{50, 50}, "inner"},  {{150, 50}, "mirrored"}, {{250, 50}, "low"},   {{350, 50}, "low"},    {{50, 150}, "low"},
      {{150, 150}, "low"},  {{450, 150}, "clear"},   {{650, 50}, "cut"},   {{590, 50}, nullptr},  {{710, 50}, nullptr},
      {{650, 90}, nullptr}, {{50, 350}, "lifted"},   {{150, 350}, "over"}, {{900, 900}, nullptr},
  };
  for (const auto& [pixel, name] : cases) {
    const Object* caught = Canvas::At(pixel);
    // Nothing caught compares as an empty name.
    EXPECT_EQ(caught ? caught->Name() : "", name ? name : "") << pixel.x << "," << pixel.y;
  }
  // Moved by 100, the mirrored one covers 200 to 300. It is found there without a frame in
  // between.
  At("low/mirrored").SetLocalPosition(At("low/mirrored").LocalPosition() + Vector3(100, 0, 0));
  EXPECT_EQ(Canvas::At({250, 50}), &At("low/mirrored"));
  At("low/inner").SetIndex(0);
  // As the first child, "over" now lies below "low", which reaches up to 500.
  At("over").SetIndex(0);
  EXPECT_EQ(Canvas::At({150, 350}), &At("low"));
}

TEST_F(UiPointerTest, AClickGoesToTheNearestThatHears) {
  Load(R"(
<object name="page" rect="fill"><PointerWitness/>
  <object name="button" rect="left bottom 0,0 100x100"><Image/><Button click="Message"/>
    <object name="icon" rect="left bottom 0,0 50x50"><Image/></object>
  </object>
  <object name="other" rect="left bottom 100,0 100x100"><Image/><PointerWitness/></object>
</object>)");
  auto& button = Get<Button>("button");
  auto& other = Get<PointerWitness>("other");
  button.m_Clicked.Add(&other, &PointerWitness::Clicked);

  Click({25, 25});
  // The icon hears nothing, so the button above it takes the click. Entering and pressing aren't
  // the button's concern and go on to the page. The message is sent before the listeners are
  // called.
  EXPECT_THAT(Heard(), ElementsAre("page enter", "page down", "page up", "page message", "other clicked", "page exit"));

  // Released elsewhere it is no click, and the pressed one hears the end.
  Drag({25, 25}, {150, 50});
  // The page isn't left when the pointer moves to "other", since that is its child. The release
  // goes to the one that was pressed.
  EXPECT_THAT(Heard(), ElementsAre("page enter", "page down", "other enter", "page up", "other exit", "page exit"));

  // A button can be blocked by itself or by a group above it; either must be enough.
  button.m_Interactable = false;
  Click({25, 25});
  button.m_Interactable = true;
  m_Page->Add<CanvasGroup>()->m_Interactable = false;
  Click({25, 25});
  EXPECT_THAT(Heard(), testing::Not(testing::Contains("other clicked")));
}

TEST_F(UiPointerTest, ATapThatWasMeantForWhatHasJustGoneDoesNothing) {
  Load(R"(
<object name="page" rect="fill">
  <object name="first" rect="left bottom 0,0 100x100"><Image/><Button/></object>
  <object name="next" rect="left bottom 50,0 100x100" active="false"><Image/><Button/></object>
</object>)");
  auto& witness = *m_Page->Add<PointerWitness>();
  Get<Button>("next").m_Clicked.Add(&witness, &PointerWitness::Clicked);
  // Empties the list before the click, so that an earlier one can't count.
  const auto heard = [this](Vector2 pixel) {
    Heard();
    Click(pixel);
    return std::ranges::count(Heard(), "page clicked") == 1;
  };
  At("first").SetActive(false);
  At("next").SetActive(true);
  // "first" was under this pixel a moment ago, so the tap isn't given to "next". At 125 there was
  // no "first", and after twenty frames the player has had time to see the change.
  EXPECT_FALSE(heard({75, 50}));
  EXPECT_TRUE(heard({125, 50})) << "nothing else was there";
  engine.Frames(20);
  EXPECT_TRUE(heard({75, 50}));
}

TEST_F(UiPointerTest, EachFingerIsFollowed) {
  Load(TwoSides);
  Point(Kind::Down, {50, 50}, 1);
  Point(Kind::Down, {150, 50}, 2);
  EXPECT_THAT(Heard(), ElementsAre("left enter", "left down", "right enter", "right down"));
  // Finger 2 keeps its press on the right side while finger 1 slides over to it, so "right" is now
  // entered by both.
  Point(Kind::Move, {150, 50}, 1);
  EXPECT_THAT(Heard(), ElementsAre("left exit", "right enter"));

  // What is switched off hears how it ends.
  At("right").SetActive(false);
  At("left").Get<PointerWitness>().SetEnabled(false);
  engine.Frames(1);
  // One exit for each of the two fingers.
  EXPECT_THAT(Heard(), ElementsAre("right exit", "right exit"));
  Point(Kind::Up, {150, 50}, 2);
  Point(Kind::Up, {150, 50}, 1);
  // A release goes to the one that was pressed, even when it is switched off or the finger has
  // slid elsewhere.
  EXPECT_THAT(Heard(), ElementsAre("right up", "left up"));

  // The mouse is there without being pressed.
  At("right").SetActive(true);
  Point(Kind::Move, {150, 50}, 0);
  Point(Kind::Down, {150, 50}, 0);
  // Unlike a switched off object, a destroyed one hears neither the release nor an exit.
  At("right").Destroy();
  Point(Kind::Up, {150, 50}, 0);
  EXPECT_THAT(Heard(), ElementsAre("right enter", "right down"));
}

TEST_F(UiPointerTest, AFingerThatTremblesAtAnEdgeStaysWhereItIs) {
  Load(TwoSides);
  const auto heard = [this](int pointer) {
    Point(Kind::Down, {50, 50}, pointer);
    // Drops what the press caused, and what the release of an earlier call left behind.
    Heard();
    for (const float x : {97, 103, 98, 102, 97, 103}) Point(Kind::Move, {x, 50}, pointer);
    const auto crossings = Heard();
    Point(Kind::Up, {103, 50}, pointer);
    return crossings;
  };
  // The first step over the edge, to 103, counts. The way back to 98 or 97 is too short for a
  // finger to leave again.
  EXPECT_THAT(heard(1), ElementsAre("left exit", "right enter"));
  // The edge at 100 is crossed five times, with an exit and an enter each time.
  EXPECT_EQ(heard(0).size(), 10) << "the mouse points to the pixel";
}

TEST_F(UiPointerTest, ADragTakesThePointerFromTheButtonInIt) {
  Load(R"(
<object name="page" rect="fill"><DragWitness/>
  <object name="button" rect="left bottom 0,0 100x100"><Image/><PointerWitness/></object>
</object>)");
  Point(Kind::Down, {50, 50});
  // Five pixels are still a tremble and begin no drag.
  Point(Kind::Move, {55, 50});
  Heard();
  Point(Kind::Move, {80, 50});
  // The button is released without a click before the drag begins. The first report covers the
  // whole way from the press, 80 - 50, including the five pixels held back before.
  EXPECT_THAT(Heard(), ElementsAre("button up", "drag", "by 30"));
  Point(Kind::Up, {80, 50});
  EXPECT_THAT(Heard(), ElementsAre("dropped", "button exit"));

  // A movement that stays below the threshold ends as a click.
  Drag({50, 50}, {55, 50});
  EXPECT_THAT(Heard(), ElementsAre("button enter", "button down", "button up", "button click", "button exit"));
}

TEST_F(UiPointerTest, OfAGroupOfTogglesOneIsOn) {
  Load(R"(
<object name="page" rect="fill">
  <object name="group" rect="left bottom 0,0 300x100"><ToggleGroup/>
    <object name="a" rect="left bottom 0,0 100x100"><Image/><Toggle on="true" mark="mark"/>
      <object name="mark"><Image/></object></object>
    <object name="b" rect="left bottom 100,0 100x100"><Image/><Toggle mark="mark"/>
      <object name="mark"><Image/></object></object>
  </object>
  <object name="alone" rect="left bottom 300,0 100x100"><Image/><Toggle/></object>
</object>)");
  struct Witness {
    std::string name;
    void Switched(bool on) { s_Heard.push_back(name + (on ? " on" : " off")); }
  };
  Witness a{"a"}, b{"b"}, alone{"alone"};
  Get<Toggle>("group/a").m_Changed.Add(&a, &Witness::Switched);
  Get<Toggle>("group/b").m_Changed.Add(&b, &Witness::Switched);
  Get<Toggle>("alone").m_Changed.Add(&alone, &Witness::Switched);
  EXPECT_FALSE(Get<Image>("group/b/mark").Enabled());

  Click({150, 50});
  // The old one goes off before the new one comes on, so listeners don't find two switched on.
  EXPECT_THAT(Heard(), ElementsAre("a off", "b on"));
  EXPECT_TRUE(Get<Image>("group/b/mark").Enabled());
  EXPECT_FALSE(Get<Image>("group/a/mark").Enabled());
  // Neither a click nor a call may switch off the last one of a group, and nobody is told about
  // the attempt.
  Click({150, 50});
  Get<Toggle>("group/b").SetOn(false);
  Get<Toggle>("group/b").SetOn(true);
  EXPECT_THAT(Heard(), IsEmpty());
  Get<Toggle>("group/a").SetOn(true);
  EXPECT_THAT(Heard(), ElementsAre("b off", "a on"));
  // Without a group a toggle may be switched off again.
  Click({350, 50});
  Click({350, 50});
  EXPECT_THAT(Heard(), ElementsAre("alone on", "alone off"));
}

TEST_F(UiPointerTest, PressingSelects) {
  Load(R"(
<object name="page" rect="fill"><EventSystem/>
  <object name="slider" rect="left bottom 0,0 200x50"><Image/><Slider/></object>
</object>)");
  auto& slider = Get<Slider>("slider");
  Point(Kind::Down, {150, 25});
  // The value is the place along the slider's 200 units: 150 / 200.
  EXPECT_FLOAT_EQ(slider.Value(), 0.75f);
  // Once pressed, the slider follows the pointer outside its height too. The release doesn't move
  // it, even from 900.
  Point(Kind::Move, {50, 500});
  EXPECT_FLOAT_EQ(slider.Value(), 0.25f);
  Point(Kind::Up, {900, 25});
  EXPECT_FLOAT_EQ(slider.Value(), 0.25f);
  EXPECT_EQ(EventSystem::Current()->m_Selected, &At("slider"));
  // A press on nothing clears the selection.
  Click({500, 500});
  EXPECT_FALSE(EventSystem::Current()->m_Selected);
}
