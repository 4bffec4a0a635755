#pragma once
#include <memory>
#include <string>

#include "engine/scene/files/Assets.h"

class AudioDevice;

/// A sound by path ("Auidio/SE/jump"), in one or two channels: a WAV, FLAC or Ogg file. A long one is read beside
/// the game; who plays it before that is done waits for it.
class AudioClip {
 public:
  /// The last piece of its path.
  const std::string& Name() const { return m_Name; }
  float Seconds() const { return m_Seconds; }

  explicit AudioClip(const AssetFile& asset);
  ~AudioClip();
  AudioClip(const AudioClip&) = delete;
  AudioClip& operator=(const AudioClip&) = delete;

 private:
  friend class Mixer;
  unsigned Buffer(bool right) const;

  std::string m_Name;
  float m_Seconds;
  std::shared_ptr<AudioDevice> m_Device;
  unsigned m_Left = 0, m_Right = 0;  // OpenAL's buffers, one for both when there is one channel
  mutable std::future<std::vector<uint8_t>> m_Filling;
};
