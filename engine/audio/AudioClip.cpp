/*
 * Turns a sound file into OpenAL buffers, one mono buffer for each channel. The constructor reads
 * the header, takes hold of the device and makes the buffers; a short sound is filled in there, a
 * longer one through Assets::Decode. Buffer waits for that filling before it hands out a buffer.
 */
#include "engine/audio/AudioClip.h"

#include <AL/al.h>
#include <sndfile.h>

#include <array>
#include <vector>

#include "engine/audio/AudioDevice.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"

namespace {

const bool audioClipRegistered = Assets::Kind<AudioClip>(
    {".wav", ".flac", ".ogg"}, [](const AssetFile& asset) { return std::make_shared<AudioClip>(asset); });

constexpr float LongestAtOnce = 3;  // seconds: blows and steps must not come a frame late

// In frames, so a block of two channels holds twice as many samples.
constexpr sf_count_t Block = 1 << 16;

/// What the file has for the left and, with two channels, for the right. It is read until it ends, since libsndfile
/// can't tell the length of every Ogg file.
std::array<std::vector<short>, 2> ReadSides(SNDFILE* file, const SF_INFO& info) {
  const auto channels = size_t(info.channels);
  std::array<std::vector<short>, 2> sides;
  auto& [left, right] = sides;
  size_t frames = 0;
  // Starts at Block only to enter the loop. Each round makes room for a full block behind what is
  // there; an error counts as 0 and ends the reading like the end of the file.
  for (sf_count_t read = Block; read > 0; frames += size_t(read)) {
    left.resize((frames + Block) * channels);
    read = std::max<sf_count_t>(sf_readf_short(file, &left[frames * channels], Block), 0);
  }
  if (channels == 2) right.resize(frames);
  // Splits in place. Going upwards, left[i] is overwritten only after it was read: from L0 R0 L1
  // R1, step 1 reads places 3 and 2, then writes place 1. With one channel right is empty and
  // nothing moves.
  for (size_t i = 0; i < right.size(); ++i) right[i] = left[2 * i + 1], left[i] = left[2 * i];
  // Cuts off the unused end of the last block and, with two channels, the leftover half.
  left.resize(frames);
  return sides;
}

}

AudioClip::AudioClip(const AssetFile& asset) : m_Name(asset.file.stem().string()) {
  SF_INFO info{};
  const std::shared_ptr<SNDFILE> file(sf_open(asset.file.c_str(), SFM_READ, &info), sf_close);
  if (!file) throw ContentError(asset.file.string() + ": " + sf_strerror(nullptr));
  if (info.channels > 2) throw ContentError(asset.file.string() + ": a sound has one or two channels");
  if (info.frames <= 0) throw ContentError(asset.file.string() + ": there is nothing to hear");
  // Decoded samples beyond full scale stay at the limit instead of wrapping round to the other
  // sign.
  sf_command(file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
  m_Seconds = float(info.frames) / float(info.samplerate);

  // Comes before the first OpenAL call, which needs the device's context. Held as a member, it
  // outlasts the deletion of the buffers.
  m_Device = AudioDevice::Get();
  alGenBuffers(1, &m_Left);
  m_Right = m_Left;
  if (info.channels == 2) alGenBuffers(1, &m_Right);
  // Holds copies instead of the clip itself; its share in the file keeps that open after the
  // constructor has returned.
  const auto fill = [file, info, buffers = std::array{m_Left, m_Right}] {
    const auto sides = ReadSides(file.get(), info);
    for (size_t side = 0; side < size_t(info.channels); ++side)
      alBufferData(buffers[side], AL_FORMAT_MONO16, sides[side].data(), ALsizei(sides[side].size() * sizeof(short)),
                   info.samplerate);
    return std::vector<uint8_t>();
  };
  // 144,000 frames at 48,000 a second are exactly 3 seconds and still filled at once.
  if (m_Seconds > LongestAtOnce)
    m_Filling = Assets::Decode(fill);
  else
    fill();
}

unsigned AudioClip::Buffer(bool right) const {
  // get leaves the future invalid, so later calls skip this. It also throws here what went wrong
  // in the filling.
  if (m_Filling.valid()) Guard(m_Name, [this] { m_Filling.get(); });
  return right ? m_Right : m_Left;
}

AudioClip::~AudioClip() {
  m_Filling = {};  // waits for it
  alDeleteBuffers(1, &m_Left);
  // With one channel both fields name the same buffer, which is deleted once.
  if (m_Right != m_Left) alDeleteBuffers(1, &m_Right);
}
