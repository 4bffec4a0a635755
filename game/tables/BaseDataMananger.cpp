/*
 * Holds the configuration tables and answers questions about them. Init makes a fresh Tables and
 * passes the texts under "Config" to LoadBaseData, which picks a reader by the asset's name. Then
 * five tables load themselves, and the actors' animation data is read. Each of these readings runs
 * under Guarded, so a bad table doesn't keep the others from being read. The methods at the end
 * look things up; references and pointers into the Tables die with the next Init.
 */
#include "game/tables/BaseDataMananger.h"

#include "engine/base/ErrorWatch.h"
#include "engine/scene/files/Assets.h"
#include "game/actors/CharacterBaseData.h"
#include "game/actors/animation/AnimationAudioData.h"
#include "game/actors/animation/SpineAniData.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/actors/heroine/PlayerAttackFormsData.h"
#include "game/combat/BeHitFormData.h"
#include "game/combat/BuffData.h"
#include "game/combat/BulletBaseData.h"
#include "game/combat/SuppressRule.h"
#include "game/core/SingletonMaking.h"
#include "game/input/InputMapData.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/presentation/audio/UIAudioData.h"
#include "game/progression/achievements/AchieveData.h"
#include "game/progression/collections/MonsterReadData.h"
#include "game/progression/items/ItemData.h"
#include "game/progression/items/MonsterDropData.h"
#include "game/progression/runes/CrystalCombineData.h"
#include "game/progression/runes/XueYinData.h"
#include "game/script/MissionScriptBaseData.h"
#include "game/script/ScriptData.h"
#include "game/story/guides/GameGuideMgr.h"
#include "game/story/ideas/IdeaData.h"
#include "game/story/missions/MissionMgr.h"
#include "game/tables/LocalSymbolData.h"

SINGLETON(BaseDataMananger);

// Everything that Init replaces in one stroke. Several files may fill one table: ItemForm,
// PotionForm, InitPackage and IntegralShop all go into item. Within the manager the name
// InputMapData means its method, so the type needs the leading colons.
struct BaseDataMananger::Tables {
  std::string gameVersion;
  ::InputMapData inputMap;
  LocalSymbolData localSymbol;
  ScriptData script;
  // Filled from MissionScript and SceneScript together, so an id may not occur in both.
  std::unordered_map<int, MissionScriptBaseData> missionScripts;
  TimeCountData timeCount;
  LevelUIInfoData levelUI;
  UIAudioData uiAudio;
  IdeaData idea;

  std::unordered_map<std::string, CharacterBaseData> characters;
  std::unordered_map<std::string, SpineAniData> spineAni;
  AnimationAudioData animationAudio;
  PlayerAttackFormsData attackForms;
  MonsterPropertyData monsterProperty;
  MonsterReadData monsterRead;
  MonsterDropData monsterDrop;

  std::unordered_map<int, BulletBaseData> bullets;
  BuffData buff;
  SuppressRule suppressRule;
  BeHitFormData beHitForm;
  MaterialAudio materialAudio;
  MaterialEffectData materialEffect;

  ItemData item;
  AchieveData achieve;
  LiteratureData literature;
  XueYinData xueYin;
  std::vector<int> primaryXueYin;
  CrystalCombineData crystalCombine;
  CrystalChangeData crystalChange;
};

// --- who reads what

namespace {

/// Reads every element of this name below the root into an entry of its own. The first of two with the same key stays,
/// and the second is an error.
template <class Map, class Key>
void ReadEntries(const XmlFile& file, const char* element, Map& entries, Key key) {
  for (const auto node : file.Root().children(element)) {
    // A new entry for each node, so nothing carries over from the one before.
    typename Map::mapped_type entry;
    entry.ReadXML(file, node);
    // With a key that is taken, try_emplace leaves the map as it is, which is how the first one
    // stays.
    if (!entries.try_emplace(key(entry), entry).second)
      file.Fail(node, fmt::format("there are two of this {}", element));
  }
}

const auto ByID = [](const BaseData& entry) { return entry.ID(); };

/// What follows the first quote, with blanks for the quotes.
std::string ReadVersion(const std::string& text) {
  // Everything from the first quote on is kept: version="1.2" becomes 1.2 with a blank before and
  // after it.
  const size_t quote = text.find('"');
  if (quote == text.npos) throw ContentError("there is no version in quotes");
  std::string version = text.substr(quote);
  std::replace(version.begin(), version.end(), '"', ' ');
  return version;
}

// Empties the list first, so a second reading replaces it. From "3,5,x" it keeps 3 and 5 and then
// throws; an empty text gives an empty list.
void ReadNumbers(const std::string& text, std::vector<int>& numbers) {
  numbers.clear();
  if (text.empty()) return;
  for (const auto piece : Split(text, ',')) {
    int number = 0;
    if (!FromText(piece, number)) throw ContentError(fmt::format("\"{}\" is no number", piece));
    numbers.push_back(number);
  }
}

}

// Finds the function that fills a table from the name of its file. A new file under "Config" needs
// an entry in All, or LoadBaseData passes it over without a word.
struct BaseDataMananger::Reader {
  using Text = std::function<void(Tables&, const std::string&)>;

  /// A table class that takes the whole text.
  template <class T, class U>
  static Text Csv(T Tables::*table, void (U::*read)(const std::string&)) {
    // The pointers apply from left to right: first the table within these Tables, then its method.
    // U is apart from T because a method that T inherits has the base class in its type.
    return [=](Tables& tables, const std::string& text) { (tables.*table.*read)(text); };
  }
  static Text Xml(std::string name, std::function<void(Tables&, const XmlFile&)> read) {
    // The XmlFile is made when the reader runs, so a text is opened as XML even if its reader then
    // ignores it.
    return [=](Tables& tables, const std::string& text) { read(tables, XmlFile(name + ".xml", text)); };
  }

  static std::unordered_map<std::string, Text> All() {
    std::unordered_map<std::string, Text> all = {
        {"VersionConfig", [](Tables& t, const std::string& text) { t.gameVersion = ReadVersion(text); }},
        {"Controller", Csv(&Tables::inputMap, &::InputMapData::SetBaseData)},
        {"Achievement", Csv(&Tables::achieve, &AchieveData::ReadCSV)},
        {"AttackForms", Csv(&Tables::attackForms, &PlayerAttackFormsData::SetBaseData)},
        {"SkillUIForm", Csv(&Tables::attackForms, &PlayerAttackFormsData::SetBaseUIData)},
        {"BeHitForm", Csv(&Tables::beHitForm, &BeHitFormData::SetBaseData)},
        {"AnimationAudio", Csv(&Tables::animationAudio, &AnimationAudioData::SetBaseData)},
        {"ItemForm", Csv(&Tables::item, &ItemData::ReadCSV)},
        {"PotionForm", Csv(&Tables::item, &ItemData::ReadPotionCSV)},
        {"InitPackage", Csv(&Tables::item, &ItemData::ReadPackageCSV)},
        {"IntegralShop", Csv(&Tables::item, &ItemData::ReadAchieveShopItemCSV)},
        {"CrystalCombine", Csv(&Tables::crystalCombine, &CrystalCombineData::ReadCSV)},
        {"CrystalChange", Csv(&Tables::crystalChange, &CrystalChangeData::ReadCSV)},
        {"XueYinForm", Csv(&Tables::xueYin, &XueYinData::ReadCSV)},
        {"InitXueYin", [](Tables& t, const std::string& text) { ReadNumbers(text, t.primaryXueYin); }},
        {"UIAudioForm", Csv(&Tables::uiAudio, &UIAudioData::ReadCSV)},
        {"MaterialAudioData", Csv(&Tables::materialAudio, &MaterialAudio::SetBaseData)},
        {"MaterialEffectData", Csv(&Tables::materialEffect, &MaterialEffectData::SetBaseData)},
        {"SaveUIInfo", Csv(&Tables::levelUI, &LevelUIInfoData::ReadCSV)},
        {"LoadTipsInfo", Csv(&Tables::levelUI, &LevelUIInfoData::ReadTipsCSV)},
        {"TimeCountForm", Csv(&Tables::timeCount, &TimeCountData::ReadCSV)},
    };

    // Enters a reader under the bare name, without ".xml"; a name that is entered twice keeps the
    // later reader.
    auto xml = [&](const std::string& name, std::function<void(Tables&, const XmlFile&)> read) {
      all[name] = Xml(name, std::move(read));
    };
    // Characters are found by name, while bullets and cutscenes go by id.
    auto name = [](const CharacterBaseData& entry) { return entry.Name(); };
    xml("CharacterParam", [=](Tables& t, const XmlFile& f) { ReadEntries(f, "character", t.characters, name); });
    xml("BulletTemplate", [](Tables& t, const XmlFile& f) { ReadEntries(f, "bullet", t.bullets, ByID); });
    for (const char* scripts : {"MissionScript", "SceneScript"})
      xml(scripts, [](Tables& t, const XmlFile& f) { ReadEntries(f, "cutscene", t.missionScripts, ByID); });
    // The names of the enum's values are also the names of the files, so a new mission type gets
    // its reader without a line here. The data goes to MissionMgr and not into the Tables, so a
    // fresh Tables doesn't clear it.
    for (const auto& [missions, type] : NamesOf(EMissionRootType()))
      if (type != EMissionRootType::unknow)
        xml(std::string(missions), [type](Tables&, const XmlFile& f) { MissionMgr::Instance().initData(f, type); });
    xml("WeaponGuide", [](Tables&, const XmlFile& f) { GameGuideMgr::Instance().ReadXML(f); });
    xml("IdeaForm", [](Tables& t, const XmlFile& f) { t.idea.ReadXML(f, f.Root()); });
    xml("Literature", [](Tables& t, const XmlFile& f) { t.literature.ReadXML(f, f.Root()); });

    // Nothing asks for what these two say. Yet who breaks one is told.
    for (const char* levels : {"LevelDetial", "MissionResource"}) xml(levels, [](Tables&, const XmlFile&) {});

    using Language = LocalSymbolData::Language;
    // The ending of the name chooses the language: LanguageStory_JP is read as Japanese. Seven
    // tables with four endings make 28 readers, and all of them fill the same localSymbol.
    constexpr std::pair<const char*, Language> languages[] = {
        {"_CN", Language::Chinese}, {"_US", Language::English}, {"_TW", Language::TW}, {"_JP", Language::Japanese}};
    for (const std::string table : {"Language", "LanguageAchievement", "LanguageCharacter", "LanguageInformation",
                                    "LanguageLiterature", "LanguageStory", "LanguageIdea"})
      for (const auto& [ending, language] : languages)
        all[table + ending] = [language](Tables& t, const std::string& text) {
          t.localSymbol.SetLanuageData(text, language);
        };
    return all;
  }

  /// An error ends the reading of this one table; what it has read before stays.
  template <class F>
  static void Guarded(const std::string& name, F read) {
    // The watch lives until the function ends, so it spans the whole reading.
    const ErrorWatch watch("This Config Is Error : " + name);
    Guard(name, read);
  }
};

// There are empty tables from the start, so a question asked before Init has something to look in.
BaseDataMananger::BaseDataMananger() : m_Tables(std::make_unique<Tables>()) {}
// Defined here because a unique_ptr can delete Tables only where that type is complete.
BaseDataMananger::~BaseDataMananger() = default;

bool BaseDataMananger::Init() {
  // Without new tables a second Init would meet the entries of the first, and ReadEntries would
  // take each of them for a duplicate.
  m_Tables = std::make_unique<Tables>();
  // The order is that of the assets, so a reader must not count on another table being filled
  // already.
  for (const auto& asset : Assets::Texts("Config")) LoadBaseData(asset->name, asset->text);

  Tables& t = *m_Tables;
  // These five get no text passed in, and they run after every text above has had its turn.
  Reader::Guarded("MonsterForm", [&] { t.monsterProperty.load(GameLevel::Normal); });
  Reader::Guarded("MonsterDropForm", [&] { t.monsterDrop.load(); });
  Reader::Guarded("SuppressRule", [&] { t.suppressRule.load(); });
  Reader::Guarded("BuffForm", [&] { t.buff.load(); });
  Reader::Guarded("MonsterReadForm", [&] { t.monsterRead.load(); });

  for (const auto& asset : Assets::Texts("Config/ActorData"))
    Reader::Guarded(asset->name, [&] {
      // Read into a local first: if SetBaseData throws, no half-filled entry gets into the map. Of
      // two assets with the same name the first stays, and no error is raised.
      SpineAniData data;
      data.SetBaseData(asset->text);
      t.spineAni.emplace(asset->name, data);
    });
  // This says nothing about single tables: it is true even if one of them could not be read.
  return true;
}

void BaseDataMananger::LoadBaseData(const std::string& name, const std::string& text) {
  // Built once, at the first call. The readers get the Tables as an argument and hold none, so the
  // map still serves after Init has replaced them.
  static const auto readers = Reader::All();
  const auto reader = readers.find(name);
  if (reader != readers.end()) Reader::Guarded(name, [&] { reader->second(*m_Tables, text); });
}

// Concerns the input map alone; the other tables stay as they are.
void BaseDataMananger::CleanUp() { m_Tables->inputMap.CleanUp(); }

// Gives the bare text of one asset, past readers and tables, and nullopt if it can't be loaded.
std::optional<std::string> BaseDataMananger::GetConfigByPath(const std::string& path) const {
  const auto asset = Assets::Load<TextAsset>(path);
  return asset ? std::optional(asset->text) : std::nullopt;
}

// --- who is asked for what

namespace {

// Null for a key that isn't there, so the callers of these lookups have to test for it. The
// pointer survives later insertions, since unordered_map doesn't move its elements, but not the
// next Init.
template <class Map, class Key>
const typename Map::mapped_type* Find(const Map& entries, const Key& key) {
  const auto found = entries.find(key);
  return found == entries.end() ? nullptr : &found->second;
}

}

using Manager = BaseDataMananger;

// Still has the blanks that ReadVersion put in place of the quotes.
const std::string& Manager::GameVersion() const { return m_Tables->gameVersion; }
// This is the table itself and no copy: what a caller changes in it holds for everybody until the
// next Init.
InputMapData& Manager::InputMapData() { return m_Tables->inputMap; }
LocalSymbolData& Manager::LSData() { return m_Tables->localSymbol; }
ScriptData& Manager::Script() { return m_Tables->script; }
const MissionScriptBaseData* Manager::GetMissionScriptData(int id) const { return Find(m_Tables->missionScripts, id); }
auto Manager::GetTimeCountData(int id) const -> const TimeCountData::STimeCountInfo* {
  return m_Tables->timeCount.getInfo(id);
}
auto Manager::GetSaveUI(const std::string& key) const -> const LevelUIInfoData::SLevelUIInfo& {
  return m_Tables->levelUI.getInfo(key);
}
std::string Manager::GetLoadTips() const { return m_Tables->levelUI.GetLoadTips(); }
std::string Manager::GetUIAudioData(EUIAudioType type) const { return m_Tables->uiAudio.getInfo(type); }
IdeaData& Manager::IdeaListData() { return m_Tables->idea; }

const CharacterBaseData* Manager::GetCharacterData(const std::string& name) const {
  return Find(m_Tables->characters, name);
}
const SpineAniData* Manager::GetSpineAniData(const std::string& name) const { return Find(m_Tables->spineAni, name); }
AnimationAudioData& Manager::AniAudioData() { return m_Tables->animationAudio; }
PlayerAttackFormsData& Manager::PlayerAFD() { return m_Tables->attackForms; }
// The id goes straight to the table, so what an unknown one yields is decided there and not by
// Find.
const MonsterInfo& Manager::GetMonsterInfo(int id) const { return m_Tables->monsterProperty.getInfo(id); }
MonsterPropertyData& Manager::GetMonsterAllData() { return m_Tables->monsterProperty; }
const MonsterReadInfo& Manager::GetMonsterReadInfo(int64_t id) const { return m_Tables->monsterRead.getInfo(id); }
const MonsterDropInfo& Manager::GetMonsterDropInfo(int id) const { return m_Tables->monsterDrop.getInfo(id); }

const BulletBaseData* Manager::GetBulletData(int bulletID) const { return Find(m_Tables->bullets, bulletID); }
const BuffInfo& Manager::GetBuffInfo(int id) const { return m_Tables->buff.getInfo(id); }
const SuppressRuleInfo* Manager::GetSuppressRule(ESuppressMonsterType type) const {
  return m_Tables->suppressRule.getInfo(type);
}
BeHitFormData& Manager::BeHitForm() { return m_Tables->beHitForm; }
auto Manager::GetMaterialAudio(int id) const -> const MaterialAudio::Data& {
  return m_Tables->materialAudio.GetDataByID(id);
}
auto Manager::GetMaterialEffectData(int id) const -> const MaterialEffectData::Data& {
  return m_Tables->materialEffect.GetDataByID(id);
}

SItemInfo* Manager::GetItemInfo(int id) { return m_Tables->item.getInfo(id); }
const SPotionItemInfo& Manager::GetPotionItemInfo(int id) const { return m_Tables->item.getPotionInfo(id); }
const std::vector<SPackageItemInfo>& Manager::GetPackageData() const { return m_Tables->item.GetPackage(); }
auto Manager::GetAllAchieveShopItem() const -> const OrderedMap<int, SAchieveShopItemInfo>& {
  return m_Tables->item.GetAllAchieveItem();
}
const std::vector<AchievementInfo>& Manager::GetAchieveData() const { return m_Tables->achieve.getInfo(); }
LiteratureData::Series& Manager::GetLiteratureData() { return m_Tables->literature.GetData(); }

const SXueYinInfo& Manager::GetXueYinInfo(int id) const { return m_Tables->xueYin.getInfo(id); }
// This and the next two return copies, which stay usable after another Init but don't follow later
// changes.
std::vector<int> Manager::GetAllXueYinID() const { return m_Tables->xueYin.GetAllID(); }
std::vector<SXueYinInfo> Manager::GetAllXueYinData() const { return m_Tables->xueYin.GetAllData(); }
std::vector<SXueYinInfo> Manager::GetXueYinNormalData() const { return m_Tables->xueYin.GetNormalData(); }
const std::vector<int>& Manager::PrimaryXueYin() const { return m_Tables->primaryXueYin; }
const std::vector<int>& Manager::GetCrystalData(int tag) const { return m_Tables->crystalCombine.GetCrystalData(tag); }
int Manager::GetCrystalCombineFinalId(int from) const { return m_Tables->crystalCombine.getFinalId(from); }
auto Manager::GetCrystalChangeData(int id) const -> const std::vector<CrystalChangeData::CrystalVariat>* {
  return m_Tables->crystalChange.GetInfo(id);
}
