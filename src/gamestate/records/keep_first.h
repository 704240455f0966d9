#pragma once
// Lists that came from the server may repeat a key. The first one counts.
#include <functional>
#include <set>
#include <type_traits>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::gamestate {

template <class T, class KeyOf>
void KeepFirst(std::vector<T>& list, KeyOf keyOf) {
  std::set<std::remove_cvref_t<std::invoke_result_t<KeyOf, const T&>>> seen;
  std::erase_if(list, [&](const T& item) { return !seen.insert(std::invoke(keyOf, item)).second; });
}

}  // namespace morvane::gamestate
