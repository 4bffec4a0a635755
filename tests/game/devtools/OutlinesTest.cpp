/*
 * Checks the developer views: coloured outlines of colliders and linked objects, the traced path
 * of a jump, and the free camera. The tests build a small place, switch the views by key or flag,
 * then look in Lines::Strokes for lines that end at positions worked out from the layout.
 * DebugView asks for a redraw before each such search, so the answer reflects the present frame.
 * The flag for developers is global and is put back when the fixture ends.
 */
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/shapes/Lines.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/ActionStateFSMSystem.h"
#include "game/core/MacroDetermine.h"
#include "game/devtools/DebugOutlines.h"
#include "game/flow/GameMain.h"
#include "game/flow/GameMgrDriver.h"
#include "game/flow/LaunchOptions.h"
#include "tests/support/PlayerTest.h"

namespace {

// Drawn compares colours exactly, so these must match the drawing code to the last digit.
constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Yellow{1, 235 / 255.0f, 4 / 255.0f, 1};

class DebugView : public PlayerTest {
 protected:
  // OpenTest outlives the fixture, so a test that sets it would otherwise change the ones that
  // follow.
  ~DebugView() override { MacroDetermine::OpenTest = false; }

  /// Whether a line of this colour begins or ends there.
  static bool Drawn(Color color, Vector2 at) {
    Lines::SetOn(Lines::On());
    GameMgrDriver::Instance().GameMain()->Self().Get<DebugOutlines>().DrawShape();
    return std::ranges::any_of(Lines::Strokes(), [&](const Lines::Stroke& line) {
      return line.color == color && std::min(glm::distance(line.from, at), glm::distance(line.to, at)) < 0.01f;
    });
  }
  static Vector2 HerCorner() { return MyPlayer::Instance()->Self().Get<BoxCollider>().WorldBounds().max; }
  static Vector3 View() { return Camera::Main()->Self().Position(); }
};

TEST_F(DebugView, TheHomeKeyShowsWhatAPlaceIsMadeOf) {
  BeginInPlay(R"(
<object name="Plank" layer="Step" position="4,3"><EdgeCollider points="0,0 2,0"/></object>
<object name="Wall" layer="Floor" position="-6,3"><EdgeCollider points="0,0 0,2"/></object>
<object name="Ball" position="-4,6" scale="2,2"><CircleCollider radius="1"/><DrawColliderCircle2D _drawColor="0,1,0,1"/></object>
<object name="Hidden" position="0,9" active="false"><BoxCollider size="2,2"/></object>
<object name="NewInteractFactory"><NewInteractFactory/>
  <object name="P" template="Things/Plate" position="5,0"><InteractBaseObject ID="201"/><RelatedObject ControlID="202"/></object>
  <object name="G" template="Things/Gate" position="8,0"><InteractBaseObject ID="202"/></object>
</object>
<object name="TriggerRoot"><TriggerRoot/>
  <object name="T" position="-8,0"><BoxCollider size="2,4"/><SceneTrigger ID="301"/></object>
  <object name="Far" position="3,1"><ScenePoint ID="401"/></object>
</object>)");
  EXPECT_FALSE(Drawn(Green, {6, 3}));
  Press({Key::Home});
  EXPECT_FALSE(Lines::On()) << "who only plays doesn't see them";
  LaunchOptions::Instance().m_Outlines = true;
  Press({Key::Home});
  // The plank starts at (4,3) and is 2 long, so it ends at (6,3). The wall rises 2 from (-6,3) to
  // (-6,5).
  EXPECT_TRUE(Drawn(Green, {6, 3}));
  EXPECT_TRUE(Drawn(Red, {-6, 5}));
  // Radius 1 at scale 2 reaches 2 to the right of x = -4.
  EXPECT_TRUE(Drawn(Green, {-2, 6}));
  // Half of the trigger's 2 by 4 box, added to (-8,0), gives the corner (-7,2).
  EXPECT_TRUE(Drawn(Blue, {-7, 2}));
  // The plate names 202 as its ControlID, so a line runs from it to the gate at (8,0).
  EXPECT_TRUE(Drawn(Yellow, {8, 0}));
  // This would be the corner of the inactive box.
  EXPECT_FALSE(Drawn(Blue, {1, 10}));

  // The view around the scene point at (3,1) reaches 9.6 sideways and 5.4 up, so its corner is
  // (12.6,6.4). It is drawn only once the pointer is near the point, here 0.3 above it.
  const Vector2 cornerOfView{3 + 9.6f, 1 + 5.4f};
  EXPECT_FALSE(Drawn(Yellow, cornerOfView));
  Point(PointerEvent::Kind::Move, Camera::Main()->WorldToPixels({3, 1.3f, 0}), 0);
  EXPECT_TRUE(Drawn(Yellow, cornerOfView));

  EXPECT_TRUE(Drawn(Green, HerCorner()));
  Press({Key::Space});
  EXPECT_TRUE(Drawn(Red, HerCorner()));

  game.Restart(EGameState_Exit);
  EXPECT_FALSE(Lines::On());
}

TEST_F(DebugView, AJumpOfAFixedHeightIsTracedAndHeldInTheAir) {
  BeginInPlay();
  MyPlayer& she = *MyPlayer::Instance();
  she.PlayerPhysics().PlayerJump1();
  game.Run(0.1f);
  const float held = she.Postion().y;
  she.PlayerPhysics().PauseByPose(0.3f);
  // Stays within the 0.3 s of the pause, so her height must not have changed yet.
  game.Run(0.25f);
  EXPECT_NEAR(she.Postion().y, held, 0.01f);
  for (int frame = 0; frame < 60; ++frame) {
    she.ActionStateSystem().CurState()->DrawPos();
    game.Frames(1);
  }

  Lines::SetOn(true);
  she.Self().Get<PathTracer>().DrawShape();
  ASSERT_EQ(Lines::Strokes().size(), 11u);
  float top = 0;
  for (const auto& line : Lines::Strokes()) top = std::max(top, line.to.y);
  EXPECT_NEAR(top, 3, 0.3f);
}

TEST_F(DebugView, TheCameraFliesOnlyForDevelopers) {
  BeginInPlay();
  Press({Key::End, Key::D}, 0.3f);
  EXPECT_GT(MyPlayer::Instance()->Postion().x, 0.5f);

  // Set before play begins again, so that the new round starts with the flag on.
  MacroDetermine::OpenTest = true;
  BeginInPlay();
  const Vector3 start = View();
  Press({Key::End});
  Press({Key::D}, 1);
  Input::Press(Key::A);  // gives way to W
  Input::Press(Key::W);
  game.Run(0.5f);
  for (const Key key : {Key::A, Key::W}) Input::Release(key);
  game.Run(1);
  // One second of D gives 8 units and half a second of W gives 4, the same speed. A was held along
  // with W and must add nothing sideways.
  EXPECT_LT(glm::distance(View(), start + Vector3(8, 4, 0)), 0.3f);
  EXPECT_NEAR(MyPlayer::Instance()->Postion().x, 0, 0.01f);

  Press({Key::End});
  EXPECT_TRUE(PlayGoesOn());
  EXPECT_LT(glm::distance(View(), start), 0.5f);
}

}
