#pragma once
#include <string>

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

/// Marks where a monster stands in a place. It lies right below a factory (MonsterFactory.h), which takes it away:
///
///   <object name="Watchman" position="30,6.8"><MonsterObject Type="QJSwordman" ID="1" IsFaceRight="false"/></object>
class MonsterObject : public Component {
 public:
  /// The names of character records.
  enum class MonsterType {
    Servant,
    QJSwordman,
    QJHalberd,
    QJShieldMan,
    QJWuZ,
    QJShenZ,
    QJBigHalberd,
    QJBigShieldMan,
    QJBigShenZ,
    Swordsman,
    QJCrossbowMan,
    QJCrossbowManWuZ,
    Wandering,
    QJCrossbowManOne,
    ZhaoWei,
    Rebel,
    JianLi,
    BaiFuZhang,
    WoodMonster,
    FallStone,
    QJBigSwordman,
    PuppetExp,
    PuppetBig,
    ZhongLiNan,
    SummonSoul,
    HealSoul,
    QJSwordman_NPC,
    QJHalberd_NPC,
    QJShieldMan_NPC,
    QJWuZ_NPC,
    QJShenZ_NPC,
    QJBigHalberd_NPC,
    QJBigShieldMan_NPC,
    QJBigShenZ_NPC,
    QJCrossbowMan_NPC,
    QJCrossbowManWuZ_NPC,
    QJCrossbowManOne_NPC,
    QJBigSwordman_NPC,
    BJ_NPC,
    ZhangGui_NPC,
    DianXiaoEr_NPC,
    LT_NPC,
    LTLW_NPC,
    OYL_NPC,
    QH_NPC,
    LW_NPC,
    FLW_NPC,
    YC_NPC,
    LQ_NPC,
    LTT_NPC,
    FXL_NPC,
    QJHalberdOne,
    QJBigHalberdOne,
    QJShieldManOne,
    QJSwordmanOne,
    SwordsmanWhite,
    SZSwordman,
    SZHalberd,
    SZCrossbowMan,
    SZBigHalberd,
    SZShieldMan
  };
  /// NoCreate: it is only remembered, for a script to call it by its id.
  enum class CreateType { CreateOnEnter, NoCreate };

  void Fields(auto& f) {
    f("IntoFightName", IntoFightName);
    f("IdleName", IdleName);
    f("Type", Type);
    f("Create", Create);
    f("ID", ID);
    f("SkillCD", SkillCD);
    f("IsFaceRight", IsFaceRight);
    f("IsCreate", IsCreate);
  }

  std::string IntoFightName, IdleName;  // clips; empty: the usual ones
  MonsterType Type{};
  CreateType Create{};
  int ID = 0;  // 0: one more than the highest before it
  float SkillCD = 0;
  bool IsFaceRight = false;
  bool IsCreate = false;
};
ENUM_NAMES(MonsterObject::CreateType, CreateOnEnter, NoCreate)
ENUM_NAMES(MonsterObject::MonsterType, Servant, QJSwordman, QJHalberd, QJShieldMan, QJWuZ, QJShenZ, QJBigHalberd,
           QJBigShieldMan, QJBigShenZ, Swordsman, QJCrossbowMan, QJCrossbowManWuZ, Wandering, QJCrossbowManOne, ZhaoWei,
           Rebel, JianLi, BaiFuZhang, WoodMonster, FallStone, QJBigSwordman, PuppetExp, PuppetBig, ZhongLiNan,
           SummonSoul, HealSoul, QJSwordman_NPC, QJHalberd_NPC, QJShieldMan_NPC, QJWuZ_NPC, QJShenZ_NPC,
           QJBigHalberd_NPC, QJBigShieldMan_NPC, QJBigShenZ_NPC, QJCrossbowMan_NPC, QJCrossbowManWuZ_NPC,
           QJCrossbowManOne_NPC, QJBigSwordman_NPC, BJ_NPC, ZhangGui_NPC, DianXiaoEr_NPC, LT_NPC, LTLW_NPC, OYL_NPC,
           QH_NPC, LW_NPC, FLW_NPC, YC_NPC, LQ_NPC, LTT_NPC, FXL_NPC, QJHalberdOne, QJBigHalberdOne, QJShieldManOne,
           QJSwordmanOne, SwordsmanWhite, SZSwordman, SZHalberd, SZCrossbowMan, SZBigHalberd, SZShieldMan)
