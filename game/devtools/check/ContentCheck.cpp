#include "game/devtools/check/ContentCheck.h"

#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/files/Template.h"
#include "engine/skeleton/Skeleton.h"
#include "game/actors/ActorParm.h"
#include "game/actors/CharacterBaseData.h"
#include "game/core/CSVReader.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"
#include "game/tables/BaseDataMananger.h"

std::string PlaceOf(const XmlFile& file, pugi::xml_node at) {
  try {
    file.Fail(at, "");
  } catch (const ContentError& error) {
    return error.what();
  }
}

void ForRows(std::string_view table, const std::function<void(const Cell& cell)>& check) {
  CSVReader csv(table);
  csv.SetKeyRow(1);
  for (int row = 2; row < csv.MaxRow(); ++row)
    check([&](const std::string& column) { return csv.GetData(row, csv.GetColIndex(column)); });
}

std::vector<CharacterRecord> CharacterRecords() {
  const auto& tables = BaseDataMananger::Instance();
  const XmlFile file("Config/CharacterParam.xml", tables.GetConfigByPath("Config/CharacterParam").value_or("<none/>"));
  std::vector<CharacterRecord> records;
  for (const auto node : file.Root().children("character"))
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
  const auto* skeleton = actor ? actor->Root().TryGetBelow<Skeleton>(Object::Inactive::Included) : nullptr;
  return skeleton ? skeleton->Data() : nullptr;
}

bool CheckContent(Engine::Options folders) {
  const std::filesystem::path content = folders.content.front();
  // The player's own files stay as they are.
  folders.user = std::filesystem::temp_directory_path() / fmt::format("heroine-check-{}", getpid());
  int faults = 0;
  const auto former = Log::Listen([&](Log::Level level, const std::string& line) {
    if (level != Log::Level::Error) return;
    ++faults;
    fmt::print("{}\n", line);
  });
  Guard("the check", [&] {
    LaunchOptions::Instance().m_Log = true;
    Engine engine(folders);
    for (const auto launch = Scenes::Load("Launch"); !launch->done;) engine.Frame(0);
    Object::Find("StartUp")->Get<GameMain>().InitState = EGameState_LogIn;
    engine.Frame(0);
    CheckClips(content);
    CheckTrees();
    CheckCombat();
    CheckRows();
    CheckStory(content);
    CheckQuests(content);
    CheckPlaces(engine, content);
  });
  Log::Listen(former);
  std::error_code none;
  std::filesystem::remove_all(folders.user, none);
  fmt::print("{}\n", faults == 0 ? "All content is in order." : fmt::format("{} faults", faults));
  return faults == 0;
}
