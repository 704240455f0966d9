#pragma once
// The order of ids in lists, which players are used to: signs, then digits, then letters, whatever their case. It
// decides between heroes or items that are equal in all that matters.
#include <compare>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::rules {

std::strong_ordering CompareIds(std::string_view a, std::string_view b);

}  // namespace morvane::rules
