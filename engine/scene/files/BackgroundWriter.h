#pragma once
#include <filesystem>
#include <future>
#include <string>
#include <utility>

/// Writes a file like Files::Write, but beside the game, so that no frame waits for the disk. It writes one at a time,
/// and finishes that before it ends.
class BackgroundWriter {
 public:
  ~BackgroundWriter() { Finish(); }

  /// Waits for the one before: who must not wait asks whether it is busy.
  void Write(std::filesystem::path file, std::string text);
  bool Busy();
  /// Returns when the file is there, or when the log says that it cannot be written.
  void Finish();
  /// Whether one could not be written since the last question.
  bool TakeFailure() { return !Busy() && std::exchange(m_Failed, false); }

 private:
  std::filesystem::path m_File;
  std::future<bool> m_Written;
  bool m_Failed = false;
};
