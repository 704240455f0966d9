#include "rules/heroes/compare_ids.h"

#include <algorithm>
#include <utility>

namespace morvane::rules {

static std::pair<int, char> Weight(char c) {
  if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  const int group = c >= 'a' && c <= 'z' ? 2 : c >= '0' && c <= '9' ? 1 : 0;
  return {group, c};
}

std::strong_ordering CompareIds(std::string_view a, std::string_view b) {
  const auto order = std::lexicographical_compare_three_way(a.begin(), a.end(), b.begin(), b.end(),
                                                            [](char x, char y) { return Weight(x) <=> Weight(y); });
  return order != 0 ? order : b <=> a;  // small letters before capitals
}

}  // namespace morvane::rules
