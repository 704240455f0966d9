#pragma once
// Screens may hold records that are gone, or the same one twice. Whoever pays for records asks here first.
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "gamestate/records/record_list.h"

namespace morvane::rules {

// Those that the list still holds, as they are now, each once.
template <class T, std::string T::*Id>
std::vector<std::shared_ptr<const T>> StillStored(const RecordList<T, Id>& records,
                                                  const std::vector<std::shared_ptr<const T>>& items) {
  std::vector<std::shared_ptr<const T>> stored;
  std::set<std::string_view> seen;
  for (const auto& item : items) {
    if (!seen.insert((*item).*Id).second) continue;
    if (auto now = records.Share((*item).*Id)) stored.push_back(std::move(now));
  }
  return stored;
}

}  // namespace morvane::rules
