/*
 * Handles the slot panel, which serves both loading and starting a new game. InitSaveData fills
 * the rows and ends in CheckSaveChoose, which fits the key hints to the current row and purpose.
 * OK then loads, goes on to the difficulties, or first asks about overwriting; deleting always
 * asks. Questions close the page's input, and it is opened again when they close.
 */
#include "engine/ui/Text.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/pages/BeginPage.h"
#include "game/ui/pages/PromptUI.h"
#include "game/ui/widgets/AdjustOperateMgr.h"

// The title's three slots: to load one, to begin a new game in one, to delete one.

namespace {

GameSaveMgr& Slots() { return GameSaveMgr::Instance(); }

}

void BeginPage::OpenSlots(EPanelType purpose) {
  // Comes first, because it stores the purpose that CheckSaveChoose reads at the end of
  // InitSaveData.
  ShowPanel(purpose);
  m_LoadSelect->SetFirstActive();
  InitSaveData();
}

/// The rows are called save1 to save3.
int BeginPage::GetSavePos() const {
  const SelectControl* row = m_LoadSelect->CurSelect();
  // "save3" gives '3' - '1' = 2. Without a current row it falls back to the first slot, and the
  // subtraction holds for a single digit.
  return row ? row->Self().Name().back() - '1' : 0;
}

void BeginPage::InitSaveData() {
  for (int pos = 0; pos < GameSaveMgr::Slots; ++pos) {
    const std::string name = fmt::format("save{}", pos + 1), row = "LoadGame/Grid/" + name;
    const auto write = [&](const char* path, const std::string& text) { Child<Text>(row + path).SetText(text); };
    const auto* save = Slots().GetSaveInfo(pos);
    Child(row + "/info").SetActive(save);
    Child(row + "/RemoveButton").SetActive(save);
    write("/full", save ? "" : GetText(name));
    // The info of an empty slot is hidden above, so its old texts may stay.
    if (!save) continue;
    const auto& place = BaseDataMananger::Instance().GetSaveUI(fmt::format("{}_{}", save->Level, save->Part));
    write("/info/name", GetText(place.saveShowName));
    write("/info/pos", GetText("savePos") + GetText(place.posNameStr));
    write("/info/trueTime", GameTimeMgr::getTrueGameTimeString(save->TrueTime, GetText("saveTime")));
    write("/info/time", Fill(GetText("gameRunTime"), {fmt::format("{:.1f}", save->RunTime)}));
    write("/info/gameLevel", GetText("chooseLevel" + ToText(GameLevel(save->GameLevel))));
  }
  CheckSaveChoose();
}

/// Says what the keys do with the current row.
void BeginPage::CheckSaveChoose() {
  StopHoldAni();
  const bool stored = Slots().GetSaveInfo(GetSavePos()), loading = m_PanelType == EPanelType::LoadGame;
  // An empty slot offers no OK when loading, but does for a new game.
  Child("LoadGame/operate/J").SetActive(stored || !loading);
  Child("LoadGame/operate/I").SetActive(stored);
  Child<Text>("LoadGame/operate/J/str").SetText(GetText(loading ? "save_J" : stored ? "newGame_cover" : "newGame_J"));
  Child<Text>("LoadGame/operate/I/str")
      .SetText(GetText(BaseDataMananger::Instance().LSData().GetTextByDeviesType("save_I")));

  // The same conditions as for the hints above; both have to change together, or the layout won't
  // match what is visible.
  std::vector<SUIKeyShow> keys;
  if (stored || !loading) keys.push_back({Action::OK});
  keys.push_back({Action::Cancel});
  if (stored) keys.push_back({Action::Search, true});
  m_AdjustOperateLoadMgr->AdjustOperatePos(std::move(keys));
}

void BeginPage::CheckSaveOkEvent() {
  const bool stored = Slots().GetSaveInfo(GetSavePos());
  if (m_PanelType == EPanelType::LoadGame) {
    PlayUIAudio(stored ? EUIAudioType::CursorSelect_Normal : EUIAudioType::CursorError);
    if (stored) OpenSave(GetSavePos());
  } else if (stored) {
    AskAboutSlot("Prompt_CoverSave", &BeginPage::ChooseLevel);  // it goes only when the new game starts
  } else {
    PlayUIAudio(EUIAudioType::CursorSelect_Normal);
    ChooseLevel();
  }
}

// --- questions

void BeginPage::AskAboutSlot(const std::string& question, void (BeginPage::*confirmed)()) {
  PromptUI* prompt = Ask();
  if (!prompt) return;
  PlayUIAudio(EUIAudioType::ShowDrawer);
  prompt->ShowPage(question, question + "Info", "confirm", "Prompt_No");
  prompt->ClosedCallback = {this, &BeginPage::QuestionClosed};
  prompt->ConcelCallback = {prompt, &PromptUI::Close};
  prompt->ConfirmCallback = {this, [this, prompt, confirmed] {
                               // Set before the confirmed step runs, so that closing after a yes
                               // just opens the input, without the sound that QuestionClosed
                               // plays.
                               prompt->ClosedCallback = {this, &BeginPage::OpenInput};
                               PlayUIAudio(EUIAudioType::CursorSelect_Normal);
                               (this->*confirmed)();
                             }};
}

void BeginPage::QuestionClosed() {
  PlayUIAudio(EUIAudioType::HideDrawer);
  OpenInput();
}

// --- deleting

void BeginPage::onDeleteSave() {
  if (!InSlots()) return;
  // Stops the ring here, because the question closes the input and the key's release may not
  // arrive.
  CheckSaveChoose();
  AskAboutSlot("Prompt_DeleteSave", &BeginPage::DeleteSave);
}

void BeginPage::DeleteSave() {
  Slots().RemoveSave(GetSavePos());
  InitSaveData();
  // With no save left the menu changes to the one without saves, and the search below, which would
  // find nothing, is skipped.
  if (!Slots().isHaveSaveFile()) return ChooseMenu();

  // There must still be something to continue.
  auto& settings = SystermMgr::Instance();
  if (Slots().GetSaveInfo(settings.m_CurLoadPos)) return;
  // Takes the first slot in use: with slot 0 empty and slot 1 filled it ends at 1. It ends because
  // isHaveSaveFile was true.
  settings.m_CurLoadPos = 0;
  while (!Slots().GetSaveInfo(settings.m_CurLoadPos)) ++settings.m_CurLoadPos;
  settings.Save();
}

void BeginPage::ShowHoldAni() {
  if (InSlots()) m_AdjustOperateLoadMgr->ShowHoldAni(Action::Search, HoldToDelete);
}

void BeginPage::StopHoldAni() { m_AdjustOperateLoadMgr->StopHoldAni(Action::Search); }
