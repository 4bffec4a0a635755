#pragma once
#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/files/Assets.h"
#include "game/core/Manager.h"

/// The folders of things that are asked for by name.
enum class ResourceType { Audio, Config, UI, Actor, BehaviorTree };
ENUM_NAMES(ResourceType, Audio, Config, UI, Actor, BehaviorTree)

/// The one door to what the game is given.
class ResourceMgr : public GameMgrBase<ResourceMgr> {
 public:
  /// The asset at the path, else the one at the template's path, else none.
  template <class T>
  std::shared_ptr<T> Load(const std::string& path, const std::string& templetePath = "") const {
    auto asset = Assets::Load<T>(path);
    if (asset || templetePath.empty()) return asset;
    asset = Assets::Load<T>(templetePath);
    if (!asset) Log::Error("ResourceMgr::Load({},\n{})", path, templetePath);
    return asset;
  }
  template <class T>
  std::shared_ptr<T> Load(ResourceType resType, const std::string& resName,
                          const std::string& templeteName = "") const {
    return Load<T>(PathOf(resType, resName), templeteName.empty() ? "" : PathOf(resType, templeteName));
  }

  /// Calls back in a later frame with the asset, or with none. Of several who ask for a path that is still on its way
  /// only the last one hears of it.
  template <class T>
  void LoadAsyn(const std::string& path, Callback<std::shared_ptr<T>> callBack) {
    LoadAsyn(path, "", std::move(callBack));
  }
  /// The same, and where the path has nothing, with the asset at the template's path.
  template <class T>
  void LoadAsyn(const std::string& path, const std::string& templetePath, Callback<std::shared_ptr<T>> callBack) {
    if (path.empty()) return;
    auto& pending = Pending(typeid(T), path);
    auto request = std::static_pointer_cast<AssetRequest<T>>(pending.request);
    if (!request) pending.request = request = Assets::LoadLater<T>(path);
    pending.done = &request->done;
    pending.deliver = [this, request, path, templetePath, callBack] {
      callBack(request->asset || templetePath.empty() ? request->asset : Load<T>(path, templetePath));
    };
  }
  template <class T>
  void LoadAsyn(ResourceType resType, const std::string& resName, const std::string& templeteName,
                Callback<std::shared_ptr<T>> callBack) {
    LoadAsyn(PathOf(resType, resName), templeteName.empty() ? "" : PathOf(resType, templeteName), std::move(callBack));
  }

  /// Delivers what has arrived.
  void Update() override;
  size_t AsyRequestCount() const { return m_AsyRequestDatas.size(); }

  static std::string PathOf(ResourceType resType, const std::string& resName) {
    return ToText(resType) + "/" + resName;
  }

 private:
  struct AsyRequestData {
    std::type_index kind;
    std::string path;
    std::shared_ptr<void> request;
    const bool* done = nullptr;
    std::function<void()> deliver;
  };
  AsyRequestData& Pending(std::type_index kind, const std::string& path);

  std::vector<AsyRequestData> m_AsyRequestDatas;
};
