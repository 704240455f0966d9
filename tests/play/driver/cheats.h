#pragma once
// The developers' tools by name.
#include <optional>
#include <string>
#include <string_view>

namespace morvane::app {

// Flips a switch or runs a command, and answers what became of it. None when there is no such thing.
std::optional<std::string> RunCheat(std::string_view name);

}  // namespace morvane::app
