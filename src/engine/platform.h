#pragma once
// What the engine asks of the operating system.
#include <filesystem>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

// Where this system's programs keep their data: made for the user alone when it is missing. Throws when there can be
// none.
std::filesystem::path DataFolder(const std::string& program);

std::string SystemLanguage();  // "de"; English when the system names none
std::string PlatformName();    // "Linux"

// A phone's answer to a finger. Nothing on a desktop.
enum class Vibration { Tick, LongTick, Failure };
void Vibrate(Vibration kind);

}  // namespace morvane::engine
