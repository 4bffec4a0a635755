#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Task.h"
#include "engine/skeleton/SkeletonData.h"
#include "game/actors/animation/SpineAniData.h"
#include "game/core/Holds.h"
#include "game/core/MonoBehaviourEx.h"

class Skeleton;

/// Something that happens inside a clip: "AnimEnd", "PlayAudio" or a name that means nothing, and a script line or a
/// message for the fighter's state.
struct SpineEvent {
  std::string name;
  std::string text;
};

/// Drives one skeleton: clips on track 0, what happens in them by its event table, their sounds, changes of speed and
/// colour. Clips run at time scale 2, so that an event frame of 1/30 s passes every 1/60 s.
class SpineAnimation : public MonoBehaviourEx {
 public:
  static constexpr float NormalTimeScale = 2;

  bool CheckIsInit() override;
  void DoUpdate() override;
  void DoDestroy() override;

  ::Skeleton* Skeleton() const { return _skAnima.Get(); }
  void SetSkeleton(::Skeleton* skeleton);

  /// Whom to tell; the skeleton must be set before.
  using Listener = Callback<const std::string& /*clipName*/, const SpineEvent&>;
  void Init(Listener e);
  /// Nobody is told any more.
  void Clear() { Event = {}; }
  /// A preview in a menu: its sounds are not passed on.
  void SetForUI() { _forUI = true; }

  /// Its clips are silent while the heroine is further away than this.
  void SetEarshot(float distance) { m_Earshot = distance; }

  /// Always from the beginning, also when the same clip is playing.
  void Play(const std::string& clipName, bool loop, float timeScale = NormalTimeScale);
  const std::string& CurAniName() const { return _curAniName; }
  /// True once, when a clip that was played a single time is over and has no event that says so.
  bool RanOut();
  /// How many clips it has begun: it tells one blow from the next.
  int Plays() const { return m_Plays; }
  /// Goes on at this event of its clip, and what was to come before that doesn't happen. False when it is over already,
  /// or the clip has none.
  bool SkipTo(std::string_view event);
  /// Whoever played its clip is done with it: it runs on to the next one, but nothing happens in it any more.
  void DropEvents();
  /// Freezes the skeleton until its next clip; nothing happens in a frozen one.
  void Stop();
  /// It runs as ever.
  void Recover();
  /// Freezes it as long as anybody holds it. Whatever speed it is given meanwhile counts from then on.
  void Hold(bool val, const Owner& who);
  /// The same for some seconds.
  void Pause(float time);
  /// After a delay another time scale, and after the time the normal one again.
  void Fast(float time, float delay, float timeScale);
  void StartColorChange(const std::string& path, float time);
  void SetAlpha(float alpha);
  void StopAlpha() { InAlphaAni = false; }

  /// None, with an error in the log, when there is no such slot or bone.
  const SkeletonData::Slot* GetSlot(const std::string& slotName) const;
  const SkeletonData::Bone* GetBone(const std::string& boneName) const;
  bool GetSlotPos(const std::string& slotName, Vector3& position) const;
  bool GetBonePos(const std::string& boneName, Vector3& position) const;

 private:
  void DelayToFast();
  float& Speed();
  Task ChangeColor(std::string path, float time);

  Ref<::Skeleton> _skAnima;
  Listener Event;
  const SpineAniData* _skAniData = nullptr;
  std::vector<const AniEventSubData*> _curEventList;  // what is still to come in this lap
  int _curFrameCount = -1;
  bool _needInit = false;
  bool m_SaysItsEnd = true;   // the clip has its "AnimEnd", or needs none
  bool m_EndsAtOnce = false;  // there is no such clip, and nobody shall wait for its end for ever
  bool _forUI = false;
  std::string _curAniName;
  float m_Earshot = 0;  // 0: heard everywhere
  float CurAlpha = 1;
  bool InAlphaAni = false;
  bool m_IsHeard = true;  // what happens in its clip, by whoever played it
  float m_FastTime = 0, m_FastScale = 1;
  int m_Plays = 0;
  Holds m_Held;
  float m_LaterSpeed = 0;  // once nobody holds it
  Task CurColorCorou;
};
