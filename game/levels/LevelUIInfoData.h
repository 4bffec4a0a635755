#pragma once
#include <unordered_map>
#include <vector>

#include "game/core/BaseData.h"

/// What the pages say of levels: texts and pictures, and tips for the time of loading.
class LevelUIInfoData : public BaseData {
 public:
  struct SLevelUIInfo {
    std::string tag;  // "1_1": level and part; "1->2": from level to level
    std::string saveIcon;
    std::string saveShowName;  // the key of the chapter's name
    std::string posNameStr;    // the key of the place's name
    std::string loadingIcon;   // a picture; from level to level, a clip of the map
    void Fields(auto& f) {
      f("Level", tag);
      f("savePicture", saveIcon);
      f("chaptersName", saveShowName);
      f("location", posNameStr);
      f("loadingICON", loadingIcon);
    }
  };

  void ReadCSV(const std::string& detial);
  void ReadTipsCSV(const std::string& detial);

  /// The entry of this key, else that of "1->2" or "1_1".
  const SLevelUIInfo& getInfo(const std::string& key) const;
  /// The key of any of the tips.
  std::string GetLoadTips() const;

 private:
  std::unordered_map<std::string, SLevelUIInfo> m_DataList;
  std::vector<std::string> m_TipsList;
};
