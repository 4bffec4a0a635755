#pragma once
#include <AL/alc.h>

#include <chrono>
#include <memory>
#include <vector>

/// What sounds come out of: the player's speakers, or a silent device that follows the game's clock. With that one a
/// sound ends at the right frame however fast the frames come, and what was heard can be looked at.
class AudioDevice {
 public:
  static constexpr int SamplesPerSecond = 48000;  // of the silent one

  /// To be called before the engine begins. Where there are no speakers, the game goes on with the silent device.
  static void UseSpeakers();

  /// They were asked for, and there are none.
  static bool LacksSpeakers() { return Get()->m_LacksSpeakers; }

  /// The one in use. It lasts as long as somebody holds it.
  static std::shared_ptr<AudioDevice> Get();

  /// A frame has passed. Speakers take what they need by themselves.
  void Advance(float seconds);

  /// All sounds stop where they are, and go on from there.
  void Pause() const;
  void Resume() const;

  /// The last frame as the silent device played it: left and right in turn, 1 is the loudest.
  const std::vector<float>& Heard() const { return m_Heard; }
  /// How long the silent device has mixed since it was made. For speakers that is done beside the game.
  std::chrono::duration<double> MixingTime() const { return m_MixingTime; }

  AudioDevice();
  ~AudioDevice();
  AudioDevice(const AudioDevice&) = delete;
  AudioDevice& operator=(const AudioDevice&) = delete;

 private:
  /// False, with the device closed again, when it doesn't work.
  bool Begin(ALCdevice* device, const ALCint* wishes);

  ALCdevice* m_Device = nullptr;
  ALCcontext* m_Context = nullptr;
  bool m_Silent = false;
  bool m_LacksSpeakers = false;
  double m_Owed = 0;  // samples
  std::vector<float> m_Heard;
  std::chrono::duration<double> m_MixingTime{0};
};
