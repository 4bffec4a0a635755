/*
 * Replaces the program's global new and delete with malloc and free and counts each request that
 * arrives here, even one that fails, for benchmarks to compare before and after.
 */
#include "bench/Allocations.h"

#include <cstdlib>
#include <new>

namespace {
int64_t s_Allocations = 0;
}

int64_t Allocations() { return s_Allocations; }

void* operator new(size_t size) {
  ++s_Allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
  ++s_Allocations;
  return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
