#include "game/core/SingletonMaking.h"

#include <vector>

#include "engine/scene/Engine.h"

namespace {

std::vector<void (*)()> s_Destroyers;

void DestroyAll() {
  // The end of one may ask for another again.
  while (!s_Destroyers.empty()) {
    const auto destroy = s_Destroyers.back();
    s_Destroyers.pop_back();
    destroy();
  }
}

const bool singletonRegistered = Engine::AtEnd(DestroyAll);

}

void Singletons::Add(void (*destroy)()) { s_Destroyers.push_back(destroy); }
