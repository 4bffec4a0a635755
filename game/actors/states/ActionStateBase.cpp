/*
 * Holds what the states share: clip events, clips, facing, movement and protection. AnimationMsg
 * takes the text of an event apart and hands the name in it to AniEventPoint, which opens a window
 * or changes the fighter itself; text that is no message goes to the script. The windows are plain
 * flags that a state consults later, for instance in its CheckCanBreak.
 */
#include "game/actors/states/ActionStateBase.h"

#include "engine/scene/Time.h"
#include "game/actors/Character.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/motion/ActionPhysics2DEX.h"
#include "game/devtools/DebugOutlines.h"
#include "game/script/ScriptMgr.h"

// The cast is unchecked: the owner of the state system has to be a Character.
Character& ActionStateBase::m_Character() const { return static_cast<Character&>(*_stateSystem.Owner()); }

void ActionStateBase::End() {
  BaseFSMState::End();
  m_Character().Animation()->DropEvents();
}

void ActionStateBase::AnimationMsg(const SpineEvent& event) {
  const std::string_view text = event.text;
  if (text.find("sendMsg") == text.npos) {
    ScriptMgr::Instance().RunScript(event.text, &m_Character());
    return;
  }
  // Traced for "sendMsg(a,'atkChange')": open is 7, comma 9 and close 21, so the 11 letters from
  // 10 on are taken and lose their quotes, leaving atkChange. A third argument would be cut off at
  // the second comma.
  const size_t open = text.find('('), close = text.find(')', open);
  const size_t comma = text.find(',', open);
  // A missing comma is npos, which is greater than any close, so it is refused here too. Without
  // an opening bracket the search for close starts at npos and fails.
  if (close == text.npos || comma > close) return Log::Error("a message needs a caller and a name: {}", text);
  std::string point;
  for (const char letter : text.substr(comma + 1, std::min(text.find(',', comma + 1), close) - comma - 1))
    if (letter != '\'') point += letter;
  AniEventPoint(point);
}

void ActionStateBase::AniEventPoint(const std::string& point) {
  static constexpr std::pair<std::string_view, bool ActionStateBase::*> windows[] = {
      {"atkChange", &ActionStateBase::m_bCanChangeAttack},
      {"interrupt", &ActionStateBase::m_bCanChangeInterrupt},
      {"gap", &ActionStateBase::m_bCanChangeGap},
      {"changeWeaponMoment", &ActionStateBase::m_bCanChangeCWP},
      {"rollChange", &ActionStateBase::m_bCanChangeRoll},
      {"blockChange", &ActionStateBase::m_bCanChangeBlock},
      {"atkCheck", &ActionStateBase::m_bCanCheckInput},
      {"atkLastGap", &ActionStateBase::m_bCanChangeLastGap},
      {"animationEvent1", &ActionStateBase::m_bAnimationEvent1},
  };
  // Names must match exactly. One that is not in the table opens nothing here, but a derived state
  // may still act on it in its override.
  for (const auto& [name, window] : windows)
    if (name == point) this->*window = true;
  if (point == "openRebound") m_Character().ActorParm()._state = ActorState::Rebound;
  if (point == "closeRebound") m_Character().ActorParm()._state = ActorState::Normal;
  if (point == "openBePush") m_Character().CanBePush = true;
  if (point == "closeBePush") m_Character().CanBePush = false;
}

void ActionStateBase::CloseAtkChange() {
  // The windows for roll and block, and m_bCanCheckInput, stay as they are.
  m_bCanChangeAttack = m_bCanChangeInterrupt = m_bCanChangeGap = m_bCanChangeCWP = m_bCanChangeLastGap = false;
}

void ActionStateBase::PlaySpine(const std::string& name, bool loop) { m_Character().Animation()->Play(name, loop); }

void ActionStateBase::PlaySpine(ESpineAni kind, bool loop, const char* suffix) {
  PlaySpine(m_Character().AnimationName(kind) + suffix, loop);
}

void ActionStateBase::ChangeFace() {
  const bool right = m_Character()._behaviorData.FaceRight;
  // SetActorFace is called only when the side really changes.
  if (m_Character().FaceRight() != right) m_Character().SetActorFace(right);
}

void ActionStateBase::ActiveMove() {
  ChangeFace();
  // Left is negative: a speed of 3 becomes -3 when the fighter faces left.
  Motion().Move(m_Character().FaceRight() ? m_MoveSpeed : -m_MoveSpeed);
}

ActionPhysics2DEX& ActionStateBase::Motion() const { return *m_Character().ActionPhysicsEx(); }
float ActionStateBase::Elapsed() const { return Motion().IsPause() ? 0 : Time::Delta(); }
void ActionStateBase::StopMove() { Motion().StopMove(); }
void ActionStateBase::StopJump() { Motion().StopJump(); }

void ActionStateBase::ClearAttackBullets() {
  ScriptMgr::Instance().ClearAtkSBulletByActorID(m_Character().ActorParm().ID);
}

void ActionStateBase::EndProtection() {
  ActorState& state = m_Character().ActorParm()._state;
  // Only these two are taken back, so any other state of the actor survives the end of a clip.
  if (state == ActorState::Invincible || state == ActorState::Rebound) state = ActorState::Normal;
  m_Character().m_bSuperArmor = false;
}

void ActionStateBase::DrawPos() { m_Character().Self().GetOrAdd<PathTracer>()->Trace(); }
void ActionStateBase::NewLine() { m_Character().Self().GetOrAdd<PathTracer>()->NewLine(); }
