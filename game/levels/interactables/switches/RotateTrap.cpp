/*
 * Turns a piece by one of four positions with each blow that counts, and compares it with
 * RotationTag when the clip ends. The pieces of a group know of each other through the records
 * alone, where a right one stands as WaitForActive or Active. The one that completes the group
 * makes all of them Active and switches on what they control; one that is turned away from its
 * picture shuts it again. So a piece has to record itself before another one asks.
 */
#include "game/levels/interactables/switches/RotateTrap.h"

#include "engine/scene/Classes.h"
#include "engine/scene/Time.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"

COMPONENT(RotateTrap);

namespace {

constexpr int Positions = 4;
constexpr float Flurry = 1;  // blows that follow each other faster than this are one attempt
// Picked by the position before the turn: from 1 it plays activeIn_04, and then rests at 2 with
// idle_01.
constexpr const char* TurningClips[Positions] = {"activeIn_04", "activeIn_01", "activeIn_02", "activeIn_03"};
constexpr const char* RestingClips[Positions] = {"idle_04", "idle_01", "idle_02", "idle_03"};

InteractMgr& Records() { return InteractMgr::Instance(); }

bool IsRecordedAs(const SRelateItemData& piece, InteractiveItem::EState state) {
  const auto* record = Records().GetData(piece.Level, piece.Part, piece.ID);
  // A piece without a record is in neither state, so it holds the group back.
  return record && record->State == int(state);
}

}

void RotateTrap::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Rest();
  // One that is restored in its right position reports itself again, and the group is checked
  // anew.
  if (m_CurRtationTag == BaseData.BaseObj.RotationTag) ChangeState(EState::WaitForActive);
}

/// Its record holds its position where those of others hold their place.
void RotateTrap::RecordPosition(EState state) const {
  // The number fills all three coordinates; SetState reads back x.
  Records().Record(ActorParm().ID, CurShowTimes, Vector3(float(m_CurRtationTag)), state);
}

void RotateTrap::SetState(EState state) {
  RestoreOrHide(state);
  const float position = Records().GetDataPos(ActorParm().ID).x;
  // Keeps the index into the clips in range: 0 or 5 becomes 1.
  m_CurRtationTag = position >= 1 && position < Positions + 1 ? int(position) : 1;
}

void RotateTrap::Rest() const { Play(RestingClips[m_CurRtationTag - 1], true); }

void RotateTrap::ChangeState(EState state) {
  switch (state) {
    case EState::Orignal:
      State = state;
      Rest();
      return CheckOpen();
    case EState::WaitForActive:
      State = state;
      RecordPosition(state);
      return CheckOpen();
    case EState::Active:
      State = state;
      return Records().Record(ActorParm().ID, state);
    case EState::BeHurt:
      if (State == EState::Die) return;
      State = state;
      Play(TurningClips[m_CurRtationTag - 1]);
      // From 1 to 2, and from 4 back to 1. It is compared only when the clip has ended, and BeHit
      // lets no blow through until then.
      m_CurRtationTag = m_CurRtationTag % Positions + 1;
      return;
    case EState::Die:
      State = state;
      return Record(state);
    default:
      return;
  }
}

/// Some blows cut two or three times, and still turn it once. Who goes on striking doesn't turn it past its picture.
void RotateTrap::BeHit(float damage) {
  const int blow = MyPlayer::Instance()->Animation()->Plays();
  const bool isNew = std::exchange(m_LastBlow, blow) != blow;
  // Every hit renews the time, even one that is ignored. A right piece that is struck at 0, 0.6
  // and 1.2 seconds still holds at 1.2; she has to pause for a whole second to turn it on.
  const bool goesOn = Time::Now() - std::exchange(m_LastHit, Time::Now()) < Flurry;
  const bool isRight = m_CurRtationTag == BaseData.BaseObj.RotationTag;
  if (isNew && State != EState::BeHurt && !(isRight && goesOn)) InteractiveItem::BeHit(damage);
}

void RotateTrap::OnAnimationEnd() {
  if (State != EState::BeHurt) return;
  Rest();
  if (m_CurRtationTag == BaseData.BaseObj.RotationTag) return ChangeState(EState::WaitForActive);
  // Unlike WaitForActive, Orignal writes no record in ChangeState. Without this line the others
  // would still take the piece for right.
  RecordPosition(EState::Orignal);
  ChangeState(EState::Orignal);
}

// --- its group

void RotateTrap::CheckOpen() {
  const auto isRight = [](const SRelateItemData& piece) {
    return IsRecordedAs(piece, EState::WaitForActive) || IsRecordedAs(piece, EState::Active);
  };
  // With no related pieces all_of is true, so a single piece opens as soon as it is right.
  if (State == EState::WaitForActive && std::ranges::all_of(BaseData.RealtedObj.RelatedID, isRight))
    OpenControlItem();
  else
    CloseControlItem();
}

void RotateTrap::OpenControlItem() {
  ++CurShowTimes;
  ChangeState(EState::Active);
  for (const auto& piece : BaseData.RealtedObj.RelatedID) Records().Record(piece.ID, EState::Active);
  Control(EState::Active);
  if (IsUsedUp()) {
    // Control has run before, so what it switched on stays on. Die only records here and hides
    // nothing, but the piece can't be turned any more.
    ChangeState(EState::Die);
    for (const auto& piece : BaseData.RealtedObj.RelatedID)
      Records().Record(piece.ID, CurShowTimes, Postion(), EState::Die, piece.Level, piece.Part);
  }
}

void RotateTrap::CloseControlItem() const {
  // The others are still right, so they go back to WaitForActive and not to Orignal: turning this
  // one back is enough to open again.
  for (const auto& piece : BaseData.RealtedObj.RelatedID)
    if (IsRecordedAs(piece, EState::Active)) Records().Record(piece.ID, EState::WaitForActive, piece.Level, piece.Part);
  Control(EState::Orignal);
}

/// She hears of it when something really changes. What is gone for good doesn't.
void RotateTrap::Control(EState state) const {
  bool here = false, elsewhere = false;
  for (const SRelateItemData& thing : BaseData.RealtedObj.ControlID) {
    const auto& [level, part, id] = thing;
    const EState before = StateOf(thing);
    if (before == state || before == EState::Die) continue;
    if (LevelMgr::Instance().IsCurrent(level, part)) {
      Switch(id, state);
      // Asked once more after the switch: only a thing that has really come to that state counts
      // as changed here.
      here |= StateOf(thing) == state;
    } else {
      // What is elsewhere can only be changed in its record, with a count of 1 for on and 0 for
      // off.
      Records().Record(id, state == EState::Active, {0, 0, 0}, state, level, part);
      elsewhere = true;
    }
  }
  if (!here && !elsewhere) return;
  const char* what = state == EState::Active ? "End" : "Shut";
  // If all that shuts is elsewhere, the tip is RotateShutFar; a single thing that opens here makes
  // it RotateEnd.
  ScriptMgr::Instance().RunScript(fmt::format("showSceneTips(SceneTips,Rotate{}{},2)", what, here ? "" : "Far"));
}

/// Of a thing that it controls. What has no record is as new.
auto RotateTrap::StateOf(const SRelateItemData& thing) -> EState {
  // One that isn't found here is looked up in the records, like those elsewhere.
  if (LevelMgr::Instance().IsCurrent(thing.Level, thing.Part))
    if (const InteractiveItem* item = Find(thing.ID)) return item->State;
  const auto* record = Records().GetData(thing.Level, thing.Part, thing.ID);
  return record ? EState(record->State) : EState::Orignal;
}
