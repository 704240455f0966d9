#include "rules/battle/simulation/reused_memory.h"

#include <array>
#include <new>
#include <vector>

namespace morvane::rules {

namespace {
constexpr size_t kStep = 64;

struct Free {
  std::array<std::vector<void*>, 16> bySize;
  ~Free() {
    for (const auto& blocks : bySize) {
      for (void* block : blocks) ::operator delete(block);
    }
  }
};
// Null for what is too large to be kept.
std::vector<void*>* FreeOf(size_t size) {
#ifdef __SANITIZE_ADDRESS__
  return nullptr;  // or it would not see who touches what was given back
#endif
  thread_local Free free;
  const size_t i = (size + kStep - 1) / kStep;
  return i < free.bySize.size() ? &free.bySize[i] : nullptr;
}
}  // namespace

void* TakeMemory(size_t size) {
  std::vector<void*>* free = FreeOf(size);
  if (!free) return ::operator new(size);
  if (free->empty()) return ::operator new((size + kStep - 1) / kStep * kStep);
  void* memory = free->back();
  free->pop_back();
  return memory;
}

void GiveBackMemory(void* memory, size_t size) {
  std::vector<void*>* free = FreeOf(size);
  free ? free->push_back(memory) : ::operator delete(memory);
}

}  // namespace morvane::rules
