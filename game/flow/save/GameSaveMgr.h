#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/ErrorWatch.h"
#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/scene/files/BackgroundWriter.h"
#include "game/core/Manager.h"
#include "game/flow/GameTimeMgr.h"

/// The player's progress, in three slots. Settings and achievements lie beside them, each in a file of its own.
///
/// Whoever has something to keep is bound in Register(). He hands over a record of it when his Save is called, and asks
/// for it again in his Load:
///
///   GameSaveMgr::Instance().SaveModule(save, GameSaveMgr::EModule::Time);
///   if (const auto save = GameSaveMgr::Instance().LoadModule<TimeSaveStr>(GameSaveMgr::EModule::Time)) …
class GameSaveMgr : public GameMgrBase<GameSaveMgr> {
 public:
  /// What a file can hold, in its order.
  enum class EModule {
    SaveMgr,
    Mission,
    Time,
    Level,
    Item,
    AchieveShop,
    Idea,
    Interact,
    MC,
    XueYin,
    Literature,
    Guide,
    Bestiary,
    tag,
    SystermSet,
    Achieve,
    end
  };

  /// What the title page shows of a slot.
  struct SaveInfoStr {
    int pos = -1;  // the slot
    int Soul = 0;
    int Coin = 0;
    int Lv = 0;
    int Level = 0;
    int Part = 0;
    Vector3 Pos{0, 0, 0};
    std::string GameTime;
    TrueTimeData TrueTime;    // of the last save
    TrueTimeData CreateTime;  // when this game was begun
    float RunTime = 0;        // hours played
    int GameLevel = 0;
    void Fields(auto& f) {
      f("pos", pos);
      f("Soul", Soul);
      f("Coin", Coin);
      f("Lv", Lv);
      f("Level", Level);
      f("Part", Part);
      f("Pos", Pos);
      f("GameTime", GameTime);
      f("TrueTime", TrueTime);
      f("CreateTime", CreateTime);
      f("RunTime", RunTime);
      f("GameLevel", GameLevel);
    }
  };
  struct SaveMgrSaveStr {
    int keepSaveFileTag = 0;
    SaveInfoStr m_SaveInfo;
    void Fields(auto& f) {
      f("keepSaveFileTag", keepSaveFileTag);
      f("m_SaveInfo", m_SaveInfo);
    }
  };

  static constexpr int Slots = 3;

  /// Where she goes on when a slot is loaded.
  struct Spot {
    int level = 1, part = 1;
    Vector3 pos{0, 0, 0};
  };

  /// Finds out what is in the slots.
  bool Init() override;
  void Update() override;

  // --- for the player
  /// Saves as a lantern does. In the middle of a fight that would take the fight away from who loads it, so it waits
  /// for the end; a death or the way to another game comes before that.
  void SaveWhenSafe(Spot spot);
  void SaveWhenSafe() { SaveWhenSafe(Here()); }
  void ForgetOwed() { m_Owed.reset(); }
  /// Writes the slot that is being played, and the settings. No frame waits for the disk: the slot is listed as it was
  /// until its file stands, and stays so when it can't be written. The player is told of every file that can't.
  void SaveAll() { SaveAll(Here()); }
  /// Waits until all that was saved is on the disk. Whoever reads or removes a file, or saves again, does so of itself.
  void Finish();
  /// Whether a slot could be written now, or a file of another size.
  static bool CanSave(size_t bytes = 32 * 1024);
  /// Of every file, beside it. What a damaged game has not taken in would be missing from its next save.
  static void KeepCopies();
  /// What her book holds, as a slot keeps it.
  std::string TextOfBook();
  /// Brings back everything but the place: the caller then loads the level.
  void LoadAll(int pos);
  /// A new game. The slot's file stays as it is until the first save.
  void StartNewSave(int pos);
  void RemoveSave(int pos);
  /// A player who has no folder of saves yet gets those that come with the game, in its folder "Save".
  static void Save3();
  /// Every slot, the settings and the achievements.
  void RemoveAll();
  bool isHaveSaveFile();
  /// The summary of a slot; none when it is empty.
  const SaveInfoStr* GetSaveInfo(int pos);
  const SaveInfoStr* getCurSave() { return GetSaveInfo(m_CurPos); }
  int CurPos() const { return m_CurPos; }
  /// The summary of the slot that is being written now.
  const SaveInfoStr* Saving() const { return m_Saving ? &*m_Saving : nullptr; }

  // --- for those who have something to keep
  /// Adds a record to the slot that is being written, or writes the file that the module has for itself.
  template <class T>
  void SaveModule(const T& record, EModule module) {
    pugi::xml_document document;
    const auto element = document.append_child(Name(module).c_str());
    FieldWriter writer(element);
    writer(ElementName<T>().c_str(), record);
    Write(element, module);
  }
  /// The record from the slot that was loaded, or from the module's own file. None when it isn't there or is broken.
  template <class T>
  std::optional<T> LoadModule(EModule module) const {
    const auto file = FileOf(module);
    const auto element = file ? file->Root().child(Name(module).c_str()) : pugi::xml_node();
    if (!element) return std::nullopt;
    T record{};
    const bool good = Guard(BrokenFile + Name(module), [&] {
      const std::string name = ElementName<T>();
      if (!element.child(name.c_str())) file->Fail(element, "there is no " + name);
      FieldReader(*file, element, FieldReader::Names::Loose)(name.c_str(), record);
    });
    return good ? std::optional(std::move(record)) : std::nullopt;
  }
  /// Names the module's own file, if an error is logged while its record is being taken in.
  static ErrorWatch WatchOver(EModule module);

  /// The achievements' file changes in the middle of play, so it is written beside the game. The next one would wait.
  /// It also never runs ahead of the slot: points that are spent there need what was bought for them here.
  bool IsWritingAchievements() { return m_Saving || m_AchievementWriter.Busy(); }

  int KeepSaveFileTag = 1;  // 1: the stored files are of the form that this game writes
  TrueTimeData CreateTime;  // when the current game was begun

 private:
  static const std::string BrokenFile;

  /// Records stand under the name of their type; a list of them is an "ArrayOf" that.
  template <class T>
  static std::string ElementName() {
    if constexpr (Record<T>) {
      constexpr auto name = TypeName<T>();
      return std::string(name.substr(name.rfind(':') + 1));
    } else {
      return "ArrayOf" + ElementName<typename T::value_type>();
    }
  }
  static std::string Name(EModule module);
  void Write(pugi::xml_node element, EModule module);
  std::shared_ptr<const XmlFile> FileOf(EModule module) const;

  void Register();
  template <class T>
  void Register(EModule module, T* manager) {
    m_SaveFuncDic[module] = {manager, static_cast<void (T::*)()>(&T::Save)};
    m_LoadFuncDic[module] = {manager, static_cast<void (T::*)()>(&T::Load)};
  }
  void ResetGame();
  static Spot Here();
  void SaveAll(const Spot& spot);
  SaveInfoStr InitSaveInfo(const Spot& spot) const;
  void FinishSlot();
  void Save();
  void Load();

  std::map<EModule, Callback<>> m_SaveFuncDic;
  std::map<EModule, Callback<>> m_LoadFuncDic;
  std::array<std::optional<SaveInfoStr>, Slots> m_SaveInfo;
  int m_CurPos = 0;
  std::optional<Spot> m_Owed;                 // what is to be saved after the fight
  std::string m_SaveText;                     // of the slot that is being written
  std::optional<SaveInfoStr> m_Saving;        // its summary, until the file stands
  std::shared_ptr<const XmlFile> m_LoadFile;  // the slot that was read last
  mutable BackgroundWriter m_SlotWriter, m_SettingsWriter, m_AchievementWriter;
  bool m_ToldOfAchievements = false;  // that they can't be written; it is tried with every deed
};
ENUM_NAMES(GameSaveMgr::EModule, SaveMgr, Mission, Time, Level, Item, AchieveShop, Idea, Interact, MC, XueYin,
           Literature, Guide, Bestiary, tag, SystermSet, Achieve, end)
