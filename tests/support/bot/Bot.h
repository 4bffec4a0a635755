#pragma once
#include <functional>
#include <optional>
#include <set>
#include <stdexcept>

#include "engine/base/Math.h"
#include "engine/input/Keys.h"
#include "tests/support/TestGame.h"

class Monster;
class MyPlayer;
class Newcomer;

/// A player who looks at the world and presses keys, and touches nothing else. Each of its verbs runs the game until it
/// is done, and throws Stuck when she dies or gets no further.
class Bot {
 public:
  struct Stuck : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  /// The exit has opened under her feet as a fight ended.
  struct Left {};

  explicit Bot(TestGame& game) : m_Game(game) {}
  ~Bot() { LetGo(); }

  /// Plays the place that she stands in, by its route (Routes.cpp), until she stands in the next.
  void PlayPlace();
  /// The same, but a death is no failure: then it is false, and she stands at her last lantern again.
  bool TryPlace();

  // --- getting about
  /// Runs there, jumps over what is in the way and fights whoever comes. With a height, she jumps up to it at the end.
  void GoTo(float x) { GoTo({x, Anywhere}); }
  void GoTo(Vector2 goal);
  /// Goes on to the right, or the left, until another place stands and she can move in it.
  void Leave(bool right = true);
  /// Up the ladder at x, unless she is up already.
  void ClimbLadder(float x, float top);
  /// Hop by hop up a wall on her right.
  void ClimbWall(float x, float top);
  /// Leaps at it, and hangs there.
  void HangOnRope(Vector2 ring);

  // --- using things, by their ids
  void Take(int id);
  /// Walks up to it, and attacks with this key until it is gone.
  void Break(int id, Key attack = Key::J);
  /// The same from where she stands.
  void Shoot(int id);
  /// Single blows until the lamp shows its picture.
  void TurnLamp(int id);
  /// Pushes the box to the right.
  void Push(int id, float to);

  // --- fighting
  /// Until no enemy is within her reach. False when there was none.
  bool Fight();
  /// Until the fight of the place is over, waves and all.
  void FightItOut();

  // --- what the verbs are made of
  /// Reads a cut scene to its end, if one runs, and answers an idea that is forced on her.
  void Listen();
  /// One frame with just these keys down, after she has listened.
  void Frame(const std::set<Key>& keys = {});
  void Wait(float seconds, const std::set<Key>& keys = {});
  /// Calls a step, which must run frames, until it is true.
  void Until(std::string_view what, float seconds, const std::function<bool()>& step);
  /// Until she can move, in a place that stands.
  void Arrive();
  /// Until she stands at her last lantern, after a death.
  void Rise();
  /// Takes its hands off the keys.
  void LetGo() { Keep({}); }

  static Vector2 She();
  static MyPlayer& Heroine();
  /// The key that leads her there.
  static Key Toward(float x);
  static constexpr float DrinkBelow = 0.4f;  // of her health
  /// Of those in sight and on her floor, or none.
  static Monster* NearestEnemy();
  /// Called after each frame.
  std::function<void()> m_Watch;
  /// With one, it fights bosses as he does. Without, it knows them by heart and never errs.
  Newcomer* m_Newcomer = nullptr;

 private:
  static constexpr float Anywhere = -1000;
  using Place = std::pair<int, int>;
  static Place Here();

  void Keep(const std::set<Key>& keys);
  /// Does what guides and drills ask for (BotLessons.cpp), in time that doesn't count against her.
  void FollowGuides();
  bool FollowGuide();
  void WearARune();
  /// One frame on the way to a point.
  void Step(Vector2 goal);
  void Face(float x);
  void Tap(Key key, float thenWait);
  void Attack(const Monster& enemy);

  TestGame& m_Game;
  std::set<Key> m_Down;
  int m_Frames = 0;
  bool m_IsGuided = false;
  std::optional<Place> m_Route;  // of which place it plays the route
  float m_Rise = 0;              // in the last frames; below zero she falls
  float m_Footing = 0;           // the height that she last stood or hung at
};
