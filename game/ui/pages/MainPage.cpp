/*
 * Keeps the display over the play in step with the game. HP and bleeding arrive as messages, boss
 * figures, countdowns and notices as direct calls. RegisterControl must run before the rest,
 * because it looks up the parts that the other methods write to. Her panel depends on three flags,
 * m_IsMCProShow, m_IsShowDialog and m_IsQuestSceneShow; FadePanel carries out what they ask for,
 * and DoUpdate brings the panel back when a fade was lost on the way. Reset returns all this to
 * its start and binds the keys anew.
 */
#include "game/ui/pages/MainPage.h"

#include "engine/scene/Time.h"
#include "engine/ui/Text.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/combat/BuffSystem.h"
#include "game/core/MacroDetermine.h"
#include "game/levels/LevelMgr.h"
#include "game/presentation/ImageEffectMgr.h"
#include "game/presentation/audio/AudioMananger.h"
#include "game/progression/items/PackageMgr.h"
#include "game/script/InScene.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "game/ui/UIManager.h"
#include "game/ui/hud/BossHPSilder.h"
#include "game/ui/hud/LevelTitle.h"
#include "game/ui/hud/TimeCountNumbers.h"
#include "game/ui/screen/ScreenRoom.h"
#include "game/ui/screen/SeeThrough.h"
#include "game/ui/widgets/Fades.h"
#include "game/ui/widgets/SpriteArrayCash.h"
#include "game/ui/widgets/TweenAnimation.h"

// The template reaches the two methods by these strings, so they must stay even if a method is
// renamed.
COMPONENT(MainPage)
    .Message("SaveAnimationEnd", &MainPage::SaveAnimationEnd)
    .Message("QuestSceneEnd", &MainPage::QuestSceneEnd);

namespace {

// A share of full HP, compared with <: 29 of 100 brings the warning, 50 of 100 doesn't.
constexpr float LowHP = 0.3f;
constexpr float NoPotionAlpha = 0.3f;
constexpr float PanelFadeTime = 0.5f;
constexpr float FadedAlpha = 0.8f;  // a panel that shows more than this isn't faded in
constexpr int WarningSeconds = 16;  // of a countdown: below these its digits are red
constexpr float LastStretch = 5;    // the same for what is left to a clock that counts up
constexpr float SkipDelay = 0.5f, CalmedDownTime = 3;
constexpr int PlaceAmongPages = 2;
constexpr Vector2 OffScreen{0, -3000};

/// What may come to lie over somebody on high, the star that announces his blow, or a key. Each fades for itself.
constexpr const char* OverThePlay[] = {"Container/PlayerInfo/HP",
                                       "Container/PlayerInfo/Pouch",
                                       "Container/PlayerInfo/potion",
                                       "Container/PlayerInfo/potionNum",
                                       "Container/PlayerInfo/potionKey",
                                       "Container/PlayerInfo/propertyButton",
                                       "Container/PlayerInfo/menuKey",
                                       "Container/bossInfo",
                                       "FilePrompt"};

/// None while the game starts.
CharacterProperty* HerHP() {
  // It isn't enough that she exists, she must be ready too; callers test the result for null.
  const MyPlayer* heroine = MyPlayer::Instance();
  return heroine && heroine->IsReady() ? heroine->Property() : nullptr;
}

// Inactive ones count, because Warning::Show switches its overlay off first and then still has to
// find the tweens to stop them.
std::vector<TweenAnimation*> TweensOf(const Object& object) {
  return object.GetAllBelow<TweenAnimation>(Object::Inactive::Included);
}

}

void MainPage::InitSelf() {
  UIPageBase::InitSelf();
  UIManager::Instance().AddDonotDestoryPage(UIPage::MainPage);
}

void MainPage::RegisterControl() {
  AddInputListener();
  // A second listener beside the page's own. DecideKeys silences only the page's, so this one
  // still hears a key that is refused and can have the reason told.
  m_Refusals = CheckKeyboardInput::Instance().AddInputListener(&Self());
  m_Refusals->setLActive(true);
  m_MCPropertyPanel = &Child("Container/PlayerInfo");
  m_HPSilder = &Child<HPSilder>("Container/PlayerInfo/HP");
  m_Dying.overlay = &Child("Dying");
  m_Bleed.overlay = &Child("Bleed");
  m_BossHPSilder = &Child<BossHPSilder>("Container/bossInfo");
  // Read before SetBossHpActive(false) below moves the bar away; afterwards its place on the
  // screen would be lost.
  m_BossHPPos = m_BossHPSilder->Self().AnchoredPosition();
  for (const char* part : OverThePlay) m_OverThePlay.push_back(&Child(part));
  m_IncenseObj = &Child("Incense");
  m_TimeCount = &Child<TimeCountNumbers>("Incense/timeCount");
  m_IncenseHeadPos = Child("Incense/head").LocalPosition();
  SetBossHpActive(false);
  EndTimeCountShow();
  ShowSkipPanel(false);
}

void MainPage::RegisterMessage() {
  // The handlers take the first value with std::get: a float share for HPChange, a bool for Bleed.
  // A sender has to keep to these types.
  MessageManager::Instance().RegMsg("HPChange", this, &MainPage::OnHanderHPChange);
  MessageManager::Instance().RegMsg("Bleed", this, &MainPage::OnHanderBleedState);
}

void MainPage::ViewPanel() {
  UIManager::Instance().SetPageSibling(UIPage::MainPage, PlaceAmongPages);
  // Hiding has cut short a fade of her panel.
  m_MCPropertyPanel->Get<CanvasGroup>().SetAlpha(m_IsMCProShow && !m_IsShowDialog && !m_IsQuestSceneShow ? 1 : 0);
  // While the page was hidden its handlers dropped their messages, so the figures are fetched
  // again here.
  RefreshMCData();
  m_TimeCount->Self().SetActive(false);
}

void MainPage::Reset() {
  // Tasks go first, so that none of them writes over what is set below.
  StopTasks();
  m_Dying.Show(false);
  m_Bleed.Show(false);
  m_bIsLockDyingEff = m_IsShowDialog = false;
  if (m_IsQuestSceneShow) QuestScene(false);
  m_IsMCProShow = true;
  m_MCPropertyPanel->Get<CanvasGroup>().SetAlpha(1);
  CloseBossHP();
  EndTimeCountShow();
  HideLevelTitle();
  ShowSkipPanel(false);
  SaveAnimationEnd();
  m_AwaitsMenuKey = false;
  // OnIdeaEvent unbinds the key for ideas and leaves it to OpenIdea to bind it again if no page
  // opens. With that call cancelled, RegisterEvents has to do it.
  CancelDelay(&MainPage::OpenIdea);
  RegisterEvents();
}

/// A star shows from one frame to the next, when the figures have moved. Mostly nothing is behind any part, so the
/// first look is for all together. A boss's bar waits outside of the screen.
void MainPage::DoLateUpdate() {
  // The box that grows around all parts starts inside out, so the first part replaces it whole. On
  // a screen from 0 to 1920, a part from 100 to 300 gives min(1920, 100) = 100 and max(0, 300) =
  // 300.
  const Bounds screen = OnCanvas(Self());
  Bounds all{screen.max, screen.min};
  for (const auto& part : m_OverThePlay)
    if (const Bounds box = OnCanvas(*part); Overlap(box, screen))
      all = {glm::min(all.min, box.min), glm::max(all.max, box.max)};
  const bool covers = Sights::Behind(all);
  // LiesOver is asked for a single part only if the common box covers something. SeeThrough is
  // called either way, so that a part can also fade back.
  for (const auto& part : m_OverThePlay) SeeThrough(*part, covers && LiesOver(*part));
}

void MainPage::DoUpdate() {
  // Her lock and the open pages are polled, so the keys follow a change within a frame.
  DecideKeys();
  // In scenes the red edges rest.
  if (InScene()) {
    // The flag leaves word for the first frame after the scene, in which both edges are worked out
    // once from her HP and her buffs. If she isn't ready then, the flag stays set and waits.
    m_Dying.Show(false);
    m_Bleed.Show(false);
    m_WarningsRest = true;
  } else if (HerHP() && std::exchange(m_WarningsRest, false)) {
    m_Dying.Show(!m_bIsLockDyingEff && HerHP()->getCurHPPercent() < LowHP);
    // The lock alone doesn't prove that she bleeds, since LockDyingEff sets it too. So the buff is
    // looked up.
    m_Bleed.Show(m_bIsLockDyingEff && MyPlayer::Instance()->Buff()->findBuffById(BuffID::MCBleed));
  }
  // A comic may have hidden her panel on its way in, or the bars on their way out, at the end of which it comes back.
  const bool isWanted = m_IsMCProShow && !m_IsShowDialog && !m_IsQuestSceneShow;
  // A running fade is left alone, because FadePanel would stop it and begin anew in each frame.
  // While the bars move, the panel waits for QuestSceneEnd.
  if (isWanted && !m_PanelFade.Running() && m_MCPropertyPanel->Get<CanvasGroup>().Alpha() < 1 &&
      !Child<TweenAnimation>("QuestScene/top").IsPlaying())
    FadePanel(true);
  FadeSkip();
  CheckConsoleKeys();
  ShowDevice();
  if (MacroDetermine::OpenTest) ShowTestTexts();
}

// --- the heroine

void MainPage::RefreshMCData() {
  // Uses the handlers of the messages, so their rules for the edges hold here too. They do nothing
  // on a hidden page, whereas InitProp writes its number anyway.
  if (HerHP()) OnHanderHPChange({HerHP()->getCurHPPercent()});
  OnHanderBleedState({false});
  InitProp();
}

void MainPage::OnHanderHPChange(const MsgParam& param) {
  if (!Active()) return;
  const float part = std::get<float>(param.at(0));
  m_HPSilder->SetPercent(part);
  if (!m_bIsLockDyingEff) m_Dying.Show(part < LowHP && !InScene());
}

void MainPage::OnHanderBleedState(const MsgParam& param) {
  if (!Active()) return;
  // Bleeding takes the lock as well, so while it lasts a change of HP doesn't bring up the edge
  // for low HP.
  m_bIsLockDyingEff = std::get<bool>(param.at(0));
  m_Bleed.Show(m_bIsLockDyingEff);
}

void MainPage::LockDyingEff(bool val) {
  m_bIsLockDyingEff = val;
  if (val) m_Dying.Show(false);
}

void MainPage::Warning::Show(bool shown) {
  // Lets callers repeat themselves, even in each frame, without starting the sound and the tweens
  // over. A voiceID of 0 means that there is no voice to stop.
  if (overlay->Active() == shown) return;
  overlay->SetActive(shown);
  if (voiceID > 0) AudioMananger::Instance().StopAudio(voiceID);
  voiceID = shown ? PlayUIAudio(EUIAudioType::UI_MC_Dying, true) : 0;
  for (TweenAnimation* tween : TweensOf(*overlay)) {
    tween->Stop();
    if (shown) tween->Play(true);
  }
}

void MainPage::ShowHurtEffect() {
  // A blow that lands while a tween still plays doesn't restart it.
  for (TweenAnimation* tween : TweensOf(Child("Hurt")))
    if (!tween->IsPlaying() && ImageEffectMgr::Instance().MayFlash()) tween->Play(true);
}

void MainPage::InitProp() {
  const BaseItem* potion = PackageMgr::Instance().GetEquipPotion();
  // Without a potion, or with a number below zero, 0 is shown.
  const int count = potion ? std::max(potion->Number(), 0) : 0;
  Child<Text>("Container/PlayerInfo/potionNum").SetText(ToText(count));
  OnHealthStoneChange(ToText(count));
  // The number and its listeners are served even when her panel is faded out. Only the icon, pale
  // at 0 potions, is left as it was.
  if (!m_IsMCProShow) return;
  Image& icon = Child<Image>("Container/PlayerInfo/potion");
  Color color = icon.Color();
  color.a = count > 0 ? 1 : NoPotionAlpha;
  icon.SetColor(color);
}

// --- her panel

void MainPage::ShowMCProByLevel(bool val) { m_MCPropertyPanel->SetActive(val); }

void MainPage::FadePanel(bool in) {
  m_PanelFade.Stop();
  m_PanelFade = FadeEvent(*this, in, m_MCPropertyPanel, PanelFadeTime, {});
}

void MainPage::FadeMCUI(bool value) {
  // Kept even if the method returns early below, since ShowDialog(false) reads it to decide
  // whether the panel comes back.
  m_IsMCProShow = !value;
  if (!value && (m_IsShowDialog || m_IsQuestSceneShow)) return;  // these bring it back
  auto& panel = m_MCPropertyPanel->Get<CanvasGroup>();
  // Called back at an alpha of 0.9, the panel jumps to 1; at 0.8 or less it fades in.
  if (value || panel.Alpha() <= FadedAlpha) return FadePanel(!value);
  m_PanelFade.Stop();  // it has hardly begun to go
  panel.SetAlpha(1);
}

void MainPage::ShowDialog(bool value) {
  const bool wasOpen = std::exchange(m_IsShowDialog, value);
  // Must follow the change of the flag, which DecideKeys reads; so the keys go in this call and
  // not a frame later.
  DecideKeys();
  if (value) {
    if (!wasOpen && (m_IsMCProShow || !m_IsQuestSceneShow)) FadePanel(false);
    return;
  }
  if (HerHP()) m_HPSilder->Refresh(HerHP()->getCurHPPercent());
  if (wasOpen && m_IsMCProShow && !m_IsQuestSceneShow) FadePanel(true);
}

void MainPage::QuestScene(bool value) {
  m_IsQuestSceneShow = value;
  ShowMCProByLevel(!value);
  // Without this, a scene that ends within the half second before its bars come would play them
  // out twice: now, and when the delay runs down.
  CancelDelay(&MainPage::PlayBars);
  // On the way out the bars start at once and the panel follows them. On the way in the order is
  // reversed: the panel has PanelFadeTime to go, then the bars come.
  if (!value) return PlayBars();
  FadePanel(false);
  Delay(PanelFadeTime, &MainPage::PlayBars);
}

void MainPage::PlayBars() {
  for (const char* bar : {"QuestScene/top", "QuestScene/buttom"}) Child<TweenAnimation>(bar).Play(m_IsQuestSceneShow);
}

void MainPage::QuestSceneEnd() {
  // FadeMCUI(false) also sets m_IsMCProShow, so a panel that was faded out before the scene comes
  // back after it.
  if (!m_IsQuestSceneShow) FadeMCUI(false);
}

// --- a boss

void MainPage::InitBossHP(int totalNum) {
  m_BossHPSilder->InitNum(totalNum);
  m_BossHPSilder->InitHP();
}

/// It stays active, so that it follows the boss while it is out of sight.
void MainPage::SetBossHpActive(bool val) { m_BossHPSilder->Self().SetAnchoredPosition(val ? m_BossHPPos : OffScreen); }

void MainPage::SetBossHP(float curPercent) { m_BossHPSilder->SetPercent(curPercent); }

void MainPage::SetBossHPText(float curHp, float maxHp) {
  Child<Text>("Container/bossInfo/HP/Num").SetText(fmt::format("{}/{}", curHp, maxHp));
}

void MainPage::CloseBossHP() {
  m_BossHPSilder->StopHPAni();
  m_BossHPSilder->CloseHP();
  SetBossHpActive(false);
}

// --- a countdown

void MainPage::TimeCountShow(float time, const std::string& name, std::optional<float> left) {
  // Fractions are cut off, so 0.9 ends the display, and a clock that counts up appears with its
  // first full second.
  const int seconds = int(time);
  if (seconds <= 0) return EndTimeCountShow();
  Child<Text>("Incense/Text").SetText(GetText(name));
  m_IncenseObj->SetActive(true);
  m_TimeCount->Self().SetActive(true);
  // Hours show only above zero and wrap at 24: 125 seconds give 02:05, 3725 give 01:02:05, and
  // 90000 give 01:00:00.
  const int hours = seconds / 3600 % 24;
  const std::string text =
      (hours > 0 ? fmt::format("{:02}:", hours) : "") + fmt::format("{:02}:{:02}", seconds / 60 % 60, seconds % 60);
  // If left is given, the clock's own figure doesn't count: standing at 3 with 60 seconds left it
  // isn't red, at 300 with 4 left it is.
  if (left ? *left < LastStretch : seconds < WarningSeconds)
    m_TimeCount->SetSpecialTimeString(text);
  else
    m_TimeCount->SetTimeString(text);
}

void MainPage::SmokeCountDown(float curTime, float totalTime) {
  m_IncenseObj->SetActive(curTime > 0);
  if (curTime <= 0) return;
  Image& stick = Child<Image>("Incense/Fill");
  Object& glow = Child("Incense/head");
  stick.Self().SetActive(true);
  glow.SetActive(true);
  stick.SetFillAmount(curTime / totalTime);
  // The glow sits where the stick has burnt down to. With 30 of 120 seconds left the fill is 0.25,
  // so on a stick 400 wide it stands 300 from its first place. totalTime must be above zero.
  glow.SetLocalPosition(m_IncenseHeadPos + Vector3((1 - stick.FillAmount()) * stick.NativeSize().x, 0, 0));
}

/// The stick too, since a clock that counts up has none.
void MainPage::EndTimeCountShow() {
  for (const char* part : {"Incense", "Incense/timeCount", "Incense/Fill", "Incense/head"})
    Child(part).SetActive(false);
}

// --- notices

void MainPage::FadeLevelTitle(bool val, const std::string& text) {
  auto& title = Child<LevelTitle>("LevelTitle");
  // On the way out the text is ignored, so the old title stands while it fades.
  if (val) title.Write(text);
  title.Fade(val);
}

void MainPage::HideLevelTitle() { Child<LevelTitle>("LevelTitle").End(); }

void MainPage::SaveEffectBegin() {
  Child("FilePrompt").SetActive(true);
  Child<TweenAnimation>("FilePrompt/Logo").Play(true);
  Child<Text>("FilePrompt/str").SetText(GetText("SaveInfo"));
}

// Reset and the ways to the settings, the menu and the ideas call this too, to cut the notice
// short.
void MainPage::SaveAnimationEnd() { Child("FilePrompt").SetActive(false); }

/// Its icon looks after itself.
void MainPage::ShowSkipPanel(bool val) {
  // Taken only when the prompt wasn't there yet, so repeated calls don't prolong the wait. It has
  // to come before SetActive, after which the question would be lost.
  if (val && !Child("Skip").Active()) m_SkipOfferedAt = Time::RealNow();
  Child("Skip").SetActive(val);
  // At once, or the prompt could flash up with the alpha it had last.
  FadeSkip();
  if (val) Child<Text>("Skip/Text").SetText(BaseDataMananger::Instance().LSData().GetTextByDeviesType("SkipNotice"));
}

// Offered at 10.0 seconds, the prompt counts from 10.5. Somebody who keeps pressing has to wait
// until 13.0 at the latest.
bool MainPage::IsSkipNew() const {
  const double waited = Time::RealNow() - m_SkipOfferedAt;
  const bool isBusy = CheckKeyboardInput::Instance().KeepsPressingSince(m_SkipOfferedAt);
  return Child("Skip").Active() && waited < (isBusy ? CalmedDownTime : SkipDelay);
}

/// It shows from the moment in which its key counts.
void MainPage::FadeSkip() const {
  CanvasGroup& prompt = *Child("Skip").GetOrAdd<CanvasGroup>();
  prompt.SetAlpha(IsSkipNew() ? 0 : 1);
  // An invisible button could still be clicked, so the pointer is shut out for as long as the
  // prompt is hidden.
  prompt.SetCatchesPointer(!IsSkipNew());
}

/// A pad that is plugged in shows for a moment.
void MainPage::ShowDevice() {
  const auto device = CheckKeyboardInput::Instance().CurDeviesType();
  // The exchange remembers the device even when nothing is shown. So a pad that is pulled out and
  // plugged in again counts as new.
  if (std::exchange(m_CurDeviesType, device) == device || device == CheckKeyboardInput::DeviesType::PC) return;
  Child<Image>("Handle/icon").SetPicture(Child<SpriteArrayCash>("Handle").GetByName(ToText(device)));
  Child<TweenAnimation>("Handle/icon").Play(true);
}

void MainPage::ShowTestTexts() {
  // Done in each call, so that the texts also go when ShowHpText is switched off.
  for (const char* text : {"Container/PlayerInfo/HP/Num", "Container/bossInfo/HP/Num", "mission", "level"})
    Child(text).SetActive(ShowHpText);
  if (!ShowHpText || !HerHP()) return;
  Child<Text>("Container/PlayerInfo/HP/Num").SetText(fmt::format("{}/{}", HerHP()->getCurHP(), HerHP()->getMaxHP()));
  Child<Text>("level").SetText(fmt::format("{}-{}", LevelMgr::Instance().m_Level, LevelMgr::Instance().m_Part));
  std::string quests;
  // Quests 12 and 15 give "12--15--".
  for (const BaseMission* quest : MissionMgr::Instance().GetBaseMissionByState(EMissionState::nowDoing))
    quests += fmt::format("{}--", quest->Info().Id);
  Child<Text>("mission").SetText(quests);
}
