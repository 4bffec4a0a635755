#pragma once
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/ui/UIManager.h"
#include "tests/support/TestGame.h"

/// A whole game, and a player in front of it who has keys, a pad and fingers. All that he does are real events. An
/// error in the log fails the test.
class PlayerTest : public testing::Test {
 public:
  using Action = InputMapData::EEventFunctionType;
  using Hand = CheckKeyboardInput::Hand;

  // --- where he begins
  void BeginAtTitle();
  /// She stands at x 0 on the flat floor of a place (90-1) that has only these objects in it. She has all weapons and
  /// can be steered.
  void BeginInPlay(std::string_view objects = "");
  /// From now on Do uses this. A pad is plugged in, a finger touches the screen once.
  void TakeUp(Hand hand);

  // --- what he does; each gives the game a moment to answer
  /// The action's key or button, by the hand that he has taken up; a finger taps the widget instead, if one is named.
  void Do(Action action, std::string_view widget = "");
  void Press(std::initializer_list<Key> keys, float seconds = 0.05f);
  void Press(std::initializer_list<PadControl> controls, float seconds = 0.05f);
  /// Where the widget is seen; whatever lies on top there gets it.
  void Tap(std::string_view widget);
  /// One event of a finger or, as number 0, of the mouse, and one frame.
  void Point(PointerEvent::Kind kind, Vector2 pixel, int finger = 1);

  // --- what he sees
  /// By the name of its page and its path there: "MenuPage/topPanel/backButton".
  static Object& Widget(std::string_view path);
  static Vector2 PlaceOf(std::string_view widget);
  static std::string Says(std::string_view widget);
  static bool Shown(UIPage page) { return UIManager::Instance().IsShown(page); }
  template <class T>
  static T& Page(UIPage id) {
    return *Ref<T>(UIManager::Instance().GetUIPage<T>(id));
  }
  /// The texts on the screen that are too large for their places, or that show a key of the language tables.
  static std::vector<std::string> BadTexts();
  /// Whether the HUD shows, the world runs, no key is held and she answers the hand that he has taken up.
  testing::AssertionResult PlayGoesOn();
  /// Writes what a screen of this size shows as NAME.png into the folder that the variable HEROINE_SHOTS names.
  /// Without that it does nothing.
  void Shot(const std::string& name, Vector2 screen = {1280, 720});

  TestGame game{EGameState_Exit};
  Hand m_Hand = Hand::Keys;

 protected:
  void TearDown() override { EXPECT_THAT(game.m_Errors, testing::IsEmpty()); }
};
