#include "game/progression/pages/SkillList.h"

namespace {

constexpr const char *OnGround = "地面状态", *InAir = "空中状态";

// clang-format off
constexpr SkillInfo DualBlade[] = {
    {"Double_JJJJJ", OnGround,
     "剑阁剑客所修基础招式的变体,女主角将其变为适合自身战斗习惯的双刀乱舞,施展时对目标造成威力较小但数量"
     "繁多的攻击。"},
    {"Double_DDJ", OnGround,
     "刀光流转，来去如风。此招式能够突进一段距离并对沿途敌人造成一定伤害。"},
    {"Double_SDJ_1", OnGround,
     "此招式是起手式，女主角在使用双刃时的成名技，施展时刀光阵阵威力绝伦。其一式，魂潮乃是一种放弃防守架势"
     "的招式，施展时能够对刀光所及之处的敌人造成大量伤害。"},
    {"Double_SDJ_2", OnGround,
     "一式之后追加双刀攻击即可施展，女主角在使用双刃时的成名技，施展时刀光阵阵威力绝伦其二式，魂影乃是疾步"
     "一击的突进打招瞬间越过敌人并对沿途敌人造成大量致命伤害。"},
    {"Double_SDJ_3", OnGround,
     "二式之后追加双刀攻击即可施展，女主角在使用双刃时的成名技，施展时刀光阵阵威力绝伦。其三式，魂劫乃是其"
     "三招中打招施展后对可将敌人击打为滞空状态。"},
    {"Double_WJ", OnGround,
     "借双刀上挑之力跃至空中，追击被大剑挑飞的敌人。施展此招式时，范围内处于滞空状态的敌人将受到大量伤害。"},
    {"Double_Sky_JJJJ", InAir,
     "于空中施展的伤害技巧，凭借自身灵活的身法和借力技巧，女主角能够短暂的在空中施展剑舞，虽然招式数量变少"
     "但威力却不减。"},
};

constexpr SkillInfo GreatSword[] = {
    {"Great_KKKKK", OnGround,
     "基础招式，稳固的对敌方造成连续伤害。女主角凭直觉而使用的大剑招式。"},
    {"Great_SSK", OnGround,
     "以守为攻的招式。女主角持剑蓄势，伺机而动。施展时能够格挡敌人的攻击并施以反击。"},
    {"Great_SDK", OnGround,
     "大剑武器的二段式招式的起手式，此招式蕴含开天断海之势，能够对招式范围内的敌人造成较高伤害。"},
    {"Great_DDK", OnGround,
     "大剑武器的二段式招式的第二式，施展时如山岚侵袭，此招式能够对敌人造成一定伤害并击退。"},
    {"Great_ADSK", OnGround,
     "凭借大剑自身的重量而施展的招式，此招式犹如暴风一般猛烈，能够对招式范围内的敌人造成较高伤害。"},
    {"Great_WK", OnGround,
     "施以借力技巧，将目标挑至空中。施展此招式时，范围内的敌人将被挑起至空中。"},
    {"Great_Sky_K", InAir,
     "从天而降的剑法，女主角以迅雷之势从空中向地面发动攻击。此招式能够对范围内的敌人造成中等伤害同时将敌人"
     "震飞至空中。"},
};

constexpr SkillInfo LongBow[] = {
    {"Bow_LLL", OnGround,
     "基础招式，调动数术力量射出箭矢。女主角将最后一式改进，使散逸的数术力量重新凝结，并造成散射伤害。"},
    {"Bow_SDL", OnGround,
     "借用数术力量标记目标。在标记消失前，女主角的任何弓箭招式都能引爆该标记，并使敌人眩晕。"},
    {"Bow_Sky_L", InAir,
     "女主角借力向后跳跃。相较于其他寻常步法，女主角将天象所蕴数术力量用于自身，故而此招式能更加灵活迅速的"
     "避开危险。"},
    {"Bow_Sky_SL", InAir,
     "蓄力形成的强力一击。女主角积蓄数术力量形成威力强劲的箭矢，施展后有陨落星辰之威，箭矢能够对沿途敌人造"
     "成强烈的贯穿伤害。"},
    {"Bow_SSL", OnGround,
     "女主角挽弓快速对斜上方的敌人造成连续攻击。全力激发数术使天象中所蕴力量磅礴而出，如流星赶月一般形成连"
     "绵不绝的箭矢。"},
};
// clang-format on

}

std::span<const SkillInfo> SkillsOf(WeaponType weapon) {
  if (weapon == WeaponType::GreatSword) return GreatSword;
  if (weapon == WeaponType::LongBow) return LongBow;
  return DualBlade;
}
