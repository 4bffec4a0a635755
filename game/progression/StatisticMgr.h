/*
 * Names the kinds of events that can be counted and declares the manager they are reported to, one
 * at a time unless the caller gives a number. An achievement's SStatisticInfo picks its kind from
 * the same enum.
 */
#pragma once
#include "engine/base/Enum.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

// Values follow from position, not from the digits in the names: xu_zhang_1 is 0, xu_zhang_4 is 2
// and xu_zhang_3, near the end, is 43. An enumerator put in the middle shifts all those after it.
enum class EStatisticsType {
  xu_zhang_1,
  xu_zhang_2,
  xu_zhang_4,
  xu_zhang_5,
  yinju_story_end,
  xiaqiu_story_end,
  xiaqiu_story2_end,
  jinyang_story_end,
  kongyuan_story_end,
  FengDestory,
  SaveFeng,
  kill_zhao_wei,
  kill_zhao_wei_100,
  kill_jianli,
  kill_zhong_li_nan,
  zln_bossNPC,
  kill_baifuzhang,
  kill_tufei,
  level1_helper,
  si_wang_drop,
  DBSkill,
  usePotion,
  roll,
  beHit_mc,
  beHit_mc_fly,
  counterattack,
  skillcombo,
  DBhurt,
  GShurt,
  LBhurt,
  hp_percent5,
  hp5_outBattle,
  conbine_green,
  conbine_blue,
  conbine_purple,
  conbine_razortail,
  killMonster,
  killMonsterType,
  tiao_yue,
  si_wang,
  si_wang_trap,
  soul_number,
  tag,
  xu_zhang_3,
  qie_huan_wuqi
};
// Has to name the same enumerators as the enum above, so add or rename in both.
ENUM_NAMES(EStatisticsType, xu_zhang_1, xu_zhang_2, xu_zhang_4, xu_zhang_5, yinju_story_end, xiaqiu_story_end,
           xiaqiu_story2_end, jinyang_story_end, kongyuan_story_end, FengDestory, SaveFeng, kill_zhao_wei,
           kill_zhao_wei_100, kill_jianli, kill_zhong_li_nan, zln_bossNPC, kill_baifuzhang, kill_tufei, level1_helper,
           si_wang_drop, DBSkill, usePotion, roll, beHit_mc, beHit_mc_fly, counterattack, skillcombo, DBhurt, GShurt,
           LBhurt, hp_percent5, hp5_outBattle, conbine_green, conbine_blue, conbine_purple, conbine_razortail,
           killMonster, killMonsterType, tiao_yue, si_wang, si_wang_trap, soul_number, tag, xu_zhang_3, qie_huan_wuqi)

/// Counts what happens, for the achievements.
class StatisticMgr : public GameMgrBase<StatisticMgr> {
 public:
  /// One more of this kind, or as many as the number says.
  void SendMsg(EStatisticsType, int = 1) { NotBuilt(); }
};
