#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"

/// How steps sound and look on a floor.
class FloorEffect : public Component {
 public:
  /// Empty when there is none. The last of several is never chosen.
  const std::string& GetRandomSound() const { return Choose(VoiceList); }
  const std::string& GetRandomParticle() const { return Choose(ParticleList); }

  void Fields(auto& f) {
    f("VoiceList", VoiceList);
    f("ParticleList", ParticleList);
  }

  std::vector<std::string> VoiceList, ParticleList;

 private:
  static const std::string& Choose(const std::vector<std::string>& list);
};
