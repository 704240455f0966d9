#pragma once
// What the engine asks of the operating system.
#include <filesystem>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

// Where this system's programs keep their data: made for the user alone when it is missing. Throws when there can be
// none.
std::filesystem::path DataFolder(const std::string& program);

// Where the running program lies.
std::filesystem::path ProgramFolder();

std::string SystemLanguage();  // "de"; English when the system names none
std::string PlatformName();    // "Linux"

// Needs no window of the game's own, and waits until the box is closed. Nothing happens without a display.
void ShowMessageBox(const std::string& title, const std::string& text);

// A phone's answer to a finger. Nothing on a desktop.
enum class Vibration { Tick, LongTick, Failure };
void Vibrate(Vibration kind);

}  // namespace morvane::engine
