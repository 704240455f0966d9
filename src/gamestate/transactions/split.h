#pragma once
// A transaction reaches the server in one datagram, or never. Whoever puts a list of any length into one makes several:
//
//   for (const std::span<const GearRef> part : SplitToSend(items, &GearData::instanceId)) { ... }
#include <functional>
#include <span>
#include <vector>

#include "foundation/storage/json_archive.h"

namespace morvane::gamestate {

// `sent` gives what the transaction holds of an item. An empty list is one empty part.
template <class T, class Sent = std::identity>
std::vector<std::span<const T>> SplitToSend(const std::vector<T>& items, Sent sent = {}) {
  constexpr size_t kMostBytes = 18'000;  // Base64 adds a third, and the other fields need room too
  std::vector<std::span<const T>> parts;
  auto begin = items.begin();
  size_t bytes = 0;
  for (auto next = begin; next != items.end(); ++next) {
    const size_t size = ToJson(std::invoke(sent, *next)).value_or("").size() + 1;
    if (bytes > 0 && bytes + size > kMostBytes) {
      parts.emplace_back(std::exchange(begin, next), next);
      bytes = 0;
    }
    bytes += size;
  }
  parts.emplace_back(begin, items.end());
  return parts;
}

}  // namespace morvane::gamestate
