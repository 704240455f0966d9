#pragma once
// Bytes as text, in the usual alphabet and with "=" at the end.
#include <optional>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none when it is not Base64

}  // namespace morvane::foundation
