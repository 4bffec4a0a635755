#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

/// The log. Errors, warnings and information go to the standard error output, and to whoever listens.
class Log {
 public:
  enum class Level { Info, Warning, Error };

  template <class... T>
  static void Info(fmt::format_string<T...> text, T&&... args) {
    Write(Level::Info, text, fmt::make_format_args(args...));
  }
  template <class... T>
  static void Warning(fmt::format_string<T...> text, T&&... args) {
    Write(Level::Warning, text, fmt::make_format_args(args...));
  }
  template <class... T>
  static void Error(fmt::format_string<T...> text, T&&... args) {
    Write(Level::Error, text, fmt::make_format_args(args...));
  }

  /// Off: nothing is written or heard.
  static void SetOn(bool on);
  static bool On();

  using Listener = std::function<void(Level, const std::string&)>;
  /// Hears every line instead of the standard error output; an empty one gives the lines back to it. Answers who heard
  /// them until now.
  static Listener Listen(Listener listener);

 private:
  static void Write(Level level, fmt::string_view text, fmt::format_args args);
};

/// Logs the error that is being handled, with the name of whom it happened to. For use in a catch block only.
void ReportError(std::string_view who) noexcept;

/// Makes a call into the game: an error is logged and ends this one call alone. True when it went well.
template <class F>
bool Guard(std::string_view who, F&& call) {
  try {
    call();
    return true;
  } catch (...) {
    ReportError(who);
    return false;
  }
}
