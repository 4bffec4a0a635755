#include "engine/scene/Time.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/monsters/Ways.h"
#include "game/monsters/tasks/FighterTask.h"

namespace {

constexpr float TooClose = 2, TooFar = 3.5f;  // to the one ahead
constexpr float NearHer = 5;
constexpr float TIME_BACKAWAY = 0.3f, TIME_KEEPDISTANCE = 0.5f, TIME_WAIT = 0.5f;
constexpr float JumpedOver = 0.3f;  // she was so much higher as she changed sides
constexpr float LedgeSteps = 15;    // fixed steps, as a length: so far behind it there must be ground
constexpr float LedgeProbeRise = 0.8f, LedgeProbeDepth = 1.5f;
constexpr int RareSneer = 20;  // of a hundred

/// One of a crowd, waiting for its turn: the first stops some way from her, and those of its kind behind it keep their
/// distances, follow and jeer. It never ends by itself.
class MoveNormal : public FighterTask {
 public:
  float monsterDis = 2.5f;  // at which it follows
  void Fields(auto& f) { f("monsterDis", monsterDis); }

  void OnStart() override {
    m_state = EState::unknow;
    time = m_time = 0;
  }

  TreeStatus OnTick() override {
    if ((m_state == EState::keepDis || m_state == EState::backaway) && IsLedgeBehind()) Halt(EState::wait);
    switch (m_state) {
      case EState::unknow:
        Detect();
        WatchHerJump();
        Me().MoveOver();
        break;
      case EState::keepDis:
        m_time += Time::Delta();
        if (targetObj && Grounded()) StepBack(Here().x >= targetObj->Postion().x, TIME_KEEPDISTANCE);
        break;
      case EState::wait:
        if ((time += Time::Delta()) >= TIME_WAIT) {
          m_state = EState::follow;
          time = 0;
        }
        WatchHerJump();
        break;
      case EState::follow:
        if (!targetObj)
          Halt(EState::unknow);
        else
          Approach(*targetObj, monsterDis);
        WatchHerJump();
        break;
      case EState::backaway:
        m_time += Time::Delta();
        StepBack(isRight, TIME_BACKAWAY);
        break;
      case EState::closeToMC:
        Approach(Heroine(), NearHer);
        break;
      case EState::sneer:
        if (_first) Me().PlayAni(ToolMath::ran(0, 100) < RareSneer ? "W1_sneer_1" : "W1_sneer_2", false);
        if (In(EActionState::playAni)) _first = false;
        if (Finished(EActionState::playAni)) m_state = EState::unknow;
        break;
    }
    return TreeStatus::Running;
  }

 private:
  enum class EState { keepDis, wait, follow, backaway, closeToMC, sneer, unknow };

  /// Looks for the nearest of its kind who stands before it and looks the same way.
  void Detect() {
    const bool right = Me()._behaviorData.FaceRight;
    const auto& mine = *Me().Self().Get<Monster>().ParmAs<MonsterParam>();  // nobody else has a kind
    const float x = Here().x;
    Monster* ahead = nullptr;
    float gap = INFINITY;
    for (const auto& enemy : EnemyMgr::Instance().Enemies()) {
      if (enemy.type != mine._monsterType || !enemy.monster || enemy.monster->_behaviorData.FaceRight != right)
        continue;
      const float distance = (enemy.monster->Postion().x - x) * Side(right);
      // of two on the very same spot, one has to give way
      if (distance < gap && (distance > 0 || (distance == 0 && enemy.id < mine.ID))) {
        ahead = enemy.monster.Get();
        gap = distance;
      }
    }
    if (!ahead) {
      m_state = EState::closeToMC;
      return;
    }
    targetObj = ahead;
    m_time = 0;
    _first = true;
    m_state = gap < TooClose                                                  ? EState::keepDis
              : gap > TooFar || ahead->CurActionState() == EActionState::move ? EState::wait
                                                                              : EState::sneer;
  }

  void Halt(EState next) {
    Me().MoveOver();
    m_state = next;
  }

  void Approach(const Character& whom, float distance) {
    if (!Grounded()) return;
    const float gap = whom.Postion().x - Here().x;
    if (std::abs(gap) <= distance || Ways::IsAbyss(Me(), gap > 0)) return Halt(EState::unknow);
    if (Ways::WallAhead(Me(), gap > 0)) Taunt();
    Me().Run(gap > 0);
  }

  void StepBack(bool toRight, float seconds) {
    if (m_time > seconds) return Halt(EState::unknow);
    const bool sameSpot = m_state == EState::keepDis && Here().x == targetObj->Postion().x;
    Me().BackAway(sameSpot ? !Me().FaceRight() : toRight);
  }

  bool IsLedgeBehind() const {
    const float behind = -Side(Me()._behaviorData.FaceRight) * Time::FixedDelta() * LedgeSteps;
    return !Physics::Ray(Here() + Vector2(behind, LedgeProbeRise), {0, -1}, LedgeProbeDepth, Motion().WhatIsGround) ||
           Ways::IsAbyss(Me(), behind > 0);
  }

  /// When she leaps over it, it starts back.
  void WatchHerJump() {
    const Vector2 here = Here(), before = std::exchange(m_mcPos, Heroine().Postion());
    if (before.x == 0 || (before.x > here.x) == (m_mcPos.x > here.x) || before.y - here.y <= JumpedOver) return;
    isRight = m_mcPos.x > here.x;
    m_state = EState::backaway;
    m_time = 0;
  }

  EState m_state = EState::unknow;
  Ref<Character> targetObj;  // the one ahead
  bool isRight = false;      // of the start back
  float time = 0;            // of waiting
  float m_time = 0;          // of stepping back
  Vector2 m_mcPos{0, 0};     // where it saw her last
  bool _first = false;       // the taunt has not begun
};
TREE_TASK(MoveNormal);

struct MoveNormalState : TreeCondition {
  int _state = 0;
  Shared<int> _curState;
  void Fields(auto& f) {
    f("_state", _state);
    f("_curState", _curState);
  }
  bool Holds() override { return _state == _curState; }
};
TREE_TASK(MoveNormalState);

}
