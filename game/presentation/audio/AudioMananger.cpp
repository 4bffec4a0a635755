/*
 * Plays sounds by number and keeps two standing tracks. Play takes an idle source from
 * m_MusicCashList or loads the clip and makes a new one; Start enters it in m_AudioPlayList, and
 * Update or a finished fade-out hands it back through Retire. The tracks for BGM and BSE never
 * enter these lists: only their clip is exchanged. Heard joins mute, level fade and the player's
 * settings into one factor, which ChangeVolume applies again after each change. Init must run
 * before the rest, since it makes the tracks and the object that holds all sources.
 */
#include "game/presentation/audio/AudioMananger.h"

#include <fmt/format.h>

#include "engine/scene/Object.h"
#include "engine/scene/Time.h"
#include "engine/scene/files/Files.h"
#include "game/core/ResourceMgr.h"
#include "game/core/SingletonMaking.h"

SINGLETON(AudioMananger);

namespace {

constexpr int FramesBetweenSweeps = 10;  // of the sounds that have ended
constexpr int FadeSteps = 100;
constexpr int LevelFadeSteps = 5;
constexpr float LevelFadeStepTime = 0.2f;
constexpr char TitleMusic[] = "Auidio/BGM/Title";

void PutOnTrack(AudioSource& track, const std::shared_ptr<AudioClip>& clip, float begin = 0) {
  if (!clip) return track.Stop();
  // A clip of the same name plays on, so that music shared by two places doesn't start over
  // between them.
  if (track.IsPlaying() && track.m_Clip->Name() == clip->Name()) return;
  track.m_Clip = clip;
  track.m_Begin = begin;
  track.Play();
}

}

bool AudioMananger::Init() {
  if (Preferences::Has("MusicValue")) SetMusicValue(Preferences::Get("MusicValue", 1));
  if (Preferences::Has("SoundValue")) SetSoundValue(Preferences::Get("SoundValue", 1));
  m_bMute = Preferences::Get("Mute", 0) != 0;
  IsStaticJoystick = std::clamp(int(Preferences::Get("Joystick", 1)), 0, 2);
  m_MusicCashContainer = Object::Create("Music Cash");
  // Pooled sources and both tracks are its children, so they outlive a change of scene with it.
  m_MusicCashContainer->KeepAcrossScenes();
  m_CurPlayBGM = NewSource("BGM");
  m_CurPlayBSE = NewSource("BSE");
  m_CurPlayBGM->m_Loop = m_CurPlayBSE->m_Loop = true;
  return true;
}

void AudioMananger::Update() {
  RunTimedCallbacks();
  if (Time::Frame() % FramesBetweenSweeps != 0) return;
  for (auto next = m_AudioPlayList.begin(); next != m_AudioPlayList.end();) {
    // The iterator moves on before Retire erases the entry, which would make it invalid.
    const auto& [id, sound] = *next++;
    // A looping sound stays listed even while it isn't playing; it leaves by StopAudio.
    if (!sound.Source || !(sound.Source->IsPlaying() || sound.Source->m_Loop)) Retire(id);
  }
}

void AudioMananger::CleanUp() {
  // Only idle sources go. Sounds still on the play list keep theirs.
  for (const auto& source : std::exchange(m_MusicCashList, {}))
    if (source) source->Self().Destroy();
}

// --- sounds

int AudioMananger::Play(const AudioData& data) {
  // Cuts the name at its first dot: "hit.wav" becomes "hit". Without a dot, find returns npos and
  // the whole name is kept.
  const std::string_view name = std::string_view(data.Path).substr(0, data.Path.find('.'));
  fmt::memory_buffer path;
  fmt::format_to(fmt::appender(path), "Auidio/{}/{}", ToText(data.Type), name);
  return Play({path.data(), path.size()}, data);
}

// A sound begun in this same frame, at least as loud, answers with its own number. Two callers may
// then hold one number, and stopping it silences the sound for both.
int AudioMananger::Play(std::string_view path, const AudioData& data) {
  // A blow may strike a whole crowd. Its sound many times over in one frame would be the same, and far too loud.
  for (const auto& [id, sound] : m_AudioPlayList)
    if (sound.Frame == Time::Frame() && !data.Loop && sound.Volume >= data.Volume && sound.Source &&
        sound.Source->Self().Name() == path)
      return id;

  const int id = ++m_iAudioID;
  // A source bears the path of its clip as its name and keeps the clip while idle, so a match
  // needs no loading.
  const auto idle = std::ranges::find_if(
      m_MusicCashList, [&](const Ref<AudioSource>& source) { return source && source->Self().Name() == path; });
  if (idle != m_MusicCashList.end()) {
    AudioSource& source = **idle;
    m_MusicCashList.erase(idle);
    source.Self().SetActive(true);
    Start(id, data, source);
    return id;
  }

  const std::string file(path);
  // The number is given out before the clip is there. Until it arrives, this entry is all that
  // StopAudio can find of the sound.
  m_Loading[file] = id;
  const auto arrived = [this, id, file, data](std::shared_ptr<AudioClip> clip) {
    if (!m_Loading.erase(file)) return;  // it was stopped meanwhile
    if (!clip) return Log::Warning("there is no sound {}", file);
    AudioSource* source = NewSource(file);
    source->m_Clip = std::move(clip);
    Start(id, data, *source);
  };
  ResourceMgr::Instance().LoadAsyn<AudioClip>(file, {this, arrived});
  return id;
}

int AudioMananger::PlayBGM(const AudioData& data) {
  if (data.Path != m_CurBGM) {
    m_CurBGM = data.Path;
    return m_iCurBGMID = Play(data);
  }
  // The same music isn't started again, only its volume is set, and the caller gets 0 instead of
  // its number.
  if (AudioSource* source = GetAudioByID(m_iCurBGMID)) source->SetVolume(data.Volume * Heard(AudioType::BGM));
  return 0;
}

void AudioMananger::StopAudio(int audioID) {
  // A sound still loading has no source to fade. Without its entry, the arriving clip is dropped.
  std::erase_if(m_Loading, [audioID](const auto& loading) { return loading.second == audioID; });
  if (GetAudioByID(audioID)) FadeOut(audioID, m_AudioPlayList[audioID].OutTime);
}

AudioSource* AudioMananger::GetAudioByID(int id) const {
  const auto found = m_AudioPlayList.find(id);
  return found == m_AudioPlayList.end() ? nullptr : found->second.Source.Get();
}

AudioSource* AudioMananger::NewSource(const std::string& name) {
  return Object::Create(name, m_MusicCashContainer.Get())->Add<AudioSource>();
}

void AudioMananger::Start(int id, const AudioData& data, AudioSource& source) {
  source.SetVolume(data.Volume * Heard(data.Type));
  source.m_Pitch = data.Pitch;
  source.m_Pan = data.Pan;
  source.m_Loop = data.Loop;
  source.Play();
  // The volume is listed as it was asked for, without the factor of Heard, so that ChangeVolume
  // can work it out afresh: 0.5 is heard as 0.4 at a setting of 0.8, and as 0.2 at 0.4.
  m_AudioPlayList[id] = {data.Type, data.Volume, data.OutTime, &source, Time::Frame()};
  // The volume just set is the goal of the fade, which itself begins by setting it to 0.
  if (data.Fadein && data.InTime > 0) FadeIn(id, source.Volume(), data.InTime);
}

/// From the play list into the pool.
void AudioMananger::Retire(int id) {
  // If the source has been destroyed, only the entry is left to remove.
  if (AudioSource* source = GetAudioByID(id)) {
    source->Self().SetActive(false);
    m_MusicCashList.push_back(source);
  }
  m_AudioPlayList.erase(id);
}

void AudioMananger::RunTimedCallbacks() {
  // A callback may queue another one.
  for (size_t i = 0; i < m_SpineList.size(); ++i) {
    m_SpineList[i].Time -= Time::Delta();
    // The callback is taken out before it runs, because it may make the list grow and move its
    // entries. The emptied slot marks the entry for removal below. One appended meanwhile is
    // reached in this same pass and already loses this frame's time.
    if (m_SpineList[i].Time <= 0) std::exchange(m_SpineList[i].Callback, {})();
  }
  std::erase_if(m_SpineList, [](const SpineAni& entry) { return !entry.Callback; });
}

// The fades go by the id, since a sound that ends under them hands its source on to another.

Task AudioMananger::FadeIn(int id, float volume, float fixTime) {
  GetAudioByID(id)->SetVolume(0);
  for (int step = 0; step < FadeSteps; ++step) {
    AudioSource* source = GetAudioByID(id);
    if (!source) co_return;
    // For a volume of 0.8 over 2 seconds, each step adds 0.008 and waits 0.02 seconds.
    source->SetVolume(source->Volume() + volume / FadeSteps);
    co_await Seconds(fixTime / FadeSteps);
  }
}

Task AudioMananger::FadeOut(int id, float fixTime) {
  const float volume = GetAudioByID(id)->Volume();
  // With no time to fade, the loop is skipped and the sound retires at once.
  for (int step = 0; fixTime > 0 && step < FadeSteps; ++step) {
    AudioSource* source = GetAudioByID(id);
    if (!source) co_return;
    source->SetVolume(source->Volume() - volume / FadeSteps);
    co_await Seconds(fixTime / FadeSteps);
  }
  Retire(id);
}

// --- the tracks

void AudioMananger::PlayBGM() {
  // Set before ChangeVolume, which leaves this track alone unless the title is on it.
  m_TitleOnTrack = true;
  PutOnTrack(*m_CurPlayBGM, ResourceMgr::Instance().Load<AudioClip>(TitleMusic));
  ChangeVolume();
}

void AudioMananger::ChangeBGM(const AudioSource* src) {
  m_TitleOnTrack = false;
  PutOnTrack(*m_CurPlayBGM, src ? src->m_Clip : nullptr, src ? src->m_Begin : 0);
}

void AudioMananger::ChangeBSE(const AudioSource* src) { PutOnTrack(*m_CurPlayBSE, src ? src->m_Clip : nullptr); }

// --- volumes

float AudioMananger::Heard(AudioType type) const {
  // Music at 0.8 is heard at 0.4 when the level fade stands at 0.5. Every type other than BGM goes
  // by the sound value.
  return m_bMute ? 0 : m_LevelFade * (type == AudioType::BGM ? m_MusicValue : m_SoundValue);
}

void AudioMananger::SetValue(const char* preference, float& kept, float value) {
  // A value outside 0 to 1 is ignored, and the kept one stays.
  if (value >= 0 && value <= 1) kept = value;
  // The -1 for a missing preference lies outside that range, so a value that was never stored gets
  // written.
  if (Preferences::Get(preference, -1) != kept) Preferences::Set(preference, kept);
  ChangeVolume();
}

void AudioMananger::SetMute(bool mute) {
  if (std::exchange(m_bMute, mute) != mute) Preferences::Set("Mute", mute);
  ChangeVolume();
}

void AudioMananger::ChangeVolume() {
  for (const auto& [id, sound] : m_AudioPlayList)
    if (sound.Source) sound.Source->SetVolume(sound.Volume * Heard(sound.Type));
  if (m_TitleOnTrack) ChangeBGMVolume(Heard(AudioType::BGM));
}

void AudioMananger::ChangeVolumeByLevel(float, bool val) {
  // Two fades at once would both write m_LevelFade.
  m_FadeOrInCoroutine.Stop();
  // Fading in starts from silence, fading out from wherever the last fade had come to.
  m_FadeOrInCoroutine = val ? FadeLevel(0, 1) : FadeLevel(m_LevelFade, 0);
}

Task AudioMananger::FadeLevel(float from, float to) {
  for (int step = 1; step <= LevelFadeSteps; ++step) {
    // From 1 to 0 it passes 0.8, 0.6, 0.4, 0.2 and 0. The first step comes at once, so silence is
    // reached after four waits, about 0.8 seconds.
    m_LevelFade = Lerp(from, to, float(step) / LevelFadeSteps);
    ChangeVolume();
    co_await Seconds(LevelFadeStepTime);
  }
}
