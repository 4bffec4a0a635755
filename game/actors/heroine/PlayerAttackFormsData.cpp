/*
 * Reads the heroine's combo table and the skill page's table into memory, then answers lookups
 * from them. Each row type names its columns in Fields, through which CSVReader fills a record. A
 * table has to be loaded before it is asked about; a lookup that finds nothing gives null or an
 * empty list. Pointers handed out lead into the stored data, so a new load of the forms leaves the
 * old ones dangling.
 */
#include "game/actors/heroine/PlayerAttackFormsData.h"

#include <algorithm>

#include "game/core/CSVReader.h"

namespace {

/// A row of the table "AttackForms".
struct FormRow : PlayerAttackFormsData::AttackFormsData {
  // The raw cell, its parts divided by '|', until SetBaseData turns them into HadPoints.
  std::string points;
  void Fields(auto& f) {
    f("id", ID);
    f("weapon", WType);
    f("name", Name);
    f("info", Info);
    f("successInfo", SuccessInfo);
    f("gap", ConectWay);
    f("aniName", AniName);
    f("loop", Loop);
    f("trigger", TriggerType);
    f("time", Time);
    f("success", SuccessID);
    f("defeat", DefeateID);
    f("end", EndID);
    f("touchGround", GroundID);
    f("isClear", IsClear);
    f("State", mState);
    f("canTurn", CanTurn);
    f("points", points);
  }
};
/// A row of the table "SkillUIForm".
struct MoveRow : PlayerAttackFormsData::AttackUIData {
  void Fields(auto& f) {
    f("ID", ID);
    f("Weapon", WType);
    f("Name", Name);
    f("Type", Type);
    f("Info", Info);
    f("State", State);
    f("Text", Detial);
    f("XOffset", XOffset);
    f("Animation", AniName);
  }
};

// Gives the address of the first match inside the list itself, so the list has to outlive the
// result.
template <class List, class F>
auto FindIf(const List& list, F fits) {
  const auto found = std::find_if(list.begin(), list.end(), fits);
  return found == list.end() ? nullptr : &*found;
}

}

void PlayerAttackFormsData::SetBaseData(const std::string& text) {
  CSVReader csv(text);
  csv.SetKeyRow(1);
  m_AttackForms.clear();
  for (int row = 2; row < csv.MaxRow(); ++row) {
    FormRow form = csv.GetRecord<FormRow>(row);
    for (const auto point : Split(form.points, '|')) form.HadPoints.push_back(ToolBox::GetEnumByValue<Connect>(point));
    // These are the four values that a lookup compares, so a search at one point can match one
    // form at most. The weapon isn't among them.
    const auto same = [&](const AttackFormsData& other) {
      return other.Info == form.Info && other.TriggerType == form.TriggerType && other.ConectWay == form.ConectWay &&
             other.mState == form.mState;
    };
    if (FindIf(m_AttackForms, same)) {
      Log::Error("Error ID : {}", form.ID);
      throw ContentError("two attack forms have the same key");
    }
    // Only the base part is stored; the raw text of the points is cut off here.
    m_AttackForms.push_back(std::move(form));
  }
}

void PlayerAttackFormsData::SetBaseUIData(const std::string& text) {
  CSVReader csv(text);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row) {
    const MoveRow move = csv.GetRecord<MoveRow>(row);
    if (m_AttackUIForms.Contains(move.ID)) throw ContentError("two moves have the same ID");
    m_AttackUIForms[move.ID] = move;
  }
}

auto PlayerAttackFormsData::GetAttackFormsData(const std::string& info, Trigger trigger, Connect connect, State state,
                                               const std::vector<Connect>* points, bool useNone) const
    -> const AttackFormsData* {
  const auto find = [&](Connect way) {
    return FindIf(m_AttackForms, [&](const AttackFormsData& form) {
      return form.ConectWay == way && form.TriggerType == trigger && form.mState == state && form.Info == info;
    });
  };
  if (useNone)
    if (const auto* form = find(Connect::None)) return form;
  if (!points) return nullptr;
  // With connect at Atk and the points Cwp, Atk, Gap, it skips Cwp, tries Atk and then Gap. Points
  // are tried in the list's own order, and the comparison relies on the order in which Connect
  // declares its values.
  for (const Connect point : *points)
    if (point >= connect)
      if (const auto* form = find(point)) return form;
  return nullptr;
}

auto PlayerAttackFormsData::GetAttackFormsData(int id) const -> const AttackFormsData* {
  return FindIf(m_AttackForms, [id](const AttackFormsData& form) { return form.ID == id; });
}

auto PlayerAttackFormsData::GetAttackUIData(int id) const -> const AttackUIData* { return m_AttackUIForms.Find(id); }

auto PlayerAttackFormsData::GetAttackUIData(WeaponType weapon) const -> std::vector<AttackUIData> {
  std::vector<AttackUIData> moves;
  for (const auto& [id, move] : m_AttackUIForms)
    if (move.WType == weapon || move.WType == WeaponType::AW) moves.push_back(move);
  return moves;
}
