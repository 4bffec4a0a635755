/*
 * Decides what a fighter does and when it dies. While it lives, requests go on to the base system,
 * and a finished state is followed by stand. Once m_Death is set, only suffered states are still
 * passed on; any other request, and each Update, tries SettleDeath instead, which enters dead as
 * soon as DeathWaits allows it. Only Revive leads out of that again.
 */
#include "game/actors/states/ActionStateFSMSystem.h"

#include "engine/scene/Time.h"
#include "game/actors/Character.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/actions/ActionStateChangeWeapon.h"
#include "game/actors/states/actions/ActionStateHealUp.h"
#include "game/actors/states/actions/ActionStatePlayAni.h"
#include "game/actors/states/actions/ActionStatePlayerInteract.h"
#include "game/actors/states/air/ActionStateFall.h"
#include "game/actors/states/air/ActionStateJump.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/actors/states/air/ActionStatePlayerRoll.h"
#include "game/actors/states/air/ActionStateRoll.h"
#include "game/actors/states/attack/ActionStateAttack.h"
#include "game/actors/states/attack/ActionStateAttackSky.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/actors/states/climbing/ActionStateClimbing.h"
#include "game/actors/states/climbing/ActionStateClimbingWall.h"
#include "game/actors/states/climbing/ActionStateSwing.h"
#include "game/actors/states/guard/ActionStateDefence.h"
#include "game/actors/states/guard/ActionStateMonsterDefence.h"
#include "game/actors/states/guard/ActionStatePlayerBlock.h"
#include "game/actors/states/hit/ActionStateDie.h"
#include "game/actors/states/hit/ActionStateHurt.h"
#include "game/actors/states/hit/ActionStateStun.h"
#include "game/actors/states/hit/ActionStateTow.h"
#include "game/actors/states/holding/ActionStateBeGraped.h"
#include "game/actors/states/holding/ActionStateDrag.h"
#include "game/actors/states/holding/ActionStateGrap.h"
#include "game/actors/states/moving/ActionStateMove.h"
#include "game/actors/states/moving/ActionStatePlayerMove.h"
#include "game/actors/states/moving/ActionStateStand.h"
#include "game/combat/Victory.h"

namespace {

constexpr float LongestDying = 4;  // seconds; some never land, or are never let go

/// What happens to a fighter, rather than what it does.
bool IsSuffered(EActionState id) {
  using enum EActionState;
  // These are still passed on while a death waits, so a dying fighter can be thrown, held or
  // towed.
  return id == hurt || id == fall || id == beGraped || id == beTow;
}

}

void ActionStateFSMSystem::InitStateMap() {
  // The lambda takes the state classes as template arguments, which is why it is called through
  // operator(). It registers one object of each.
  auto add = [this]<class... T>() { (RegState(std::make_shared<T>(*this)), ...); };
  add.operator()<ActionStateStand, ActionStateMove, ActionStateAttack, ActionStateHurt, ActionStateDie, ActionStateJump,
                 ActionStateRoll, ActionStatePlayerRoll, ActionStateStun, ActionStateDefence, ActionStateChangeWeapon,
                 ActionStateAttackSky, ActionStateFall, ActionStatePlayerMove, ActionStatePlayerJump,
                 ActionStatePlayerAttack, ActionStateGrap, ActionStateBeGraped, ActionStateTow, ActionStateSwing,
                 ActionStateClimbing, ActionStateDrag, ActionStateClimbingWall, ActionStatePlayAni,
                 ActionStateMonsterDefence, ActionStateHealUp, ActionStatePlayerInteract, ActionStatePlayerBlock>();
}

bool ActionStateFSMSystem::ChangeState(EActionState id) {
  if (CurState() && CurState()->StateID() == EActionState::dead) return false;
  if (id == EActionState::dead) {
    if (!m_Death) HasLastBlow(static_cast<Character&>(*Owner()));
    // This hastens a death that was still waiting for its fall, whereas Die keeps the manner that
    // was set first.
    m_Death = Death::AtOnce;
    return SettleDeath();
  }
  if (!m_Death || IsSuffered(id)) return BaseFSMSystem::ChangeState(id);
  SettleDeath();
  // False even if the fighter has just died in the line above, because the state that was asked
  // for was not granted.
  return false;
}

void ActionStateFSMSystem::Update() {
  if (m_Death) {
    // Counted with Time::Delta and not with Elapsed, so the wait goes on while a hit-stop holds
    // the motion.
    m_Waited += Time::Delta();
    SettleDeath();
  } else if (CurState() && CurState()->ISFinished()) {
    ChangeState(EActionState::stand);
  }
  BaseFSMSystem::Update();
}

// --- the one place where a death is decided

void ActionStateFSMSystem::Die(Death how) {
  // Called for the first cause of death only, and before m_Death is set, so IsDying is still false
  // inside it.
  if (!m_Death) HasLastBlow(static_cast<Character&>(*Owner()));
  if (!m_Death) m_Death = how;
  SettleDeath();
}

bool ActionStateFSMSystem::DeathWaits() const {
  // Comes first so that it ends every kind of wait: at 4.1 seconds even a fighter that is still
  // held dies.
  if (m_Waited > LongestDying) return false;
  const EActionState state = CurState()->StateID();
  const bool busy = !CurState()->ISFinished();
  // Being held or towed delays a death of either kind, until that state is finished.
  if (busy && (state == EActionState::beGraped || state == EActionState::beTow)) return true;
  if (m_Death == Death::AtOnce) return false;
  // A death after the fall needs both: the hurt state is over and the feet are on the ground. Two
  // seconds in, with the hurt finished but still in the air, it waits on.
  return (busy && state == EActionState::hurt) || !static_cast<Character&>(*Owner()).ActionPhysicsEx()->_IsGrounded;
}

bool ActionStateFSMSystem::SettleDeath() {
  if (CurState()->StateID() == EActionState::dead || DeathWaits()) return false;
  CurState()->SetFinished(true);  // no state can refuse it
  // The base is called directly, since this class's own ChangeState would lead back into
  // SettleDeath.
  return BaseFSMSystem::ChangeState(EActionState::dead);
}

void ActionStateFSMSystem::Revive() {
  m_Death.reset();
  m_Waited = 0;
  // Finishing the state lets it be left, and the base is called because ChangeState above refuses
  // everything once the state is dead.
  CurState()->SetFinished(true);
  BaseFSMSystem::ChangeState(EActionState::stand);
}
