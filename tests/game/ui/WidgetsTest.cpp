/*
 * Tests single widgets on small trees written as XML, and the page templates on the paths that
 * code looks up. Put turns a piece of XML into a live object on the canvas and lets it settle,
 * after which a test works its components directly and reads positions, pictures or scales. Canvas
 * coordinates are 1920 by 1080 with the origin at the lower left, so the middle is 960, 540 and
 * expected positions can be worked out by hand. Most layout checks let at least one frame pass
 * after a change before they look.
 */
#include "engine/scene/files/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/window/Window.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/prompts/TextAddImage.h"
#include "game/ui/screen/CheckDevice.h"
#include "game/ui/screen/UIDepth.h"
#include "game/ui/widgets/selection/HandleMgr.h"
#include "game/ui/widgets/selection/ScrollHandle.h"
#include "tests/support/PlayerTest.h"

namespace {

class Widgets : public PlayerTest {
 protected:
  /// In the middle of the canvas.
  Object& Put(const std::string& xml) {
    // A new name for every call, Trial1, Trial2 and so on, so that a second piece of XML in the
    // same test neither replaces the first file nor is loaded under its name.
    const std::string name = fmt::format("Trial{}", ++m_Count);
    game.Write(name + ".xml", xml);
    Object& object = *Assets::Load<Template>(name)->Instantiate(UIManager::Instance().AttachPoint());
    // Gives the new components time to start and the layout time to be worked out before the
    // caller measures anything.
    game.Frames(2);
    return object;
  }
  // Gives null for a name that the sheet lacks, which the first test below relies on.
  static std::shared_ptr<Picture> KeyPicture(const std::string& name) {
    return UIManager::Instance().UIKeySpriteArrayCash()->GetByName(name);
  }

  int m_Count = 0;
};

}

TEST_F(Widgets, EveryKeyAndButtonHasAPicture) {
  std::vector<std::string> names;
  for (const auto& [name, key] : NamesOf(Key()))
    if (key != Key::None) names.push_back(fmt::format("win{}", name));
  // Pad pictures exist once per make, for example Action1_Xbox and Action1_PS4. Controls from Back
  // on, in the order of the enum, are left out.
  for (const auto& [name, control] : NamesOf(PadControl()))
    for (const char* make : {"Xbox", "PS4"})
      if (control != PadControl::None && control < PadControl::Back) names.push_back(fmt::format("{}_{}", name, make));
  Object& sheet =
      Put("<object name='Sheet' rect='fill'><Image picture='white' color='#22244A'/><Grid cell='84,84' "
          "spacing='20,20'/></object>");
  for (const std::string& name : names) {
    // Has to be an ASSERT, as the next line dereferences the picture.
    ASSERT_NE(KeyPicture(name), nullptr) << name;
    EXPECT_EQ(KeyPicture(name)->name, name);
    Object::Create(name, &sheet)->Add<Image>()->SetPicture(KeyPicture(name));
  }
  // Makes sure that the lookup has no stand-by picture for unknown names, which would make the
  // checks above worthless.
  EXPECT_EQ(KeyPicture("winNothing"), nullptr);
  Shot("Keys", {1920, 1080});
}

TEST_F(Widgets, APromptFollowsTheDeviceInHand) {
  const Image& prompt = Put("<object name='P'><Image/><KeyPrompt action='Jump'/></object>").Get<Image>();
  std::vector<std::string> shown;
  // One and the same widget is watched throughout, so what is compared is how its picture is
  // exchanged while it is showing.
  for (const Hand hand : {Hand::Pad, Hand::Keys, Hand::Touch}) {
    TakeUp(hand);
    shown.push_back(prompt.GetPicture()->name);
  }
  // Neither of these controls is the one shown for Jump. Any use of the pad is thus enough to
  // switch the prompt.
  Press({PadControl::LeftStickLeft, PadControl::Action4});
  shown.push_back(prompt.GetPicture()->name);
  // Taking the last pad away must bring back the keyboard's picture without a key being pressed.
  Pads::Connect({});
  game.Frames(2);
  shown.push_back(prompt.GetPicture()->name);
  EXPECT_THAT(shown, testing::ElementsAre("Action1_Xbox", "winSpace", "Jump_Touch", "Action1_Xbox", "winSpace"));
}

TEST_F(Widgets, PicturesLieInTheGapsOfTheirText) {
  auto& text = Put("<object name='T' rect='left 800x100'><TextAddImage align='Left'/></object>").Get<TextAddImage>();
  // Joins the names of all pictures below the text, with a dash for one that is switched off. The
  // frame before it lets a new text take effect.
  const auto shown = [&] {
    game.Frames(1);
    std::string names;
    for (const Image* image : text.Self().GetAllBelow<Image>())
      names += image->Enabled() ? image->GetPicture()->name : "-";
    return names;
  };
  text.SetText(TextAddImage::KeyTag(Action::OK, 60) + " or " + TextAddImage::KeyTag(Action::Cancel, 60));
  EXPECT_EQ(shown(), "winJwinK");
  const Object& first = *text.Self().Children().front();
  // The text starts at the left edge, x = 0, with a gap 60 wide, so the picture's centre is at 30.
  // The height is the middle of 1080.
  EXPECT_NEAR(first.Position().x, 30, 0.1);
  EXPECT_NEAR(first.Position().y, 540, 3);
  text.SetText("Press " + TextAddImage::KeyTag(Action::Jump, 60));
  // One picture is needed where there were two. The second object stays and is switched off, hence
  // the dash.
  EXPECT_EQ(shown(), "winSpace-");
  // With the gap's half of 30 already counted, this asks that the word before it takes up more
  // than 60.
  EXPECT_GT(first.Position().x, 90);
}

TEST_F(Widgets, AGridTurnsOnePageAtATime) {
  std::string items;
  for (int i = 0; i < 20; ++i) items += "<object name='item'/>";
  const Object& view = Put(R"(<object name="View" rect="340x220"><ScrollView content="Grid" bar="Bar"/><ScrollHandle/>
    <object name="Bar" template="UI/Parts/Scrollbar"/>
    <object name="Grid" rect="top 340x220"><Grid cell="100,100" spacing="10,10"/>)" +
                           items + "</object></object>");
  auto& pages = view.Get<ScrollHandle>();
  // Row holds the cells across and Col those down. Three cells and two gaps are 320 wide and fit
  // into 340, and two rows are 210 high and fit into 220. That makes 6 on a page, so 20 items need
  // 4 pages.
  EXPECT_EQ(std::tuple(pages.Row, pages.Col, pages.Pages()), std::tuple(3, 2, 4));
  // The view is 220 high around 540, so its top is at 650, and the centre of a cell in the first
  // row lies 50 below that, at 600.
  const auto topRow = [&](size_t item) {
    game.Frames(1);
    return std::abs(view.Child("Grid").Children()[item]->Position().y - 600) < 1;
  };
  EXPECT_TRUE(topRow(0));
  // Item 19 is on the last page, yet each call goes just one page nearer. The fourth call finds it
  // in view and must not move, so 18 stands here twice.
  for (const size_t first : {6, 12, 18, 18}) {
    pages.ChenckPosition(19);
    EXPECT_TRUE(topRow(first)) << first;
  }
  pages.Reresh();
  EXPECT_TRUE(topRow(0));
}

TEST_F(Widgets, AListOfStretchedCellsHasOneARow) {
  std::string items;
  for (int item = 0; item < 9; ++item) items += "<object name='item'/>";
  const Object& view = Put(R"(<object name="View" rect="300x400"><ScrollView content="Grid" bar="Bar"/><ScrollHandle/>
    <object name="Bar" template="UI/Parts/Scrollbar"/>
    <object name="Grid" rect="top 300x400"><Grid columns="1" cell="0,100" stretch="true"/>)" +
                           items + "</object></object>");
  const auto& pages = view.Get<ScrollHandle>();
  // A cell width of 0 says nothing about how many fit across, so the single column has to count.
  // Down the view 400 / 100 = 4 cells fit, and 9 items fill 3 pages.
  EXPECT_EQ(std::tuple(pages.Row, pages.Col, pages.Pages()), std::tuple(1, 4, 3));
}

TEST_F(Widgets, OnlyALongTextCanBeTurned) {
  const Object& view =
      Put(R"(<object name="View" rect="300x100"><UIScrollRectSelf content="Text" bar="Bar"/><TextScrollHandle/>
    <object name="Bar" template="UI/Parts/Scrollbar"/>
    <object name="Text" rect="top 300x100"><Text text="short" fit="Height" catchesPointer="true"/></object></object>)");
  auto& pages = view.Get<TextScrollHandle>();
  const Scrollbar& bar = view.Child("Bar").Get<Scrollbar>();
  pages.Reresh();
  game.Run(0.2f);
  // Both must be false: a text that fits can't be turned, and its bar isn't drawn either.
  EXPECT_FALSE(pages.IsCanOperate || bar.Self().Get<Image>().Enabled());

  // Twenty line breaks are enough to make the text far taller than the view's 100. Reresh is
  // called again after the change, before the new state is checked.
  view.Child("Text").Get<Text>().SetText(std::string(20, '\n'));
  pages.Reresh();
  game.Run(0.2f);
  EXPECT_TRUE(pages.IsCanOperate);
  for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Move})
    Point(kind, {960, kind == PointerEvent::Kind::Down ? 500 : 900});
  EXPECT_EQ(bar.Value(), 1) << "this view can't be dragged";
  pages.ChenckPosition(false);
  // A value of 1 is the top, and the bar's size is the share of the text in view, so a page down
  // takes off exactly one size. With a size of 0.2 the value would become 0.8.
  EXPECT_NEAR(bar.Value(), 1 - bar.Size(), 0.001);
}

TEST_F(Widgets, OfSeveralListsTheFirstWithItemsHasTheKeys) {
  const Object& panel = Put(R"(<object name="Panel"><HandleMgr/>
    <object name="Empty"><HandleSelect/></object>
    <object name="Full"><HandleSelect/><object name="Item"><SelectControl TargetScale="2,2"/></object></object></object>)");
  auto& lists = panel.Get<HandleMgr>();
  // The empty list comes first in the tree and must be passed over.
  EXPECT_EQ(lists.CurHandle()->Self().Name(), "Full");
  EXPECT_EQ(panel.Child("Full/Item").Scale().x, 2);
  lists.ClearCurSelect();
  // Giving up the selection has to undo the scale that selecting set, or the item would stay
  // enlarged.
  EXPECT_EQ(panel.Child("Full/Item").Scale().x, 1);
}

TEST_F(Widgets, ALiftedWidgetIsReachedThroughAMask) {
  Object& button = Put("<object name='Button' rect='99x99'><Image/></object>");
  // Put after the button and filling the canvas, so without a depth of its own the button lies
  // beneath it.
  const Object& mask = Put("<object name='Mask' rect='fill'><Image/></object>");
  UIDepth::SetDepth(button, 1, true);
  // Set a second time on purpose: a single RemoveDepth has to undo both calls.
  UIDepth::SetDepth(button, 2, false);
  EXPECT_EQ(Canvas::At({960, 540}), &button);
  UIDepth::RemoveDepth(button);
  EXPECT_EQ(Canvas::At({960, 540}), &mask);
}

TEST_F(Widgets, AdaptersSuitTheScreen) {
  ASSERT_TRUE(Window::Open({.title = "test", .size = {200, 100}}));
  const Object& stretched = Put("<object name='A'><SpineScaleAdapter/></object>");
  // The window's ratio is 2 and that of the canvas 16:9, so the width is stretched by 2 / 1.778 =
  // 1.125 and the height by the inverse, 0.889.
  EXPECT_NEAR(stretched.Scale().x, 1.125, 0.001);
  EXPECT_NEAR(stretched.Scale().y, 0.889, 0.001);
  // The adapter applies its position only if the window's size is in its list, so x becomes 7 for
  // a match and stays as it was otherwise.
  const auto movedOn = [&](const char* screen) {
    return Put(fmt::format("<object name='B' rect='9x9'><UIAdapter AnchoredPosition='7,0'><AdapterList><item>{}</item>"
                           "</AdapterList></UIAdapter></object>",
                           screen))
               .AnchoredPosition()
               .x == 7;
  };
  EXPECT_TRUE(movedOn("200,100"));
  EXPECT_FALSE(movedOn("1920,1080"));
  Put("<object name='C'><CheckResolution m_CurWidth='160' m_CurHeight='90'/></object>");
  // The width is kept and the height follows from 160:90, which gives 200 * 90 / 160 = 112.5, cut
  // to 112.
  EXPECT_EQ(Window::Size(), Vector2(200, 112));
  Window::Close();

  // The tablet is recognised in spite of the space in front and the capitals. The last model is
  // shorter than the part that tells the two apart and must simply count as no tablet.
  for (const auto& [model, tablet] : {std::pair(" IPA 7", true), {"iph 7", false}, {"ip", false}}) {
    CheckDevice::Instance().m_Model = model;
    EXPECT_EQ(CheckDevice::Instance().IsPad(), tablet);
  }
}

/// Also those that code asks for only late, or in a developer's build.
TEST_F(Widgets, EveryPageHasThePathsThatItsCodeNames) {
  // Each entry has a template's name and its paths, divided by single spaces. Neighbouring
  // literals are joined without a gap, so a piece that ends with a whole path needs a space at its
  // end. The spelling must be that of the templates, odd names included.
  const std::pair<const char*, const char*> pages[] = {
      {"MainPage",
       "Container/PlayerInfo/HP/Num Container/PlayerInfo/potion Container/PlayerInfo/potionNum "
       "Container/bossInfo/HP/Num "
       "Container/bossInfo/Schedule Container/bossInfo/prompt Incense/timeCount Incense/Fill Incense/head Incense/Text "
       "Dying Bleed Hurt Handle/icon FilePrompt/Logo FilePrompt/str QuestScene/top QuestScene/buttom LevelTitle "
       "Skip/Icon "
       "Skip/Text Skip/Button level mission"},
      {"MenuPage",
       "topPanel/showInfo/coin topPanel/showInfo/soul topPanel/showInfo/time topPanel/showInfo/timeDetial "
       "PropertyPanel "
       "XueYinPanel SkillPanel AchievePanel"},
      {"SettingPage",
       "Handle/icon BulletinBoard/Title BulletinBoard/Title_Text BulletinBoard/Desc_Text Voice/MUTE/leftChooseUp "
       "Voice/BSE/rightChooseUp Language/lang/leftChooseUp Operation/XBOX Prompt/J/str Prompt/I/str Prompt/K/str"},
      {"BeginPage",
       "LoadGame/operate/I/str LoadGame/Grid/save3/info/gameLevel ChooseLevel/detial Setting/table Version"},
      {"PromptUI", "TitlePanel/Title TitlePanel/Des TitlePanel/Cancel/Text NormalPanel/Des NormalPanel/Confirm/Text"},
      {"LoadingPage", "Container/back Container/Text Container/Text1 black"},
      {"ShowTipsPage", "buttomIcon words SpecialWords"},
      {"DeadPage", "blackBG infos/Text infos/Time"},
      {"Item/NameKey", "name back"}};
  for (const auto& [page, paths] : pages) {
    const auto loaded = Assets::Load<Template>(fmt::format("UI/Page/{}", page));
    // TryChild gives null for a path that isn't there, so one run lists all the missing ones.
    for (const auto path : Split(paths, ' ')) EXPECT_NE(loaded->Root().TryChild(path), nullptr) << page << ": " << path;
  }
}
