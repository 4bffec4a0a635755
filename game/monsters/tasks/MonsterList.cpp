/*
 * Collects the other living monsters for a fighter, narrows them down and lets trees ask about
 * those who remain. HasMonster_ml has to run first: it creates or refills the list and puts it
 * into a shared variable. The narrowing tasks then erase from that same object, so their effects
 * add up until the next HasMonster_ml, and HasMonsterAttack_ml and MonsterCount_ml read what is
 * left.
 */
#include "game/monsters/tasks/MonsterList.h"

#include "game/actors/registry/ActorObjectMgr.h"
#include "game/monsters/tasks/FighterTask.h"

namespace {
// The limit itself still counts as level.
constexpr float SameHeight = 1.5f;
}

// Has to come before the filters by face and front, which measure against the character remembered
// here.
void MonsterList::init(Character& character) {
  _character = &character;
  clear();
  for (const auto& [id, actor] : ActorObjectMgr::Instance().ObjDic()) {
    // The registry holds actors of other kinds too; the cast gives null for them and they are
    // passed over.
    auto* other = dynamic_cast<Monster*>(actor.Get());
    if (other && other != &character && other->IsReady() && other->CurActionState() != EActionState::dead)
      m_monsterList.push_back(other);
  }
}

// An empty reference is never level, so the filters that start with this test drop it before they
// touch it.
bool MonsterList::IsLevel(const Ref<Monster>& other) const {
  return other && std::abs(other->Postion().y - _character->Postion().y) <= SameHeight;
}

// Those at another height go whichever way is asked, so the yes and the no together need not make
// up the whole list.
void MonsterList::getMonsterBySameFace(bool sameFaceTo) {
  std::erase_if(m_monsterList, [&](const Ref<Monster>& other) {
    return !IsLevel(other) || (other->LocalScale().x == _character->LocalScale().x) != sameFaceTo;
  });
}

void MonsterList::getMonsterInFront(bool inFront) {
  // The side is +1 when facing right and asking for the front, or facing left and asking for
  // behind. Facing left at x 3 and asking for behind, one at 5 gives +2 and stays. One on the same
  // x gives 0 and stays either way.
  const float side = Side(_character->FaceRight() == inFront);
  std::erase_if(m_monsterList, [&](const Ref<Monster>& other) {
    return !IsLevel(other) || (other->Postion().x - _character->Postion().x) * side < 0;
  });
}

// False for an empty list; references that have gone empty are skipped.
bool MonsterList::isMonsterAttack() const {
  return std::ranges::any_of(m_monsterList, [](const Ref<Monster>& other) {
    return other &&
           (other->CurActionState() == EActionState::attack || other->CurActionState() == EActionState::attackSky);
  });
}

// --- the tasks that pass such a list to each other

TREE_VARIABLE(monsterList, std::shared_ptr<MonsterList>);

namespace {

template <class Base>
struct WithList : Base {
  Shared<std::shared_ptr<MonsterList>> m_monsterList;  // none before a HasMonster_ml
  void Fields(auto& f) { f("m_monsterList", m_monsterList); }
};

/// Makes the list anew. Of the four things to choose by, each that is left out means any.
struct HasMonster_ml : WithList<FighterTask> {
  ESuppressMonsterType m_sType{};
  EMonsterType m_Type{};
  EMonsterWorld m_world{};
  EMonsterGrade m_grade{};
  void Fields(auto& f) {
    WithList::Fields(f);
    f("m_sType", m_sType);
    f("m_Type", m_Type);
    f("m_world", m_world);
    f("m_grade", m_grade);
  }

  void OnStart() override {
    // An existing list is refilled in place, so tasks that share it see the new contents.
    if (!m_monsterList) m_monsterList = std::make_shared<MonsterList>();
    m_monsterList->init(Me());
    // Each filter only removes, so a monster has to pass all that are set, and their order does
    // not matter.
    if (m_Type != EMonsterType::unknown) m_monsterList->getMonsterByType(m_Type);
    if (m_world != EMonsterWorld::unknown) m_monsterList->getMonsterByWorld(m_world);
    if (m_sType != ESuppressMonsterType::Unknown) m_monsterList->getMonsterBySuppressType(m_sType);
    if (m_grade != EMonsterGrade::unknown) m_monsterList->getMonsterByGrade(m_grade);
  }
};
TREE_TASK(HasMonster_ml);

/// Narrows the list by a yes or a no; fails without one.
template <void (MonsterList::*Narrow)(bool)>
struct Narrowing : WithList<TreeTask> {
  bool m_Wanted = false;
  // The flag is the same for all, but each task gives it its own name in the tree.
  void FieldsAs(auto& f, const char* wanted) {
    WithList::Fields(f);
    f(wanted, m_Wanted);
  }
  TreeStatus OnTick() override {
    if (!m_monsterList) return TreeStatus::Failure;
    (*m_monsterList.Get().*Narrow)(m_Wanted);
    return TreeStatus::Success;
  }
};

struct GetMonsterByFaceTo_ml : Narrowing<&MonsterList::getMonsterBySameFace> {
  void Fields(auto& f) { FieldsAs(f, "m_sameFace"); }
};
TREE_TASK(GetMonsterByFaceTo_ml);

struct GetMonsterByIsFront_ml : Narrowing<&MonsterList::getMonsterInFront> {
  void Fields(auto& f) { FieldsAs(f, "m_isFront"); }
};
TREE_TASK(GetMonsterByIsFront_ml);

struct GetOfficial_ml : Narrowing<&MonsterList::getMonsterByOfficial> {
  void Fields(auto& f) { FieldsAs(f, "m_isOfficial"); }
};
TREE_TASK(GetOfficial_ml);

struct HasMonsterAttack_ml : WithList<TreeCondition> {
  // Without a list the answer is no, unlike in MonsterCount_ml.
  bool Holds() override { return m_monsterList && m_monsterList->isMonsterAttack(); }
};
TREE_TASK(HasMonsterAttack_ml);

/// Holds without a list, too.
struct MonsterCount_ml : WithList<TreeCondition> {
  int m_count = 0, m_Min = 0, m_Max = 0;
  ECompare m_sign{};
  void Fields(auto& f) {
    WithList::Fields(f);
    f("m_count", m_count);
    f("m_Min", m_Min);
    f("m_Max", m_Max);
    f("m_sign", m_sign);
  }
  bool Holds() override {
    // Between excludes both ends and ignores m_count: with m_Min 1 and m_Max 3, only a count of 2
    // holds.
    return !m_monsterList || Compare(m_monsterList->getMonsterCount(), m_sign, m_count, m_Min, m_Max);
  }
};
TREE_TASK(MonsterCount_ml);

}
