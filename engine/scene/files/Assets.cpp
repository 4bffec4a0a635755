/*
 * Finds content by path and kind, hands it to the loader registered for that kind and remembers
 * the result until Sweep finds that nobody else holds it. Load does this at once. Later queues the
 * same work, and RunRequests loads a share of it per frame and delivers when no decoding is
 * running. All state is reset by Open and Close, except the registered kinds and the count of
 * running decodes.
 */
#include "engine/scene/files/Assets.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <unordered_map>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/files/AssetFiles.h"
#include "engine/scene/files/Files.h"

namespace {

/// Of a real frame, for reading what was asked for. A file that is begun is read to its end.
constexpr std::chrono::microseconds ShareOfAFrame{1500};

struct AssetKind {
  std::vector<std::string> endings;
  std::function<std::shared_ptr<void>(const AssetFile&)> load;
};

// Kinds register while static objects are being initialised, in no fixed order between source
// files. A static inside the function exists from the first call on, whoever comes first.
auto& Kinds() {
  static std::unordered_map<std::type_index, AssetKind> kinds;
  return kinds;
}

struct Request {
  std::function<void()> load;  // none once it is read
  std::function<void()> deliver;
};

struct State {
  std::vector<std::filesystem::path> folders;
  std::map<std::pair<std::type_index, std::string>, std::shared_ptr<void>> loaded;
  std::vector<Request> requests;
  bool realTime = false;
};
State s;
std::atomic<int> s_Decoding = 0;

// The folder counts before the ending: a .txt in the first folder wins over a .csv in the second,
// and within one folder the order of the endings decides.
std::filesystem::path FindFile(const std::string& path, const std::vector<std::string>& endings) {
  std::error_code error;
  for (const auto& folder : s.folders)
    for (const auto& ending : endings)
      if (auto file = folder / (path + ending); std::filesystem::is_regular_file(file, error)) return file;
  return {};
}

bool HasEnding(const std::filesystem::directory_entry& file, const std::vector<std::string>& endings) {
  const std::string name = file.path().filename().string();
  return !name.starts_with('.') && std::ranges::count(endings, file.path().extension().string()) &&
         file.is_regular_file();
}

std::shared_ptr<TextAsset> LoadText(const AssetFile& asset) {
  auto text = std::make_shared<TextAsset>();
  text->name = std::filesystem::path(asset.path).filename().string();
  text->text = asset.Text();
  return text;
}

const std::vector<std::string> TextEndings = {".csv", ".txt", ".xml"};
const bool assetsRegistered = Assets::Kind<TextAsset>(TextEndings, LoadText);

}

std::string AssetFile::Text() const {
  auto text = Files::Read(file);
  if (!text) throw ContentError(file.string() + " cannot be read");
  // A byte order mark would otherwise become part of the first word or cell.
  if (text->starts_with("\xef\xbb\xbf")) text->erase(0, 3);
  if (!IsUtf8(*text)) throw ContentError(file.string() + ": the text is no UTF-8");
  return std::move(*text);
}

// The first registration of a kind stays; a second one changes nothing and returns false.
bool Assets::Register(std::type_index kind, std::vector<std::string> endings,
                      std::function<std::shared_ptr<void>(const AssetFile&)> load) {
  return Kinds().emplace(kind, AssetKind{std::move(endings), std::move(load)}).second;
}

void Assets::Open(std::vector<std::filesystem::path> folders, bool realTime) {
  Close();
  s.realTime = realTime;
  s.folders = std::move(folders);
}

void Assets::Close() { s = {}; }

std::shared_ptr<void> Assets::Load(std::type_index kind, std::string_view asked) {
  const std::string path(asked);
  // Paths are relative to the content folders. Two dots in a row are refused anywhere, even inside
  // a name such as "a..b".
  if (path.empty() || path.starts_with('/') || path.find("..") != path.npos) return nullptr;
  const auto loaded = s.loaded.find({kind, path});
  if (loaded != s.loaded.end()) return loaded->second;

  const auto found = Kinds().find(kind);
  if (found == Kinds().end()) throw std::logic_error(std::string("no such kind of asset: ") + kind.name());
  AssetFile file{path, {}};
  if (!found->second.endings.empty()) {
    file.file = FindFile(path, found->second.endings);
    if (file.file.empty()) return nullptr;
  }
  std::shared_ptr<void> asset;
  Guard(path, [&] { asset = found->second.load(file); });
  // Only a success is remembered, so a missing or broken asset is looked for again at the next
  // call.
  if (asset) s.loaded[{kind, path}] = asset;
  return asset;
}

// Names are gathered from all folders without their endings. A.csv in one and A.xml in another
// give a single A, and Load then picks the file. Sorting makes the result independent of the order
// in which the disk lists its entries.
std::vector<std::shared_ptr<TextAsset>> Assets::Texts(std::string_view folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (const auto& top : s.folders)
    for (const auto& entry : std::filesystem::directory_iterator(top / folder, error))
      if (HasEnding(entry, TextEndings)) names.push_back(entry.path().stem().string());
  std::sort(names.begin(), names.end());
  names.erase(std::unique(names.begin(), names.end()), names.end());
  std::vector<std::shared_ptr<TextAsset>> texts;
  for (const auto& name : names)
    if (auto text = Load<TextAsset>(std::string(folder) + "/" + name)) texts.push_back(text);
  return texts;
}

std::vector<std::filesystem::path> AssetFiles(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (std::ranges::any_of(Kinds(), [&](const auto& kind) { return HasEnding(entry, kind.second.endings); }))
      files.push_back(entry.path());
  std::ranges::sort(files);
  return files;
}

void Assets::Sweep() {
  // One may have held another one.
  while (std::erase_if(s.loaded, [](const auto& entry) { return entry.second.use_count() == 1; })) {
  }
}

std::future<std::vector<uint8_t>> Assets::Decode(std::function<std::vector<uint8_t>()> work) {
  // Without real time the work runs in the thread that asks for the result, at the moment it asks.
  if (!s.realTime) return std::async(std::launch::deferred, std::move(work));
  // Raised before the thread begins, so Busy() is true as soon as this returns. The destructor of
  // Done lowers it again even when the work throws.
  ++s_Decoding;
  return std::async(std::launch::async, [work = std::move(work)] {
    struct Done {
      ~Done() { --s_Decoding; }
    } done;
    return work();
  });
}

bool Assets::Busy() { return s_Decoding > 0; }

void Assets::Later(std::function<void()> load, std::function<void()> deliver) {
  s.requests.push_back({std::move(load), std::move(deliver)});
}

void Assets::RunRequests() {
  const auto end = std::chrono::steady_clock::now() + ShareOfAFrame;
  // The count is taken beforehand: what a load asks for in turn waits for the next call.
  for (size_t i = 0, count = s.requests.size(); i < count; ++i) {
    // Taken out of the list before it runs, because a load that calls Later may move the requests
    // in memory. The empty place marks the request as read.
    const auto load = std::exchange(s.requests[i].load, nullptr);
    if (!load) continue;
    load();
    // Tested after a load, so each call gets at least one waiting request done, however slow it
    // is.
    if (s.realTime && std::chrono::steady_clock::now() > end) return;  // nor is there time to use it
  }
  if (Busy()) return;
  for (const Request& request : s.requests)
    if (!request.load) request.deliver();
  std::erase_if(s.requests, [](const Request& request) { return !request.load; });
}

void ReadMissingAsset(FieldReader& reader, std::string_view path) {
  reader.Fail("there is no asset " + std::string(path));
}
