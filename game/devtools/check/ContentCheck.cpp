#include "game/devtools/check/ContentCheck.h"

#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "game/flow/GameMain.h"
#include "game/flow/LaunchOptions.h"

std::string PlaceOf(const XmlFile& file, pugi::xml_node at) {
  try {
    file.Fail(at, "");
  } catch (const ContentError& error) {
    return error.what();
  }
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
