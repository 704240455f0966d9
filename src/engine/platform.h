#pragma once
// What the engine asks of the operating system.
#include <filesystem>
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

// Where this system's programs keep their data: made for the user alone when it is missing.
std::filesystem::path DataFolder(const std::string& program);

// Opens a web page or a letter outside of the game. Refuses everything else, since links also stand in texts.
bool OpenLink(const std::string& link);
bool IsSafeLink(std::string_view link);

std::string SystemLanguage();  // "de"; English when the system names none
std::string PlatformName();    // "Linux"

// A phone's answer to a finger. Nothing on a desktop.
enum class Vibration { Tick, LongTick, Failure };
void Vibrate(Vibration kind);

}  // namespace morvane::engine
