/*
 * Lets scripts question and steer a fight: HP, deaths, moves, and the state of the enemies. Each
 * handler reads its arguments by position and hands the work to the heroine, a fighter or one of
 * the managers. Handlers that take only the arguments, or a Character or Monster, are fitted to
 * the common form by Now and By in the table at the end, which registers them all by name. The
 * heroine's instance is used unchecked, so she must exist before a command that concerns her runs.
 */
#include <glm/geometric.hpp>

#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/actors/registry/ActorObjectMgr.h"
#include "game/combat/BuffSystem.h"
#include "game/core/MessageManager.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/EnemyMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/script/ScriptMgr.h"

// What scripts ask about a fight, and how they take a hand in it.

namespace {

constexpr float NearlyDead = 0.05f;                              // of her HP
constexpr Vector2 DiveView{19, 10}, DiveViewOffset{1.5f, 2.5f};  // where a dive looks for somebody to hit
constexpr float DiveSteerTime = 0.2f;

EnemyMgr& Enemies() { return EnemyMgr::Instance(); }
// A share of the full HP, as the comparison with NearlyDead shows, so a script gives its limit as
// 0.3 and not as 30.
float HerHP() { return MyPlayer::Instance()->Property()->getCurHPPercent(); }

// --- questions

bool IfMCHPState(const ScriptCaller&, const ScriptParams& param) { return HerHP() <= param.Float(0); }

bool IfObjHPState(const ScriptCaller&, const ScriptParams& param) {
  const Character* who = param.Fighter(0);
  if (!who) Log::Error("actor is null");
  // One who isn't ready answers no whatever the limit, and unlike a missing one leaves nothing in
  // the log.
  return who && who->IsReady() && who->Property()->getCurHPPercent() <= param.Float(1);
}

bool IfMCDistanceState(const ScriptCaller&, const ScriptParams& param) {
  const Actor* actor = param.AnyActor(0);
  // Depth is dropped: someone 3 across and 4 up is 5 away, which a limit of 5 still accepts. A
  // missing actor is never near.
  return actor && glm::distance(Vector2(actor->Postion()), Vector2(MyPlayer::Instance()->Postion())) <= param.Float(1);
}

/// What she does, as EActionState calls it.
bool IfMCState(const ScriptCaller&, const ScriptParams& param) {
  return MyPlayer::Instance()->CurActionState() == ToolBox::GetEnumByValue<EActionState>(param.Text(0));
}

bool IsInFight(const ScriptCaller&, const ScriptParams&) { return Enemies().isInFight(); }

bool IsEnemyDead(const ScriptCaller&, const ScriptParams& param) {
  const Character* who = Monster::Find(param.Long(0));
  // A monster that can't be found counts as dead, so a script that waits for its death still goes
  // on once the body is gone. One that is there but not yet ready counts as living.
  return !who || (who->IsReady() && who->CurActionState() == EActionState::dead);
}

bool IsEnemyNumberLess(const ScriptCaller&, const ScriptParams& param) {
  // The limit itself passes, whatever the name says: with 2, two enemies give true and three give
  // false, and 0 asks whether the group is gone. EnemyRemain compares in the same way.
  return std::ssize(Enemies().getEnemyInGroup(ToolBox::GetEnumByValue<EMonsterType>(param.Text(0)))) <= param.Int(1);
}

bool EnemyRemain(const ScriptCaller&, const ScriptParams& param) { return Enemies().getAmount() <= param.Int(0); }

bool IsInteractiveEnd(const ScriptCaller&, const ScriptParams& param) {
  using EState = InteractiveItem::EState;
  // Goes by the record that InteractMgr holds, not by the actor as IsThingBroken does. Without a
  // record the answer is no.
  const auto* record = InteractMgr::Instance().GetData(param.Int(0), param.Int(1), param.Long(2));
  return record && (EState(record->State) == EState::Active || EState(record->State) == EState::Die);
}

/// It can't be struck any more, here and now.
bool IsThingBroken(const ScriptCaller&, const ScriptParams& param) {
  using EState = InteractiveItem::EState;
  const auto* thing = ActorObjectMgr::Instance().Get<InteractiveItem>(param.Long(0));
  // One that can't be found counts as broken, the opposite of what IsInteractiveEnd makes of a
  // missing record.
  return !thing || thing->State == EState::WaitForDie || thing->State == EState::Die;
}

// --- HP, buffs and deaths

void SetHPPercent(const ScriptParams& param) {
  Character* who = param.Fighter(0);
  if (!who || !who->IsReady()) return;
  who->Property()->setCurHPPercent(param.Float(1));
  // Only her own change is announced, and the message carries the share just as the script gave
  // it.
  if (who == MyPlayer::Instance()) MessageManager::Instance().SendMsg("HPChange", {param.Float(1)});
}

/// This share of the full HP, but nothing of the last one.
void LoseHP(const ScriptParams& param) {
  Character* who = param.Fighter(0);
  if (!who || !who->IsReady()) return;
  const CharacterProperty& health = *who->Property();
  // One share is the least that is left. With 100 at most and 0.2 given, the share is 20: at 50 HP
  // the loss is 20, at 30 it is 10, and at 20 it is 0. Below that it would be negative, which the
  // test underneath keeps away from BeHit.
  const float share = health.getMaxHP() * param.Float(1), loss = std::min(share, health.getCurHP() - share);
  if (loss > 0) who->BeHit(loss, false);
}

/// Without an argument, whoever runs it: a trigger does so for those who fall into it.
bool KillCharacter(const ScriptCaller& caller, const ScriptParams& param) {
  // Only a single argument that isn't empty names a victim; an empty one, or two of them, falls
  // back to the caller.
  const bool named = param.Count() == 1 && !param.Text(0).empty();
  const Object* fallen = caller.As<Object>();
  Character* victim = named ? param.Fighter(0) : fallen ? fallen->TryGet<Character>() : nullptr;
  if (!victim || !victim->IsReady()) return true;
  // Must come before the change of state: afterwards she would already be dead and the fall would
  // not be counted. The same test keeps a second touch of the trigger from counting her again.
  if (!named && victim == MyPlayer::Instance() && victim->CurActionState() != EActionState::dead)
    StatisticMgr::Instance().SendMsg(EStatisticsType::si_wang_drop);
  victim->ActionStateSystem().ChangeState(EActionState::dead);
  return true;
}

void AddBuff(Character& who, const ScriptParams& param) { who.Buff()->addBuff(param.Int(0)); }

bool RemoveAllBuff(const ScriptCaller&, const ScriptParams&) {
  MyPlayer::Instance()->Buff()->removeAll();
  return false;
}

// --- moves

bool SetCanStandOnStep(const ScriptCaller& caller, const ScriptParams& param) {
  // A caller that is no Object, or has no Character, is passed over, and the command returns true
  // all the same.
  const Object* object = caller.As<Object>();
  if (const auto* who = object ? object->TryGet<Character>() : nullptr) {
    who->ActionPhysicsEx()->CanStandOnStep = param.Bool(0);
    who->ActionPhysicsEx()->StopCancelJumpDown();
    UtilLog::Log("CanStandOnStep == {}", param.Bool(0));
  }
  return true;
}

/// A dive that steers onto the first of the other camp who is near enough, and else goes straight down.
void AttackEnemyDown(Character& who, const ScriptParams& param) {
  const float range = param.Float(0), speed = param.Float(1);
  ActionPhysics2DEX& motion = *who.ActionPhysicsEx();
  // The first hit that fits is taken, in the order the query gives them, which need not be the
  // nearest.
  for (const Collider* hit : Physics::Box(Vector2(who.Postion()) + DiveViewOffset, DiveView)) {
    const auto* other = hit->Self().TryGet<Character>();
    if (!other || other->TheCamp == who.TheCamp) continue;
    // The sign is kept for the move and the facing: from x 10 to a target at 7 the gap is -3, so
    // with a range of 5 she or he moves 3 to the left and faces left. A gap equal to the range is
    // already too far.
    const float gap = other->Postion().x - who.Postion().x;
    if (std::abs(gap) >= range) continue;
    motion.Move(gap, DiveSteerTime);
    motion.Jump(-speed);
    return who.SetActorFace(gap > 0);
  }
  motion.AngleMove(-90, speed, who.FaceRight() ? 1.0f : -1.0f);
}

// --- the fight and its monsters

/// A fight doesn't end while a script has more to say about it.
bool MCFightState(const ScriptCaller&, const ScriptParams& param) {
  const bool fight = param.Bool(0);
  // Only an end can be dropped in this way; a start goes through at once. Nothing is stored for
  // later, so the command still ahead has to settle the matter.
  if (!fight && ScriptMgr::Instance().IsAhead("mcFightState")) return false;
  Enemies().SetInFight(fight);
  if (fight) return false;
  MyPlayer::Instance()->Property()->StopBleeding();
  // Reached only when a fight is ended, and exactly 0.05 still counts.
  if (HerHP() <= NearlyDead) StatisticMgr::Instance().SendMsg(EStatisticsType::hp5_outBattle);
  return false;
}

bool RestartBowAtk(const ScriptCaller&, const ScriptParams&) {
  Enemies().RestartBowAtk();
  return false;
}

/// It has had its turn.
void SetTokenOwner(Monster& who, const ScriptParams&) {
  // The first call is told only the monster's type, the second only its own id.
  Enemies().DelegateSetTokenStuck(who.Param()._monsterType, false);
  Enemies().DelegateSetToken(who.Param().ID);
}

// Event and variable names reach the AI as plain text, so a misspelt one isn't caught when
// compiling.
void SendMsgToAI(Monster& who, const ScriptParams& param) { who.AI()->sendEvent(param.Text(0)); }
void MonsterATKChange(Monster& who, const ScriptParams& param) { who.AI()->setVariable("ATKChange", param.Bool(0)); }

/// It has a shield again.
void MonsterRearmed(Monster& who, const ScriptParams&) {
  who.ChangeAniName();
  who.Property()->resetShieldValue();
  who.Param()._materialType = "Metal";
  who.PushByCollider(true);
}

// The table is registered while this constant is initialised, so nobody has to call anything here.
// The names are what scripts write, in mixed case as they stand; renaming one cuts off the scripts
// that use it. A new handler with the full signature goes in as it is, the shorter ones through
// Now or By.
const bool fightCommandsRegistered = ScriptMgr::Register({{"ifMCHPState", IfMCHPState},
                                                          {"ifObjHPState", IfObjHPState},
                                                          {"ifMCDistanceState", IfMCDistanceState},
                                                          {"ifMCState", IfMCState},
                                                          {"isThingBroken", IsThingBroken},
                                                          {"isInFight", IsInFight},
                                                          {"isEnemyDead", IsEnemyDead},
                                                          {"isEnemyNumberLess", IsEnemyNumberLess},
                                                          {"enemyRemain", EnemyRemain},
                                                          {"isInteractiveEnd", IsInteractiveEnd},
                                                          {"setHPPercent", Now<SetHPPercent>},
                                                          {"loseHP", Now<LoseHP>},
                                                          {"killCharacter", KillCharacter},
                                                          {"addBuff", By<Character, AddBuff>},
                                                          {"removeAllBuff", RemoveAllBuff},
                                                          {"SetCanStandOnStep", SetCanStandOnStep},
                                                          {"attackEnemyDown", By<Character, AttackEnemyDown>},
                                                          {"mcFightState", MCFightState},
                                                          {"restartBowAtk", RestartBowAtk},
                                                          {"setTokenOwner", By<Monster, SetTokenOwner>},
                                                          {"sendAIMsg", By<Monster, SendMsgToAI>},
                                                          {"monsterATKChange", By<Monster, MonsterATKChange>},
                                                          {"monsterRearmed", By<Monster, MonsterRearmed>}});

}
