#include "engine/base/Log.h"

#include <cstdio>
#include <utility>

namespace {

void Print(Log::Level level, const std::string& line) {
  static constexpr const char* heads[] = {"", "warning: ", "error: "};
  fmt::print(stderr, "{}{}\n", heads[int(level)], line);
}

bool s_On = true;
Log::Listener s_Listener;

}

void Log::SetOn(bool on) { s_On = on; }
bool Log::On() { return s_On; }

Log::Listener Log::Listen(Listener listener) {
  const Listener former = std::exchange(s_Listener, std::move(listener));
  return former ? former : Print;
}

void Log::Write(Level level, fmt::string_view text, fmt::format_args args) {
  if (!s_On) return;
  const std::string line = fmt::vformat(text, args);
  s_Listener ? s_Listener(level, line) : Print(level, line);
}

void ReportError(std::string_view who) noexcept {
  try {
    throw;
  } catch (const std::exception& error) {
    Log::Error("{}: {}", who, error.what());
  } catch (...) {
    Log::Error("{}: unknown error", who);
  }
}
