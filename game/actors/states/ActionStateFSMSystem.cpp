#include "game/actors/states/ActionStateFSMSystem.h"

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

void ActionStateFSMSystem::InitStateMap() {
  auto add = [this]<class... T>() { (RegState(std::make_shared<T>(*this)), ...); };
  add.operator()<ActionStateStand, ActionStateMove, ActionStateAttack, ActionStateHurt, ActionStateDie, ActionStateJump,
                 ActionStateRoll, ActionStatePlayerRoll, ActionStateStun, ActionStateDefence, ActionStateChangeWeapon,
                 ActionStateAttackSky, ActionStateFall, ActionStatePlayerMove, ActionStatePlayerJump,
                 ActionStatePlayerAttack, ActionStateGrap, ActionStateBeGraped, ActionStateTow, ActionStateSwing,
                 ActionStateClimbing, ActionStateDrag, ActionStateClimbingWall, ActionStatePlayAni,
                 ActionStateMonsterDefence, ActionStateHealUp, ActionStatePlayerInteract, ActionStatePlayerBlock>();
}

bool ActionStateFSMSystem::ChangeState(EActionState id) {
  const bool granted = BaseFSMSystem::ChangeState(id);
  if (id == EActionState::dead) m_OwesDeath = !granted && CurState()->StateID() != EActionState::dead;
  return granted;
}

void ActionStateFSMSystem::Update() {
  if (CurState() && CurState()->ISFinished()) ChangeState(m_OwesDeath ? EActionState::dead : EActionState::stand);
  BaseFSMSystem::Update();
}
