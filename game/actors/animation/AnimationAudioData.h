#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/core/BaseData.h"

/// The sounds of clips, by the name of the skeleton's object and that of the clip.
class AnimationAudioData : public BaseData {
 public:
  struct Audio {
    std::string AudioName;  // none: no sound
    float BeginTime = 0;
    float Volume = 0;
  };
  struct AudioData {
    std::string ActorName;
    std::string Name;
    std::array<Audio, 4> Audios;
  };

  void SetBaseData(const std::string& text) override;
  /// None for a silent clip.
  const AudioData* GetAudioData(const std::string& actor, const std::string& aniName) const;

 private:
  std::vector<AudioData> m_AudioDatas;
};
