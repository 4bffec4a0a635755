#pragma once
#include "game/story/ideas/IdeaData.h"
#include "game/story/missions/BaseMission.h"

/// A chapter: quests that belong together, and what she can think of while they last.
struct RootMission {
  /// An entry of the quest log.
  struct SMissionIdeaShowInfo {
    std::string State;
    std::string Name;  // a key of the language tables
    int IdeaScript = 0;
    EAniamtion AniType = EAniamtion::move;
    bool isMajor = false;
  };
  /// The entries show until this quest has come as far as this state.
  struct SIdeaCutDownInfo {
    int removeID = 0;
    std::string State;
  };

  /// Whether the log of this quest shows. Without a rule for its end it never does.
  bool CheckIdeaShow(int id) const;

  int RootId = 0;
  EMissionRootType Type = EMissionRootType::unknow;
  int MinBaseId = 0;  // its quests can be accepted when this one is over,
  int MaxBaseId = 0;  // and until this one has begun; 0 is none
  std::vector<int> QuestList;
  std::map<int, std::vector<int>> SingleList;  // groups, by the PreID that they share
  EMissionState State = EMissionState::original;
  std::map<int, std::map<std::string, std::vector<SMissionIdeaShowInfo>>> IdeaDic;  // by quest, by its state
  std::map<int, SIdeaCutDownInfo> IdeaCutDownInfo;
};
