#pragma once
#include <map>
#include <memory_resource>
#include <string>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/base/Event.h"
#include "engine/scene/Task.h"
#include "game/core/Manager.h"

/// Everything the player hears: sounds that are asked for by name, and two tracks, music and ambience, that go round
/// and round and outlive scenes. The music sources of a place say what is on the tracks (TickMusicControl.h).
class AudioMananger : public GameMgrBase<AudioMananger> {
 public:
  enum class AudioType { BGM, BSE, SE };  // music, ambience, sound effects

  struct AudioData {
    std::string Path;
    AudioType Type = AudioType::BGM;
    float Volume = 1;
    float Pitch = 1;
    float Pan = 0;
    bool Loop = false;
    float InTime = 0;
    float OutTime = 0;  // when it is stopped
    bool Fadein = false;
  };

  bool Init() override;
  void Update() override;
  /// Lets go of the sounds that wait to be used again.
  void CleanUp() override;

  // --- sounds
  /// Plays the sound of this name and type, a frame later when it must be loaded first. Returns its play id.
  int Play(const AudioData& data);
  /// The same with the whole resource path.
  int PlayWithEnoughPath(const AudioData& data) { return Play(data.Path, data); }
  /// The music that was asked for last isn't begun again: it only takes the new volume, and the id is 0.
  int PlayBGM(const AudioData& data);
  void StopAudio(int audioID);
  /// None while it doesn't sound.
  AudioSource* GetAudioByID(int id) const;
  /// Calls back when this many seconds have passed: a clip's sounds begin at their offsets.
  void PlayBySpineAni(float beginTime, Callback<> callback) { m_SpineList.push_back({beginTime, std::move(callback)}); }

  // --- the tracks
  /// Puts the title's music on its track.
  void PlayBGM();
  /// The track takes this source's clip; one that it plays already goes on. Without a clip it stops.
  void ChangeBGM(const AudioSource* src);
  void ChangeBSE(const AudioSource* src);
  /// Whether the music on the track, or the last that was, is this source's. Only then its volume is its matter.
  bool HasOnBGM(const AudioSource& src) const { return m_CurPlayBGM->m_Clip == src.m_Clip; }
  /// As it is heard: the caller has reckoned with Heard().
  void ChangeBGMVolume(float val) { m_CurPlayBGM->SetVolume(val); }
  void ChangeBSEVolume(float val) { m_CurPlayBSE->SetVolume(val); }
  void StopBGM() { m_CurPlayBGM->Stop(); }
  void StopBSE() { m_CurPlayBSE->Stop(); }

  // --- volumes
  /// The player's own, which are kept on the device. Values outside of 0 to 1 are refused.
  float MusicValue() const { return m_MusicValue; }
  float SoundValue() const { return m_SoundValue; }
  void SetMusicValue(float value) { SetValue("MusicValue", m_MusicValue, value); }
  void SetSoundValue(float value) { SetValue("SoundValue", m_SoundValue, value); }
  bool Mute() const { return m_bMute; }
  void SetMute(bool mute);
  /// Raises everything from silence, or lowers it to silence, within a second whatever the time says. The player's own
  /// volumes stay as they are.
  void ChangeVolumeByLevel(float time, bool val);
  /// What is left of a volume of this type after all of these.
  float Heard(AudioType type) const;

  int IsStaticJoystick = 1;  // the touch controls: 0 buttons, 1 a fixed joystick, 2 one that follows the finger

 private:
  struct Playing {
    AudioType Type;
    float Volume, OutTime;
    Ref<AudioSource> Source;
    int64_t Frame;  // in which it began
  };
  struct SpineAni {
    float Time;  // that is left
    ::Callback<> Callback;
  };

  int Play(std::string_view path, const AudioData& data);
  AudioSource* NewSource(const std::string& name);
  void Start(int id, const AudioData& data, AudioSource& source);
  void Retire(int id);
  void RunTimedCallbacks();
  Task FadeIn(int id, float volume, float fixTime);
  Task FadeOut(int id, float fixTime);

  void SetValue(const char* preference, float& kept, float value);
  void ChangeVolume();
  Task FadeLevel(float from, float to);

  std::pmr::unsynchronized_pool_resource m_Entries;  // so that a sound from the pool asks for no memory
  std::pmr::map<int, Playing> m_AudioPlayList{&m_Entries};
  std::map<std::string, int> m_Loading;           // by path, who is to be heard when the clip is there
  std::vector<Ref<AudioSource>> m_MusicCashList;  // idle ones, whose objects are called like their paths
  std::vector<SpineAni> m_SpineList;
  Ref<Object> m_MusicCashContainer;
  int m_iAudioID = 1;

  Ref<AudioSource> m_CurPlayBGM, m_CurPlayBSE;
  bool m_TitleOnTrack = false;  // no music source looks after its volume
  std::string m_CurBGM;         // the last music that was asked for by name
  int m_iCurBGMID = 0;

  float m_MusicValue = 1;
  float m_SoundValue = 1;
  bool m_bMute = false;
  float m_LevelFade = 1;
  Task m_FadeOrInCoroutine;
};
ENUM_NAMES(AudioMananger::AudioType, BGM, BSE, SE)
