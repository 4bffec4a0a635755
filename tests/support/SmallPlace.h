#pragma once
#include <gmock/gmock.h>

#include <functional>

#include "engine/input/Keys.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "tests/support/TestGame.h"

/// A level of two places that a test furnishes itself, and the heroine with all weapons under the player's keys. She is
/// born at 0,0, on a floor that reaches from x −30 to 30. No error may be left in the log at the end.
class SmallPlace : public testing::Test {
 protected:
  using EState = InteractiveItem::EState;
  static constexpr int Level = 94;

  struct Layout {
    std::string things{}, triggers{}, monsters{};
    std::string ground = Floor("-30,0 30,0");
  };
  static std::string Floor(std::string_view points);
  static std::string Wall(std::string_view points);
  /// One of content/Things, with the attributes and elements that the place adds to it.
  static std::string Thing(std::string_view name, int id, std::string_view position, std::string_view fields = "",
                           std::string_view beside = "");
  static std::string Controls(std::string_view ids);
  /// A box of 2 by 4 that stands there.
  static std::string Region(int id, std::string_view position, std::string_view fields);

  void Furnish(int part, const Layout& layout);
  /// Begins a game in the first place; the second is empty unless it was furnished before.
  void Begin(const Layout& layout);
  void TearDown() override;

  // --- travelling
  void Enter(int part, int bornId = 0);
  /// Until she stands in the new place, and it shows.
  void Arrive();
  void SaveAndBeginAnew();
  /// It holds now, after a visit to the other place, and in a fresh run from the slot.
  void ExpectForGood(const std::function<void()>& check);

  // --- her
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static Vector3 Here() { return She().Postion(); }
  static float HP();
  static bool ReachIsEmpty();
  void Put(Vector2 place);
  void Hold(Key key, float seconds);
  void Tap(Key key, float thenWait = 0.1f);
  /// Holds the key toward there; false when she isn't there after so many seconds.
  bool RunTo(float x, float seconds = 4);
  /// False when it doesn't come true within so many seconds.
  bool Until(const std::function<bool()>& condition, float seconds = 3);
  void Wait(float seconds) { m_Game.Run(seconds); }

  static InteractiveItem& Item(int id);
  static bool Shows(int id) { return Item(id).Active(); }

  TestGame m_Game{EGameState_LogIn};

 private:
  bool m_SecondIsFurnished = false;
};
