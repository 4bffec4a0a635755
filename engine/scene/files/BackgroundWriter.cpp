/*
 * Hands a text to another thread for writing and reports a failure only when the game's thread
 * asks for the result.
 */
#include "engine/scene/files/BackgroundWriter.h"

#include "engine/base/Log.h"
#include "engine/scene/files/Files.h"

void BackgroundWriter::Write(std::filesystem::path file, std::string text) {
  Finish();
  m_File = file;
  m_Written = std::async(std::launch::async,
                         [file = std::move(file), text = std::move(text)] { return Files::TryWrite(file, text); });
}

bool BackgroundWriter::Busy() {
  if (m_Written.valid() && m_Written.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return true;
  Finish();
  return false;
}

/// The log belongs to the game's thread.
void BackgroundWriter::Finish() {
  // Fetching the result empties the future, so a failure is logged once and later calls return at
  // once.
  if (!m_Written.valid() || m_Written.get()) return;
  m_Failed = true;
  Log::Error("{} cannot be written", m_File.string());
}
