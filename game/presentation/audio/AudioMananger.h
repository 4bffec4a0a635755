#pragma once
#include <string>

#include "engine/base/Event.h"
#include "game/core/Manager.h"
#include "game/core/NotBuilt.h"

/// Everything the player hears.
class AudioMananger : public GameMgrBase<AudioMananger> {
 public:
  enum class AudioType { BGM, BSE, SE };  // music, ambience, sound effects

  struct AudioData {
    std::string Path;
    AudioType Type = AudioType::BGM;
    float Volume = 1;
    float Pitch = 1;
    float Pan = 0;
    bool Loop = false;
    float InTime = 0;
    float OutTime = 0;
  };

  /// Plays the sound of this name and type. Returns its play id.
  int Play(const AudioData&) { return NotBuilt(), 0; }
  /// The same with the whole resource path.
  int PlayWithEnoughPath(const AudioData&) { return NotBuilt(), 0; }
  /// Calls back when this many seconds have passed: a clip's sounds begin at their offsets.
  void PlayBySpineAni(float, Callback<>) { NotBuilt(); }
  /// Raises all volumes from silence to where they were, or lowers them to silence, within a second.
  void ChangeVolumeByLevel(float, bool) { NotBuilt(); }

  int IsStaticJoystick = 1;  // the touch controls: 0 buttons, 1 a fixed joystick, 2 one that follows the finger
};
ENUM_NAMES(AudioMananger::AudioType, BGM, BSE, SE)
