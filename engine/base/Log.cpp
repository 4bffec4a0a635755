#include "engine/base/Log.h"

#include <cstdio>

namespace {
bool s_On = true;
std::function<void(Log::Level, const std::string&)> s_Listener;
}

void Log::SetOn(bool on) { s_On = on; }
bool Log::On() { return s_On; }
void Log::Listen(std::function<void(Level, const std::string&)> listener) { s_Listener = std::move(listener); }

void Log::Write(Level level, fmt::string_view text, fmt::format_args args) {
  if (!s_On) return;
  const std::string line = fmt::vformat(text, args);
  if (s_Listener) return s_Listener(level, line);
  static constexpr const char* heads[] = {"", "warning: ", "error: "};
  fmt::print(stderr, "{}{}\n", heads[int(level)], line);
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
