#include "game/script/ScriptCommand.h"

#include <fmt/format.h>

#include "engine/base/Text.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/registry/ActorObjectMgr.h"

std::string ScriptCaller::Name() const {
  if (const auto* object = As<Object>()) return object->Name();
  if (const auto* component = As<Component>()) return component->Name();
  return "";
}

ScriptParams::ScriptParams(std::string_view text) {
  m_Text = text;
  std::erase(m_Text, '\'');
  m_Params.reserve(16);
  Split();
}

void ScriptParams::Split() {
  const std::string_view text = m_Text;
  constexpr auto None = std::string_view::npos;
  size_t start = 0, comma = text.find(','), bar = text.find('|');
  if (comma == None) return m_Params.push_back(text);  // bars and all
  while (comma != None) {
    if (comma < bar) {
      m_Params.push_back(text.substr(start, comma - start));
      start = comma + 1;
    } else {
      const size_t end = text.find('|', bar + 1);
      m_Params.push_back(text.substr(bar + 1, end - bar - 1));
      if (end == None || end + 1 == text.size()) return;
      start = end + 2;  // past the comma, too
      bar = text.find('|', start);
    }
    comma = text.find(',', start);
  }
  std::string_view last = text.substr(start);
  if (bar != None) {
    last.remove_prefix(1);
    if (last.find('|') != None) last.remove_suffix(1);
  }
  m_Params.push_back(last);
}

std::string_view ScriptParams::At(size_t index) const {
  if (index >= m_Params.size()) throw std::runtime_error(fmt::format("({}) has no argument {}", m_Text, index));
  return m_Params[index];
}

template <class T>
T ScriptParams::Read(size_t index, const char* kind) const {
  T value{};
  if (!FromText(At(index), value))
    throw std::runtime_error(fmt::format("argument {} of ({}) is no {}", index, m_Text, kind));
  return value;
}

int ScriptParams::Int(size_t index) const { return Read<int>(index, "whole number"); }
int64_t ScriptParams::Long(size_t index) const { return Read<int64_t>(index, "whole number"); }
float ScriptParams::Float(size_t index) const { return Read<float>(index, "number"); }
bool ScriptParams::Bool(size_t index) const { return Read<bool>(index, "truth value"); }

Character* ScriptParams::Fighter(size_t index) const { return dynamic_cast<Character*>(AnyActor(index)); }

/// One that was made in this very frame has no figure and no mind yet, and would be passed over.
Actor* ScriptParams::AnyActor(size_t index) const {
  if (At(index) == "MC") return MyPlayer::Instance();
  Actor* actor = ActorObjectMgr::Instance().Get<Actor>(Long(index));
  if (actor && actor->IsOn() && !actor->IsReady()) actor->StartNow();
  return actor;
}
