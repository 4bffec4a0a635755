#include "game/flow/save/GameSaveMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "tests/support/SmallPlace.h"

namespace {

/// A slot that was saved in a fight would keep that the fight has begun, and not who is in it.
class OwedSaves : public SmallPlace {
 protected:
  static void Run(std::string_view line) { ScriptMgr::Instance().RunScript(line); }
  static float SavedX() {
    const auto* slot = GameSaveMgr::Instance().getCurSave();
    return slot ? slot->Pos.x : -1000;
  }

  /// Saved at 0, then asked to save at 5 in a fight that she leaves for 10.
  void AskInAFight() {
    Begin({});
    Run("autoSave()");
    Run("mcFightState(true)");
    Put({5, 0});
    Run("autoSave()");
    Put({10, 0});
    Wait(0.5f);
    ASSERT_NEAR(SavedX(), 0, 0.1f);
  }
};

}

TEST_F(OwedSaves, HappenAfterTheFightWithAllThatCameOfIt) {
  ASSERT_NO_FATAL_FAILURE(AskInAFight());
  Run("getItem(10001,3)");
  Run("mcFightState(false)");
  m_Game.Frames(2);
  EXPECT_NEAR(SavedX(), 5, 0.1f) << "where she was to be saved";
  GameSaveMgr::Instance().LoadAll(0);
  EXPECT_NEAR(LevelMgr::Instance().m_MCSavePos.x, 5, 0.1f);
  EXPECT_EQ(PackageMgr::Instance().Count(ItemID::Coins), 3);
}

TEST_F(OwedSaves, EndWithADeathALoadOrTheWayToTheTitle) {
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"a death", [this] { Run("killCharacter(MC)"), Wait(8); }},
      {"a load", [] { GameSaveMgr::Instance().LoadAll(0); }},
      {"the title", [] { Run("backToTitle()"); }}};
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    ASSERT_NO_FATAL_FAILURE(AskInAFight());
    end();
    EnemyMgr::Instance().SetInFight(false);
    Wait(1);
    EXPECT_NEAR(SavedX(), 0, 0.1f);
  }
}
