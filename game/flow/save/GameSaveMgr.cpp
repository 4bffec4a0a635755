/*
 * Saves and loads the game in slots, and keeps settings and achievements in files of their own.
 * SaveAll lets the registered modules add to one text, hands that to the slot's writer and notes
 * the save in m_Saving. FinishSlot settles it later: it waits for the writers, then takes over the
 * summary or tells of the failure. Code that needs the files or summaries calls it first. LoadAll
 * reads a slot into m_LoadFile, from which the modules take their parts. A save asked for during a
 * fight or a death is owed, and Update makes it afterwards.
 */
#include "game/flow/save/GameSaveMgr.h"

#include "engine/base/Digest.h"
#include "engine/scene/files/Assets.h"
#include "engine/scene/files/Files.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/WeaponMgr.h"
#include "game/combat/Victory.h"
#include "game/core/SingletonMaking.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/InteractMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/monsters/EnemyMgr.h"
#include "game/progression/achievements/AchieveShopMgr.h"
#include "game/progression/collections/LiteratureMgr.h"
#include "game/progression/items/PackageMgr.h"
#include "game/progression/runes/XueYinMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/ideas/IdeaMgr.h"
#include "game/story/missions/MissionMgr.h"
#include "game/ui/UIManager.h"
#include "game/ui/pages/MainPage.h"
#include "game/ui/pages/ShowTipsPage.h"

SINGLETON(GameSaveMgr);

const std::string GameSaveMgr::BrokenFile = "存档文件损坏，请手动删除：";

namespace {

constexpr float TipTime = 4;

std::filesystem::path Folder() { return Files::UserFolder() / "Save"; }
std::filesystem::path SlotFile(int pos) { return Folder() / fmt::format("testSave_{}.xml", pos); }

/// The file of a module that is in no slot; none for the others.
std::filesystem::path OwnFile(GameSaveMgr::EModule module) {
  if (module == GameSaveMgr::EModule::SystermSet) return Folder() / "testSysterm.xml";
  if (module == GameSaveMgr::EModule::Achieve) return Folder() / "testAchievement.xml";
  return {};
}

/// None for a file that isn't there, is empty or is broken; only the last is worth a line in the log.
std::shared_ptr<const XmlFile> Read(const std::filesystem::path& path, const std::string& complaint) {
  const auto text = Files::Read(path);
  std::shared_ptr<const XmlFile> file;
  // A file that can't be parsed leaves the pointer empty, so callers treat it like one that isn't
  // there.
  if (text && !text->empty()) Guard(complaint, [&] { file = std::make_shared<const XmlFile>(path.string(), *text); });
  return file;
}

/// Beside it, under a name that its text gives it: the same is never kept twice, and no copy takes another's place.
void KeepCopy(const std::filesystem::path& path) {
  const auto text = Files::Read(path);
  if (!text || text->empty()) return;
  // The name takes the first 8 digits of the text's digest. The same text finds its copy already
  // there, and a changed text gets a new name.
  const std::filesystem::path copy = fmt::format("{}.{:.8}.kept", path.string(), Md5(*text));
  if (std::error_code error; !std::filesystem::exists(copy, error)) Files::Write(copy, *text);
}

std::string Faulty(const std::filesystem::path& path) { return path.string() + " could not be taken in whole"; }

/// Whoever loads it gets back neither a fight nor a death that has begun.
bool MayBeSaved() {
  const MyPlayer* she = MyPlayer::Instance();
  return TheFightIsOver() && !(she && she->ActionStateSystem().IsDying());
}

}

std::string GameSaveMgr::Name(EModule module) { return ToText(module); }

bool GameSaveMgr::Init() {
  // Writes under way must end before the summaries are dropped and the files read again.
  Finish();
  m_SaveInfo = {};
  Register();
  for (int pos = 0; pos < Slots; ++pos) {
    m_LoadFile = Read(SlotFile(pos), BrokenFile + SlotFile(pos).string());
    Load();
  }
  return true;
}

/// The last word is the one that is read, so the worst loss is told last.
void GameSaveMgr::Update() {
  if (m_Owed && MayBeSaved()) SaveWhenSafe(*m_Owed);
  // The flag is touched only after a failure, so the player hears of the first one and not of
  // those that follow.
  if (m_AchievementWriter.TakeFailure() && !std::exchange(m_ToldOfAchievements, true))
    ShowTipsPage::Tell("Save_Failed_Achievements", TipTime);
  if (m_Saving) {
    // The save is settled only when both writers rest, so FinishSlot doesn't hold up the frame
    // here. Until then a failure of the settings is left for it to deal with.
    if (!m_SlotWriter.Busy() && !m_SettingsWriter.Busy()) FinishSlot();
  } else if (m_SettingsWriter.TakeFailure()) {
    ShowTipsPage::Tell("Save_Failed_Settings", TipTime);
  }
}

void GameSaveMgr::Register() {
  Register(EModule::SaveMgr, this);
  Register(EModule::Mission, &MissionMgr::Instance());
  Register(EModule::Time, &GameTimeMgr::Instance());
  Register(EModule::Level, &LevelMgr::Instance());
  if (MyPlayer::Instance()) Register(EModule::MC, MyPlayer::Instance());
  Register(EModule::XueYin, &XueYinMgr::Instance());
  Register(EModule::Interact, &InteractMgr::Instance());
  Register(EModule::Item, &PackageMgr::Instance());
  Register(EModule::AchieveShop, &AchieveShopMgr::Instance());
  Register(EModule::Literature, &LiteratureMgr::Instance());
  Register(EModule::Guide, &GameGuideMgr::Instance());
  Register(EModule::Bestiary, &EnemyMgr::Instance());
}

// --- saving

GameSaveMgr::Spot GameSaveMgr::Here() {
  const auto& levels = LevelMgr::Instance();
  const MyPlayer* she = MyPlayer::Instance();
  return {levels.m_Level, levels.m_Part, she ? she->Postion() : Vector3(0)};
}

// The spot is taken by value because Update passes the one inside m_Owed, which SaveAll resets
// before it reads the spot.
void GameSaveMgr::SaveWhenSafe(Spot spot) {
  // Noted before the test, so a save that can't be made now is tried again each frame. It keeps
  // the spot where it was asked for, even if she has moved on by the end of the fight.
  m_Owed = spot;
  if (!MayBeSaved()) return;
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->SaveEffectBegin();
  SaveAll(spot);
}

void GameSaveMgr::SaveAll(const Spot& spot) {
  // The save before this one must be settled first: its summary is what InitSaveInfo builds on,
  // and m_Saving has room for one save only.
  FinishSlot();
  m_Owed.reset();
  KeepSaveFileTag = 1;
  // Must be set before the modules are called, since this class is one of them and its Save writes
  // the summary from m_Saving.
  m_Saving = InitSaveInfo(spot);
  m_SaveText = "<Config>";
  for (const auto& [module, save] : m_SaveFuncDic) Guard("Save process is Breaken : " + Name(module), save);
  m_SlotWriter.Write(SlotFile(m_CurPos), m_SaveText + "</Config>");
  SystermMgr::Instance().Save();
}

void GameSaveMgr::Finish() {
  FinishSlot();
  m_SettingsWriter.Finish();
  m_AchievementWriter.Finish();
}

void GameSaveMgr::FinishSlot() {
  if (!m_Saving) return;
  m_SlotWriter.Finish();
  m_SettingsWriter.Finish();
  // m_Saving is emptied while it is read, so a second call returns at once.
  const SaveInfoStr info = *std::exchange(m_Saving, std::nullopt);
  if (!m_SlotWriter.TakeFailure()) {
    // The summary names its own slot, as m_CurPos may have changed while the file was being
    // written. It is taken over only after success, so the list shows nothing that didn't reach
    // the disk.
    m_SaveInfo[size_t(info.pos)] = info;
    return;
  }
  // Taken and dropped, or Update would tell of the settings as well in a later frame.
  m_SettingsWriter.TakeFailure();  // one word for both
  if (auto* hud = UIManager::Instance().GetUIPage<MainPage>(UIPage::MainPage)) hud->SaveAnimationEnd();
  ShowTipsPage::Tell("Save_Failed", TipTime);
}

bool GameSaveMgr::CanSave(size_t bytes) { return Files::CanWrite(Folder(), bytes); }

void GameSaveMgr::KeepCopies() {
  // The copies are made from the files on disk, so what is still being written has to arrive there
  // first.
  Instance().Finish();
  for (int pos = 0; pos < Slots; ++pos) KeepCopy(SlotFile(pos));
  for (const EModule module : {EModule::SystermSet, EModule::Achieve}) KeepCopy(OwnFile(module));
}

void GameSaveMgr::Write(pugi::xml_node element, EModule module) {
  auto record = element.first_child();
  record.append_attribute("xmlns:xsi") = "http://www.w3.org/2001/XMLSchema-instance";
  record.append_attribute("xmlns:xsd") = "http://www.w3.org/2001/XMLSchema";
  std::ostringstream text;
  text << '\n';
  element.print(text, "", pugi::format_raw, pugi::encoding_utf8);
  text << '\n';
  // A text that can't be read again would take the whole file with it.
  if (!IsUtf8(text.str())) return Log::Error("Save process is Breaken : {}", Name(module));
  // A module of the slot only adds to the common text, which SaveAll writes as a whole. The two
  // others are written at once, each as a complete file.
  if (OwnFile(module).empty()) {
    m_SaveText += text.str();
    return;
  }
  KeepSaveFileTag = 1;
  const std::string file = "<Config>" + text.str() + "</Config>";
  if (module == EModule::Achieve) {
    // A slot that is still on its way is settled before the achievements are written.
    FinishSlot();
    m_AchievementWriter.Write(OwnFile(module), file);
  } else {
    m_SettingsWriter.Write(OwnFile(module), file);
  }
}

std::string GameSaveMgr::TextOfBook() {
  // Borrows the buffer of the slot's text, as the modules can write nowhere else. SaveAll starts
  // its text afresh, so nothing from here gets into a save.
  m_SaveText.clear();
  for (const EModule module : {EModule::Item, EModule::XueYin, EModule::Literature}) m_SaveFuncDic.at(module)();
  return std::exchange(m_SaveText, {});
}

GameSaveMgr::SaveInfoStr GameSaveMgr::InitSaveInfo(const Spot& spot) const {
  // An empty slot starts from a blank summary; otherwise the old one is carried on.
  SaveInfoStr info = m_SaveInfo[size_t(m_CurPos)].value_or(SaveInfoStr());
  info.pos = m_CurPos;
  info.Level = spot.level;
  info.Part = spot.part;
  info.Pos = spot.pos;
  info.TrueTime = TrueTimeData::Now();
  // The question sets the counter back to 0, so each stretch is added once: 2.5 hours saved and
  // half an hour since make 3.
  info.RunTime += GameTimeMgr::Instance().GetRunTimeHour();
  info.GameTime = GameTimeMgr::Instance().getGameTime();
  info.CreateTime = CreateTime;
  if (const MyPlayer* player = MyPlayer::Instance()) info.GameLevel = int(player->getGameLevel());
  return info;
}

void GameSaveMgr::Save() {
  if (m_Saving) SaveModule(SaveMgrSaveStr{KeepSaveFileTag, *m_Saving}, EModule::SaveMgr);
}

// --- loading

void GameSaveMgr::LoadAll(int pos) {
  if (pos < 0 || pos >= Slots) return;
  // Otherwise the file could be read before its last save has reached it.
  FinishSlot();
  m_Owed.reset();
  // Loading the same slot again keeps the time played since the last save, and the guides. Another
  // slot must not inherit them.
  if (std::exchange(m_CurPos, pos) != pos) {
    GameTimeMgr::Instance().BeginGame();
    GameGuideMgr::Instance().Clear();
  }
  if (std::exchange(SystermMgr::Instance().m_CurLoadPos, pos) != pos) SystermMgr::Instance().Save();
  // The watch begins before the file is read, so it covers the reading as well as each module's
  // loading.
  const ErrorWatch watch(Faulty(SlotFile(pos)));
  m_LoadFile = Read(SlotFile(pos), BrokenFile + SlotFile(pos).string());
  for (const auto& [module, load] : m_LoadFuncDic) Guard(Name(module), load);
  // The copy is made now, before a later save replaces the file and with it what couldn't be
  // loaded.
  if (watch.SawError()) KeepCopy(SlotFile(pos));
  IdeaMgr::Instance().Clear();
  // Later saves write this field into the summary, so the slot keeps its first date.
  if (getCurSave()) CreateTime = getCurSave()->CreateTime;
}

ErrorWatch GameSaveMgr::WatchOver(EModule module) { return ErrorWatch(Faulty(OwnFile(module))); }

std::shared_ptr<const XmlFile> GameSaveMgr::FileOf(EModule module) const {
  // A write to the module's own file must end first, or the text before it would be read.
  if (module == EModule::Achieve) m_AchievementWriter.Finish();
  if (module == EModule::SystermSet) m_SettingsWriter.Finish();
  // The modules of a slot share the file that was read last; the two others are read from disk at
  // each call.
  return OwnFile(module).empty() ? m_LoadFile : Read(OwnFile(module), "This file is breaken : " + Name(module));
}

/// A summary belongs to the slot that it names, whatever its file is called.
void GameSaveMgr::Load() {
  const auto save = LoadModule<SaveMgrSaveStr>(EModule::SaveMgr);
  if (!save) return;
  const int pos = save->m_SaveInfo.pos;
  // The number comes from the file and is used as an index, so it is checked first.
  if (pos < 0 || pos >= Slots) return Log::Error("{}{}: there is no slot {}", BrokenFile, m_LoadFile->Path(), pos);
  KeepSaveFileTag = save->keepSaveFileTag;
  // If the file of slot 0 names slot 1, its summary lands in slot 1, and during Init the file of
  // slot 1 may then replace it with its own.
  m_SaveInfo[size_t(pos)] = save->m_SaveInfo;
}

// --- the slots

void GameSaveMgr::StartNewSave(int pos) {
  if (pos < 0 || pos >= Slots) return;
  ResetGame();
  GameTimeMgr::Instance().BeginGame();
  m_CurPos = pos;
  CreateTime = TrueTimeData::Now();
  SystermMgr::Instance().m_CurLoadPos = pos;
  // Only the settings are written here; the slot's file comes with the first SaveAll.
  SystermMgr::Instance().Save();
}

void GameSaveMgr::ResetGame() {
  // An owed save belongs to the game that is being dropped and would otherwise be made from the
  // reset one.
  m_Owed.reset();
  WeaponMgr::Instance().Reset();
  if (MyPlayer* player = MyPlayer::Instance()) player->readConfig();
  LevelMgr::Instance().Clear();
  LiteratureMgr::Instance().InitAll();
  InteractMgr::Instance().Clear();
  ScriptMgr::Instance().RemoveAll();
  GameTimeMgr::Instance().Clear();
  MissionMgr::Instance().Clear();
  IdeaMgr::Instance().Clear();
  PackageMgr::Instance().ReadConfig();
  AchieveShopMgr::Instance().Clear();
  GameGuideMgr::Instance().Clear();
  EnemyMgr::Instance().ForgetMonsters();
  XueYinMgr::Instance().ResetMgr();
}

void GameSaveMgr::Save3() {
  // The files that come with the game are written only where there is no folder at all; one that
  // exists, even empty, is left alone.
  if (std::filesystem::exists(Folder())) return;
  for (const auto& file : Assets::Texts("Save")) Files::Write(Folder() / (file->name + ".xml"), file->text);
}

void GameSaveMgr::RemoveSave(int pos) {
  if (pos < 0 || pos >= Slots) return;
  // A write that is still under way could bring the file back after its removal.
  FinishSlot();
  std::error_code error;
  std::filesystem::remove(SlotFile(pos), error);
  // The summary stays when the file does. A file that wasn't there is no error, and its summary is
  // cleared like the others.
  if (error) return Log::Error("{} cannot be removed: {}", SlotFile(pos).string(), error.message());
  m_SaveInfo[size_t(pos)].reset();
}

void GameSaveMgr::RemoveAll() {
  Finish();
  std::error_code error;
  std::filesystem::remove_all(Folder(), error);
  if (error) return Log::Error("{} cannot be removed: {}", Folder().string(), error.message());
  m_SaveInfo = {};
  KeepSaveFileTag = 1;
}

bool GameSaveMgr::isHaveSaveFile() {
  // Settled first, so a save that was just made counts if it succeeded.
  FinishSlot();
  return KeepSaveFileTag == 1 &&
         std::any_of(m_SaveInfo.begin(), m_SaveInfo.end(), [](const auto& info) { return info.has_value(); });
}

const GameSaveMgr::SaveInfoStr* GameSaveMgr::GetSaveInfo(int pos) {
  FinishSlot();
  // The pointer leads into m_SaveInfo, so it should not be kept across a later save or removal. A
  // number out of range gives null, like an empty slot.
  return pos >= 0 && pos < Slots && m_SaveInfo[size_t(pos)] ? &*m_SaveInfo[size_t(pos)] : nullptr;
}
