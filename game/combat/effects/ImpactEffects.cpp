/*
 * Answers a hit with a pause, a change of tempo or a script command for the camera. Each effect
 * turns its record into calls to the hit stop, the animations, the effect manager or a script, and
 * keeps nothing between hits.
 */
#include "game/actors/Actor.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/combat/HitStop.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/presentation/effects/EffectManager.h"
#include "game/script/ScriptMgr.h"

// What gives a hit its weight: time stops or stretches, and the camera is struck too.

namespace {

class BtEffect_poseHit : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    HitStop(m_Parm.Time);
    ScriptMgr::Instance().RunScript("actorShake" + m_Parm.Str, hit._hurtActor.Get());
  }
};
BULLET_EFFECT(poseHit);

class BtEffect_fastGame : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    const float time = m_Parm.P[0], delay = m_Parm.P[1], timeScale = m_Parm.P[2];
    // Either may be absent, and an actor without a skeleton is passed over. The effect manager
    // gets the same three values, so that effects and fighters change tempo alike.
    for (const Actor* actor : {hit._hurtActor.Get(), hit.Owner()})
      if (actor && actor->Animation()->Skeleton()) actor->Animation()->Fast(time, delay, timeScale);
    EffectManager::Instance().Fast(time, delay, timeScale);
  }
};
BULLET_EFFECT(fastGame);

/// Runs the script command that is called like the effect.
class CameraEffect : public BulletEffectBase {
  void OnHit(AttackData&) override { ScriptMgr::Instance().RunScript(ToText(EffectType()) + m_Parm.Str); }
};

// The derived classes are empty: each exists to register its type, whose name CameraEffect turns
// into the command.
class BtEffect_cameraShake : public CameraEffect {};
BULLET_EFFECT(cameraShake);

class BtEffect_cameraShakeBySwing : public CameraEffect {};
BULLET_EFFECT(cameraShakeBySwing);

class BtEffect_cameraScale : public CameraEffect {};
BULLET_EFFECT(cameraScale);

}
