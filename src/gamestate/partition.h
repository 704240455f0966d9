#pragma once
// What the four parts of the database have in common. The server keeps each of them as JSON.
#include <optional>
#include <string>

#include "foundation/archive.h"

namespace morvane::gamestate {

struct Partition {
  std::optional<std::string> sequenceToken;  // of the last transaction; the same in all four

  // Only in what the server sends: the version of the game and of the database that it was written with.
  std::string gameVersion = "0.0";
  uint64_t databaseVersion = 0;

 protected:
  void SerializeHeader(Archive& ar) {
    ar("sequenceToken", sequenceToken);
    if (!ar.IsJson()) return;
    ar("gameVersion", gameVersion);
    ar("v", databaseVersion);
  }
};

}  // namespace morvane::gamestate
