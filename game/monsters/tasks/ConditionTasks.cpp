/*
 * Yes-or-no questions with which behaviour trees choose what a fighter does next. Each condition
 * gives its answer in Holds, drawn from shared tree variables, from the fighter itself through
 * FighterCondition, or from the heroine and the managers; Fields names the settings it works with.
 * Some answers leave a trace: HPNumChange, HasToken and the Sight family write to their shared
 * fields, so asking them is not free of side effects, and how often they are asked can matter.
 */
#include <glm/geometric.hpp>

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/tasks/FighterTask.h"

// The questions of trees.

TREE_VARIABLE(character, Ref<Character>);

namespace {

// --- the tree's own variables

struct IsDead : TreeCondition {
  // A variable of the tree and not the fighter's own property, so the answer is only as fresh as
  // the last write to it.
  Shared<float> HP;
  void Fields(auto& f) { f("HP", HP); }
  bool Holds() override { return HP <= 0; }
};
TREE_TASK(IsDead);

struct CheckBoolValue : TreeCondition {
  Shared<bool> data;
  void Fields(auto& f) { f("data", data); }
  bool Holds() override { return data; }
};
TREE_TASK(CheckBoolValue);

// Between looks at Min and Max and ignores data2_Float; the other operators do the reverse. With
// Min 1 and Max 3, a value of 2 holds but 3 does not, since both ends are excluded. Equal is an
// exact comparison of floats.
struct CompareNum : TreeCondition {
  Shared<float> data1_Float, data2_Float;
  ECompare Operator{};
  float Min = 0, Max = 0;
  void Fields(auto& f) {
    f("data1_Float", data1_Float);
    f("data2_Float", data2_Float);
    f("Operator", Operator);
    f("Min", Min);
    f("Max", Max);
  }
  bool Holds() override { return Compare<float>(data1_Float, Operator, data2_Float, Min, Max); }
};
TREE_TASK(CompareNum);

// --- the fighter

struct IsGrounded : FighterCondition {
  bool Holds() override { return Grounded(); }
};
TREE_TASK(IsGrounded);

struct CheckState : FighterCondition {
  EActionState m_curState{};
  void Fields(auto& f) { f("m_curState", m_curState); }
  bool Holds() override { return In(m_curState); }
};
TREE_TASK(CheckState);

/// Its HP as a part of the whole.
struct HPState : FighterCondition {
  float HP = 0, m_Min = 0, m_Max = 0;
  ECompare m_sign{};
  void Fields(auto& f) {
    f("HP", HP);
    f("m_Min", m_Min);
    f("m_Max", m_Max);
    f("m_sign", m_sign);
  }
  // HP serves the first three signs, m_Min and m_Max serve Between; all three must be in the unit
  // that getCurHPPercent returns.
  bool Holds() override { return Compare(Me().Property()->getCurHPPercent(), m_sign, HP, m_Min, m_Max); }
};
TREE_TASK(HPState);

/// It has lost a segment of its HP since this was last asked.
struct HPNumChange : FighterCondition {
  Shared<int> HPNum;
  void Fields(auto& f) { f("HPNum", HPNum); }
  bool Holds() override {
    // The new number is stored at every ask, whichever way it went, so a loss is reported once:
    // going from 3 to 1 holds, and asking again at 1 does not. A gain from 1 to 2 answers no but
    // raises the mark, so falling back to 1 holds again.
    const int before = HPNum;
    HPNum = Me().Property()->getCurHPNumber();
    return HPNum < before;
  }
};
TREE_TASK(HPNumChange);

// --- the fight

struct IsInFight : TreeCondition {
  bool Holds() override { return EnemyMgr::Instance().isInFight(); }
};
TREE_TASK(IsInFight);

struct HasToken : FighterCondition {
  Shared<bool> hasToken;
  void Fields(auto& f) { f("hasToken", hasToken); }
  // Looked up once on waking. For a fighter that is no Monster it stays empty, and Holds answers
  // no without asking EnemyMgr.
  void OnWake() override { m_Monster = Self().TryGet<Monster>(); }
  // The single equals sign is intended: the answer is stored in hasToken as well as returned, so a
  // no also clears an earlier yes.
  bool Holds() override { return (hasToken = m_Monster && EnemyMgr::Instance().hasToken(*m_Monster)); }

 private:
  Ref<Monster> m_Monster;
};
TREE_TASK(HasToken);

// --- the heroine, or another target

struct MCState : FighterCondition {
  EActionState m_curState{};
  WeaponType type{};
  // While this is false, type is ignored and any weapon will do.
  bool checkWeapon = false;
  void Fields(auto& f) {
    f("m_curState", m_curState);
    f("type", type);
    f("checkWeapon", checkWeapon);
  }
  bool Holds() override {
    return Heroine().CurActionState() == m_curState && (!checkWeapon || WeaponMgr::Instance().CurWeapon() == type);
  }
};
TREE_TASK(MCState);

// With the target at x 6 and the fighter at 4, it holds if the fighter faces right. On the very
// same x the target counts as being on the left. Unlike Sight, it has no fallback to the heroine,
// so target has to be set.
struct IsFaceToTarget : FighterCondition {
  SharedCharacter target;
  void Fields(auto& f) { f("target", target); }
  bool Holds() override { return Me().FaceRight() == (target->Postion().x > Here().x); }
};
TREE_TASK(IsFaceToTarget);

struct TargetFaceToMe : IsFaceToTarget {
  // A target at 6 looks at a fighter at 4 by facing left, hence the unequal sign where the base
  // has an equal one.
  bool Holds() override { return target->FaceRight() != (target->Postion().x > Here().x); }
};
TREE_TASK(TargetFaceToMe);

/// Time for a counter: she is in this state, with this weapon, and if it matters, turned toward the monster.
struct MonsterCounter : MCState {
  SharedCharacter target;
  bool checkFace = false, checkATKChange = false;
  Shared<bool> ATKChangeValue;
  // Fields below leaves checkWeapon out, so a tree cannot switch the weapon check off.
  MonsterCounter() { checkWeapon = true; }
  void Fields(auto& f) {
    f("target", target);
    f("m_curState", m_curState);
    f("type", type);
    f("checkFace", checkFace);
    f("checkATKChange", checkATKChange);
    f("ATKChangeValue", ATKChangeValue);
  }
  // The target is touched only with checkFace, and ATKChangeValue counts only with checkATKChange.
  bool Holds() override {
    return MCState::Holds() && (!checkATKChange || ATKChangeValue) &&
           (!checkFace || target->FaceRight() != (target->Postion().x > Here().x));
  }
};
TREE_TASK(MonsterCounter);

/// Without a target, they look for the heroine.
struct Sight : FighterCondition {
  SharedTransform target;
  Vector2 Gap() {
    // The fallback is stored, so later asks keep the heroine as the target.
    if (!target) target = &Heroine().Self();
    return glm::abs(Vector2(target->Position()) - Here());
  }
};

struct WithinSightY : Sight {
  float distance = 0;
  void Fields(auto& f) {
    f("distance", distance);
    f("target", target);
  }
  // Replaces whatever target the tree gave, so the height is measured to the heroine.
  void OnStart() override { target = &Heroine().Self(); }
  bool Holds() override { return Gap().y < distance; }
};
TREE_TASK(WithinSightY);

enum class ERange { SightRange, AttackRange, GuardRange, CustomRange };
ENUM_NAMES(ERange, SightRange, AttackRange, GuardRange, CustomRange)
TREE_VARIABLE(range, ERange);
using SharedRangeEnum = Shared<ERange>;

/// Sight and a custom range are circles; the ranges of attack and guard are as high as "AttackRangeY".
struct WithinSight : Sight {
  Shared<float> Distance;
  SharedRangeEnum range;
  float height = 0;
  void Fields(auto& f) {
    f("Distance", Distance);
    f("target", target);
    f("range", range);
    f("height", height);
  }
  bool Holds() override {
    const Vector2 gap = Gap();
    // The custom range uses the task's own Distance, the others use variables of the tree. Gaps of
    // 3 and 4 make a length of 5, which is outside a Distance of 5.
    if (range == ERange::CustomRange) return glm::length(gap) < Distance;
    // once one has seen her, all have; and who is sent into a fight is sent to her
    if (range == ERange::SightRange)
      return EnemyMgr::Instance().getAmount() > 0 || Self().Get<Monster>().Param()._joinsFight ||
             glm::length(gap) < Tree().Get<float>("SightRange");
    // Climbing rules out the attack alone; the guard range can still hold.
    if (range == ERange::AttackRange && In(EActionState::climbing)) return false;
    height = Tree().Get<float>("AttackRangeY");
    // Both axes have to pass: with "AttackRangeX" 2 and "AttackRangeY" 1, the heroine as target is
    // in reach at 1.5 aside and 0.5 up, but not at 1.5 aside and 1 up.
    return gap.x < Tree().Get<float>(range == ERange::AttackRange ? "AttackRangeX" : "GuardRange") &&
           std::abs(Here().y - Heroine().Postion().y) < height;
  }
};
TREE_TASK(WithinSight);

}
