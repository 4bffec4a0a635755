#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// The achievements' file, which all slots share.
struct AchieveSaveStr {
  struct SInfo {
    int id = 0;
    int64_t count = 0;  // wide, so that one absurd number doesn't make the whole file unreadable
    int state = 0;
    void Fields(auto& f) {
      f("id", id);
      f("count", count);
      f("state", state);
    }
  };
  struct SMonsterTypeInfo {
    int id = 0;
    std::string countDetial;  // the kinds that she has killed, each followed by ";"
    void Fields(auto& f) {
      f("id", id);
      f("countDetial", countDetial);
    }
  };

  std::vector<int> m_FinishAchieveList;
  std::vector<int> m_UIShowList;
  std::vector<SInfo> m_AchieveCountList;
  std::vector<SMonsterTypeInfo> m_MonterTypeAchieveCountList;
  int Integral_0 = 0, Integral_1 = 0, Integral_2 = 0;  // the points spent in each slot
  int keepSaveFileTag = 0;

  void Fields(auto& f) {
    f("m_FinishAchieveList", m_FinishAchieveList);
    f("m_UIShowList", m_UIShowList);
    f("m_AchieveCountList", m_AchieveCountList);
    f("m_MonterTypeAchieveCountList", m_MonterTypeAchieveCountList);
    f("Integral_0", Integral_0);
    f("Integral_1", Integral_1);
    f("Integral_2", Integral_2);
    f("keepSaveFileTag", keepSaveFileTag);
  }
};
