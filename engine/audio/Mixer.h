#pragma once
#include <memory>
#include <vector>

#include "engine/scene/Engine.h"

class AudioClip;
class AudioDevice;
class AudioSource;

/// A clip that sounds. OpenAL would place it somewhere around the listener; we want its two sides apart, each as loud
/// as we say. So the left and the right one are sources of their own.
struct Voice {
  AudioSource* source;  // none once it was stopped
  std::shared_ptr<AudioClip> clip;
  unsigned sides[2];
  bool begun = false;
  float gains[2] = {};
  int framesToFade = 0;
};

/// Plays what the audio sources want, picture by picture.
class Mixer final : public System {
 public:
  /// It begins with the end of this frame, with all that is set by then. None when too many sound already.
  static Voice* Begin(AudioSource& source);
  /// It fades quickly, since a sound that breaks off clicks. What goes round and round, like rain or a tune, takes
  /// longer.
  static void End(Voice& voice);

  Mixer();
  ~Mixer();
  void Run(Phase phase) override;

 private:
  std::unique_ptr<Voice> FreeVoice();
  static void Follow(Voice& voice);
  static bool HasEnded(Voice& voice);
  void StandStill();
  void GoOn();

  std::shared_ptr<AudioDevice> m_Device;  // from the first sound on
  std::vector<std::unique_ptr<Voice>> m_Voices;
  double m_Heard = 0;  // up to this moment of the real time
  int m_FramesStill = 0;
  std::vector<std::unique_ptr<Voice>> m_Spare;  // that have ended, and keep their sides for the next
};
