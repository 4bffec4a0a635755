/*
 * Warns once for each distinct text, until the engine's end empties the set.
 */
#include "game/core/NotBuilt.h"

#include <set>
#include <string>

#include "engine/base/Log.h"
#include "engine/scene/Engine.h"

namespace {
std::set<std::string> s_Said;
const bool registered = Engine::AtEnd([] { s_Said.clear(); });
}

// The default argument is evaluated at the call, so the name is the caller's.
void NotBuilt(std::source_location operation) { NotBuilt(std::string_view(operation.function_name())); }

void NotBuilt(std::string_view what) {
  if (s_Said.insert(std::string(what)).second) Log::Warning("not built yet: {}", what);
}
