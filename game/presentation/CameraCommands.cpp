/*
 * Turns script calls into camera, fighter and pad actions. Each function reads its arguments by
 * position, checks the times where it takes a way or a wait, and hands the work to CameraMgr, to
 * the calling fighter or to the pad input. The table at the end ties the script names to the
 * functions when the program starts, so the names and the argument order are what scripts rely on.
 * s_View is the one state kept here: it remembers that a script has sent the view away from the
 * heroine.
 */
#include "game/actors/Character.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/AutoCam.h"
#include "game/presentation/CameraMgr.h"
#include "game/presentation/PossibleTimes.h"
#include "game/script/ScriptLock.h"
#include "game/script/ScriptMgr.h"

// How scripts direct the camera, and what shakes: the view, a fighter, the pad.

namespace {

CameraMgr& Cameras() { return CameraMgr::Instance(); }

// --- zoom

/// With four arguments it stays for a while and goes back.
void Scale(const ScriptParams& param) {
  // The scale comes first here, yet ScaleAutoRestore takes the time first.
  const float scale = param.Float(0), time = param.Float(1);
  // Written as a negation so that a NaN is refused along with zero and negative numbers.
  if (!(scale > 0)) return Log::Error("there is no zoom of {}", scale);
  if (param.Count() > 2) {
    const float delayTime = param.Float(2), restoreTime = param.Float(3);
    if (PossibleTimes({time, delayTime, restoreTime})) Cameras().ScaleAutoRestore(time, scale, delayTime, restoreTime);
  } else if (PossibleTimes({time})) {
    Cameras().SetCameraScale(scale, time);
  }
}

void RecoverScale(const ScriptParams&) { Cameras().RecoverScale(); }

/// Kept elsewhere. What a removed script has left there comes back to her.
ScriptLock s_View([](bool on) {
  // Only the release does something; taking the lock just notes it, for the move itself stops the
  // following.
  if (!on) Cameras().RecoverFollowMC();
});
void Recover(const ScriptParams&) {
  // Releases the lock as well, so that it doesn't stay taken after RecoverAll has already brought
  // the view back.
  s_View.Set(false);
  Cameras().RecoverAll();
}

// --- where it looks

/// Left, right, top, bottom.
void RestrictRect(const ScriptParams& param) {
  // The corners are made from mixed arguments: 10, 50, 8, -2 give the upper left (10, 8) and the
  // lower right (50, -2).
  Cameras().SetCameraLimit({param.Float(0), param.Float(2)}, {param.Float(1), param.Float(3)});
}

void Lock(const ScriptParams& param) {
  // While locked, the camera takes its target's place at once and doesn't glide after it.
  if (const float time = param.Float(0); PossibleTimes({time})) Cameras().CameraLock(time);
}

void Smooth(const ScriptParams& param) { Cameras().IsSmooth(param.Bool(0)); }

/// There and back again; the way is told from where it is.
void Move(const ScriptParams& param) {
  // From (100, 2), a way of 5, -1 leads to (105, 1). The way back ends at the target's place by
  // then, not at the start.
  const Vector3 way(param.Float(0), param.Float(1), 0);
  const float time = param.Float(2), delayTime = param.Float(3), restoreTime = param.Float(4);
  if (const AutoCam* rig = Cameras().AutoCamera(); rig && PossibleTimes({time, delayTime, restoreTime}))
    Cameras().MoveAutoRestore(rig->Self().Position() + way, time, delayTime, restoreTime);
}

void Rotate(const ScriptParams& param) {
  const float offset = param.Float(0), time = param.Float(1), delayTime = param.Float(2), restoreTime = param.Float(3);
  // The turn back ends at 0, and the camera goes on following meanwhile.
  if (PossibleTimes({time, delayTime, restoreTime})) Cameras().RotateAutoRestore(offset, time, delayTime, restoreTime);
}

/// Stays there until the script calls it back.
bool MoveToTarget(const ScriptCaller&, const ScriptParams& param) {
  const auto* actor = ActorObjectMgr::Instance().Get<Actor>(param.Long(0));
  const float time = param.Float(1);
  // Answers false without such an actor, but true when only the time was refused. In both cases
  // the lock isn't taken.
  if (!actor || !PossibleTimes({time})) return actor;
  s_View.Set(true);
  Cameras().MoveTo(actor->Postion(), time);
  return true;
}

bool FollowMC(const ScriptCaller&, const ScriptParams&) {
  // The camera is reached only through the lock's release here.
  s_View.Set(false);
  return false;
}

// --- shaking

void Shake(const ScriptParams& param) {
  // Any other number of arguments is passed over silently.
  if (param.Count() == 4) Cameras().Shake(param.Float(0), param.Int(1), param.Float(2), param.Float(3));
}

void ShakeBySwing(const ScriptParams& param) {
  Cameras().ShakeWiggle(param.Float(0), param.Int(1), param.Float(2), param.Float(3));
}

bool ActorShake(const ScriptCaller& caller, const ScriptParams& param) {
  const float amplitude = param.Float(0), time = param.Float(1);
  const int times = param.Int(2);
  // The count comes last here, unlike in Shake. A caller that is no Character shakes nothing, and
  // the answer is still true.
  if (auto* who = caller.As<Character>()) who->ShakeAni(amplitude, time, times);
  return true;
}

/// The pad's left motor, its right one or, without a last argument, both.
int Motor(const ScriptParams& param, size_t side) {
  // side is the index of the optional last argument, so the count must be exactly one more. For
  // JoystickShake that is index 4: five arguments choose a motor, four give 2 for both.
  if (param.Count() != side + 1) return 2;
  return param.Bool(side) ? 1 : 0;
}

void JoystickShake(const ScriptParams& param) {
  CheckKeyboardInput::Instance().ShakingHandle(Motor(param, 4), param.Float(0), param.Float(1), param.Float(2),
                                               param.Float(3));
}

void JoystickShakeKeep(const ScriptParams& param) {
  CheckKeyboardInput::Instance().ShakingKeep(Motor(param, 3), param.Float(0), param.Float(1), param.Float(2));
}

void RemoveJoystickShake(const ScriptParams&) { CheckKeyboardInput::Instance().RemoveJoystickShake(); }

// Functions that return nothing go through Now; those that answer a bool are entered as they are.
// cameraScale and cameraScaleHold run the same function.
const bool cameraCommandsRegistered = ScriptMgr::Register({{"cameraScale", Now<Scale>},
                                                           {"cameraScaleHold", Now<Scale>},
                                                           {"cameraRecoverScale", Now<RecoverScale>},
                                                           {"cameraRecover", Now<Recover>},
                                                           {"setRestrictRect", Now<RestrictRect>},
                                                           {"cameraLock", Now<Lock>},
                                                           {"cameraSmooth", Now<Smooth>},
                                                           {"cameraMove", Now<Move>},
                                                           {"cameraRotate", Now<Rotate>},
                                                           {"cameraMoveToTarget", MoveToTarget},
                                                           {"cameraFollowMC", FollowMC},
                                                           {"cameraShake", Now<Shake>},
                                                           {"cameraShakeBySwing", Now<ShakeBySwing>},
                                                           {"actorShake", ActorShake},
                                                           {"joystickShake", Now<JoystickShake>},
                                                           {"joystickShakeKeep", Now<JoystickShakeKeep>},
                                                           {"removeJoystickShake", Now<RemoveJoystickShake>}});

}
