#pragma once
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/core/Singleton.h"
#include "game/core/StateMachine.h"

enum EGameState { EGameState_CG, EGameState_LogIn, EGameState_Loading, EGameState_Run, EGameState_Exit };
ENUM_NAMES(EGameState, EGameState_CG, EGameState_LogIn, EGameState_Loading, EGameState_Run, EGameState_Exit)

/// What the whole game is doing. A state ends whatever it has begun, so it can be left at any moment.
class GameStateBase : public BaseFSMState<EGameState> {
 public:
  explicit GameStateBase(EGameState id) : m_ID(id) {}
  EGameState StateID() const override { return m_ID; }

 protected:
  /// It is what the game does, and nothing else has been asked for. What arrives for it at other times is void.
  bool HasTheSay() const;
  /// A copy of the template below the object of this name, at its origin. None when one of them is missing.
  static Object* Place(const std::shared_ptr<Template>& what, std::string_view parent);
  /// Plays a clip once and calls back at its end. The game doesn't wait for what it hasn't got: when there is no such
  /// object or clip, the call comes at once.
  template <class T>
  static void PlayOnce(Object* object, const std::string& clip, T* owner, void (T::*ended)()) {
    if (Skeleton* skeleton = Play(object, clip, false))
      skeleton->m_Completed.Set(owner, ended);
    else
      (owner->*ended)();
  }
  static Skeleton* Play(Object* object, const std::string& clip, bool loop);

 private:
  EGameState m_ID;
};

/// The course of the game: opening, title, loading, play. A change that is asked for comes with the next frame.
class GameStateMgr : public BaseFSMSystem<GameStateBase, EGameState>, public Singleton<GameStateMgr> {
 public:
  bool IsIn(EGameState state) const { return CurState() && CurState()->StateID() == state; }
  /// The scene that stands is on its way out, or has not been entered yet.
  bool IsChangingScene() const;

 protected:
  int MaxStoreHistoryState() const override { return 10; }
  void InitStateMap() override;
};
