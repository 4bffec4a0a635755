/*
 * Owns one guide object for each kind it supports and decides when a guide asked for by a script
 * may start. StartGuide() finishes it unseen on the hard difficulties, puts it into m_Waiting
 * while a scene, the choices or her death are in the way, or starts it; Update() tries the waiting
 * ones again. Scripts poll the outcome through isGuideEnd, which reads m_isFinish. That flag is
 * also all that Save() writes and Load() brings back. InitAllGuide() has to run before anything is
 * started, since it fills the list and the two weapon pointers.
 */
#include "game/story/guides/GameGuideMgr.h"

#include "game/actors/heroine/MyPlayer.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/MenuGuides.h"
#include "game/story/guides/drills/WeaponDrills.h"
#include "game/ui/UIManager.h"

SINGLETON(GameGuideMgr);

namespace {

constexpr float NoTime = -1;
// The kinds that need no class of their own. MoveHold and None are left out, so asking for them
// ends in Known() with a line in the log.
constexpr auto PlainGuides = [] {
  using enum EGuideType;
  return std::to_array({Move, Attack, GetGS, GetLB, SkillCombo, UsePotion, Roll, Idea, ChangeWeapon, SSD, Quell, Rotate,
                        RotateDir, RotateDir_2});
}();
constexpr UIPage GuidePages[] = {UIPage::NewGuidePage, UIPage::SkillUIGuidePage, UIPage::XueYinGuidePage,
                                 UIPage::DualBladeGuidePage, UIPage::GreatSwordGuidePage};

/// Who plays it hard knows his keys, but not the riddle of the lamps.
bool IsSkipped(EGuideType type) {
  const GameLevel level = MyPlayer::Instance()->getGameLevel();
  return (level == GameLevel::Hard || level == GameLevel::Hell) && type != EGuideType::RotateDir &&
         type != EGuideType::RotateDir_2;
}

/// Nobody can read it over a scene or the choices in one, nor as she dies. A scene's own lesson is part of it.
bool MustWait() {
  const auto& scripts = ScriptMgr::Instance();
  // Only a line that runs right now has a list here. Without one, any scene that holds her makes
  // the guide wait.
  const ScriptList* list = scripts.RunningList();
  const bool isOfScene = list && list->IsCutScene;
  return (scripts.CheckLockMC() && !isOfScene) || UIManager::Instance().IsShown(UIPage::NewIdeaPage) ||
         MyPlayer::Instance()->ActionStateSystem().IsDying();
}

// Fills the strings in the order of the Detial entries. A missing group or too few entries end the
// reading; entries beyond the number asked for aren't looked at.
void ReadLines(const XmlFile& file, const char* weapon, std::initializer_list<std::string*> lines) {
  const pugi::xml_node group = file.Root().child(weapon);
  if (!group) file.Fail(file.Root(), fmt::format("there is no {}", weapon));
  pugi::xml_node entry = group.child("Detial");
  for (std::string* line : lines) {
    if (!entry) file.Fail(group, fmt::format("{} needs {} Detial", weapon, lines.size()));
    *line = file.Need(entry, "info");
    entry = entry.next_sibling("Detial");
  }
}

EGuideType KindOf(const ScriptParams& param) { return ToolBox::GetEnumByValue<EGuideType>(param.Text(0)); }

/// startGuide(kind) or startGuide(kind,seconds)
void StartGuide(const ScriptParams& param) {
  // startGuide(Roll,4) hands on 4, startGuide(Attack) hands on -1.
  GameGuideMgr::Instance().StartGuide(KindOf(param), param.Count() > 1 ? param.Float(1) : NoTime);
}
bool IsGuideEnd(const ScriptCaller&, const ScriptParams& param) {
  return GameGuideMgr::Instance().IsGuideEnd(KindOf(param));
}

const bool gameGuideMgrRegistered = ScriptMgr::Register({{"startGuide", Now<StartGuide>}, {"isGuideEnd", IsGuideEnd}});

}

bool GameGuideMgr::Init() {
  InitAllGuide();
  return true;
}

void GameGuideMgr::InitAllGuide() {
  for (const EGuideType type : PlainGuides) m_AllGuide.push_back(std::make_unique<GameGuide>(type));
  m_AllGuide.push_back(std::make_unique<GameGuideSkillUI>());
  m_AllGuide.push_back(std::make_unique<GameGuideXueYin>());
  auto blades = std::make_unique<GameGuideDualBlade>();
  auto sword = std::make_unique<GameGuideGreatSword>();
  // Taken before the move, which hands over ownership but leaves the guide at its address.
  // m_AllGuide owns it from then on, and this pointer lasts as long as that entry.
  DBGuide = blades.get();
  GSGuide = sword.get();
  m_AllGuide.push_back(std::move(blades));
  m_AllGuide.push_back(std::move(sword));
}

void GameGuideMgr::ReadXML(const XmlFile& file) {
  ReadLines(file, "DualBlade", {&DBGuide_1, &DBGuide_2, &DBGuide_3});
  ReadLines(file, "GreatSword", {&GSGuide_1, &GSGuide_2, &GSGuide_3});
}

GameGuide* GameGuideMgr::Find(EGuideType guideType) const {
  const auto found = std::ranges::find(m_AllGuide, guideType, &GameGuide::m_type);
  return found == m_AllGuide.end() ? nullptr : found->get();
}

GameGuide* GameGuideMgr::Known(EGuideType guideType) const {
  GameGuide* guide = Find(guideType);
  if (!guide) Log::Error("there is no guide {}", int(guideType));
  return guide;
}

// --- playing them

void GameGuideMgr::StartGuide(EGuideType guideType, float time) {
  GameGuide* guide = Known(guideType);
  if (!guide) return;
  // Comes before the wait, so on Hard a Roll guide doesn't queue up behind a scene first.
  if (IsSkipped(guideType)) return Finish(guideType);
  if (MustWait()) {
    // It may be finished from an earlier time. Left true, isGuideEnd would let the script go on
    // before the guide has been seen.
    guide->m_isFinish = false;
    m_Waiting.emplace_back(guideType, time);
    return;
  }
  // The weapon guides get their texts at each start, so these must have been read by then.
  if (guideType == EGuideType::GSSkill) GSGuide->SetStr(GSGuide_3);
  if (guideType == EGuideType::DBSkill) DBGuide->SetStr(DBGuide_1, DBGuide_2, DBGuide_3);
  // A time of 0 still counts as one. The overload with a time sets it on the overlay and then
  // calls the virtual SetStart().
  time > NoTime ? guide->SetStart(time) : guide->SetStart();
}

void GameGuideMgr::Update() {
  // The queue is emptied before the loop, because StartGuide() checks again and may put a guide
  // back. If the first one opens something that makes the second wait, that one lands in the new
  // queue and not in the one being walked through. With nothing waiting, the heroine isn't asked
  // for at all.
  if (!m_Waiting.empty() && !MustWait())
    for (const auto& [type, time] : std::exchange(m_Waiting, {})) StartGuide(type, time);
}

bool GameGuideMgr::IsGuideEnd(EGuideType guideType) const {
  const GameGuide* guide = Known(guideType);
  return !guide || guide->m_isFinish;
}

void GameGuideMgr::Finish(EGuideType guideType) {
  const MyPlayer* heroine = MyPlayer::Instance();
  // As she dies the flag stays as it was, so a page that goes with her doesn't count as read.
  // Without a heroine the guide is finished as usual.
  if (heroine && heroine->ActionStateSystem().IsDying()) return;
  if (GameGuide* guide = Find(guideType)) guide->m_isFinish = true;
}

void GameGuideMgr::Stop(EGuideType guideType) {
  if (GameGuide* guide = Find(guideType)) guide->Stop();
}

void GameGuideMgr::CutShort() {
  // Otherwise Update() would start them later, in another place.
  m_Waiting.clear();
  for (const UIPage page : GuidePages) UIManager::Instance().Close(page);
}

// --- games

void GameGuideMgr::Clear() {
  // Comes before the flags are reset, so that a guide marked as finished by the closing of its
  // page is cleared as well.
  CutShort();
  for (const auto& guide : m_AllGuide) guide->m_isFinish = false;
}

void GameGuideMgr::Save() {
  // With Attack and Roll finished the list is 2, 8. Guides that wait or are still running aren't
  // saved.
  GuideSaveStr save;
  for (const auto& guide : m_AllGuide)
    if (guide->m_isFinish) save.finishList.push_back(int(guide->m_type));
  GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Guide);
}

/// What the player has read since the slot was written stays read.
void GameGuideMgr::Load() {
  // Only sets flags and never clears one. A number without a guide is logged and passed over.
  CutShort();
  if (const auto save = GameSaveMgr::Instance().LoadModule<GuideSaveStr>(GameSaveMgr::EModule::Guide))
    for (const int type : save->finishList)
      if (GameGuide* guide = Known(EGuideType(type))) guide->m_isFinish = true;
}
