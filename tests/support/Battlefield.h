#pragma once
#include <gmock/gmock.h>

#include <functional>

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "tests/support/TestGame.h"

/// The heroine in a place of the test's own, for monsters to be let loose in. An error in the log fails the test.
class Battlefield : public testing::Test {
 protected:
  static constexpr const char* Plain =
      R"(<object name="Plain" layer="Floor"><EdgeCollider points="-40,0 40,0"/></object>)";

  /// Begins a game in a place with these colliders and these further children; she stands at 0,0.
  void Begin(const std::string& ground = Plain, const std::string& children = "");
  /// Lets her down there, and waits until she stands.
  void Put(Vector2 place);
  /// A monster that has started. It looks her way.
  Monster& Spawn(int id, Vector2 place, const std::string& kind = "QJSwordman");
  /// One with this tree in place of its own.
  Monster& SpawnThinking(int id, Vector2 place, const std::string& tasks);

  /// Runs frames until this holds; false when it doesn't within so many seconds.
  bool Until(float seconds, const std::function<bool()>& holds);
  static bool Script(std::string_view line, Component* caller = nullptr);

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static EnemyMgr& Enemies() { return EnemyMgr::Instance(); }
  static float HP(const Character& who) { return who.Property()->getCurHP(); }

  void TearDown() override { EXPECT_THAT(m_Game.m_Errors, testing::IsEmpty()); }

  TestGame m_Game{EGameState_Exit};
  int m_Trees = 0;
};
