/*
 * Opens the one OpenAL device and context that the holders of Get share. It is either the default
 * output, which plays by itself, or a loopback device, which moves only when Advance fetches
 * samples. The constructor makes the choice from a flag, so UseSpeakers has no effect on a device
 * that already exists.
 */
#include "engine/audio/AudioDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <cmath>
#include <stdexcept>

#include "engine/base/Log.h"

static bool s_UseSpeakers = false;

void AudioDevice::UseSpeakers() { s_UseSpeakers = true; }

std::shared_ptr<AudioDevice> AudioDevice::Get() {
  // Weak, so that it doesn't keep the device alive. When the last holder lets go the device
  // closes, and the next Get opens a new one.
  static std::weak_ptr<AudioDevice> s_Device;
  auto device = s_Device.lock();
  if (!device) s_Device = device = std::make_shared<AudioDevice>();
  return device;
}

AudioDevice::AudioDevice() {
  // However many sound at once, nothing is cut off at full scale.
  const ALCint speakers[] = {ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
  // Stereo floats, which is the layout that Advance makes room for.
  const ALCint silent[] = {ALC_FORMAT_CHANNELS_SOFT,
                           ALC_STEREO_SOFT,
                           ALC_FORMAT_TYPE_SOFT,
                           ALC_FLOAT_SOFT,
                           ALC_FREQUENCY,
                           SamplesPerSecond,
                           ALC_HRTF_SOFT,
                           ALC_FALSE,
                           0};
  // If speakers weren't asked for, Begin isn't called, m_Device stays null and the loopback device
  // is opened below.
  m_LacksSpeakers = s_UseSpeakers && !Begin(alcOpenDevice(nullptr), speakers);
  if (m_LacksSpeakers) Log::Info("There are no speakers; the game goes on in silence");
  m_Silent = !m_Device;
  if (m_Silent && !Begin(alcLoopbackOpenDeviceSOFT(nullptr), silent)) throw std::runtime_error("OpenAL has no device");
  alcMakeContextCurrent(m_Context);
  // Distance from the listener doesn't make a sound quieter.
  alDistanceModel(AL_NONE);
}

bool AudioDevice::Begin(ALCdevice* device, const ALCint* wishes) {
  // No device means no context either. On failure both members end up null, so Begin can be called
  // again with another device.
  m_Context = device ? alcCreateContext(device, wishes) : nullptr;
  if (device && !m_Context) alcCloseDevice(device);
  m_Device = m_Context ? device : nullptr;
  return m_Context;
}

AudioDevice::~AudioDevice() {
  // A context must not be current when it is destroyed, and it has to go before its device.
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(m_Context);
  alcCloseDevice(m_Device);
}

void AudioDevice::Pause() const {
  // The loopback device needs no pause: it stands still until the next Advance.
  if (!m_Silent) alcDevicePauseSOFT(m_Device);
}
void AudioDevice::Resume() const {
  if (!m_Silent) alcDeviceResumeSOFT(m_Device);
}

void AudioDevice::Advance(float seconds) {
  if (!m_Silent) return;
  m_Owed += double(seconds) * SamplesPerSecond;
  // The rounding error is carried over, so that sound and game don't drift apart. Frames of 4.8
  // samples give 5, keeping -0.2, then 5 from 4.6, then 4 from 4.4.
  const long samples = std::lround(m_Owed);
  m_Owed -= double(samples);
  m_Heard.resize(size_t(samples) * 2);
  const auto start = std::chrono::steady_clock::now();
  alcRenderSamplesSOFT(m_Device, m_Heard.data(), ALCsizei(samples));
  m_MixingTime += std::chrono::steady_clock::now() - start;
}
