/*
 * Plays the death sequence and then puts the heroine back into the game. ViewPanel clears away
 * other pages and starts one of two tasks, the full animation or a bare wait, and both end in
 * LoadLastSave. That restores the slot last played, or starts a new save in it, and loads the
 * level while this page still covers the picture.
 */
#include "game/ui/pages/DeadPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/script/ScriptLock.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/widgets/SpriteArrayCash.h"

COMPONENT(DeadPage);

namespace {

constexpr float BlackPerSecond = 1.2f;
constexpr int CountFrom = 3;
constexpr float CoverTime = 0.5f;                 // until nothing is left to be seen of where she died
constexpr int WhereSheSaved = -1, BornPoint = 0;  // as born ids

}

void DeadPage::ViewPanel() {
  UIManager::Instance().CloseMenus();
  GameGuideMgr::Instance().CutShort();
  UIManager::Instance().Close(UIPage::NewIdeaPage);
  // Looks up the template's parts under Guard; if that fails, OnlyWait is used, which touches none
  // of them.
  const bool whole = Guard(Name(), [this] {
    Child<Text>("infos/Text").SetText(GetText("deadNoticeInfo"));
    m_BlackBG = &Child<Image>("blackBG");
    m_Time = &Child<Image>("infos/Time");
    m_TimeIcon = &Child<SpriteArrayCash>("infos/Time");
  });
  CancelDelay(&DeadPage::Leave);  // she has died again as she rose
  // An earlier sequence that still runs would load the save a second time.
  m_Sequence.Stop();
  m_Sequence = whole ? ShowAni() : OnlyWait();
}

/// A template that lacks something must not leave her dead for ever.
Task DeadPage::OnlyWait() {
  co_await Seconds(CountFrom);
  LoadLastSave();
}

Task DeadPage::ShowAni() {
  ImageEffectMgr::Instance().PlayeSaturation(0, 1, 1, 0, false);
  Child("infos").SetActive(false);
  Color color = m_BlackBG->Color();
  for (color.a = 0; color.a < 1;) {
    // Black is reached after about 0.83 seconds, and the cap lets the loop end at exactly 1.
    color.a = std::min(color.a + BlackPerSecond * Time::Delta(), 1.0f);
    m_BlackBG->SetColor(color);
    co_await NextFrame();
  }
  Child("infos").SetActive(true);
  m_Time->SetEnabled(true);
  // Shows red_3, red_2 and red_1 for a second each.
  for (int count = CountFrom; count > 0; --count) {
    m_Time->SetPicture(m_TimeIcon->GetByName(fmt::format("red_{}", count)));
    co_await Seconds(1);
  }
  m_Time->SetEnabled(false);
  LoadLastSave();
}

void DeadPage::Leave() { UIManager::Instance().Close(UIPage::DeadPage, true); }

void DeadPage::LoadLastSave() {
  auto& pages = UIManager::Instance();
  auto& saves = GameSaveMgr::Instance();
  auto& levels = LevelMgr::Instance();
  MyPlayer::Instance()->SetPostion({0, 0, 0});
  ScriptLock::AllAreRemoved();  // whoever was to open them stays behind
  if (auto* hud = pages.GetUIPage<MainPage>(UIPage::MainPage)) hud->Reset();
  Delay(CoverTime, &DeadPage::Leave);
  const int slot = SystermMgr::Instance().m_CurLoadPos;
  // Kept from before StartNewSave, because the born id below depends on whether there was a save
  // to return to.
  const bool hasSaved = saves.GetSaveInfo(slot);
  hasSaved ? saves.LoadAll(slot) : saves.StartNewSave(slot);
  // Must follow the loading, which would otherwise overwrite the healed HP with the stored one.
  MyPlayer::Instance()->Property()->addCurHPToMax();  // only a lantern heals her before it saves
  levels.Load(levels.m_Level, levels.m_Part, hasSaved ? WhereSheSaved : BornPoint, UIPage::MainPage);
}
