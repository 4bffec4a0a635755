/*
 * Begins and ends a source's one voice in the Mixer; m_Voice is cleared before End runs, so a
 * fading voice no longer belongs to it.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/audio/Mixer.h"
#include "engine/scene/Classes.h"

COMPONENT(AudioSource);

void AudioSource::Play() {
  Stop();
  if (m_Clip && Enabled() && Self().ActiveInTree()) m_Voice = Mixer::Begin(*this);
}

void AudioSource::Stop() {
  if (m_Voice) Mixer::End(*std::exchange(m_Voice, nullptr));
}

void AudioSource::SetVolume(float volume) { m_Volume = std::clamp(volume, 0.0f, 1.0f); }
