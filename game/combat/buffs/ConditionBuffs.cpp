#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/states/hit/ActionStateStun.h"
#include "game/combat/BuffSystem.h"
#include "game/combat/buffs/ModifierBuff.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"

// Buffs that change how a fighter behaves.

namespace {

using enum EBuffType;

constexpr float ComingRound = 0.3f;  // the last seconds of a stun
constexpr float RageSpeed = 2;       // added
constexpr float LastStand = 0.16f;   // of its HP: below that, rage doesn't pass any more
constexpr float ForEver = 9999;

Monster& AsMonster(Character& owner) {
  auto* monster = dynamic_cast<Monster*>(&owner);
  if (!monster) throw std::runtime_error("only a monster can have this");
  return *monster;
}

/// A monster's mind stands still, and it takes blows by its class for stuns.
class BuffStun : public BaseBuff {
 public:
  explicit BuffStun(Character& owner)
      : BaseBuff(owner, Stun, BuffID::Stun), m_Monster(dynamic_cast<Monster*>(&owner)) {}

  void onRequest() override {
    const auto* parm = m_Monster ? m_Monster->ParmAs<MonsterParam>() : nullptr;
    if (parm) {
      m_Monster->AI()->Hold(true, ::Owner(m_Monster->Buff()));
      m_Monster->_suppressMonsterType = parm->_stunType;
    }
    State().CanBreak(!parm || parm->_monsterType != EMonsterType::ZhaoWei);
    Enter(m_deadline, Owner->CurActionState() != EActionState::hurt);
  }

  /// Whatever came between, it is stunned again for the rest of the time.
  void update(float) override {
    const EActionState state = Owner->CurActionState();
    const float remaining = m_deadline - m_timer;
    if (state != EActionState::stun && state != EActionState::hurt && remaining >= ComingRound) Enter(remaining, false);
  }

  /// One that is in the air gets its own class back when it is on its feet again. A big boss has his weight at once, or
  /// she could keep him up for ever.
  void onRemove() override {
    if (!m_Monster) return;
    m_Monster->AI()->Hold(false, ::Owner(m_Monster->Buff()));
    if (m_Monster->CurActionState() != EActionState::dead) m_Monster->AI()->restartAI();
    const bool isBoss = m_Monster->Param()._grade == EMonsterGrade::BigBOSS;
    if (isBoss || m_Monster->ActionPhysicsEx()->_IsGrounded) m_Monster->RecoverSuppressType();
  }

 private:
  ActionStateStun& State() const { return Owner->State<ActionStateStun>(EActionState::stun); }

  void Enter(float time, bool recoils) const {
    State().BeRebound(recoils);
    State().SetTime(time - ComingRound);
    Owner->ActionStateSystem().ChangeState(EActionState::stun);
  }

  const Ref<Monster> m_Monster;
};
BUFF(BuffStun);

/// Left is right.
struct BuffChaos : BaseBuff {
  explicit BuffChaos(Character& owner) : BaseBuff(owner, Chaos, 106023) {}
  void onRequest() override { Owner->IsInChaos = true; }
  void onRemove() override { Owner->IsInChaos = false; }
};
BUFF(BuffChaos);

/// Faster, and twice as easy to hurt.
struct BuffBFZRage : ModifierBuff {
  explicit BuffBFZRage(Character& owner)
      : ModifierBuff(AsMonster(owner), BFZRage, BuffID::Rage, EActorProperty::MovingSpeed,
                     EBuffPropertyOperator::plus) {}

  float Value() const override { return RageSpeed; }
  void init() override {
    if (Owner->Property()->getCurHPPercent() < LastStand) m_deadline = ForEver;
    Owner->AI()->setVariable("isRaging", true);
    ModifierBuff::init();
  }
  void onRemove() override {
    ModifierBuff::onRemove();
    Owner->AI()->setVariable("isRaging", false);
  }
};
BUFF(BuffBFZRage);

/// Blows rebound from it.
struct BuffJLDef : BaseBuff {
  explicit BuffJLDef(Character& owner) : BaseBuff(owner, JLDef, BuffID::Rebound) {}
  void init() override { Owner->ActorParm()._state = ActorState::Rebound; }
  void onRemove() override { Owner->ActorParm()._state = ActorState::Normal; }
};
BUFF(BuffJLDef);

/// Counts the light blows on a monster. When it has had enough of them it guards, as soon as it is on its feet.
class BuffReadyDef : public BaseBuff {
 public:
  explicit BuffReadyDef(Character& owner) : BaseBuff(owner, ReadyDef, BuffID::ReadyDef), m_Monster(&AsMonster(owner)) {
    m_deadline = owner.ParmAs<MonsterParam>()->defBuffTime;
    m_maxTimes = owner.ParmAs<MonsterParam>()->defBuffTimes;
  }

  void addTimes(int times) override {
    BaseBuff::addTimes(times);
    if (m_times != m_maxTimes || m_maxTimes == 0) return;
    if (m_Monster->ActionPhysicsEx()->_IsGrounded)
      m_Monster->AI()->sendEvent("Defence");
    else
      m_Monster->HitGroundFinishEvent.Add(m_Monster.Get(), &Monster::DelegateDefMsg);
  }

 private:
  const Ref<Monster> m_Monster;
};
BUFF(BuffReadyDef);

}
