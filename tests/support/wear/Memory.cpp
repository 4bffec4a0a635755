/*
 * Takes a snapshot of the scene's objects, the live memory blocks and the allocated bytes. The
 * sanitizer functions are weak: where they aren't linked in they are null, and blocks and bytes
 * stay zero.
 */
#include "tests/support/wear/Memory.h"

#include <atomic>

#include "engine/scene/Object.h"

extern "C" {
[[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();
[[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*taken)(const volatile void*, size_t),
                                                            void (*freed)(const volatile void*));
}

namespace {

std::atomic<int64_t> s_Blocks = 0;

void Taken(const volatile void*, size_t) { s_Blocks.fetch_add(1, std::memory_order_relaxed); }
void Freed(const volatile void*) { s_Blocks.fetch_sub(1, std::memory_order_relaxed); }

int64_t Count(const std::vector<Object*>& objects) {
  int64_t count = 0;
  for (const Object* object : objects) count += 1 + Count(object->Children());
  return count;
}

}

Memory Memory::Now() {
  // The hooks go in once, at the first call. Blocks taken earlier aren't counted but their release
  // is, so only differences between snapshots mean something.
  static const bool counts =
      __sanitizer_install_malloc_and_free_hooks && __sanitizer_install_malloc_and_free_hooks(Taken, Freed);
  return {Count(Object::Roots()), s_Blocks, counts ? int64_t(__sanitizer_get_current_allocated_bytes()) : 0};
}
