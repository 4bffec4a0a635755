#pragma once
#include <vector>

#include "game/progression/items/ItemData.h"

/// The kind of a rune groups it on the pages; what it does stands in its row.
enum class EXueYinType {
  XY_SUCK_HP,
  XY_DOT_DAMAGE,
  XY_ACTIVE,
  XY_RETURN_HP,
  XY_CRIT_DAMAGE,
  XY_CRIT,
  XY_MAX_MANUAL,
  XY_BALANCE,
  XY_HIT_KILL,
  Max
};
ENUM_NAMES(EXueYinType, XY_SUCK_HP, XY_DOT_DAMAGE, XY_ACTIVE, XY_RETURN_HP, XY_CRIT_DAMAGE, XY_CRIT, XY_MAX_MANUAL,
           XY_BALANCE, XY_HIT_KILL, Max)

/// A row of XueYinForm: a rune. What the pages show of it stands in the item of the same id.
struct SXueYinInfo {
  int templateId = 0;
  std::string name;
  EXueYinType type{};
  EItemColor color{};
  // its modifier
  EActorProperty property{};
  EBuffPropertyOperator operation{};
  float buffValue = 0;
  // the price of activating it
  int crystalID = 0;
  int crystalNum = 0;
  int useSoul = 0;
  int upgradeID = 0;  // the next rune of its chain; 0: none
  int pos = 0;

  /// It belongs on her body, and grows by upgrades. All others belong on a weapon.
  bool IsBase() const {
    return type == EXueYinType::XY_SUCK_HP || type == EXueYinType::XY_DOT_DAMAGE || type == EXueYinType::XY_HIT_KILL;
  }
  /// The pages list it among those for weapons.
  bool IsNormal() const {
    return type == EXueYinType::XY_ACTIVE || type == EXueYinType::XY_CRIT_DAMAGE || type == EXueYinType::XY_CRIT;
  }

  void Fields(auto& f) {
    f("ID", templateId);
    f("Name", name);
    f("Type", type);
    f("Color", color);
    f("Enum", property);
    f("Operation", operation);
    f("Value", buffValue);
    f("VitalityStone1", crystalID);
    f("VitalityStoneNum", crystalNum);
    f("UseSoul", useSoul);
    f("CanUpGrade", upgradeID);
  }
};

/// All runes, in the order of their table.
class XueYinData : public BaseData {
 public:
  void ReadCSV(const std::string& detial);

  /// All zero for an unknown id.
  const SXueYinInfo& getInfo(int id) const;
  std::vector<int> GetAllID() const;
  std::vector<SXueYinInfo> GetAllData() const;
  /// Those for weapons, by tier and then by kind.
  std::vector<SXueYinInfo> GetNormalData() const;

 private:
  OrderedMap<int, SXueYinInfo> m_DataList;
};
