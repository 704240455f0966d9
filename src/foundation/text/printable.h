#pragma once
// Texts from a save, a server or a page, fit for a terminal.
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

// What a terminal takes for commands, control characters except line ends and tabs, becomes blanks.
std::string Printable(std::string_view text);

}  // namespace morvane::foundation
