/*
 * Plays a skeleton's clips and tells a listener of the events that a table places at their frames.
 * SetSkeleton comes before Init, which picks the table by the name of the skeleton's object. Play
 * starts a clip and marks it as new; DoUpdate then fills the list of waiting events and hands out
 * those whose frame has come. Speeds are set through Speed(), so that a hold can freeze the clip
 * without losing them.
 */
#include "game/actors/animation/SpineAnimation.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/render/Material.h"
#include "engine/scene/Time.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/animation/AnimationAudioData.h"
#include "game/actors/animation/Curves.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/tables/BaseDataMananger.h"

COMPONENT(SpineAnimation).Before(1);

namespace {

constexpr double EventFrames = 30;  // a second of track time
/// Sums of frame times end just below whole event frames.
constexpr double Tolerance = 1e-4;

}

void SpineAnimation::SetSkeleton(::Skeleton* skeleton) {
  if (_skAnima == skeleton) return;
  const bool held = !m_Held.Free();
  // A hold moves along: the old skeleton gets its speed back, the new one stops and its speed is
  // kept for later.
  if (held && _skAnima) _skAnima->m_TimeScale = m_LaterSpeed;
  _skAnima = skeleton;
  if (held && _skAnima) m_LaterSpeed = std::exchange(_skAnima->m_TimeScale, 0.0f);
}

bool SpineAnimation::CheckIsInit() { return bool(_skAnima); }

void SpineAnimation::DoDestroy() { _skAnima = nullptr; }

void SpineAnimation::Init(Listener e) {
  _skAniData = _skAnima ? BaseDataMananger::Instance().GetSpineAniData(_skAnima->Self().Name()) : nullptr;
  Event = std::move(e);
  _curEventList.clear();
}

void SpineAnimation::Play(const std::string& clipName, bool loop, float timeScale) {
  if (!_skAnima) return;
  ++m_Plays;
  Speed() = timeScale;
  _curAniName = clipName;
  _needInit = m_IsHeard = true;
  _curEventList.clear();
  // A single play that could not start still owes its listener an end, which the next update
  // sends.
  m_EndsAtOnce = !_skAnima->Play(clipName, loop) && !loop;
  _skAnima->m_Loop = loop;  // also without such a clip, but not before the last pose of the old one has been taken
  // False only for a single play whose table has no AnimEnd; RanOut reports the end of those.
  m_SaysItsEnd = loop || m_EndsAtOnce || (_skAniData && _skAniData->GetAniDataByName(clipName).HasEnd());

  const auto* sounds = BaseDataMananger::Instance().AniAudioData().GetAudioData(_skAnima->Self().Name(), clipName);
  if (!sounds) return;
  if (m_Earshot > 0 && glm::distance(Self().Position(), MyPlayer::Instance()->Postion()) > m_Earshot) return;
  for (const auto& sound : sounds->Audios) {
    if (sound.AudioName.empty()) continue;
    AudioMananger::Instance().PlayBySpineAni(
        sound.BeginTime, Callback<>(this, [this, clipName, sound] {
          // By the time the sound is due, another clip may be playing; then it is dropped.
          if (_curAniName != clipName) return;
          AudioMananger::Instance().Play(
              {.Path = sound.AudioName, .Type = AudioMananger::AudioType::SE, .Volume = sound.Volume});
        }));
  }
}

bool SpineAnimation::RanOut() {
  if (m_SaysItsEnd || !_skAnima || !_skAnima->Clip()) return false;
  // The assignment makes this true once per play: later calls leave at the check above.
  return m_SaysItsEnd = _skAnima->TrackTime() >= _skAnima->Clip()->Duration();
}

void SpineAnimation::DoUpdate() {
  // Comes before the checks below, since there may be no clip or table in this case.
  if (std::exchange(m_EndsAtOnce, false)) return Event(std::string(_curAniName), {"AnimEnd", ""});
  if (!_skAnima || !_skAniData || !_skAnima->Clip()) return;
  if (InAlphaAni) _skAnima->OwnMaterial().Set("_TextureAlpha", CurAlpha);

  // The tolerance lets 13.99995 count as frame 14.
  const int frame = int(std::floor(_skAnima->TrackTime() * EventFrames + Tolerance));
  const bool lapped = _skAnima->m_Loop && _skAnima->TrackTime() > _skAnima->Clip()->Duration();
  if (lapped || _needInit) {
    _skAnima->SetTrackTime(0);
    _curEventList.clear();
    // After DropEvents the list stays empty until the next Play, laps included.
    if (m_IsHeard)
      for (const auto& event : _skAniData->GetAniDataByName(_curAniName).EventList) _curEventList.push_back(&event);
    _needInit = false;
    if (frame == 0) return;
  }
  // Whoever hears an event may begin another clip, or put this actor away: then the rest of this one is void.
  for (size_t i = 0; i < _curEventList.size();) {
    const AniEventSubData& due = *_curEventList[i];
    if (due.FramesCount > frame) {
      ++i;
      continue;
    }
    // Taken out before the listener hears it, so that it isn't sent twice; due still refers to the
    // table's own entry.
    _curEventList.erase(_curEventList.begin() + ptrdiff_t(i));
    // Copies, since the listener may play another clip; they keep their memory from one event to the next.
    static std::string clip;
    static SpineEvent event;
    clip = _curAniName;
    event.name = due.DataName;
    event.text = due.EventString;
    if (!_forUI || event.name != "PlayAudio") Event(clip, event);
    if (_needInit || !IsOn()) return;
    // The listener may have changed the list through SkipTo or DropEvents, so the search starts
    // over.
    i = 0;
  }
}

// Looks only among waiting events, so it finds nothing between Play and the update that fills the
// list.
bool SpineAnimation::SkipTo(std::string_view event) {
  const auto found = std::ranges::find(_curEventList, event, &AniEventSubData::DataName);
  if (found == _curEventList.end()) return false;
  const int frame = (*found)->FramesCount;
  // Events at the same frame stay, along with the one sought, for DoUpdate to send.
  std::erase_if(_curEventList, [frame](const AniEventSubData* other) { return other->FramesCount < frame; });
  _skAnima->SetTrackTime(frame / EventFrames);
  return true;
}

void SpineAnimation::DropEvents() {
  _curEventList.clear();
  m_IsHeard = m_EndsAtOnce = false;
  m_SaysItsEnd = true;
}

// While held, reads and writes go to the speed for later, so Play or Recover can't end the hold.
float& SpineAnimation::Speed() { return m_Held.Free() ? _skAnima->m_TimeScale : m_LaterSpeed; }

void SpineAnimation::Hold(bool val, const Owner& who) {
  const bool was = m_Held.Free();
  val ? m_Held.Take(who) : m_Held.GiveBack(who);
  // Only the first holder stops the clip, and only the last one lets it go on.
  if (m_Held.Free() == was || !_skAnima) return;
  if (val) m_LaterSpeed = _skAnima->m_TimeScale;
  _skAnima->m_TimeScale = val ? 0 : m_LaterSpeed;
}

void SpineAnimation::Stop() {
  if (_skAnima) Speed() = 0;
}

void SpineAnimation::Pause(float time) {
  Stop();
  // Goes on at NormalTimeScale, whatever the speed was before.
  Delay(time, &SpineAnimation::Recover);
}

// Fast(2, 1, 3) waits 1, runs at speed 3 for 2, then returns to NormalTimeScale. A second call
// during the delay replaces the stored values.
void SpineAnimation::Fast(float time, float delay, float timeScale) {
  m_FastTime = time;
  m_FastScale = timeScale;
  Delay(delay, &SpineAnimation::DelayToFast);
}

void SpineAnimation::DelayToFast() {
  if (_skAnima) Speed() = m_FastScale;
  Delay(m_FastTime, &SpineAnimation::Recover);
}

void SpineAnimation::Recover() {
  if (_skAnima) Speed() = NormalTimeScale;
}

// Only stores the value; DoUpdate writes it to the material, as long as there are a clip and a
// table.
void SpineAnimation::SetAlpha(float alpha) {
  CurAlpha = alpha;
  InAlphaAni = true;
}

void SpineAnimation::StartColorChange(const std::string& path, float time) {
  // Two changes at once would both write _AddColor.
  CurColorCorou.Stop();
  CurColorCorou = ChangeColor(path, time);
}

// Takes the path by value, since the coroutine may outlive the caller's string.
Task SpineAnimation::ChangeColor(std::string path, float time) {
  const auto curves = CurvesControl::Load(path);
  if (!curves) throw std::runtime_error("there is no curve " + path);
  // Height 1 leaves the curve's own values as the strength of the colour. With time 0 the run is
  // over at once and no colour is set.
  CurvesFunction run(curves, time, 1);
  while (!run.IsOver() && _skAnima) {
    co_await NextFrame();
    run.TickCurves(Time::Delta());
    const Color color = run.AniColor() * run.CurYValue();
    _skAnima->OwnMaterial().Set("_AddColor", Color{color.r, color.g, color.b, 1});
  }
}

const SkeletonData::Slot* SpineAnimation::GetSlot(const std::string& slotName) const {
  const auto* slot = _skAnima ? _skAnima->Slot(slotName) : nullptr;
  if (!slot) Log::Error("not find slot '{}' in {}", slotName, Self().Name());
  return slot;
}

const SkeletonData::Bone* SpineAnimation::GetBone(const std::string& boneName) const {
  const auto* bone = _skAnima ? _skAnima->Bone(boneName) : nullptr;
  if (!bone) Log::Error("not find slot '{}' in {}", boneName, Self().Name());
  return bone;
}

bool SpineAnimation::GetSlotPos(const std::string& slotName, Vector3& position) const {
  // Callers get the origin when there is no such slot.
  position = {0, 0, 0};
  const auto* slot = GetSlot(slotName);
  if (!slot) return false;
  const auto& place = _skAnima->PlaceOf(*slot);
  position = _skAnima->Self().ToWorld(Vector3(place.position, 0));
  return true;
}

bool SpineAnimation::GetBonePos(const std::string& boneName, Vector3& position) const {
  const auto* bone = GetBone(boneName);
  position = bone ? _skAnima->Self().ToWorld(Vector3(_skAnima->PlaceOf(*bone).position, 0)) : Vector3(0);
  return bone;
}
