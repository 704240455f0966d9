#pragma once
// Small data that must survive: each save writes it into two files, "<name>_A.dat" and "<name>_B.dat", with a digest.
#include <optional>
#include <string>
#include <string_view>

#include "foundation/storage/files.h"

namespace morvane::foundation {

// False when a file could not be written. The old data or the new can be loaded even then.
[[nodiscard]] bool SaveSecure(Files& files, const std::string& name, std::string_view data);
// From the first file that is intact; none when neither is.
std::optional<std::string> LoadSecure(const Files& files, const std::string& name);

}  // namespace morvane::foundation
