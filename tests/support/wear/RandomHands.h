#pragma once
#include <functional>
#include <map>
#include <optional>

#include "engine/input/Keys.h"
#include "engine/input/Pads.h"
#include "tests/support/PlayerTest.h"
#include "tests/support/wear/Chance.h"

/// Hands that press anything, several things at once and for any length of time. In the play they lean toward the
/// nearest enemy, or else toward the exit; on a page they try its controls. All that they do are real events.
class RandomHands {
 public:
  using Hand = PlayerTest::Hand;

  RandomHands(TestGame& game, Chance& chance) : m_Game(game), m_Chance(chance) {}

  /// For so many seconds, in frames of this length. Afterwards nothing is held.
  void Play(Hand hand, float seconds, float frame);
  /// They lie still.
  void Rest(float seconds, float frame);
  /// The side to which they steer her while they do nothing else, −1 or 1; 0 while they hold nothing at all.
  std::optional<int> Side() const;
  /// Called after each frame.
  std::function<void()> m_Watch;

 private:
  struct Finger {
    Vector2 place;
    float until;
  };

  void PressKey();
  void PressPad();
  void Touch();
  void Steer();
  void Hold(Key key, float seconds);
  void Hold(PadControl control, float value, float seconds);
  void PutDown(int finger, Vector2 place, float seconds);
  void Drag(int finger, Vector2 way);
  void LetGo(float due);
  float AWhile();

  TestGame& m_Game;
  Chance& m_Chance;
  Hand m_Hand = Hand::Keys;
  float m_Now = 0;
  std::map<Key, float> m_Keys;  // until when they are held
  std::map<PadControl, float> m_Controls;
  std::map<int, Finger> m_Fingers;  // 0 is the mouse
};
