/*
 * Holds the fixed move lists of the three weapons and hands out the one asked for as a view,
 * without copying it. The position in an array is the position in the page's list, so reordering
 * entries reorders the rows. Adding an entry is enough to get another row, because the page takes
 * its count from the span.
 */
#include "game/progression/pages/SkillList.h"

// The arrays are static, so the span stays valid after the return.
std::span<const SkillInfo> SkillsOf(WeaponType weapon) {
  using enum InputMapData::EEventFunctionType;
  constexpr auto J = Attack, K = SpeacilAttack, L = BowAttack;
  static const std::string onGround = "Skill_OnGround", inAir = "Skill_InAir";
  // The first entry reads: film Double_JJJJJ, five attacks in a row, done on the ground, named by
  // Skill_DB_1 and described by Skill_DB_1_Text.
  static const SkillInfo dualBlade[] = {
      {"Double_JJJJJ", {J, J, J, J, J}, onGround, "Skill_DB_1"},
      {"Double_DDJ", {Right, Right, J}, onGround, "Skill_DB_2"},
      {"Double_SDJ_1", {Down, Right, J}, onGround, "Skill_DB_3"},
      {"Double_SDJ_2", {Down, Right, J, J}, onGround, "Skill_DB_4"},
      {"Double_SDJ_3", {Down, Right, J, J, J}, onGround, "Skill_DB_5"},
      {"Double_WJ", {Up, J}, onGround, "Skill_DB_6"},
      {"Double_Sky_JJJJ", {Jump, J, J, J, J}, inAir, "Skill_DB_7"},
  };
  static const SkillInfo greatSword[] = {
      {"Great_KKKKK", {K, K, K, K, K}, onGround, "Skill_GS_1"},
      {"Great_SSK", {Down, K}, onGround, "Skill_GS_2"},
      {"Great_SDK", {Down, Right, K}, onGround, "Skill_GS_3"},
      {"Great_DDK", {Right, Right, K}, onGround, "Skill_GS_4"},
      {"Great_ADSK", {Left, Right, Down, K}, onGround, "Skill_GS_5"},
      {"Great_WK", {Up, K}, onGround, "Skill_GS_6"},
      {"Great_Sky_K", {Jump, K}, inAir, "Skill_GS_7"},
  };
  static const SkillInfo longBow[] = {
      {"Bow_LLL", {L, L, L}, onGround, "Skill_LB_1"}, {"Bow_SDL", {Down, Right, L}, onGround, "Skill_LB_2"},
      {"Bow_Sky_L", {Jump, L}, inAir, "Skill_LB_3"},  {"Bow_Sky_SL", {Jump, Down, L}, inAir, "Skill_LB_4"},
      {"Bow_SSL", {Down, L}, onGround, "Skill_LB_5"},
  };

  if (weapon == WeaponType::GreatSword) return greatSword;
  if (weapon == WeaponType::LongBow) return longBow;
  // Also the answer for a value that is none of the three, so the span is never empty.
  return dualBlade;
}
