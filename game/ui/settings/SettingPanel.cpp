/*
 * Runs the settings: a list of groups on one side, the panel of the chosen group on the other.
 * Moving through the list fades panels over, while a click or OK enters a group, and m_PanelType
 * then decides which rows the keys reach. BackToTitle undoes that from any state and gives the
 * keys back to the list. Init must run before ViewPanel, since it finds the lists and creates the
 * key panel that the rest uses. Leaving goes through OverCallback, quitting to the title through a
 * question first.
 */
#include "game/ui/settings/SettingPanel.h"

#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/input/CheckKeyboardInput.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/pages/ShowTipsPage.h"
#include "game/ui/screen/CheckDevice.h"
#include "game/ui/settings/SetKeyboardPanel.h"
#include "game/ui/widgets/AdjustOperateMgr.h"
#include "game/ui/widgets/Fades.h"

COMPONENT(SettingPanel);

namespace {

using Action = InputMapData::EEventFunctionType;
using Trigger = InputListener::TriggerType;

constexpr float RepeatAfter = 0.5f;  // of a key that steps a volume
constexpr float NoPadTipTime = 1.5f;
constexpr float VolumeFadeTime = 3;

constexpr const char* Panels[] = {"BulletinBoard", "DisplaySettings", "Voice", "Language", "Operation"};

/// Paths, and the keys of their texts.
constexpr std::pair<const char*, const char*> Texts[] = {{"table/TitleName", "Setting"},
                                                         {"table/BulletinBoard/name", "BulletinBoard"},
                                                         {"table/DisplaySettings/name", "DisplaySettings"},
                                                         {"table/Voice/name", "Voice"},
                                                         {"table/Language/name", "Language"},
                                                         {"table/Operation/name", "Operation"},
                                                         {"table/Operation_Gamepad/name", "Operation_Gamepad"},
                                                         {"table/Quit/name", "Quit"},
                                                         {"table/Back/name", "ReturnToGame"},
                                                         {"Prompt/J/str", "ok"},
                                                         {"Prompt/K/str", "move"},
                                                         {"Prompt/I/str", "back"},
                                                         {"DisplaySettings/type/name", "SceneType"},
                                                         {"DisplaySettings/size/name", "SceneSize"},
                                                         {"Language/lang/name", "Language"}};

/// The labels of the charts "Keyboard" and "PS", and what their keys do as the game comes.
struct ChartLabel {
  const char *keyboard, *pad, *does;
};
// The first two columns are child names in the charts; the last completes a text key, so Jump
// becomes "Sys_keyboard_Jump".
constexpr ChartLabel ChartLabels[] = {
    {"ESC", "System", "System"}, {"WASD", "WASD", "Move"}, {"C", "Menu", "CharacterProperty"},
    {"SPACE", "A", "Jump"},      {"H", "RB", "Active"},    {"J", "X", "DualBlade"},
    {"K", "Y", "Broadsword"},    {"L", "B", "Longbow"},    {"I", "RT", "Roll"},
    {"U", "LB", "HealthPotion"}, {"Cirl", "LT", "Idea"}};

/// The labels of the chart "XBOX" that follow the bindings.
constexpr std::pair<const char*, PadControl> PadLabels[] = {
    {"A", PadControl::Action1},      {"B", PadControl::Action2},       {"X", PadControl::Action3},
    {"Y", PadControl::Action4},      {"LB", PadControl::LeftBumper},   {"RB", PadControl::RightBumper},
    {"LT", PadControl::LeftTrigger}, {"RT", PadControl::RightTrigger}, {"R3", PadControl::RightStickButton}};

void Play(EUIAudioType sound) { UIPageBase::PlayUIAudio(sound); }

}

void SettingPanel::Init(UIPageBase& page, InputListener& keys) {
  m_BasePage = &page;
  RegisterControl();
  RegisterValues();
  RegisterKeys(keys);
}

void SettingPanel::RegisterControl() {
  m_TitleSelect = &Self().Child("table").Get<HandleSelect>();
  m_VoiceSetSelect = &Self().Child("Voice").Get<HandleSelect>();
  m_LanguageSelect = &Self().Child("Language").Get<HandleSelect>();
  // The display group may be missing from the template. Its list then stays null, which is why
  // loops over the lists test each one.
  if (const Object* display = Self().TryChild("DisplaySettings")) m_DisplaySetSelect = &display->Get<HandleSelect>();
  for (const auto& list : {m_TitleSelect, m_VoiceSetSelect, m_LanguageSelect, m_DisplaySetSelect})
    if (list) list->CheckChild();
  if (!CheckDevice::Instance().m_HasDesktop) LeaveOutDisplay();
  Self().Child("BulletinBoard/Desc").SetActive(false);
  m_AdjustOperateMgr = Self().Child("Prompt").Add<AdjustOperateMgr>();
  m_SetKeyboardPanel = Self().Child("Operation/Conterainer/viewport/gird").Add<SetKeyboardPanel>();
  m_SetKeyboardPanel->Init(Self().Child("Operation/row"));
  m_SetKeyboardPanel->RowClicked = {this, &SettingPanel::OnClick_KeyRow};

  // The button carries the place of its group in the list, the same index that SetControl takes
  // when it is clicked.
  for (int i = 0; const auto& group : m_TitleSelect->Items())
    m_Bindings.Add(group->Self().Child("Button").Get<Button>().m_Clicked, this, &SettingPanel::OnClick_setTitleBtn,
                   i++);
  // Buttons that the template lacks are passed over.
  for (const auto& [path, clicked] : {std::pair("backBtn", &SettingPanel::Leave),
                                      {"DisplaySettings/apply", &SettingPanel::OnClick_Apply},
                                      {"Voice/CloseBtn", &SettingPanel::Leave},
                                      {"Voice/ExitBtn", &SettingPanel::OnClick_ExitBtn}})
    if (const Object* button = Self().TryChild(path)) m_Bindings.Add(button->Get<Button>().m_Clicked, this, clicked);
}

void SettingPanel::RegisterKeys(InputListener& keys) {
  const auto bind = [&](std::initializer_list<Action> actions, Trigger trigger, void (SettingPanel::*handler)()) {
    // Only a kept key has a delay; the other triggers pass -1.
    for (const Action action : actions)
      keys.AddDelegate(action, trigger, trigger == Trigger::Keeping ? RepeatAfter : -1, Handler<>(this, handler));
  };
  // OK is bound twice: the press is noted, the release acts.
  bind({Action::OK, Action::Enter}, Trigger::Down, &SettingPanel::OKPressed);
  bind({Action::OK, Action::Enter}, Trigger::Up, &SettingPanel::OKReleased);
  bind({Action::Cancel, Action::ESC}, Trigger::Up, &SettingPanel::Cancel);
  bind({Action::Up, Action::Up2}, Trigger::Down, &SettingPanel::ChangeUp);
  bind({Action::Down, Action::Down2}, Trigger::Down, &SettingPanel::ChangeDown);
  bind({Action::Left, Action::Left2}, Trigger::Down, &SettingPanel::ChangeLeft);
  bind({Action::Right, Action::Right2}, Trigger::Down, &SettingPanel::ChangeRight);
  // The same keys also have a Down handler above: the press goes to ChangeLeft or ChangeRight, and
  // holding for half a second goes on to these.
  bind({Action::Left, Action::Left2}, Trigger::Keeping, &SettingPanel::ChangeVoiceLeft);
  bind({Action::Right, Action::Right2}, Trigger::Keeping, &SettingPanel::ChangeVoiceRight);
}

// Opens as if the first group had been clicked, after the texts are written.
void SettingPanel::ViewPanel() {
  m_TitleSelect->Reresh();
  RefreshLanuage();
  OnClick_setTitleBtn(0);
}

// --- texts

std::string SettingPanel::GetText(const std::string& key) { return BaseDataMananger::Instance().LSData().GetText(key); }

/// Nothing where the template has left it out.
void SettingPanel::Write(std::string_view path, const std::string& key) const {
  if (const Object* text = Self().TryChild(path)) text->Get<Text>().SetText(GetText(key));
}

void SettingPanel::RefreshLanuage() {
  for (const auto& [path, key] : Texts) Write(path, key);
  // One row fills three charts: the Jump row writes to Keyboard/SPACE, PS/A and XBOX/A.
  for (const auto& [keyboard, pad, does] : ChartLabels) {
    const std::string key = fmt::format("Sys_keyboard_{}", does);
    Write(fmt::format("Operation/Keyboard/{}", keyboard), key);
    Write(fmt::format("Operation/PS/{}", pad), key);
    Write(fmt::format("Operation/XBOX/{}", pad), key);
  }
  // Must follow the loop above, which has just written the default meanings into the XBOX chart;
  // this puts the real bindings over them.
  RefreshGamepadInfo();
  Write("Language/lang/info", ToText(SystermMgr::Instance().Language));
  ShowVoice();
  ShowDisplay();

  // The board shows what the language has a text for.
  const Object& board = Self().Child("BulletinBoard");
  board.Child("Version").Get<Text>().SetText(Trim(GetText("GameVersion") + BaseDataMananger::Instance().GameVersion()));
  for (const auto& [path, key] :
       {std::pair("Title_Text", "NoticeBoard_TitleKEY"), {"Desc_Text", "NotickBoard_textKEY"}}) {
    const std::string text = GetText(key);
    board.Child(path).Get<Text>().SetText(text);
    // GetText gives back the key itself where there is no text, so both that and an empty one hide
    // the line.
    board.Child(path).SetActive(!text.empty() && text != key);
  }
  // Title stands in only while Title_Text is hidden, so this has to come after the loop.
  board.Child("Title").SetActive(!board.Child("Title_Text").Active());
  // The labels of the prompts are among the texts rewritten above, so their layout is done again
  // last.
  m_AdjustOperateMgr->AdjustAgain();
}

void SettingPanel::RefreshGamepadInfo() {
  // A button without an action yields Max, whose name then forms the text key.
  for (const auto& [label, control] : PadLabels)
    Write(fmt::format("Operation/XBOX/{}", label), "Sys_keyboard_" + ToText(SetKeyboardPanel::ActionOf(control)));
}

// --- the groups

void SettingPanel::BeforeShowTitle() {
  // The old panel fades out first, and the new one follows in the callback. That reads the
  // cursor's row only then, so quick moves through the list end at the row where the cursor has
  // stopped.
  if (m_LastedPanel && m_LastedPanel->IsOn())
    m_LastedPanel->FadeOut({this, &SettingPanel::ShowTitleFunction});
  else
    ShowTitleFunction();
}

void SettingPanel::ShowTitleFunction() {
  ShowTipsPage::EndAnswer();  // it speaks of the group before
  m_ShownGroup = RowOf(*m_TitleSelect);
  // Two groups share the Operation panel, and Back and Quit have none of their own and show the
  // board.
  const bool forPad = m_ShownGroup == "Operation_Gamepad", leaves = m_ShownGroup == "Back" || m_ShownGroup == "Quit";
  const std::string panel = forPad ? "Operation" : leaves ? "BulletinBoard" : m_ShownGroup;
  for (const char* name : Panels) ToolBox::SetActiveSafe(Self().TryChild(name), false);  // which ends their fades
  // A row without a panel leaves all of them hidden.
  if (std::ranges::find(Panels, panel) == std::end(Panels)) return;

  Object& shown = Self().Child(panel);
  shown.SetActive(true);
  if (panel == "Operation") {
    m_SetKeyboardPanel->ViewPanel(forPad);
    ToolBox::SetActiveSafe(shown.TryChild("Keyboard"), false);
    shown.Child("XBOX").SetActive(forPad);
    // While the list is only walked through, the pad shows its chart and the keyboard its rows.
    // EnterTitleFunction replaces the chart by the rows.
    shown.Child("Conterainer").SetActive(!forPad);
    RefreshGamepadInfo();
  }
  m_LastedPanel = &shown.Get<PageFadeInOrOut>();
  m_LastedPanel->FadeIn();
}

/// Switches and bars have nothing to confirm. While a row waits for its new key, only one key has another meaning.
void SettingPanel::ShowPrompts() {
  // During a question the prompts stay as they were.
  if (m_PanelType == EPanelType::Confrim) return;
  const bool confirms = m_PanelType == EPanelType::Title
                            ? m_ShownGroup != "BulletinBoard"
                            : m_PanelType != EPanelType::Voice && m_PanelType != EPanelType::Language;
  const Prompts prompts = m_SetKeyboardPanel->IsWaiting() ? Prompts::OnlyESC : confirms ? Prompts::All : Prompts::NoOK;
  // Nothing is laid out again until the set of prompts changes.
  if (std::exchange(m_Prompts, prompts) == prompts) return;
  Self().Child("Prompt/J").SetActive(prompts == Prompts::All);
  Self().Child("Prompt/K").SetActive(prompts != Prompts::OnlyESC);
  if (prompts == Prompts::OnlyESC) return m_AdjustOperateMgr->AdjustOperatePos({{Action::ESC}});
  std::vector<SUIKeyShow> keys{{Action::Cancel}, {Action::UIMove}};
  // All gives OK, Cancel and UIMove; NoOK leaves the last two.
  if (confirms) keys.insert(keys.begin(), {Action::OK});
  m_AdjustOperateMgr->AdjustOperatePos(std::move(keys));
}

void SettingPanel::OnClick_setTitleBtn(int index) {
  // First, because another group may still be entered, perhaps with a row waiting for a key.
  BackToTitle();
  m_TitleSelect->SetControl(true, index);
  ShowTitleFunction();
  EnterTitleFunction();
}

void SettingPanel::EnterTitleFunction() {
  const std::string group = RowOf(*m_TitleSelect);
  // OK may come while the panel before is still fading, when the cursor is already on another
  // group. The right panel is then shown at once, so that the group entered is the one in view.
  if (group != m_ShownGroup || (m_LastedPanel && m_LastedPanel->IsDoing())) ShowTitleFunction();
  if (group == "DisplaySettings") {
    EnterDisplay();
  } else if (group == "Voice" || group == "Language") {
    // The type must be set first, as CurRows chooses the list by it.
    m_PanelType = group == "Voice" ? EPanelType::Voice : EPanelType::Language;
    CurRows()->SetControl(true, 0);
  } else if (group == "Operation_Gamepad" &&
             CheckKeyboardInput::Instance().CurDeviesType() == CheckKeyboardInput::DeviesType::PC) {
    ShowTipsPage::Tell("noHandleTips", NoPadTipTime);
  } else if (group.starts_with("Operation")) {
    m_PanelType = EPanelType::Operation;
    Self().Child("Operation/XBOX").SetActive(false);
    Self().Child("Operation/Conterainer").SetActive(true);
    m_SetKeyboardPanel->OpenKeySetPanel();
  } else if (group == "Back") {
    OverCallback();
  } else if (group == "Quit") {
    AskToQuit(&SettingPanel::QuitToTitle);
  }
}

// Can be called from any state: it lets go of all rows, and Leave also ends a wait for a key,
// where Quit would refuse.
void SettingPanel::BackToTitle() {
  DropDisplay();
  m_PanelType = EPanelType::Title;
  for (const auto& rows : {m_DisplaySetSelect, m_VoiceSetSelect, m_LanguageSelect})
    if (rows) rows->SetControl(false);
  m_SetKeyboardPanel->Leave();
}

/// A row can be clicked as soon as it can be seen.
void SettingPanel::OnClick_KeyRow() { m_PanelType = EPanelType::Operation; }

// --- leaving

void SettingPanel::Leave() {
  Play(EUIAudioType::CursorSelect_Normal);
  // Before the callback, so that no row still waits for a key while the page counts down to its
  // closing.
  BackToTitle();
  OverCallback();
}

/// It would lose her what she has done since the last lantern.
void SettingPanel::AskToQuit(void (SettingPanel::*quit)()) {
  auto* prompt = UIManager::Instance().Open<PromptUI>(UIPage::PromptUI, true);
  if (!prompt) return;
  // Set only once the question is really open; if it can't be opened, the keys stay where they
  // were.
  m_PanelType = EPanelType::Confrim;
  m_BasePage->CheckInputListener(false);
  prompt->ShowPage("Prompt_Quit", "Prompt_QuitInfo", "confirm", "Prompt_No");
  // The handler differs between the row Quit and the exit button; all else about the question is
  // the same.
  prompt->ConfirmCallback = {this, quit};
  prompt->ConcelCallback = {prompt, &PromptUI::Close};
  prompt->ClosedCallback = {this, &SettingPanel::QuitPromptClosed};
}

void SettingPanel::QuitPromptClosed() {
  // Runs however the question was closed. If quitting has closed the page, its keys stay off and
  // the list isn't taken up again.
  m_BasePage->CheckInputListener(!m_BasePage->IsClose);
  if (!m_BasePage->IsClose) BackToTitle();
}

void SettingPanel::QuitToTitle() {
  // In this state OKEvent, Cancel and CurRows answer to no key, so nothing more can be changed on
  // the way out.
  m_PanelType = EPanelType::Confrim;
  SystermMgr::Instance().Save();
  UIManager::Instance().Close(m_BasePage->ThisPage);
  AudioMananger::Instance().ChangeVolumeByLevel(VolumeFadeTime, false);
  ScriptMgr::Instance().RunScript("backToTitle()");
}

void SettingPanel::OnClick_ExitBtn() {
  Play(EUIAudioType::CursorSelect_Normal);
  AskToQuit(&SettingPanel::QuitByButton);
}

void SettingPanel::QuitByButton() {
  QuitToTitle();
  AudioMananger::Instance().ChangeBSE(nullptr);
}

// --- keys

/// By its release, and only one whose press was meant for the settings: a question is answered by the press.
void SettingPanel::OKReleased() {
  // The press is forgotten even if the panel is off, so it can't be used by a later release.
  if (std::exchange(m_OKIsDown, false) && IsOn()) OKEvent();
}

void SettingPanel::OKEvent() {
  if (m_PanelType == EPanelType::DisplaySettings) return ApplyDisplay();
  // Voice, Language and an open question have nothing to do on OK. DisplaySettings has already
  // gone its own way above, without this sound.
  if (m_PanelType != EPanelType::Title && m_PanelType != EPanelType::Operation) return;
  Play(EUIAudioType::CursorSelect_Normal);
  if (m_PanelType == EPanelType::Title)
    EnterTitleFunction();
  else
    m_SetKeyboardPanel->EnterChange();
}

void SettingPanel::Cancel() {
  // Kept because BackToTitle sets the type to Title, and the last line still needs to know what
  // was left.
  const EPanelType left = m_PanelType;
  if (!IsOn() || left == EPanelType::Confrim) return;
  if (left == EPanelType::Title) return Leave();
  // Quit refuses during a wait, for 0.1 s after it and while the reset question is open. Cancel
  // then changes nothing.
  if (left == EPanelType::Operation && !m_SetKeyboardPanel->Quit()) return;
  Play(EUIAudioType::CursorSelect_Normal);
  BackToTitle();
  // Entering had replaced the pad's chart by the rows; showing the group again brings the chart
  // back.
  if (left == EPanelType::Operation) ShowTitleFunction();
}

// Null while the panel is off, and for Title, Operation and a question, so callers have to check.
HandleSelect* SettingPanel::CurRows() const {
  if (!IsOn()) return nullptr;
  if (m_PanelType == EPanelType::DisplaySettings) return m_DisplaySetSelect.Get();
  if (m_PanelType == EPanelType::Voice) return m_VoiceSetSelect.Get();
  return m_PanelType == EPanelType::Language ? m_LanguageSelect.Get() : nullptr;
}

void SettingPanel::ChangeRow(Dirction dirction) {
  if (!IsOn()) return;
  // The key panel moves its own cursor, plays its own sounds and scrolls.
  if (m_PanelType == EPanelType::Operation)
    return dirction == Dirction::Up ? m_SetKeyboardPanel->ChangeUp() : m_SetKeyboardPanel->ChangeDown();
  HandleSelect* list = m_PanelType == EPanelType::Title ? m_TitleSelect.Get() : CurRows();
  // In Language, up and down do nothing.
  if (!list || m_PanelType == EPanelType::Language) return;
  const bool moved = list->Change(dirction);
  Play(moved ? EUIAudioType::CursorMove_Normal : EUIAudioType::CursorError);
  // Only the list of groups changes what is shown; a refused move leaves the panel alone.
  if (moved && m_PanelType == EPanelType::Title) BeforeShowTitle();
}

void SettingPanel::PlayArrow(bool isRight) const {
  // Needs a state in which CurRows gives a list, as the result isn't tested here.
  auto& arrow = CurRows()->CurObject().Child(isRight ? "rightChooseUp" : "leftChooseUp").Get<TweenAnimation>();
  // Stopped first so that a quick second press starts the arrow's animation over.
  arrow.Stop();
  arrow.Play(true);
}
