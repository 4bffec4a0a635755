#pragma once
#include <string>

#include "game/story/guides/GameGuide.h"

// The drills are played against monsters of the place: its placements 900 and 901, which wait for a script. Between the
// steps she walks to its point 3001.

/// She shows one move on monster 900, who stands still for it; meanwhile every hit deals 1. Afterwards he goes to point
/// 3002 and fights in earnest.
class GameGuideDualBlade : public GameGuide {
 public:
  GameGuideDualBlade() : GameGuide(EGuideType::DBSkill) {}

  /// The first line runs as it starts, and says which move it waits for.
  void SetStr(const std::string& s1, const std::string& s2, const std::string& s3);
  void SetStart() override;
  void CheckMassage(EGuideMsg megs) override;
  void Stop() override;

 private:
  std::string guide_1, guide_2, guide_3;
};

/// She breaks the guard of monster 900, which is the end of him, and then the shield of 901.
class GameGuideGreatSword : public GameGuide {
 public:
  GameGuideGreatSword() : GameGuide(EGuideType::GSSkill) {}

  /// The line runs when the shield breaks.
  void SetStr(const std::string& s1) { guideStr = s1; }
  void SetStart() override;
  void CheckMassage(EGuideMsg megs) override;

 private:
  std::string guideStr;
};
