#include "game/combat/bullets/Bullet.h"
#include "game/combat/effects/BulletEffectBase.h"
#include "game/core/Util.h"
#include "game/script/ScriptMgr.h"

// What a hit does to bullets: it ends its own, fires new ones, sets off those that wait.

namespace {

class BtEffect_disappear : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    if (++HitDeadCollide != m_Parm.DeadCollide) return;
    hit._bullet->BombBullet();
    hit._bullet->DestroyBullet();
  }

  int HitDeadCollide = 0;
};
BULLET_EFFECT(disappear);

class BtEffect_addBullet : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    // The bullet keeps its record and its effects for as long as it keeps this.
    const auto run = [this, &hit] {
      if (m_Parm.Times <= 0) return;
      --m_Parm.Times;
      ScriptMgr::Instance().RunScript(m_Parm.Script, &hit);
    };
    switch (ToolBox::GetEnumByValue<CreateMoment>(m_Parm.Str)) {
      case CreateMoment::Hit:
        run();
        break;
      case CreateMoment::HitFall:
        hit._bullet->BombEvent = run;
        break;
      case CreateMoment::Request:
        RequestEvent = run;
        break;
    }
  }

  std::function<void()> RequestEvent;
};
BULLET_EFFECT(addBullet);

class BtEffect_triggerControl : public BulletEffectBase {
  void OnHit(AttackData& hit) override {
    if (!hit._hurtActor) return;
    for (const Ref<Bullet>& waiting : Bullet::GetControlBullet(hit._attackActorID)) {
      if (!waiting || hit._hurtActor != waiting->Victim()) continue;
      waiting->TriggerControlEffect();
      if (waiting) waiting->DestroyBullet();
    }
  }
};
BULLET_EFFECT(triggerControl);

}
