#pragma once
#include "engine/base/Enum.h"

/// Slots keep these numbers.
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

/// What the player has done that a guide may be waiting for.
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

/// A lesson. The plain one shows its panel of the overlay, and is finished when that closes.
class GameGuide {
 public:
  explicit GameGuide(EGuideType type) : m_type(type) {}
  virtual ~GameGuide() = default;

  virtual void SetStart();
  /// With the time for which the overlay is to be read.
  void SetStart(float time);
  virtual void CheckMassage(EGuideMsg) {}
  /// It hears no more messages, and leaves nothing of its own behind, however far it has come.
  virtual void Stop();

  const EGuideType m_type;
  bool m_isFinish = false;  // played to its end, or skipped

 protected:
  /// From now on it hears the messages, each once.
  void Subscribe();
};
