#pragma once

/// Another base of each component on the canvas that shows texts of the language tables. The player may take up another
/// language while they can be read.
class SpeaksLanguage {
 public:
  /// Writes them anew, and lays out what depends on their length.
  virtual void RefreshLanguage() = 0;

 protected:
  ~SpeaksLanguage() = default;
};
