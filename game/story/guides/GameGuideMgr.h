#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/Manager.h"
#include "game/story/guides/GameGuide.h"

class GameGuideDualBlade;
class GameGuideGreatSword;
class XmlFile;

using GuideMessage = Event<EGuideMsg>;

/// Has a guide of each kind, and knows which of them the player is through with. Scripts start them:
///
///   startGuide(Attack)->waitFor(isGuideEnd(Attack))->startGuide(Roll,4)
class GameGuideMgr : public GameMgrBase<GameGuideMgr> {
 public:
  struct GuideSaveStr {
    std::vector<int> finishList;
    void Fields(auto& f) { f("finishList", finishList); }
  };

  bool Init() override;
  void Update() override;
  /// The table "WeaponGuide". It comes before Init, which keeps what was read.
  void ReadXML(const XmlFile& file);

  /// A finished one starts again; on the hard difficulties nearly all are finished instead. While somebody talks it
  /// waits for the end of that. A time of -1 is none.
  void StartGuide(EGuideType guideType, float time);
  /// Also true for a kind that has no guide.
  bool IsGuideEnd(EGuideType guideType) const;
  /// The player is through with it. One that her death cuts off comes again.
  void Finish(EGuideType guideType);
  /// Its page is gone.
  void Stop(EGuideType guideType);
  /// Closes the pages of all guides, as she dies or leaves the place.
  void CutShort();

  /// Tells the guides that are running what the player has done.
  void SendMessage(EGuideMsg megs) const { GuideEvent(megs); }
  GuideMessage GuideEvent;

  /// None is finished, and none runs.
  void Clear();
  void Save();
  /// Adds those of the slot. Another game is loaded after Clear.
  void Load();

 private:
  void InitAllGuide();
  GameGuide* Find(EGuideType guideType) const;
  /// The same, with a line in the log when there is none.
  GameGuide* Known(EGuideType guideType) const;

  std::vector<std::unique_ptr<GameGuide>> m_AllGuide;
  std::vector<std::pair<EGuideType, float>> m_Waiting;
  GameGuideDualBlade* DBGuide = nullptr;
  GameGuideGreatSword* GSGuide = nullptr;
  std::string DBGuide_1, DBGuide_2, DBGuide_3, GSGuide_1, GSGuide_2, GSGuide_3;  // script lines
};
