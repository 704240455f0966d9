#include "foundation/base/random.h"

#include <algorithm>
#include <string_view>

#include "foundation/base/to_int.h"

namespace morvane::foundation {

namespace {
std::mt19937 FreshEngine() {
  std::random_device device;
  std::seed_seq seed{device(), device(), device(), device(), device(), device(), device(), device()};
  return std::mt19937(seed);
}
}  // namespace

Random::Random() : engine_(FreshEngine()) {}

float Random::Unit() { return static_cast<float>(engine_() >> 8) * 0x1p-24f; }
float Random::Between(float low, float high) { return low + (high - low) * Unit(); }

int32_t Random::Below(int32_t count) {
  if (count <= 0) return 0;
  return static_cast<int32_t>(uint64_t{static_cast<uint32_t>(engine_())} * static_cast<uint64_t>(count) >> 32);
}

int32_t Random::Draw(std::span<const int32_t> tickets) {
  int64_t total = 0;
  for (const int32_t count : tickets) total += std::max(count, 0);
  int64_t left = Below(ToInt(static_cast<double>(total)));
  for (size_t i = 0; i < tickets.size(); ++i) {
    left -= std::max(tickets[i], 0);
    if (left < 0) return static_cast<int32_t>(i);
  }
  return -1;
}

std::string Random::Guid() {
  constexpr std::string_view kPattern = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  std::string guid(kPattern);
  for (char& c : guid) {
    const auto digit = static_cast<size_t>(Below(16));
    if (c == 'x') c = "0123456789abcdef"[digit];
    if (c == 'y') c = "89ab"[digit % 4];
  }
  return guid;
}

}  // namespace morvane::foundation
