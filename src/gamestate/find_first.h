#pragma once
#include <algorithm>

#include "foundation/namespaces.h"

namespace morvane::gamestate {

// The first entry of a table whose field has this value, or null.
template <class List, class Key, class Field>
auto FindFirst(const List& table, const Key& key, Field field) {
  const auto found = std::ranges::find(table, key, field);
  return found == table.end() ? nullptr : &*found;
}

}  // namespace morvane::gamestate
