/*
 * Declares the kinds of tutorial guide, the messages that a guide can react to, and the manager
 * that takes both. Each enum is followed by ENUM_NAMES with the same entries, so a new one has to
 * go into both lists. The manager's methods pass straight to NotBuilt(), so no guide state is kept
 * here.
 */
#pragma once
#include "engine/base/Enum.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

class XmlFile;

// The values follow the position, Move being 0 and Roll 8, so a kind put in the middle shifts the
// numbers of all behind it.
enum class EGuideType {
  Move,
  MoveHold,
  Attack,
  GetGS,
  GetLB,
  SkillUI,
  SkillCombo,
  UsePotion,
  Roll,
  SSD,
  Quell,
  ChangeWeapon,
  Idea,
  Rotate,
  RotateDir,
  RotateDir_2,
  XueYin,
  DBSkill,
  GSSkill,
  None
};
ENUM_NAMES(EGuideType, Move, MoveHold, Attack, GetGS, GetLB, SkillUI, SkillCombo, UsePotion, Roll, SSD, Quell,
           ChangeWeapon, Idea, Rotate, RotateDir, RotateDir_2, XueYin, DBSkill, GSSkill, None)

enum class EGuideMsg {
  openProperty,
  changeToSkillPage,
  SkillPageCheckIn,
  changeToXueYinPage,
  enterXueYinActive,
  xueYinActiveEnd,
  changeToXueYinEquip,
  enterXueYinEquip,
  xueYinEquipEnd,
  xueYinEnd,
  DBSkill_1_End,
  DBSkill_2_End,
  DBSkill_3_End,
  GSSkill_1_End,
  GSSkill_2_End,
  GSSkill_3_End
};
ENUM_NAMES(EGuideMsg, openProperty, changeToSkillPage, SkillPageCheckIn, changeToXueYinPage, enterXueYinActive,
           xueYinActiveEnd, changeToXueYinEquip, enterXueYinEquip, xueYinEquipEnd, xueYinEnd, DBSkill_1_End,
           DBSkill_2_End, DBSkill_3_End, GSSkill_1_End, GSSkill_2_End, GSSkill_3_End)

/// The tutorial guides.
class GameGuideMgr : public GameMgrBase<GameGuideMgr> {
 public:
  /// The table "WeaponGuide". It comes before Init, which keeps what was read.
  void ReadXML(const XmlFile&) { NotBuilt(); }
  /// Tells the guides that are running what the player has done.
  void SendMessage(EGuideMsg) { NotBuilt(); }

  void Clear() { NotBuilt(); }
  void Save() { NotBuilt(); }
  void Load() { NotBuilt(); }
};
