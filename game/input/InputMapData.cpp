/*
 * Keeps which keyboard key and which pad control stand for which action, and answers in both
 * directions. SetBaseData fills the bindings from a table and keeps a copy of the single ones,
 * which the resets restore and the loading of saved keys compares with, so it has to run first.
 * Changes by the player go through ChangeControlKey, which moves the shown name along with the
 * binding. Combos are read from the table and don't change afterwards.
 */
#include "game/input/InputMapData.h"

#include "engine/input/Input.h"
#include "game/core/CSVReader.h"

using Action = InputMapData::EEventFunctionType;

namespace {

/// Looks at the bindings that a key belongs to. A button on the screen has none.
template <class Windows, class GamePad, class F>
void Visit(const InputMapData::KeyValue& key, Windows& windows, GamePad& gamePad, F look) {
  // A key holds one kind of value, so look runs at most once. It gets bindings and code of
  // matching type and therefore has to be generic.
  if (const Key* code = std::get_if<Key>(&key)) look(windows, *code);
  if (const PadControl* control = std::get_if<PadControl>(&key)) look(gamePad, *control);
}

}

// --- the table

void InputMapData::SetBaseData(const std::string& text) {
  CSVReader csv(text);
  // Row 1 names the columns, so the data begins in row 2.
  csv.SetKeyRow(1);
  const int function = csv.GetColIndex("function"), windows = csv.GetColIndex("windows"),
            gamePad = csv.GetColIndex("GamePad");
  for (int row = 2; row < csv.MaxRow(); ++row) {
    const auto action = ToolBox::GetEnumByValue<Action>(csv.GetData(row, function));
    Read(m_Windows, action, csv.GetData(row, windows));
    Read(m_GamePad, action, csv.GetData(row, gamePad));
    m_MapKeyUIStr[action] = {csv.GetData(row, windows), csv.GetData(row, gamePad)};
  }
  // Copied once the whole table is in, before any change by the player can get into the originals.
  m_MapKeyUIOriginalStr = m_MapKeyUIStr;
  m_Windows.original = m_Windows.single;
  m_GamePad.original = m_GamePad.single;
}

template <class K>
void InputMapData::Read(Bindings<K>& bindings, Action action, const std::string& cell) {
  // An empty cell leaves the action unbound on this device, and ChangeControlKey won't bind it
  // later either.
  if (cell.empty()) return;
  std::vector<K> keys;
  for (const auto name : Split(cell, '-')) keys.push_back(ToolBox::GetEnumByValue<K>(name));
  const bool combo = keys.size() > 1;
  if (combo ? bindings.combos.Contains(action) : bindings.single.Contains(action)) {
    // An action may have one single key and one combo on each device. A second single key throws,
    // as does a second combo on the keyboard; on the pad a second combo is only logged and the
    // first one stays.
    if (!combo || std::is_same_v<K, Key>) throw ContentError(fmt::format("{} is bound twice", ToText(action)));
    Log::Warning("error Key :  {}", cell);
    return;
  }
  if (!combo) {
    bindings.single[action] = keys[0];
    return;
  }
  // The last name is the key that sets off the combo, the ones before it must be held: of "A-B-C",
  // C is the main key, and A and B are the held ones.
  const K main = keys.back();
  keys.pop_back();
  bindings.combos[action] = {main, keys};
}

// --- from keys to actions

bool InputMapData::IsOfPages(Action action) {
  // SwapControlKey doesn't move these off a key that another action takes, so they may share a key
  // with an action of the play.
  constexpr Action all[] = {Action::OK, Action::Enter, Action::Cancel, Action::Search, Action::CWBefore, Action::Tab};
  return std::ranges::find(all, action) != std::end(all);
}

InputMapData::Actions InputMapData::GetEventFunctionByKey(const KeyValue& key) const {
  // on a pad the button of the next weapon is the one to use things with
  const bool onPad = std::holds_alternative<PadControl>(key);
  Actions actions;
  // A button on the screen already is an action and needs no table.
  if (const Action* touched = std::get_if<Action>(&key)) actions.Add(*touched);
  Visit(key, m_Windows, m_GamePad, [&](const auto& bindings, auto code) {
    for (const auto& [action, bound] : bindings.single)
      if (bound == code) actions.Add(onPad && action == Action::CWAfter ? Action::Interaction : action);
  });
  return actions;
}

// Only the main key asks for the combo. With "A-B", pressing B while A is held finds it, pressing
// A while B is held doesn't.
InputMapData::Actions InputMapData::GetEventFunctionByKeyCombo(const KeyValue& key, const Held& held) const {
  Actions actions;
  Visit(key, m_Windows, m_GamePad, [&](const auto& bindings, auto code) {
    for (const auto& [action, combo] : bindings.combos)
      if (combo.Key == code &&
          std::all_of(combo.PreKey.begin(), combo.PreKey.end(), [&](auto pre) { return held(pre); }))
        actions.Add(action);
  });
  return actions;
}

// Looks at single keys alone, so an action that has just a combo gives None, as an unbound one
// does.
InputMapData::KeyValue InputMapData::GetKeyByFunType(Action type, bool isGamepad) const {
  if (isGamepad) {
    const PadControl* control = m_GamePad.single.Find(type);
    return control ? *control : PadControl::None;
  }
  const Key* key = m_Windows.single.Find(type);
  return key ? *key : Key::None;
}

// --- other keys

void InputMapData::ChangeControlKey(Action funType, const KeyValue& newkey) {
  // The type of the new key picks the device, and the binding of the other device stays as it is.
  Visit(newkey, m_Windows, m_GamePad, [&](auto& bindings, auto code) {
    auto* bound = bindings.single.Find(funType);
    if (!bound) return;
    *bound = code;
    auto& names = m_MapKeyUIStr[funType];
    (std::holds_alternative<Key>(newkey) ? names.pc : names.gamePad) = ToText(code);
  });
}

void InputMapData::SwapControlKey(Action funType, const KeyValue& newkey) {
  // Read before anything changes, as the actions that lose the new key receive this one. With Jump
  // on Space and Roll on LeftShift, giving Jump LeftShift puts Roll on Space.
  const KeyValue old = GetKeyByFunType(funType, std::holds_alternative<PadControl>(newkey));
  for (const Action other : GetEventFunctionByKey(newkey))
    if (!IsOfPages(other)) ChangeControlKey(other, old);
  // Comes last, or the search above would find funType on the new key and give it the old one
  // back.
  ChangeControlKey(funType, newkey);
}

template <class K>
void InputMapData::Reset(Bindings<K>& bindings, std::string SKeyUIStr::*name) {
  // Goes by the originals and not by what is bound now, so it also refills bindings that CleanUp
  // has emptied.
  for (const auto& [action, key] : bindings.original) {
    bindings.single[action] = key;
    m_MapKeyUIStr[action].*name = m_MapKeyUIOriginalStr[action].*name;
  }
}

void InputMapData::ResetPCKey() { Reset(m_Windows, &SKeyUIStr::pc); }
void InputMapData::ResetGamePadKey() { Reset(m_GamePad, &SKeyUIStr::gamePad); }

/// What the player has chosen himself is bound as he did it, one after the other, so that no two actions of the play
/// share a key, whatever the file says.
template <class K>
void InputMapData::Load(Bindings<K>& bindings, const std::vector<SaveKeyData>& list, std::string SKeyUIStr::*name) {
  std::vector<std::pair<EEventFunctionType, K>> chosen;
  for (const auto& [function, key] : list) {
    EEventFunctionType action{};
    SKeyUIStr* names = FromText(function, action) ? m_MapKeyUIStr.Find(action) : nullptr;
    if (!names) {
      Log::Warning("the settings bind {}, which no key can do", function);
      continue;
    }
    const K code = ToolBox::GetEnumByValue<K>(key), *first = bindings.original.Find(action);
    // Page actions, and actions without a single key in the table, are bound as saved. A choice
    // that differs from the table starts from the original key and waits for the swaps below.
    const bool isChosen = first && *first != code && !IsOfPages(action);
    if (isChosen) chosen.emplace_back(action, code);
    bindings.single[action] = isChosen ? *first : code;
    names->*name = isChosen ? ToText(*first) : key;
  }
  // If the table has Jump on Space and Roll on LeftShift, and the settings put both on LeftShift,
  // only Jump is a choice. Its swap moves Roll to Space, and each has a key of its own.
  for (const auto& [action, code] : chosen) SwapControlKey(action, code);
}

void InputMapData::LoadPCKey(const std::vector<SaveKeyData>& list) { Load(m_Windows, list, &SKeyUIStr::pc); }

/// Who has bound none has the table's, which count by their places.
void InputMapData::LoadPCSigns(std::vector<SaveKeyData> list) {
  const auto isOwn = [this](const SaveKeyData& saved) {
    EEventFunctionType action{};
    const SKeyUIStr* names = FromText(saved.FunctionType, action) ? m_MapKeyUIOriginalStr.Find(action) : nullptr;
    // An entry whose function isn't in the table counts as the player's own too.
    return !names || saved.Key != names->pc;
  };
  if (std::ranges::none_of(list, isOwn)) return;
  // One choice of his own is enough to convert the whole list, also entries that equal the table.
  // A name that can't be read as a key is left as it is.
  for (SaveKeyData& saved : list)
    if (Key sign{}; FromText(saved.Key, sign)) saved.Key = ToText(Input::KeyOfSign(sign));
  LoadPCKey(list);
}

void InputMapData::LoadGamepadKey(const std::vector<SaveKeyData>& list) { Load(m_GamePad, list, &SKeyUIStr::gamePad); }

// Combos, originals and shown names stay. Until the single keys are filled again, GetKeyByFunType
// answers None.
void InputMapData::CleanUp() {
  m_Windows.single.Clear();
  m_GamePad.single.Clear();
}
