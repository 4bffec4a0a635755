#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

class FieldReader;

/// A file of the game's content, as a loader gets it.
struct AssetFile {
  std::string path;            // as it was asked for: "Actor/MC"
  std::filesystem::path file;  // empty for kinds that look for themselves
  std::string Text() const;
};

/// An asset that is being loaded in the background. It is done in a later frame, never inside the request.
template <class T>
struct AssetRequest {
  bool done = false;
  std::shared_ptr<T> asset;  // none when it is missing
};

/// A plain text: a table, a script.
struct TextAsset {
  std::string name;  // without folder and ending
  std::string text;
};

/// Everything that the game is given, by path without ending and by kind. A missing asset is none; a broken one is
/// logged and none.
class Assets {
 public:
  template <class T>
  static std::shared_ptr<T> Load(std::string_view path) {
    return std::static_pointer_cast<T>(Load(typeid(T), path));
  }
  template <class T>
  static std::shared_ptr<AssetRequest<T>> LoadLater(std::string_view path) {
    auto request = std::make_shared<AssetRequest<T>>();
    Later([request, path = std::string(path)] { request->asset = Load<T>(path); }, [request] { request->done = true; });
    return request;
  }
  /// All texts that lie directly in a folder, by name.
  static std::vector<std::shared_ptr<TextAsset>> Texts(std::string_view folder);

  /// Forgets what nobody holds any more.
  static void Sweep();

  /// For loaders: the heavy part of a load, done beside the game. It must not touch the engine. What is loaded in the
  /// background is delivered when all such work is done; who needs the result earlier waits for it.
  static std::future<std::vector<uint8_t>> Decode(std::function<std::vector<uint8_t>()> work);
  static bool Busy();

  /// Makes a kind known, in one line beside its class:
  ///   static const bool pictureRegistered = Assets::Kind<Picture>({".png"}, LoadPicture);
  /// The loader may throw. A kind without endings is given the path alone and answers none when it has no such thing.
  template <class T>
  static bool Kind(std::vector<std::string> endings, std::function<std::shared_ptr<T>(const AssetFile&)> load) {
    return Register(typeid(T), std::move(endings), std::move(load));
  }

 private:
  friend class Engine;
  static std::shared_ptr<void> Load(std::type_index kind, std::string_view path);
  static bool Register(std::type_index kind, std::vector<std::string> endings,
                       std::function<std::shared_ptr<void>(const AssetFile&)> load);
  static void Later(std::function<void()> load, std::function<void()> deliver);

  static void Open(std::vector<std::filesystem::path> folders, bool realTime);
  static void Close();
  static void RunRequests();
};

void ReadMissingAsset(FieldReader& reader, std::string_view path);

/// A field that holds an asset stands in files as its path. One that doesn't exist is refused.
template <class T>
void ReadLink(FieldReader& reader, std::string_view path, std::shared_ptr<T>& asset) {
  asset = path.empty() ? nullptr : Assets::Load<T>(path);
  if (!asset && !path.empty()) ReadMissingAsset(reader, path);
}
