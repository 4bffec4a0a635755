#pragma once
#include <map>

#include "game/core/BaseData.h"

/// What a hit shows on flesh, metal or wood, and in their place when it is critical: the table "MaterialEffectData".
/// Floors and walls count as flesh. Each case has templates, which are all shown, and for skeletons a clip for each:
/// "Effect/Cut;Effect/Scraps" with "cut_1|cut_2;burst", where a bar leaves the choice to chance.
class MaterialEffectData : public BaseData {
 public:
  struct Data {
    int ID = 0;
    std::string Slot;      // of the victim, where it shows; without one, at its feet
    bool Follow = false;   // it goes with the victim
    bool IsSpine = false;  // skeletons, not particles
    std::string Flesh, FleshName, Metal, MetalName, Wood, WoodName, Crit, CritName;
    void Fields(auto& f) {
      f("ID", ID);
      f("Slot", Slot);
      f("Follow", Follow);
      f("IsSpine", IsSpine);
      f("Flesh", Flesh);
      f("AniNameFlesh", FleshName);
      f("Metal", Metal);
      f("AniNameMetal", MetalName);
      f("Wood", Wood);
      f("AniNameWood", WoodName);
      f("Crit", Crit);
      f("AniNameCrit", CritName);
    }
  };

  void SetBaseData(const std::string& text) override;
  /// Empty for an unknown id.
  const Data& GetDataByID(int id) const;

 private:
  std::map<int, Data> m_MaterialList;
};
