#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

/// A whole engine without a window, with a clock of its own and a fresh folder for content and for the player's files.
/// Every log line is kept.
class TestEngine {
 public:
  TestEngine();
  ~TestEngine();

  /// Runs frames of the usual length.
  void Frames(int count, float seconds = 1 / 60.0f);
  void Run(float seconds) { Frames(int(seconds * 60 + 0.5f)); }

  /// Writes a content file of this test's own.
  void Write(const std::string& path, std::string_view text) const;

  /// Whether a line with this text was logged since the last question; forgets all lines.
  bool Logged(std::string_view text);
  std::vector<std::string> m_Log;
  std::vector<std::string> m_Errors;  // those lines of it that tell of errors

  const std::filesystem::path& Folder() const { return m_Folder; }
  Engine& operator*() { return *m_Engine; }
  /// Ends the engine and begins another one over the same folder.
  void Restart();

 private:
  std::filesystem::path m_Folder;
  std::unique_ptr<Engine> m_Engine;
};
