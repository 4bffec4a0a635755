/*
 * Reads and writes whole files and keeps the preferences as named numbers in the user folder. A
 * write goes to a second file that takes the place of the old one only when it is complete.
 * Preferences are read at their first use and written out again at each Set.
 */
#include "engine/scene/files/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>
#include <map>
#include <sstream>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"

namespace {

std::filesystem::path s_UserFolder;
std::optional<std::map<std::string, float, std::less<>>> s_Preferences;

std::filesystem::path PreferencesFile() { return Files::UserFolder() / "Preferences.xml"; }

auto& AllPreferences() {
  if (s_Preferences) return *s_Preferences;
  // Filled before the reading, so a missing or broken file is not tried again at each question.
  // Values read before an error stay.
  s_Preferences.emplace();
  const auto text = Files::Read(PreferencesFile());
  if (!text) return *s_Preferences;
  Guard("preferences", [&] {
    const XmlFile file(PreferencesFile().string(), *text);
    for (const auto node : file.Root().children("value")) {
      float value = 0;
      if (!FromText(node.text().get(), value)) file.Fail(node, "no number");
      (*s_Preferences)[file.Need(node, "name")] = value;
    }
  });
  return *s_Preferences;
}

}

const std::filesystem::path& Files::UserFolder() { return s_UserFolder; }

void Files::SetUserFolder(std::filesystem::path folder) {
  s_UserFolder = std::move(folder);
  // The next use reads the preferences of the new folder.
  s_Preferences.reset();
}

std::optional<std::string> Files::Read(const std::filesystem::path& file) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) return std::nullopt;
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return std::nullopt;
  std::ostringstream text;
  text << stream.rdbuf();
  return std::move(text).str();
}

bool Files::Write(const std::filesystem::path& file, std::string_view text) {
  const bool written = TryWrite(file, text);
  if (!written) Log::Error("{} cannot be written", file.string());
  return written;
}

// Tries it with a real file of that size, which also shows whether the disk has room. The trial
// file must go away again for the answer to be yes.
bool Files::CanWrite(const std::filesystem::path& folder, size_t bytes) {
  const auto trial = folder / "trial";
  std::error_code error;
  return TryWrite(trial, std::string(bytes, ' ')) && std::filesystem::remove(trial, error);
}

bool Files::TryWrite(const std::filesystem::path& file, std::string_view text) {
  std::error_code error;
  std::filesystem::create_directories(file.parent_path(), error);
  const auto fresh = file.string() + ".new";
  const int handle = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  bool good = handle >= 0;
  // The system may take only a part: if 4 of 10 bytes were written, the next round goes on at the
  // fifth. An empty text skips the loop and still makes an empty file.
  for (size_t done = 0; good && done < text.size();) {
    const ssize_t written = write(handle, text.data() + done, text.size() - done);
    good = written > 0;
    if (good) done += size_t(written);
  }
  if (handle >= 0) {
    // The call stands before "good", so that it is made after a failed write too; the same order
    // below makes sure that the handle is closed.
    good = fsync(handle) == 0 && good;
    good = close(handle) == 0 && good;
  }
  // The data is on the disk before the name changes, so a crash leaves the old text or the new
  // one, not half of one.
  if (good) std::filesystem::rename(fresh, file, error);
  if (good && !error) return true;
  std::filesystem::remove(fresh, error);
  return false;
}

bool Preferences::Has(std::string_view name) {
  const auto& all = AllPreferences();
  return all.find(name) != all.end();
}

float Preferences::Get(std::string_view name, float otherwise) {
  const auto& all = AllPreferences();
  const auto found = all.find(name);
  return found == all.end() ? otherwise : found->second;
}

// Each call writes the whole file. The value counts from now on even if that fails.
void Preferences::Set(std::string_view name, float value) {
  auto& all = AllPreferences();
  all[std::string(name)] = value;
  pugi::xml_document document;
  auto root = document.append_child("preferences");
  for (const auto& [key, number] : all) {
    auto node = root.append_child("value");
    node.append_attribute("name") = key.c_str();
    node.text().set(ToText(number).c_str());
  }
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  Files::Write(PreferencesFile(), text.str());
}
