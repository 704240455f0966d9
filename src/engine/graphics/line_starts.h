#pragma once
// Where the lines of a text may begin: by Unicode's rules, and by what readers expect beyond them.
#include <cstdint>
#include <string_view>
#include <vector>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

enum class LineStart : uint8_t { Never, WithinPhrase, Good };

// One for each letter.
void FindLineStarts(std::u32string_view letters, std::vector<LineStart>& starts);

}  // namespace morvane::engine
