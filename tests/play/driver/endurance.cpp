#include "endurance.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include "foundation/storage/memory_files.h"

// Of the sanitizer, whose header is not installed with g++. The optimised build has none: there memory counts as
// nothing.
extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();  // NOLINT
static double AllocatedBytes() {
  const auto count = __sanitizer_get_current_allocated_bytes;
  return count ? static_cast<double>(count()) : 0;
}

namespace morvane::app {

static constexpr const char* kNames[] = {"objects", "kB of memory", "kB of files", "lines of the log"};

Endurance::Endurance(const Game& game, const MemoryFiles& files) : game_(game), files_(files) {
  log_ = SetLogSink([this](LogSeverity severity, std::string_view line) {
    ++now_[3];
    log_(severity, line);
  });
}

void Endurance::Look() {
  double objects = 0, bytes = 0;
  game_.engine.world.Root().Walk([&objects](const SceneObject&) { ++objects; });
  for (const auto& [name, content] : files_.files) bytes += static_cast<double>(content.size());
  const double loads[] = {objects, AllocatedBytes() / 1024, bytes / 1024};
  for (int i = 0; i < 3; ++i) now_[i] = std::min(now_[i], loads[i]);
}

void Endurance::Rest() {
  Look();
  rests_.push_back(std::exchange(now_, kNothingSeen));
  std::string line;
  for (int i = 0; i < kKinds; ++i) line += fmt::format("{:10.0f} {}", rests_.back()[i], kNames[i]);
  std::printf("%s\n", line.c_str());
}

// The later half against the earlier one.
std::string Endurance::Complaint() const {
  static constexpr Loads kMostMore = {20, 800, 200, 20};
  const auto half = rests_.begin() + static_cast<std::ptrdiff_t>(rests_.size() / 2);
  for (int i = 0; i < kKinds; ++i) {
    const auto least = [i](auto from, auto to) {
      return (*std::min_element(from, to, [i](const Loads& a, const Loads& b) { return a[i] < b[i]; }))[i];
    };
    const double before = least(rests_.begin(), half), after = least(half, rests_.end());
    if (after > before + kMostMore[i]) return fmt::format("{:.0f} {} became {:.0f}", before, kNames[i], after);
  }
  return "";
}

}  // namespace morvane::app
