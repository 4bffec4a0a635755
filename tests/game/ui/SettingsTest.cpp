/*
 * Works the settings by keys, pad and touch, both from the title and in play, and checks what the
 * managers hold and what the page says. Do carries out an action with the hand taken up last, and
 * the path given with it names the widget to tap. To see whether a choice was stored, a test
 * begins again at the title or in play and reads it once more. SettingsPanel holds the steps
 * through the groups; Rebinding builds on it for the rows where keys are changed, and starts each
 * test in play.
 */
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/window/Window.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/SystermMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/pages/MenuPage.h"
#include "game/ui/screen/CheckDevice.h"
#include "game/ui/settings/SetKeyboardPanel.h"
#include "game/ui/settings/SettingPanel.h"
#include "tests/support/EveryPage.h"

namespace {

using KeyValue = InputMapData::KeyValue;
using InLanguage = LocalSymbolData::Language;
using Panel = SettingPanel::EPanelType;

/// The game's own page, with the controls that only repeat others.
constexpr char WholePage[] = R"(<object name="SettingPage" template="UI/Parts/Settings/Panel">
  <at path="Voice">
    <object name="ExitBtn" template="UI/Parts/Back" rect="0,450 110x110"/>
    <object name="CloseBtn" template="UI/Parts/Back" rect="150,450 110x110"/>
    <object name="Lang" rect="0,-420 700x110"><object name="LangToggle" rect="fill"><ToggleGroup/>
      <object name="Chinese" template="UI/Parts/Settings/Choice" position="-170,0"/>
      <object name="English" template="UI/Parts/Settings/Choice" position="170,0"/>
    </object></object>
  </at>
  <at path="Operation">
    <object name="Keyboard" rect="fill"><object name="SPACE" rect="300x60"><Text/></object></object>
    <object name="PS" rect="fill"><object name="RT" rect="300x60"><Text/></object></object>
  </at>
</object>)";

class SettingsPanel : public PlayerTest {
 protected:
  // The number of steps down from the first group, as Enter wants it.
  static constexpr int Screen = 5;  // among the groups
  static SystermMgr& Stored() { return SystermMgr::Instance(); }
  static AudioMananger& Audio() { return AudioMananger::Instance(); }
  // Reads the page itself, so the settings have to be open.
  static Panel Has() { return Widget("SettingPage").Get<SettingPanel>().PanelType(); }
  /// At the foot: J confirms, I goes back.
  static bool Offers(const char* prompt) { return Widget("SettingPage/Prompt").Child(prompt).ActiveInTree(); }

  // Expects play with no page open: ESC opens the settings on their first group, the steps go down
  // from there, and OK goes into the group.
  void Enter(int group) {
    Do(Action::ESC);
    Down(group);
    Do(Action::OK);
  }
  void Down(int rows) {
    for (int i = 0; i < rows; ++i) Do(Action::Down2);
  }
};

class Rebinding : public SettingsPanel {
 protected:
  static constexpr int Keyboard = 3, Gamepad = 4;  // among the groups
  // Play begins before the test's body, so the tests can start with Enter.
  Rebinding() { BeginInPlay(); }

  // Keys and pad buttons are bound separately; the flag picks which of the two is read.
  static KeyValue Bound(Action action, bool pad = false) {
    return BaseDataMananger::Instance().InputMapData().GetKeyByFunType(action, pad);
  }
  static std::string Row(const std::string& name) { return "SettingPage/Operation/Conterainer/viewport/gird/" + name; }
  // The panel listens for the new key through this shared callback, so an empty one means that no
  // row is waiting.
  static bool Waits() { return !CheckKeyboardInput::Instance().AnyKeyDownCallback.Empty(); }
  // Compares with the text table rather than with fixed words, so it holds in either language.
  static bool Tells(const char* key) {
    return Shown(UIPage::ShowTipsPage) &&
           Says("ShowTipsPage/words") == BaseDataMananger::Instance().LSData().GetText(key);
  }
};

}

TEST_F(SettingsPanel, ANewcomerFindsEnglishOnTheFirstScreenAndItStays) {
  BeginAtTitle();
  EXPECT_EQ(Says("BeginPage/Container/part1/Language/Face/Text"), "English");
  LookAt(*this, "FirstScreenChinese");
  Tap("BeginPage/Container/part1/Language/Button");
  EXPECT_EQ(Says("BeginPage/Container/part1/NewGame/Face/Text"), "New game");
  // Starts over without a choice, so the language can only come from what was stored.
  BeginAtTitle();
  EXPECT_EQ(Says("BeginPage/Container/part1/NewGame/Face/Text"), "New game");
  LookAt(*this, "FirstScreenEnglish");
}

TEST_F(SettingsPanel, TheTitleHasThemForEveryHand) {
  for (const Hand hand : {Hand::Keys, Hand::Pad, Hand::Touch}) {
    SCOPED_TRACE(ToText(hand));
    BeginAtTitle();
    TakeUp(hand);
    // Read in every round, because the step made by the hand before is stored and still in force.
    const float before = Audio().SoundValue();
    for (int up = 0; up < 3; ++up) Do(Action::Up2);
    Do(Action::OK, "BeginPage/Container/part1/Setting/Button");
    Do(Action::Down2);
    Do(Action::OK, "BeginPage/Setting/table/Voice/Button");
    Do(Action::Down2);
    Do(Action::Left2, "BeginPage/Setting/Voice/BSE/Slider");
    const float after = Audio().SoundValue();
    EXPECT_LT(after, before);
    // Keys and pad need two steps back, from the sliders to the groups and then to the title. The
    // back button does it in one tap, so only the second has a path.
    Do(Action::Cancel);
    Do(Action::Cancel, "BeginPage/Setting/backBtn");
    EXPECT_EQ(Page<BeginPage>(UIPage::BeginPage).PanelType(), BeginPage::EPanelType::Title);
    BeginAtTitle();
    // The lowered volume has to outlast a new start, not just the closing of the panel.
    EXPECT_EQ(Audio().SoundValue(), after);
  }
}

TEST_F(SettingsPanel, VolumesStepToTheirEndsAndEndTheSilence) {
  BeginInPlay();
  Do(Action::ESC);
  Down(1);
  EXPECT_TRUE(Offers("J"));
  Do(Action::OK);
  EXPECT_FALSE(Offers("J")) << "there is nothing to confirm";
  Press({Key::LeftArrow, Key::LeftArrow, Key::LeftArrow});
  // Three steps of one, down from 20.
  EXPECT_EQ(Says("SettingPage/Voice/BGM/info"), "17");
  // Held long enough to repeat past the end, where the value has to stop at 0.
  Press({Key::LeftArrow}, 3);
  EXPECT_EQ(Audio().MusicValue(), 0);
  Tap("SettingPage/Voice/MUTE/Button");
  EXPECT_TRUE(Audio().Mute());
  Press({Key::RightArrow});
  EXPECT_FALSE(Audio().Mute()) << "the arrows go on in the row that was clicked";
  // Left turns the silence on again in its own row. Two rows up is the music, where a step to the
  // right raises it from 0 to 1 and ends the silence.
  Press({Key::LeftArrow, Key::UpArrow, Key::UpArrow, Key::RightArrow});
  EXPECT_FALSE(Audio().Mute());
  EXPECT_EQ(Says("SettingPage/Voice/BGM/info"), "1");
  // One tap is one step: the music goes from 1 to 2, the other slider from 20 to 19.
  Tap("SettingPage/Voice/BGM/rightChooseUp");
  Tap("SettingPage/Voice/BSE/leftChooseUp");
  EXPECT_EQ(Says("SettingPage/Voice/BGM/info") + " " + Says("SettingPage/Voice/BSE/info"), "2 19") << "by a finger";
  TakeUp(Hand::Keys);
  Press({Key::DownArrow});
  // The volumes repeat while a key is held. Here a repeat would turn the silence off again, so it
  // is looked at in every frame.
  Input::Press(Key::RightArrow);
  for (int frame = 0; frame < 60; ++frame) {
    game.Frames(1);
    ASSERT_EQ(Audio().Mute(), true) << "a switch turns once for each press";
  }
}

TEST_F(SettingsPanel, SilenceAndTheStickStayAsHeChoseThem) {
  BeginInPlay();
  Do(Action::ESC);
  for (const char* widget : {"table/Voice/Button", "Voice/MUTE/Button", "Voice/MUTE/JoystickToggle/Dynamic"})
    Tap(fmt::format("SettingPage/{}", widget));
  // Begins again, so that both values are read back from what was stored.
  BeginAtTitle();
  EXPECT_TRUE(Audio().Mute());
  EXPECT_EQ(Audio().IsStaticJoystick, 2);
}

TEST_F(SettingsPanel, BothWaysToTheTitleLeaveAGameThatCanBePlayed) {
  // Replaces the page for both rounds with the one that has ExitBtn, the second way out.
  game.Write("UI/Page/SettingPage.xml", WholePage);
  for (const bool byList : {true, false}) {
    BeginInPlay();
    Enter(1);
    Tap("SettingPage/Voice/Lang/LangToggle/English");
    EXPECT_EQ(Says("SettingPage/table/TitleName"), "Settings");
    // The chart is labelled by key, so the words under SPACE and RT show which action each one
    // has, now in English.
    EXPECT_EQ(Says("SettingPage/Operation/Keyboard/SPACE") + Says("SettingPage/Operation/PS/RT"), "JumpRoll");
    Tap(byList ? "SettingPage/table/Quit/Button" : "SettingPage/Voice/ExitBtn");
    Tap("PromptUI/TitlePanel/Confirm/Button");
    ASSERT_TRUE(game.RunTo(EGameState_LogIn));
    game.Run(0.5f);
    // Nothing that belongs to the play may be left lying over the title.
    EXPECT_FALSE(Shown(UIPage::MainPage) || Shown(UIPage::MobileInputView) || Shown(UIPage::SettingPage));
    // The first J goes from the title to the choice of a level, the second starts the game.
    Press({Key::J});
    game.Run(0.3f);
    Press({Key::J});
    ASSERT_TRUE(game.RunTo(EGameState_Run, 20));
    game.Run(3);
    EXPECT_TRUE(Shown(UIPage::MainPage));
    // Music that was faded out on the way to the title and never brought back would fail here.
    EXPECT_GT(Audio().Heard(AudioMananger::AudioType::BGM), 0.9);
  }
}

TEST_F(SettingsPanel, TheWayToTheTitleAsksFirstWhateverTheHand) {
  for (const Hand hand : {Hand::Keys, Hand::Pad, Hand::Touch}) {
    SCOPED_TRACE(ToText(hand));
    BeginInPlay();
    TakeUp(hand);
    Do(Action::ESC, "MobileInputView/ShowPanel/Btn_ESC");
    // One step up from the first group has to land on the way out.
    Do(Action::Up2);
    // Refuses first, then agrees. The refusal must leave the settings open on the same row, as the
    // second round presses OK without moving.
    for (const bool sure : {false, true}) {
      Do(Action::OK, "SettingPage/table/Quit/Button");
      ASSERT_TRUE(Shown(UIPage::PromptUI));
      LookAt(*this, "Quit");
      // Cancel is chosen when the question opens, so an OK given too fast changes nothing.
      if (sure) Do(Action::Right2);
      Do(Action::OK, sure ? "PromptUI/TitlePanel/Confirm/Button" : "PromptUI/TitlePanel/Cancel/Button");
      EXPECT_EQ(Shown(UIPage::SettingPage), !sure);
    }
    EXPECT_TRUE(game.RunTo(EGameState_LogIn));
  }
}

TEST_F(SettingsPanel, TheTitleCanHaveThemAsAPageOfTheirOwn) {
  game.Write("UI/Page/SettingPage.xml", WholePage);
  BeginAtTitle();
  Widget("BeginPage").Send("EnterSetting");
  game.Frames(2);
  // Meant for the settings only. Had the title heard it too, its choice would have moved and the J
  // below would not lead to the levels.
  Press({Key::DownArrow});
  Tap("SettingPage/Voice/CloseBtn");
  EXPECT_FALSE(Shown(UIPage::SettingPage) || Shown(UIPage::MobileInputView));
  Press({Key::J});
  EXPECT_EQ(Page<BeginPage>(UIPage::BeginPage).PanelType(), BeginPage::EPanelType::ChooseLevel)
      << "the title has its keys back, and hasn't heard the others";
}

TEST_F(SettingsPanel, IdeasAndANoteWaitBehindThemAndGetTheirKeysBack) {
  BeginInPlay();
  for (const auto& [line, page] : {std::pair("wakeUPIdea(true,1)", UIPage::NewIdeaPage),
                                   {"showReadText(Lit_7,Lit_7_Text)", UIPage::ReadLiterature}}) {
    SCOPED_TRACE(line);
    ScriptMgr::Instance().RunScript(line);
    // The idea has to be opened by its key, while the note comes up by itself.
    if (page == UIPage::NewIdeaPage) Do(Action::Idea);
    game.Run(2);
    ASSERT_TRUE(Shown(page));
    // Opened through the manager, so it doesn't depend on which keys the page beneath lets
    // through.
    UIManager::Instance().Open(UIPage::SettingPage, true);
    // Must close the settings alone. The page behind them stays until it gets its own key below.
    Do(Action::Cancel);
    ASSERT_TRUE(Shown(page) && !Shown(UIPage::SettingPage));
    Do(page == UIPage::NewIdeaPage ? Action::Idea : Action::Cancel);
    EXPECT_FALSE(Shown(page));
    EXPECT_TRUE(PlayGoesOn());
  }
}

TEST_F(SettingsPanel, AScreenModeIsKeptOnlyWhenItIsConfirmedInTime) {
  BeginInPlay();
  Enter(Screen);
  Press({Key::J});
  EXPECT_FALSE(Shown(UIPage::PromptUI)) << "nothing has changed";

  // In full screen the row of sizes can't be entered, so Down does nothing and Left changes the
  // mode. J then applies it and asks whether to keep it.
  Press({Key::DownArrow, Key::LeftArrow, Key::J});
  EXPECT_EQ(Stored().m_SceneType, ESceneSizeType::ViewSize) << "the size can't be reached before";
  game.Run(10);
  EXPECT_THAT(Says("PromptUI/NormalPanel/Des"), testing::HasSubstr("9"));
  // With the first ten this makes 20 seconds without an answer, which counts as a no: the old mode
  // is back and the panel still open.
  game.Run(10);
  EXPECT_EQ(std::pair(Has(), Stored().m_SceneType), std::pair(Panel::DisplaySettings, ESceneSizeType::FullSize));

  // K answers the question with no, at once instead of after the wait.
  Press({Key::LeftArrow, Key::J, Key::K});
  EXPECT_EQ(std::pair(Has(), Stored().m_SceneType), std::pair(Panel::DisplaySettings, ESceneSizeType::FullSize));
  // Right moves from no to yes, and the J that follows keeps the mode and leads back to the
  // groups.
  Press({Key::LeftArrow, Key::J, Key::RightArrow, Key::J});
  EXPECT_EQ(std::pair(Has(), Stored().m_SceneType), std::pair(Panel::Title, ESceneSizeType::ViewSize));

  // Goes in again. The mode has a window now, so Down reaches the sizes; K then leaves with two
  // steps not applied, and both have to be undone.
  Press({Key::J, Key::DownArrow, Key::RightArrow, Key::RightArrow, Key::K});
  EXPECT_EQ(Stored().m_SceneSize, ESceneSize::SceneSize1) << "all steps are taken back";

  for (const char* way : {"SettingPage/table/Voice/Button", "SettingPage/backBtn", "SettingPage/table/Back/Button"}) {
    // Some of these ways close the settings altogether, and then the next round has to open them
    // again.
    if (!Shown(UIPage::SettingPage)) Enter(Screen);
    Tap("SettingPage/table/DisplaySettings/Button");
    Tap("SettingPage/DisplaySettings/type/leftChoosebtn");
    // The stored value already changes while he looks through the modes, so leaving without
    // applying has to put it back.
    EXPECT_NE(Stored().m_SceneType, ESceneSizeType::ViewSize);
    Tap(way);
    EXPECT_EQ(Stored().m_SceneType, ESceneSizeType::ViewSize) << "he has only looked at another";
  }
}

TEST_F(SettingsPanel, TheWindowFollowsTheChoiceAlsoAtTheNextStart) {
  // A window exists only while the act runs. It starts at 320 by 180 each time, so another size
  // must come from the act, and it is read before the window closes.
  const auto windowAfter = [this](auto act) {
    EXPECT_TRUE(Window::Open({.title = "test", .size = {320, 180}, .offscreen = true}));
    game.Frames(1);
    act();
    const Vector2 size = Window::Size();
    Window::Close();
    return size;
  };
  BeginInPlay();
  Enter(Screen);
  Press({Key::LeftArrow, Key::DownArrow, Key::LeftArrow});
  LookAt(*this, "Screen");
  // The new size is on screen while the question is still open; the yes comes after this window
  // has closed.
  EXPECT_EQ(windowAfter([&] { Press({Key::J}); }), Vector2(1280, 720));
  Press({Key::RightArrow, Key::J});  // kept

  Tap("SettingPage/DisplaySettings/size/leftChoosebtn");
  EXPECT_EQ(windowAfter([&] { Tap("SettingPage/DisplaySettings/apply"); }), Vector2(1600, 900)) << "by the mouse alone";
  EXPECT_EQ(windowAfter([&] { Press({Key::K}); }), Vector2(320, 180)) << "taken back to what the player had drawn";
  ASSERT_TRUE(Shown(UIPage::SettingPage)) << "what was kept is written by now";
  // A new start has to take the size that was kept, not the 1600 by 900 that was refused last.
  EXPECT_EQ(windowAfter([&] { game.Restart(EGameState_Exit); }), Vector2(1280, 720));
}

TEST_F(SettingsPanel, ADeviceWithoutWindowsHasNoScreenToChoose) {
  BeginInPlay();
  // Set before the settings open, so that they are laid out without the row.
  CheckDevice::Instance().m_HasDesktop = false;
  Do(Action::ESC);
  EXPECT_FALSE(Widget("SettingPage/table/DisplaySettings").Active());
  LookAt(*this, "NoWindows");
  // The way back has to work although a row is missing from the list.
  Tap("SettingPage/table/Back/Button");
  EXPECT_FALSE(Shown(UIPage::SettingPage));
}

TEST_F(Rebinding, ATakenKeyIsSwappedActsAtOnceAndIsThereAtTheNextStart) {
  Enter(Keyboard);
  Down(4);
  // J starts the wait in the row of Jump, and U is the key it gets. U belonged to PropUse, which
  // receives Space, the key that Jump gives up.
  Press({Key::J, Key::U});
  EXPECT_EQ(Says(Row("Jump/key")), "U");
  EXPECT_EQ(Bound(Action::PropUse), KeyValue(Key::Space));
  // S goes one row down to Roll. The new key had no action, so nothing is swapped.
  Press({Key::S, Key::J, Key::BackQuote});
  EXPECT_EQ(Bound(Action::Roll), KeyValue(Key::BackQuote));
  Press({Key::K, Key::K});
  // The HUD has to show the moved key at once, without a new start.
  EXPECT_EQ(Widget("MainPage/Container/PlayerInfo/potionKey").Get<Image>().GetPicture()->name, "winSpace");
  EXPECT_TRUE(PlayGoesOn());
  BeginInPlay();
  EXPECT_EQ(Bound(Action::Jump), KeyValue(Key::U));
}

TEST_F(Rebinding, WhatCannotBeBoundIsRefusedAndTheWaitGoesOn) {
  Pads::Connect({"pad"});
  Enter(Keyboard);
  Down(8);
  EXPECT_NEAR(PlaceOf(Row("Left")).y, PlaceOf("SettingPage/Operation").y - 250, 1) << "the lowest row in view";
  // F5 is refused with a tip, and the row goes on waiting for another key.
  Press({Key::J, Key::F5});
  EXPECT_TRUE(Tells("CannotSetKey"));
  LookAt(*this, "Rebinding");
  // A pad's button can't answer for a keyboard row, nor may it end the wait.
  Press({PadControl::Action3});
  EXPECT_TRUE(Waits());
  Press({Key::Escape});
  EXPECT_EQ(Says(Row("Left/key")), "A");
  EXPECT_EQ(Has(), Panel::Operation) << "that key only ends the wait";

  Tap(Row("Roll/Button"));
  EXPECT_TRUE(Tells("UseTheKeyboard"));
}

TEST_F(Rebinding, WhatHasAKeyInThePlayDoesNothingElseThereAndPagesKeepTheirOwn) {
  TakeUp(Hand::Pad);
  Enter(Gamepad);
  Down(4);
  // The first button starts the wait, the second is the new binding. The action that had the
  // trigger gets Action1, which Jump gives up.
  Press({PadControl::Action1, PadControl::RightTrigger});  // jump, where the grab was
  EXPECT_EQ(Bound(Action::BoldBigSkillActive, true), KeyValue(PadControl::Action1));
  Down(5);
  // Roll had Action2 and receives the stick's button from the ideas.
  Press({PadControl::Action1, PadControl::Action2});  // ideas, on the button that goes back
  EXPECT_EQ(Bound(Action::Roll, true), KeyValue(PadControl::RightStickButton));
  LookAt(*this, "PadMoved");
  // On pages Action2 still goes back, although in play it now means ideas. The second press closes
  // the settings, and the same press must not be heard by the play as well.
  Press({PadControl::Action2, PadControl::Action2});
  EXPECT_TRUE(PlayGoesOn()) << "the last press has opened no ideas";

  // A direction turns a tab there, and only that.
  BaseDataMananger::Instance().InputMapData().SwapControlKey(Action::Down, Key::E);
  TakeUp(Hand::Keys);
  Press({Key::C});
  // Kept before E is pressed, since E now stands both for turning the tab and for Down.
  const std::string tab = Page<MenuPage>(UIPage::MenuPage).CurTab();
  Press({Key::E});
  EXPECT_NE(Page<MenuPage>(UIPage::MenuPage).CurTab(), tab);
}

TEST_F(Rebinding, APadBindsItsOwnButtons) {
  Enter(Gamepad);
  EXPECT_TRUE(Tells("noHandleTips"));
  for (const InLanguage language : {InLanguage::English, InLanguage::Chinese}) {
    UIManager::Instance().SetLanguage(language);
    game.Frames(3);
    LookAt(*this, "PadChart" + ToText(language));
  }
  TakeUp(Hand::Pad);
  // Goes into the group and down to the second row, which is Attack.
  Press({PadControl::Action1, PadControl::DPadDown});
  EXPECT_TRUE(Offers("I"));
  Press({PadControl::Action1, PadControl::Select});
  EXPECT_TRUE(Tells("CannotSetKey"));
  game.Run(0.2f);
  // Any ordinary button might be the new binding, so during the wait the prompt for going back
  // shows Start in its place.
  EXPECT_EQ(Widget("SettingPage/Prompt/I/icon").Get<Image>().GetPicture()->name, "Start_Xbox");
  LookAt(*this, "PadWaits");
  Press({PadControl::Start});
  EXPECT_TRUE(!Waits() && Has() == Panel::Operation) << "that button takes the question back";
  // Attack takes Action2 from Roll, which receives Action3. The press that binds must not also
  // count as going back, so the panel has to stay where it is.
  Press({PadControl::Action1, PadControl::Action2});
  EXPECT_EQ(Bound(Action::Roll, true), KeyValue(PadControl::Action3));
  EXPECT_EQ(Has(), Panel::Operation);
  const std::string attack = Says(Row("Attack/name"));
  Press({PadControl::Action2});
  // The chart follows the swap: button B now carries the name that the row of Attack has.
  EXPECT_EQ(Says("SettingPage/Operation/XBOX/B"), attack);
}

TEST_F(Rebinding, ARowThatFadesAwayTakesNoClickAndLeavesTheKeysAlone) {
  Enter(Keyboard);
  Press({Key::Escape});
  // Measured while the rows still stand, because the tap below comes when they are fading.
  const Vector2 row = PlaceOf(Row("Jump/Button"));
  // Moves to another group, which starts the fade of the rows.
  Input::Press(Key::UpArrow);
  game.Frames(2);
  Input::Release(Key::UpArrow);
  for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Point(kind, row);
  game.Run(0.5f);
  EXPECT_EQ(Has(), Panel::Title);
  // Had the tap begun a wait, this Escape would only have ended that and left the settings open.
  Press({Key::Escape});
  EXPECT_TRUE(PlayGoesOn());
}

TEST_F(Rebinding, AWaitEndsWithWhateverItDependsOn) {
  // The pad is unplugged, the window loses the focus, another group is chosen, or the page is
  // closed.
  const std::function<void()> ends[] = {[] { Pads::Connect({}); }, [] { World::CallFocus(false); },
                                        [this] { Tap("SettingPage/table/Voice/Button"); },
                                        [] { UIManager::Instance().Close(UIPage::SettingPage); }};
  for (const auto& end : ends) {
    TakeUp(Hand::Pad);
    Enter(Gamepad);
    Press({PadControl::DPadDown, PadControl::Action1});
    ASSERT_TRUE(Waits());
    end();
    game.Run(0.2f);
    EXPECT_FALSE(Waits());
    // Some of the ends leave the settings open, so Escape is pressed until they are gone. The loop
    // gives up on a wait that is still there, and the check after it then fails.
    TakeUp(Hand::Keys);
    while (Shown(UIPage::SettingPage) && !Waits()) Press({Key::Escape});
    ASSERT_TRUE(PlayGoesOn());
  }
}

TEST_F(Rebinding, OneFingerAsksToResetWhileAnotherLeaves) {
  Enter(Keyboard);
  // Both places are taken first, as the page will be on its way out once the first finger lifts.
  const Vector2 places[] = {PlaceOf("SettingPage/backBtn"), PlaceOf(Row("reset/Button"))};
  // Both fingers go down before either lifts, and the one on the back button lifts first. The
  // reset's question must then not open over a page that has gone.
  for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up})
    for (const int finger : {1, 2}) Point(kind, places[finger - 1], finger);
  game.Run(0.5f);
  EXPECT_FALSE(Shown(UIPage::SettingPage) || Shown(UIPage::PromptUI));
  EXPECT_TRUE(PlayGoesOn());
}
