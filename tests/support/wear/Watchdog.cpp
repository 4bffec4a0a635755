/*
 * Ends a test that crashes or uses too much time, and prints what it was doing. The constructor
 * installs the handlers and calls Next; each Next restarts the timer and prepares the note, so
 * that End only has to print it. The note and the timer belong to the whole process, so one
 * Watchdog can be at work at a time.
 */
#include "tests/support/wear/Watchdog.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sanitizer/common_interface_defs.h>
#include <sys/time.h>
#include <unistd.h>

#include <csignal>

#pragma weak __sanitizer_set_death_callback
#pragma weak __sanitizer_print_stack_trace

namespace {

constexpr int Patience = 30;  // seconds

std::string s_Note;

void Say(std::string_view text) { std::ignore = write(STDERR_FILENO, text.data(), text.size()); }
void SayNote() { Say(s_Note); }

void End(int cause) {
  Say(cause == SIGPROF ? "It hangs.\n" : "It has aborted.\n");
  // The function is weak, so its address is null when no sanitizer is linked in.
  if (__sanitizer_print_stack_trace) __sanitizer_print_stack_trace();
  SayNote();
  _exit(1);
}

void SetAlarm(int seconds) {
  // This timer counts the processor time of the process, so waiting doesn't use it up; the empty
  // interval makes it fire once.
  const itimerval timer{.it_interval = {}, .it_value = {.tv_sec = seconds, .tv_usec = 0}};
  setitimer(ITIMER_PROF, &timer, nullptr);
}

}

Watchdog::Watchdog(const std::string& variables) {
  const auto& test = *testing::UnitTest::GetInstance()->current_test_info();
  m_Again = fmt::format("again: {} ./test --gtest_filter={}.{}", variables, test.test_suite_name(), test.name());
  if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(SayNote);
  for (const int cause : {SIGPROF, SIGABRT}) std::signal(cause, End);
  if (!__sanitizer_set_death_callback) std::signal(SIGSEGV, End);  // a sanitizer tells more
  Next("the beginning");
}

Watchdog::~Watchdog() {
  SetAlarm(0);
  for (const int cause : {SIGPROF, SIGABRT}) std::signal(cause, SIG_DFL);
  if (!__sanitizer_set_death_callback) std::signal(SIGSEGV, SIG_DFL);
  s_Note.clear();
}

void Watchdog::Next(const std::string& what) {
  SetAlarm(Patience);
  s_Note = fmt::format("during {}\n{}\n", what, m_Again);
}

int Asked(const char* variable, int usual) {
  const char* asked = std::getenv(variable);
  // A variable that is set but holds no number gives 0, not the usual value.
  return asked ? std::atoi(asked) : usual;
}
