#include "foundation/build_info.h"

#include <charconv>

#include "build_hash.h"  // written by the build

namespace morvane::foundation {

EnumNames NamesOf(Platform) {
  static constexpr const char* names[] = {"iOS", "Android", "Linux"};
  static constexpr int32_t values[] = {8, 11, 13};
  return MakeNames(names, values);
}

std::string_view BuildHash() { return BUILD_HASH; }

std::string GetVersionWithBuildHashText() {
  std::string text = "v";
  return text.append(kGameVersion).append(" - ").append(BuildHash()).append("(U").append(kEngineVersion).append(")");
}

std::optional<std::vector<int32_t>> ParseVersion(std::string_view text) {
  std::vector<int32_t> numbers;
  const char* at = text.data();
  const char* const end = at + text.size();
  while (true) {
    const auto [next, error] = std::from_chars(at, end, numbers.emplace_back());
    if (error != std::errc() || numbers.back() < 0) return {};
    if (next == end) return numbers;
    if (*next != '.') return {};
    at = next + 1;
  }
}

}  // namespace morvane::foundation
