/*
 * Turns sounding sources into voices, each a pair of OpenAL sources. Begin fills a spare or new
 * voice; Run then copies the source's settings to it once a picture, starts it, and moves what has
 * ended to m_Spare. Voice and AudioSource point at each other: End cuts the link when the source
 * stops, HasEnded when the clip runs out.
 */
#include "engine/audio/Mixer.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/scene/Time.h"

static const bool mixerRegistered = System::Register<Mixer>(Phase::Draw);

static Mixer* s_Mixer = nullptr;

constexpr int FramesToFade = 3;  // speakers ask for new sound about every 20 ms
constexpr int FramesToFadeALoop = 45;

Mixer::Mixer() { s_Mixer = this; }

Mixer::~Mixer() {
  for (const auto& voice : m_Voices) alDeleteSources(2, voice->sides);
  for (const auto& voice : m_Spare) alDeleteSources(2, voice->sides);
  s_Mixer = nullptr;
}

/// None when OpenAL has no more sources.
std::unique_ptr<Voice> Mixer::FreeVoice() {
  if (!m_Spare.empty()) {
    auto voice = std::move(m_Spare.back());
    m_Spare.pop_back();
    return voice;
  }
  if (!m_Device) m_Device = AudioDevice::Get();
  auto voice = std::make_unique<Voice>();
  // Drops any older error, so that the check below sees only whether alGenSources failed.
  alGetError();
  alGenSources(2, voice->sides);
  if (alGetError() != AL_NO_ERROR) return nullptr;
  for (const bool right : {false, true}) {
    alSourcei(voice->sides[right], AL_SOURCE_RELATIVE, true);
    alSource3f(voice->sides[right], AL_POSITION, right ? 1 : -1, 0, 0);
  }
  return voice;
}

Voice* Mixer::Begin(AudioSource& source) {
  const AudioClip& clip = *source.m_Clip;
  auto voice = s_Mixer->FreeVoice();
  if (!voice) {
    Log::Warning("{}: too many sounds at once", clip.Name());
    return nullptr;
  }
  voice->source = &source;
  voice->clip = source.m_Clip;
  voice->begun = false;
  for (const bool right : {false, true}) {
    alSourcei(voice->sides[right], AL_BUFFER, int(clip.Buffer(right)));
    alSourcef(voice->sides[right], AL_SEC_OFFSET, source.m_Begin);
  }
  return s_Mixer->m_Voices.emplace_back(std::move(voice)).get();
}

void Mixer::End(Voice& voice) {
  const bool loop = std::exchange(voice.source, nullptr)->m_Loop;
  // A loop gets 3 + 45 = 48: Follow gives it 45/45 of its last gain, then 44/45, down to 0 at 3,
  // and stays silent for the last three pictures. Other sounds get 3 and so go silent at once. A
  // voice not yet begun is never heard.
  voice.framesToFade = !voice.begun ? 0 : loop ? FramesToFade + FramesToFadeALoop : FramesToFade;
}

/// Once a picture, however many frames it took: what fades needs the time in which the speakers take it up.
void Mixer::Run(Phase) {
  // Moves m_Heard on before the returns, so that time without a device or standing still isn't
  // passed to Advance later.
  const double passed = Time::RealNow() - std::exchange(m_Heard, Time::RealNow());
  if (!m_Device) return;
  if (Engine::StandsStill()) return StandStill();
  if (m_FramesStill > 0) GoOn();
  alDeferUpdatesSOFT();
  for (const auto& voice : m_Voices) Follow(*voice);
  alProcessUpdatesSOFT();
  m_Device->Advance(float(passed));
  // Must come after Follow: a voice that was not started yet isn't AL_PLAYING and would be taken
  // for ended.
  for (auto& voice : m_Voices)
    if (HasEnded(*voice)) m_Spare.push_back(std::move(voice));
  std::erase(m_Voices, nullptr);
}

/// Silence comes a frame earlier, since the device breaks off whatever is heard.
void Mixer::StandStill() {
  ++m_FramesStill;
  if (m_FramesStill == 1) alListenerf(AL_GAIN, 0);
  if (m_FramesStill == 2) m_Device->Pause();
}

void Mixer::GoOn() {
  m_FramesStill = 0;
  // After a single still frame Pause was not called yet, so Resome must bear a device that still
  // runs.
  m_Device->Resume();
  alListenerf(AL_GAIN, 1);
}

void Mixer::Follow(Voice& voice) {
  const AudioSource* source = voice.source;
  for (const bool right : {false, true}) {
    const unsigned side = voice.sides[right];
    if (!source) {
      const int left = std::max(voice.framesToFade - FramesToFade, 0);
      alSourcef(side, AL_GAIN, voice.gains[right] * float(left) / FramesToFadeALoop);
      continue;
    }
    // With m_Pan 0.5 and volume 0.8 the left gets 0.5 * 0.8 = 0.4, the right is held at 1 and gets
    // 0.8.
    const float balance = std::clamp(right ? 1 + source->m_Pan : 1 - source->m_Pan, 0.0f, 1.0f);
    alSourcef(side, AL_GAIN, voice.gains[right] = source->m_Volume * balance);
    alSourcef(side, AL_PITCH, source->m_Pitch);
    alSourcei(side, AL_LOOPING, source->m_Loop);
  }
  if (source && !std::exchange(voice.begun, true)) alSourcePlayv(2, voice.sides);
}

bool Mixer::HasEnded(Voice& voice) {
  int state;
  alGetSourcei(voice.sides[0], AL_SOURCE_STATE, &state);
  // The countdown moves only for a stopped voice, as the source is asked first.
  if (state == AL_PLAYING && (voice.source || --voice.framesToFade > 0)) return false;
  if (voice.source) voice.source->m_Voice = nullptr;
  alSourceRewindv(2, voice.sides);
  // OpenAL changes a buffer only on a source that doesn't play, hence the rewind before; and it
  // deletes none that is still attached, hence the clip is let go after.
  for (const unsigned side : voice.sides) alSourcei(side, AL_BUFFER, AL_NONE);
  voice.clip = nullptr;
  return true;
}
