#pragma once
#include <array>
#include <map>
#include <memory>

#include "engine/base/OrderedMap.h"
#include "game/core/Manager.h"
#include "game/progression/achievements/Achievement.h"
#include "game/progression/achievements/StatisticMgr.h"

struct AchieveSaveStr;

/// The achievements. They belong to the player, not to a slot; each slot may spend their points once.
class AchievementMgr : public GameMgrBase<AchievementMgr> {
 public:
  bool Init() override;
  void OnLate() override;
  void CleanUp() override;

  // --- for the pages
  /// The achievement of this id, or none.
  Achievement* getAchievementByID(int id) const;
  /// In the order of the table.
  std::vector<Achievement*> getAllAchievement() const;
  std::vector<Achievement*> getFinishedAchievement() const;
  /// Those that the player may know of; the one that moved last comes first.
  std::vector<Achievement*> getAllShowAchievement() const;
  int GetAllFinishIntegral() const;

  // --- counting
  /// Adds n to all that wait for this type and count at this difficulty; or to one of them, unless the id is 0.
  void checkStatisticsFinish(EStatisticsType type, int n, int achieveID);
  void addNotify(EStatisticsType st, Achievement* a);
  void removeNotify(EStatisticsType st, Achievement* a);

  // --- points
  /// She has the points of all that are done, less what the current slot has spent. That is no gain: no notice.
  void LoadIntergral();
  /// The current slot is being saved or loaded, having spent so many.
  void SaveIntergral(int spent);

  /// Has the file written: beside the game from the end of this frame on, and at the latest when the game ends.
  void Save() { m_Unsaved = true; }

 private:
  void InitConfig();
  void Load();
  void Restore(const AchieveSaveStr& save);
  void Write();

  void CheckConditionByFinishId(int id);
  void NoteFinished(int id);
  void CheckSort(int id);
  void CheckSortEnd(int id);
  void CheckFinishSort();

  OrderedMap<int, std::unique_ptr<Achievement>> m_AchievementMap;
  std::vector<int> m_FinishedAchievementList;                        // in the order of their finishing
  std::map<EStatisticsType, std::vector<Achievement*>> m_CurNotify;  // who waits for what
  std::vector<int> m_UIShowList;                                     // every id once
  std::array<int, 3> m_UseIntergral{};                               // by slot, as each was saved
  bool m_Unsaved = false;
};
