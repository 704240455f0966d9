#pragma once
// What cannot be used is given another name, and is never replaced.
#include <string>

#include "foundation/storage/files.h"

namespace morvane::gamestate {

// Files that are kept aside are numbered up to this. The limit ends the search on a failing disk, where every name
// looks taken.
inline constexpr int kMostKeptFiles = 10'000;

// As "name.old", then ".old2" and so on. True also when there is no such file.
[[nodiscard]] bool KeepAside(Files& files, const std::string& name);

}  // namespace morvane::gamestate
