#pragma once
// What this build is, for the player's eyes and for the server.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

// Numbers with dots. Never below 0.29: games that began with an older version are migrated.
inline constexpr std::string_view kGameVersion = "1.0.0";
inline constexpr std::string_view kEngineVersion = "1.0";

// The numbers stand in authored conditions.
enum class Platform : int32_t { Unknown = 0, IOS = 8, Android = 11, Linux = 13 };
EnumNames NamesOf(Platform);
#if defined(__ANDROID__)
inline constexpr Platform kPlatform = Platform::Android;
#elif defined(__APPLE__)
inline constexpr Platform kPlatform = Platform::IOS;
#else
inline constexpr Platform kPlatform = Platform::Linux;
#endif

std::string_view BuildHash();               // of the commit, or "unknown" without git
std::string GetVersionWithBuildHashText();  // "v1.0.0 - 97b85a4(U1.0)"

// "1.23" as {1, 23}. Such lists compare as versions do: "0.24" is below "0.24.1". None when a part is no number.
std::optional<std::vector<int32_t>> ParseVersion(std::string_view text);

}  // namespace morvane::foundation
