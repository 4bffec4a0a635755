/*
 * Turns typed keys into attack forms out of a table and strings them together into combos. Attack
 * looks for the keys in the table, AddAttackCash picks the form, and ChangeState lays it into
 * m_AtkCache. ChangeNext starts it, at once if its window is open, otherwise when an event of the
 * running clip opens that window. A clip that runs out leads to the form of its EndID or out
 * through OutAttack. m_CurAFD is the form that the next one is judged by, and m_InputKey the combo
 * so far.
 */
#include "game/actors/states/attack/ActionStatePlayerAttack.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/actors/motion/PlayerPhysics2D.h"
#include "game/actors/states/air/ActionStatePlayerJump.h"
#include "game/input/InputCharacterController.h"
#include "game/progression/achievements/StatisticMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

// Stirring is the least speed, and the least change of height in a frame, that counts as motion.
// HeldUpIsLanded is in seconds.
constexpr float Stirring = 0.01f, HeldUpIsLanded = 0.6f;
constexpr float ArmsLength = 0.5f;  // from her middle: nearer she comes to nobody

const PlayerAttackFormsData& Table() { return BaseDataMananger::Instance().PlayerAFD(); }

AttackType Letter(char letter) {
  AttackType type = AttackType::None;
  FromText(std::string_view(&letter, 1), type);
  return type;
}

}

// --- typed keys

void ActionStatePlayerAttack::AttackInputCash(AttackType type, Trigger trigger) {
  if (trigger != Trigger::down) return;
  m_CurInputCash += ToText(type);
  // Each press starts the wait anew: a long sequence holds as long as no single pause in it
  // exceeds SpaceTime.
  m_bCashTime = 0;
}

void ActionStatePlayerAttack::TickCash() {
  if (m_CurInputCash.empty()) return;
  const auto* hand = m_Character().Self().TryGet<InputCharacterController>();
  // Without a controller there is no SpaceTime to wait for, and the keys go at the next tick.
  if (hand && (m_bCashTime += Time::Delta()) <= hand->SpaceTime) return;
  m_CurInputCash.clear();
  m_bCashTime = 0;
}

bool ActionStatePlayerAttack::AttackFirst(AttackType type, Trigger trigger) {
  // Stays set until a form starts. Until then IsOpenFor lets any form through, as no clip is
  // running yet that could open a window.
  m_bUseNone = true;
  return Attack(type, trigger);
}

bool ActionStatePlayerAttack::Attack(AttackType type, Trigger trigger) {
  m_CurTrigger = trigger;
  // Excute reads this to find a release that came while input was closed.
  if (trigger == Trigger::hold || trigger == Trigger::up) m_Held[size_t(type)] = trigger == Trigger::hold;
  return CaculateCash(ToText(type));
}

/// The longest end of what was typed that has a form wins. Only a move that asks for a direction twice hears the second
/// one; for all others each counts once, where it was typed first.
bool ActionStatePlayerAttack::CaculateCash(const std::string& key) {
  // Say X, Y, X are typed and the key is Z: once becomes XYZ and typed XYXZ. Tried in turn are
  // XYXZ, XYZ, YXZ, YZ, XZ and Z.
  std::string once;
  for (const char letter : m_CurInputCash)
    if (once.find(letter) == once.npos) once += letter;
  const std::string typed = m_CurInputCash + key;
  once += key;
  for (size_t length = typed.size(); length > 0; --length)
    for (const std::string& keys : {once, typed}) {
      if (length > keys.size()) continue;
      const std::string cash = keys.substr(keys.size() - length);
      if (!HadAttackForm(cash, m_CurTrigger, m_bUseNone)) continue;
      const bool taken = AddAttackCash(cash, m_CurTrigger);
      // Used up even if the form wasn't taken, so that the same keys don't match again with the
      // next press.
      m_CurInputCash.clear();
      return taken;
    }
  // No form is running, so no clip's end would ever lead her out of the state.
  if (m_CurState == State::None) OutAttack();
  return false;
}

// --- the table

auto ActionStatePlayerAttack::Find(const std::string& keys, Trigger trigger, bool useNone) const -> const Form* {
  // Running goes before being in the air: with isRun set, a form for running is looked up even off
  // the ground.
  const Forms::State posture = m_Character()._behaviorData.isRun ? Forms::State::run
                               : !Motion()._IsGrounded           ? Forms::State::jump
                                                                 : Forms::State::stand;
  return Table().GetAttackFormsData(keys, trigger, m_CurConnectWay, posture, m_CurAFD ? &m_CurAFD->HadPoints : nullptr,
                                    useNone);
}

auto ActionStatePlayerAttack::FindChained(const std::string& cash, Trigger trigger, bool useNone) const -> const Form* {
  // If the last form had the SuccessInfo X, m_InputKey is "X;", and a typed Y is looked up as
  // "X;Y".
  return Find(m_InputKey + cash, trigger, useNone);
}

// Asks without changing anything whether AddAttackCash would find a form, so the two have to look
// in the same places.
bool ActionStatePlayerAttack::HadAttackForm(const std::string& cash, Trigger trigger, bool useNone) const {
  if (m_CurState == State::Hold)
    return trigger == Trigger::up && Letter(cash.back()) == m_HoldKey && m_CurAFD &&
           Table().GetAttackFormsData(m_bChargeSuccess ? m_CurAFD->SuccessID : m_CurAFD->DefeateID);
  const Form* form = FindChained(cash, trigger, useNone);
  if (!form) form = Find(cash, trigger, useNone);
  // Asked here only: forms that are reached by an ID, such as a landing, start without this
  // question.
  return form && WeaponMgr::Instance().IsHadWeapon(form->WType);
}

// --- from keys to forms

bool ActionStatePlayerAttack::AddAttackCash(const std::string& cash, Trigger trigger) {
  if (!m_bCanCheckInput) {  // only a held key is remembered
    // Any later key forgets the remembered one, so a key that is let go before input opens starts
    // no charge. The lambda holds its own copy of the keys, because m_CurInputCash is cleared
    // meanwhile.
    m_HoldCache = nullptr;
    if (trigger == Trigger::hold) m_HoldCache = [this, cash, trigger] { AddAttackCash(cash, trigger); };
    return false;
  }

  const AttackType key = Letter(cash.back());
  if (m_CurState == State::Hold) {  // a charge only waits for its release
    if (trigger != Trigger::up || key != m_HoldKey || !m_CurAFD) return false;
    // Opens the window for attacks by hand, so that a release form that connects there starts now
    // instead of waiting for an event.
    m_bCanChangeAttack = true;
    const Form* next = Table().GetAttackFormsData(m_bChargeSuccess ? m_CurAFD->SuccessID : m_CurAFD->DefeateID);
    if (next)
      ChangeState(State::Up, *next);
    else
      SetFinished(true);
    m_bChargeSuccess = false;
    m_HoldKey = AttackType::None;
    return true;
  }

  const Form* form = FindChained(cash, trigger, m_bUseNone);
  // The combo comes first, the keys alone second. A hold or a release may fall back on the second
  // only while nothing is waiting; otherwise it would push out the attack already in m_AtkCache.
  if (!form && (!m_AtkCache || trigger == Trigger::down)) form = Find(cash, trigger, m_bUseNone);  // the newest press
  if (!form) {
    if (m_CurState == State::None) OutAttack();
    return false;
  }
  // A press that comes too early is dropped, while a hold or a release goes on and waits in
  // m_AtkCache for its window.
  if (trigger == Trigger::down && !IsOpenFor(*form)) return false;  // she asks again
  if (trigger == Trigger::hold) m_HoldKey = key;
  // The cast needs Trigger and State to give the same numbers to the same things.
  ChangeState(State(int(trigger)), *form);
  if (trigger == Trigger::up && key == m_HoldKey) m_HoldKey = AttackType::None;
  return true;
}

bool ActionStatePlayerAttack::IsOpenFor(const Form& form) const {
  // A form without a clip interrupts nothing and needs no window.
  return m_bUseNone || form.AniName.empty() || (form.ConectWay == Connect::Int && m_bCanInt) ||
         (form.ConectWay == Connect::Cwp && m_bCanCwp) || (form.ConectWay == Connect::Atk && m_bCanChangeAttack) ||
         (form.ConectWay == Connect::Gap && m_bCanGap) || (form.ConectWay == Connect::LastGap && m_bCanLastGap);
}

void ActionStatePlayerAttack::ChangeState(State state, const Form& form) {
  if (state == State::None) return;
  if (form.AniName.empty()) {  // only a prefix for what follows
    m_InputKey = form.IsClear ? "" : form.Info + ";";
    m_CurState = state;
    m_CurAFD = &form;
    return;
  }
  // Holds the form by reference, so the table has to stay in place while it waits. A newer form
  // replaces one that hasn't started.
  m_AtkCache = [this, state, &form] { StartForm(state, form); };
  m_AFDConnectWay = form.ConectWay;
  // Auto waits for no window: the landing, the follow-up of a clip and a full charge start at
  // once.
  if (IsOpenFor(form) || state == State::Auto) ChangeNext();
}

void ActionStatePlayerAttack::ChangeNext() {
  // Asked before the next clip starts, as a target that is reached may finish the attack;
  // StartForm then does nothing.
  CheckTargets();
  if (!m_AtkCache) return;
  std::exchange(m_AtkCache, nullptr)();

  // what follows by itself at the clip's end
  if (!m_CurAFD || m_CurAFD->EndID == 0) {
    m_AtkEndCache = nullptr;
  } else if (const Form* end = Table().GetAttackFormsData(m_CurAFD->EndID)) {
    m_AtkEndCache = [this, end] {
      m_bCanChangeAttack = true;
      ChangeState(State::Auto, *end);
    };
  }
}

void ActionStatePlayerAttack::StartForm(State state, const Form& form) {
  if (ISFinished()) return;
  const Skeleton* figure = m_Character().Animation()->Skeleton();
  // The windows and the end of a form come from its clip. Without one she would be stuck in the
  // state.
  if (!figure || !figure->Data() || !figure->Data()->FindClip(form.AniName)) {
    Log::Error("AttackForms: the form {} needs the clip {}, which she doesn't have", form.ID, form.AniName);
    m_CurAFD = nullptr;
    return OutAttack();
  }
  EndProtection();
  static_cast<PlayerPhysics2D&>(Motion()).StopPickOn();
  PlaySpine(form.AniName, form.Loop);
  // Every window closes here; the events of the new clip open them again one by one.
  m_bCanChangeAttack = m_bCanCheckInput = m_bCanChangeRoll = m_bCanChangeBlock = false;
  m_bCanInt = m_bCanCwp = m_bCanGap = m_bCanLastGap = false;
  m_CurConnectWay = Connect::None;
  m_bCanMove = m_bUseNone = m_bPasses = false;
  m_Character()._behaviorData.isRun = false;
  m_HeldUpTime = 0;
  // Grows by one name for each form, as in "a;b;", for CheckTargets to search.
  m_CurAtkAnis += form.AniName + ";";
  if (WeaponMgr::Instance().CurWeapon() != form.WType) {
    WeaponMgr::Instance().ChangeWeapon(form.WType);
    StatisticMgr::Instance().SendMsg(EStatisticsType::qie_huan_wuqi);
  }
  if (form.CanTurn) ChangeFace();
  // A form with IsClear ends the combo: the next keys are looked up by themselves.
  m_InputKey = form.IsClear ? "" : form.SuccessInfo + ";";
  m_CurState = state;
  m_CurAFD = &form;
  if (form.GroundID != 0) m_Character().ChangeTouchType(Character::TouchType::Attack);
}

// --- what happens in a clip

void ActionStatePlayerAttack::OpenWindow(Connect way, bool& window) {
  window = true;
  // Handed to the table with each search, so what is typed from now on is matched for this window.
  m_CurConnectWay = way;
  if (m_AtkCache && m_AFDConnectWay == way) ChangeNext();
}

void ActionStatePlayerAttack::AniEventPoint(const std::string& point) {
  ActionAttack::AniEventPoint(point);
  if (point == "atkChange") OpenWindow(Connect::Atk, m_bCanChangeAttack);
  if (point == "interrupt") OpenWindow(Connect::Int, m_bCanInt);
  if (point == "changeWeaponMoment") OpenWindow(Connect::Cwp, m_bCanCwp);
  if (point == "gap") OpenWindow(Connect::Gap, m_bCanGap);
  if (point == "lastGap") OpenWindow(Connect::LastGap, m_bCanLastGap);
  // The slot is emptied before the call, because AddAttackCash may fill it again.
  if (point == "atkCheck" && m_HoldCache) std::exchange(m_HoldCache, nullptr)();
  if (point == "passBy") m_bPasses = true;
  if (point == "chargeSuccess") {
    m_bChargeSuccess = true;
    const Form* next = m_CurAFD ? Table().GetAttackFormsData(m_CurAFD->SuccessID) : nullptr;
    // Any other form waits for the key to be let go; m_bChargeSuccess then tells AddAttackCash to
    // take SuccessID instead of DefeateID.
    if (!next || next->TriggerType != Trigger::Auto) return;
    m_bCanChangeAttack = true;
    ChangeState(State::Auto, *next);
    m_bChargeSuccess = false;
  }
}

/// She doesn't run through whom she strikes, or what follows would hit the air.
void ActionStatePlayerAttack::StopShort() {
  const Character& she = m_Character();
  const float side = she.FaceRight() ? 1 : -1;
  // The sign makes forward positive on both sides: facing left at -3 gives 3. Standing still or
  // driven back, she has nobody to run into.
  if (Motion().MoveSpeed() * side < Stirring) return;
  const Vector2 arm{ArmsLength, 1};
  // Facing right at x 10 the middle is 10.25, half an arm ahead of her.
  const Vector2 middle(she.Postion().x + side * arm.x / 2, she.Postion().y + arm.y);
  for (const Collider* body : Physics::Box(middle, arm)) {
    const auto* who = body->Self().TryGet<Character>();
    if (who && who->TheCamp != she.TheCamp && who->CurActionState() != EActionState::dead) StopMove();
  }
}

void ActionStatePlayerAttack::OnAnimationEnd() {
  if (CheckTargets()) return;
  // Emptied before it is called, since the form that it starts puts its own follow-up into the
  // same slot.
  if (m_AtkEndCache)
    std::exchange(m_AtkEndCache, nullptr)();
  else
    OutAttack();
}

void ActionStatePlayerAttack::TouchGround() {
  const Form* landing = m_CurAFD ? Table().GetAttackFormsData(m_CurAFD->GroundID) : nullptr;
  if (!landing) {
    // What was waiting in the air isn't started on the ground; the running clip just goes on to
    // its end.
    m_AtkCache = nullptr;
    return;
  }
  m_bCanChangeAttack = true;
  ChangeState(State::Auto, *landing);
}

void ActionStatePlayerAttack::OutAttack() {
  if (Motion()._IsGrounded) return SetFinished(true);
  if (m_CurAFD && m_CurAFD->GroundID != 0) return;  // the landing goes on with it
  // CheckCanBreak lets the jump state in by this flag alone.
  m_bCanChangeRoll = true;
  _stateSystem.ChangeState(EActionState::playerJump);
  Other<ActionStatePlayerJump>(EActionState::playerJump).Fall();
  Motion().EnableGravity(true);
}

void ActionStatePlayerAttack::TurnInTime() {
  if (m_CurAFD && m_CurAFD->CanTurn) ChangeFace();
}

// --- the state

void ActionStatePlayerAttack::Begin() {
  ActionAttack::Begin();
  static_cast<PlayerPhysics2D&>(Motion()).ClearPlayerMove();
}

void ActionStatePlayerAttack::Excute() {
  if (m_bCanMove) ActiveMove();
  if (!m_bPasses) StopShort();
  // A loop waits for a release or a landing, but that may have come before it was ready to hear of it.
  const bool loops = m_CurAFD && m_CurAFD->Loop;
  // Only with input open, or AddAttackCash would drop the release.
  if (m_CurState == State::Hold && loops && m_bCanCheckInput && !m_Held[size_t(m_HoldKey)])
    AddAttackCash(ToText(m_HoldKey), Trigger::up);
  if (!m_CurAFD || !m_CurAFD->Loop || m_CurAFD->GroundID == 0) return;
  // On the very corner of a box she has no ground below her middle, and still falls no further.
  const float height = m_Character().Postion().y;
  // A pause counts as motion, or standing still in it would add up to a landing.
  const bool moves = std::abs(height - std::exchange(m_LastHeight, height)) > Stirring || Motion().IsPause();
  // With frames of 0.25 seconds at one height the third makes 0.75, over the limit of 0.6, and she
  // has landed.
  m_HeldUpTime = moves ? 0 : m_HeldUpTime + Time::Delta();
  if (Motion()._IsGrounded || m_HeldUpTime > HeldUpIsLanded) TouchGround();
}

void ActionStatePlayerAttack::End() {
  ActionAttack::End();
  m_InputKey.clear();
  m_CurState = State::None;
  m_AtkCache = m_AtkEndCache = m_HoldCache = nullptr;
  m_HoldKey = AttackType::None;
  m_bChargeSuccess = false;
  // Left open for the next attack, whose first key could otherwise find input closed.
  m_bCanChangeAttack = m_bCanCheckInput = true;
  static_cast<PlayerPhysics2D&>(Motion()).StopAttack();
  m_CurAtkAnis.clear();
  m_Held.reset();
  EndProtection();
  ChangeFace();  // a direction tapped during the blow
  if (m_Character().m_CurTouchType == Character::TouchType::Attack)
    m_Character().ChangeTouchType(Character::TouchType::Walk);
}

// Blows and death always get through; what she chooses herself waits for its window, and standing
// or walking is refused.
bool ActionStatePlayerAttack::CheckCanBreak(EActionState next) {
  switch (next) {
    case EActionState::dead:
    case EActionState::hurt:
    case EActionState::stun:
    case EActionState::swing:
      return true;
    case EActionState::playerJump:
    case EActionState::PlayerRoll:
      return m_bCanChangeRoll;
    case EActionState::playerBlock:
      return m_bCanChangeBlock;
    case EActionState::grap:
    case EActionState::healUp:
      return m_bCanChangeAttack;
    default:
      return false;
  }
}

void ActionStatePlayerAttack::HandleMove(bool val, float speed) {
  // Excute then moves her at this speed in each frame, until a call with false or the start of the
  // next form.
  m_bCanMove = val;
  m_MoveSpeed = speed;
  if (!val) StopMove();
}

void ActionStatePlayerAttack::SetTargetAtkId(const std::string& val, std::function<void()> callback) {
  m_TargetAnis = val;
  m_FinishCallback = std::move(callback);
}

bool ActionStatePlayerAttack::CheckTargets() {
  // The clips have to follow each other directly: "a;b;" is found in "c;a;b;" but not in "a;c;b;".
  if (m_TargetAnis.empty() || m_CurAtkAnis.find(m_TargetAnis) == m_CurAtkAnis.npos) return false;
  // Cleared before the callback runs, or the target that it sets would be wiped out.
  m_TargetAnis.clear();
  if (const auto finished = std::exchange(m_FinishCallback, nullptr)) finished();  // it may set the next target
  OutAttack();
  return true;
}
