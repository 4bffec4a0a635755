#pragma once
#include "engine/scene/Task.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/progression/pages/previews/Stage.h"

class MyPlayer;
class SpineAnimation;
struct SpineEvent;

/// Shows a move inside a page, performed over and over by a copy of the heroine: form after form, each begun by the
/// window in which the one before lets the next attack follow.
class PlayAformBySpine : public Tracked {
 public:
  /// In the page's "infoPanel". The stage outlives scenes; stage, copy and tasks end with this object.
  explicit PlayAformBySpine(const Object& page);
  ~PlayAformBySpine();

  void Play(const PlayerAttackFormsData::AttackUIData& data);
  /// In each frame.
  void Update() const { m_Stage.Update(); }
  void Close();
  /// After a change of place, which ends every actor: the next Play makes another copy.
  void Check();

 private:
  void CreateCopy();
  Task WaitForCopy();
  void RunPlayTask(bool wait);
  Task PlayForms(bool wait);
  /// Plays it when there is such a form.
  bool PlayForm(int id);
  void PutAtStart() const;
  void RecSpineMsg(const std::string& clipName, const SpineEvent& event);

  Stage m_Stage;
  Ref<MyPlayer> m_Player;
  Ref<SpineAnimation> m_MCSpine;  // beside the copy's own, on the same skeleton
  bool m_bIsInit = false;
  bool m_bNeedRecoverPos = false;
  size_t m_AniIndex = 0;  // of the next form
  PlayerAttackFormsData::AttackUIData m_CurUIData;
  const PlayerAttackFormsData::AttackFormsData* m_CurAttackData = nullptr;
  Task m_WaitTask, m_PlaySpineIE;
};
