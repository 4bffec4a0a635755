#include "game/levels/LevelMgr.h"
#include "tests/game/actors/Fighters.h"

// What the player presses, and the clips that come of it, on the game's own tables.

namespace {

class Moves : public Fighters {
 protected:
  Moves() { She().HandleControler(true, &LevelMgr::Instance()); }  // as if she had arrived in a place

  /// Presses what is written, and waits until she stands again. J, K and L attack, W, S and D are directions, ^ jumps,
  /// R rolls, > runs for a frame. A comma is 10 frames, a dot one.
  void Play(std::string_view keys) {
    She().SetPostion({0, Floating, 0});
    m_Game.Frames(40);
    m_Clips.clear();
    m_Top = 0;
    AttackType button = AttackType::None;
    for (const char key : keys) {
      if (FromText(std::string_view(&key, 1), button) && button < AttackType::D)
        She().PlayerAttack(button, Trigger::down);
      if (key == 'W' || key == 'S') She().Vertical(key == 'W');
      if (key == 'D') She().Horizontal(true);
      if (key == '^') She().Jump();
      if (key == 'R') She().Roll();
      if (key == '>') She().RightKeeping();
      Watch(key == ',' ? 10 : key == '.' || key == '>');
    }
    She().RightOver();
    Watch(200);
  }

  void Watch(int frames) {
    for (; frames > 0; --frames) {
      m_Game.Frames(1);
      m_Top = std::max(m_Top, She().Postion().y - Floating);
      const std::string& clip = She().Animation()->CurAniName();
      if (m_Clips.empty() || !m_Clips.ends_with(clip)) m_Clips += (m_Clips.empty() ? "" : " ") + clip;
    }
  }

  std::string m_Clips;
  float m_Top = 0;
};

}

TEST_F(Moves, KeysBecomeClipsAndEndWithHerStanding) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"J,J,J,.....J,.....J,,,J", "W1_atkA W1_atkB W1_atkC W1_atkD W1_atkE W1_atkA idle"},
      {"J,.K,,,.L", "W1_atkA W2_atkA W3_atkA idle"},  // weapons change within a chain
      {">>>>>>>>>>DJ", "idle2run W1_atkA idle"},
      {">>>>>>>>>>DDJ", "idle2run W1_dash idle"},
      {"SSK", "W2_guard idle"},  // where a move asks for a direction once, the second one doesn't matter
      {"SDDK", "W2_cleave idle"},
      {"DSDK", "W2_cleave idle"},  // nor does a step that was made before
      {"SDK,,K", "W2_cleave W2_gale idle"},
      {"SJ", "W1_reach idle W1_atkA idle"},  // nobody lies there
      {"^,J,.L", "jumpre jumping W1_skyA W3_skyA jumped idle"},
      {"J..R,.", "W1_atkA W1_roll_1 W1_roll_3 W1_roll_4 idle"},  // the roll waits for its window
      {"^,,R", "jumpre jumping W1_rollAir jumploop jumped idle"},
      {"R", "W1_roll_1 W1_roll_3 W1_roll_4 idle"}};
  for (const auto& [keys, clips] : cases) {
    Play(keys);
    EXPECT_EQ(m_Clips, clips) << keys;
    EXPECT_EQ(She().CurActionState(), EActionState::stand) << keys;
  }
}

TEST_F(Moves, ClipsCarryHerAsFarAsLevelsCountOn) {
  Play("^");
  EXPECT_NEAR(m_Top, 3, 0.1);
  Play("^,,.^");
  EXPECT_NEAR(m_Top, 4.5, 0.2);
  Play("WJ");
  EXPECT_NEAR(m_Top, 3, 0.15);
  Play("^,,L,,,L,,,L");
  EXPECT_LT(m_Top, 3.8) << "her leaps backwards are no way to fly";
  Play("R");
  EXPECT_NEAR(She().Postion().x, 3.2, 0.2);
}
