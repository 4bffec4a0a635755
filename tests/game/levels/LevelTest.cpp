#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/LevelMgr.h"
#include "tests/support/TestGame.h"

namespace {

/// A jump on the way to the right: where it begins, and whether a second one follows at its highest point.
struct JumpAt {
  float x;
  bool twice = false;
};

/// The game, begun in a place, and a player who holds the key to the right.
class Level : public testing::Test {
 protected:
  void Begin(std::string_view place) {
    m_Game.Restart(EGameState_LogIn, {place});
    ASSERT_TRUE(m_Game.RunTo(EGameState_Loading));
    ASSERT_TRUE(m_Game.RunTo(EGameState_Run));
    m_Game.Run(2);
    ASSERT_THAT(m_Game.m_Errors, testing::IsEmpty());
  }

  /// Runs and jumps until she is there; false when she isn't after so many seconds.
  bool RunRight(float to, std::initializer_list<JumpAt> jumps, float seconds) {
    Input::Press(Key::D);
    auto jump = jumps.begin();
    bool second = false;
    for (int frame = 0; frame < int(seconds * 60) && She().x < to; ++frame) {
      const float height = She().y;
      m_Game.Frames(1);
      Input::Release(Key::Space);
      StaysInView();
      if (second && She().y < height) {
        Input::Press(Key::Space);
        second = false;
      } else if (jump != jumps.end() && She().x >= jump->x) {
        Input::Press(Key::Space);
        second = jump++->twice;
      }
    }
    Input::Release(Key::D);
    return She().x >= to;
  }

  /// The camera shows nothing outside of the place, and always her.
  void StaysInView() const {
    const Bounds view = Camera::Main()->WorldBounds(0);
    const Bounds place =
        LevelMgr::Instance().CurPartObj()->Child("SceneRoot/Collider/Edge").Get<EdgeCollider>().WorldBounds();
    ASSERT_TRUE(view.min.x > place.min.x - 0.01f && view.max.x < place.max.x + 0.01f &&
                view.min.y > place.min.y - 0.01f && view.max.y < place.max.y + 0.01f)
        << "at " << She().x;
    ASSERT_TRUE(She().x > view.min.x && She().x < view.max.x && She().y > view.min.y && She().y + 2 < view.max.y)
        << "at " << She().x << "," << She().y;
  }

  static Vector3 She() { return MyPlayer::Instance()->Postion(); }

  TestGame m_Game;
};

}

TEST_F(Level, SheRunsFromTheFordToTheGateOnTheWall) {
  ASSERT_NO_FATAL_FAILURE(Begin("--level=1"));
  m_Game.LeaveOutTheStory();
  EXPECT_TRUE(RunRight(68, {{18}, {22}, {30, true}, {49}, {52.8f}, {56}, {60.5f, true}}, 20))
      << "she came to " << She().x << "," << She().y;
  EXPECT_NEAR(She().y, 11, 0.1);
  EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty());
}
