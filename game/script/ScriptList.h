#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Object.h"
#include "game/story/missions/BaseMission.h"

/// A step of a script.
struct ScriptItem {
  enum class EType {
    atOnce,
    waitForTime,       // wait(1.5)
    waitForCondition,  // waitFor(line)
    waitForDialog,     // until the page that it opens is through
    waitForSpine,      // a comic: nothing waits for it, but a skip removes it
    waitForCaptions,   // like the dialogue
    waitForDialogPao,  // like the dialogue
    skip               // skip(true) begins a part that the player may skip, skip(false) ends it; skip(seen,NAME)
                       // begins one that he may skip from the second time on
  };

  std::string Script;
  EType Type = EType::atOnce;
  float Time = 0;
  std::string SpineName;
};

/// A script that goes on over many frames: its steps come one after another, at most one a frame, or all at once.
///
///   playAudio(Bell)->wait(1.5)->waitFor(isEnemyDead(12))->initScene(1,2,true)
///
/// ScriptMgr makes lists and runs them. It lets go of a list as soon as that has begun its last step, so a wait can't
/// be the last one.
class ScriptList : public Tracked {
 public:
  /// The caller is who runs its lines.
  explicit ScriptList(Object* caller = nullptr);

  // --- its steps
  /// Takes a text apart at "->", or at its line breaks when it has none. What contains "-- " is a comment.
  void AddText(std::string_view text);
  void AddScriptList(const std::vector<std::string>& lines);
  void AddMissionScriptList(const std::vector<std::string>& lines, const BaseMission::MissionScriptData& missionData);
  /// A text that the tables hold under this name.
  void AddScriptFromFile(const std::string& name);
  void AddRawScript(std::string_view line);
  void Clear() { m_ScriptList.clear(); }
  const std::vector<ScriptItem>& AllScript() const { return m_ScriptList; }

  // --- its run
  /// From the first step. A mission's list waits until it is the first in the queue.
  void Start();
  void Update();
  /// The page that a step waits for is through.
  void DialogItemEnd();
  /// On to the next step that closes the dialogue, if there is one.
  void DialogClose();
  /// To the end of the part that the player may skip; false outside of one.
  bool Skip();
  void setPause(bool pause) { m_IsEnable = pause; }
  void SetSequence(bool sequence) { m_IsSequence = sequence; }

  int ID() const { return m_Id; }
  Object* Caller() const { return m_Caller.Get(); }
  int Pos() const { return int(m_CurPos); }
  float RunTime() const { return m_RunTime; }
  bool HasStarted() const { return m_HasStarted; }
  bool isEnd() const { return m_CurPos >= m_ScriptList.size(); }

  bool IsCutScene = false;  // the player has no control over the heroine meanwhile
  std::optional<BaseMission::MissionScriptData> m_missionData;
  Callback<> CloseCallback;  // when it ends

 private:
  void Run();
  void GoOn();

  std::vector<ScriptItem> m_ScriptList;
  size_t m_CurPos = 0;
  bool m_HasStarted = false;
  bool m_IsContinue = true;  // the step has not begun yet
  Ref<Object> m_Caller;
  int m_Id;
  bool m_IsSequence = true;
  bool m_IsEnable = false;  // it is paused
  bool m_Skip = false;
  float m_WaitTime = 0;
  float m_RunTime = 0;
};
