/*
 * Builds an engine over a temporary folder and drives it frame by frame, keeping what it logs. The
 * folder and the log listener are set up before the engine, which reads content from the one and
 * reports to the other. Restart swaps the engine but keeps the folder and the collected lines.
 */
#include "tests/support/TestEngine.h"

#include <unistd.h>

#include "ContentFolders.h"
#include "engine/scene/files/Files.h"
#include "tests/support/RealTime.h"

TestEngine::TestEngine() {
  std::string folder = (std::filesystem::temp_directory_path() / "heroine-XXXXXX").string();
  if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for the test");
  m_Folder = folder;
  Log::Listen([this](Log::Level level, const std::string& line) {
    m_Log.push_back(line);
    if (level == Log::Level::Error) m_Errors.push_back(line);
  });
  Restart();
}

TestEngine::~TestEngine() {
  // The engine ends while its folder and the listener still exist. The listener holds this object,
  // so it must be gone before the members are.
  m_Engine.reset();
  Log::Listen(nullptr);
  std::error_code error;
  std::filesystem::remove_all(m_Folder, error);
}

void TestEngine::Restart() {
  // Without this, the new engine would be built while the old one still lives.
  m_Engine.reset();
  m_Engine = std::make_unique<Engine>(Engine::Options{.content = {m_Folder / "content", ContentSources, ContentBuilt},
                                                      .user = m_Folder / "user",
                                                      .seed = 1,
                                                      .realTime = RealTimeLoads::s_On});
}

void TestEngine::Frames(int count, float seconds) {
  for (int i = 0; i < count; ++i) m_Engine->Frame(seconds);
}

void TestEngine::Write(const std::string& path, std::string_view text) const {
  Files::Write(m_Folder / "content" / path, text);
}

bool TestEngine::Logged(std::string_view text) {
  bool found = false;
  for (const auto& line : std::exchange(m_Log, {})) found = found || line.find(text) != line.npos;
  return found;
}
