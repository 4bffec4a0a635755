#pragma once
#include <map>

#include "game/progression/pages/previews/Stage.h"

/// Shows a monster of the bestiary standing idle inside a page. It is only the figure: no actor, and known to nobody.
class PlayAniBySpine {
 public:
  /// In the page's "infoPanel", or else in its "skillPanel". The figure moves only while the page is shown.
  PlayAniBySpine(Component& page, bool isMonsterPanel);

  /// One without a row in the bestiary or without a template leaves the stage empty.
  void Play(int id);
  /// In each frame.
  void Update() const { m_Stage.Update(); }
  void HideShow() const { m_Stage.Show(false); }
  void Close();
  /// Whoever is played next is made anew.
  void Clear() { monsterList.clear(); }

 private:
  Object* LoadMonster(int id);

  Ref<Component> m_Page;
  Stage m_Stage;
  Ref<Object> m_CurMonster;
  std::map<int, Ref<Object>> monsterList;
};
