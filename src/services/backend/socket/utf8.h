#pragma once
// A WebSocket closes at the first byte that is no UTF-8.
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::services {

std::string ValidUtf8(std::string text);  // with "?" for each byte that is not
std::string_view FirstCharacters(std::string_view text, size_t count);

}  // namespace morvane::services
