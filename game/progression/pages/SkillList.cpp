#include "game/progression/pages/SkillList.h"

namespace {

constexpr const char *OnGround = "Skill_OnGround", *InAir = "Skill_InAir";

constexpr SkillInfo DualBlade[] = {
    {"Double_JJJJJ", OnGround, "Skill_DB_1_Text"}, {"Double_DDJ", OnGround, "Skill_DB_2_Text"},
    {"Double_SDJ_1", OnGround, "Skill_DB_3_Text"}, {"Double_SDJ_2", OnGround, "Skill_DB_4_Text"},
    {"Double_SDJ_3", OnGround, "Skill_DB_5_Text"}, {"Double_WJ", OnGround, "Skill_DB_6_Text"},
    {"Double_Sky_JJJJ", InAir, "Skill_DB_7_Text"},
};

constexpr SkillInfo GreatSword[] = {
    {"Great_KKKKK", OnGround, "Skill_GS_1_Text"}, {"Great_SSK", OnGround, "Skill_GS_2_Text"},
    {"Great_SDK", OnGround, "Skill_GS_3_Text"},   {"Great_DDK", OnGround, "Skill_GS_4_Text"},
    {"Great_ADSK", OnGround, "Skill_GS_5_Text"},  {"Great_WK", OnGround, "Skill_GS_6_Text"},
    {"Great_Sky_K", InAir, "Skill_GS_7_Text"},
};

constexpr SkillInfo LongBow[] = {
    {"Bow_LLL", OnGround, "Skill_LB_1_Text"}, {"Bow_SDL", OnGround, "Skill_LB_2_Text"},
    {"Bow_Sky_L", InAir, "Skill_LB_3_Text"},  {"Bow_Sky_SL", InAir, "Skill_LB_4_Text"},
    {"Bow_SSL", OnGround, "Skill_LB_5_Text"},
};

}

std::span<const SkillInfo> SkillsOf(WeaponType weapon) {
  if (weapon == WeaponType::GreatSword) return GreatSword;
  if (weapon == WeaponType::LongBow) return LongBow;
  return DualBlade;
}
