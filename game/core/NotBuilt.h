#pragma once
#include <source_location>
#include <string_view>

/// The whole body of an operation that isn't built yet: says so in the log, once in a game. Its callers go on with the
/// nothing that it returns.
void NotBuilt(std::source_location operation = std::source_location::current());
/// The same for what isn't an operation.
void NotBuilt(std::string_view what);
