/*
 * A line typed into the field is run as a script, with help in writing it. The controls and the
 * rows for suggestions are set up when the page is registered, and the list of items is written
 * when it is shown. DoUpdate() then polls the keys and, last of all, calls Associate(), which
 * matches the text against the command names. The matches it leaves in m_CurAssociateList are what
 * ChangeSelect() picks from.
 */
#include "game/devtools/TestPage.h"

#include <cctype>

#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/ui/controls/InputField.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/widgets/selection/HandleSelect.h"

COMPONENT(TestPage);

namespace {

constexpr std::pair<Key, EGuideMsg> GuideKeys[] = {
    {Key::F10, EGuideMsg::DBSkill_1_End}, {Key::F11, EGuideMsg::DBSkill_2_End}, {Key::F12, EGuideMsg::DBSkill_3_End}};

std::string Lower(std::string text) {
  // std::tolower is undefined for most negative values, which a plain char can have.
  for (char& letter : text) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return text;
}

// Potions are listed even at 0, the other two kinds only when she has some.
std::string HeldItems() {
  std::string text;
  for (const EItemType type : {EItemType::potion, EItemType::crystal, EItemType::xueYin})
    for (const BaseItem* item : PackageMgr::Instance().GetItemByType(type))
      if (type == EItemType::potion || item->Number() > 0)
        text += fmt::format("{}->{}\r\n", item->Info().id, item->Number());
  return text;
}

}

void TestPage::RegisterControl() {
  m_InputScript = &Child<InputField>("scriptInput");
  AddEvent(Child<Button>("Button").m_Clicked, &TestPage::OnClick);
  AddEvent(Child<Button>("NO").m_Clicked, &TestPage::Close);
  m_AllScriptName = ScriptMgr::GetAllScriptName();

  m_AssociateBG = &Child("AssociatePanel");
  m_AssociateHandle = &Child<HandleSelect>("AssociatePanel/Container");
  for (size_t i = 0; i < Rows; ++i) {
    Object* row = Child("AssociatePanel/prefab").Clone(&m_AssociateHandle->Self());
    row->SetName(std::to_string(i));
    // Row i lies i heights below the first: with a height of 30, row 3 is at -90.
    row->SetAnchoredPosition({0, -row->Size().y * float(i)});
    row->SetActive(true);
    m_AssociateRec[i] = &row->Child("Text").Get<Text>();
  }
  m_AssociateBG->SetActive(false);
}

void TestPage::ViewPanel() {
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->CheckInputListener(false, this);
  Child<Text>("package").SetText(HeldItems());
  m_InputScript->SetFocus(true);
}

void TestPage::DoUpdate() {
  // Inside the field J is just a letter. OnClick() closes the page, so the rest of the update is
  // left out.
  if (Input::WentDown(Key::J) && !m_InputScript->Focused()) return OnClick();
  for (const auto& [key, message] : GuideKeys)
    if (Input::WentDown(key)) GameGuideMgr::Instance().SendMessage(message);
  if (Input::WentDown(Key::Escape))
    m_AssociateBG->Active() ? m_AssociateBG->SetActive(false) : m_InputScript->SetFocus(false);
  if (Input::WentDown(Key::DownArrow)) m_AssociateHandle->ChangeDown();
  if (Input::WentDown(Key::UpArrow)) m_AssociateHandle->ChangeUp();
  // This comes before Associate(), so that the text just filled in is matched in the same frame.
  // With its brackets it fits no command name, and the suggestions close.
  if (Input::WentDown(Key::Return)) ChangeSelect();
  Associate();
}

void TestPage::OnClick() {
  const std::string& line = m_InputScript->GetText();
  const auto list = ScriptMgr::Instance().CreateScriptList(nullptr);
  list->AddText(line);
  // Scripts pass over what is no command without a word, and who has typed it wants to know.
  if (list->AllScript().empty() || std::ranges::count(line, '(') != std::ranges::count(line, ')'))
    Log::Warning("console: \"{}\" is not of the form name(arguments)", line);
  list->Start();
  Close();
}

void TestPage::Close() { UIManager::Instance().Close(UIPage::TestPage); }

void TestPage::Associate() {
  // Unchanged text does nothing, so suggestions hidden with Esc stay hidden until the text
  // changes. m_CurInput starts without a value, so the first call goes through even for an empty
  // text, which is found in every name.
  if (m_CurInput == m_InputScript->GetText()) return;
  m_CurInput = m_InputScript->GetText();
  const std::string wanted = Lower(*m_CurInput);
  m_CurAssociateList.clear();
  for (const std::string& name : m_AllScriptName)
    if (Lower(name).find(wanted) != std::string::npos) m_CurAssociateList.push_back(name);

  // The list may be longer than the ten rows; matches after the tenth aren't shown. Rows without a
  // match are emptied and hidden.
  for (size_t i = 0; i < Rows; ++i) {
    const bool used = i < m_CurAssociateList.size();
    Text& text = *m_AssociateRec[i];
    text.SetText(used ? m_CurAssociateList[i] : "");
    text.Self().GetAbove<SelectControl>().Hide = !used;
  }
  m_AssociateBG->SetActive(!m_CurAssociateList.empty());
  m_AssociateHandle->Reresh();
}

void TestPage::ChangeSelect() {
  if (m_CurAssociateList.empty()) return;
  const std::string name = m_CurAssociateList[size_t(m_AssociateHandle->GetIndex())];
  m_InputScript->SetText(name + "()");
  // After a name of 4 letters this is 5, between the brackets.
  m_InputScript->SetCaret(int(name.size()) + 1);
  m_InputScript->SetFocus(true);
}
