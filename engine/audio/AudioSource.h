#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

struct Voice;

/// Sounds, one at a time. Any number of sources may be heard together. Slow motion and pauses don't touch them.
///
///   <AudioSource clip="Auidio/BSE/Wind" volume="0.5" loop="true"/>
class AudioSource final : public Component {
 public:
  /// Always anew. Without a clip, or when it or its object is switched off, nothing happens.
  void Play();
  void Stop();
  /// Until the clip has ended, the source is stopped or its object becomes inactive.
  bool IsPlaying() const { return m_Voice != nullptr; }

  float Volume() const { return m_Volume; }
  void SetVolume(float volume);  // 0 to 1

  std::shared_ptr<AudioClip> m_Clip;  // another one is heard from the next Play on
  float m_Pitch = 1;                  // how fast it plays
  float m_Pan = 0;                    // −1 is left alone, 1 right alone; in the middle both are full
  bool m_Loop = false;
  float m_Begin = 0;  // seconds into the clip; after its end a loop goes on with all of it

  void OnDisable() override { Stop(); }

  void Fields(auto& f) {
    f("clip", m_Clip);
    f("volume", m_Volume);
    f("pitch", m_Pitch);
    f("pan", m_Pan);
    f("loop", m_Loop);
    f("begin", m_Begin);
  }

 private:
  friend class Mixer;

  float m_Volume = 1;
  Voice* m_Voice = nullptr;
};
