/*
 * Lists the kinds of monsters once, in a macro that feeds both the enum and ENUM_NAMES, so that a
 * new kind can't be added to one and forgotten in the other.
 */
#pragma once
#include "engine/base/Enum.h"

/// The kinds of monsters. A new one goes last, but before "end".
#define MONSTER_TYPES                                                                                            \
  unknown, QJSwordman, QJSwordmanOne, QJHalberd, QJHalberdOne, QJShieldMan, QJShieldManOne, QJWuZ, QJShenZ,      \
      QJBigHalberd, QJBigHalberdOne, QJBigShieldMan, QJBigShenZ, Swordsman, SwordsmanWhite, QJCrossbowMan,       \
      QJCrossbowManWuZ, QJCrossbowManOne, Wandering, ZhaoWei, Rebel, JianLi, BaiFuZhang, WoodMonster, FallStone, \
      QJBigSwordman, PuppetExp, PuppetBig, ZhongLiNan, SummonSoul, HealSoul, QJSwordman_NPC, QJHalberd_NPC,      \
      QJShieldMan_NPC, QJWuZ_NPC, QJShenZ_NPC, QJBigHalberd_NPC, QJBigShieldMan_NPC, QJBigShenZ_NPC,             \
      QJCrossbowMan_NPC, QJCrossbowManWuZ_NPC, QJCrossbowManOne_NPC, QJBigSwordman_NPC, BJ_NPC, ZhangGui_NPC,    \
      DianXiaoEr_NPC, LT_NPC, LTLW_NPC, OYL_NPC, QH_NPC, LW_NPC, FLW_NPC, YC_NPC, LQ_NPC, LTT_NPC, FXL_NPC,      \
      SZSwordman, SZHalberd, SZCrossbowMan, SZBigHalberd, SZShieldMan, end
// unknown is 0 and QJSwordman 1, without gaps, so "end" equals the number of kinds before it.
// EnemyMgr sizes its token array by it and uses the kind as the index.
enum class EMonsterType : int { MONSTER_TYPES };
ENUM_NAMES(EMonsterType, MONSTER_TYPES)
