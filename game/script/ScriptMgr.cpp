#include "game/script/ScriptMgr.h"

#include "engine/scene/Time.h"
#include "engine/scene/files/Assets.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/staging/StorySkeleton.h"
#include "game/presentation/staging/Vanishing.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptLock.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"

SINGLETON(ScriptMgr);

/// Lines that start lines, deeper than this, are a script that starts itself.
static constexpr int DeepestLine = 32;

bool ScriptMgr::Init() {
  using Function = InputMapData::EEventFunctionType;
  m_InputListener = CheckKeyboardInput::Instance().AddInputListener(nullptr);
  m_InputListener->AddDelegate(
      {Function::Cancel, InputListener::TriggerType::Down, -1, Handler<>(this, &ScriptMgr::onCancelPressedEvent)});
  return true;
}

void ScriptMgr::ListenForSkip() { m_InputListener->setLActive(true); }

// --- commands

std::map<std::string, ScriptParameter, std::less<>>& ScriptMgr::Commands() {
  static std::map<std::string, ScriptParameter, std::less<>> commands;
  return commands;
}

bool ScriptMgr::Register(std::initializer_list<std::pair<const char*, ScriptParameter>> commands) {
  for (const auto& [name, command] : commands) RegisterScript(name, command);
  return true;
}

void ScriptMgr::RegisterScript(const std::string& name, ScriptParameter command) { Commands().emplace(name, command); }

std::vector<std::string> ScriptMgr::GetAllScriptName() {
  std::vector<std::string> names;
  for (const auto& [name, command] : Commands()) names.push_back(name);
  return names;
}

// --- lines

namespace {

/// "Config/ActorData/MC.xml:39", where a line is written in the content; nothing for one that a command has made.
std::string OriginOf(std::string_view script) {
  std::vector<std::string> folders = {"Config/ActorData", "Config"};
  for (int level = 1; !Assets::Texts(fmt::format("ScenePart/{}", level)).empty(); ++level)
    folders.push_back(fmt::format("ScenePart/{}", level));
  for (const std::string& folder : folders)
    for (const auto& file : Assets::Texts(folder))
      if (const size_t at = file->text.find(script); at != file->text.npos)
        return fmt::format(" in {}/{}:{}", folder, file->name, 1 + std::ranges::count(file->text.substr(0, at), '\n'));
  return "";
}

}

bool ScriptMgr::RunScript(std::string_view script, const ScriptCaller& caller) {
  return TryScript(script, caller).value_or(false);
}

std::optional<bool> ScriptMgr::TryScript(std::string_view script, const ScriptCaller& caller) {
  if (UtilLog::IsDebug) Log::Info("[{}]{}\n RunScript:{}", Time::Frame(), caller.Name(), script);
  const size_t open = script.find('('), close = script.rfind(')');
  if (open == script.npos || close == script.npos || close < open) return {};
  const auto command = Commands().find(script.substr(0, open));
  if (command == Commands().end()) {
    static std::map<std::string, std::string, std::less<>> origins;
    auto origin = origins.find(script);
    if (origin == origins.end()) origin = origins.emplace(script, OriginOf(script)).first;
    Log::Error("Not Register {}{}", script, origin->second);
    return true;
  }
  // One that was made in this very frame has no figure and no mind yet.
  if (auto* actor = caller.As<Actor>(); actor && actor->IsOn() && !actor->IsReady()) actor->StartNow();
  const auto& [name, run] = *command;
  if (m_Depth == DeepestLine && !std::exchange(m_TooDeep, true)) Log::Error("{} starts itself without end", script);
  if (m_TooDeep) return {};
  bool done = true;
  ++m_Depth;
  const bool ran = Guard(name, [&] { done = run(caller, ScriptParams(script.substr(open + 1, close - open - 1))); });
  if (--m_Depth == 0) m_TooDeep = false;
  if (ran) return done;
  // A list would wait for ever for the page that this line was to open.
  if (auto* list = caller.As<ScriptList>()) list->DialogItemEnd();
  return {};
}

std::optional<bool> ScriptMgr::RunLine(const ScriptList& list, const std::string& script, const ScriptCaller& caller) {
  const int outer = std::exchange(m_RunningId, list.ID());
  const auto answer = TryScript(script, caller);
  m_RunningId = outer;
  return answer;
}

// --- lists

std::shared_ptr<ScriptList> ScriptMgr::CreateScriptList(Object* caller, const std::string& fileName) {
  auto list = std::make_shared<ScriptList>(caller);
  m_ScriptListDic[list->ID()] = list;
  if (!fileName.empty()) list->AddScriptFromFile(fileName);
  return list;
}

std::shared_ptr<ScriptList> ScriptMgr::CreateMissionScriptList(const std::vector<std::string>& lines,
                                                               const BaseMission::MissionScriptData& missionData,
                                                               bool isCutScene) {
  auto list = CreateScriptList(nullptr);
  list->AddMissionScriptList(lines, missionData);
  list->IsCutScene = isCutScene;
  m_MissionScriptList.push_back(list);
  return list;
}

std::shared_ptr<ScriptList> ScriptMgr::CreateMissionScriptList(std::string_view text,
                                                               const BaseMission::MissionScriptData& missionData,
                                                               bool isCutScene) {
  auto list = CreateMissionScriptList(std::vector<std::string>(), missionData, isCutScene);
  list->AddText(text);
  return list;
}

std::shared_ptr<ScriptList> ScriptMgr::RunScriptListById(int id) {
  auto list = CreateScriptList(nullptr);
  if (const auto* entry = BaseDataMananger::Instance().GetMissionScriptData(id)) {
    list->AddScriptList(entry->m_ScriptList);
    list->SetSequence(entry->m_IsSequence);
    list->IsCutScene = entry->m_IsCutScene;
  } else {
    Log::Error("there is no script {}", id);
  }
  list->Start();
  return list;
}

std::shared_ptr<ScriptList> ScriptMgr::RunScriptByJudgeString(const std::string& text, Object* caller) {
  if (text.empty()) return nullptr;
  if (int id = 0; FromText(text, id)) return RunScriptListById(id);
  const auto list = CreateScriptList(caller);
  list->AddText(text);
  list->Start();
  return list;
}

ScriptList* ScriptMgr::FindScriptList(int id) const {
  const auto found = m_ScriptListDic.find(id);
  return found == m_ScriptListDic.end() ? nullptr : found->second.get();
}

void ScriptMgr::DestroyScriptList(int id) {
  const auto found = m_ScriptListDic.find(id);
  if (found == m_ScriptListDic.end()) return;
  const auto list = found->second;
  m_ScriptListDic.erase(found);
  const bool atItsEnd = size_t(list->Pos()) + 1 >= list->AllScript().size();
  atItsEnd ? ScriptLock::RunsToItsEnd(*list) : ScriptLock::IsRemoved(*list);
  if (list->m_missionData) {
    const bool first = IsFirstMission(*list);
    MissionMgr::Instance().CheckScriptState(*list->m_missionData);
    std::erase(m_MissionScriptList, list);
    if (first && !m_MissionScriptList.empty()) {
      const auto next = m_MissionScriptList.front();
      next->Start();
    }
  }
  list->CloseCallback();
}

bool ScriptMgr::IsFirstMission(const ScriptList& list) const {
  return !m_MissionScriptList.empty() && m_MissionScriptList.front().get() == &list;
}

bool ScriptMgr::IsAhead(std::string_view text) const {
  for (const auto& [id, list] : m_ScriptListDic)
    for (size_t step = size_t(list->Pos()); step < list->AllScript().size(); ++step)
      if (list->AllScript()[step].Script.find(text) != std::string::npos) return true;
  return false;
}

void ScriptMgr::Update() {
  if (m_IsPause) return;
  m_TickScriptList.clear();
  for (const auto& [id, list] : m_ScriptListDic)
    if (!list->m_missionData) m_TickScriptList.push_back(list);
  // Lines may forget all lists, and then there are none left here either.
  for (size_t i = 0; i < m_TickScriptList.size(); ++i) {
    const auto list = m_TickScriptList[i];
    list->Update();
  }
  if (m_IsPause || m_MissionScriptList.empty()) return;
  const auto mission = m_MissionScriptList.front();
  mission->HasStarted() ? mission->Update() : mission->Start();  // whoever was before it may have been removed
}

/// A press that was meant for what came before a scene doesn't end it.
void ScriptMgr::Skip() {
  auto* page = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage);
  if (m_IsPause || (page && page->IsSkipNew())) return;
  for (const auto& [id, list] : std::map(m_ScriptListDic)) list->Skip();
  if (page) page->ShowSkipPanel(false);
}

// --- forgetting

void ScriptMgr::RemoveSpine(const std::string& name) {
  for (const auto& one : std::vector(m_SpineList))
    if (dynamic_cast<Comic*>(one.Get()) && one->Self().Name() == name) one->Self().Destroy();
}

/// Nobody is left to end a comic or to show the heroine again, and both would outlast the place.
void ScriptMgr::ForgetObjects() {
  for (const auto& one : std::vector(m_SpineList))
    if (dynamic_cast<Comic*>(one.Get())) one->Self().Destroy();
  if (MyPlayer* heroine = MyPlayer::Instance()) Vanishing::Undo(*heroine);
  m_TickScriptList.clear();
  m_SpineList.clear();
  m_SpineOnceList.clear();
  m_HideObjList.clear();
  ClearDialogPao();
  CloseForgottenTalk();
}

size_t ScriptMgr::RemoveLists(const std::function<bool(const ScriptList&)>& goes) {
  Lists removed;
  for (const auto& [id, list] : m_ScriptListDic)
    if (goes(*list)) removed.push_back(list);
  for (const auto& list : removed) m_ScriptListDic.erase(list->ID());
  for (const auto& list : removed) ScriptLock::IsRemoved(*list);
  return removed.size();
}

void ScriptMgr::RemoveAll() {
  ScriptLock::AllAreRemoved();  // while there are lists that hold them
  m_ScriptListDic.clear();
  m_MissionScriptList.clear();
  ForgetObjects();
  m_LockMC = LockUI = false;
}

void ScriptMgr::RemoveByInitScene() {
  m_IsPause = true;
  RemoveLists([](const ScriptList& list) { return !list.IsCutScene; });
  std::erase_if(m_MissionScriptList, [](const auto& list) { return !list->IsCutScene; });
  ForgetObjects();
}

void ScriptMgr::RmoveAllOther() {
  const size_t removed = RemoveLists([](const ScriptList& list) {
    return !list.m_missionData && (list.AllScript().empty() || list.AllScript()[0].Script != "clearAllScript()");
  });
  if (removed > 0) CloseForgottenTalk();
}

// --- what they take from the player

bool ScriptMgr::CheckLockMC() const {
  return std::any_of(m_ScriptListDic.begin(), m_ScriptListDic.end(), [&](const auto& entry) {
    const ScriptList& list = *entry.second;
    return list.IsCutScene && (!list.m_missionData || IsFirstMission(list));
  });
}

void ScriptMgr::SetLockMC(bool lock) {
  m_LockMC = lock;
  if (MyPlayer* heroine = MyPlayer::Instance(); heroine && lock) heroine->Stand();
}
