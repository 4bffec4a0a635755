#pragma once
#include <optional>
#include <string>

#include "engine/base/Math.h"
#include "game/core/GameTimeMgr.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// The player's progress, in three slots.
class GameSaveMgr : public GameMgrBase<GameSaveMgr> {
 public:
  enum class EModule {
    SaveMgr,
    Mission,
    Time,
    Level,
    Item,
    AchieveShop,
    Idea,
    Interact,
    MC,
    XueYin,
    Literature,
    Guide,
    tag,
    SystermSet,
    Achieve,
    end
  };

  /// What the title page shows of a slot.
  struct SaveInfoStr {
    int pos = 0;
    int Soul = 0;
    int Coin = 0;
    int Lv = 0;
    int Level = 0;
    int Part = 0;
    Vector3 Pos{0, 0, 0};
    std::string GameTime;
    TrueTimeData TrueTime;
    TrueTimeData CreateTime;
    float RunTime = 0;
    int GameLevel = 0;
  };

  /// Adds a manager's record to the file that is being written.
  template <class T>
  void SaveModule(const T&, EModule) {
    NotBuilt();
  }
  /// A manager's record from the file that was loaded; none when it has no such module.
  template <class T>
  std::optional<T> LoadModule(EModule) {
    return NotBuilt(), std::nullopt;
  }

  void SaveAll() { NotBuilt(); }
  void LoadAll(int) { NotBuilt(); }
  void StartNewSave(int) { NotBuilt(); }
  void RemoveSave(int) { NotBuilt(); }
  void ResetGame() { NotBuilt(); }
  bool isHaveSaveFile() const { return false; }
  /// The summary of a slot; none when it is empty.
  const SaveInfoStr* GetSaveInfo(int) const { return nullptr; }
  const SaveInfoStr* getCurSave() const { return nullptr; }

  int KeepSaveFileTag = 1;  // 1: the stored files are of the form that this game writes
  TrueTimeData CreateTime;  // when the current game was begun
};
ENUM_NAMES(GameSaveMgr::EModule, SaveMgr, Mission, Time, Level, Item, AchieveShop, Idea, Interact, MC, XueYin,
           Literature, Guide, tag, SystermSet, Achieve, end)
