#pragma once
#include <string>

/// Notices the errors that are logged while it lasts, also when the log is off. So who knows which file is being read
/// can name it, after errors of those who only see its rows:
///
///   const ErrorWatch watch("Config/Items has a fault");
class ErrorWatch {
 public:
  /// The words, if any, are logged at its end when it has seen an error.
  explicit ErrorWatch(std::string words = "");
  ErrorWatch(const ErrorWatch&) = delete;
  ~ErrorWatch();

  bool SawError() const { return !m_First.empty(); }
  const std::string& FirstError() const { return m_First; }

 private:
  friend class Log;
  static void Tell(const std::string& error);

  std::string m_Words;
  mutable std::string m_First;
};
