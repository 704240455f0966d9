#include "gamestate/records/partition.h"

#include <algorithm>

#include "foundation/build_info.h"

namespace morvane::gamestate {

std::vector<int32_t> VersionNumbers(std::string_view version) {
  std::vector<int32_t> numbers = ParseVersion(version).value_or(std::vector<int32_t>());
  numbers.resize(std::max<size_t>(numbers.size(), 3));
  return numbers;
}

}  // namespace morvane::gamestate
