#pragma once
#include <memory>
#include <string>
#include <string_view>

/// A scene that is being loaded in the background.
struct SceneLoad {
  std::string name;
  /// While this is false the scene waits, complete, and the old one goes on.
  bool allowed = true;
  /// Once this is true the scene doesn't come any more, and the old one stays.
  bool cancelled = false;
  float progress = 0;
  /// The new scene is there and its objects are awake. Also true when the scene cannot be had; then the old one stays.
  bool done = false;
  bool failed = false;
};

/// The scenes: files of objects in the content folder "Scenes". One is active; kept objects live beside it.
class Scenes {
 public:
  /// Replaces the active scene in a later frame, even by itself.
  static std::shared_ptr<SceneLoad> Load(std::string_view name);
  static const std::string& Active();

 private:
  friend class Engine;
  static void Run();
  static void Reset();
};
