#pragma once
#include "game/core/Manager.h"
#include "game/story/ideas/Idea.h"

/// Ideas: choices that open around the heroine's head. No slot keeps them.
class IdeaMgr : public GameMgrBase<IdeaMgr> {
 public:
  bool Init() override;
  void Update() override;

  /// None, with a line in the log, for an unknown id.
  Idea* GetIdea(int id) const;
  /// Begins it anew, whatever its state, with its first options on offer.
  void OpenIdea(int id) const;
  void SetIdeaState(int id, Idea::EState state) const;

  /// From now on her key opens this idea, and a mark above her says so. With 0 it opens her quests again.
  static void Offer(int id);
  /// None has been opened or answered, as another life begins.
  void Clear();

 private:
  OrderedMap<int, std::unique_ptr<Idea>> m_IdeaList;
};
