/*
 * Shows the key bound to each action and lets the player replace it. ViewPanel fills the rows for
 * one device, OpenKeySetPanel puts the cursor on them, and EnterChange either asks about a reset
 * or starts a wait for a key. OnFrame then hooks SetKey to the device callback, and SetKey swaps
 * the binding, ends the wait and saves. Every end of a wait goes through StopWaiting, which
 * unhooks the callback and restores the rows. While a wait or the reset question is open, moving
 * and quitting are refused.
 */
#include "game/ui/settings/SetKeyboardPanel.h"

#include <span>

#include "engine/scene/Time.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/flow/save/SystermMgr.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/prompts/KeyPictures.h"

COMPONENT(SetKeyboardPanel);

namespace {

using Action = SetKeyboardPanel::Action;
using KeyValue = SetKeyboardPanel::KeyValue;

constexpr int LastRowInView = 5;
constexpr float GuardTime = 0.1f;  // so that the key which ends a wait doesn't leave the list too
constexpr float RefusalTime = 1, ReasonTime = 2;

constexpr Action PCKeyList[] = {Action::Attack,   Action::SpeacilAttack, Action::BowAttack,
                                Action::Jump,     Action::Roll,          Action::Up,
                                Action::Down,     Action::Left,          Action::Right,
                                Action::PropUse,  Action::Interaction,   Action::BoldBigSkillActive,
                                Action::Property, Action::Idea};
constexpr Action GamePadKeyList[] = {
    Action::Attack,  Action::SpeacilAttack, Action::BowAttack,          Action::Jump, Action::Roll,
    Action::PropUse, Action::Interaction,   Action::BoldBigSkillActive, Action::Idea};

// Those that can't be bound: the way through every page is among them.
constexpr Key IgnorePcKey[] = {
    // clang-format off
    Key::Escape, Key::F1, Key::F2, Key::F3, Key::F4, Key::F5, Key::F6, Key::F7, Key::F8, Key::F9, Key::F10, Key::F11,
    Key::F12, Key::Print, Key::ScrollLock, Key::Pause, Key::Insert, Key::Home, Key::PageUp, Key::PageDown, Key::End,
    Key::Delete, Key::AltGr, Key::SysReq, Key::LeftCommand, Key::RightCommand, Key::Return,
    Key::Numlock, Key::Tab, Key::Backspace, Key::LeftShift, Key::RightShift, Key::LeftControl, Key::RightControl,
    Key::DownArrow, Key::LeftArrow, Key::RightArrow, Key::UpArrow, Key::CapsLock, Key::KeypadEnter, Key::Menu,
    Key::Other
    // clang-format on
};
constexpr PadControl IgnoreGamePadKey[] = {
    // clang-format off
    PadControl::LeftStickUp, PadControl::LeftStickDown, PadControl::LeftStickLeft, PadControl::LeftStickRight,
    PadControl::RightStickUp, PadControl::RightStickDown, PadControl::RightStickLeft, PadControl::RightStickRight,
    PadControl::DPadUp, PadControl::DPadDown, PadControl::DPadLeft, PadControl::DPadRight, PadControl::Back,
    PadControl::Start, PadControl::Select, PadControl::System, PadControl::Menu, PadControl::Share, PadControl::View
    // clang-format on
};

InputMapData& Map() { return BaseDataMananger::Instance().InputMapData(); }
CheckKeyboardInput& Devices() { return CheckKeyboardInput::Instance(); }
std::string GetText(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

// Keys and pad controls are both compared as KeyValue, and a value of one kind never equals one of
// the other, so both lists can be searched for either.
bool IsIgnored(const KeyValue& key) {
  const auto is = [&](auto other) { return key == KeyValue(other); };
  return std::ranges::any_of(IgnorePcKey, is) || std::ranges::any_of(IgnoreGamePadKey, is);
}

// Saves first, then tells the listeners of PromptsChanged, this panel's ShowKeys among them.
void BindingsChanged() {
  SystermMgr::Instance().Save();
  Devices().PromptsChanged();
}

}

// --- the rows

void SetKeyboardPanel::Init(Object& prefab) {
  m_Prefab = &prefab;
  m_CurSelectHandle = &Self().Get<HandleSelect>();
  m_ContainerBornPos = Self().AnchoredPosition();
  Devices().PromptsChanged.Add(this, &SetKeyboardPanel::ShowKeys);
  // The reset row must be made first: index 0 is treated as the reset row everywhere, and the
  // actions start at 1.
  CreateKeyItem(Self().Child("reset"));
}

void SetKeyboardPanel::CreateKeyItem(Object& row) {
  // The click carries the list's size before the row is added, which is the row's own index. Rows
  // must therefore keep their places.
  m_Bindings.Add(row.Child("Button").Get<Button>().m_Clicked, this, &SetKeyboardPanel::OnClickRow,
                 int(m_KeyItemList.size()));
  m_KeyItemList.push_back({&row});
}

void SetKeyboardPanel::ViewPanel(bool isGamepad) {
  m_bIsGamepad = isGamepad;
  // One row more than there are actions, for the reset. The 14 keyboard actions need 15 rows, the
  // 9 of the pad need 10. Rows are added but never removed.
  const auto actions = isGamepad ? std::span<const Action>(GamePadKeyList) : std::span<const Action>(PCKeyList);
  while (m_KeyItemList.size() <= actions.size()) CreateKeyItem(*m_Prefab->Clone(&Self()));
  m_KeyItemList[0].Obj->Child("name").Get<Text>().SetText(GetText("keyValue_Reset"));
  for (size_t i = 1; i < m_KeyItemList.size(); ++i) {
    auto& [row, action] = m_KeyItemList[i];
    // Row i shows action i - 1. After the keyboard's list, the pad's leaves rows 10 to 14 over;
    // they get Max and are hidden.
    action = i <= actions.size() ? actions[i - 1] : Action::Max;
    row->SetActive(action != Action::Max);
    row->SetName(ToText(action));
    row->Child("name").Get<Text>().SetText(GetText("keyValue_" + ToText(action)));
  }
  ShowKeys();
  m_CurSelectHandle->RefreshNotChangeCurSelect();
}

void SetKeyboardPanel::ShowKeys() {
  if (m_bInSetting) return;  // one of them is the question
  for (const KeyItem& item : m_KeyItemList)
    item.Obj->Child("key").Get<Text>().SetText(item.FunType == Action::Max ? "" : GetKeyBtnName(KeyOf(item)));
}

KeyValue SetKeyboardPanel::KeyOf(const KeyItem& item) const {
  return Map().GetKeyByFunType(item.FunType, m_bIsGamepad);
}

std::string SetKeyboardPanel::GetKeyBtnName(const KeyValue& key) const {
  // The four face buttons are named by their distance from Action1: Action3 is two further, which
  // gives X. This needs the four values to follow each other in the enum.
  if (const auto* button = std::get_if<PadControl>(&key);
      button && *button >= PadControl::Action1 && *button <= PadControl::Action4)
    return std::string(1, "ABXY"[int(*button) - int(PadControl::Action1)]);
  const std::string name = std::visit([](auto code) { return ToText(code); }, key), text = GetText(name);
  const Key* code = std::get_if<Key>(&key);
  // A text equal to its own key means that the language has none for it; a keyboard key then gets
  // its label from KeyPictures.
  return code && text == name ? KeyPictures::LabelOf(*code) : text;
}

Action SetKeyboardPanel::ActionOf(PadControl control) {
  // Searches the bindings backwards, and only for actions in the pad's list; a control bound to
  // anything else also gives Max.
  for (const Action action : GamePadKeyList)
    if (Map().GetKeyByFunType(action, true) == KeyValue(control)) return action;
  return Action::Max;
}

// --- walking through them

void SetKeyboardPanel::OpenKeySetPanel() {
  m_CurSelectHandle->Reresh();
  m_CurSelectHandle->SetControl(true, 0);
  ChangePanelPos();
}

void SetKeyboardPanel::Change(HandleSelect::Dirction dirction) {
  if (m_bInSetting || m_bIsOpenReset) return;
  const bool moved = m_CurSelectHandle->Change(dirction);
  UIPageBase::PlayUIAudio(moved ? EUIAudioType::CursorMove_Normal : EUIAudioType::CursorError);
  ChangePanelPos();
}

void SetKeyboardPanel::ChangePanelPos() const {
  // Rows up to index 5 need no scrolling. At index 7 two rows are above the view, so the grid
  // moves up by two cells from where it was born.
  const int rowsAbove = std::max(m_CurSelectHandle->GetIndex() - LastRowInView, 0);
  Self().SetAnchoredPosition(m_ContainerBornPos + Vector2(0, Self().Get<Grid>().CellSize().y * float(rowsAbove)));
}

/// During a wait a click takes the question back.
void SetKeyboardPanel::OnClickRow(int index) {
  if (m_bInSetting) return StopWaiting();
  // The owner hears of the click before the change begins, so that its state already fits when
  // EnterChange runs.
  RowClicked();
  m_CurSelectHandle->SetControl(true, index);
  EnterChange();
}

bool SetKeyboardPanel::Quit() {
  // The timer holds the list for a moment after a wait, so one key press can't both end the wait
  // and leave.
  if (m_bInSetting || m_ReadyToBackTime > 0 || m_bIsOpenReset) return false;
  Leave();
  return true;
}

void SetKeyboardPanel::Leave() {
  StopWaiting();
  m_CurSelectHandle->SetControl(false);
  Self().SetAnchoredPosition(m_ContainerBornPos);
}

// --- taking all back

void SetKeyboardPanel::AskToReset() {
  auto* prompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true);
  if (!prompt) return;
  // Held by the callback below, which gives the page its keys back once the question closes.
  const Ref<UIPageBase> page = &Self().GetAbove<UIPageBase>();
  page->CheckInputListener(false);
  m_bIsOpenReset = true;
  prompt->ShowPage("keyValue_Reset", "keyValue_ResetInfo", "confirm", "Prompt_No");
  prompt->ConfirmCallback = {this, &SetKeyboardPanel::ResetKey};
  prompt->ConcelCallback = {prompt, &PromptUI::Close};
  prompt->ClosedCallback = {this, [this, page] {
                              m_bIsOpenReset = false;
                              // The page may have closed along with the question; then its keys
                              // stay off.
                              page->CheckInputListener(!page->IsClose);
                            }};
}

void SetKeyboardPanel::ResetKey() {
  m_bIsGamepad ? Map().ResetGamePadKey() : Map().ResetPCKey();
  ShowKeys();
  OpenKeySetPanel();
  BindingsChanged();
}

// --- a new key

void SetKeyboardPanel::EnterChange() {
  if (m_bInSetting) return void(UIPageBase::PlayUIAudio(EUIAudioType::CursorError));
  if (m_bIsOpenReset) return;
  if (CurItem().FunType == Action::Max) return AskToReset();
  // The device in hand must be the one whose keys are shown, since SetKey ignores answers from the
  // other.
  if (Devices().InHand() != (m_bIsGamepad ? CheckKeyboardInput::Hand::Pad : CheckKeyboardInput::Hand::Keys)) {
    UIPageBase::PlayUIAudio(EUIAudioType::CursorError);
    return ShowTipsPage::Tell(m_bIsGamepad ? "UseThePad" : "UseTheKeyboard", ReasonTime);
  }
  CurItem().Obj->Child("key").Get<Text>().SetText(Fill(UIManager::GetColorStr("green"), {GetText("PressKey")}));
  // The callback is added only in the next OnFrame. Otherwise the press that opened the wait could
  // be taken as its answer.
  m_bInSetting = m_bReadyToSetting = true;
}

void SetKeyboardPanel::OnFrame() {
  if (std::exchange(m_bReadyToSetting, false)) Devices().AnyKeyDownCallback.Add(this, &SetKeyboardPanel::SetKey);
  m_ReadyToBackTime -= Time::Delta();
  // Only a wait for a pad button ends when the device falls back to PC; a wait for a keyboard key
  // isn't concerned.
  if (!m_bInSetting || !m_bIsGamepad || Devices().CurDeviesType() != CheckKeyboardInput::DeviesType::PC) return;
  StopWaiting();  // the pad has been pulled out
  ShowTipsPage::Tell("noHandleTips", ReasonTime);
}

void SetKeyboardPanel::SetKey(const KeyValue& key) {
  // Must come before the other tests: Escape also ends a wait for a pad, where the next line would
  // drop it, and on the keyboard it would be refused as a key that can't be bound.
  if (key == KeyValue(Key::Escape) || (m_bIsGamepad && key == KeyValue(PadControl::Start))) return StopWaiting();
  // An answer from the other device is passed over without a word, and the wait goes on; it also
  // goes on after a refused key.
  if (m_bIsGamepad ? !std::holds_alternative<PadControl>(key) : !std::holds_alternative<Key>(key)) return;
  if (IsIgnored(key)) return ShowTipsPage::Tell("CannotSetKey", RefusalTime);
  Map().SwapControlKey(CurItem().FunType, key);
  // Before BindingsChanged, because ShowKeys does nothing during a wait.
  StopWaiting();
  BindingsChanged();
}

void SetKeyboardPanel::StopWaiting() {
  // Does nothing without a wait, so disabling, a change of focus and Leave may all call it freely,
  // and none of them starts the guard time needlessly.
  if (!std::exchange(m_bInSetting, false)) return;
  // If the wait ends before its first frame, this keeps OnFrame from hooking the callback
  // afterwards.
  m_bReadyToSetting = false;
  Devices().AnyKeyDownCallback.Remove(this, &SetKeyboardPanel::SetKey);
  m_ReadyToBackTime = GuardTime;
  ShowKeys();
}
