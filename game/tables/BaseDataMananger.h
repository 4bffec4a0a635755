#pragma once
#include <memory>
#include <optional>

#include "game/combat/MaterialAudio.h"
#include "game/combat/MaterialEffectData.h"
#include "game/core/Manager.h"
#include "game/levels/LevelUIInfoData.h"
#include "game/progression/collections/LiteratureData.h"
#include "game/progression/runes/CrystalChangeData.h"
#include "game/tables/TimeCountData.h"

class AnimationAudioData;
class BeHitFormData;
class BulletBaseData;
class CharacterBaseData;
class IdeaData;
class InputMapData;
class LocalSymbolData;
class MissionScriptBaseData;
class MonsterPropertyData;
class PlayerAttackFormsData;
class ScriptData;
class SpineAniData;
enum class ESuppressMonsterType;
enum class EUIAudioType;
struct AchievementInfo;
struct BuffInfo;
struct MonsterDropInfo;
struct MonsterInfo;
struct MonsterReadInfo;
struct SAchieveShopItemInfo;
struct SItemInfo;
struct SPackageItemInfo;
struct SPotionItemInfo;
struct SuppressRuleInfo;
struct SXueYinInfo;

/// Every table of the game. They are read once, at the start, from the texts of the folder "Config"; a broken one is
/// logged by its name and loses nothing but what is broken.
class BaseDataMananger : public GameMgrBase<BaseDataMananger> {
 public:
  BaseDataMananger();
  ~BaseDataMananger() override;

  bool Init() override;
  void CleanUp() override;

  /// Hands a table's text to whoever reads tables of this name. A name that nobody knows is passed over.
  void LoadBaseData(const std::string& name, const std::string& text);
  /// The text at a resource path, or none.
  std::optional<std::string> GetConfigByPath(const std::string& path) const;

  // --- the player, texts and scripts
  const std::string& GameVersion() const;
  ::InputMapData& InputMapData();
  LocalSymbolData& LSData();
  ScriptData& Script();
  const MissionScriptBaseData* GetMissionScriptData(int scriptID) const;
  const TimeCountData::STimeCountInfo* GetTimeCountData(int id) const;
  const LevelUIInfoData::SLevelUIInfo& GetSaveUI(const std::string& key) const;
  std::string GetLoadTips() const;
  std::string GetUIAudioData(EUIAudioType type) const;
  IdeaData& IdeaListData();

  // --- fighters
  const CharacterBaseData* GetCharacterData(const std::string& name) const;
  const SpineAniData* GetSpineAniData(const std::string& name) const;
  AnimationAudioData& AniAudioData();
  PlayerAttackFormsData& PlayerAFD();
  const MonsterInfo& GetMonsterInfo(int id) const;
  MonsterPropertyData& GetMonsterAllData();
  const MonsterReadInfo& GetMonsterReadInfo(int64_t id) const;
  const MonsterDropInfo& GetMonsterDropInfo(int id) const;

  // --- hits
  const BulletBaseData* GetBulletData(int bulletID) const;
  const BuffInfo& GetBuffInfo(int id) const;
  const SuppressRuleInfo* GetSuppressRule(ESuppressMonsterType type) const;
  BeHitFormData& BeHitForm();
  const MaterialAudio::Data& GetMaterialAudio(int id) const;
  const MaterialEffectData::Data& GetMaterialEffectData(int id) const;

  // --- what can be had
  SItemInfo* GetItemInfo(int id);
  const SPotionItemInfo& GetPotionItemInfo(int id) const;
  const std::vector<SPackageItemInfo>& GetPackageData() const;
  const OrderedMap<int, SAchieveShopItemInfo>& GetAllAchieveShopItem() const;
  const std::vector<AchievementInfo>& GetAchieveData() const;
  LiteratureData::Series& GetLiteratureData();

  // --- runes and crystals
  const SXueYinInfo& GetXueYinInfo(int id) const;
  std::vector<int> GetAllXueYinID() const;
  std::vector<SXueYinInfo> GetAllXueYinData() const;
  std::vector<SXueYinInfo> GetXueYinNormalData() const;
  /// Those that a new game begins with.
  const std::vector<int>& PrimaryXueYin() const;
  const std::vector<int>& GetCrystalData(int tag) const;
  int GetCrystalCombineFinalId(int from) const;
  const std::vector<CrystalChangeData::CrystalVariat>* GetCrystalChangeData(int id) const;

 private:
  struct Tables;
  struct Reader;
  std::unique_ptr<Tables> m_Tables;
};
