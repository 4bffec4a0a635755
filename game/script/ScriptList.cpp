#include "game/script/ScriptList.h"

#include "engine/scene/Time.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/script/ScriptData.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"

namespace {

int s_LastId = 0;

/// What stands between the first two of these, or the rest of the text.
std::string Between(std::string_view text, std::string_view open, std::string_view close) {
  const size_t begin = text.find(open) + open.size();
  return std::string(text.substr(begin, text.find_first_of(close, begin) - begin));
}

}

ScriptList::ScriptList(Object* caller) : m_Caller(caller), m_Id(++s_LastId) {}

// --- steps

void ScriptList::AddText(std::string_view text) {
  const auto has = [&](std::string_view mark) { return text.find(mark) != text.npos; };
  const std::string_view mark = has("->") ? "->" : has("\r\n") ? "\r\n" : "\n";
  for (size_t begin = 0, end = 0; end != text.npos; begin = end + mark.size()) {
    end = text.find(mark, begin);
    const auto line = text.substr(begin, end - begin);
    if (line.find("-- ") == line.npos) AddRawScript(line);
  }
}

void ScriptList::AddScriptList(const std::vector<std::string>& lines) {
  for (const auto& line : lines) AddRawScript(line);
}

void ScriptList::AddMissionScriptList(const std::vector<std::string>& lines,
                                      const BaseMission::MissionScriptData& missionData) {
  m_missionData = missionData;
  AddScriptList(lines);
}

void ScriptList::AddScriptFromFile(const std::string& name) {
  if (const auto* text = BaseDataMananger::Instance().Script().getScriptData(name)) AddText(*text);
}

void ScriptList::AddRawScript(std::string_view line) {
  using EType = ScriptItem::EType;
  const size_t open = line.find('(');
  if (open == line.npos) return;
  const auto command = line.substr(0, open);
  ScriptItem item;
  item.Script = line;
  if (line.find("skip(") != line.npos) {
    item.Type = EType::skip;
  } else if (command == "wait") {
    item.Type = EType::waitForTime;
    item.Script = "waitTime";
    if (!FromText(Between(line, "(", ")"), item.Time)) Log::Error("{}: how many seconds?", line);
  } else if (command == "waitFor") {
    item.Type = EType::waitForCondition;
    const size_t close = line.rfind(')');
    item.Script = line.substr(open + 1, close == line.npos ? close : close - open - 1);
  } else if (command == "playComic") {
    item.Type = EType::waitForSpine;
    item.SpineName = Between(line, "(", ",)");
    std::erase(item.SpineName, '\'');  // as the command will
  } else if (command == "playDialog") {
    item.Type = EType::waitForDialog;
  } else if (command == "showCaptionsDialog") {
    item.Type = EType::waitForCaptions;
  } else if (command == "dialogPaoWait") {
    item.Type = EType::waitForDialogPao;
  }
  m_ScriptList.push_back(std::move(item));
}

// --- running

void ScriptList::Start() {
  auto& scripts = ScriptMgr::Instance();
  if (m_missionData && !scripts.IsFirstMission(*this)) return;
  if (MyPlayer* heroine = MyPlayer::Instance(); heroine && IsCutScene) heroine->Stand();
  m_HasStarted = true;
  m_CurPos = 0;
  m_IsContinue = true;
  m_Skip = false;
  m_WaitTime = 0;
  if (m_IsSequence) return;
  const auto steps = m_ScriptList;
  for (const auto& step : steps)
    if (scripts.FindScriptList(m_Id)) scripts.RunLine(*this, step.Script, m_Caller.Get());  // until a line removes it
  m_CurPos = m_ScriptList.size();
}

void ScriptList::Update() {
  if (m_IsEnable) return;
  m_RunTime += Time::Delta();
  Run();
}

void ScriptList::GoOn() {
  ++m_CurPos;
  m_IsContinue = true;
  m_WaitTime = 0;
}

void ScriptList::DialogItemEnd() { GoOn(); }

void ScriptList::DialogClose() {
  for (size_t step = m_CurPos; step < m_ScriptList.size(); ++step) {
    if (m_ScriptList[step].Script.find("closeDialog") == std::string::npos) continue;
    while (m_CurPos < step) GoOn();
    return;
  }
}

/// What a line does may end this list, skip or start it anew, so its place is always right before the line runs.
void ScriptList::Run() {
  using EType = ScriptItem::EType;
  auto& scripts = ScriptMgr::Instance();
  if (isEnd()) return scripts.DestroyScriptList(m_Id);
  const ScriptItem step = m_ScriptList[m_CurPos];
  if (m_CurPos + 1 == m_ScriptList.size()) scripts.DestroyScriptList(m_Id);
  const bool begins = std::exchange(m_IsContinue, false);

  switch (step.Type) {
    case EType::atOnce:
    case EType::waitForSpine:
      GoOn();
      scripts.RunLine(*this, step.Script, m_Caller.Get());
      break;
    case EType::skip: {
      std::string line = step.Script;
      if (line.starts_with("skip(seen,")) line = scripts.m_SeenParts.insert(line).second ? "skip(false)" : "skip(true)";
      m_Skip = line == "skip(true)";
      GoOn();
      scripts.RunLine(*this, line, m_Caller.Get());
      break;
    }
    case EType::waitForTime:
      if (begins) break;
      m_WaitTime += Time::Delta();
      if (m_WaitTime >= step.Time) GoOn();
      break;
    case EType::waitForCondition:
      if (begins) break;
      // A question that can't be asked would never get its answer.
      if (scripts.RunLine(*this, step.Script, m_Caller.Get()).value_or(true) && !m_IsContinue) GoOn();
      break;
    case EType::waitForDialog:
    case EType::waitForCaptions:
    case EType::waitForDialogPao:
      if (begins) scripts.RunLine(*this, step.Script, this);
      break;
  }
}

bool ScriptList::Skip() {
  if (!m_Skip || !m_IsSequence) return false;
  for (size_t end = m_CurPos; end < m_ScriptList.size(); ++end) {
    if (m_ScriptList[end].Script.find("skip(false)") == std::string::npos) continue;
    const size_t from = std::exchange(m_CurPos, end);
    m_IsContinue = true;
    m_WaitTime = 0;
    auto& scripts = ScriptMgr::Instance();
    scripts.RunScript("sceneBlackEffect(true,0.5,0.25,0.25)");
    for (size_t i = 0; i < from; ++i)
      if (m_ScriptList[i].Type == ScriptItem::EType::waitForSpine) scripts.RemoveSpine(m_ScriptList[i].SpineName);
    return true;
  }
  return false;
}
