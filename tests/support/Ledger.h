#pragma once
#include <gmock/gmock.h>

#include "engine/scene/files/Files.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/TestGame.h"

/// A game that only waits, with a heroine who can own things, and with tables and saves that a test may rewrite.
class LedgerTest : public testing::Test {
 protected:
  LedgerTest() { game.Frames(2); }

  /// The program is ended and started again.
  void Restart() {
    game.Restart(EGameState_Exit);
    game.Frames(2);
  }
  /// In place of the game's table, from the next start on. The rows begin with the names of the columns.
  void Table(const std::string& name, const std::string& rows) {
    game.Write("Config/" + name + ".csv", "test\n" + rows);
  }

  std::filesystem::path SaveFile(const std::string& name) const {
    Saves().Finish();
    return game.Folder() / "user/Save" / name;
  }
  /// Changes what stands in a saved file from the beginning of one text to the end of another that follows it.
  void Spoil(const std::string& name, const std::string& from, const std::string& to, const std::string& fresh) const {
    std::string text = Files::Read(SaveFile(name)).value();
    const size_t begin = text.find(from), end = text.find(to, begin);
    ASSERT_NE(end, text.npos) << from;
    Files::Write(SaveFile(name), text.replace(begin, end + to.size() - begin, fresh));
  }

  static void NewGame(int slot, GameLevel level) {
    Saves().StartNewSave(slot);
    She().setGameLevel(level);
  }
  static void Give(int id, int amount = 1) { Package().AddItem(id, amount, false); }
  static int Has(int id) { return Package().Count(id); }
  static void Report(EStatisticsType type, int n = 1) { StatisticMgr::Instance().SendMsg(type, n); }

  static MyPlayer& She() { return *MyPlayer::Instance(); }
  static CharacterPropertyData& Values() { return She().Property()->getProperty(); }
  static BaseDataMananger& Tables() { return BaseDataMananger::Instance(); }
  static GameSaveMgr& Saves() { return GameSaveMgr::Instance(); }
  static PackageMgr& Package() { return PackageMgr::Instance(); }
  static WeaponMgr& Weapons() { return WeaponMgr::Instance(); }
  static XueYinMgr& Runes() { return XueYinMgr::Instance(); }
  static AchievementMgr& Achievements() { return AchievementMgr::Instance(); }

  TestGame game{EGameState_Exit};
};
