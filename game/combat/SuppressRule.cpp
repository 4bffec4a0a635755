/*
 * Loads one table of rules for each class of monsters and finds the rule for a weapon and a
 * reaction.
 */
#include "game/combat/SuppressRule.h"

#include "game/core/CSVReader.h"
#include "game/tables/BaseDataMananger.h"

const SuppressRuleInfo::Rule* SuppressRuleInfo::findRule(WeaponType wt, EHurt h) const {
  // In the order of the table, so of two rules for the same pair the upper one counts.
  for (const Rule& rule : Rules)
    if (rule.wType == wt && rule.original == h) return &rule;
  return nullptr;
}

void SuppressRule::load() {
  for (const auto& [name, type] : NamesOf(ESuppressMonsterType())) {
    if (type == ESuppressMonsterType::Unknown) continue;
    // The name of the enum value is also the name of the file, so renaming one means renaming the
    // other.
    const auto text = BaseDataMananger::Instance().GetConfigByPath(fmt::format("Config/Monster/SuppressRule/{}", name));
    if (!text) continue;
    // Entered before the rows are read, so a table without rows still has an info, with no rules
    // in it.
    SuppressRuleInfo& info = SuppressRuleDic[type] = {type, {}};
    const std::string complaint = fmt::format("This Config Is Error : {}", name);
    Guard(complaint, [&] {
      CSVReader csv(*text);
      csv.SetKeyRow(1);
      csv.EachRow(complaint + ", row ",
                  [&](int row) { info.Rules.push_back(csv.GetRecord<SuppressRuleInfo::Rule>(row)); });
    });
  }
}

const SuppressRuleInfo* SuppressRule::getInfo(ESuppressMonsterType type) const {
  const auto found = SuppressRuleDic.find(type);
  return found == SuppressRuleDic.end() ? nullptr : &found->second;
}
