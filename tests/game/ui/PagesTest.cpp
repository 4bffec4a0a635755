/*
 * Opens small pages whose templates are written on the spot, and checks by frames and seconds how
 * pages live, fade, move and choose among items. Open writes the template and then has the manager
 * open it; List builds on Open and adds a row of selectable items. A Ref to a page or item turns
 * false once its object is destroyed, which is how the tests see the end of a life. The fixture's
 * own game moves time on, so nothing fades or dies until a test runs frames.
 */
#include <gmock/gmock.h>

#include "engine/render/Light.h"
#include "engine/scene/Time.h"
#include "engine/ui/controls/Toggle.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/AnimationTool.h"
#include "game/ui/widgets/Fades.h"
#include "game/ui/widgets/selection/HandleSelect.h"
#include "tests/support/TestGame.h"

// What all pages stand on: their life, fades, tweens, lists and the bar of key prompts.

using testing::ElementsAre;
using Dirction = HandleSelect::Dirction;

namespace {

// Counts what the manager and the tweens do to it. The using lines make inherited members callable
// from the tests.
class TrialPage : public UIPageBase {
 public:
  using UIPageBase::CanKeepInput;
  using UIPageBase::RecoverFirst;
  // The 7 is bound here and handed to Toggled after the toggle's own state. The lookup of Tab also
  // makes a template without one fail to open.
  void RegisterEvents() override { AddEvent(Child<Toggle>("Tab").m_Changed, &TrialPage::Toggled, 7); }
  void ViewPanel() override { ++m_Views; }
  // The sign keeps the state beside the bound number: 7 for on, -7 for off, 0 while nothing was
  // toggled.
  void Toggled(bool on, int tab) { m_Tab = on ? tab : -tab; }
  void Arrived() { ++m_Arrivals; }
  int m_Views = 0, m_Tab = 0, m_Arrivals = 0;
};
// Registers the method under a name, so that a tween in a template can call it by text.
COMPONENT(TrialPage).Message("Arrived", &TrialPage::Arrived);

class Pages : public testing::Test {
 protected:
  static UIManager& Mgr() { return UIManager::Instance(); }

  /// A page with this inside.
  TrialPage* Open(const std::string& inside = "", Callback<> closed = {}) {
    // Tab is in every template written here because RegisterEvents can't do without it.
    game.Write("UI/Page/TestPage.xml",
               "<object name='Page' rect='fill'><object name='Tab'><Toggle/></object>" + inside + "</object>");
    return Mgr().Open<TrialPage>(UIPage::TestPage, true, std::move(closed));
  }
  /// Items a, b, c and so on at these places.
  HandleSelect& List(std::initializer_list<const char*> places) {
    // The names count up from a in the order of the places, so a test can tell items by letter.
    // Chosen items grow to scale 2, which Highlighted looks for.
    std::string items;
    char name = 'a';
    for (const char* place : places)
      items += fmt::format("<object name='{}' rect='{}'><SelectControl TargetScale='2,2'/></object>", name++, place);
    const TrialPage* page = Open("<object name='List' rect='fill'><HandleSelect/>" + items + "</object>");
    game.Frames(1);
    return page->Self().GetBelow<HandleSelect>();
  }
  // Goes by the scale on screen rather than by the list's own idea of its current item, so two
  // items left highlighted would show as two letters.
  static std::string Highlighted(const HandleSelect& list) {
    std::string names;
    for (const auto& item : list.Items())
      if (item->Self().Scale().x == 2) names += item->Self().Name();
    return names;
  }

  TestGame game{EGameState_Exit};
};

}

TEST_F(Pages, OneOfEachIdLivesFromOpenToAMomentAfterClose) {
  int first = 0, second = 0;
  const Ref<TrialPage> page = Open("", {this, [&] { ++first; }});
  Mgr().Open<ShowTipsPage>(UIPage::ShowTipsPage, true);
  // Opening an id that is already open gives back the same page, with its view refreshed and its
  // callback replaced.
  EXPECT_EQ(Open("", {this, [&] { ++second; }}), page.Get());
  EXPECT_EQ(page->m_Views, 2);
  // The tips page was opened in between, so this page has moved back to the end of the children.
  EXPECT_EQ(Mgr().AttachPoint()->Children().back(), &page->Self());
  page->Self().GetBelow<Toggle>().SetOn(true);
  EXPECT_EQ(page->m_Tab, 7);

  Mgr().Close(UIPage::TestPage);
  // The first callback was replaced and never runs; the second has run by the time Close returns.
  EXPECT_EQ(std::pair(first, second), std::pair(0, 1));
  EXPECT_FALSE(page->Active());
  // The closed page still exists for a moment, yet opening the id now makes a new one rather than
  // reviving it.
  const Ref<TrialPage> next = Open();
  EXPECT_NE(next, page);
  game.Run(0.25f);
  // The delayed removal takes the old page and must not hit the new one that has the same id.
  EXPECT_FALSE(page);
  EXPECT_TRUE(next && next->Active());
}

TEST_F(Pages, OneThatStaysFadesOutAndIsKept) {
  int closed = 0;
  TrialPage* page = Open("", {this, [&] { ++closed; }});
  Mgr().AddDonotDestoryPage(UIPage::TestPage);
  Mgr().Close(UIPage::TestPage, true);
  // About half of the fade: 15 frames give an alpha near 0.5, and the 16 below carry it past its
  // end.
  game.Frames(15);
  EXPECT_NEAR(page->Self().Get<CanvasGroup>().Alpha(), 0.5, 0.05);
  EXPECT_EQ(closed, 0);
  game.Frames(16);
  // Closing a page that is already shut must not run its callback a second time.
  Mgr().Close(UIPage::TestPage, true);
  EXPECT_EQ(closed, 1);
  // The bare pointer is still good here only because the page was marked to be kept.
  EXPECT_EQ(Open(), page);
  // The fade had left the alpha at 0, so opening has to restore it or the page would be there
  // unseen.
  EXPECT_EQ(page->Self().Get<CanvasGroup>().Alpha(), 1);
}

TEST_F(Pages, OneThatItsCallbackOpensAgainStays) {
  // The callback opens the page while it is being closed, and passes no callback of its own. The
  // second that runs below is far longer than a closed page lasts.
  const Ref<TrialPage> page = Open("", {this, [this] { Open(); }});
  Mgr().Close(UIPage::TestPage);
  game.Run(1);
  EXPECT_TRUE(page && page->Active());
}

TEST_F(Pages, WhatATemplateLacksIsNamed) {
  // No template at all: the result is null and the log names the page.
  EXPECT_EQ(Mgr().Open<TrialPage>(UIPage::ExitPage, true), nullptr);
  EXPECT_TRUE(game.Logged("Can not find this page~~~~~~~~~~~ExitPage"));
  game.Write("UI/Page/TestPage.xml", "<object name='Page' rect='fill'/>");
  EXPECT_EQ(Mgr().Open<TrialPage>(UIPage::TestPage, true), nullptr);
  // A page that failed while it was being built must not stay registered as shown.
  EXPECT_FALSE(Mgr().IsShown(UIPage::TestPage));
  EXPECT_TRUE(game.Logged("UI/Page/TestPage has no object at Tab"));
}

TEST_F(Pages, AHeldKeyActsAtOnceAndThenFasterAfterAWhile) {
  TrialPage* page = Open();
  std::vector<int> tenths;
  // Asks once a frame for a second. Six frames make a tenth, so the page acts at 0, then after
  // half a second, then every 0.2 seconds.
  for (int frame = 0; frame < 60; ++frame, game.Frames(1))
    if (page->CanKeepInput()) tenths.push_back(frame / 6);
  EXPECT_THAT(tenths, ElementsAre(0, 5, 7, 9));
  // Forgets the repeat, so that the next press acts at once instead of waiting for its turn.
  page->RecoverFirst();
  EXPECT_TRUE(page->CanKeepInput());
}

TEST_F(Pages, AFadeOutIsNotAskedForTwiceAndAFadeInWaitsForItsObject) {
  Object& page = Open()->Self();
  auto& fade = page.Get<PageFadeInOrOut>();
  std::string ended;
  fade.FadeOut({this, [&] { ended += "a"; }});
  // A fade out is under way, so this request is dropped together with its callback; b never shows
  // up in the result.
  fade.FadeOut({this, [&] { ended += "b"; }});
  game.Run(0.5f);
  page.SetActive(false);
  // The object is inactive, so the fade waits: the alpha is still 0 half a second later, and it
  // begins only when the object is active again.
  fade.FadeIn({this, [&] { ended += "c"; }});
  game.Run(0.5f);
  EXPECT_EQ(fade.canvasGroup().Alpha(), 0);
  page.SetActive(true);
  game.Run(0.5f);
  EXPECT_EQ(fade.canvasGroup().Alpha(), 1);
  EXPECT_EQ(ended, "ac");
}

TEST_F(Pages, ATipFitsItsTextAndANewOneOutlivesTheOld) {
  const auto show = [] {
    auto* tip = Mgr().Open<ShowTipsPage>(UIPage::ShowTipsPage, true);
    tip->InitDetial(EShowTipsType::UITips, "some words", 1.5f, false);
    return tip;
  };
  const Ref<ShowTipsPage> tip = show();
  game.Run(1.1f);
  EXPECT_NEAR(tip->Self().Child("buttomIcon").Size().x, tip->Self().Child("words").Size().x + 31, 0.01);
  // The first tip is not at its full 1.5 at this point, and the second showing has to bring it
  // there.
  EXPECT_LT(tip->Self().Scale().x, 1.5);
  show();
  // Two seconds after the first showing the tip still stands. With the 0.8 below, 1.7 seconds have
  // passed since the second, and it is gone.
  game.Run(0.9f);
  ASSERT_TRUE(tip);
  EXPECT_EQ(tip->Self().Scale().x, 1.5);
  game.Run(0.8f);
  EXPECT_FALSE(tip);
}

// --- tweens

TEST_F(Pages, ATweenGoesThereAndBackBeforeItSetsOffItsEnd) {
  // A moves from 10 to 110 and back. At its end it sends Arrived to the page and starts the tween
  // on B, which doesn't play by itself.
  TrialPage* page = Open(R"(
    <object name='A' rect='10,0'>
      <TweenAnimation AType='Move' Local='true' AniPos='110,0' Duration='1' AniEase='Linear' Symmetry='true'
                      PlayWithRecover='true' DType='Both' DTObject='..' DTMes='Arrived' DTAnimation='../B'/>
    </object>
    <object name='B' rect='fill'><Image/><TweenAnimation AType='FillAmount' AniFillAmount='0.25'/></object>)");
  const Object& a = page->Self().Child("A");
  a.Get<TweenAnimation>().Play(true);  // before its start
  EXPECT_EQ(a.Scale().x, 1);
  game.Run(0.55f);
  // Half of the way out is 10 + 100 x 0.5 = 60. A second later it is half way back, at 60 again,
  // and must not have arrived yet.
  EXPECT_NEAR(a.LocalPosition().x, 60, 2);
  game.Run(1);
  EXPECT_NEAR(a.LocalPosition().x, 60, 2);
  EXPECT_EQ(page->m_Arrivals, 0);
  game.Run(1);
  EXPECT_EQ(a.LocalPosition().x, 10);
  EXPECT_EQ(page->m_Arrivals, 1);
  // B could only have been filled to a quarter by the tween that A set off.
  EXPECT_EQ(page->Self().GetBelow<Image>().FillAmount(), 0.25f);
}

TEST_F(Pages, OnlyALoopStandsStillWithTheGamesTime) {
  const Object& page = Open(R"(
    <object name='Once'><TweenAnimation AType='Rotate' Local='true' AniEule='0,0,720' Duration='1' AutoPlay='true'/></object>
    <object name='Loop'><TweenAnimation AType='Scale' AniScale='2,2,1' Duration='1' AutoPlay='true' Loop='true'/></object>)")
                           ->Self();
  game.Run(0.3f);
  const float scale = page.Child("Loop").Scale().x;
  ASSERT_GT(scale, 1);
  // The single tween runs on to its end while the game's time stands still, and the loop keeps the
  // scale it had.
  Time::SetScale(0);
  game.Run(1);
  EXPECT_EQ(page.Child("Once").LocalRotation().z, 720);
  EXPECT_EQ(page.Child("Loop").Scale().x, scale);
}

TEST_F(Pages, AToolPlaysItsTweensAndEachBeginsAsItWasBorn) {
  Object& lamp = Open(R"(<object name='Lamp'><Light/><AnimationTool/></object>)")->Self().Child("Lamp");
  // The assignment yields the field itself, so the reference follows the light. The 1 is the value
  // that each play has to start from.
  float& intensity = lamp.Get<Light>().m_Intensity = 1;
  auto& tool = lamp.Get<AnimationTool>();
  TweenAnimation& flare = tool.GetTweenAni(0);
  flare.AType = TweenAnimation::AniType::LightIntensity;
  flare.LightIntensity = 3;
  flare.Duration = 0.2f;
  flare.PlayWithRecover = true;
  for (int play = 0; play < 2; ++play) {
    tool.PlayAni();
    // In the second round the light stands at 3 from the first, so this holds only if playing puts
    // back the 1.
    EXPECT_EQ(intensity, 1);
    game.Run(0.5f);
    EXPECT_EQ(intensity, 3);
  }
  tool.ClearAni();
  EXPECT_EQ(lamp.TryGet<TweenAnimation>(), nullptr);
}

// --- lists

TEST_F(Pages, AListGoesToTheNearestItemInLine) {
  // From a, Right goes to c although b is nearer, because b lies 5 off the line. That same 5 makes
  // b the only one above a.
  HandleSelect& list = List({"0,0", "90,5", "100,0", "0,-50", "100,-50"});
  const struct {
    bool circle;
    const char* from;
    Dirction dirction;
    const char* to;
  } cases[] = {{false, "a", Dirction::Right, "c"}, {false, "a", Dirction::Down, "d"}, {false, "a", Dirction::Up, "b"},
               {false, "a", Dirction::Left, "a"},  {false, "e", Dirction::Down, "e"}, {true, "e", Dirction::Down, "a"},
               {true, "a", Dirction::Left, "e"},   {true, "d", Dirction::Left, "d"}};
  for (const auto& [circle, from, dirction, to] : cases) {
    // With Circle the last item, e, goes on to the first, and the first goes back to the last. An
    // item between them, such as d, stays where it is.
    list.Circle = circle;
    list.SetActiveByName(from);
    EXPECT_EQ(list.Change(dirction), std::string(from) != to) << from << to;
    EXPECT_EQ(Highlighted(list), to);
  }
}

TEST_F(Pages, AListKeepsACurrentItemWhileItsItemsChange) {
  HandleSelect& list = List({"0,0", "10,0", "20,0", "30,0"});
  // Index 9 is past the end of four items and is brought down to the last, d.
  list.SetControl(true, 9);
  const Ref<SelectControl> last = list.CurSelect();
  // The removed item is the current one, so the choice passes to its neighbour c while d fades.
  list.RemoveIndex(3, true);
  EXPECT_EQ(Highlighted(list), "c");
  list.GetSelectByName("a")->Hide = true;
  list.Reresh();
  EXPECT_EQ(list.Items().size(), 2u) << "neither the hidden one nor the one that is fading";
  EXPECT_EQ(Highlighted(list), "b");
  game.Run(0.6f);
  EXPECT_FALSE(last);
}

// --- key prompts

TEST_F(Pages, ABarOfPromptsFitsItsKeysAndTheirRings) {
  using Asked = InputMapData::EEventFunctionType;
  std::string entries;
  for (const char* name : {"a", "b", "c"})
    entries += fmt::format(
        "<object name='{}' template='UI/Parts/Prompt'><at path='str' rect='left 36x60'>"
        "<Text fit='None'/></at></object>",
        name);
  Object& bar =
      *Open("<object name='Bar' rect='9x9'><AdjustOperate OperateList='a,b,c' IsRight='true'/>" + entries + "</object>")
           ->Self()
           .TryChild("Bar");
  auto& prompts = *bar.Add<AdjustOperateMgr>();
  // Matched with OperateList by position: OK goes to a, Cancel to b, and Interaction to c, whose
  // flag asks for the ring of a key that is held.
  const std::vector<SUIKeyShow> keys{{Asked::OK}, {Asked::Cancel}, {Asked::Interaction, true}};
  prompts.AdjustOperatePos(keys);
  game.Frames(3);
  EXPECT_EQ(bar.Size().x, 580) << "keys are 84 wide";
  // The keys start at 50, 220 and 390. Taking off the bar's width of 580 counts them from its
  // right edge, as IsRight asks.
  EXPECT_EQ(bar.Child("a").LocalPosition().x, 50 - 580);
  EXPECT_EQ(bar.Child("c").LocalPosition().x, 390 - 580);
  EXPECT_EQ(bar.Child("b/icon").Get<Image>().GetPicture()->name, "winK");

  const Image& ring = bar.Child("c/iconHold").Get<Image>();
  prompts.ShowHoldAni(Asked::Interaction, 2);
  game.Frames(49);
  EXPECT_NEAR(ring.FillAmount(), 0.5, 0.011);
  prompts.StopHoldAni(Asked::Interaction);
  game.Frames(2);
  EXPECT_EQ(ring.FillAmount(), 0);

  Pads::Connect({"pad"});
  game.Frames(2);
  // The pictures follow the device when they are set, so the same keys are given again once the
  // pad is there.
  prompts.AdjustOperateImage(keys);
  EXPECT_EQ(bar.Child("b/icon").Get<Image>().GetPicture()->name, "Action2_Xbox");
}
