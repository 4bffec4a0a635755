/*
 * Starts the game, loads its content and counts the different errors that are logged meanwhile.
 * CheckContent sets up a listener, then an engine, lets Start have the tables read, and runs the
 * parts one after another. They return nothing: what they find reaches the result through the log
 * alone. The functions before Start are helpers that the parts share for reading tables and
 * finding figures.
 */
#include "game/devtools/check/ContentCheck.h"

#include <unistd.h>

#include <set>

#include "engine/audio/AudioClip.h"
#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/video/VideoClip.h"
#include "engine/window/Window.h"
#include "game/actors/ActorParm.h"
#include "game/actors/CharacterBaseData.h"
#include "game/core/CSVReader.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"
#include "game/tables/BaseDataMananger.h"

std::string PlaceOf(const XmlFile& file, pugi::xml_node at) {
  try {
    // Fail is called for the text that it throws: with an empty message, that is the place alone.
    file.Fail(at, "");
  } catch (const ContentError& error) {
    return error.what();
  }
}

std::shared_ptr<const XmlFile> XmlTable(const std::string& path, const std::string& text) {
  try {
    // Text that doesn't parse throws a ContentError, which becomes null, so callers must test the
    // result. Other exceptions pass through.
    return std::make_shared<const XmlFile>(path, text);
  } catch (const ContentError&) {
    return nullptr;
  }
}

bool MayBeInABrokenTable(std::string_view id) {
  // With its quotes, 12 isn't found within "112".
  const std::string written = fmt::format("\"{}\"", id);
  return std::ranges::any_of(Assets::Texts("Config"), [&](const auto& table) {
    // Parsing comes last because it costs most: it is done just for tables that begin like XML and
    // have the id in them.
    return table->text.starts_with('<') && table->text.find(written) != std::string::npos &&
           !XmlTable(table->name, table->text);
  });
}

void ForRows(std::string_view table, const std::function<void(const Cell& cell)>& check) {
  CSVReader csv(table);
  // Row 1 has the names of the columns, by which GetColIndex finds them, so the rows to check
  // begin at 2. A cell refers to the reader and the row of this loop, and mustn't be kept after
  // check returns.
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row)
    check([&](const std::string& column) { return csv.GetData(row, csv.GetColIndex(column)); });
}

std::vector<CharacterRecord> CharacterRecords() {
  const auto& tables = BaseDataMananger::Instance();
  const auto file = XmlTable("CharacterParam", tables.GetConfigByPath("Config/CharacterParam").value_or(""));
  std::vector<CharacterRecord> records;
  if (!file) return records;
  // The names come from the file and the records from the tables; a name without a record is left
  // out.
  for (const auto node : file->Root().children("character"))
    if (const auto* record = tables.GetCharacterData(node.attribute("name").value()))
      records.emplace_back(record->Name(), record);
  return records;
}

std::shared_ptr<SkeletonData> FigureOf(const std::string& character) {
  const auto* record = BaseDataMananger::Instance().GetCharacterData(character);
  if (!record) return nullptr;
  ActorParm parm;
  record->Fill(parm);
  const auto actor = Assets::Load<Template>("Actor/" + parm._assetPath);
  // The skeleton may lie anywhere below the root, also on an object that is switched off.
  const auto* skeleton = actor ? actor->Root().TryGetBelow<Skeleton>(Object::Inactive::Included) : nullptr;
  return skeleton ? skeleton->Data() : nullptr;
}

/// As far as it goes: a game that can't begin still reads its tables.
static void Start(Engine& engine) {
  // Frames of no length, until the scene is there.
  for (const auto launch = Scenes::Load("Launch"); !launch->done;) engine.Frame(0);
  if (const Object* startUp = Object::Find("StartUp")) {
    // Set before the next frames run, so that they find it.
    startUp->Get<GameMain>().InitState = EGameState_LogIn;
    for (int frame = 0; frame < 2; ++frame) engine.Frame(0);  // at the end of which it has given up, or not
  } else {
    // Without the object that would begin the game, the tables are read directly. Quitting then
    // tells the check of places to enter none.
    BaseDataMananger::Instance().Init();
    Engine::Quit();
  }
}

/// Also those that are used by nobody, or only when they are seen and heard. Templates, trees and tables have checks of
/// their own.
static void ReadFiles(const std::vector<std::filesystem::path>& folders) {
  // Shaders compile only where there is something to draw with. Who has nothing isn't told of it here.
  Log::SetOn(false);
  const bool draws = Window::Open({.title = "heroine", .size = {64, 36}, .offscreen = true});
  // On again before the loop, since the errors of loading are what is wanted. The loop itself
  // throws away what it loads.
  Log::SetOn(true);
  for (const auto& folder : folders)
    for (const auto& file : AssetFiles(folder)) {
      const std::string kind = file.extension().string();
      // Assets are asked for by their path within the folder, without the extension: "a/b.png" is
      // "a/b". The video reader takes the file itself.
      const std::string path = std::filesystem::relative(file, folder).replace_extension().string();
      if (kind == ".skeleton") Assets::Load<SkeletonData>(path);
      if (kind == ".glsl")
        if (const auto shader = Assets::Load<Shader>(path); shader && draws) shader->Use({}, Matrix(1));
      if (kind == ".png") Assets::Load<Texture>(path);
      if (kind == ".wav" || kind == ".ogg") Assets::Load<AudioClip>(path);
      if (kind == ".mp4") Guard(path, [&] { VideoReader{file}; });
      if (kind == ".csv" || kind == ".txt") Assets::Load<TextAsset>(path);
    }
  Window::Close();
}

bool CheckContent(Engine::Options folders) {
  // At least one folder must be given. The parts look for written content in the first, while
  // ReadFiles goes through all of them.
  const std::filesystem::path content = folders.content.front();
  // The player's own files stay as they are.
  folders.user = std::filesystem::temp_directory_path() / fmt::format("heroine-check-{}", getpid());
  std::set<std::string> faults;  // several may come upon the same one
  const auto former = Log::Listen([&](Log::Level level, const std::string& line) {
    if (level != Log::Level::Error || !faults.insert(line).second) return;
    fmt::print("{}\n", line);
    // Written out at once, so that it isn't lost if something later ends the process.
    std::fflush(stdout);
  });
  Guard("the check", [&] {
    LaunchOptions::Instance().m_Log = true;
    // The engine ends with this block, while the listener is still there and before the user
    // folder is deleted.
    Engine engine(folders);
    Start(engine);
    Guard("files", [&] { ReadFiles(folders.content); });
    Guard("clips", [&] { CheckClips(content); });
    Guard("trees", CheckTrees);
    Guard("combat", CheckCombat);
    Guard("rows", CheckRows);
    Guard("the story", [&] { CheckStory(content); });
    Guard("quests", [&] { CheckQuests(content); });
    Guard("places", [&] { CheckPlaces(engine, content); });
  });
  // The listener refers to the set above, so it mustn't outlive this function.
  Log::Listen(former);
  // With an error code, a folder that can't be deleted doesn't throw, and the result stands.
  std::error_code none;
  std::filesystem::remove_all(folders.user, none);
  fmt::print("{}\n", faults.empty() ? "All content is in order." : fmt::format("{} faults", faults.size()));
  return faults.empty();
}
