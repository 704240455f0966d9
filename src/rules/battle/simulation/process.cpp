#include "rules/battle/simulation/process.h"

#include <array>
#include <new>
#include <vector>

namespace morvane::rules {

// A battle begins thousands of processes a second, of a few sizes: their memory is used again.
namespace {
constexpr size_t kStep = 64;

struct FreeFrames {
  std::array<std::vector<void*>, 16> bySize;
  std::vector<void*>* Of(size_t size) {
    const size_t i = (size - 1) / kStep;
    return i < bySize.size() ? &bySize[i] : nullptr;
  }
  ~FreeFrames() {
    for (const auto& frames : bySize) {
      for (void* frame : frames) ::operator delete(frame);
    }
  }
};
FreeFrames& Free() {
  thread_local FreeFrames frames;
  return frames;
}
}  // namespace

void* Process::promise_type::operator new(size_t size) {
  std::vector<void*>* frames = Free().Of(size);
  if (!frames) return ::operator new(size);
  if (frames->empty()) return ::operator new((size + kStep - 1) / kStep * kStep);
  void* frame = frames->back();
  frames->pop_back();
  return frame;
}

void Process::promise_type::operator delete(void* frame, size_t size) {
  std::vector<void*>* frames = Free().Of(size);
  frames ? frames->push_back(frame) : ::operator delete(frame);
}

}  // namespace morvane::rules
