/*
 * Carries out the script lines that push, turn, protect and slow down fighters during their clips.
 * The table at the end ties each script name to a function; those wrapped in By are handed their
 * fighter, while the others find one from the arguments or the caller, or need none. Most movement
 * ends in the fighter's ActionPhysicsEx, with its facing turned into a sign for the horizontal
 * part. Where "this" comes first, it is argument 0 and the values start at 1; functions that read
 * a value from argument 0 expect lines without it. The perfect block stands apart: it works on
 * health and properties and keeps a growing bonus between calls.
 */
#include "engine/input/Keys.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/attack/ActionStatePlayerAttack.h"
#include "game/combat/HitStop.h"
#include "game/flow/GameTimeMgr.h"
#include "game/monsters/Monster.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/script/ScriptMgr.h"

// What moves and turns fighters while their clips play. Most lines stand in the clips' event tables, with "this" as
// their first argument.

namespace {

// Health given for a perfect block before any rune is looked at.
constexpr float BlockHeal = 1;
// Ten points on the scale of 0 to 100 on which the kill is rolled.
constexpr float KillChanceStep = 0.1f;

// Multiplying a forward distance or speed by this gives its sign along x.
float Side(const Character& who) { return who.FaceRight() ? 1.0f : -1.0f; }

// --- on the ground

/// 1: the way it faces; any other number: backwards.
void ActorMove(Character& who, const ScriptParams& param) {
  // For a fighter facing left, a value of 5 becomes -5 with argument 1 and +5 with argument 0.
  const float side = param.Int(1) == 1 ? Side(who) : -Side(who);
  who.ActionPhysicsEx()->Move(param.Float(2) * side, param.Float(3));
}

/// Goes where the player pressed last, whatever way it faced.
void SpecialMove(Character& who, const ScriptParams& param) {
  // With A as the last key she goes left, with D right; any other key keeps the present facing. So
  // a fighter facing right, with A pressed and a value of 4, is turned left and moves by -4.
  const float side = who.mCurKey == Key::A ? -1.0f : who.mCurKey == Key::D ? 1.0f : Side(who);
  // The turn comes from the sign of the x scale, and the same side is used for the move below, so
  // the two can't disagree. This also sets the size back to 1 on all axes.
  who.SetLocalScale({side, 1, 1});
  who.ActionPhysicsEx()->SpecialMove(side * param.Float(1), param.Float(2));
}

void AttackMove(Character& who, const ScriptParams& param) {
  // This move is handed to the attack state instead of straight to the physics, so the fighter
  // must have an ActionStatePlayerAttack.
  who.State<ActionStatePlayerAttack>(EActionState::playerAttack).HandleMove(param.Bool(1), param.Float(2));
}

void PushOther(Character& who, const ScriptParams& param) { who.PushByCollider(param.Bool(1)); }
// The flag is argument 0 here, whereas pushByCollider above reads argument 1.
void SetCanBePush(Character& who, const ScriptParams& param) { who.CanBePush = param.Bool(0); }

// --- through the air

void JumpByCurve(Character& who, const ScriptParams& param) {
  who.ActionPhysicsEx()->JumpByCurve(param.Text(1), param.Float(2), param.Float(3));
}

void PickOn(Character& who, const ScriptParams& param) {
  who.ActionPhysicsEx()->PickOn(param.Float(1), param.Float(2));
}

/// A hop backwards.
void Parabolic(Character& who, const ScriptParams& param) {
  // Facing right, the values 3 and 8 give a move of -3 and a jump of 8; facing left, the move is
  // +3.
  who.ActionPhysicsEx()->Move(param.Float(1) * -Side(who));
  who.ActionPhysicsEx()->Jump(param.Float(2));
}

/// The angle is measured downwards from the horizontal.
void AngleMove(Character& who, const ScriptParams& param) {
  // A script angle of 30 is passed on as -30. The facing goes along separately, so the angle
  // itself isn't mirrored here. The values start at argument 0.
  who.ActionPhysicsEx()->AngleMove(-param.Float(0), param.Float(1), Side(who));
}

void Duration(Character& who, const ScriptParams& param) {
  // Only PlayerPhysics2D has this; for a fighter with other physics the line does nothing, without
  // an error. The same holds for slowlyFall.
  if (auto* motion = dynamic_cast<PlayerPhysics2D*>(who.ActionPhysicsEx())) motion->Duration(param.Bool(1));
}

void SlowlyFall(Character& who, const ScriptParams& param) {
  if (auto* motion = dynamic_cast<PlayerPhysics2D*>(who.ActionPhysicsEx()))
    motion->SlowlyFall(param.Float(1), param.Bool(2));
}

void CatchEnemy(Player& who, const ScriptParams& param) { who.CatchMonster(param.Float(1)); }

/// Who reaches for nobody cuts instead, unless she has been asked for something else since.
void TtyCrab(Player& who, const ScriptParams&) {
  who.Grap();
  // Must be read after the attempt above. Only a grap state that has already finished counts as
  // empty hands; one still running, or any other state, counts as holding.
  const bool holds = who.CurActionState() != EActionState::grap || !who.ActionStateSystem().CurState()->ISFinished();
  if (!holds && !who.IsAsked()) who.PlayerAttack(AttackType::J, PlayerAttackFormsData::Trigger::down);
}

// --- where it looks

void FaceToMC(Character& who, const ScriptParams&) { who.FaceToTarget(MyPlayer::Instance()); }
// With a centre of 10, a fighter at 8 or exactly at 10 looks right and one at 12 looks left.
void FaceToCenter(Character& who, const ScriptParams& param) { who.SetActorFace(who.Postion().x <= param.Float(0)); }

bool SetFaceRight(const ScriptCaller&, const ScriptParams& param) {
  Character* who = param.Fighter(0);
  if (who) who->SetActorFace(param.Bool(1));
  // The heroine is turned like anyone else, but for "MC" the result is false, as it is when there
  // is no such fighter.
  return who && param.Text(0) != "MC";
}

/// Whoever is running isn't turned, or he would run on that way.
bool IsRunning(const Character& who) {
  // Being in the move state isn't enough: with a speed of 0 the fighter may still be turned.
  return who.CurActionState() == EActionState::playerMove && who.ActionPhysicsEx()->MoveSpeed() != 0;
}

bool FaceEachOther(const ScriptCaller&, const ScriptParams& param) {
  Character *one = param.Fighter(0), *other = param.Fighter(1);
  // The pair is gone through in both orders and each fighter is judged alone, so one who runs
  // keeps his way while the other still turns.
  for (const auto& [who, whom] : {std::pair(one, other), {other, one}})
    if (who && !IsRunning(*who)) who->FaceToTarget(whom);
  return true;
}

bool MoveHead(const ScriptCaller&, const ScriptParams& param) {
  const Character* who = param.Fighter(0);
  if (Object* head = who ? who->Head() : nullptr) {
    const Vector3 place = head->LocalPosition();
    // The height is set, not added, so repeating the line doesn't move the head further. The other
    // two coordinates keep their values.
    head->SetLocalPosition({place.x, param.Float(1), place.z});
  }
  return false;
}

// --- what it is to others

void Invincible(Character& who, const ScriptParams& param) {
  if (param.Bool(1))
    who.EnterInvincible();
  else
    who.QuitInvincible();
}

void SuperArmor(Character& who, const ScriptParams& param) { who.m_bSuperArmor = param.Bool(1); }

bool ChangeMCState(const ScriptCaller&, const ScriptParams& param) {
  // Scripts pass the bare number of a PlayerState, so renumbering that enum changes what existing
  // lines do.
  if (MyPlayer* heroine = MyPlayer::Instance()) heroine->ChangePlayerState(PlayerState(param.Int(0)));
  return false;
}

// --- what a perfect block earns her, most of it by runes

void PerfectBlock(Character& who, const ScriptParams&) {
  using enum EActorProperty;
  CharacterProperty& health = *who.Property();
  CharacterPropertyData& values = health.getProperty();
  StatisticMgr::Instance().SendMsg(EStatisticsType::counterattack);
  health.addCurHP(BlockHeal);
  // The property is a share of maximum health: 0.05 with a maximum of 200 heals 10, on top of the
  // fixed amount.
  if (values.getValue(SockHP) > 0) health.addCurHP(values.getValue(SockHP) * health.getMaxHP());
  // Goes through the script command so that the blocker owns the hit box: outline 1 for 4 frames,
  // which is 4/60 s.
  if (values.getValue(Dot_Damage) > 0) ScriptMgr::Instance().RunScript("atk_frame(this,1001101,1,4)", &who);

  // a chance to kill, which grows with each block that doesn't
  if (values.getValue(Hit_Kill) <= 0) return;
  const float bonus = values.getValue(Hit_Kill_Offset);
  // With a chance of 0.2 and a bonus of 0.1 the left side is about 30, so a roll of 20 kills and
  // one of 40 doesn't. After that miss the bonus is 0.2 and the next block is rolled against about
  // 40.
  const bool kills = (values.getValue(Hit_Kill) + bonus) * 100 > float(Random::Int(0, 100));
  // The bonus is settled before the target is looked at. A winning roll therefore uses it up even
  // when the blocked fighter is gone, inactive or a big boss.
  values.setValue(Hit_Kill_Offset, kills ? 0 : bonus + KillChanceStep);
  Character* blocked = who.ReBoundActor.Get();
  if (!kills || !blocked || !blocked->Active()) return;
  const auto* monster = blocked->ParmAs<MonsterParam>();
  // Damage equal to the whole maximum health stands for the kill. Only monsters of the BigBOSS
  // grade are spared; a blocked fighter without monster parameters isn't.
  if (!monster || monster->_grade != EMonsterGrade::BigBOSS) blocked->Suffer(blocked->Property()->getMaxHP(), true);
}

// --- how it looks and sounds

void PlayStepParticle(Character& who, const ScriptParams&) { who.PlayStepParticle(); }
void PlayStepSound(Character& who, const ScriptParams&) { who.PlayStepSound(); }

bool PlayActorColorChange(const ScriptCaller& caller, const ScriptParams& param) {
  // Asks the caller for an Actor rather than a Character, so the line isn't limited to fighters.
  // Its own values start at argument 0.
  if (const auto* who = caller.As<Actor>()) who->Animation()->StartColorChange(param.Text(0), param.Float(1));
  return true;
}

// --- the weight of a hit

bool PoseGame(const ScriptCaller&, const ScriptParams& param) {
  HitStop(param.Float(0));
  return false;
}

bool SlowMotion(const ScriptCaller&, const ScriptParams& param) {
  GameTimeMgr::Instance().SlowMotion(param.Float(0), param.Float(1), 0);
  return false;
}

// The strings are what event tables refer to, so changing one breaks the lines that use it, while
// the functions can be renamed freely. The first argument of By must be a type that has what the
// function calls: catchMonster and tryGrab need a Player.
const bool steeringCommandsRegistered = ScriptMgr::Register({{"move", By<Character, ActorMove>},
                                                             {"specialMove", By<Character, SpecialMove>},
                                                             {"attackMove", By<Character, AttackMove>},
                                                             {"pushByCollider", By<Character, PushOther>},
                                                             {"setCanBePush", By<Character, SetCanBePush>},
                                                             {"jumpByCurve", By<Character, JumpByCurve>},
                                                             {"pickOn", By<Character, PickOn>},
                                                             {"parabolic", By<Character, Parabolic>},
                                                             {"angleMove", By<Character, AngleMove>},
                                                             {"duration", By<Character, Duration>},
                                                             {"slowlyFall", By<Character, SlowlyFall>},
                                                             {"catchMonster", By<Player, CatchEnemy>},
                                                             {"tryGrab", By<Player, TtyCrab>},
                                                             {"faceToMC", By<Character, FaceToMC>},
                                                             {"faceToCenter", By<Character, FaceToCenter>},
                                                             {"setFaceRight", SetFaceRight},
                                                             {"faceEachOther", FaceEachOther},
                                                             {"moveHead", MoveHead},
                                                             {"invincible", By<Character, Invincible>},
                                                             {"setSuperArmor", By<Character, SuperArmor>},
                                                             {"changeMCState", ChangeMCState},
                                                             {"playStepParticle", By<Character, PlayStepParticle>},
                                                             {"playStepSound", By<Character, PlayStepSound>},
                                                             {"playActorColorChange", PlayActorColorChange},
                                                             {"perfectBlock", By<Character, PerfectBlock>},
                                                             {"pose", PoseGame},
                                                             {"slowMotion", SlowMotion}});

}
