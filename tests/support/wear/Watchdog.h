#pragma once
#include <string>

/// Watches over a random test. Its note is printed when the program crashes or a sanitizer ends it, and when it hangs:
/// then the program ends, and shows where it was.
class Watchdog {
 public:
  /// The variables that make the running test do the same again: "SEED=7".
  explicit Watchdog(const std::string& variables);
  ~Watchdog();

  /// The command that runs it again alone.
  const std::string& Again() const { return m_Again; }
  /// All is well so far; what comes next has half a minute of the processor's time.
  void Next(const std::string& what);

 private:
  std::string m_Again;
};

/// The number in a variable of the environment, such as SEED, or else the usual one.
int Asked(const char* variable, int usual);
