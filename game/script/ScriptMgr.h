#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Manager.h"
#include "game/input/InputListener.h"
#include "game/script/ScriptCommand.h"
#include "game/script/ScriptList.h"

class Actor;
class Bullet;
class DialogPaoNew;
struct BulletParam;

/// Runs the level scripts: lines of the form name(argument,argument), alone or in lists that go on over many frames.
///
/// The commands are written where what they do is written. The file that has them names them here:
///
///   bool FaceToCenter(const ScriptCaller& caller, const ScriptParams& param) { … }
///   const bool centerCommandsRegistered = ScriptMgr::Register({{"faceToCenter", FaceToCenter}});
class ScriptMgr : public GameMgrBase<ScriptMgr> {
 public:
  bool Init() override;

  // --- commands
  static bool Register(std::initializer_list<std::pair<const char*, ScriptParameter>> commands);
  /// The first command of a name stays.
  static void RegisterScript(const std::string& name, ScriptParameter command);
  static std::vector<std::string> GetAllScriptName();

  // --- running
  /// Runs one line at once. False for what is no line, true for a command that nobody knows.
  bool RunScript(std::string_view script, const ScriptCaller& caller = {});
  /// An entry of the tables, already started.
  std::shared_ptr<ScriptList> RunScriptListById(int id);
  /// A number means an entry of the tables, any other text is a script; an empty one is nothing.
  std::shared_ptr<ScriptList> RunScriptByJudgeString(const std::string& text, Object* caller = nullptr);

  /// A list to be filled and started.
  std::shared_ptr<ScriptList> CreateScriptList(Object* caller, const std::string& fileName = "");
  /// The same for a quest. Of these only the first in the queue runs.
  std::shared_ptr<ScriptList> CreateMissionScriptList(const std::vector<std::string>& lines,
                                                      const BaseMission::MissionScriptData& missionData,
                                                      bool isCutScene);
  std::shared_ptr<ScriptList> CreateMissionScriptList(std::string_view text,
                                                      const BaseMission::MissionScriptData& missionData,
                                                      bool isCutScene);
  /// None unless it still runs.
  ScriptList* FindScriptList(int id) const;
  /// Ends a list, if it still runs.
  void DestroyScriptList(int id);

  /// Whether a running list has a step with this text still to come.
  bool IsAhead(std::string_view text) const;

  void Update() override;
  /// The player has had enough of a scene.
  void Skip();
  void SetPause(bool pause) { m_IsPause = pause; }
  bool Pause() const { return m_IsPause; }

  // --- forgetting; nobody hears of these ends
  void RemoveAll();
  /// All but cut scenes, as another part of a level is loaded. What is left waits until the pause ends.
  void RemoveByInitScene();
  /// All but the list that begins with clearAllScript(), and those of quests.
  void RmoveAllOther();

  // --- what they take from the player (ScriptLock.h)
  /// A cut scene runs, and holds her. One that waits in the queue of the quests doesn't.
  bool CheckLockMC() const;
  /// A script's lock holds her.
  bool LockMC() const { return m_LockMC; }
  void SetLockMC(bool lock);
  /// The menu stays closed.
  bool LockUI = false;
  /// Whose line runs now; none for a line that belongs to no running list.
  const ScriptList* RunningList() const { return FindScriptList(m_RunningId); }
  struct Everybody : Tracked {
  } m_Everybody;  // the owner of what lists have left locked
  /// Its own keys, which skip scenes. They work while the heroine can't be steered.
  InputListener& InputListen() const { return *m_InputListener; }
  /// Switches them on.
  void ListenForSkip();

  // --- what commands have put into the scene. It is forgotten together with the lists. Components stand for their
  // objects, since the next one to use an actor's object has other ones.
  std::vector<Ref<Component>> m_SpineList, m_SpineOnceList;
  std::vector<Ref<Actor>> m_HideObjList;
  /// Ends the comics of this name.
  void RemoveSpine(const std::string& name);

  // --- speech bubbles; written in game/story/talk
  static DialogPaoNew& CreateDialogPao();
  /// All of them go at once.
  void ClearDialogPao();
  std::map<int, Ref<DialogPaoNew>> m_DialogPaoList;  // by actor; 0: the heroine

  // --- hit boxes; written in game/combat
  /// A bullet with the effects of its template. None, with a line in the log, without the template or the owner.
  static Bullet* CreateBulletObj(std::shared_ptr<BulletParam> btParm);
  /// Ends the hit boxes that an attack of this actor keeps alive.
  void ClearAtkSBulletByActorID(int64_t id);
  void RemoveAtkSBulletByBullet(const Bullet* bullet);
  std::vector<Ref<Bullet>> m_AtkSList;

 private:
  friend class ScriptList;
  using Lists = std::vector<std::shared_ptr<ScriptList>>;

  static std::map<std::string, ScriptParameter, std::less<>>& Commands();
  /// What the line answers; nothing when it is no line, or has failed.
  std::optional<bool> TryScript(std::string_view script, const ScriptCaller& caller);
  /// The same for a line of a list.
  std::optional<bool> RunLine(const ScriptList& list, const std::string& script, const ScriptCaller& caller);
  bool IsFirstMission(const ScriptList& list) const;
  /// Cut short, a list takes its locks along, and nobody else hears of it. Returns how many went.
  size_t RemoveLists(const std::function<bool(const ScriptList&)>& goes);
  void ForgetObjects();
  /// The dialogue box and the captions, unless a list that is left waits for them.
  void CloseForgottenTalk();
  void onCancelPressedEvent() { Skip(); }

  std::map<int, std::shared_ptr<ScriptList>> m_ScriptListDic;
  Lists m_MissionScriptList;
  Lists m_TickScriptList;  // what is to be stepped in this frame
  int m_RunningId = 0;     // the list whose line runs
  int m_Depth = 0;         // lines that are running, one inside the other
  bool m_TooDeep = false;  // until all of them have returned
  bool m_IsPause = false;
  std::set<std::string> m_SeenParts;  // of scenes, since the game was started
  bool m_LockMC = false;
  std::shared_ptr<InputListener> m_InputListener;
};
