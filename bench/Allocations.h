#pragma once
#include <cstdint>

/// How often memory was asked for since the start of the program.
int64_t Allocations();
