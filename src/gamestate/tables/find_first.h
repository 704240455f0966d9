#pragma once
// Looks a row up in an authored table.
#include <algorithm>

#include "foundation/base/namespaces.h"

namespace morvane::gamestate {

// The first entry whose field has this value, or null.
template <class List, class Key, class Field>
auto FindFirst(const List& table, const Key& key, Field field) {
  const auto found = std::ranges::find(table, key, field);
  return found == table.end() ? nullptr : &*found;
}

}  // namespace morvane::gamestate
