#include "gamestate/partition.h"

#include <algorithm>
#include <charconv>

namespace morvane::gamestate {

std::vector<int32_t> VersionNumbers(std::string_view version) {
  std::vector<int32_t> numbers;
  const char* at = version.data();
  const char* const end = at + version.size();
  while (true) {
    const auto [stop, error] = std::from_chars(at, end, numbers.emplace_back());
    const bool isNumber = error == std::errc() && numbers.back() >= 0;
    if (!isNumber || (stop != end && *stop != '.')) return {0, 0, 0};
    if (stop == end) break;
    at = stop + 1;
  }
  numbers.resize(std::max<size_t>(numbers.size(), 3));
  return numbers;
}

}  // namespace morvane::gamestate
