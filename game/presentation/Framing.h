#pragma once
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class Monster;
class MyPlayer;

/// What the picture must show besides the heroine: whoever fights with her, until he has fallen, clear of the HUD, and
/// the floor that she stands on with the road to both sides, above the thumbs of who plays on the screen.
class Framing {
 public:
  /// Once a frame: how much more than usual the camera shows by itself, and whether it goes with her.
  void Update(float scale, bool follows);

  /// The middle of a picture that has all of it and reaches so far to each side, as near to this one as can be.
  Vector2 Middle(Vector2 wanted, Vector2 reach) const;
  /// The same for a picture that has left her: when it shows her floor, then above the thumbs.
  Vector2 AboveThumbs(Vector2 wanted, Vector2 reach) const;
  /// How much is to be added to the camera's scale, for a fight that is wide.
  float Wider() const { return m_Wider; }
  /// Around all who fight in the picture, with their bars; none in peace.
  const Bounds* Fight() const { return m_InFight ? &m_Fight : nullptr; }

 private:
  float ReachAbove(Vector2 reach) const { return reach.y * (1 - 2 * m_Hud); }
  float ReachBelow(Vector2 reach) const { return reach.y * (1 - 2 * m_Thumbs); }
  void Stand(const MyPlayer& she);
  float RoadBelow(float from) const;
  void MeetFoes();
  void Gather(const MyPlayer& she);

  std::vector<Ref<Monster>> m_Foes;
  bool m_InFight = false;
  Bounds m_Fight;  // around her and as many of her enemies as one picture can hold
  float m_Wider = 0;
  float m_Hud = 0;       // the part of the picture's height that it covers, from above
  float m_Thumbs = 0;    // the part of the picture's height that they cover, from below
  float m_Floor = 0;     // the height that she last stood, hung or climbed at
  float m_Dip = 0;       // how far the road leads down from there
  float m_Head = 0;      // how high the picture reaches at the least
  float m_InTheAir = 0;  // seconds
};
