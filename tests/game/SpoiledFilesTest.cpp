#include <fstream>

#include "ContentFolders.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Random.h"
#include "engine/render/Material.h"
#include "engine/render/pictures/Picture.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Layers.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Files.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/tree/TreeAsset.h"
#include "engine/window/Window.h"
#include "game/actors/CharacterProperty.h"
#include "game/actors/animation/SpineAnimation.h"
#include "game/actors/heroine/MyPlayer.h"
#include "game/flow/save/GameSaveMgr.h"
#include "game/flow/save/SystermMgr.h"
#include "game/levels/LevelMgr.h"
#include "game/levels/interactables/InteractiveItem.h"
#include "game/monsters/AIController.h"
#include "game/monsters/Monster.h"
#include "game/monsters/MonsterPropertyData.h"
#include "game/progression/achievements/AchievementMgr.h"
#include "game/script/ScriptMgr.h"
#include "game/tables/BaseDataMananger.h"
#include "tests/support/wear/RandomHands.h"
#include "tests/support/wear/Spoiler.h"
#include "tests/support/wear/Watchdog.h"

// FILES files of every kind that the game reads are spoiled. Each is given to its reader alone, which takes it or names
// it in an error. Then whole games are played over those that were taken, many at a time, and over some that were not.
// tests/long does so with 100,000.

namespace fs = std::filesystem;

namespace {

constexpr char Slot[] = "Save/testSave_0.xml", OtherSlot[] = "Save/testSave_1.xml";
constexpr const char* PlayersFiles[] = {Slot, Slot, "Save/testSysterm.xml", "Save/testAchievement.xml",
                                        "Preferences.xml"};
constexpr size_t FilesInAGame = 90, RefusedInAGame = 3;
constexpr float LongFrame = 0.1f;

bool IsPlayers(std::string_view path) { return std::ranges::count(PlayersFiles, path) > 0; }
bool IsTable(std::string_view path) { return path.starts_with("Config/"); }
bool IsSound(std::string_view path) { return path.ends_with(".wav") || path.ends_with(".ogg"); }
bool IsOnHerWay(std::string_view path) {
  const auto isIn = [path](std::string_view word) { return path.find(word) != path.npos; };
  return std::ranges::any_of(
      Split("Scene Layers Camera.xml Pictures.xml /MC. CharacterParam MainPage BeginPage Save/", ' '), isIn);
}
bool IsLarge(const fs::path& file) { return fs::file_size(file) > 200'000; }

void Put(const fs::path& file, std::string_view text) {
  fs::create_directories(file.parent_path());
  std::ofstream(file, std::ios::binary) << text;
}

/// What the game reads of the content, by path.
std::map<std::string, fs::path> ContentFiles() {
  std::map<std::string, fs::path> files;
  for (const fs::path top : {ContentSources, ContentBuilt})
    for (const auto& file : AssetFiles(top)) files[file.lexically_relative(top).string()] = file;
  return files;
}

class SpoiledFiles : public testing::Test {
 protected:
  static MyPlayer& She() { return *MyPlayer::Instance(); }
  fs::path User() const { return m_Game->Folder() / "user"; }
  fs::path Home(const std::string& path) const {
    return (IsPlayers(path) ? User() : m_Game->Folder() / "content") / path;
  }

  // --- what there is to spoil

  /// She has been about a while, and owns a bit of everything.
  void MakeGoodSaves() {
    m_Game->Restart(EGameState_CG, {"--level=1,3"});
    ASSERT_TRUE(Arrives());
    for (int tab = 0; tab < int(MenuFunction::Max); ++tab) She().SetMenuFuntion(tab, true);
    for (const char* line :
         {"getXueYin(7)", "getItem(10002,900)", "getItem(1)", "timeCount(1)", "addStatistic(kill_jianli)"})
      ScriptMgr::Instance().RunScript(line);
    for (const char* name : {"MusicValue", "SoundValue"}) Preferences::Set(name, 0.5f);
    m_Game->Frames(20, LongFrame);
    GameSaveMgr::Instance().SaveAll();
    m_Game->Restart(EGameState_Exit);
    // An element a line, so that lines can be lost.
    for (const char* path : PlayersFiles) m_Good[path] = Replaced(Files::Read(User() / path).value(), "><", ">\n<");
    m_Good[OtherSlot] = Replaced(m_Good[Slot], "<pos>0<", "<pos>1<");
    ASSERT_THAT(m_Game->m_Errors, testing::IsEmpty());
  }

  void PutGoodFilesBack() {
    for (const char* folder : {"user", "content"}) fs::remove_all(m_Game->Folder() / folder);
    for (const auto& [path, text] : m_Good) Put(User() / path, text);
    // To load the tunes would take longer than the game does.
    for (const auto& [path, file] : m_Content) {
      if (!IsSound(path) || !IsLarge(file)) continue;
      fs::create_directories(Home(path).parent_path());
      fs::create_symlink(m_Content.at("Auidio/SE/step_stone.wav"), Home(path));
    }
  }

  std::vector<SpoiledFile> Spoil(int count) {
    std::vector<std::string> paths;
    for (const auto& [path, file] : m_Content)  // sounds and pictures are much alike, so a few of them will do
      if (!(IsSound(path) || path.ends_with(".png")) || (m_Chance.OneIn(6) && !IsLarge(file))) paths.push_back(path);
    for (int often = 0; often < 5; ++often) paths.insert(paths.end(), std::begin(PlayersFiles), std::end(PlayersFiles));
    std::vector<SpoiledFile> files;
    while (int(files.size()) < count) {
      const std::string& path = m_Chance.Pick(paths);
      files.push_back(
          SpoiledFile::Of(path, IsPlayers(path) ? m_Good[path] : *Files::Read(m_Content.at(path)), m_Chance));
    }
    return files;
  }

  // --- the readers

  /// The reader either has no error to log, or one of its errors names the file.
  void Judge(SpoiledFile file, const std::function<void()>& read) {
    m_Watchdog.Next("the reading of " + file.how);
    std::vector<std::string> errors;
    const auto former = Log::Listen([&](Log::Level level, const std::string& line) {
      if (level == Log::Level::Error) errors.push_back(line);
    });
    read();
    Log::Listen(former);
    const bool refused = !errors.empty();
    if (refused) {
      EXPECT_THAT(errors, testing::Contains(testing::HasSubstr(file.Name()))) << file.how;
    }
    // What a table or a save has before its fault is still used.
    (refused && !IsTable(file.path) && !IsPlayers(file.path) ? m_Refused : m_Taken).push_back(std::move(file));
  }

  template <class T>
  void ReadAs(const SpoiledFile& file) {
    Guard(file.Asset(), [&] { T::Read({file.Asset(), Home(file.path)}); });
  }

  /// What these build on stays loaded from one to the next.
  void ReadAsset(const SpoiledFile& file) {
    Put(Home(file.path), file.text);
    if (file.path.ends_with(".skeleton"))
      ReadAs<SkeletonData>(file);
    else if (file.path.starts_with("BehaviorTree/"))
      ReadAs<TreeAsset>(file);
    else
      ReadAs<Template>(file);
    fs::remove(Home(file.path));
  }

  void ReadPlayersFile(const SpoiledFile& file) {
    Put(Home(file.path), file.text);
    GameSaveMgr::Instance().Init();
    SystermMgr::Instance().Init();
    AchievementMgr::Instance().Init();
    GameSaveMgr::Instance().LoadAll(0);
    Put(Home(file.path), m_Good[file.path]);
  }

  /// In an engine that has no other file, but for the tables that others are like.
  void ReadAlone(const SpoiledFile& file, const fs::path& folder) {
    const std::string like = SpoiledFile{"", file.text, "", file.text.size()}.Entry(" like=\"");
    if (const auto other = Files::Read(fs::path(ContentSources) / "Config/ActorData" / (like + ".xml")))
      Put(folder / "Config/ActorData" / (like + ".xml"), Replaced(*other, " like=", " was="));
    Put(folder / "Config/BuffForm.csv", "none\n");
    Put(folder / file.path, file.text);
    const Engine engine({.content = {folder}, .user = folder});
    if (IsTable(file.path)) {
      BaseDataMananger::Instance().Init();
      for (const GameLevel level : {GameLevel::Easy, GameLevel::Hard, GameLevel::Hell})
        BaseDataMananger::Instance().GetMonsterAllData().load(level);
      CharacterPropertyData().readInitConfig();
    }
    Preferences::Has("MusicValue");
    if (file.path == "Pictures.xml") Assets::Load<Picture>("any");
    if (file.path.ends_with(".glsl")) Assets::Load<Shader>(file.Asset());
    if (IsSound(file.path)) Assets::Load<AudioClip>(file.Asset());
    if (file.path.ends_with(".png")) Assets::Load<Texture>(file.Asset());
    fs::remove_all(folder);
  }

  void ReadAll(const std::vector<SpoiledFile>& files) {
    const auto isAsset = [](const std::string& path) {
      return path.ends_with(".skeleton") || (path.ends_with(".xml") && !IsTable(path) && !IsPlayers(path) &&
                                             path != "Pictures.xml" && path != "Layers.xml");
    };
    PutGoodFilesBack();
    m_Game->Restart(EGameState_Exit);
    m_Game->Frames(3);
    for (const auto& file : files) {
      if (isAsset(file.path)) Judge(file, [&] { ReadAsset(file); });
      if (file.path.starts_with("Save/")) Judge(file, [&] { ReadPlayersFile(file); });
    }
    const fs::path folder = m_Game->Folder();
    m_Game.reset();
    for (const auto& file : files)
      if (!isAsset(file.path) && !file.path.starts_with("Save/")) Judge(file, [&] { ReadAlone(file, folder); });
    m_Game.emplace(EGameState_Exit);
  }

  // --- a game over them

  /// Takes up to so many out of the heap, and no file twice.
  void Deal(std::vector<SpoiledFile>& heap, size_t count, std::vector<SpoiledFile>& hand) {
    for (size_t i = heap.size(); i-- > 0 && count > 0;) {
      std::swap(heap[i], heap[m_Chance.Below(i + 1)]);
      if (std::ranges::count(hand, heap[i].path, &SpoiledFile::path)) continue;
      hand.push_back(std::move(heap[i]));
      heap.erase(heap.begin() + ptrdiff_t(i));
      --count;
    }
  }

  bool RunUntil(const std::function<bool()>& done) {
    for (int frame = 0; frame < 150 && !Engine::Quitting() && !done(); ++frame) m_Game->Frames(1, LongFrame);
    return !Engine::Quitting() && done();
  }
  bool Arrives() {
    return RunUntil([] { return LevelMgr::Instance().HasArrived(); });
  }

  /// From the title into the saved place, and on into those that are spoiled. There each file is put to use, and random
  /// hands play and go through the menu. False when she never gets there.
  bool Play(const std::vector<SpoiledFile>& files) {
    if (!Guard("the start", [this] { m_Game->Restart(EGameState_CG); })) return false;
    if (!RunUntil([] { return UIManager::Instance().IsShown(UIPage::BeginPage); })) return false;
    UIManager::Instance().IsBeginInGame = true;
    GameSaveMgr::Instance().LoadAll(0);
    LevelMgr& levels = LevelMgr::Instance();
    std::vector<std::array<int, 3>> places = {{levels.m_Level, levels.m_Part, -1}};
    const bool slotIsGood = !std::ranges::count(files, Slot, &SpoiledFile::path);
    if (slotIsGood) places = {{1 + int(m_Chance.Below(3)), 1 + int(m_Chance.Below(4)), 0}};
    for (const auto& file : files)
      if (file.path.starts_with("ScenePart/")) places.push_back({file.path[10] - '0', file.Name().back() - '0', 0});
    if (slotIsGood && places.size() > 1) places.erase(places.begin());
    for (const auto& place : places) {
      Guard("the way", [&] { levels.Load(place[0], place[1], place[2], UIPage::BeginPage); });
      if (!Arrives()) continue;
      m_Game->Frames(3, LongFrame);
      if (const Object* part = levels.CurPartObj()) Measure(*part);
      SwitchEverything();
    }
    if (!levels.HasArrived()) return false;

    RandomHands hands(*m_Game, m_Chance);
    Guard("the story", [this] { m_Game->LeaveOutTheStory(); });
    for (const char* key : {"C", "E", "E", "E", "E", "E", "E", "Escape", "Escape"})
      Strike(ToolBox::GetEnumByValue<Key>(key));
    for (int id = 9000; const auto& file : files) Guard(file.how, [&] { Use(file, ++id); });
    Guard("the hands", [&] { hands.Play(PlayerTest::Hand(m_Chance.Below(3)), 3, LongFrame / 2); });
    if (m_Chance.OneIn(6) && Window::Open({.title = "spoiled", .size = {96, 54}, .offscreen = true})) {
      m_Game->Frames(1);
      Window::Close();
    }
    m_PlayedTheOther = GameSaveMgr::Instance().CurPos() != 0;
    ScriptMgr::Instance().RunScript("autoSave()");
    return true;
  }

  /// Shapes are made when somebody first looks, and only some of the games are drawn.
  static void Measure(const Object& object) {
    for (const Renderer* renderer : object.GetAllBelow<Renderer>()) Guard("the look", [&] { renderer->WorldBounds(); });
  }

  /// As plates, lamps and cut ropes do.
  static void SwitchEverything() {
    using EState = InteractiveItem::EState;
    const auto things = ActorObjectMgr::Instance().Get<InteractiveItem>();
    for (const auto& thing : std::vector<Ref<InteractiveItem>>(things.begin(), things.end()))
      for (const EState state : {EState::BeHurt, EState::Active, EState::Orignal})
        if (thing) Guard("a thing", [&] { thing->ChangeState(state); });
  }

  void Strike(Key key) {
    Input::Press(key);
    m_Game->Frames(1, LongFrame);
    Input::Release(key);
    m_Game->Frames(1, LongFrame);
  }

  /// Beside her, and where it can be told, the very entry that is spoiled.
  void Use(const SpoiledFile& file, int id) {
    auto& scripts = ScriptMgr::Instance();
    const auto& tables = BaseDataMananger::Instance();
    const Vector3 place = She().Postion() + Vector3(m_Chance.Between(1, 4), 0.2f, 0);
    const bool isTree = file.path.starts_with("BehaviorTree/");
    std::string who =
        file.Name() == "CharacterParam" ? file.Entry("<character name=\"") : Replaced(file.Name(), "_Hard", "");
    if (!tables.GetCharacterData(who) && (isTree || who == "PaperFigure" || who.starts_with("MonsterForm")))
      who = "QJSwordman";
    if (who == "MC" || tables.GetCharacterData(who)) {
      Character* fighter = &She();
      if (who != "MC") fighter = Monster::CreateMonsterTemp(id, tables.GetCharacterData(who), place, false);
      if (!fighter) return;
      fighter->StartNow();
      if (isTree && fighter->AI()) fighter->AI()->rebulidAI(file.Name(), true, true, false, false);
      const std::string clip = file.Entry("\nclip ") + file.Entry("<AniEventData Name=\"");
      if (!clip.empty() && fighter->Animation()) fighter->Animation()->Play(clip, false);
    } else if (const std::string script = file.Entry("<cutscene ID=\""); !script.empty()) {
      scripts.RunScriptByJudgeString(script);
    } else if (const std::string bullet = file.Entry("<bullet id=\""); !bullet.empty()) {
      Monster::CreateMonsterTemp(id, tables.GetCharacterData("QJSwordman"), place, false);
      m_Game->Frames(1);
      scripts.RunScript(fmt::format("atkBulletBox(this,-5,3,-5,5,{})", bullet), &She());
    } else if (UIPage page{}; file.path.starts_with("UI/Page/") && FromText(file.Name(), page)) {
      if (page != UIPage::BeginPage && page != UIPage::DeadPage) UIManager::Instance().Open(page, true);
    } else if (const auto figure = Assets::Load<SkeletonData>(file.Asset());
               figure && file.path.ends_with(".skeleton")) {
      Object* object = Object::Create(file.Name());
      object->SetPosition(place);
      object->Add<Skeleton>()->SetData(figure);
      if (!figure->clips.empty()) object->Get<Skeleton>().Play(m_Chance.Pick(figure->clips).name, true);
    } else if (IsSound(file.path)) {
      auto* source = Object::Create(file.Name())->Add<AudioSource>();
      source->m_Clip = Assets::Load<AudioClip>(file.Asset());
      source->Play();
    } else if (std::ranges::count(Split("Actor Effect Mood Scenery Spine Things UI", ' '), Split(file.path, '/')[0])) {
      const auto model = Assets::Load<Template>(file.Asset());
      Object* parent = file.path.starts_with("UI/") ? UIManager::Instance().AttachPoint() : nullptr;
      Object* object = model ? model->Instantiate(parent) : nullptr;
      if (!object) return;
      object->SetPosition(place);
      Measure(*object);
    }
  }

  /// The slot that wasn't played is as it was. The one that was, if it was good, is still there as a copy, or a sound
  /// game finds no fault in what has taken its place.
  void ExpectSavesAreSafe(const std::vector<SpoiledFile>& files) {
    m_Game->TestEngine::Restart();
    if (!std::exchange(m_PlayedTheOther, false)) {
      EXPECT_EQ(Files::Read(User() / OtherSlot), m_Good[OtherSlot]);
    }
    if (std::ranges::count(files, Slot, &SpoiledFile::path)) return;
    for (const auto& entry : fs::directory_iterator(User() / "Save"))
      if (Files::Read(entry.path()) == m_Good[Slot]) return;
    m_Written.push_back(Files::Read(User() / Slot).value_or(""));
  }

  void ExpectWrittenSlotsLoad() {
    PutGoodFilesBack();
    m_Game->Restart(EGameState_Exit);
    m_Game->Frames(3);
    for (const std::string& slot : m_Written) {
      Put(User() / Slot, slot);
      m_Game->m_Errors.clear();
      GameSaveMgr::Instance().LoadAll(0);
      EXPECT_THAT(m_Game->m_Errors, testing::IsEmpty());
      for (const char* module : {"<SaveMgr>", "<Mission>", "<Level>", "<Item>", "<MC>", "<XueYin>"})
        EXPECT_THAT(slot, testing::HasSubstr(module));
    }
  }

  const int m_Seed = Asked("SEED", 1), m_Count = Asked("FILES", 250);
  std::optional<TestGame> m_Game{EGameState_Exit};
  Watchdog m_Watchdog{fmt::format("SEED={} FILES={}", m_Seed, m_Count)};
  Chance m_Chance{uint64_t(m_Seed)};
  const std::map<std::string, fs::path> m_Content = ContentFiles();
  std::map<std::string, std::string> m_Good;  // the player's files
  std::vector<SpoiledFile> m_Taken, m_Refused;
  std::vector<std::string> m_Written;  // over the good slot
  bool m_PlayedTheOther = false;       // the hands have gone to the title, and chosen that slot there
};

TEST_F(SpoiledFiles, AreNamedOrPlayedAndCostNoSave) {
  SCOPED_TRACE(m_Watchdog.Again());
  ASSERT_NO_FATAL_FAILURE(MakeGoodSaves());
  ReadAll(Spoil(m_Count));
  const size_t refused = m_Refused.size();

  size_t games = 0, used = 0;
  // The last few are of the same files, and would take a game each.
  while (m_Taken.size() > size_t(m_Count) / 50) {
    std::vector<SpoiledFile> files;
    Deal(m_Taken, FilesInAGame, files);
    const size_t taken = files.size();
    Deal(m_Refused, RefusedInAGame, files);
    std::string told = fmt::format("game {}, over", ++games);
    PutGoodFilesBack();
    for (const auto& file : files) {
      Put(Home(file.path), file.text);
      told += "\n  " + file.how;
    }
    m_Watchdog.Next(told);
    SCOPED_TRACE(told);
    const bool played = Play(files);
    ExpectSavesAreSafe(files);
    used += played ? files.size() : 0;
    // Those that can't have kept her from her place get another game.
    for (size_t i = 0; !played && i < taken; ++i)
      if (!IsOnHerWay(files[i].path) && ++files[i].games < 3) m_Taken.push_back(std::move(files[i]));
    m_Game->m_Log.clear();
    m_Game->m_Errors.clear();
  }
  ExpectWrittenSlotsLoad();
  fmt::print("{} files spoiled, {} refused whole, {} in play in {} games\n", m_Count, refused, used, games);
  EXPECT_GT(used, 0u);
}

}
