#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "game/core/BaseData.h"

/// Something that happens when a clip reaches a frame. A clip has 30 frames a second, and the game plays clips at
/// double speed: so a frame is 1/60 s of the game.
struct AniEventSubData {
  std::string DataName;
  std::string EventString;
  int FramesCount = 0;
  void Fields(auto& f) {
    f("DataName", DataName);
    f("EventString", EventString);
    f("FramesCount", FramesCount);
  }
};

struct AniEventData {
  std::string Name;  // of the clip
  std::vector<AniEventSubData> EventList;

  /// Whoever plays the clip a single time will hear of its end.
  bool HasEnd() const {
    return std::ranges::any_of(EventList, [](const AniEventSubData& event) { return event.DataName == "AnimEnd"; });
  }
  void Fields(auto& f) {
    f("Name", Name);
    f("EventList", EventList);
  }
};

/// What happens in the clips of one skeleton. Its file is called like the object that has the skeleton.
///
///   <AniEventData Name="W1_jump_3"><EventList>
///     <AniEventSubData FramesCount="1" DataName="Script" EventString="playStepSound()"/>
///     <AniEventSubData FramesCount="14" DataName="AnimEnd"/>
///   </EventList></AniEventData>
///
/// Figures that share clips share what happens in them:
///
///   <ArrayOfAniEventData like="PaperFigure">     for each clip that isn't named here, the events of that table
///     <Clips name="W2_" as="W1_"/>               and for each W2_x that isn't, those of W1_x
class SpineAniData : public BaseData {
 public:
  void SetBaseData(const std::string& text) override;
  /// Empty for a clip in which nothing happens.
  const AniEventData& GetAniDataByName(const std::string& name) const;
  const std::vector<AniEventData>& Clips() const { return m_AniEventData; }

 private:
  void Read(const std::string& text, int depth);
  void AddIfNew(AniEventData clip);

  std::vector<AniEventData> m_AniEventData;
};
