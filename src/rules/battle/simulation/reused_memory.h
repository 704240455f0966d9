#pragma once
// A battle begins thousands of processes a second and keeps short lists in them. Their memory is kept and used again.
#include <cstddef>

#include "foundation/base/namespaces.h"

namespace morvane::rules {

void* TakeMemory(size_t size);
void GiveBackMemory(void* memory, size_t size);

// For the lists: std::vector<T, Reused<T>>.
template <class T>
struct Reused {
  using value_type = T;
  Reused() = default;
  template <class U>
  Reused(const Reused<U>&) {}
  T* allocate(size_t count) { return static_cast<T*>(TakeMemory(count * sizeof(T))); }
  void deallocate(T* items, size_t count) { GiveBackMemory(items, count * sizeof(T)); }
  bool operator==(const Reused&) const = default;
};

}  // namespace morvane::rules
