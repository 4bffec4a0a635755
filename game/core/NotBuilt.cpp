#include "game/core/NotBuilt.h"

#include <set>
#include <string>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

namespace {
std::set<std::string> s_Said;
const bool registered = Engine::AtEnd([] { s_Said.clear(); });
}

void NotBuilt(std::source_location operation) {
  if (s_Said.insert(operation.function_name()).second) Log::Warning("not built yet: {}", operation.function_name());
}
