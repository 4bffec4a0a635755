#pragma once
#include <map>
#include <vector>

#include "game/core/BaseData.h"

/// The sounds that a hit makes on flesh, metal or wood: the table "MaterialAudioData". A cell lists whole paths, of
/// which one is heard: "Auidio/SE/cut_1;Auidio/SE/cut_2|Auidio/SE/cut_3" plays the first half of the time. A critical
/// hit adds one of the column "Crit", which knows no bars.
class MaterialAudio : public BaseData {
 public:
  struct Data {
    int ID = 0;
    std::vector<std::string> Flesh, Metal, Wood, Crit;
  };

  void SetBaseData(const std::string& text) override;
  /// Empty for an unknown id.
  const Data& GetDataByID(int id) const;

 private:
  std::map<int, Data> m_MaterialList;
};
