#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// Files on the player's device.
class Files {
 public:
  /// Where settings, saves and preferences lie.
  static const std::filesystem::path& UserFolder();

  static std::optional<std::string> Read(const std::filesystem::path& file);
  /// Whole or not at all: the old file stands until the new one is complete. Folders on the way are made.
  static bool Write(const std::filesystem::path& file, std::string_view text);
  /// Whether a file of this size could be written into the folder now.
  static bool CanWrite(const std::filesystem::path& folder, size_t bytes);

 private:
  friend class BackgroundWriter;
  friend class Engine;
  static bool TryWrite(const std::filesystem::path& file, std::string_view text);  // without a word in the log
  static void SetUserFolder(std::filesystem::path folder);
};

/// Small values that the game keeps on this device, apart from settings and saves.
class Preferences {
 public:
  static bool Has(std::string_view name);
  static float Get(std::string_view name, float otherwise);
  static void Set(std::string_view name, float value);
};
