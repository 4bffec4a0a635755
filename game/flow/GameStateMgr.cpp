/*
 * Registers the states of the game and gives them their shared helpers. HasTheSay lets a state
 * ignore late callbacks, while Place and Play return null for what is missing, so callers can go
 * on without it.
 */
#include "game/flow/GameStateMgr.h"

#include "game/core/SingletonMaking.h"
#include "game/flow/GameStateCG.h"
#include "game/flow/GameStateLoading.h"
#include "game/flow/GameStateLogIn.h"
#include "game/flow/GameStateRun.h"

SINGLETON(GameStateMgr);

void GameStateMgr::InitStateMap() {
  RegState(std::make_shared<GameStateCG>());
  RegState(std::make_shared<GameStateLogIn>());
  RegState(std::make_shared<GameStateLoading>());
  RegState(std::make_shared<GameStateRun>());
  RegState(std::make_shared<GameStateBase>(EGameState_Exit));  // nothing leads there
}

bool GameStateMgr::IsChangingScene() const {
  // Before there is a state this counts as Exit, so only a pending change makes the answer true.
  const EGameState state = CurState() ? CurState()->StateID() : EGameState_Exit;
  return NextState() || state == EGameState_CG || state == EGameState_Loading;
}

bool GameStateBase::HasTheSay() const {
  const auto& states = GameStateMgr::Instance();
  return states.CurState() == this && !states.NextState();
}

Object* GameStateBase::Place(const std::shared_ptr<Template>& what, std::string_view parent) {
  Object* below = Object::Find(parent);
  if (what && below) {
    Object* placed = what->Instantiate(below);
    placed->SetLocalPosition({0, 0, 0});
    return placed;
  }
  Log::Warning("there is nothing to show below {}", parent);
  return nullptr;
}

Skeleton* GameStateBase::Play(Object* object, const std::string& clip, bool loop) {
  Skeleton* skeleton = object ? object->TryGetBelow<Skeleton>() : nullptr;
  // Null also when the clip can't be played, and PlayOnce then calls back at once instead of
  // waiting for an end that never comes.
  return skeleton && skeleton->Play(clip, loop) ? skeleton : nullptr;
}
