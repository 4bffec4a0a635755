#pragma once
#include <string>
#include <vector>

#include "engine/input/Keys.h"

/// One of the heroine's moves as a player enters it, from the table "MoveDemos". The tests play them all, and so does
/// whoever films them.
struct MoveDemo {
  std::string Name;   // of its film
  std::string Keys;   // names of keys, each tapped, and numbers of frames to wait; written for one who looks right
  std::string Clips;  // her attacks that come of it
  float TargetX = 0, TargetY = 0;  // where an enemy is hit by it; one above the ground has to hang there
  bool Around = false;             // it is meant to reach behind her too
  int StruckAt = 0;                // the frame in which that enemy has to strike her, or 0

  void Fields(auto& f) {
    f("Name", Name);
    f("Keys", Keys);
    f("Clips", Clips);
    f("TargetX", TargetX);
    f("TargetY", TargetY);
    f("Around", Around);
    f("StruckAt", StruckAt);
  }

  static std::vector<MoveDemo> All();
};

/// Presses keys as the column "Keys" has them, with the keyboard's first bindings. To the left, A and D change places.
class KeyPlayer {
 public:
  KeyPlayer(std::string_view keys, bool toRight);

  /// Once before each frame.
  void Step();
  bool IsOver() const { return m_Taps.empty() || m_Frame > m_Taps.back().frame + DownFrames; }

 private:
  static constexpr int DownFrames = 3, TapFrames = 5;
  struct Tap {
    int frame;
    Key key;
  };

  std::vector<Tap> m_Taps;
  int m_Frame = 0;
};
