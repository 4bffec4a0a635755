#pragma once
#include <chrono>
#include <filesystem>
#include <map>
#include <sstream>

#include "engine/base/Digest.h"
#include "engine/base/Fields.h"
#include "engine/scene/Task.h"
#include "engine/scene/files/Files.h"

class Camera;

/// The part of the toolbox that deals with files and texts.
class ToolBoxEx {
 public:
  // --- records under a key, on this device, apart from settings and saves
  template <Record T>
  static bool SaveData(std::string_view key, const T& record) {
    pugi::xml_document document;
    FieldWriter writer(document);
    writer("Data", record);
    std::ostringstream text;
    document.save(text);
    return Files::Write(FileOf(key), text.str());
  }
  /// A new record for a key that has none. A broken one throws.
  template <Record T>
  static T LoadData(std::string_view key) {
    T record{};
    if (const auto text = Files::Read(FileOf(key))) {
      const XmlFile file(std::string(key), *text);
      FieldReader(file, file.Root().parent(), FieldReader::Names::Loose)("Data", record);
    }
    return record;
  }
  static void ClearData(std::string_view key) { std::filesystem::remove(FileOf(key)); }

  /// A file of this one line.
  static bool CreateFile(const std::filesystem::path& file, const std::string& line) {
    return Files::Write(file, line + "\n");
  }
  /// Writes the camera's next picture as "0.png" into the player's folder.
  static Task CaptureCamera(Ref<Camera> camera);

  /// The moment this many tenths of a microsecond after the beginning of 1970.
  static std::chrono::system_clock::time_point ConvertIntDateTime(int64_t ticks);
  /// {"key":"value",…}
  static std::string HashtableToJson(const std::map<std::string, std::string>& table);
  static std::string MD32(std::string_view text) { return Md5(text); }
  /// Its middle half.
  static std::string MD16(std::string_view text) { return Md5(text).substr(8, 16); }

 private:
  static std::filesystem::path FileOf(std::string_view key) { return Files::UserFolder() / "Data" / Md5(key); }
};
