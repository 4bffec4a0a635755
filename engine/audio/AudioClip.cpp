#include "engine/audio/AudioClip.h"

#include <AL/al.h>
#include <sndfile.h>

#include <vector>

#include "engine/audio/AudioDevice.h"
#include "engine/base/Fields.h"

static const bool registered = Assets::Kind<AudioClip>(
    {".wav", ".flac", ".ogg"}, [](const AssetFile& asset) { return std::make_shared<AudioClip>(asset); });

AudioClip::AudioClip(const AssetFile& asset) : m_Name(asset.file.stem().string()) {
  SF_INFO info{};
  const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open(asset.file.c_str(), SFM_READ, &info), sf_close);
  if (!file) throw ContentError(asset.file.string() + ": " + sf_strerror(nullptr));
  if (info.channels > 2) throw ContentError(asset.file.string() + ": a sound has one or two channels");
  sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);

  const auto channels = size_t(info.channels);
  std::vector<short> samples(size_t(info.frames) * channels);
  samples.resize(size_t(sf_readf_short(file.get(), samples.data(), info.frames)) * channels);
  if (samples.empty()) throw ContentError(asset.file.string() + ": there is nothing to hear");
  m_Seconds = float(samples.size() / channels) / float(info.samplerate);

  m_Device = AudioDevice::Get();
  const auto load = [&](size_t channel) {
    // A tune is millions of samples in one channel, which need no sorting.
    std::vector<short> side = channels == 1 ? std::move(samples) : std::vector<short>(samples.size() / channels);
    for (size_t i = 0; channels > 1 && i < side.size(); ++i) side[i] = samples[i * channels + channel];
    unsigned buffer;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_MONO16, side.data(), ALsizei(side.size() * sizeof(short)), info.samplerate);
    return buffer;
  };
  m_Left = load(0);
  m_Right = channels == 2 ? load(1) : m_Left;
}

AudioClip::~AudioClip() {
  alDeleteBuffers(1, &m_Left);
  if (m_Right != m_Left) alDeleteBuffers(1, &m_Right);
}
