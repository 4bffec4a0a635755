/*
 * Queues scene requests and carries them out in order, once their files are loaded and they are
 * allowed to enter. Run drops the cancelled ones, then replaces the world or, for a scene that
 * can't be had, marks the request as failed and leaves the world alone.
 */
#include "engine/scene/Scenes.h"

#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Classes.h"
#include "engine/scene/World.h"
#include "engine/scene/files/Template.h"

namespace {

struct Pending {
  std::shared_ptr<SceneLoad> load;
  std::shared_ptr<Template> scene;
};

std::string s_Active;
std::vector<Pending> s_Pending;

}

const std::string& Scenes::Active() { return s_Active; }

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  s_Pending.push_back({load, nullptr});
  return load;
}

void Scenes::Reset() {
  s_Active.clear();
  s_Pending.clear();
}

void Scenes::Run() {
  std::erase_if(s_Pending, [](const Pending& pending) { return pending.load->cancelled; });
  // What these scenes ask for themselves waits for the next frame.
  for (size_t count = s_Pending.size(); count > 0; --count) {
    auto& [load, scene] = s_Pending.front();
    if (!scene) {
      scene = Assets::Load<Template>("Scenes/" + load->name);
      load->progress = 0.9f;
    }
    // Returning here also holds back all later requests, which keeps their order.
    if (scene && (!load->allowed || Assets::Busy())) return;
    // The copy outlives the erased entry, and entering the scene may add requests to the list.
    const Pending next = s_Pending.front();
    s_Pending.erase(s_Pending.begin());
    if (next.scene) {
      World::Clear();
      s_Active = next.load->name;
      next.scene->Enter();
    } else {
      Log::Error("there is no scene {}", next.load->name);
      next.load->failed = true;
    }
    next.load->progress = 1;
    next.load->done = true;
  }
}
