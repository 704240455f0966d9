#pragma once
// The game among the other programs of a desktop.
#include <filesystem>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

// Needs no window of the game's own, and waits until it is closed. Nothing happens without a display.
void ShowMessageBox(const std::string& title, const std::string& text);
// Where the running program lies.
std::filesystem::path ProgramFolder();

}  // namespace morvane::engine
