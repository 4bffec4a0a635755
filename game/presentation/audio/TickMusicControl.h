#pragma once
#include "game/core/MonoBehaviourEx.h"
#include "game/presentation/audio/AudioMananger.h"

/// A scene's music source, as it stands in the content, below "MusicRoot":
///
///   <object name="River">
///     <AudioSource clip="Auidio/BSE/ford" volume="0.6" loop="true"/>
///     <MusicControl mType="BSE" mAudioSource="."/>
///   </object>
class MusicControl : public Component {
 public:
  using Type = AudioMananger::AudioType;

  Type mType = Type::BGM;
  Ref<AudioSource> mAudioSource;
  bool Is3DMusic = false;  // it is heard from where it is
  float MaxDistance = 0;   // silent beyond this
  float MinDistance = 0;   // full within this
  bool IsPlayOnAwake = true;

  void Fields(auto& f) {
    f("mType", mType);
    f("mAudioSource", mAudioSource);
    f("Is3DMusic", Is3DMusic);
    f("MaxDistance", MaxDistance);
    f("MinDistance", MinDistance);
    f("IsPlayOnAwake", IsPlayOnAwake);
  }
};

/// Plays a scene's music source. Music and ambience go to the manager's tracks, so that they carry over into the next
/// place; other sounds come from the source itself.
class TickMusicControl : public MonoBehaviourEx {
 public:
  /// Gives one to each source below the object that has none yet. Nothing for a missing object.
  static void AddBelow(const Object* musicRoot);
  void Init(const MusicControl& mc);

  void DoPlay();
  /// Volumes as the content gives them, before the player's own.
  Task PlayFadeIn(float from, float to, float time);
  /// Stops at its end, the track too.
  Task PlayFadeOut(float time);

  void DoEnable() override;
  void DoDisable() override;
  void DoUpdate() override;

  bool IsPlayOnAwake = false;

 private:
  using Type = MusicControl::Type;

  void CheckMusicVolume();
  void SetVolume(float volume);
  void FollowHeroine();
  Task Fade(float to, float time);

  Type m_Type = Type::BGM;
  Ref<AudioSource> m_AudioSource;
  float m_SetMaxVolume = 1;
  bool m_bIs3DMusic = false;
  float m_MaxDistance = 0, m_MinDistance = 0;
  bool m_bIsPlay = false;
  bool m_bIsFadeInOrOut = false;
};
