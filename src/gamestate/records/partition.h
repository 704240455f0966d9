#pragma once
// What the four parts of the database have in common. The server keeps each of them as JSON.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::gamestate {

// "1.23" is {1, 23, 0}: at least three numbers, to be compared. Anything else counts as the oldest.
std::vector<int32_t> VersionNumbers(std::string_view version);

struct Partition {
  std::optional<std::string> sequenceToken;  // of the last transaction; the same in all four

  // Only in what the server sends: the version of the game and of the database that it was written with.
  std::string gameVersion = "0.0";
  uint64_t databaseVersion = 0;

  std::vector<int32_t> GameVersion() const { return VersionNumbers(gameVersion); }

 protected:
  void SerializeHeader(Archive& ar) {
    ar("sequenceToken", sequenceToken);
    if (!ar.IsJson()) return;
    ar("gameVersion", gameVersion);
    ar("v", databaseVersion);
  }
};

}  // namespace morvane::gamestate
