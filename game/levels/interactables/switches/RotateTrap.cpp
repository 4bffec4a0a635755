#include "game/levels/interactables/switches/RotateTrap.h"

#include "engine/scene/Classes.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/script/ScriptMgr.h"

COMPONENT(RotateTrap);

namespace {

constexpr int Positions = 4;
constexpr const char* TurningClips[Positions] = {"activeIn_04", "activeIn_01", "activeIn_02", "activeIn_03"};
constexpr const char* RestingClips[Positions] = {"idle_04", "idle_01", "idle_02", "idle_03"};

InteractMgr& Records() { return InteractMgr::Instance(); }

bool IsRecordedAs(const SRelateItemData& piece, InteractiveItem::EState state) {
  const auto* record = Records().GetData(piece.Level, piece.Part, piece.ID);
  return record && record->State == int(state);
}

}

void RotateTrap::Init() {
  CheckAnimation();
  InteractiveItem::Init();
  Rest();
  if (m_CurRtationTag == BaseData.BaseObj.RotationTag) ChangeState(EState::WaitForActive);
}

/// Its record holds its position where those of others hold their place.
void RotateTrap::RecordPosition(EState state) const {
  Records().Record(ActorParm().ID, CurShowTimes, Vector3(float(m_CurRtationTag)), state);
}

void RotateTrap::SetState(EState state) {
  RestoreOrHide(state);
  const float position = Records().GetDataPos(ActorParm().ID).x;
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
      m_CurRtationTag = m_CurRtationTag % Positions + 1;
      return;
    case EState::Die:
      State = state;
      return Record(state);
    default:
      return;
  }
}

/// Some blows cut two or three times, and still turn it once.
void RotateTrap::BeHit(float damage) {
  const int blow = MyPlayer::Instance()->Animation()->Plays();
  if (std::exchange(m_LastBlow, blow) != blow) InteractiveItem::BeHit(damage);
}

void RotateTrap::OnAnimationEnd() {
  if (State != EState::BeHurt) return;
  Rest();
  if (m_CurRtationTag == BaseData.BaseObj.RotationTag) return ChangeState(EState::WaitForActive);
  RecordPosition(EState::Orignal);
  ChangeState(EState::Orignal);
}

// --- its group

void RotateTrap::CheckOpen() {
  const auto isRight = [](const SRelateItemData& piece) {
    return IsRecordedAs(piece, EState::WaitForActive) || IsRecordedAs(piece, EState::Active);
  };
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
    ChangeState(EState::Die);
    for (const auto& piece : BaseData.RealtedObj.RelatedID)
      Records().Record(piece.ID, CurShowTimes, Postion(), EState::Die, piece.Level, piece.Part);
  }
  ScriptMgr::Instance().RunScript("showSceneTips(SceneTips,RotateEnd,2)");
}

void RotateTrap::CloseControlItem() const {
  for (const auto& piece : BaseData.RealtedObj.RelatedID)
    if (IsRecordedAs(piece, EState::Active)) Records().Record(piece.ID, EState::WaitForActive, piece.Level, piece.Part);
  const bool wasOpen = std::ranges::any_of(BaseData.RealtedObj.ControlID,
                                           [](const auto& thing) { return IsRecordedAs(thing, EState::Active); });
  Control(EState::Orignal);
  if (wasOpen) ScriptMgr::Instance().RunScript("showSceneTips(SceneTips,RotateShut,2)");
}

void RotateTrap::Control(EState state) const {
  for (const auto& [level, part, id] : BaseData.RealtedObj.ControlID) {
    if (!LevelMgr::Instance().IsCurrent(level, part))
      Records().Record(id, state == EState::Active, {0, 0, 0}, state, level, part);
    else
      Switch(id, state);
  }
}
