/*
 * Formats a line once and gives it to the listener, or to stderr without one. Errors are formatted
 * even when the log is off, because ErrorWatch must still hear them.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <utility>

#include "engine/base/ErrorWatch.h"

namespace {

void Print(Log::Level level, const std::string& line) {
  static constexpr const char* heads[] = {"", "warning: ", "error: "};
  std::fprintf(stderr, "%s%s\n", heads[int(level)], line.c_str());  // which, on a full disk, just fails
}

bool s_On = true;
Log::Listener s_Listener;

}

void Log::SetOn(bool on) { s_On = on; }
bool Log::On() { return s_On; }

Log::Listener Log::Listen(Listener listener) {
  const Listener former = std::exchange(s_Listener, std::move(listener));
  // The answer is never empty, so a new listener can pass its lines on to the former one without
  // asking.
  return former ? former : Print;
}

void Log::Write(Level level, fmt::string_view text, fmt::format_args args) {
  if (!s_On && level != Level::Error) return;
  const std::string line = fmt::vformat(text, args);
  if (level == Level::Error) ErrorWatch::Tell(line);
  if (s_On) s_Listener ? s_Listener(level, line) : Print(level, line);
}

void ReportError(std::string_view who) noexcept {
  try {
    // Throws the current exception again just to sort it by type; with none being handled, this
    // would end the program.
    throw;
  } catch (const std::exception& error) {
    Log::Error("{}: {}", who, error.what());
  } catch (...) {
    Log::Error("{}: unknown error", who);
  }
}
